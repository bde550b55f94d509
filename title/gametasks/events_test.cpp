#include "title/gametasks/event_slots.h"
#include "title/gametasks/shots.h"
#include "title/stage/stage_task_work.h"
#include "title/stage/stage_work.h"
#include "title/stage/world_entry.h"
#include "title/stagestate/stage_entries.h"
#include "title/stagestate/stage_record.h"
#include "title/tasks/sample_title_test_util.h"
#include "title/tasks/score.h"

namespace title {
namespace {

constexpr int32_t kCourierEvent = 0x20000, kCountEvent = 0x60000;

class EventsTest : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
  }
  static uint8_t StepFlags() { return StageRecGetStageFlags().steps[GameStateGetRoute()].flags; }
  static uint32_t Points() { return ScoreRoundedTens(kCurrentPlayer); }

  bool RunUntilItIsOver() {
    return RunUntil([] { return !Task8AnySlotActive(); });
  }
};

TEST_F(EventsTest, AreWonByDestroyingTheirTarget) {
  ASSERT_TRUE(RunUntil(Task8AnySlotStateOver9));
  EXPECT_EQ(StepFlags() & (kStageStepReached | kStageStepCleared), kStageStepReached);
  int32_t target = -1;
  ASSERT_TRUE(RunUntil([&] {
    return StageObjCollectIds({&target, 1}) == 1 && StageWorldFind(target)->flags & kEntryHasActor;
  }));
  const uint32_t points = Points();
  StageWorldFind(target)->remaining = 1;
  ASSERT_TRUE(Task22Spawn({.frame = int32_t(ShotFrame::PlayerLoosely),
                           .kind = kShotMissile,
                           .classes = kFirstPlayerShot | kMissileShot,
                           .position = PlayerGetPosition(),
                           .direction = {0, 0, -1},
                           .target = target,
                           .targetSnap = 1}));
  ASSERT_TRUE(RunUntilItIsOver());
  EXPECT_GE(Points(), points + 50'000);
  constexpr uint8_t kWon = kStageStepEvent | kStageStepEventWon | kStageStepCleared;
  EXPECT_EQ(StepFlags() & kWon, kWon);

  Task8StartEvent(kCourierEvent, 0);
  RunFrames(3);
  EXPECT_FALSE(Task8AnySlotStateOver9()) << "it takes place once";
  RunFrames(3);
  EXPECT_FALSE(Task8AnySlotActive());
}

TEST_F(EventsTest, CountWhatIsDestroyedUntilTheStageEnds) {
  constexpr std::pair<int, uint8_t> kCases[] = {
      {9, 0}, {10, kStageStepEvent}, {13, kStageStepEvent | kStageStepEventWon}};
  for (const auto& [destroyed, marks] : kCases) {
    Task8StartEvent(kCountEvent, 0);
    ASSERT_TRUE(RunUntil(Task8AnySlotStateOver9));
    StageTaskGetWork()->kills.byPlayer = destroyed;
    RunFrame();
    const int32_t step = GameStateGetRoute();
    StageSetFlag7();
    ASSERT_TRUE(RunUntilItIsOver());
    EXPECT_EQ(StageRecGetStageFlags().steps[step].flags & (kStageStepEvent | kStageStepEventWon), marks) << destroyed;
    ASSERT_TRUE(RunUntil(StageRecInPlay));
  }
}

}  // namespace
}  // namespace title
