/*
 * Tests the locks and the limits of the icons, and then the whole way through the screen with keys
 * pressed in a running game. The Route tests call the functions directly on a stage table of their
 * own. The StageSelect tests begin with OpenWith, which sets the unlocks and goes through the
 * menus, and read the outcome from the getters and the game state.
 */
#include "title/game/stages/stage_select.h"

#include "title/game/awards/stage_unlocks.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/scores/score.h"
#include "title/game/session/stage_table.h"
#include "title/game/stages/stage_task_work.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

constexpr SDL_Scancode kDown = SDL_SCANCODE_DOWN, kLeft = SDL_SCANCODE_LEFT, kRight = SDL_SCANCODE_RIGHT;

/// A route of 15 steps: two stages at 2, and at 4 by four icons.
class Route : public testing::Test {
 protected:
  Route() {
    for (int step = 0; step < kRouteSteps; ++step) {
      // Steps 2 and 4 get a second stage, 22 and 24; at the others the only stage has the number
      // of the step.
      stageTable[step] = {0, {step, step == 2 || step == 4 ? 20 + step : kNoStage, kNoStage}};
    }
    stageTable[4].key = kBranchByFourIcons;
    // A key of -1 marks the row after the last step.
    stageTable[kRouteSteps] = {-1, {}};
  }
};

TEST_F(Route, OpensStagesThatWereReached) {
  // The first mask is for branch 0 and the second for branch 1 at step 2: 5 has bits 0 and 2 and
  // opens branch 0 there, while branch 1 needs the 4 in the second mask. Step 6 opens with bit 5
  // in either mask, but not with bit 6.
  const struct {
    StageMasks unlocks;
    int32_t step, branch;
    bool isLocked;
  } cases[] = {
      {{1, 0}, 0, 0, false},      {{1, 0}, 1, 0, true},      {{5, 0}, 2, 0, false},
      {{5, 0}, 2, 1, true},       {{1, 4}, 2, 1, false},     {{1 << 5, 0}, 6, 0, false},
      {{0, 1 << 5}, 6, 0, false}, {{1 << 6, 0}, 6, 0, true}, {{1 << 13, 0}, 14, 0, false},
  };
  for (const auto& each : cases) {
    EXPECT_EQ(StageSelectIsLocked(each.unlocks, each.step, each.branch), each.isLocked) << &each - cases;
  }
}

TEST_F(Route, LimitsTheIcons) {
  const struct {
    int32_t step, branch, least, most;
  } cases[] = {{0, 0, 0, 0}, {2, 1, 0, 2}, {4, 0, 0, 3}, {4, 1, 4, 4}, {12, 0, 0, 6}};
  // At step 4 the icons decide the branch, so the ranges don't overlap: 0 to 3 for branch 0, and
  // just 4 for branch 1.
  for (const auto& each : cases) {
    EXPECT_EQ(StageSelectMinValue(each.step, each.branch), each.least) << &each - cases;
    EXPECT_EQ(StageSelectMaxValue(each.step, each.branch), each.most) << &each - cases;
  }
}

class StageSelect : public SampleTitle {
 protected:
  /// Waits for what the last key leads to.
  void Choose(std::initializer_list<SDL_Scancode> keys) {
    for (const SDL_Scancode key : keys) Press(key);
    RunFrames(100);
  }
  void OpenWith(const StageMasks& unlocks) {
    ASSERT_TRUE(ReachTitleScreen());
    Choose({kStart});
    // StageSelectReset copies the unlocks, so they have to be set before the game comes to the
    // choice of a stage.
    ProfileSetStageUnlocks(unlocks);
    Choose({kDown, kDown, kDown, kConfirm});
    ASSERT_TRUE(PressUntil({kConfirm}, [] { return GameStateGetStep() == kStepStageLoad; }));
    RunFrames(100);
  }
};

