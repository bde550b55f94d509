/*
 * Checks how the pre-stage screen hands over its choice of music and how it ends, with the screen
 * as a task of its own and no game around it.
 */
#include "title/tasks/pre_stage_screen.h"

#include <gtest/gtest.h>

#include "runtime/graphics/device.h"
#include "title/core/file_loader.h"
#include "title/player/controllers.h"
#include "title/player/pad.h"
#include "title/render/frame.h"
#include "title/tasks/frame_timing.h"
#include "title/tasks/game_state.h"
#include "title/tasks/screen_data_test_util.h"
#include "title/tasks/task_manager.h"

namespace title {
namespace {

class PreStageScreen : public testing::Test {
 protected:
  PreStageScreen() {
    graphics::UseNoRasterizer();
    InitVideoDevice();
    TaskSystemInit(nullptr, nullptr);
    GameStateReset();
    GswtCreateTask();
  }
  ~PreStageScreen() { TaskDestroyAll(); }

  static void RunFrames(int count) {
    while (count-- > 0) {
      TaskRunFrame();
      // Loads make progress only here. Without it, the wait for the banks would not end.
      FileLoaderTick();
    }
  }

  ScreenData data_;
};

TEST_F(PreStageScreen, LeavesTheChosenMusicToTheGame) {
  for (const int presses : {1, 2, 3}) {
    GswtCreateTask();
    // The buttons are tried only once the screen's pictures and sprites are there.
    do RunFrames(1);
    while (ImageBankGetState(6) || SpriteBankIsLoading(5));
    for (int i = 0; i < presses; ++i) {
      RunFrames(3);
      // Held for a single pass, so that it counts as one press.
      controllers[0].pressed = kPadY;
      RunFrames(1);
      controllers[0].pressed = 0;
    }
    const bool before = GameStateGetAltMusic();
    TaskKill(TaskFindByTag(TaskTag("GSWT")));
    RunFrames(1);
    // Each press switches the choice, so one or three presses change it and two restore it.
    EXPECT_EQ(GameStateGetAltMusic(), before != (presses % 2 == 1)) << presses;
  }
}

TEST_F(PreStageScreen, FadesOutThoughItHasNeverBeenShown) {
  // No frame has run since the screen was created.
  GswtStartExit();
  EXPECT_TRUE(GswtIsAlive());
  RunFrames(FrameScale(1));
  EXPECT_FALSE(GswtIsAlive());
}

}  // namespace
}  // namespace title
