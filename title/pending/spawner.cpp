#include "title/spawn/spawner.h"

namespace title {

DisplayObject* SpawnCreate(int32_t, const Vec3&, const Vec3&, int32_t) { return nullptr; }

}  // namespace title