TEST_F(StageSelect, StartsWithAStageThatWasReached) {
  constexpr int32_t kCanyon = 9;
  OpenWith({1, 2});
  // The 2 in the second mask opens branch 1 of step 1, but branch 0 stays locked. As the confirm
  // is refused, the next right still moves on the map, to step 2, instead of adding an icon.
  Choose({kRight, kConfirm});
  EXPECT_EQ(StageSelectGetStage(), 1);
  Choose({kRight});
  EXPECT_EQ(StageSelectGetStage(), 2) << "the locked stage was refused";
  Choose({kLeft, kDown, kConfirm});
  Choose({kRight, kRight, kConfirm});
  EXPECT_FALSE(StageSelectBusy());
  ASSERT_TRUE(RunUntil([] { return GameStateGetStep() == kStepPlay; }));
  EXPECT_EQ(GameStateGetStage(), kCanyon);
  EXPECT_EQ(StageSelectGetValue(), 1);

  StageEndPromptOpen();
  Choose({});
  Choose({kDown});
  EXPECT_EQ(StageEndPromptGetResult(), StageEndAnswer::None);
  Choose({kConfirm});
  EXPECT_EQ(StageEndPromptGetResult(), StageEndAnswer::OtherStage);
}

/// From the pause, and when it is over.
TEST_F(StageSelect, AStageCanBePlayedAgain) {
  OpenWith({3, 0});
  Choose({kRight, kConfirm});
  Choose({kConfirm});
  ASSERT_TRUE(RunUntil(StageRecInPlay));
  for (const bool isOver : {false, true}) {
    SCOPED_TRACE(isOver);
    ASSERT_TRUE(RunUntil([] { return PlayerGetProgress() > 60 && !StageTaskGetWork()->entries.empty(); }));
    const int32_t enemy = StageTaskGetWork()->entries.front().id;
    const float progress = PlayerGetProgress();
    // The enemy is removed and points are added so that the checks below can tell a fresh start
    // from a stage that just went on.
    StageObjMarkGone(std::span(&enemy, 1));
    EXPECT_TRUE(StageObjRetireById(enemy));
    ScoreAddPoints(kCurrentPlayer, 50'000);
    RunFrames(10);

    if (isOver) {
      StageSetFlag7();
      ASSERT_TRUE(RunUntil(StageRecResultActive));
      ASSERT_TRUE(PressUntil({kConfirm}, [] { return !StageRecResultActive() && StageRecInPlay(); }));
    } else {
      Press(kStart);
      RunFrames(30);
      Choose({kDown, kConfirm});
      ASSERT_TRUE(RunUntil(StageRecStepAdvanced));
    }
    EXPECT_EQ(GameStateGetStage(), 8);
    EXPECT_LT(PlayerGetProgress(), progress);
    EXPECT_LT(PlayerGetSubRecord(kCurrentPlayer).total, 1'000u);
    EXPECT_TRUE(RunUntil([=] { return StageWorldFind(enemy) != nullptr; })) << "it is there again";
  }
}

/// In longer games the sixth stage leads on to the next one.
TEST_F(StageSelect, TheLastStageEndsWithTheQuestionHowToGoOn) {
  OpenWith({0x3F, 0});
  // One press for each step, as the map starts at step 0 and stops at the last.
  for (int step = 0; step < RouteStepLast(); ++step) Press(kRight);
  Choose({kConfirm});
  Choose({kConfirm});
  ASSERT_TRUE(RunUntil(StageRecInPlay));
  EXPECT_EQ(GameStateGetRoute(), RouteStepLast());
  StageSetFlag7();
  ASSERT_TRUE(RunUntil(StageRecGetFlag23));
  // Confirming without a move takes the first answer, Again, so the same stage has to come back.
  ASSERT_TRUE(PressUntil({kConfirm}, [] { return !StageRecResultActive() && StageRecInPlay(); }));
  EXPECT_EQ(GameStateGetStage(), kFortressStage) << "once again";
}

TEST_F(StageSelect, LeadsBackToTheAircraft) {
  OpenWith({1, 0});
  // Turning back on the map cancels the choice, and StageSelectCheckCancel then asks for this
  // step.
  Choose({kBack});
  EXPECT_TRUE(RunUntil([] { return GameStateGetStep() == kStepSelect; }));
}

}  // namespace
}  // namespace title
