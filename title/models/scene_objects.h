// The objects that are shown in the scene.
#pragma once

#include <cstdint>

#include "title/vector.h"

namespace title {

/// Task 13.
void ObjectManagerCreateTask(uint32_t runMode);

/// Draws a band that faces the camera, with one of eight pictures. The points are in camera space.
void ObjectManagerUseSlotBeam(int picture, const Vec3& start, const Vec3& end, const Vec4& colour, int layer,
                              float halfWidth);

}  // namespace title
