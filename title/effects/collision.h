// What can be hit.
#pragma once

#include "title/vector.h"

namespace title {

/// Loads what can be hit in all stages.
void CollideSystemInit();
bool CollideCommonGroupBusy();
void CollideGroupRelease(int group);
/// Whether something lies between two points.
bool CollideTestSegmentAny(const Vec3& from, const Vec3& to);

}  // namespace title
