// A pursuer's mark, and its arrow.
#include <cmath>

#include "title/engine/core/display.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/game/awards/option_queries.h"
#include "title/game/display/edge_mark.h"
#include "title/game/enemies/pursuer_steps.h"

namespace title {
namespace {

const SpriteLabel kMark{0x8201A094, "ally_a"}, kSecondMark{0x8201A09C, "ally_b"}, kArrow{0x8201A08C, "target"};

/// While it leaves, the mark doesn't follow it out of the picture.
bool IsShown(const StageWorldEntry& entry) {
  // This flag wins over all the others, so the mark is off even when the pursuer is well inside
  // the picture.
  const uint32_t flags = entry.pursuer.flags;
  if (flags & kPursuerStageOver) return false;
  // With none of these three flags set, the projected position isn't tested, and the mark stays on
  // even when the pursuer is out of view.
  if (!(flags & (kPursuerLeaves | kPursuerFallsBack | kPursuerHeld))) return true;
  const Vec3& seen = entry.projected;
  return std::abs(seen.x) <= DisplayGetWidth() && std::abs(seen.y) <= DisplayGetHeight() - kEdgeMarkMargin &&
         seen.z <= 0;
}

void SetAlpha(StageWorldEntry& entry, float alpha) {
  SpriteAnimSetAlpha(entry.spriteC, alpha);
  SpriteAnimSetAlpha(entry.spriteD, alpha);
}

}  // namespace

void PursuerSpritesSetup(StageWorldEntry& entry) {
  if (OptIsByte10Eq4()) return;
  SpriteAnimSetup(entry.spriteC, {.flags = kSpriteLoops | kSpritePivotCenter, .layout = kLayoutPursuers});
  SpriteAnimSetAnim(entry.spriteC, entry.pursuer.flags & kPursuerSecond ? kSecondMark : kMark);
  SpriteAnimSetup(entry.spriteD, {.flags = kSpriteLoops, .layout = kLayoutPursuers});
  SpriteAnimSetAnim(entry.spriteD, kArrow);
  SpriteAnimPlaySegmentThen(entry.spriteD, kSpriteOpening, kSpriteIdle);
}

void PursuerIndicatorUpdate(StageWorldEntry& entry) {
  if (!SpriteAnimIsActive(entry.spriteC)) return;
  // The bool turns into an alpha of 0 or 1. This comes before the option test, so visibility is
  // still kept up to date when the option stops the sprites from moving.
  SetAlpha(entry, IsShown(entry));
  if (OptIsByte10Eq4()) return;
  const EdgeMark mark = EdgeMarkOf(entry.position);
  SpriteAnimSetPosition(entry.spriteC, mark.place);
  EdgeMarkPlaceArrow(entry.spriteD, mark.place, mark.angle);
  SpriteAnimUpdate(entry.spriteC);
  SpriteAnimUpdate(entry.spriteD);
}

// Only the alpha changes: the sprites stay set up, and the next PursuerIndicatorUpdate that finds
// spriteC active sets it again from IsShown.
void PursuerSpritesHide(StageWorldEntry& entry) { SetAlpha(entry, 0); }

}  // namespace title
