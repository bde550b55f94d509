/*
 * Measures the running title with a crowded stage: a full grid of stage objects and a hundred
 * entries, some of which fire. FillStage writes straight into the work of the title's tasks, so
 * these must exist already, and EmptyStage takes the entries and the grid away again.
 */
#include "bench/frame_share.h"
#include "sample/stages/encounters.h"
#include "title/engine/core/task_manager.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/scenery/set_slot.h"
#include "title/game/stages/stage_placement.h"

namespace {

using namespace title;

constexpr int kEntries = 100, kFiring = 30;

StageObjSetSlot& Scene() { return TaskFindWork<StageObjMgrWork>(TaskId::StageObjects)->slots[kCurrentSet]; }

void EmptyStage() {
  StageTaskWork& work = *StageTaskGetWork();
  work.command = nullptr;
  StageRemoveAll(work);
  StageObjSetSlot& scene = Scene();
  // A grid without columns and rows has no cells to go through; the records keep their contents.
  scene.columns = scene.rows = scene.activeColumns = scene.activeRows = 0;
}

/// All of it lies before the player, and everybody fires away from him.
void FillStage() {
  StageObjSetSlot& scene = Scene();
  scene.columns = scene.rows = scene.activeColumns = scene.activeRows = kGridSize;
  scene.cellWidth = scene.cellDepth = 100;
  scene.playerColumn = kGridSize / 2;
  scene.playerRow = -20;
  // Read before the loop, which overwrites this record too.
  const s32 model = scene.records[0][0].model;
  ForEachRecord(scene, kGridSize, kGridSize, [&](StageObjRecord& record, int32_t, int32_t) {
    record = {.model = model, .layerModels = {kNoModel, kNoModel, kNoModel}, .secondModel = kNoModel};
  });

  // Static, because the placements keep a pointer to this script after the function has returned.
  static const Static<EntryScriptRecord[2]> fires;
  fires[0] = {kOpShotVariant, 0, 1};
  fires[1] = {-1};
  static const Static<StagePlacement[kEntries]> placements;
  StageTaskWork& work = *StageTaskGetWork();
  for (int i = 0; i < kEntries; ++i) {
    StagePlacement& placement = placements[i];
    // Ten rows of ten, x from -300 to 240 and y from -150 to 120: entry 37 stands at (120, -60,
    // -300). The first thirty get the script that fires.
    placement = {.flags = kPlacedByScreen,
                 .position = {float(i % 10 - 5) * 60, float(i / 10 - 5) * 30, -300},
                 .motion = kNoMotion,
                 .kind = sample::kDrone,
                 .script = i < kFiring ? &fires[0] : nullptr};
    work.placementNumber = i;
    StageWorldEntrySetup(*StageWorldAddEntry(work), placement);
  }
}

const bench::FrameShare kStage{"100 stage entries, 30 of them firing, over 625 stage objects", 20, FillStage,
                               EmptyStage};

}  // namespace
