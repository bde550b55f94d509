/*
 * Finds where the mark of an aircraft goes and which way its arrow turns. EdgeMarkOf projects the
 * aircraft and puts the mark above it, or on the edge of an inner frame when it is outside or
 * close; EdgeMarkPlaceArrow gives a place and an angle to the sprite.
 */
#include "title/game/display/edge_mark.h"

#include <algorithm>
#include <cmath>

#include "title/engine/core/display.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/world/projection.h"

namespace title {
namespace {

// Pixels.
const Constant<float> kOutside{0x8200233C, 70};
const Constant<float> kAbove{0x82002380, 30}, kArrowLength{0x82001350, 15};
const Constant<float> kClose{0x8201A118, -20}, kCloseness{0x82001778, 0.05f};
const Constant<float> kHalf{0x820250B8, 0.5f};

/// A rectangle around the middle of the screen.
struct Frame {
  Vec3 middle;
  float x, y;  ///< half its size

  bool Holds(const Vec3& point) const { return std::abs(point.x - middle.x) <= x && std::abs(point.y - middle.y) <= y; }
  /// Whether a way from the middle meets the upper or the lower edge.
  bool IsUpright(const Vec3& way) const { return y * std::abs(way.x) <= x * std::abs(way.y); }
  /// Where it meets the edge.
  Vec3 Edge(const Vec3& way) const {
    // No direction, so nothing to divide by: the middle of the edge at +y is taken.
    if (IsNearZero(way)) return middle + Vec3{0, y, 0};
    // Stretches the way until it meets the nearer edge: with half sizes 600 and 300, the way (200,
    // 50) grows threefold to (600, 150).
    return middle + way * (IsUpright(way) ? y / std::abs(way.y) : x / std::abs(way.x));
  }
};

Frame ScreenFrame(float larger) {
  const Vec3 middle{DisplayGetWidth() * kHalf, DisplayGetHeight() * kHalf, 0};
  return {middle, middle.x + larger, middle.y + larger};
}

}  // namespace

EdgeMark EdgeMarkOf(const Vec3& aircraft) {
  const Frame inner = ScreenFrame(-kEdgeMarkMargin), outer = ScreenFrame(kOutside);
  Vec3 seen = ViewProjectToScreen(aircraft).point;
  const float depth = seen.z;
  // Such a point is projected mirrored through the middle, so it is turned back: around (640,
  // 360), (700, 300) becomes (580, 420).
  if (depth > 0) seen = inner.middle * 2 - seen;
  seen.z = 0;
  // Raises the mark as the aircraft comes near: at depth -10 it is 0.5, so 7.5 pixels are added to
  // the 30; at -20 nothing.
  const float closeness = depth > kClose ? std::max(1 - kCloseness * std::abs(depth), 0.f) : 0;
  const Vec3 above = seen - Vec3{0, closeness * kArrowLength + kAbove, 0};
  const bool isClose = aircraft.z > kClose, isInside = inner.Holds(above);
  if (!isClose && isInside) return {above, 0};

  const Vec3 way = above - inner.middle, mark = inner.Edge(way);
  if (isClose) {
    // Moved out to the larger frame, so that the arrow has a point beyond the mark to turn to.
    seen = outer.Edge(seen - outer.middle);
    if (inner.IsUpright(way)) {
      seen.y = outer.middle.y + std::copysign(outer.y, way.y);
    } else if (isInside) {
      seen.x = outer.middle.x + std::copysign(outer.x, way.x);
    }
  }
  const Vec3 arrow = seen - mark;
  const float angle = VecAngleBetween(arrow, {0, 1, 0});
  // The angle between two ways has no sign; arrows to the right get a negative one.
  return {mark, arrow.x > 0 ? -angle : angle};
}

void EdgeMarkPlaceArrow(SpriteAnim* arrow, const Vec3& place, float angle) {
  SpriteState state = SpriteAnimSaveState(arrow);
  const Vec3 middle = ScreenFrame(0).middle;
  state.position = place;
  state.rotation.z = angle;
  state.pivot.x = middle.x;
  // The distance from the middle grows with the tilt: 15 pixels when upright, 30 at a quarter
  // turn.
  state.pivot.y = middle.y - kArrowLength - std::abs(std::sin(angle)) * kArrowLength;
  SpriteAnimLoadState(arrow, state);
}

}  // namespace title
