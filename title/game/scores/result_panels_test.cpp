#include "title/game/cutscenes/scene_player.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/scores/result_displays.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

class ResultPanels : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
    ASSERT_TRUE(RunUntil(StageRecInPlay));
  }
  int Writing() { return LookAtTask(TaskFindById(TaskId::ResultDisplays)).Count(380, 200, 920, 600, IsBright); }
};

TEST_F(ResultPanels, AStagesResultIsShownAndEnds) {
  const struct {
    uint32_t kills;
    int32_t icons;  ///< afterwards, of 2
  } cases[] = {{4, 2}, {5, 3}};
  for (const auto& each : cases) {
    ScoreResetStage(kCurrentPlayer);
    GameStateSetLevel(2);
    PlayerCurrent().score.stageTargets = 10;
    PlayerCurrent().score.stageKills = each.kills;
    Task47KindStart(kResultElement);
    RunFrames(80);
    EXPECT_EQ(Writing(), 0) << "not at once";
    RunFrames(80);
    EXPECT_GT(Writing(), 1000);
    EXPECT_EQ(GameStateGetLevel(), each.icons);
    RunFrames(120);
    EXPECT_TRUE(Task47KindIsDone(kResultElement));
    EXPECT_EQ(Writing(), 0);
  }
}

TEST_F(ResultPanels, AGamesResultIsShownAsLongAsItsScene) {
  constexpr struct {
    ResultDisplayKind kind;
    int32_t scene;
  } kCases[] = {{kChartElement, 25}, {kEndingElement, 41}};
  for (const auto& [kind, scene] : kCases) {
    SCOPED_TRACE(scene);
    Task39Start(scene);
    Task47KindStart(kind);
    RunFrames(500);
    EXPECT_GT(Writing(), 1000);
    EXPECT_FALSE(Task47KindIsDone(kind));
    Task39RequestStop();
    RunFrames(2);
    EXPECT_TRUE(Task47KindIsDone(kind));
  }
}

}  // namespace
}  // namespace title
