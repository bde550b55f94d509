/*
 * Counts in step how often Task39GetTarget changes between zero and something else, up to four
 * times.
 */
#include "title/game/cutscenes/target_watch.h"

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/world/played_scene.h"

namespace title {
namespace {

const Constant<float> kTime{0x82001994, 5};  ///< seconds
constexpr int32_t kAllOver = 4;

void TargetWatchInit(TargetWatchWork* work) { work->frames = FrameScale(kTime); }

void TargetWatchUpdate(TargetWatchWork* work) {
  // An odd step means that a scene was being played, so each change adds one: 0 to 1 at a start, 1
  // to 2 at its end.
  const bool wasPlayed = work->step % 2, isPlayed = Task39GetTarget() != 0;
  if (work->step < kAllOver && isPlayed != wasPlayed) ++work->step;
}

}  // namespace

void TargetWatchCreateTask() {
  TaskCreateById<TargetWatchWork>(TaskId::TargetWatch, TaskClass::Game,
                                  {.init = TargetWatchInit, .update = TargetWatchUpdate});
}

}  // namespace title
