/*
 * Runs the mode task alone, without the application's loop, and checks where an error and a
 * finished game lead. A test gives single modes their state functions, lets frames pass and ends
 * tasks by hand to stand for what a player would do.
 */
#include "title/tasks/mode_controller.h"

#include <gtest/gtest.h>

#include "title/tasks/error_notice.h"
#include "title/tasks/game_record.h"
#include "title/tasks/mode_record.h"
#include "title/tasks/screen_data_test_util.h"
#include "title/tasks/task_manager.h"

namespace title {
namespace {

class ModeController : public testing::Test {
 protected:
  ModeController() {
    GameRecordReset();
    TaskSystemInit(nullptr, nullptr);
    ModeTaskCreate();
  }
  ~ModeController() { TaskDestroyAll(); }

  static void SetState(FlowMode mode, const char* state) {
    modeTable[mode].enter = Fn<void()>::At(ImageFunction::AddressOfName(state));
  }
  static void RunFrames(int count) {
    while (count-- > 0) TaskRunFrame();
  }

  const ScreenData files_;
};

TEST_F(ModeController, ShowsTheFirstErrorUntilItsNoticeEnds) {
  SetState(kFlowError, "ModeState10");
  // Start has no state function here, so the mode stays where it is.
  RunFrames(2);
  EXPECT_EQ(FlowGetMode(), kFlowStart);
  GameRecordSetLatch(kGameError, 3);
  // The second error must displace neither the first nor its detail, 3.
  GameRecordSetLatch(kDisplayError);
  EXPECT_EQ(GameRecordGetLatch(), kGameError);
  EXPECT_EQ(GameRecordGetLatchB(), 3);

  RunFrames(20);
  EXPECT_EQ(FlowGetMode(), kFlowError);
  ASSERT_TRUE(TaskIsAliveByTag(TaskTag("MMIE")));
  // Ending the notice leads back to loading and clears the error.
  TaskKill(TaskFindByTag(TaskTag("MMIE")));
  RunFrames(3);
  EXPECT_EQ(FlowGetMode(), kFlowLoad);
  EXPECT_EQ(GameRecordGetLatch(), kNoError);
}

TEST_F(ModeController, EveryGameEndsInGameOver) {
  // Play's function is put in the start mode, so a game begins at once.
  SetState(kFlowStart, "ModeState7");
  RunFrames(2);
  TaskKill(TaskFindById(TaskId::Flow));  // the game, if there is one
  RunFrames(3);
  EXPECT_EQ(FlowGetMode(), kFlowGameOver);
}

}  // namespace
}  // namespace title
