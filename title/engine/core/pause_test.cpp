/*
 * Feeds requests to the pause task and counts in which frames an ordinary task still runs. The
 * cases share one state, so each starts from what the one before left.
 */
#include "title/engine/core/pause.h"

#include <gtest/gtest.h>

#include "title/engine/core/task_manager.h"

namespace title {
namespace {

using enum PauseCommand;

TEST(Pause, HoldsTheTasksAsRequested) {
  static int runs;
  TaskSystemInit(nullptr, nullptr);
  PauseStateClear();
  PauseTaskCreate();
  TaskSetCallbacks(TaskCreateById(TaskId::Mode, 0, TaskClass::Root), {.update = +[](void*) { ++runs; }});

  EXPECT_FALSE(PauseRequest(Pause));
  PauseStateAllow();
  /// A frame's requests, and in which of the next three frames the task runs.
  const struct {
    std::vector<PauseCommand> requests;
    std::vector<int> runs;
  } frames[] = {
      {{}, {1, 1, 1}},
      {{Step}, {1, 1, 1}},
      {{Resume}, {1, 1, 1}},
      {{Pause, Resume}, {1, 0, 0}},
      {{Pause}, {0, 0, 0}},
      {{Step}, {0, 1, 0}},  // the task that pauses runs last
      {{Resume, Pause, Step}, {0, 1, 1}},
      {{Toggle}, {1, 0, 0}},
      {{Toggle}, {0, 1, 1}},
  };
  for (const auto& frame : frames) {
    // All requests of a case reach the pause task together, in the first of its three frames.
    for (const PauseCommand request : frame.requests) EXPECT_TRUE(PauseRequest(request));
    std::vector<int> actual;
    for (int i = 0; i < 3; ++i) {
      runs = 0;
      // A pause shows from the second frame on, as the counting task has already run when the
      // first one's requests are applied.
      TaskRunFrame();
      actual.push_back(runs);
    }
    EXPECT_EQ(actual, frame.runs) << "case " << &frame - frames;
  }

  PauseRequest(Pause);
  TaskRunFrame();
  EXPECT_TRUE(PauseIsActive());
  // No frame runs after this: the clear takes effect at once.
  PauseStateClear();
  EXPECT_FALSE(PauseIsActive());
  EXPECT_FALSE(PauseRequest(Pause));
}

}  // namespace
}  // namespace title
