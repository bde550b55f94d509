// Nothing can be hit.
#include "title/effects/collision.h"

namespace title {

void CollideSystemInit() {}
bool CollideCommonGroupBusy() { return false; }
void CollideGroupRelease(int) {}
bool CollideTestSegmentAny(const Vec3&, const Vec3&) { return false; }
int32_t CollideMeshAdd(uint32_t, uint32_t, bool) { return 0; }
void CollideMeshRemove(int32_t) {}
void CollideMeshSetMatrix(int32_t, const Matrix&) {}

}  // namespace title
