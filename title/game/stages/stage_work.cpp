/*
 * Other code's questions and requests about the stage are passed on to the work of its task, and
 * each of them copes with there being none. Plain numbers and flags are read through Count.
 * Missiles get their targets from the aimedAt list. The pursuer is reached through two filters,
 * and requests to it do no more than set flags on its entry.
 */
#include "title/game/stages/stage_work.h"

#include "title/game/stages/stage_task_work.h"

namespace title {
namespace {

/// A member of the stage's work, or 0 without a stage.
template <class Get>
int32_t Count(const Get& get) {
  const StageTaskWork* const work = StageTaskGetWork();
  return work ? get(*work) : 0;
}

/// The pursuer, once it flies behind the player.
StageWorldEntry* Pursuer() {
  const StageTaskWork* const work = StageTaskGetWork();
  StageWorldEntry* const pursuer = work ? work->pursuer : nullptr;
  // A pursuer that isn't ready yet counts as none, for the queries and for the marks alike.
  return pursuer && pursuer->pursuer.flags & kPursuerReady ? pursuer : nullptr;
}

/// The same, while nothing holds it.
StageWorldEntry* FreePursuer() {
  StageWorldEntry* const entry = Pursuer();
  return entry && !(entry->pursuer.flags & kPursuerHeld) ? entry : nullptr;
}

}  // namespace

bool StageTestFlag1() {
  return Count([](const StageTaskWork& work) { return work.isCleared; });
}
bool StageTestFlag2() {
  return Count([](const StageTaskWork& work) { return work.isWon; });
}
void StageSetFlag7() {
  if (StageTaskWork* const work = StageTaskGetWork()) work->isEnded = true;
}
void StageSetFlag8(bool on) {
  if (StageTaskWork* const work = StageTaskGetWork()) work->isHeldUp = on;
}

int32_t StageGetWorkU16() {
  return Count([](const StageTaskWork& work) { return work.kills.byAnybody; });
}
int32_t StageGetWorkU16At496() {
  return Count([](const StageTaskWork& work) { return work.kills.byPlayer; });
}
int32_t StageGetWorkU16At506() {
  return Count([](const StageTaskWork& work) { return work.kills.minor; });
}
int32_t StageGetWorkU16At508() {
  return Count([](const StageTaskWork& work) { return work.kills.ofMinorByPlayer; });
}
int32_t StageGetWorkU16At510() {
  return Count([](const StageTaskWork& work) { return work.kills.ofMinorByAnybody; });
}
int32_t StageGetWorkU16At502() {
  return Count([](const StageTaskWork& work) { return work.census.aimable; });
}
int32_t StageGetWorkU16At504() {
  return Count([](const StageTaskWork& work) { return work.census.aimedAt; });
}

float StageGetFloat804() {
  const StageTaskWork* const work = StageTaskGetWork();
  return work ? work->sideDrift.factor : 1;
}

int32_t StageListLowestPendingId() {
  const StageTaskWork* const work = StageTaskGetWork();
  const StageWorldEntry* next = nullptr;
  if (work) {
    for (const StageWorldEntry* const entry : work->aimedAt) {
      // Only a target with fewer locks than its limit can be chosen. The lowest markerTime wins,
      // and on a tie the later one in the list: of the times 5, 3 and 3 the third is taken.
      if (entry->lockCount < entry->lockLimit && (!next || entry->markerTime <= next->markerTime)) next = entry;
    }
  }
  return next ? +next->id : -1;
}

void StageListFreezeCounters() {
  const StageTaskWork* const work = StageTaskGetWork();
  if (!work) return;
  for (StageWorldEntry* const entry : work->aimedAt) {
    // A target with 1 lock of 4 then has 1 of 1, so StageListLowestPendingId passes it over. Those
    // that are flagged as fully locked keep their limit.
    if (!(entry->flags & kEntryFullyLocked)) entry->lockLimit = entry->lockCount;
  }
}

StageWorldEntry* StageObjFindByWord208(int32_t linkId) {
  StageTaskWork* const work = StageTaskGetWork();
  StageWorldEntry* last = nullptr;
  if (work) {
    for (StageWorldEntry& entry : work->entries) {
      // There is no break, because a later match has to replace an earlier one: the list runs from
      // the oldest to the newest.
      if (entry.linkTarget == linkId) last = &entry;
    }
  }
  return last;
}

int32_t StageTargetQuery(Vec3* position) {
  const StageWorldEntry* const entry = Pursuer();
  // One that falls back or leaves is no longer reported, even while its entry still exists. The
  // position stays unwritten then.
  if (!entry || entry->pursuer.flags & (kPursuerGone | kPursuerFallsBack | kPursuerLeaves)) return kNoPursuer;
  if (position) *position = entry->position;
  const int32_t state = entry->pursuer.flags & kPursuerSecond ? kSecondPursuer : kFirstPursuer;
  // The bool makes one of whichever flag bits are set, so the first pursuer gives 20 or 21, and
  // the second 10 or 11.
  return state + bool(entry->pursuer.flags & (kPursuerOvershoots | kPursuerTurns));
}
void StageTargetMark27() {
  StageWorldEntry* const entry = FreePursuer();
  // kPursuerFallsBack makes StageTargetQuery answer kNoPursuer, and kPursuerGivesUp makes a
  // further call do nothing.
  if (entry && !(entry->pursuer.flags & kPursuerGivesUp)) entry->pursuer.flags |= kPursuerGivesUp | kPursuerFallsBack;
}
void StageTargetMark29_30() {
  StageWorldEntry* const entry = FreePursuer();
  // With kPursuerLeaves the first pursuer is reported as kNoPursuer at once. The second one, in
  // StageTargetMark29, gets only kPursuerOvershoots and is still reported, as 11.
  if (entry && !(entry->pursuer.flags & kPursuerSecond)) entry->pursuer.flags |= kPursuerLeaves | kPursuerOvershoots;
}
void StageTargetMark29() {
  StageWorldEntry* const entry = FreePursuer();
  if (entry && entry->pursuer.flags & kPursuerSecond) entry->pursuer.flags |= kPursuerOvershoots;
}

}  // namespace title
