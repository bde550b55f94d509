// What can be hit: meshes of faces that stand in the world, at most 64.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/math/vector.h"

namespace title {

/// Loads what can be hit in all stages.
void CollideSystemInit();
bool CollideCommonGroupBusy();
void CollideGroupRelease(int group);
/// Which groups belong to a set of stage objects: 0 ends a list.
inline const Static<Ptr<const u32>[28]> collideSetGroups { 0x825368E0 };
/// The groups of a set.
void CollideStageGroupsLoad(int32_t set);
void CollideStageGroupsReadAhead(int32_t set);
void CollideStageGroupsRelease(int32_t set);

enum CollideMask : uint32_t {
  kCollideScenery = 0x1,
  kCollideActors = 0x2,  ///< off, except for who asks for them
};

/// `source` names the group in bits 6 to 9 and the mesh of its file in bits 0 to 5. The id is 0 when there is no such
/// mesh, or no room for another. It stays the mesh's own until it is removed. While its group is gone nothing hits it.
int32_t CollideMeshAdd(uint32_t source, uint32_t mask, bool isOwned);
void CollideMeshRemove(int32_t id);
/// Removes those that were added as owned.
void CollideMeshRemoveOwned();
void CollideMeshSetMatrix(int32_t id, const Matrix& matrix);
/// From now on only meshes with one of these CollideMask bits are hit.
void CollideEnableByMask(uint32_t mask);
/// The next test looks at this mesh only.
void CollideSetGlobalWord(int32_t id);

/// Where the way from `from` to `to` first hits something.
std::optional<Vec3> CollideTestSegment(const Vec3& to, const Vec3& from);
/// Whether something lies between two points.
bool CollideTestSegmentAny(const Vec3& from, const Vec3& to);
/// The highest ground below a point; far below everything when there is none.
float CollideGroundHeight(const Vec3& point);

/// Whether a sphere touches something.
bool CollideTestSphere(const Vec3& center, float radius);
/// The center, moved until the sphere touches nothing any more. Nothing when it touched nothing.
std::optional<Vec3> CollideSpherePush(const Vec3& center, float radius);
/// The center, moved aside until the sphere touches nothing any more. Its height stays.
std::optional<Vec3> CollideCirclePush(const Vec3& center, float radius);

// What the last test hit. Nothing or 0 when it hit nothing.

std::optional<Vec3> CollideGetLastHitPoint();
std::optional<Vec3> CollideGetLastHitNormal();
int32_t CollideGetLastHitAttr();  ///< the attribute bits of the face
/// Names the face as long as its mesh is there.
uint32_t CollideGetLastHitCode();
std::optional<Vec3> CollideHitCodeNormal(uint32_t code);
uint32_t CollideHitCodeAttr(uint32_t code);

}  // namespace title
