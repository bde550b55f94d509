// Two players come through the stages of a game together.
#include "title/engine/world/played_scene.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/enemies/world_entry.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/scores/score.h"
#include "title/game/scores/score_task.h"
#include "title/game/session/partner_session.h"
#include "title/game/stages/stage_progress.h"
#include "title/game/stages/stage_task_work.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

// The player flies in a real stage of the sample title, while the tests speak for the partner by
// setting what he announces and how far he is.
class SharedStages : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachFlight());
    PartnerJoin();
  }
  // Each call hands over a whole set of announcements, so later calls name the earlier ones again
  // when they should still hold.
  static void Tell(uint32_t announced, bool isLedHere = false) {
    PartnerTell({.isReady = true,
                 .isAlone = false,
                 .isLedHere = isLedHere,
                 .announced = kPartnerCanPlay | kPartnerPlays | announced},
                {});
  }
  void Fly(int frames) {
    for (; frames > 0; --frames) {
      // Fills the shield up before each frame, so a long flight doesn't end with the player being
      // shot down.
      PlayerCurrent().shield = +PlayerCurrent().shieldMax;
      RunFrame();
    }
  }
  // True when at least one of the bits is announced; a false answer for several bits means that
  // none of them is.
  static bool IsAnnounced(uint32_t what) { return PartnerGetAnnounced() & what; }
};

