#include "title/effects/collision.h"

namespace title {

void CollideGroupRelease(int) {}

}  // namespace title
