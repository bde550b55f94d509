/*
 * Runs the game's start and its frames on a test display and checks the pace, the order of the
 * end, and what a missing file or a late frame does. A task of the tests stands in for the game's
 * own ones and counts or notes its calls. It talks to the tests through statics, because task
 * callbacks are plain functions.
 */
#include "title/game/flow/game_start.h"

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "runtime/graphics/device.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/render/gfx.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/game/flow/application.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/session/game_record.h"

namespace title {
namespace {

using testing::ElementsAre;

constexpr TaskId kTestTask{1000};

TestDisplay* display;
std::vector<std::string> steps;

/// The application's own loop around the game, and a task of the game that notes what happens.
class Game : public GameApplication {
  void Init() override {
    graphics::UseNoRasterizer();
    InitVideoDevice();
    GameStartUp();
    TaskSetCallbacks(TaskCreateById(kTestTask, 0, TaskClass::Pause), {.update = Update, .destroy = Destroy});
  }
  void Shutdown() override { steps.push_back("shutdown"); }

  static void Update(void*) {
    display->Work(5000);
    // 10 on this clock has to match 600 frames at sixty a second, which is what the test expects.
    if (GameRecordScaledClock() < 10) return;
    steps.push_back("quit");
    GameRecordRequestQuit();
  }
  static void Destroy(void*) { steps.push_back("destroy"); }
};

TEST(GameStart, RunsSixtyFramesASecondUntilAskedToQuit) {
  LoadSampleGame();
  TestDisplay testDisplay(144);
  display = &testDisplay;
  Game().RunLoop();
  // A single "quit" shows that the task isn't updated again after its request.
  EXPECT_THAT(steps, ElementsAre("quit", "destroy", "shutdown"));
  EXPECT_NEAR(GameRecordGetFrames(), 600, 2);
  EXPECT_EQ(GameRecordGetFrames(), GameRecordGetVblanks());
}

TEST(GameStart, RunsNoTasksOnceAFileIsMissing) {
  const GameFiles files;
  TestDisplay testDisplay;
  InitVideoDevice();
  GameStartUp();
  static int updates;
  TaskSetCallbacks(TaskCreateById(kTestTask, 0, TaskClass::Pause), {.update = +[](void*) { ++updates; }});
  GameFrameHook();
  EXPECT_EQ(updates, 1);
  // The failed load stops the tasks, while frames are still counted: two frames, but one update.
  EXPECT_FALSE(FileRequest().Load("no such file", kHeapMain));
  GameFrameHook();
  EXPECT_EQ(updates, 1);
  EXPECT_EQ(GameRecordGetFrames(), 2u);
}

/// Of late frames, which take several passes, only the last one's elements are drawn.
TEST(GameStart, EachPassForgetsTheElementsOfTheLastOne) {
  const GameFiles files;
  TestDisplay testDisplay;
  InitVideoDevice();
  GameStartUp();
  TaskSetCallbacks(TaskCreateById(kTestTask, 0, TaskClass::Pause),
                   {.update = +[](void*) { Draw2DMulGlobalFactor(0.5f); }});
  GameFrameHook();
  testDisplay.Work(50'000);
  GameFrameHook();
  EXPECT_GT(TaskGetPassIndex(), 1);
  // Two passes without a reset between them would leave 0.25.
  EXPECT_EQ(Draw2DGetGlobalFactor(), 0.5f);
}

}  // namespace
}  // namespace title
