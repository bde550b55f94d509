#include "title/tasks/mode_controller.h"

#include "title/tasks/error_notice.h"
#include "title/tasks/sample_title_test_util.h"
#include "title/tasks/task_manager.h"

namespace title {
namespace {

using ModeController = SampleTitle;

TEST_F(ModeController, ShowsTheFirstErrorUntilItsNoticeEnds) {
  ASSERT_TRUE(ReachTitleScreen());
  GameRecordSetLatch(kGameError, 3);
  GameRecordSetLatch(kDisplayError);
  EXPECT_EQ(GameRecordGetLatch(), kGameError);
  EXPECT_EQ(GameRecordGetLatchB(), 3);

  RunFrames(20);
  EXPECT_EQ(FlowGetMode(), kFlowError);
  ASSERT_TRUE(TaskIsAliveByTag(TaskTag("MMIE")));
  TaskKill(TaskFindByTag(TaskTag("MMIE")));
  RunFrames(3);
  EXPECT_EQ(FlowGetMode(), kFlowLoad);
  EXPECT_EQ(GameRecordGetLatch(), kNoError);
  EXPECT_TRUE(ReachTitleScreen());
}

TEST_F(ModeController, EveryGameEndsInGameOver) {
  ASSERT_TRUE(ReachTitleScreen());
  ASSERT_TRUE(ReachStep(kStepSelect));
  EXPECT_EQ(FlowGetMode(), kFlowPlay);
  TaskKill(TaskFindById(TaskId::Flow));
  EXPECT_TRUE(RunUntil([] { return FlowGetMode() == kFlowGameOver; }));
  EXPECT_TRUE(ReachTitleScreen());
}

/// A table of the image in which the console keeps functions.
struct FunctionTable {
  uint32_t address;
  int rows, words;         ///< words: in a row
  int functions;           ///< at the start of each row
};
constexpr FunctionTable kFunctionTables[] = {{0x825370D8, 17, 4, 1}, {0x8201DBB8, 37, 8, 2}};

/// An image as another compiler has made it.
class ForeignImage : public SampleTitle {
 protected:
  ForeignImage() {
    uint32_t function = kImageInfo.codeBase;
    for (const auto& [address, rows, words, functions] : kFunctionTables) {
      const auto table = Ptr<u32>::At(address);
      for (int row = 0; row < rows; ++row) {
        for (int i = 0; i < functions; ++i) table[row * words + i] = function += 16;
      }
    }
  }
};

TEST_F(ForeignImage, ReachesTheTitlePicture) {
  ASSERT_TRUE(ReachTitleScreen());
  RunFrames(100);
  int gold = 0;
  for (const uint32_t pixel : Look(60, 345, 1050, 20)) {
    gold += (pixel >> 16 & 0xFF) > 0xE0 && (pixel >> 8 & 0xFF) > 0xB0 && (pixel & 0xFF) < 0xB0;
  }
  EXPECT_GT(gold, 3000) << "the name in its letters";
}

}  // namespace
}  // namespace title
