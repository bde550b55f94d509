// Ways that the title lets aircraft, cameras and models follow.
#pragma once

#include "sample/sample.h"
#include "title/engine/math/vector.h"

namespace sample {

/// Around a bend, from the origin to the end, with turns in degrees.
struct Motion {
  int frames;
  title::Vec3 bend, end;
  title::Vec3 turn{0, 0, 0};
  title::Vec3 tilt{0, 0, 0};  ///< halfway, beside the turn
  float height = 0;           ///< above the origin, all the way
};
using Motions = Parts<Motion>;

}  // namespace sample
