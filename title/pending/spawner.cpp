#include "title/spawn/spawner.h"

namespace title {

DisplayObject* SpawnCreateWithMatrix(int32_t, const SpawnParams&) { return nullptr; }
void ObjectSetParams(DisplayObject*, const SpawnMove&) {}

}  // namespace title
