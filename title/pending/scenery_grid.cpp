/*
 * Draws sea, sky and an endless field of rocks around the player, and clears scenery set slots.
 * StageObjMgrCreate makes a task that only draws; DrawSea works out the rocks from PlayerGetTravel
 * each time, so nothing is kept between frames.
 */
#include <cmath>

#include "title/pipeline/render_queue.h"
#include "title/player/player.h"
#include "title/stageobjects/manager.h"
#include "title/stageobjects/set_slot.h"
#include "title/tasks/task_manager.h"
#include "title/transform/matrix_stack.h"

namespace title {

/// The sea, the sky, and rocks without end.
static void DrawSea(void*) {
  constexpr uint32_t kSea = 0, kSky = 1, kRock = 3;
  constexpr float kSpacing = 400;
  constexpr int32_t kSight = 8;  // rocks to each side
  const auto draw = [](uint32_t model, const Vec3& position) {
    MatrixPushIdentity();
    MatrixTranslate(position);
    MatrixSubmit();
    RenderDrawModelById(model);
    MatrixPop();
  };
  draw(kSky, {0, 0, 0});
  draw(kSea, {0, 0, 0});
  const Vec3 travel = PlayerGetTravel();
  // Forward is negative z, hence the sign. Rounding down matters below zero: a travel.x of -100
  // gives column -1, where truncation would give 0.
  const int32_t column = ToInt(std::floor(travel.x / kSpacing)), row = ToInt(std::floor(-travel.z / kSpacing));
  for (int32_t x = column - kSight; x <= column + kSight; ++x) {
    for (int32_t z = row; z <= row + kSight; ++z) {
      // Tests grid cells and not screen places, so rocks keep their cells as the player moves.
      // With travel.z at -1000 the row is 2, and a rock in row 3 is drawn at z -200.
      if ((x + z) % 2) draw(kRock, {x * kSpacing - travel.x, 0, -z * kSpacing - travel.z});
    }
  }
}
void StageObjMgrCreate(uint32_t runMode) {
  TaskRecord* const task = TaskCreateById(TaskId::StageObjects, 0, TaskClass::Game);
  TaskSetCallbacks(task, {.draw = DrawSea});
  TaskSetRunFlags(task, runMode);
}
void StageObjStartSet(int32_t) {}
void StageObjRestartSet() {}
void StageObjStopSet() {}
void StageObjScrollByPlayer() {}

void StageObjSlotBind(StageObjSetSlot&, int32_t, bool) {}
void StageObjSlotReset(StageObjSetSlot& slot) { slot = {}; }
void StageObjSlotRelease(StageObjSetSlot& slot) { slot = {}; }
// Reports that nothing scrolled, so handlers that act on a scroll do nothing more.
bool StageObjGridScroll(StageObjSetSlot&) { return false; }
void StageObjRecordRelease(StageObjRecord&) {}

}  // namespace title
