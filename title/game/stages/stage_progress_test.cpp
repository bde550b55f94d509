/*
 * Plays a sample game frame by frame and checks how the end of a stage leads to the next one, then
 * calls the result step directly on records built by hand. The tests that play end a stage with
 * StageSetFlag7 and wait on a condition with RunUntil, because the change of stage takes many
 * updates. The StageResult tests start no game: they fill in just the fields that the step reads,
 * and find the outcome in the record and in the secondary stage of the game state.
 */
#include "title/game/stages/stage_progress.h"

#include <vector>

#include "title/engine/sound/sound.h"
#include "title/game/display/radio_messages.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

class StageProgress : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
    // The play step begins before the player can act, so reaching it is not enough.
    ASSERT_TRUE(RunUntil(StageRecInPlay));
  }
  /// Ends the stage, and waits until the next one or the end of the game has begun.
  bool FinishStage() {
    // Taken before the stage ends, as the wait below compares against it.
    const int32_t step = GameStateGetRoute();
    StageSetFlag7();
    // After the last stage the route no longer grows, so leaving kStepPlay has to end the wait as
    // well.
    return RunUntil([=] { return GameStateGetRoute() != step || GameStateGetStep() != kStepPlay; });
  }
};

TEST_F(StageProgress, AGameLeadsThroughItsStagesToTheEnd) {
  EXPECT_EQ(GameStateGetStage(), 6);
  EXPECT_TRUE(MsgCueIsPlaying()) << "Control greets the player";
  StageRecMarkReached();
  StageRecSetStepFlag20(true);

  StageSetFlag7();
  ASSERT_TRUE(RunUntil([] { return stageRecord.choice.isOpen; }));
  EXPECT_TRUE(StageRecResultActive());
  EXPECT_FALSE(StageRecGetFlag29()) << "the time stands still";
  Press(SDL_SCANCODE_RIGHT);
  Press(kConfirm);
  ASSERT_TRUE(RunUntil(StageRecGetFlag23));
  EXPECT_EQ(GameStateGetStage(), 6) << "until the next stage has taken its place";
  ASSERT_TRUE(RunUntil(StageRecStepAdvanced));
  EXPECT_EQ(GameStateGetStage(), 9) << "the way on the right";
  EXPECT_EQ(StageRecGetBranch(), 1);
  EXPECT_TRUE(StageRecInPlay());
  StageRecMarkCleared();  // the event goes on, and still belongs to the first stage

  std::vector<int32_t> cues;
  ASSERT_TRUE(RunUntil([&] {
    const int32_t cue = MsgCueGetCurrent();
    // The same cue is seen in many updates in a row, so it is noted only when it differs from the
    // last one.
    if (cue != kNoCue && (cues.empty() || cues.back() != cue)) cues.push_back(cue);
    return cue == Cue("S09C000");
  }));
  EXPECT_GT(cues.size(), 1u) << "it waits for others";

  for (const int32_t next : {10, 15, 21, 19}) {
    ASSERT_TRUE(FinishStage());
    EXPECT_EQ(GameStateGetStage(), next);
  }
  const auto& steps = StageRecGetStageFlags().steps;
  EXPECT_EQ(steps[0].flags, kStageStepEntered | kStageStepEnded | kStageStepEventBegun | kStageStepEventWon |
                                kStageStepEventWonBest | kStageStepEventOver);
  EXPECT_EQ(steps[1].stage, 9);
  EXPECT_EQ(steps[1].flags & (kStageStepEntered | kStageStepEnded), kStageStepEntered | kStageStepEnded);
  // The route is 6, 9, 10, 15, 21, 19, so place 5 is stage 19, which has only been entered so far.
  EXPECT_EQ(steps[5].flags, kStageStepEntered);

  ASSERT_TRUE(FinishStage());
  EXPECT_TRUE(GameStateTestFlag30()) << "the last stage has an ending";
  ASSERT_TRUE(RunUntil([] { return GameStateGetStep() == kStepNameEntry || GameStateGetStep() == kStepGameOver; }));
  RunFrame();
  EXPECT_FALSE(StageRecResultActive());
  EXPECT_EQ(StageRecGetStageFlags().steps[1].stage, 0) << "the next game starts anew";
}

TEST_F(StageProgress, TimeOverTakesTheFirstWay) {
  StageSetFlag7();
  ASSERT_TRUE(RunUntil([] { return stageRecord.choice.isOpen; }));
  int frames = 0;
  // No key is pressed here, so the choice has to be made by the time running out.
  ASSERT_TRUE(RunUntil([&] { return ++frames, StageRecStepAdvanced(); }));
  EXPECT_GT(frames, 6 * 60);
  EXPECT_EQ(GameStateGetStage(), 8);
}

using Opening = SampleTitle;

TEST_F(Opening, LeavesTimeToReadTheKeys) {
  const int32_t keys = Cue("S00C001");
  ASSERT_TRUE(ReachStep(kStepGameStart));
  ASSERT_TRUE(RunUntil([=] { return MsgCueIsPlaying(keys); }));
  RunFrames(120);
  EXPECT_TRUE(MsgCueIsPlaying(keys)) << "the end of the first scene silences what is said then";
}

TEST(StageResult, AWayThatLeadsNowhereIsLikeTheFirst) {
  const Static<StageTableRow> row;
  *row = {0, {12, kNoStage, 14}};
  for (const auto& [branch, stage] : {std::pair{0, 12}, {1, 12}, {2, 14}}) {
    // No choice is made in this record, so the step does not wait for the partner to agree and
    // calls the stage at once.
    StageRecord record{.nextRow = &*row, .result = ResultStep::CallsStage, .branch = branch};
    StageRecResultStep(record);
    EXPECT_EQ(GameStateGetStageSecondary(), stage);
  }
}

TEST(StageResult, TheWayFollowsFromTheRouteAndTheIcons) {
  const struct {
    uint32_t key;
    int32_t icons, before, branch;
  } cases[] = {
      {0, 6, 1, 0},
      {kRowIsExtra, 6, 1, 0},
      {kBranchStays, 0, 1, 1},
      {kBranchByFourIcons, 3, 1, 0},
      {kBranchByFourIcons, 4, 0, 1},
      {kBranchByFiveIcons, 4, 1, 0},
      {kBranchByFiveIcons, 5, 0, 1},
  };
  const Static<StageTableRow> row;
  for (const auto& each : cases) {
    *row = {int32_t(each.key), {12, 13, kNoStage}};
    GameStateSetLevel(each.icons);
    // The branch starts with the value that is not expected, except where it has to stay, so a
    // step that leaves it alone would be noticed.
    StageRecord record{.nextRow = &*row, .result = ResultStep::FindsWay, .rowFlags = each.key, .branch = each.before};
    // The first call finds the way, the second calls the stage.
    for (int i = 0; i < 2; ++i) StageRecResultStep(record);
    EXPECT_EQ(record.branch, each.branch) << "case " << &each - cases;
    EXPECT_EQ(GameStateGetStageSecondary(), 12 + each.branch);
  }
}

}  // namespace
}  // namespace title
