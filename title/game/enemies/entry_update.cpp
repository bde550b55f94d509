// An entry from its waking to its end.
#include <algorithm>

#include "title/engine/core/time_scale.h"
#include "title/engine/effects/effect.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/view.h"
#include "title/game/actors/actor.h"
#include "title/game/display/markers.h"
#include "title/game/enemies/entry_damage.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_shots.h"
#include "title/game/player/player.h"
#include "title/game/scores/score.h"
#include "title/game/stages/stage_placement.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

// At a time scale of 1, a throttle of 1 makes an update count for 1.25 frames and one of -1 for
// 0.75.
const Constant<float> kFasterWithThrust{0x825361C0, 0.25f}, kSlowerWithBrake{0x825361C4, 0.25f};
const Constant<float> kLeastPace{0x82008C14, 0.1f};
const Constant<float> kPushDecay{0x82008C18, 0.99f};
constexpr int kLightOwner = 5;

/// The frames that this one counts for: objects of the stage come faster when the player does.
float StepOf(const StageWorldEntry& entry) {
  const float rate = TimeScaleGet(), throttle = PlayerGetThrottle();
  if (PlayerIsSpecialMode() || entry.flags & kEntryInWorld) return rate;
  const float change = throttle > 0 ? kFasterWithThrust : kSlowerWithBrake;
  // The floor of 0.1 holds before the time scale is applied, so braking can't stop or reverse an
  // entry.
  return std::max(1 + change * throttle, +kLeastPace) * rate;
}

/// False when it has left.
bool StageEntryMoveAndSound(StageWorldEntry& entry) {
  if (entry.placementFlags & kPlacementPursuer) {
    const bool goesOn = PursuerUpdate(entry);
    EntryFlightSounds(entry);
    return goesOn;
  }
  // A shove fades by 1% an update, whatever timeStep is: after 100 updates about 0.37 of it is
  // left.
  if (!(entry.flags & kEntryTouched)) entry.push *= kPushDecay;
  bool goesOn = StageWorldEntryPlace(entry);
  // Having passed by ends it at once, with no attack and no sound. The end of its path, kept in
  // goesOn, still lets it attack and be heard in this update.
  if (!StageEntryProjectAndTest(entry)) return false;
  StageWorldEntryBuildMatrix(entry);
  StageWorldEntryPushOut(entry);
  EntryAttack(entry);
  // A flare goes by StageChildMover's answer in place of the path's.
  if (entry.kind == kFlare) goesOn = StageChildMover(entry);
  EntryFlightSounds(entry);
  return goesOn;
}

/// Whether it is linked to an entry that gives no credit.
bool IsOfMinor(const StageWorldEntry& entry) {
  if (entry.linkTarget <= 0) return false;
  const StageWorldEntry* partner = nullptr;
  // There is no early exit: if several entries share the linkId, the last one decides.
  for (const StageWorldEntry& other : StageTaskGetWork()->entries) {
    if (other.linkId == entry.linkTarget) partner = &other;
  }
  return partner && partner->placementFlags & kPlacementMinor;
}

// Relies on kEntryOfMinor as an earlier update left it, since an entry that ends no longer renews
// the flag. A target that isn't minor, is linked to a minor one and is killed by the player adds 1
// to byPlayer, ofMinorByPlayer, byAnybody and ofMinorByAnybody.
void CountTarget(const StageWorldEntry& entry) {
  if (!(entry.placementFlags & kPlacementTarget)) return;
  auto& kills = StageTaskGetWork()->kills;
  const bool isOfMinor = entry.flags & kEntryOfMinor, isMinor = entry.placementFlags & kPlacementMinor;
  if (entry.killer == PlayerGetIndex()) {
    ++kills.byPlayer;
    kills.ofMinorByPlayer += isOfMinor;
  }
  ++kills.byAnybody;
  kills.minor += isMinor;
  kills.ofMinorByAnybody += !isMinor && isOfMinor;
}

