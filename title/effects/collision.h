// What can be hit.
#pragma once

#include <cstdint>

#include "title/vector.h"

namespace title {

/// Loads what can be hit in all stages.
void CollideSystemInit();
bool CollideCommonGroupBusy();
void CollideGroupRelease(int group);
/// Whether something lies between two points.
bool CollideTestSegmentAny(const Vec3& from, const Vec3& to);

/// `source` names the group in bits 6 to 9 and the mesh of its file in bits 0 to 5. The id is 0 when there is no such
/// mesh, or no room for another.
int32_t CollideMeshAdd(uint32_t source, uint32_t mask, bool isOwned);
void CollideMeshRemove(int32_t id);
void CollideMeshSetMatrix(int32_t id, const Matrix& matrix);

}  // namespace title
