// A pursuer's mark. It stands at the edge of the screen while the pursuer is close, and an arrow points at him.
#include <algorithm>
#include <cmath>

#include "title/core/angle.h"
#include "title/core/math.h"
#include "title/core/projection.h"
#include "title/screens/option_queries.h"
#include "title/stage/pursuer_steps.h"
#include "title/tasks/display.h"
#include "title/ui2d/sprite_anim.h"

namespace title {
namespace {

constexpr uint32_t kLayout = 0x20000;
const SpriteLabel kMark{0x8201A094, "ally_a"}, kSecondMark{0x8201A09C, "ally_b"}, kArrow{0x8201A08C, "target"};

// Pixels.
const Constant<float> kMargin{0x8201A114, 40}, kOutside{0x8200233C, 70};
const Constant<float> kAbove{0x82002380, 30}, kArrowLength{0x82001350, 15};
// kClose is a z: the camera looks along negative z, so values above -20 are nearer than 20 or
// already behind it.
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
    // A way without length has no direction, so the middle of the lower edge stands in; y grows
    // downwards here.
    if (IsNearZero(way)) return middle + Vec3{0, y, 0};
    // Stretches the way until its deciding part reaches the edge: (300, 200) times 320 / 200 is
    // (480, 320).
    return middle + way * (IsUpright(way) ? y / std::abs(way.y) : x / std::abs(way.x));
  }
};

// The argument is added to each half size: at 1280 by 720, -40 gives 600 by 320 and 70 gives 710
// by 430.
Frame ScreenFrame(float larger) {
  const Vec3 middle{DisplayGetWidth() * kHalf, DisplayGetHeight() * kHalf, 0};
  return {middle, middle.x + larger, middle.y + larger};
}

struct Place {
  Vec3 mark;
  float angle;  ///< of the arrow; 0: it points down
};

Place PlaceOf(const StageWorldEntry& entry) {
  const Frame inner = ScreenFrame(-kMargin), outer = ScreenFrame(+kOutside);
  Vec3 seen = ViewProjectToScreen(entry.position).point;
  const float depth = seen.z;
  // Behind the camera the projection comes out mirrored through the middle, and this turns it
  // back: (400, 300) becomes (880, 420) at 1280 by 720.
  if (depth > 0) seen = inner.middle * 2 - seen;
  seen.z = 0;
  // Rises from 0 at a depth of -20 to 1 at 0 and falls again behind the camera. At -10 it is 0.5,
  // which lifts the mark by 0.5 * 15 + 30 = 37.5 pixels.
  const float closeness = depth > kClose ? std::max(1 - kCloseness * std::abs(depth), 0.f) : 0;
  const Vec3 above = seen - Vec3{0, closeness * kArrowLength + kAbove, 0};
  const bool isClose = entry.position.z > kClose, isInside = inner.Holds(above);
  // Far enough away and within the margin, the mark floats above the pursuer himself and the arrow
  // points down at him.
  if (!isClose && isInside) return {above, 0};

  const Vec3 way = above - inner.middle, mark = inner.Edge(way);
  // A close pursuer's arrow aims at a point outside the screen. The way starts from the lifted
  // point and this one from the pursuer, so they could pick different edges; setting y or x again
  // keeps the arrow on the mark's side.
  if (isClose) {
    seen = outer.Edge(seen - outer.middle);
    if (inner.IsUpright(way)) {
      seen.y = outer.middle.y + std::copysign(outer.y, way.y);
    } else if (isInside) {
      seen.x = outer.middle.x + std::copysign(outer.x, way.x);
    }
  }
  const Vec3 arrow = seen - mark;
  const float angle = VecAngleBetween(arrow, {0, 1, 0});
  // The angle alone doesn't tell left from right, so the sign does: an arrow straight to the right
  // gets minus a quarter turn, one to the left plus a quarter.
  return {mark, arrow.x > 0 ? -angle : angle};
}

/// While it leaves, the mark doesn't follow it out of the picture.
bool IsShown(const StageWorldEntry& entry) {
  const uint32_t flags = entry.pursuer.flags;
  if (flags & kPursuerStageOver) return false;
  if (!(flags & (kPursuerLeaves | kPursuerFallsBack | kPursuerHeld))) return true;
  const Vec3& seen = entry.projected;
  return std::abs(seen.x) <= DisplayGetWidth() && std::abs(seen.y) <= DisplayGetHeight() - kMargin && seen.z <= 0;
}

void SetAlpha(StageWorldEntry& entry, float alpha) {
  SpriteAnimSetAlpha(entry.spriteC, alpha);
  SpriteAnimSetAlpha(entry.spriteD, alpha);
}

}  // namespace

void PursuerSpritesSetup(StageWorldEntry& entry) {
  // Without this setup spriteC isn't made active here, and PursuerIndicatorUpdate leaves inactive
  // sprites alone.
  if (OptIsByte10Eq4()) return;
  SpriteAnimSetup(entry.spriteC, {.flags = kSpriteLoops | kSpritePivotCenter, .layout = kLayout});
  SpriteAnimSetAnim(entry.spriteC, entry.pursuer.flags & kPursuerSecond ? kSecondMark : kMark);
  SpriteAnimSetup(entry.spriteD, {.flags = kSpriteLoops, .layout = kLayout});
  SpriteAnimSetAnim(entry.spriteD, kArrow);
  SpriteAnimPlaySegmentThen(entry.spriteD, kSpriteOpening, kSpriteIdle);
}

void PursuerIndicatorUpdate(StageWorldEntry& entry) {
  if (!SpriteAnimIsActive(entry.spriteC)) return;
  // The truth value serves as alpha, 1 or 0, and is set anew at each update.
  SetAlpha(entry, IsShown(entry));
  if (OptIsByte10Eq4()) return;
  const auto [mark, angle] = PlaceOf(entry);
  SpriteAnimSetPosition(entry.spriteC, mark);

  SpriteState arrow = SpriteAnimSaveState(entry.spriteD);
  const Vec3 middle = ScreenFrame(0).middle;
  arrow.position = mark;
  arrow.rotation.z = angle;
  // The pivot decides how far the arrow stands from the mark: 15 pixels when it points up or down,
  // where the sine is 0, and 30 when it points sideways.
  arrow.pivot.x = middle.x;
  arrow.pivot.y = middle.y - kArrowLength - std::abs(std::sin(angle)) * kArrowLength;
  SpriteAnimLoadState(entry.spriteD, arrow);
  SpriteAnimUpdate(entry.spriteC);
  SpriteAnimUpdate(entry.spriteD);
}

// Holds until the next PursuerIndicatorUpdate of an active sprite, which sets alpha from IsShown
// again.
void PursuerSpritesHide(StageWorldEntry& entry) { SetAlpha(entry, 0); }

}  // namespace title
