/*
 * Measures the task manager's own cost in an update pass: 127 tasks that do nothing are created
 * once, and each run makes one pass over them.
 */
#include "bench/ratio.h"
#include "title/engine/core/task_manager.h"

namespace {

bool CreateIdleTasks() {
  title::TaskSystemInit(nullptr, nullptr);
  for (int id = 1; id <= 127; ++id) {
    // The remainder spreads the tasks over 16 classes: 1, 17 and 33 all go to class 1.
    title::TaskSetCallbacks(title::TaskCreateById(title::TaskId{id}, 0, title::TaskClass{id % 16}),
                            {.update = +[](void*) {}});
  }
  return true;
}

const bench::Ratio kUpdatePass{"Update pass over 127 idle tasks, to 1 % of a frame", 1,
                               [] {
                                 static const bool hasTasks = CreateIdleTasks();
                                 title::TaskRunFrame();
                                 return hasTasks;
                               },
                               bench::PartOfAFrame(0.01)};

}  // namespace
