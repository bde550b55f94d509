/*
 * Counts the starts and ends of scenes up to four: an odd step means that one is playing, so steps
 * 1 to 4 are start, end, start, end.
 */
#include "title/models/target_watch.h"

#include "title/module/scene_player.h"
#include "title/tasks/task_manager.h"

namespace title {
namespace {

constexpr int32_t kAllOver = 4;

void TargetWatchUpdate(TargetWatchWork* work) {
  const bool wasPlayed = work->step % 2, isPlayed = Task39GetTarget() != 0;
  if (work->step < kAllOver && isPlayed != wasPlayed) ++work->step;
}

}  // namespace

void TargetWatchCreateTask() {
  TaskCreateById<TargetWatchWork>(TaskId::TargetWatch, TaskClass::Game, {.update = TargetWatchUpdate});
}

}  // namespace title
