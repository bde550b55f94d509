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

constexpr int32_t kCourierEvent = 0x20000, kCountEvent = 0x60000, kHazardEvent = 0x70000;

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

TEST_F(EventsTest, WantBeamsToBeAvoidedUntilTheStageEnds) {
  for (const bool isTouched : {true, false}) {
    Task8StartEvent(kHazardEvent, 0);
    ASSERT_TRUE(RunUntil(Task8AnySlotStateOver9));
    PlayerSetFlag15(isTouched);
    RunFrames(3);
    const int32_t step = GameStateGetRoute();
    StageSetFlag7();
    ASSERT_TRUE(RunUntilItIsOver());
    const uint8_t marks = StageRecGetStageFlags().steps[step].flags;
    EXPECT_EQ(marks & (kStageStepEventWon | kStageStepCleared),
              isTouched ? kStageStepCleared : kStageStepEventWon | kStageStepCleared);
    EXPECT_FALSE(PlayerGetFlag15());
    ASSERT_TRUE(RunUntil([=] { return GameStateGetRoute() > step && StageRecInPlay(); }));
  }
}

/// The escorts of the third stage.
TEST_F(EventsTest, FollowTheirTargetsIntoTheNextStage) {
  constexpr int32_t kEscort = 35, kFirstStage = 21, kHurt = 20;
  const auto escorts = [] {
    std::vector<StageWorldEntry*> found;
    for (StageWorldEntry& entry : StageTaskGetWork()->entries) {
      if (entry.kind == kEscort && !(entry.flags & (kEntryHeld | kEntryRemoved))) found.push_back(&entry);
    }
    return found;
  };
  while (GameStateGetStage() != kFirstStage) {
    const int32_t stage = GameStateGetStage();
    StageSetFlag7();
    ASSERT_TRUE(PressUntil({kConfirm}, [=] { return GameStateGetStage() != stage && StageRecInPlay(); }));
  }
  const auto survive = [] { PlayerCurrent().shield = +PlayerCurrent().shieldMax; };
  ASSERT_TRUE(RunUntil([&] {
    survive();
    return escorts().size() == 3;
  }));
  RunFrames(60);
  ASSERT_TRUE(Task8AnySlotStateOver9());
  EXPECT_EQ(GameStateGetStage(), kFirstStage) << "they stay until they are hurt";
  const int32_t step = GameStateGetRoute();
  const std::vector<StageWorldEntry*> targets = escorts();
  ASSERT_EQ(targets.size(), 3u);
  StageObjRetireById(targets[0]->id);
  targets[1]->remaining = targets[2]->remaining = kHurt;

  ASSERT_TRUE(RunUntil([] { return GameStateGetStage() != kFirstStage; }));
  ASSERT_TRUE(RunUntil([&] {
    survive();
    return escorts().size() == 2;
  }));
  RunFrames(5);
  ASSERT_EQ(escorts().size(), 2u) << "who was destroyed stays away";
  for (const StageWorldEntry* target : escorts()) {
    EXPECT_EQ(target->remaining, kHurt);
    EXPECT_LT(target->projected.z, -50);
  }
  for (const StageWorldEntry* target : escorts()) StageObjRetireById(target->id);
  RunFrames(5);
  constexpr uint8_t kWon = kStageStepEvent | kStageStepEventWon;
  EXPECT_EQ(StageRecGetStageFlags().steps[step].flags & kWon, kWon);
}

}  // namespace
}  // namespace title