TEST_F(SharedStages, EndForBothAndGoOnTogether) {
  const int32_t step = GameStateGetRoute();
  Tell(0);
  // Ends the stage on this side. The result is announced but has to wait until the partner
  // announces his too.
  StageSetFlag7();
  Fly(120);
  EXPECT_TRUE(IsAnnounced(kPartnerShowsResult));
  EXPECT_FALSE(StageRecResultActive()) << "the partner still flies";
  Tell(kPartnerShowsResult);
  Fly(6);
  EXPECT_TRUE(StageRecResultActive());
  // Kept to compare with: the 1,000 points come after the end of the stage and must not be added
  // to it.
  const uint32_t points = PlayerGetSubRecord(0).stageScore;
  ScoreAddPoints(0, 1'000);
  EXPECT_EQ(PlayerGetSubRecord(0).stageScore, points) << "the stage is over for both";

  // The partner chooses the way.
  ASSERT_TRUE(RunUntil([] { return stageRecord.choice.isOpen; }));
  // Makes the player an onlooker after the choice has opened, so the decision has to come from the
  // partner.
  stageRecord.choice.isPlayers = false;
  // Longer than the six seconds of the choice, so an onlooker's own clock would have ended it by
  // now if it counted.
  Fly(600);
  EXPECT_FALSE(stageRecord.choice.isFinal) << "his time isn't over";
  // The way and the announcement that makes it count are both told before the next frame, so the
  // choice never sees one without the other.
  PartnerTellProgress({.step = step, .way = 1});
  Tell(kPartnerShowsResult | kPartnerHasChosenWay);
  ASSERT_TRUE(RunUntil([] { return !stageRecord.choice.isOpen; }));
  EXPECT_EQ(stageRecord.branch, 1);
  // The own progress has to carry the partner's way as well, since it is what this machine tells
  // him.
  EXPECT_EQ(PartnerOwnProgress().way, 1);

  ASSERT_TRUE(RunUntil([] { return IsAnnounced(kPartnerCanGoOn); }));
  // The player is ready but the partner hasn't said so, and the step must not change however long
  // this takes.
  Fly(60);
  EXPECT_EQ(GameStateGetRoute(), step) << "he isn't ready";
  Tell(kPartnerShowsResult | kPartnerHasChosenWay | kPartnerCanGoOn);
  Fly(9);
  EXPECT_EQ(GameStateGetRoute(), step + 1);
  EXPECT_EQ(GameStateGetStage(), 9);
  EXPECT_EQ(PartnerOwnProgress().step, step + 1);
  EXPECT_TRUE(IsAnnounced(kPartnerIsInStage));
  // Both announcements belong to the stage that is over and have to be gone in the new one.
  EXPECT_FALSE(IsAnnounced(kPartnerShowsResult | kPartnerCanGoOn));
}

TEST_F(SharedStages, TellThePartnerWhenHeMayJoin) {
  EXPECT_TRUE(IsAnnounced(kPartnerIsInStage));
  EXPECT_TRUE(IsAnnounced(kPartnerMayJoin));
  EXPECT_FALSE(IsAnnounced(kPartnerMayNotJoin));
  // From here on the game takes no partner, which has to show in the announcements without another
  // frame.
  GameStateSetFlag30Value();
  EXPECT_TRUE(IsAnnounced(kPartnerMayNotJoin));
}

TEST_F(SharedStages, EndWithThePartners) {
  const int32_t step = GameStateGetRoute();
  const struct {
    uint32_t announced;
    int32_t step;
    // The partner's end counts when he announces it for the step that the player is in. An end in
    // the step before and a partner who is still flying change nothing. The case that ends the
    // stage comes last, because the result stays active after it.
    bool isOver;
  } cases[] = {
      {kPartnerEndedStage, step - 1, false}, {kPartnerIsInStage, step, false}, {kPartnerEndedStage, step, true}};
  for (const auto& [announced, partnersStep, isOver] : cases) {
    // 99 is no way at all; the progress that comes back must be limited to 0 to 2.
    PartnerTellProgress({.step = partnersStep, .way = 99});
    EXPECT_LT(PartnerGetProgress().way, 3) << "no stage has more ways";
    Tell(announced | kPartnerShowsResult);
    Fly(5);
    EXPECT_EQ(StageRecResultActive(), isOver) << announced << " in " << partnersStep;
  }
  EXPECT_TRUE(stageRecord.isStageOthers);

  ASSERT_TRUE(RunUntil([] { return stageRecord.choice.isOpen; }));
  // The partner should have chosen but leaves during the choice. The player's clock then has to
  // end it, or he would be stuck in this stage.
  stageRecord.choice.isPlayers = false;
  PartnerLeave();
  ASSERT_TRUE(RunUntil([=] { return GameStateGetRoute() > step; })) << "the player goes on alone";
}

/// Points rise where a target was destroyed, but not where one gives no credit.
TEST_F(SharedStages, ShowWhatATargetBrings) {
  const auto popups = [] {
    return std::ranges::count(TaskFindWork<ScoreWork>(TaskId::Scores)->popups, true, &ScorePopup::isActive);
  };
  Tell(0);
  // The target without credit comes first: it leaves no popup behind that would be counted in the
  // second round.
  for (const bool isMinor : {true, false}) {
    StageWorldEntry* target = nullptr;
    ASSERT_TRUE(RunUntil([&] {
      // RunUntil runs its frames without Fly, so the shield has to be filled up here.
      PlayerCurrent().shield = +PlayerCurrent().shieldMax;
      for (StageWorldEntry& entry : StageTaskGetWork()->entries) {
        // Takes a drone that is still there and well in front of the player.
        const bool isAhead =
            entry.flags & kEntryHasMatrix && !(entry.flags & kEntryRemoved) && entry.projected.z < -100;
        if (entry.kind == kDrone && isAhead) target = &entry;
      }
      return target;
    }));
    ASSERT_EQ(popups(), 0);
    // The flag is cleared first and then set for the minor case, so the result doesn't depend on
    // how the stage placed this drone.
    target->placementFlags = target->placementFlags & ~kPlacementMinor;
    if (isMinor) target->placementFlags |= kPlacementMinor;
    StageObjMarkGone({{+target->id}});  // the partner has destroyed it
    RunFrame();
    EXPECT_EQ(popups(), isMinor ? 0 : 1);
  }
}

using JoinedGame = SampleTitle;

TEST_F(JoinedGame, BeginsWhereThePartnerIs) {
  ASSERT_TRUE(ReachStep(kStepSelect));
  PartnerJoin(true);
  SharedProgress partners{.step = 1, .way = 1, .playFrames = 9'000};
  // The partner's event in step 0 has begun and isn't over, although he is in step 1 already. The
  // marks at the end of this test depend on that.
  partners.steps = {.restart = 1, .steps = {{6, kStageStepEnded | kStageStepEventBegun}, {9, kStageStepEntered}}};
  PartnerTellProgress(partners);
  PartnerTell({.isReady = true,
               .isAlone = false,
               .isLedHere = false,
               .announced = kPartnerBeginsGame | kPartnerSelects | kPartnerCanPlay | kPartnerPlays | kPartnerMayJoin},
              {.travelled = {0, 0, -700}, .progress = 700, .stage = 9, .shield = 100});
  ASSERT_TRUE(PressUntil({kConfirm}, [] { return GameStateGetStep() == kStepPlay; }));
  EXPECT_TRUE(PartnerGetAnnounced() & kPartnerHasJoined);
  ASSERT_TRUE(RunUntil([] {
    // Asks in each round for the current scene to stop, so the test gets to the flight without
    // watching the scenes.
    Task39RequestStop();
    return StageRecInPlay();
  }));
  EXPECT_EQ(GameStateGetRoute(), 1);
  EXPECT_EQ(GameStateGetStage(), 9);
  // The player starts no further back than the 700 that the partner has covered.
  EXPECT_GE(PlayerGetProgress(), 700);
  EXPECT_EQ(StageRecGetBranch(), 1);
  // The count goes on from the partner's 9,000 frames instead of starting at 0.
  EXPECT_GE(StageRecGetPlayCount(), 9'000);
  EXPECT_EQ(StageRecGetStageFlags().steps[0].stage, 6);

  // The route is at step 1, but the open event in step 0 is taken, and StageRecMarkCleared closes
  // that one. With step 0 over, the second call stays at step 1.
  StageRecMarkReached();
  StageRecMarkCleared();
  EXPECT_TRUE(StageRecGetStageFlags().steps[0].flags & kStageStepEventOver) << "the partner's event went on";
  StageRecMarkReached();
  EXPECT_TRUE(StageRecGetStageFlags().steps[1].flags & kStageStepEventBegun);
}

/// In a game for two each player arrives in a scene of his own.
class SharedOpening : public SampleTitle, public testing::WithParamInterface<int> {};

TEST_P(SharedOpening, ShowsHowThePlayerArrives) {
  ASSERT_TRUE(ReachStep(kStepGameStart));
  PartnerJoin();
  PartnerTell({.isReady = true, .isAlone = false, .announced = kPartnerCanPlay | kPartnerPlays}, {});
  // The parameter is the number of the player on this machine, which decides the scene of his
  // arrival.
  PlayerRecordsInit(GetParam());
  ASSERT_TRUE(RunUntil([] {
    // Scenes up to the take-off are stopped; the first target beyond it is the one to check.
    if (Task39GetTarget() > kTakeOffScene) return true;
    Task39RequestStop();
    return false;
  }));
  EXPECT_EQ(Task39GetTarget(), GetParam() ? kSecondArrivalScene : kArrivalScene);
}
INSTANTIATE_TEST_SUITE_P(Players, SharedOpening, testing::Values(0, 1));

}  // namespace
}  // namespace title
