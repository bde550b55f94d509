/*
 * Runs up to three displays at a time inside one task. Task47KindStart only reserves a slot; the
 * next Update makes the display through the table of makers, and it is then updated and drawn
 * until it ends by itself or Task47KindStop has marked it. The slots are shared by the whole file,
 * and starts are accepted only between the task's Init and Destroy.
 */
#include "title/game/scores/result_displays.h"

#include <algorithm>

#include "title/engine/core/task_manager.h"
#include "title/game/menus/record_screen.h"
#include "title/game/scores/stage_chart.h"
#include "title/game/session/game_kind.h"

namespace title {
namespace {

// Its Update never returns false, so it stays until it is stopped or the task ends.
class ContinueChart : public ResultDisplay {
 public:
  explicit ContinueChart(ResultDisplayKind kind) : chart_(kind) {}
  bool Update() override {
    chart_.FollowGame();
    return true;
  }
  void Draw() override { chart_.Draw(); }

 protected:
  StageChart chart_;
};

/// Also for the choice of a stage, and for records.
class PreStageChart : public ContinueChart {
 public:
  using ContinueChart::ContinueChart;
  bool Update() override {
    // Asked first, so a running record screen decides whatever the kind of game is.
    if (RecordScreenIsRunning()) {
      chart_.FollowRecord();
    } else if (ModeScreenGetKind() == kStageSelect) {
      chart_.FollowChoice();
    } else {
      chart_.FollowGame();
    }
    return true;
  }
};

template <class Element>
UniquePtr<ResultDisplay> Make(ResultDisplayKind kind) {
  return UniquePtr<ResultDisplay>(MemNew<Element>(kind));
}
/// By their kinds.
UniquePtr<ResultDisplay> (*const kMakers[])(ResultDisplayKind) = {
    Task47BindSetC, Task47BindSetD, Task47BindSetD, Make<ContinueChart>, Make<PreStageChart>, Task47BindSetE};

struct Slot {
  bool isUsed, isStopping;
  ResultDisplayKind kind;
  UniquePtr<ResultDisplay> element;  ///< from its first update on
};
Slot slots[3];
bool isRunning;

Slot* FindSlot(ResultDisplayKind kind) {
  const auto slot = std::ranges::find_if(slots, [=](const Slot& each) { return each.isUsed && each.kind == kind; });
  return slot != std::end(slots) ? slot : nullptr;
}

void Init(void*) { isRunning = true; }

void Update(void*) {
  for (Slot& slot : slots) {
    if (!slot.isUsed) continue;
    // The kind is the index, so the rows of the table have to keep the order of ResultDisplayKind.
    if (!slot.element) slot.element = kMakers[slot.kind](slot.kind);
    // A maker that returns nothing frees the slot at once.
    const bool goesOn = slot.element && slot.element->Update();
    // A stopped display still gets this last update. Clearing the slot destroys it.
    if (!goesOn || slot.isStopping) slot = {};
  }
}

void Draw(void*) {
  for (const Slot& slot : slots) {
    // A slot has no display between its start and its first update.
    if (slot.element) slot.element->Draw();
  }
}

void Destroy(void*) {
  for (Slot& slot : slots) slot = {};
  isRunning = false;
}

}  // namespace

void Task47Create(uint32_t runFlags) {
  TaskRecord* const task = TaskCreateById(TaskId::ResultDisplays, 0, TaskClass::Game);
  TaskSetCallbacks(task, {Init, Update, Destroy, Draw});
  TaskSetRunFlags(task, runFlags);
}

void Task47KindStart(ResultDisplayKind kind) {
  if (!isRunning || FindSlot(kind)) return;
  // When all three slots are taken, the request is dropped.
  const auto slot = std::ranges::find(slots, false, &Slot::isUsed);
  if (slot != std::end(slots)) *slot = {.isUsed = true, .kind = kind};
}

void Task47KindStop(ResultDisplayKind kind) {
  // Only marks it. A display can thus stop itself during its own Update without being destroyed in
  // the middle of it.
  if (Slot* const slot = FindSlot(kind)) slot->isStopping = true;
}

bool Task47KindIsDone(ResultDisplayKind kind) {
  const Slot* const slot = FindSlot(kind);
  // True as soon as a stop is requested, although the slot stays taken until the next Update.
  return !slot || slot->isStopping;
}

}  // namespace title
