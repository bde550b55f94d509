// Makes an entry what its placement says.
#include "title/engine/core/display.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/view.h"
#include "title/game/awards/option_queries.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/session/game_state.h"
#include "title/game/stages/stage_placement.h"

namespace title {
namespace {

const Constant<float> kBargeLift{0x820023C0, 0.01f};
const Constant<float> kSecondPlayerShift{0x82001C30, 20};
const Constant<float> kFarthest{0x820012DC, -1};
constexpr int32_t kMissileVariant = 6;

// Rows add up: a placement with several of these flags gets the entry flags of each row. A row
// without a third value leaves flags2 alone.
constexpr struct {
  uint32_t placement, entry, entry2;
} kFlags[] = {
    {kPlacementOptional, kEntryOptional},
    {kPlacedByStage, kEntryStageRelative},
    {kPlacedInWorld, kEntryStageRelative},
    {kPlacementFixedPath, kEntryFixedPath},
    {kPlacementUntargetable, kEntryUntargetable},
    {kPlacementStays, kEntryOptional | kEntryStays},
    {kPlacementLoops, kEntryLoops},
    {kPlacementTarget, kEntryHeld},
    {kPlacementMinor, kEntryMinor},
    {kPlacementSetA, kEntryOptional | kEntryFixedPath | kEntryNoDrift | kEntryStays | kEntryInWorld | kEntryMinor},
    {kPlacementSetB, kEntryOptional | kEntryFixedPath | kEntryStays | kEntryInWorld},
    {kPlacementSetC, kEntryOptional | kEntryStays},
    {kPlacementSetD, kEntryOptional | kEntryLoops | kEntryStays | kEntryInWorld | kEntryMinor, kEntryNeverPasses},
    {kPlacementSetE, kEntryOptional | kEntryFixedPath | kEntryStays},
    {kPlacementSetF, kEntryOptional},
};

// Starts from the placement alone. SetFlagsOfKind runs later and may take some of these flags away
// again.
void SetFlags(StageWorldEntry& entry) {
  const uint32_t placement = entry.placementFlags;
  const bool fliesThrough = GameStateGetStageByte();
  entry.flags |= kEntryHasActor;
  for (const auto& [flag, flags, flags2] : kFlags) {
    if (!(placement & flag)) continue;
    entry.flags |= flags;
    entry.flags2 |= flags2;
  }
  if (placement & kPlacementSetA && !fliesThrough) {
    entry.flags |= kEntryLoops;
    entry.flags2 |= kEntryNeverPasses;
  }
  // With the stage byte set, entries placed by the screen or the player don't grow by distance.
  // Appeared lets them grow by time.
  if (entry.kindEntry->flags & kKindGrows && !(fliesThrough && placement & (kPlacedByScreen | kPlacedByPlayer))) {
    entry.flags |= kEntryGrows;
  }
  if (placement & kPlacedInWorld && fliesThrough) entry.flags |= kEntryInWorld;
}

void Arm(StageWorldEntry& entry) {
  entry.flags |= kEntryArmed;
  entry.shotVariant = kMissileVariant;
  // Held on its path, an entry isn't moved by StageWorldEntryPlace, and its script runs on
  // scriptTime.
  if (entry.flags & kEntryMoves) entry.flags |= kEntryPathHeld;
}

void SetFlagsOfKind(StageWorldEntry& entry) {
  const EntryTraits& traits = EntryTraitsOf(entry.kind);
  if (traits.isArmed) Arm(entry);
  if (traits.isBarrier) {
    entry.flags |= kEntryUntargetable | kEntryMinor;
    // The same option keeps SwitchGuns from arming the barrier later.
    if (!OptIsByte9In3To5()) Arm(entry);
  }
  // Comes after the traits, so that an alarm lamp ends up unarmed even if its traits arm it.
  switch (entry.kind) {
    case kNobody:
      entry.flags = (entry.flags & ~kEntryVolleys) | kEntryTouched;
      break;
    case kAlarmLamp:
      entry.flags = (entry.flags & ~kEntryArmed) | kEntryUntargetable | kEntryMinor | kEntryCeasesFire;
      break;
    case kFlare:
      // Without an actor a flare is passed over by StageWorldEntryActorUpdate and isn't dropped
      // for being behind the view.
      entry.flags &= ~kEntryHasActor;
  }
}

/// A point of the world that the player sees there: pixels and the depth.
Vec3 StageUnprojectPoint(const Vec3& point) {
  const Vec2 center = ViewGetCenterOffsetPixels();
  // World units per pixel at this depth. With a focal length of 500 and z = -200 it is 0.4, so 100
  // pixels from the centre are 40 units.
  const float size = -point.z / ViewGetFocalLength();
  return StageTaskGetWork()->viewFrameInverse.TransformPoint(
      {size * (point.x - center.x), size * (point.y - center.y), point.z});
}

}  // namespace

// The order matters: the flags decide how the base position is adjusted, position is derived from
// that, and motion is set up from position.
void StageWorldEntrySetup(StageWorldEntry& entry, const StagePlacement& placement) {
  const Vec3 travel = StageTaskGetWork()->travel;
  // Kept as a pointer and read again later, so the placement must live as long as the entry.
  entry.placement = &placement;
  entry.placementFlags = placement.flags;
  entry.kind = placement.kind;
  entry.kindEntry = &StageTableGetEntry(entry.kind);
  entry.remaining = +entry.kindEntry->durability;
  entry.delay = +placement.delay;
  entry.appearTimer = +placement.appearTime;
  entry.script = placement.script;
  entry.linkId = placement.linkId;
  entry.linkTarget = placement.linkTarget;
  entry.fireRange = kFarthest;
  SetFlags(entry);

  // placedAt keeps the position as given, while basePosition is adjusted below.
  entry.placedAt = entry.basePosition = placement.position;
  if (placement.flags & kPlacedByScreen) {
    // Both axes take the vertical scale, which keeps the proportions of a formation.
    const float scale = DisplayGetScale().y;
    entry.basePosition.x *= scale;
    entry.basePosition.y *= scale;
  }
  if (entry.kind == kBalloonGun && GameStateGetStage() == kCanyonStage) entry.basePosition.y += kBargeLift;
  // Checks a flag that SetFlags has set, and comes before position is copied from basePosition.
  if (entry.flags & kEntryStageRelative && PlayerGetIndex() == 1) entry.basePosition.x -= kSecondPlayerShift;
  entry.position = entry.basePosition;
  if (placement.flags & kPlacedByScreen) {
    entry.position = StageUnprojectPoint(entry.position);
    StageObjSetupMotion(entry);
  } else if (placement.flags & kPlacedInWorld) {
    // Takes off how far the player has come. The height stays, as in FromTravel.
    entry.position -= {travel.x, 0, travel.z};
    StageObjSetupMotion(entry);
  }
  // Follows the set-up of the motion, because Arm looks at kEntryMoves, which the table of flags
  // doesn't set.
  SetFlagsOfKind(entry);
  // PathOrigin then returns before it adds any drift.
  if (entry.flags & kEntryStageRelative) entry.flags |= kEntryNoDrift;
}

}  // namespace title
