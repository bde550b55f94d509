/*
 * Plays the sample game and checks how events begin, how they are decided and what they leave in
 * the score and in the flags of the stage's step. A test typically starts an event, waits until
 * Task8AnySlotStateOver9, then changes the stage's tallies or entries instead of playing them out,
 * and ends the stage with StageSetFlag7 where the event needs it. The route moves on with the
 * stage, so tests that look back remember their step first. The fixtures build on each other: one
 * adds a single chosen target, another the escorts that cross into the next stage.
 */
#include "title/gametasks/event_slots.h"
#include "title/gametasks/shots.h"
#include "title/online/options_record.h"
#include "title/stage/stage_task_work.h"
#include "title/stage/stage_work.h"
#include "title/stage/world_entry.h"
#include "title/stagestate/stage_entries.h"
#include "title/stagestate/stage_progress.h"
#include "title/stagestate/stage_record.h"
#include "title/tasks/sample_title_test_util.h"
#include "title/tasks/score.h"

namespace title {
namespace {

// The event's number sits above the lower 16 bits: 0x20000 is event 2, as in the shift by 16
// further down.
constexpr int32_t kCourierEvent = 0x20000, kCountEvent = 0x60000, kHazardEvent = 0x70000;

class EventsTest : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
  }
  // Belongs to the step the route is at now, so after a change of stage it reads the flags of
  // another one.
  static uint8_t StepFlags() { return StageRecGetStageFlags().steps[GameStateGetRoute()].flags; }
  static uint32_t Points() { return ScoreRoundedTens(kCurrentPlayer); }

  bool RunUntilItIsOver() {
    return RunUntil([] { return !Task8AnySlotActive(); });
  }
};

TEST_F(EventsTest, AreWonByDestroyingTheirTarget) {
  // No event is started by hand here; the sample's stage brings its own.
  ASSERT_TRUE(RunUntil(Task8AnySlotStateOver9));
  EXPECT_EQ(StepFlags() & (kStageStepReached | kStageStepCleared), kStageStepReached);
  int32_t target = -1;
  // The span has room for one id, so a count of 1 means at least one target. The wait goes on
  // until that target also has its actor.
  ASSERT_TRUE(RunUntil([&] {
    return StageObjCollectIds({&target, 1}) == 1 && StageWorldFind(target)->flags & kEntryHasActor;
  }));
  const uint32_t points = Points();
  // Leaves so little that one missile is enough.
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

  // The step's event has already been won, so this one becomes active but ends without getting
  // past state 9.
  Task8StartEvent(kCourierEvent, 0);
  RunFrames(3);
  EXPECT_FALSE(Task8AnySlotStateOver9()) << "it takes place once";
  RunFrames(3);
  EXPECT_FALSE(Task8AnySlotActive());
}

TEST_F(EventsTest, CountWhatIsDestroyedUntilTheStageEnds) {
  // One below the goal of 10, the goal itself, and the 13 of the best result. A plain win sets one
  // mark, the best result both.
  constexpr std::pair<int, uint8_t> kCases[] = {
      {9, 0}, {10, kStageStepEvent}, {13, kStageStepEvent | kStageStepEventWon}};
  for (const auto& [destroyed, marks] : kCases) {
    Task8StartEvent(kCountEvent, 0);
    ASSERT_TRUE(RunUntil(Task8AnySlotStateOver9));
    StageTaskGetWork()->kills.byPlayer = destroyed;
    // Lets the event see the new tally before the stage ends.
    RunFrame();
    const int32_t step = GameStateGetRoute();
    StageSetFlag7();
    ASSERT_TRUE(RunUntilItIsOver());
    EXPECT_EQ(StageRecGetStageFlags().steps[step].flags & (kStageStepEvent | kStageStepEventWon), marks) << destroyed;
    // The next case needs a stage in play again, and takes place in the following step.
    ASSERT_TRUE(RunUntil(StageRecInPlay));
  }
}

TEST_F(EventsTest, WantBeamsToBeAvoidedUntilTheStageEnds) {
  for (const bool isTouched : {true, false}) {
    Task8StartEvent(kHazardEvent, 0);
    ASSERT_TRUE(RunUntil(Task8AnySlotStateOver9));
    // Stands in for touching a beam. Touched or not, the stage counts as cleared; just the event's
    // own mark depends on it.
    PlayerSetFlag15(isTouched);
    RunFrames(3);
    const int32_t step = GameStateGetRoute();
    StageSetFlag7();
    ASSERT_TRUE(RunUntilItIsOver());
    const uint8_t marks = StageRecGetStageFlags().steps[step].flags;
    EXPECT_EQ(marks & (kStageStepEventWon | kStageStepCleared),
              isTouched ? kStageStepCleared : kStageStepEventWon | kStageStepCleared);
    // The flag doesn't outlast the event, so one case can't spoil the next.
    EXPECT_FALSE(PlayerGetFlag15());
    ASSERT_TRUE(RunUntil([=] { return GameStateGetRoute() > step && StageRecInPlay(); }));
  }
}

