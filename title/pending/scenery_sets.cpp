/*
 * Draws the sea and the sky from a task and gives every scenery set the same rocks. Whichever
 * entry of stageObjSetKinds is used, its setUp is FillGrid and its update is ScrollGrid. The entry
 * and variant calls change nothing.
 */
#include "title/pipeline/render_queue.h"
#include "title/stageobjects/model_motion.h"
#include "title/stageobjects/set_kinds.h"
#include "title/tasks/task_manager.h"
#include "title/transform/matrix_stack.h"

namespace title {

/// The sea and the sky.
void Task12Create(uint32_t runMode) {
  constexpr uint32_t kSea = 0, kSky = 1;
  TaskRecord* const task = TaskCreateById(TaskId::ModelEntries, 0, TaskClass::Game);
  TaskSetCallbacks(task, {.draw = +[](void*) {
                     // The identity matrix puts both models at the origin, whatever transform was
                     // current before.
                     MatrixPushIdentity();
                     MatrixSubmit();
                     RenderDrawModelById(kSky);
                     RenderDrawModelById(kSea);
                     MatrixPop();
                   }});
  TaskSetRunFlags(task, runMode);
}
void Task12ActivateEntry(int32_t) {}
void Task12ReleaseEntry(int32_t) {}
void Task12ReleaseAllEntries() {}
void Task12SetEntryScale(int32_t, const Vec3&) {}
void Task12SetEntryAlpha(int32_t, float) {}
void Task12SetEntryOffset(int32_t, const Vec3&) {}
void Task12DrawEntryModel(int32_t, float) {}

void StageObjApplyKindVariants(StageObjSetSlot&, int32_t) {}
void StageObjRefillFamilyModels(StageObjSetSlot&) {}

namespace {

/// Rocks on every other field.
void FillGrid(StageObjSetSlot& slot) {
  constexpr int32_t kRock = 3;
  slot.motionModel = kNoModel;
  // Covers only the slot's own columns and rows, so both counts must be set before this runs.
  for (int32_t column = 0; column < slot.columns; ++column) {
    for (int32_t row = 0; row < slot.rows; ++row) {
      StageObjRecord& record = slot.records[column][row];
      // Rocks stand where column plus row is odd: (0, 1) and (1, 0) get one, (0, 0) and (1, 1)
      // stay empty.
      record.model = (column + row) % 2 ? kRock : kNoModel;
      // The extra models are cleared on every field, so none from an earlier use of the slot
      // remain.
      for (s32& model : record.layerModels) model = kNoModel;
      record.secondModel = kNoModel;
    }
  }
}
void ScrollGrid(StageObjSetSlot& slot) { StageObjGridScroll(slot); }

constexpr StageObjSetKind kRocks{.setUp = FillGrid, .update = ScrollGrid};

}  // namespace

// Lists 40 kinds. If kStageObjSetCount grows, add entries as well, because the remaining ones
// would have no setUp or update function.
const StageObjSetKind stageObjSetKinds[kStageObjSetCount] = {
    kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks,  //
    kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks,
    kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks,
    kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks, kRocks,
};

}  // namespace title
