// The signs above the targets of events, and above all enemies in the special mode.
#include <cmath>

#include "title/engine/core/display.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/session/mode_record.h"
#include "title/game/stages/stage_placement.h"
#include "title/game/weapons/lock_on.h"

namespace title {
namespace {

// Turns the projected point of an entry into a place on the screen and hands it to two kinds of
// signs. Targets get a pair of sprites, markerA and, higher up, markerB; in the special mode an
// entry that isn't minor gets specialMarker. The target's sign comes first, because the special
// one gives way to an active markerA. Sprites are made when they are first needed and then kept,
// so out of sight they are hidden through their alpha instead of being destroyed.
const SpriteLabel kTarget{0x8201A08C, "target"}, kMinorTarget{0x8201A168, "boss_a"};
const SpriteLabel kRange{0x8201A150, "range_a"}, kStrongRange{0x8201A158, "range_b"}, kMinorRange{0x8201A160, "boss_b"};
const SpriteLabel kSpecial{0x8201A144, "special"};

const Constant<float> kNearest{0x82008960, 0.0001f};
const Constant<float> kLeast{0x8201A170, -100}, kSlack{0x82001BA8, 100}, kBottom{0x82008C20, 125};
const Constant<float> kAbove{0x82001FE0, 10}, kBetween{0x82001350, 15};

/// Where it is on the screen, or a little outside. Nothing when it is elsewhere.
bool IsOnScreen(const StageWorldEntry& entry, const Vec3& place) {
  // A negative depth lies in front of the camera. With a display height of 720, y may go from -100
  // to 695, because the lower limit is 720 - 125 + 100.
  const float depth = entry.projected.z;
  return depth < 0 && std::abs(depth) >= kNearest && place.x >= kLeast && place.x <= DisplayGetWidth() + kSlack &&
         place.y >= kLeast && place.y <= DisplayGetHeight() - kBottom + kSlack;
}

void Make(Ptr<SpriteAnim>& sprite, uint32_t layout, const char* animation) {
  SpriteAnimSetup(sprite, {.flags = kSpriteLoops | kSpritePivotCenter, .layout = layout});
  SpriteAnimSetAnim(sprite, animation);
}

void Show(SpriteAnim* sprite, const Vec3& place, float above, bool isVisible) {
  SpriteAnimSetAlpha(sprite, isVisible);
  // y grows downwards, so this moves the sign up: markerA by 10, markerB by 10 + 15 = 25.
  SpriteAnimSetPosition(sprite, {place.x, place.y - above, 0});
  SpriteAnimUpdate(sprite);
}

void UpdateTargetMark(StageWorldEntry& entry, const Vec3& place) {
  const bool isMinor = entry.placementFlags & kPlacementMinor, isMarked = entry.flags & kEntryMarked;
  // The labels are chosen only here, while markerA isn't active. Being held keeps an entry from
  // getting a new sign, but doesn't hide one that it has.
  if (!SpriteAnimIsActive(entry.markerA) && isMarked && !(entry.flags & kEntryHeld)) {
    const SpriteLabel& range = entry.flags & kEntryMarkedStrongly ? kStrongRange : kRange;
    Make(entry.markerA, kLayoutEvent, isMinor ? kMinorTarget : kTarget);
    Make(entry.markerB, kLayoutEvent, isMinor ? kMinorRange : range);
  }
  // In the demo, only an entry with a linkTarget can show its sign.
  entry.markerVisible = SpriteAnimIsActive(entry.markerA) && isMarked && IsOnScreen(entry, place) &&
                        (entry.linkTarget || FlowGetMode() != kFlowDemo) && EntryIsInSight(entry);
  Show(entry.markerA, place, kAbove, entry.markerVisible);
  Show(entry.markerB, place, kAbove + kBetween, entry.markerVisible);
}

void UpdateSpecialMark(StageWorldEntry& entry, const Vec3& place) {
  if (!PlayerIsSpecialMode()) return SpriteAnimDestroy(entry.specialMarker);
  if (entry.flags & kEntryMinor || SpriteAnimIsActive(entry.markerA) || SpriteAnimIsActive(entry.spriteD)) return;
  if (!SpriteAnimIsActive(entry.specialMarker)) Make(entry.specialMarker, kLayoutAim, kSpecial);
  if (!SpriteAnimIsActive(entry.specialMarker)) return;
  // Asks for more than a target's sign does: the sphere around the entry must be in view too. The
  // flag below then says the same as the alpha.
  const bool isVisible = IsOnScreen(entry, place) && EntryIsInSight(entry) &&
                         ViewSphereVisible(ViewGetViewMatrix().TransformPoint(entry.position), entry.viewRadius);
  entry.flags2 = isVisible ? entry.flags2 | kEntryMarkLit : entry.flags2 & ~kEntryMarkLit;
  Show(entry.specialMarker, place, kAbove, isVisible);
}

}  // namespace

void StageObjUpdateMarkers(StageWorldEntry& entry) {
  const Vec3 place = LevelPointFromCentre(entry.projected);
  if (entry.placementFlags & kPlacementTarget) UpdateTargetMark(entry, place);
  UpdateSpecialMark(entry, place);
}

}  // namespace title
