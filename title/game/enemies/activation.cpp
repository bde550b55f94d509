// Wakes entries whose delay is over.
#include <algorithm>

#include "title/engine/core/display.h"
#include "title/engine/math/random.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/projection.h"
#include "title/game/actors/actor.h"
#include "title/game/display/radio_messages.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/stages/stage_placement.h"

namespace title {
namespace {

// The hit radius is 4, or 2 for the pursuers that StageObjActivate picks out. kHalf and kAheadZone
// together set how wide SayWhere takes "ahead" to be.
const Constant<float> kHitRadius{0x82001784, 4}, kSecondPursuerHitRadius{0x82000F34, 2};
const Constant<float> kHalf{0x820250B8, 0.5f}, kAheadZone{0x82001774, 0.25f};
constexpr int kLightOwner = 5;

/// Says where an entry has appeared. False when it isn't in front of the camera.
bool SayWhere(const StageWorldEntry& entry) {
  const Vec3 place = ViewProjectPoint(entry.position).point;
  if (GameStateGetStageByte() || place.z >= 0) return false;
  // An eighth of the width to each side of the centre: 1280 * 0.5 * 0.25 gives 160, so x from -160
  // to 160 counts as ahead.
  const float ahead = DisplayGetWidth() * kHalf * kAheadZone;
  if (place.x < -ahead) {
    MsgCuePickOf({Cue("U003064"), Cue("U002022"), Cue("U003068")});
  } else if (place.x > ahead) {
    MsgCuePickOf({Cue("U002018"), Cue("U003061"), Cue("U002020"), Cue("U003063")});
  } else {
    MsgCuePickOf({Cue("U002024"), Cue("U003071"), Cue("U012037"), Cue("U003073")});
  }
  return true;
}

// Sets kEntryActive, which makes the pass skip the entry from then on.
void StageObjActivate(StageWorldEntry& entry) {
  const StagePlacement& placement = *entry.placement;
  entry.flags |= kEntryActive;
  entry.hitRadius = kHitRadius;
  entry.markerPoints = entry.kindEntry->markerPoints;
  entry.itemValue = 1;
  // Comes after the general hit radius because it replaces it. The census leaves entries with
  // kEntryMinor out of its aimable count.
  if (placement.flags & kPlacementPursuer && EntryTraitsOf(entry.kind).isRam) {
    entry.flags |= kEntryMinor;
    entry.hitRadius = kSecondPursuerHitRadius;
  }
  // The player's position must be added before the motion is set up, since the start of the path
  // is taken from entry.position.
  if (!(placement.flags & (kPlacedByScreen | kPlacedInWorld))) {
    if (placement.flags & kPlacedByPlayer) entry.position += PlayerGetPosition();
    StageObjSetupMotion(entry);
  }

  if (entry.flags & kEntryHasActor) {
    entry.actor = ActorCreate(entry.kindEntry->actorKind, 0, 0, kActorForStage, entry.id);
  }
  // The bounds belong to the actor, so it has to be created first. Without bounds the view centre
  // and radius keep their values.
  if (const auto bounds = ActorQueryVec4(entry.actor)) {
    entry.viewCenter = bounds->center;
    entry.viewRadius = bounds->radius;
  }
  if (entry.kind == kEscort) ActorSetFlags(entry.actor, kActorSideObjects);
  entry.light = LightAlloc(kLightOwner);
  if (entry.light != kNoLight) LightSetActive(entry.light, true);
}

}  // namespace

void StageObjSetupMotion(StageWorldEntry& entry) {
  const StagePlacement& placement = *entry.placement;
  if (placement.motion != kNoMotion) {
    entry.flags |= kEntryMoves;
    MotionStart(entry.motion, placement.motion);
  }
  entry.motionRate = placement.motionRate;
  entry.pitchOffset = placement.pitch;
  entry.yawOffset = placement.yaw;
  if (entry.flags & kEntryStageRelative) {
    entry.pathStart = entry.pathBase = entry.basePosition;
  } else {
    // The start stays in world coordinates, while the base is brought through the inverse matrix.
    // Entries relative to the stage need no such step and use basePosition for both.
    entry.pathStart = entry.position;
    entry.pathBase = GameStateInverseMatrix().TransformPoint(entry.position);
  }
  if (entry.flags & kEntryFixedPath) {
    entry.motionScale = placement.motionScale;
  } else {
    // Stretches the motion to fit the path: a base 300 long and a vector 150 long give 2. A
    // missing or zero vector gives 1 instead of a division by zero.
    const float length = Length(MotionGetVectorC(entry.motion).value_or(Vec3{}));
    entry.motionScale = length > 0 ? Length(entry.pathBase) / length : 1;
  }
  entry.drift = {};
}

void StageActivationPass(StageTaskWork& work) {
  for (StageWorldEntry& entry : work.entries) {
    // Of these four flags kEntryLive must be the one that is set, so removed, active and held
    // entries are left alone.
    if ((entry.flags & (kEntryLive | kEntryRemoved | kEntryActive | kEntryHeld)) != kEntryLive) continue;
    // An entry wakes in the pass after its delay has reached 0: a delay of 2 becomes 1, then 0,
    // and the third pass activates it.
    if (entry.delay > 0) {
      entry.delay = std::max(entry.delay - 1, 0.f);
      continue;
    }
    // Noted before the check for the end, so the pursuer is known even when nothing wakes any
    // more.
    if (entry.placementFlags & kPlacementPursuer) work.pursuer = &entry;
    if (work.isEnded) continue;
    StageObjActivate(entry);
    // When SayWhere returns false the counter stays at 0 or below, so the next activation tries
    // again.
    if (--work.untilCue.activations <= 0 && SayWhere(entry)) work.untilCue.activations = 10 + RandIntRange(0, 5);
  }
}

}  // namespace title