/// What can happen to the target of an event, and what the player gets.
struct TargetFate {
  enum Target { kIsDestroyed, kEscapes, kStays } target;  ///< stays: until the stage ends
  int32_t kind;                                           ///< of the event
  int frames;                                             ///< until then
  int points;                                             ///< in thousands
};
class TargetFateTest : public EventsTest, public testing::WithParamInterface<std::vector<TargetFate>> {
 protected:
  void SetUp() override {
    EventsTest::SetUp();
    OptionsRecord options = OptGetRecord();
    options.options[13] = 1;  // all events take place
    OptSetRecord(options);
  }

  /// One of those that are there becomes the only target.
  int32_t TakeTarget(int32_t event) {
    constexpr int32_t kPursuitEvent = 1, kPursuedKind = 8;
    StageWorldEntry* target = nullptr;
    // Tried again in each frame until the stage is in play, no event is active and an entry with
    // an actor lies beyond a depth of 100. All entries lose their target mark on the way, so the
    // one marked afterwards is the only target.
    EXPECT_TRUE(RunUntil([&] {
      StayAlive();
      for (StageWorldEntry& entry : StageTaskGetWork()->entries) {
        entry.placementFlags &= ~kPlacementTarget;
        if (entry.flags & kEntryHasActor && entry.projected.z < -100) target = &entry;
      }
      return target && StageRecInPlay() && !Task8AnySlotActive();
    }));
    if (!target) return -1;
    target->placementFlags |= kPlacementTarget;
    // This event looks for its target by kind, so the chosen entry has to take it on.
    if (event == kPursuitEvent) target->kind = kPursuedKind;
    return target->id;
  }
  // Called in each frame of the long waits, so that the player isn't lost before the event is
  // decided.
  static void StayAlive() { PlayerCurrent().shield = +PlayerCurrent().shieldMax; }
};

