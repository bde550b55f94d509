// Nothing can be hit.
#include "title/effects/collision.h"

namespace title {

void CollideSystemInit() {}
bool CollideCommonGroupBusy() { return false; }
void CollideGroupRelease(int) {}
void CollideStageGroupsLoad(int32_t) {}
void CollideStageGroupsRelease(int32_t) {}

// Each mesh gets the number 0, so the result can't tell two meshes apart.
int32_t CollideMeshAdd(uint32_t, uint32_t, bool) { return 0; }
void CollideMeshRemove(int32_t) {}
void CollideMeshRemoveOwned() {}
void CollideMeshSetMatrix(int32_t, const Matrix&) {}
void CollideEnableByMask(uint32_t) {}
void CollideSetGlobalWord(int32_t) {}

// Empty means that the segment meets nothing, which agrees with the false from
// CollideTestSegmentAny.
std::optional<Vec3> CollideTestSegment(const Vec3&, const Vec3&) { return {}; }
bool CollideTestSegmentAny(const Vec3&, const Vec3&) { return false; }
// The ground lies a million below zero. A result of 0 would read as a real surface at that height.
float CollideGroundHeight(const Vec3&) { return -1e6f; }
bool CollideTestSphere(const Vec3&, float) { return false; }
// An empty result says that no push is needed, which differs from a push of zero length.
std::optional<Vec3> CollideSpherePush(const Vec3&, float) { return {}; }
std::optional<Vec3> CollideCirclePush(const Vec3&, float) { return {}; }

// The tests above record no hit, so there is no last point or normal, and the attribute and code
// stay 0.
std::optional<Vec3> CollideGetLastHitPoint() { return {}; }
std::optional<Vec3> CollideGetLastHitNormal() { return {}; }
int32_t CollideGetLastHitAttr() { return 0; }
uint32_t CollideGetLastHitCode() { return 0; }
std::optional<Vec3> CollideHitCodeNormal(uint32_t) { return {}; }
uint32_t CollideHitCodeAttr(uint32_t) { return 0; }

}  // namespace title
