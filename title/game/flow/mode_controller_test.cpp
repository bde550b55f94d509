#include "title/game/flow/mode_controller.h"

#include "title/engine/core/task_manager.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/menus/error_notice.h"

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

/// A table of the title's data in which the console keeps functions.
struct FunctionTable {
  uint32_t address;
  int rows, words;  ///< words: in a row
  int first, last;  ///< of the words that are functions
};
constexpr FunctionTable kFunctionTables[] = {
    {0x825370D8, 17, 4, 0, 0},  // of the modes
    {0x8201DBB8, 38, 8, 0, 1},  // of the screen effects
    {0x82559950, 6, 2, 1, 1},   // of the sets of models
};

/// An image as another compiler has made it.
class ForeignImage : public SampleTitle {
 protected:
  ForeignImage() {
    uint32_t function = kImageInfo.codeBase;
    for (const auto& [address, rows, words, first, last] : kFunctionTables) {
      u32* const table = Ptr<u32>::At(address);
      for (int row = 0; row < rows; ++row) {
        for (int i = first; i <= last; ++i) table[row * words + i] = function += 16;
      }
    }
  }
};

TEST_F(ForeignImage, ReachesTheTitlePicture) {
  ASSERT_TRUE(ReachTitleScreen());
  RunFrames(100);
  const auto isGold = [](int red, int green, int blue) { return red > 0xE0 && green > 0xB0 && blue < 0xB0; };
  EXPECT_GT(Look().Count(60, 345, 1110, 365, isGold), 3000) << "the name in its letters";
}

}  // namespace
}  // namespace title
