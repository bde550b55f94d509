#include "title/effects/collision.h"

namespace title {

void CollideSystemInit() {}
bool CollideCommonGroupBusy() { return false; }
void CollideGroupRelease(int) {}
bool CollideTestSegmentAny(const Vec3&, const Vec3&) { return false; }

}  // namespace title
