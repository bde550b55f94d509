// Marks of other aircraft. Each stands above its aircraft, or at the edge of the screen, with an arrow to it, while the
// aircraft is close or out of sight.
#pragma once

#include "title/engine/math/vector.h"

namespace title {

struct SpriteAnim;

inline const Constant<float> kEdgeMarkMargin{0x8201A114, 40};  ///< from the edge to the mark, in pixels

struct EdgeMark {
  Vec3 place;
  float angle;  ///< of the arrow; 0: it points down
};
EdgeMark EdgeMarkOf(const Vec3& aircraft);

/// The layout of the arrow has the size of the screen.
void EdgeMarkPlaceArrow(SpriteAnim* arrow, const Vec3& place, float angle);

}  // namespace title
