/*
 * Runs the scenery as a task: each update advances a change of sets, then places the current,
 * incoming and transition sets around the player, and last submits effects and flare. The sets
 * live in the slots of the task's work area, and the matrix stack carries the player's place down
 * to their records. One set can be suspended while another takes its place, and be brought back
 * later. The places of the current set are kept outside the work area from one update to the next,
 * so code that exchanges that set has to keep them anew.
 */
#include "title/game/scenery/stage_objects.h"

#include <algorithm>
#include <optional>
#include <tuple>

#include "title/engine/core/task_manager.h"
#include "title/engine/files/dirty_disc.h"
#include "title/engine/frame/render_setup.h"
#include "title/engine/lighting/projector.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/display_object.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/stage_place.h"
#include "title/game/scenery/grid.h"
#include "title/game/scenery/model_motion.h"
#include "title/game/scenery/record_passes.h"
#include "title/game/scenery/scenery_draw.h"
#include "title/game/scenery/set_kinds.h"
#include "title/game/session/game_state.h"
#include "title/game/stages/stage_banks.h"

namespace title {
namespace {

const Constant<float> kCurrentSetHeight{0x82024FA4, -0.01f};

constexpr uint32_t kClearColorOfScreens = 0xFBFBFB, kClearColorOfEnding = 0;

/// Where the current set and its layers lie, and how large it is. Nothing else moves them between two updates.
auto PlacesOf(StageObjSetSlot& slot) {
  // The tuple holds references, so assigning to it writes into the slot, while storing it in
  // `keptPlaces` copies the values.
  return std::tie(slot.translation, slot.scale, slot.motionScale, slot.layers[0].offset, slot.layers[1].offset,
                  slot.layers[2].offset);
}
std::optional<std::tuple<Vec3, Vec3, Vec3, Vec3, Vec3, Vec3>> keptPlaces;

StageObjMgrWork* FindWork() { return TaskFindWork<StageObjMgrWork>(TaskId::StageObjects); }

void MoveModelOf(const StageObjSetSlot& slot) {
  Task12ActivateEntry(slot.motionModel);
  Task12SetEntryScale(slot.motionModel, slot.motionScale);
}

/// A set that is there at once.
void BindCurrentSet(StageObjSetSlot& slot, int32_t set) {
  // `true` makes the bind wait for the banks, so the set can be drawn as soon as this returns.
  StageObjSlotBind(slot, set, true);
  slot.flags |= kSetUpdates | kSetDrawn;
  MoveModelOf(slot);
  Task12SetEntryAlpha(slot.motionModel, 1);
}

/// One step of a set, at the place that the matrix stack holds.
void StageObjSlotRun(StageObjSetSlot& slot) {
  // The update comes first, so that a scale or place it changes already counts in this frame. Some
  // kinds may have no update.
  const auto update = stageObjSetKinds[slot.kind].update;
  if (update && slot.flags & kSetUpdates) update(slot);
  if (slot.flags & kSetDrawn) Task12SetEntryScale(slot.motionModel, slot.motionScale);
  StageObjPlaceRecords(slot);
  StageObjRowFades(slot);
  StageObjPartPass(slot);
}

/// Without one of its banks a stage lacks its land, or its sea. The player reads that once.
void TellOfMissingBanks(const StageObjSetSlot& slot) {
  static bool isTold = false;
  // Needs a bound slot, as it reads the entry. RunCurrentSet makes sure of that by checking
  // kSetRunning before.
  if (isTold || std::ranges::none_of(slot.entry->banks, ResourceBankHasFailed)) return;
  isTold = true;
  SysUiDamagedFiles();
}

void RunCurrentSet(StageObjSetSlot& slot, const Vec3& movement) {
  if (!(slot.flags & kSetRunning)) return;
  TellOfMissingBanks(slot);
  StageObjScroll(slot, movement * slot.speed);
  // Wrapping has to precede the matrices: they use the player's cell and the rest of the scroll
  // together. With cells 1000 deep, row 2 and a scroll of -300, the set moves by 2000 + 300 along
  // z.
  StageObjWrapScroll(slot);
  MatrixPush();
  MatrixRotateY(slot.heading);
  MatrixTranslate({-slot.playerColumn * slot.cellWidth, 0, slot.playerRow * slot.cellDepth});
  MatrixTranslate({-slot.scroll.x, kCurrentSetHeight, -slot.scroll.z});
  StageObjSlotRun(slot);
  // Still before the pop, while the stack holds the place of this set.
  if (slot.flags & kSetSolid) StageObjCollideWindow(slot);
  MatrixPop();
}

/// Behind the rows that are left of the current one.
void RunIncomingSet(StageObjSetSlot& slot, const StageObjSetSlot& current) {
  if (!(slot.flags & kSetRunning)) return;
  MatrixPush();
  // Lines up the player's columns of both sets: column 2 at width 1000 and column 3 at width 500
  // give a shift of 500. Along z, six active rows of depth 1000 at scale 1 put the set at -6000.
  MatrixTranslate({current.playerColumn * current.cellWidth - slot.playerColumn * slot.cellWidth, 0,
                   -current.activeRows * current.cellDepth * current.scale.z});
  StageObjSlotRun(slot);
  MatrixPop();
}

void RunTransitionSet(StageObjSetSlot& slot) {
  if (!(slot.flags & kSetRunning)) return;
  StageObjWrapScroll(slot);
  // Changes the top matrix without a push of its own, so this set has to run last, just before
  // StageObjObjectPass pops. Here the cell sizes are multiplied by the set's scale.
  MatrixTranslate({-slot.playerColumn * slot.cellWidth * slot.scale.x - slot.scroll.x, 0,
                   slot.playerRow * slot.cellDepth * slot.scale.z - slot.scroll.z});
  StageObjSlotRun(slot);
}

/// Moves the sets on, and places them around the player.
void StageObjObjectPass(StageObjMgrWork& work) {
  // Comes before RunCurrentSet, which adds the collision of this update.
  CollideMeshRemoveOwned();
  MatrixPushIdentity();
  if (!(work.flags & kMgrStaysInPlace)) {
    const Vec3 position = GameStateGetPosition();
    // Height is left out, so the sets follow the player over the ground but not up or down.
    MatrixTranslate({position.x, 0, position.z});
    MatrixRotateY(GameStateGetPoseAngles().y);
  }
  MatrixTranslate(work.offset);
  MatrixRotateX(work.pitch);
  RunCurrentSet(work.slots[kCurrentSet], work.movement);
  RunIncomingSet(work.slots[kIncomingSet], work.slots[kCurrentSet]);
  RunTransitionSet(work.slots[kTransitionSet]);
  MatrixPop();
}

void StageObjMgrInit(StageObjMgrWork* work) {
  // Members that aren't named start empty: all slots are free and the transition is Idle.
  new (work) StageObjMgrWork{.flags = kMgrDraws | kMgrMoves, .stage = GameStateGetStage(), .nextSet = kNoSet};
  StageObjReleaseOtherBanks();
  BindCurrentSet(work->slots[kCurrentSet], work->stage);
  work->motionModel = work->slots[kCurrentSet].motionModel;
  // The variable outlives the task. Places left from an earlier manager would otherwise overwrite
  // those of the new set in the first update.
  keptPlaces.reset();
}

void StageObjMgrExec(StageObjMgrWork* work) {
  // Undoes whatever moved the current set since the last update, before the steps below change it.
  if (keptPlaces) PlacesOf(work->slots[kCurrentSet]) = *keptPlaces;
  work->movement = work->flags & kMgrMoves ? GameStateGetAnchor() : Vec3{};
  work->stage = GameStateGetStage();
  StageObjTransitionStep(*work);
  StageObjObjectPass(*work);
  StageObjScreenFxStep(*work);
  StageObjLightViewStep();
  ++work->frames;
  // Clearing kMgrMoves therefore holds the scenery still for one update only.
  work->flags |= kMgrMoves;
  keptPlaces = PlacesOf(work->slots[kCurrentSet]);
}

void StageObjMgrDestroy(StageObjMgrWork* work) {
  StageObjReleasePendingBanks();
  // Covers the suspended set too, which still holds its objects.
  for (StageObjSetSlot& slot : work->slots) StageObjSlotRelease(slot);
  Task12ReleaseAllEntries();
  RenderSetClearColorRgb(GameStateTestFlag30() ? kClearColorOfEnding : kClearColorOfScreens);
}

}  // namespace

void StageObjMgrCreate(uint32_t runMode) {
  // Has to exist before the manager starts, because binding the first set activates an entry
  // there.
  Task12Create(runMode);
  TaskRecord* const task = TaskCreateById<StageObjMgrWork>(
      TaskId::StageObjects, TaskClass::Game,
      {.init = StageObjMgrInit, .update = StageObjMgrExec, .destroy = StageObjMgrDestroy, .draw = StageObjMgrDraw});
  TaskSetRunFlags(task, runMode);
  TaskStart(task);
  SdclCreate(runMode);
}

void StageObjStartSet(int32_t set) {
  StageObjMgrWork* const work = FindWork();
  // There is room for one suspended set. A second start would overwrite it, and what it holds
  // could no longer be released.
  if (!work || work->slots[kSuspendedSet].flags & kSetRunning) return;
  StageObjSetSlot& current = work->slots[kCurrentSet];
  Task12ReleaseEntry(current.motionModel);
  ObjectRelease(current.companions[0]);
  // What the slot holds passes to the copy, so the current slot is bound anew without a release.
  work->slots[kSuspendedSet] = current;
  BindCurrentSet(current, set);
  // Without this the next update would put the places of the former set on the new one.
  keptPlaces = PlacesOf(current);
}

void StageObjRestartSet() {
  StageObjMgrWork* const work = FindWork();
  if (!work || !(work->slots[kSuspendedSet].flags & kSetRunning)) return;
  StageObjSetSlot &current = work->slots[kCurrentSet], &suspended = work->slots[kSuspendedSet];
  Task12ReleaseEntry(current.motionModel);
  StageObjSlotRelease(current);
  current = suspended;
  // Reset, not release: the objects now belong to the current slot again.
  StageObjSlotReset(suspended);
  // StageObjStartSet released this entry when it suspended the set, so it has to be activated
  // again.
  MoveModelOf(current);
  keptPlaces = PlacesOf(current);
}

void StageObjStopSet() {
  StageObjMgrWork* const work = FindWork();
  if (!work || !(work->slots[kCurrentSet].flags & kSetRunning)) return;
  // Goes first, because releasing the slot empties it and the number of the model would be lost.
  Task12ReleaseEntry(work->slots[kCurrentSet].motionModel);
  StageObjSlotRelease(work->slots[kCurrentSet]);
}

}  // namespace title
