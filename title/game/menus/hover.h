// How a model on a screen hovers: it sways across, up and down, and in pitch and roll, each in its own time.
#pragma once

#include <array>

#include "title/engine/math/vector.h"

namespace title {

struct Sway {
  f32 amplitude;
  f32 period;  ///< a third of the cycle, in frames
};
using Sways = std::array<Sway, 4>;  ///< in the order given above

/// Starts as zeros.
class Hover {
 public:
  void Step(const Sways& sways);
  void Stop() { *this = {}; }

  /// Where the model is that belongs at `position`, turned by `angles` in radians.
  Matrix Place(const Vec3& position, const Vec3& angles) const;

 private:
  float phases_[4];
  float offsets_[4];
};

}  // namespace title
