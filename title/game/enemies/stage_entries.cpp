/*
 * Lets other code read and change entries by id, without holding pointers to them. Each call looks
 * the entry up again; most questions go through Ask, whose empty answer is passed on or replaced
 * by a default. The functions for locks share `lockLimit`, `lockCount` and the flag for a full
 * lock, which have to change together. Those that move an entry along its path restart its motion
 * cursor and need an entry that is live and has a path.
 */
#include "title/game/enemies/stage_entries.h"

#include <algorithm>

#include "title/engine/world/player_flight.h"
#include "title/game/actors/actor.h"
#include "title/game/display/markers.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/scores/score.h"
#include "title/game/stages/stage_placement.h"
#include "title/game/stages/stage_task_work.h"

namespace title {
namespace {

void SetFlag(StageWorldEntry& entry, uint32_t flag, bool on) {
  entry.flags = on ? entry.flags | flag : entry.flags & ~flag;
}

Vec3 AimPoint(const StageWorldEntry& entry) {
  // The position stands in unless the entry is aimed at, has marker points and has one of them
  // chosen.
  if (!(entry.flags & kEntryAimedAt) || !entry.markerPoints || entry.pointIndex == -1) return entry.position;
  return entry.position + entry.matrix.TransformVector(entry.markerPoints[entry.pointIndex].position);
}

// Both callers read the motion from the placement, so an entry that isn't live or has no path is
// treated like a missing one.
StageWorldEntry* FindOnPath(int32_t id) {
  StageWorldEntry* const entry = StageWorldFind(id);
  return entry && entry->flags & kEntryLive && entry->flags & kEntryMoves ? entry : nullptr;
}

/// One thing about an entry, or nothing without it.
template <class Get>
auto Ask(int32_t id, const Get& get) -> std::optional<decltype(get(*StageWorldFind(id)))> {
  if (const StageWorldEntry* const entry = StageWorldFind(id)) return get(*entry);
  return {};
}

}  // namespace

std::optional<Vec3> StageObjGetPosition(int32_t id) {
  return Ask(id, [](const StageWorldEntry& entry) { return entry.position; });
}
std::optional<Vec3> StageObjGetAimPoint(int32_t id) { return Ask(id, AimPoint); }
std::optional<Vec3> StageObjGetProjected(int32_t id) {
  return Ask(id, [](const StageWorldEntry& entry) { return entry.projected; });
}
std::optional<Vec3> StageObjGetAuxVector(int32_t id) {
  return Ask(id, [](const StageWorldEntry& entry) { return entry.angles; });
}
std::optional<Vec3> StageObjGetAnchorDefault(int32_t id) {
  const StageWorldEntry* const entry = StageWorldFind(id);
  // A held path counts as none, whatever step `velocity` still holds.
  if (!entry || !(entry->flags & kEntryMoves) || entry->flags & kEntryPathHeld) return {};
  return entry->velocity;
}
bool StageObjIsAnchorNoOffset(int32_t id) {
  const StageWorldEntry* const entry = StageWorldFind(id);
  return entry && entry->flags & kEntryStageRelative;
}

void StageObjSetOffset(int32_t id, const Vec3& offset) {
  if (StageWorldEntry* const entry = StageWorldFind(id)) entry->offset = offset;
}
float StageObjGetMotionTime(int32_t id) {
  return Ask(id, [](const StageWorldEntry& entry) { return +entry.motionTime; }).value_or(0);
}

bool StageObjAdvanceMotion(int32_t id, float time) {
  StageWorldEntry* const entry = FindOnPath(id);
  if (!entry) return false;
  // The restart makes `time` count from the start of the path, so repeated calls don't add up. At
  // a rate of 0.5 a time of 60 leads 30 frames along it.
  MotionStart(entry->motion, entry->placement->motion);
  MotionAdvance(entry->motion, entry->motionRate * time);
  // Read back from the cursor, so that the two agree.
  entry->motionTime = MotionGetTime(entry->motion);
  return true;
}

bool StageObjAdvanceToDistance(int32_t id, float z) {
  StageWorldEntry* const entry = FindOnPath(id);
  if (!entry) return false;
  const float start = entry->pathBase.z, player = StageTaskGetWork()->travel.z;
  // z falls in the direction of flight, so the player hasn't passed the base of the path yet, and
  // nothing has to move.
  if (start <= player) return true;
  constexpr float kMostFrames = 1 << 24;  // above it a frame more is the same number
  if (!MotionStart(entry->motion, entry->placement->motion) || MotionGetEnd(entry->motion) > kMostFrames) return false;
  entry->scriptTime = 0;
  // The place on the path, counted from its base. With the player at -500, the base at -200 and z
  // 40 it is -260, which puts the entry at -460, 40 behind him.
  const float target = player + z - start;
  const auto place = [&] { return MotionEvaluate(entry->motion).value_or(MotionPose{}).position.z; };
  const float first = place();
  if (first == target) return true;
  while (true) {
    MotionAdvance(entry->motion, 1);
    // Counts the same frames as the cursor, so that the entry's script keeps pace with its path.
    entry->scriptTime += 1;
    // Without this a path that never leads that far would keep the loop running. The cursor and
    // `scriptTime` stay where the search has left them.
    if (MotionIsAtEnd(entry->motion)) return false;
    const float now = place() * entry->motionScale;
    // Whole frames rarely land on the target exactly, so passing it is enough; `first` tells from
    // which side it is approached.
    if (first < target ? now >= target : now <= target) return true;
  }
}

int32_t StageObjGetKind(int32_t id) {
  return Ask(id, [](const StageWorldEntry& entry) { return +entry.kind; }).value_or(kScout);
}
Actor* StageObjGetActor(int32_t id) {
  const StageWorldEntry* const entry = StageWorldFind(id);
  return entry ? entry->actor.get() : nullptr;
}
float StageObjSetActorValue(int32_t id, float level) {
  const StageWorldEntry* const entry = StageWorldFind(id);
  return entry ? ActorSetOpacity(entry->actor, level) : -1;
}
float StageObjGetParamA(int32_t id) {
  return Ask(id, [](const StageWorldEntry& entry) { return +entry.timeStep; }).value_or(-1);
}

std::optional<int32_t> StageObjGetRemaining(int32_t id) {
  return Ask(id, [](const StageWorldEntry& entry) { return +entry.remaining; });
}
void StageObjApplyDamage(int32_t id, int32_t damage) {
  StageWorldEntry* const entry = StageWorldFind(id);
  if (!entry) return;
  // Durability stops at 0, but the total takes the full damage: 50 against 30 left gives 0 and
  // adds 50.
  entry->remaining = std::max(entry->remaining - damage, 0);
  entry->damageTotal += damage;
}

int32_t StageObjCollectIds(std::span<int32_t> ids) {
  const StageTaskWork* const work = StageTaskGetWork();
  size_t count = 0;
  if (!work) return 0;
  for (const StageWorldEntry& entry : work->entries) {
    const bool isTarget = entry.placementFlags & kPlacementTarget && !(entry.flags & kEntryRemoved);
    // A full span takes no more ids, so the result is the number written, not the number of
    // targets in the stage.
    if (isTarget && count < ids.size()) ids[count++] = entry.id;
  }
  return int32_t(count);
}

TargetState StageObjGetMarkState(int32_t id) {
  const StageWorldEntry* const entry = StageWorldFind(id);
  if (!entry) return TargetState::None;
  // The order decides: without the target bit the minor bit isn't looked at, and a minor target is
  // never reported as the partner of one.
  if (!(entry->placementFlags & kPlacementTarget)) return TargetState::NoTarget;
  if (entry->placementFlags & kPlacementMinor) return TargetState::Minor;
  return entry->flags & kEntryOfMinor ? TargetState::TargetOfMinor : TargetState::Target;
}

ShootableCount StageWorldCountShootable() {
  const StageTaskWork* const work = StageTaskGetWork();
  // The default of `isScriptOver` is true, so without a stage the answer is no entries and none to
  // come.
  if (!work) return {};
  ShootableCount count{.isScriptOver = work->isScriptOver};
  for (const StageWorldEntry& entry : work->entries) {
    if (entry.flags & kEntryHasActor) ++(entry.placementFlags & kPlacementTarget ? count.targets : count.others);
  }
  return count;
}

void StageObjSetMarkerMode(int32_t id, MarkerMode mode) {
  StageWorldEntry* const entry = StageWorldFind(id);
  if (!entry) return;
  // Any mode wakes a held entry, even Off. Clearing the flag first keeps a second call from
  // counting it again; minor entries aren't counted.
  if (entry->flags & kEntryHeld) {
    entry->flags &= ~kEntryHeld;
    if (!(entry->placementFlags & kPlacementMinor)) ScoreBumpPair44(PlayerGetIndex());
  }
  SetFlag(*entry, kEntryMarked, mode != MarkerMode::Off);
  // Strong sets both mark bits, since the line above has already set the plain one.
  if (mode == MarkerMode::Strong) entry->flags |= kEntryMarkedStrongly;
}
bool StageObjGetMarkerVisible(int32_t id) {
  const StageWorldEntry* const entry = StageWorldFind(id);
  return entry && entry->markerVisible;
}

void StageObjSetTargetable(int32_t id, bool on) {
  StageWorldEntry* const entry = StageWorldFind(id);
  if (!entry) return;
  SetFlag(*entry, kEntryUntargetable, !on);
  // Turning it on again just clears the flag. Turning it off also drops the aim and the locks,
  // which would otherwise outlast it.
  if (on) return;
  entry->flags &= ~(kEntryAimedAt | kEntryFullyLocked);
  entry->markerTime = entry->lockLimit = entry->lockCount = 0;
  SetFlagByte8(entry->marker);
}

void StageObjStepCounter(int32_t id, bool up) {
  StageWorldEntry* const entry = StageWorldFind(id);
  if (!entry) return;
  if (up) {
    if (entry->lockCount < entry->lockLimit) ++entry->lockCount;
    // With a limit of 2 the first missile gives 1 of 2, and the second gives 2 of 2 and the full
    // lock.
    if (entry->lockCount == entry->lockLimit) entry->flags |= kEntryFullyLocked;
    return;
  }
  // A missile that is gone takes its place in the limit with it: 1 of 2 becomes 0 of 1, and 2 of 2
  // becomes 1 of 1, still fully locked. At 0 nothing is taken away, so locks that were cleared
  // meanwhile don't go below it.
  if (entry->lockCount > 0) {
    --entry->lockCount;
    --entry->lockLimit;
  }
  if (entry->lockCount != entry->lockLimit) entry->flags &= ~kEntryFullyLocked;
}

void StageWorldSetBit5All(bool on) {
  StageTaskWork* const work = StageTaskGetWork();
  if (!work) return;
  for (StageWorldEntry& entry : work->entries) SetFlag(entry, kEntryCeasesFire, on);
}
void StageWorldSetSegmentActive(bool on) {
  StageTaskWork* const work = StageTaskGetWork();
  if (!work) return;
  for (StageWorldEntry& entry : work->entries) {
    // The armed bit of other kinds stands for their guns, so they are left alone.
    if (entry.kind == kAlarmLamp) SetFlag(entry, kEntryArmed, on);
  }
}

}  // namespace title
