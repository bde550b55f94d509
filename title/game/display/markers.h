// Marks on the screen that follow points of the world.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

/// Task 9.
void Task9Create(uint32_t runMode);

struct Task9Marker;
/// Null when there are 32.
Task9Marker* Task9AddMarker();

// Null: nothing.

/// Level 0 to 3: how strongly it shows.
void Task9MarkerSet(Task9Marker* marker, const Vec3& position, int32_t level);
/// Takes it away, and forgets it.
void SetFlagByte8(Ptr<Task9Marker>& marker);

}  // namespace title
