// The camera views. All getters tell of the current one.
#pragma once

#include "title/vector.h"

namespace title {

void ViewTaskCreate();

Vec3 ViewGetPosition();
const Matrix& ViewGetViewMatrix();    ///< world to camera space
const Matrix& ViewGetCameraMatrix();  ///< camera space to world
float ViewGetFocalLength();           ///< pixels
Vec2 ViewGetCenterOffsetPixels();

}  // namespace title
