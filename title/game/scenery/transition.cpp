// Leads from the scenery of one stage to that of the next. A set of clouds comes up before the player, hides how the
// others change places, and lets him out again.
#include <algorithm>
#include <cmath>

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/math/math.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/world/stage_place.h"
#include "title/game/scenery/model_motion.h"
#include "title/game/scenery/set_slot.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_banks.h"

namespace title {
namespace {

const Constant<float> kRise{0x8201E0C8, 0.0027777778f};  // in a frame: it takes six seconds
const Constant<float> kFallTime{0x820250B8, 0.5f};
const Constant<float> kSecondSetShare{0x82009944, 0.85f};  // of the player's movement to the side
// Replaces the player's own movement along z, so these clouds pass even if he stands still.
const Constant<float> kSecondSetSpeed{0x8202670C, -12};
const Constant<float> kSecondSetDepth{0x8201E0B8, 128}, kFirstSetDepth{0x8201A6A0, 3000};  // below the player

StageObjMgrWork* FindWork() { return TaskFindWork<StageObjMgrWork>(TaskId::StageObjects); }

// Can be true from Load until Swap, which makes both equal. If the sets share a model, it must be
// neither faded in anew nor released with the old set.
bool ChangesMotionModel(const StageObjMgrWork& work) { return work.motionModel != +work.incomingMotionModel; }

// Takes effect at the start of the next StageObjTransitionStep, so each step has at least one
// frame.
void GoOn(StageObjMgrWork& work, StageObjTransition next) { work.nextTransition = int32_t(next); }

void MoveClouds(StageObjMgrWork& work) {
  Vec3 step{work.movement.x, 0, work.movement.z};
  if (work.usesSecondSet) step = {work.movement.x * kSecondSetShare, 0, kSecondSetSpeed};
  StageObjSetSlot& clouds = work.slots[kTransitionSet];
  clouds.scroll += step;
  clouds.travelled += step;
}

// Binds the clouds that suit the stage's result and starts them unseen. They become solid only
// when Cover has finished.
void Begin(StageObjMgrWork& work) {
  StageObjSetSlot& clouds = work.slots[kTransitionSet];
  work.usesSecondSet = !StageRecResultHasEndSequence();
  StageObjSlotBind(clouds, work.usesSecondSet ? kSecondTransition : kFirstTransition, false);
  Task12SetEntryAlpha(clouds.motionModel, 1);
  clouds.flags = (clouds.flags & ~kSetSolid) | kSetUpdates | kSetDrawn | kSetCovers;
  work.cover = 0;
  // Clears an earlier wish to cut: `cuts` counts only if it is set after this step, as when the
  // caller lets go of the hold.
  work.isReady = work.cuts = false;
  GoOn(work, StageObjTransition::Cover);
}

// Adds 1/360 in each frame and stops at exactly 1. The old set stays until then, so nobody sees it
// go.
void Cover(StageObjMgrWork& work) {
  work.cover = work.cover + kRise;
  if (work.cover < 1) return;
  work.cover = 1;
  StageObjReleasePendingBanks();
  StageObjSetSlot &clouds = work.slots[kTransitionSet], &current = work.slots[kCurrentSet];
  clouds.flags |= kSetSolid;
  // The colour must be copied before the current slot is released, or the background would change
  // with the set.
  clouds.fades[0].clearColor = current.fades[0].clearColor;
  StageObjSlotRelease(current);
  GoOn(work, StageObjTransition::Load);
}

void Load(StageObjMgrWork& work) {
  // Stays here, with the scene hidden, until StageObjQueueNextSet names a set.
  if (work.nextSet == kNoSet) return;
  StageObjSetSlot& incoming = work.slots[kIncomingSet];
  StageObjSlotBind(incoming, work.nextSet, work.flags & kMgrLoadsAtOnce);
  work.incomingMotionModel = incoming.motionModel;
  if (ChangesMotionModel(work)) {
    Task12ActivateEntry(incoming.motionModel);
    Task12SetEntryScale(incoming.motionModel, incoming.motionScale);
    // Starts unseen; MixSkies brings it up while Wait lasts.
    Task12SetEntryAlpha(incoming.motionModel, 0);
  }
  work.flags &= ~kMgrLoadsAtOnce;
  // The request is used up, so the next transition waits for one of its own.
  work.nextSet = kNoSet;
  GoOn(work, StageObjTransition::Wait);
}

// Moves the incoming slot into the current one while the clouds still cover both.
void Swap(StageObjMgrWork& work) {
  StageObjSetSlot &current = work.slots[kCurrentSet], &incoming = work.slots[kIncomingSet];
  // Needs the old number, which the next line overwrites.
  if (ChangesMotionModel(work)) Task12ReleaseEntry(work.motionModel);
  work.motionModel = work.incomingMotionModel;
  work.slots[kTransitionSet].flags &= ~kSetSolid;
  current = incoming;
  current.flags |= kSetUpdates | kSetDrawn;
  Task12SetEntryAlpha(current.motionModel, 1);
  // Reset and not released: the current slot has taken over what was bound here, such as the
  // banks.
  StageObjSlotReset(incoming);
  // From 0, the next frame's Uncover falls below zero and ends at once.
  if (work.cuts) work.cover = 0;
  GoOn(work, StageObjTransition::Uncover);
}

// Reports that the set is ready as soon as its banks are, but swaps only when the hold has ended.
// A caller can thus poll StageObjGetStatusByte first and let go later.
void Wait(StageObjMgrWork& work) {
  const auto isLoading = [](int32_t bank) { return bank != kNoBank && ResourceBankNotReady(bank); };
  if (std::ranges::any_of(work.slots[kIncomingSet].entry->banks, isLoading)) return;
  work.isReady = true;
  if (!work.holds) Swap(work);
}

void Uncover(StageObjMgrWork& work) {
  // If the half second makes 30 frames, each one takes off 1/30.
  work.cover = work.cover - 1 / float(FrameScale(kFallTime));
  if (work.cover > 0) return;
  work.cover = 0;
  StageObjSlotRelease(work.slots[kTransitionSet]);
  GoOn(work, StageObjTransition::Idle);
}

/// One sky turns into the other while the result is shown.
void MixSkies(const StageObjMgrWork& work) {
  // The two shares add up to 1: at 0.25 the old sky has 0.75.
  const float part = StageRecResultTimer();
  Task12SetEntryAlpha(work.motionModel, 1 - part);
  Task12SetEntryAlpha(work.incomingMotionModel, part);
  Task12SetEntryOffset(work.incomingMotionModel, {0, 0, 0});
}

void PlaceClouds(StageObjMgrWork& work) {
  StageObjSetSlot& clouds = work.slots[kTransitionSet];
  // With the player at a height of 500 the second set lies at 372, the first at -2500.
  clouds.secondTranslation.y = GameStateGetPosition().y - (work.usesSecondSet ? +kSecondSetDepth : +kFirstSetDepth);
  clouds.level = work.cover;
}

}  // namespace

// Does one frame of the change. A hold starts it from Idle, and this must come before the next
// state is taken over, so that Begin runs in the same call.
void StageObjTransitionStep(StageObjMgrWork& work) {
  if (work.holds && work.transition == int32_t(StageObjTransition::Idle)) GoOn(work, StageObjTransition::Begin);
  work.transition = work.nextTransition;
  const auto state = StageObjTransition{+work.transition};
  if (state == StageObjTransition::Idle) return;
  MoveClouds(work);
  switch (state) {
    case StageObjTransition::Idle:
      break;
    case StageObjTransition::Begin:
      Begin(work);
      break;
    case StageObjTransition::Cover:
      Cover(work);
      break;
    case StageObjTransition::Load:
      Load(work);
      break;
    case StageObjTransition::Wait:
      Wait(work);
      break;
    case StageObjTransition::Swap:
      Swap(work);
      break;
    case StageObjTransition::Uncover:
      Uncover(work);
      break;
  }
  // `state` is still Wait in the frame of the swap, but the models are equal by then, so the new
  // sky keeps its full alpha.
  if (state == StageObjTransition::Wait && ChangesMotionModel(work)) MixSkies(work);
  // Uncover may just have released the slot.
  if (work.slots[kTransitionSet].flags & kSetRunning) PlaceClouds(work);
  work.offset.y = 0;
  Task12SetEntryOffset(work.slots[kCurrentSet].motionModel, work.offset);
}

int32_t StageObjGetActiveSetId() {
  const StageObjMgrWork* const work = FindWork();
  if (!work) return kNoSet;
  const StageObjSetSlot& current = work->slots[kCurrentSet];
  // Between the release of the old set and the swap no set is running, and the stage's number
  // stands in.
  return current.flags & kSetRunning ? current.set : work->stage;
}

void StageObjSetTransitionControl(bool holds, bool cuts) {
  if (StageObjMgrWork* const work = FindWork()) {
    work->holds = holds;
    work->cuts = cuts;
  }
}

void StageObjQueueNextSet(int32_t set, bool loadsAtOnce) {
  StageObjMgrWork* const work = FindWork();
  if (!work) return;
  // Replaces a set that was queued before and not yet loaded.
  work->nextSet = set;
  work->flags = loadsAtOnce ? work->flags | kMgrLoadsAtOnce : work->flags & ~kMgrLoadsAtOnce;
}

bool StageObjGetStatusByte() {
  const StageObjMgrWork* const work = FindWork();
  return work && work->isReady;
}

bool StageObjValueIsDefault() {
  const StageObjMgrWork* const work = FindWork();
  // True from the end of Cover until Uncover or a cut lowers the value; false without the task.
  return work && std::abs(work->cover - 1) < kMathEpsilon;
}

void StageObjSetFlagBit30(bool on) {
  if (StageObjMgrWork* const work = FindWork()) {
    work->flags = on ? work->flags | kMgrStaysInPlace : work->flags & ~kMgrStaysInPlace;
  }
}

float StageObjGetOffsetY() {
  const StageObjMgrWork* const work = FindWork();
  return work ? +work->offset.y : 0;
}

}  // namespace title