TEST_P(TargetFateTest, DecidesWhatThePlayerGets) {
  for (const auto& [fate, kind, frames, points] : GetParam()) {
    SCOPED_TRACE(testing::Message() << "event " << kind << ", target " << fate << " after " << frames);
    const int32_t id = TakeTarget(kind), step = GameStateGetRoute();
    // Wipes the marks of the case before, which would otherwise keep an event from taking place
    // again in the same step and blur the comparison below.
    stageRecord.steps.steps[step].flags = kStageStepEntered;
    // A destroyed target is reported through these tallies, so they have to start from zero.
    StageTaskGetWork()->kills = {};
    Task8StartEvent(kind << 16, 0);
    for (int i = 0; i < frames; ++i) {
      StayAlive();
      RunFrame();
    }
    EXPECT_TRUE(Task8AnySlotStateOver9());

    // Taken after the waiting, so that what was scored until then doesn't count as a reward.
    const uint32_t before = Points();
    constexpr float kPathEnd = 1500;
    StageWorldEntry* const target = StageWorldFind(id);
    if (fate == TargetFate::kStays) {
      StageSetFlag7();
    } else if (target) {
      // Destroyed and escaped targets both vanish this way, unmarked and at the end of their path.
      // The tally set below is what tells the event which of the two it was.
      target->placementFlags &= ~kPlacementTarget;
      target->motionTime = kPathEnd;
    }
    if (fate == TargetFate::kIsDestroyed) StageTaskGetWork()->kills.byAnybody = 1;
    uint32_t most = before;
    ASSERT_TRUE(RunUntil([&] {
      StayAlive();
      // Remembers the highest score seen while the event is active, so the reward is found even if
      // the score is lower at the end.
      most = std::max(most, Points());
      return !Task8AnySlotActive();
    }));
    // Rounds down to steps of ten thousand: a gain of 54,300 becomes 5, then 50. Small gains from
    // elsewhere drop out.
    EXPECT_EQ((most - before) / 10'000 * 10, points);
    EXPECT_EQ(GameStateGetRoute(), step) << "it is over before the next stage";
    // The full reward goes with both marks, the smaller one with the first, and no reward with
    // none. The step is cleared in each case.
    const uint8_t marks = points == 50 ? kStageStepEvent | kStageStepEventWon : points == 30 ? kStageStepEvent : 0;
    EXPECT_EQ(StageRecGetStageFlags().steps[step].flags & (kStageStepEvent | kStageStepEventWon | kStageStepCleared),
              marks | kStageStepCleared);
  }
}
using enum TargetFate::Target;
using Fates = std::vector<TargetFate>;
// Each Fates is a test of its own, and its entries run one after another in the same game. For
// event 2, success after 60 frames brings 50 thousand and after 620 only 30; event 5 has dropped
// to 30 by frame 130.
INSTANTIATE_TEST_SUITE_P(
    Events, TargetFateTest,
    testing::Values(Fates{{kIsDestroyed, 1, 60, 50}},
                    Fates{{kIsDestroyed, 2, 60, 50}, {kIsDestroyed, 2, 620, 30}, {kEscapes, 2, 60, 0}},
                    Fates{{kIsDestroyed, 3, 60, 50}, {kEscapes, 3, 60, 0}},
                    Fates{{kIsDestroyed, 5, 60, 50}, {kIsDestroyed, 5, 130, 30}, {kEscapes, 5, 60, 0}},
                    Fates{{kStays, 2, 60, 0}}, Fates{{kStays, 3, 60, 0}}, Fates{{kStays, 8, 60, 0}}));

TEST_F(EventsTest, DontWaitIntoTheNextStage) {
  constexpr float kNever = 1e9f;
  // With so long a wait the event stays active without starting, and the end of the stage has to
  // remove it.
  Task8StartEvent(kCourierEvent, kNever);
  RunFrames(3);
  EXPECT_TRUE(Task8AnySlotActive());
  StageSetFlag7();
  ASSERT_TRUE(RunUntil(StageRecResultActive));
  RunFrames(3);
  EXPECT_FALSE(Task8AnySlotActive());
}

/// The escorts of the third stage.
class EscortsTest : public EventsTest {
 protected:
  static constexpr int32_t kEscort = 35, kFirstStage = 21, kHurt = 20;

  // The pointers lead into the stage's own entries, so they are collected anew after a change of
  // stage instead of being kept.
  static std::vector<StageWorldEntry*> Escorts() {
    std::vector<StageWorldEntry*> found;
    for (StageWorldEntry& entry : StageTaskGetWork()->entries) {
      if (entry.kind == kEscort && !(entry.flags & (kEntryHeld | kEntryRemoved))) found.push_back(&entry);
    }
    return found;
  }
  bool RunUntilThereAre(size_t count) {
    return RunUntil([=] {
      PlayerCurrent().shield = +PlayerCurrent().shieldMax;
      return Escorts().size() == count;
    });
  }

  /// One of them is destroyed in the first stage. Returns its step.
  int32_t FollowIntoNextStage() {
    // Ends one stage after another until the escorts' stage is reached. A stage that doesn't
    // follow gives -1, which the tests check before they use the step.
    while (GameStateGetStage() != kFirstStage) {
      const int32_t stage = GameStateGetStage();
      StageSetFlag7();
      if (!PressUntil({kConfirm}, [=] { return GameStateGetStage() != stage && StageRecInPlay(); })) return -1;
    }
    EXPECT_TRUE(RunUntilThereAre(3));
    RunFrames(60);
    EXPECT_TRUE(Task8AnySlotStateOver9());
    EXPECT_EQ(GameStateGetStage(), kFirstStage) << "they stay until they are hurt";
    // Remembered because the event is decided in the next stage, but its marks go to the step
    // where it began.
    const int32_t step = GameStateGetRoute();
    const std::vector<StageWorldEntry*> targets = Escorts();
    // The expectations above don't stop the function, and the lines below need three entries.
    if (targets.size() != 3) return -1;
    StageObjRetireById(targets[0]->id);
    // StageSetFlag7 isn't called here: the stage is expected to move on by itself once the escorts
    // are hurt.
    targets[1]->remaining = targets[2]->remaining = kHurt;
    EXPECT_TRUE(RunUntil([] { return GameStateGetStage() != kFirstStage; }));
    EXPECT_TRUE(RunUntilThereAre(2));
    RunFrames(5);
    return step;
  }
  static uint8_t EventMarks(int32_t step) {
    return StageRecGetStageFlags().steps[step].flags & (kStageStepEvent | kStageStepEventWon);
  }
};

TEST_F(EscortsTest, AreFollowedIntoTheNextStage) {
  const int32_t step = FollowIntoNextStage();
  ASSERT_GE(step, 0);
  ASSERT_EQ(Escorts().size(), 2u) << "who was destroyed stays away";
  for (const StageWorldEntry* target : Escorts()) {
    // The damage is carried over; they don't come back whole.
    EXPECT_EQ(target->remaining, kHurt);
    EXPECT_LT(target->projected.z, -50);
  }
  for (const StageWorldEntry* target : Escorts()) StageObjRetireById(target->id);
  RunFrames(5);
  EXPECT_EQ(EventMarks(step), kStageStepEvent | kStageStepEventWon);
}

TEST_F(EscortsTest, AreGoneWhenTheTimeIsOver) {
  const int32_t step = FollowIntoNextStage();
  ASSERT_GE(step, 0);
  const uint32_t points = Points();
  int frames = 0;
  // The limit of 3600 frames, a minute, lets an event that doesn't end fail the check below
  // instead of running forever.
  for (; Task8AnySlotActive() && frames < 60 * 60; ++frames) {
    PlayerCurrent().shield = +PlayerCurrent().shieldMax;
    RunFrame();
  }
  EXPECT_NEAR(float(frames) / 60, 33, 4) << "seconds, with the result";
  EXPECT_EQ(EventMarks(step), 0);
  // 30 thousand is the smaller reward of a won event, so a gain below it means that none was paid.
  EXPECT_LT(Points(), points + 30'000);
  EXPECT_TRUE(Escorts().empty());
}

}  // namespace
}  // namespace title