// With a shot on record the credit goes to that shot's player, even for minor entries and flares.
// Without one it goes to `killer`, but not for those two, nor for what ApplyReply ended on the
// partner's word.
void ScoreKill(const StageWorldEntry& entry) {
  if (!entry.lastShot) {
    const bool counts = !(entry.placementFlags & kPlacementMinor) && entry.kind != kFlare;
    if (!counts || entry.flags2 & kEntryEndedByEvent) return;
    ScoreBump12(entry.killer);
    return ScoreAddTablePoints(entry.killer, entry.kind);
  }
  const Task22Record& shot = *entry.lastShot;
  ScoreBump12(shot.player);
  ScoreAddTablePoints(shot.player, entry.kind);
  if (Task22GetKindWord52(shot.kind) & kShotIsBullet) ScoreBump64(shot.player);
  if (shot.flags & (kShotInSpecialMode | kShotInSalvo)) ScoreBump68(shot.player);
  if (shot.flags & kShotInRoll) ScoreBump72(shot.player);
}

/// It leaves. A shot that would have hit it counts, as long as the player sees it.
void StageEntryEscape(StageWorldEntry& entry) {
  if (entry.position.z >= 0 || !ViewSphereVisible(ViewGetViewMatrix().TransformPoint(entry.position), 1)) return;
  Task22Record* const shot = EntryFindFollower(entry);
  if (!shot) return;
  Task22RecordSetFlags(*shot, kHitEntry);
  entry.flags |= kEntryHit;
  // StageEntryRetire tests this again after the call: 0 turns the escape into a kill that is
  // scored and counted.
  entry.remaining = 0;
  entry.lastShot = shot;
  StageKillReport(entry);
  StageObjStateGet(*StageTaskGetWork(), entry.id) = {.isGone = true};
}

}  // namespace

void StageEntryUpdate(StageWorldEntry& entry) {
  if ((entry.flags & (kEntryLive | kEntryActive | kEntryRemoved)) != (kEntryLive | kEntryActive)) return;
  entry.timeStep = StepOf(entry);
  entry.appearTimer = std::max(entry.appearTimer - entry.timeStep, 0.f);
  entry.scriptTime += entry.timeStep;
  // Damage comes first, so that an entry with nothing left neither moves nor fires in this update.
  StageEntryDamage(entry);
  entry.flags &= ~kEntryFired;

  const bool stays = entry.remaining > 0 && StageEntryMoveAndSound(entry);
  if (stays) {
    // Stops the loop that PlayLoop started. The script runs after this, so a change it makes to
    // these flags is heard in the next update.
    if (!(entry.flags & kEntryArmed) || entry.flags & kEntryCeasesFire) SndRelease(entry.sndLoopA);
    EntryRunScript(entry);
    EntryLinkCarried(entry);
    EntryMarkerUpdate(entry);
    entry.flags &= ~kEntryOfMinor;
    if (IsOfMinor(entry)) entry.flags |= kEntryOfMinor;
    StageWorldEntryActorUpdate(entry);
  }
  StageObjUpdateMarkers(entry);
  if (!stays) StageEntryRetire(entry);
  entry.lastShot = nullptr;  // it may end before the next update
  entry.flags &= ~kEntryTouched;
}

void StageEntryRetire(StageWorldEntry& entry) {
  if (entry.flags & kEntryRemoved) return;
  if (entry.flags & kEntryHasActor) {
    if (entry.remaining > 0) StageEntryEscape(entry);
    // Not an else: StageEntryEscape may just have brought this to 0.
    if (entry.remaining <= 0) {
      ScoreKill(entry);
      CountTarget(entry);
    }
  }
  // From here on StageEntryUpdate skips it, and a second call of this method does nothing.
  entry.flags = (entry.flags | kEntryRemoved) & ~(kEntryAimedAt | kEntryFullyLocked);
  SetFlagByte8(entry.marker);
  for (Ptr<SpriteAnim>* const sprite :
       {&entry.markerA, &entry.markerB, &entry.specialMarker, &entry.spriteC, &entry.spriteD}) {
    SpriteAnimDestroy(*sprite);
  }
  ActorDestroy(entry.actor);
  entry.actor = nullptr;
  SndRelease(entry.sndLoopA);
  SndRelease(entry.sndLoopB);
  if (entry.trail) EffectStop(entry.trail, false);
  entry.trail = nullptr;
  if (entry.light != kNoLight) LightFree(kLightOwner, entry.light);
  entry.light = kNoLight;
  StageTaskWork& work = *StageTaskGetWork();
  // The stage must not go on pointing to an entry that is about to be taken away.
  if (work.pursuer == &entry) work.pursuer = nullptr;
}

}  // namespace title
