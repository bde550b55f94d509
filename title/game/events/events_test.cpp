/*
 * Plays the sample title frame by frame and checks how events begin, how they are judged, and
 * which points and marks they bring. The fixtures build on each other: the first reaches play, the
 * next removes the events of the stages' scripts and picks targets among the entries that are
 * there, and another adds a partner. A test then starts an event, forces its outcome through
 * kills, flags, retired targets or the partner's status, and plays on until no event is active.
 * The marks belong to the step in which the event began, so tests note that step before the route
 * can move on.
 */
#include "title/game/awards/awards.h"
#include "title/game/display/radio_messages.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/enemies/world_entry.h"
#include "title/game/events/event_cues.h"
#include "title/game/events/event_slots.h"
#include "title/game/flow/partner_link.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/saves/options_record.h"
#include "title/game/scores/score.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_progress.h"
#include "title/game/stages/stage_task_work.h"
#include "title/game/stages/stage_work.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

// Tests begin in play. When that can't be reached, the fatal assertion in SetUp keeps the test's
// body from running.
class EventsTest : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
  }
  // Reads the step where the route is now. Once the next stage has begun this is another step, so
  // tests that cross stages use EventMarks with a step they kept.
  static uint8_t StepFlags() { return StageRecGetStageFlags().steps[GameStateGetRoute()].flags; }
  static uint32_t Points() { return ScoreRoundedTensPlayer(kCurrentPlayer); }

  // Can't tell an event that has ended from one that was not started, so tests check beforehand
  // that one is shown.
  bool RunUntilItIsOver() {
    return RunUntil([] { return !Task8AnySlotActive(); });
  }
};

// Plays the event that the stage's own script starts, with a real missile instead of a retired
// target.
TEST_F(EventsTest, AreWonByDestroyingTheirTarget) {
  ASSERT_TRUE(RunUntil(Task8AnySlotStateOver9));
  // Both bits are masked but only one is expected: the event has begun and isn't over yet.
  EXPECT_EQ(StepFlags() & (kStageStepEventBegun | kStageStepEventOver), kStageStepEventBegun);
  for (const int message : {0, 1}) {
    EXPECT_TRUE(RunUntil([=] { return MsgCueIsPlaying(fleeingCues->start.entries[message].cue); })) << message;
  }
  int32_t target = -1;
  // There must be exactly one target, and it must have its actor, before a shot is aimed at it.
  ASSERT_TRUE(RunUntil([&] {
    return StageObjCollectIds({&target, 1}) == 1 && StageWorldFind(target)->flags & kEntryHasActor;
  }));
  const uint32_t points = Points();
  // With 1 remaining, a single missile is enough.
  StageWorldFind(target)->remaining = 1;
  ASSERT_TRUE(Task22Spawn({.frame = int32_t(ShotFrame::PlayerLoosely),
                           .kind = kShotMissile,
                           .classes = kFirstPlayerShot | kMissileShot,
                           .position = PlayerGetPosition(),
                           .direction = {0, 0, -1},
                           .target = target,
                           .targetSnap = 1}));
  ASSERT_TRUE(RunUntilItIsOver());
  // At least, not exactly: the prize is 50,000, and destroying the target may bring points
  // besides.
  EXPECT_GE(Points(), points + 50'000);
  constexpr uint8_t kWon = kStageStepEventWon | kStageStepEventWonBest | kStageStepEventOver;
  EXPECT_EQ(StepFlags() & kWon, kWon);

  // The same kind on the same step once more. With a start of 0 it would be shown within three
  // frames if it were allowed to take place; instead nothing is active after six.
  Task8StartEvent(kFleeingEvent << 16, 0);
  RunFrames(3);
  EXPECT_FALSE(Task8AnySlotStateOver9()) << "it takes place once";
  RunFrames(3);
  EXPECT_FALSE(Task8AnySlotActive());
}

/// What happens in an event, and what the player gets.
struct EventCase {
  // For kDestroyed and kEscapes the targets are retired, but an escape leaves the kills at zero,
  // so that the target is gone and nobody has destroyed it. kStageEnds leaves the targets where
  // they are and ends the stage. kTouchesBeam sets the player's flag, and the stage ends a little
  // later.
  enum Fate { kDestroyed, kEscapes, kStageEnds, kTouchesBeam } fate;
  int32_t kind;
  int points;  ///< in thousands
  // Where targets are counted this is the tally that decides the grade; for the other kinds it
  // stays at 1.
  int destroyed = 1;
  int transports = 0;  ///< that were destroyed beside the targets
  int frames = 60;     ///< until then
};
// Names the case in the trace of a failure, since several cases run within one test. The fate is
// printed as its number.
std::ostream& operator<<(std::ostream& out, const EventCase& one) {
  return out << "event " << one.kind << ", fate " << one.fate << " after " << one.frames << " frames, " << one.destroyed
             << " destroyed, " << one.transports << " lost";
}

/// Of events that take place whatever the player has done before.
class AllEventsTest : public EventsTest {
 protected:
  // The base has reached play by now, so an event of the first stage may have started before the
  // scripts are changed. TakeTargets waits until none is active.
  void SetUp() override {
    EventsTest::SetUp();
    OptionsRecord options = OptGetRecord();
    options.options[13] = 1;
    OptSetRecord(options);
    for (int32_t stage = 0; stage < kStageCount; ++stage) RemoveEvents(StageScriptGet(stage));
  }

  /// The stage has none of its own any more.
  static void RemoveEvents(const StageScriptCommand* command) {
    // The three nested lists end with a marker instead of a length: flags with all bits set for
    // commands and placements, opcode -1 for records. A stage without commands and a placement
    // without a script are passed over.
    for (; command && command->flags != uint32_t(-1); ++command) {
      for (const StagePlacement* placement = command->placements; placement->flags != uint32_t(-1); ++placement) {
        for (EntryScriptRecord* record = placement->script; record && record->opcode != -1; ++record) {
          // The record stays, so that the script keeps its length and order; only its argument is
          // cleared, and 0 is no event's kind.
          if (record->opcode == kOpStartEvent) record->argument = 0;
        }
      }
    }
  }

  /// Some of those that are there become the only targets.
  std::vector<int32_t> TakeTargets(int32_t event) {
    // Relies on the order of EventKind: from kCountEvent on no target is needed, the escorts are
    // three, and the others, kOtherPassingEvent among them, have one.
    const size_t wanted = event == kEscortEvent ? 3 : event >= kCountEvent ? 0 : 1;
    std::vector<int32_t> targets;
    EXPECT_TRUE(RunUntil([&] {
      StayAlive();
      // Also keeps the cases of one test apart: the next doesn't begin while the last one's event
      // or the result of its stage is still there.
      if (!StageRecInPlay() || StageRecResultActive() || Task8AnySlotActive()) return false;
      // Built anew in each try, as an entry found in an earlier frame may be gone by now.
      targets.clear();
      for (StageWorldEntry& entry : StageTaskGetWork()->entries) {
        // The mark is taken from every entry, even when no target is wanted, so that the event
        // can't find others than those chosen here.
        entry.placementFlags &= ~kPlacementTarget;
        // Ahead of the player is negative z. An entry also needs its actor to count.
        const bool isAhead = entry.flags & kEntryHasActor && entry.projected.z < -100;
        if (isAhead && targets.size() < wanted) targets.push_back(entry.id);
      }
      return targets.size() == wanted;
    }));
    for (const int32_t id : targets) {
      StageWorldEntry* const entry = StageWorldFind(id);
      entry->placementFlags |= kPlacementTarget;
      entry->motionRate = 0;  // it stays
      // The pursuit event waits until its target is an ace; see the test with the second stage.
      if (event == kPursuitEvent) entry->kind = kAce;
      if (event != kEscortEvent) continue;
      entry->kind = kEscort;
      // The entry still has what was left of its former kind, so it gets the full durability of
      // the new one.
      entry->remaining = +StageTableGetEntry(kEscort).durability;
    }
    return targets;
  }
  // Called in every frame of a long flight, since enemies go on shooting and the player's end
  // would end the test too.
  static void StayAlive() { PlayerCurrent().shield = +PlayerCurrent().shieldMax; }
  void Fly(int frames) {
    for (; frames > 0; --frames) {
      StayAlive();
      RunFrame();
    }
  }

  /// Plays until no event takes place. Returns the points that it brought, in thousands.
  int RunUntilItIsPaid() {
    // The prize is recognised as a jump of the score within one frame. A gain of 50,400 counts as
    // 50, one of 30,000 as 30, and one of 1,200 as nothing.
    const int32_t step = GameStateGetRoute();
    int paid = 0;
    uint32_t points = Points();
    EXPECT_TRUE(RunUntil([&] {
      StayAlive();
      // The larger prize is tried first and ends the loop, because a gain of 50,000 would pass the
      // test for 30 as well.
      for (const int prize : {50, 30}) {
        if (Points() < points + uint32_t(prize) * 1000) continue;
        paid += prize;
        break;
      }
      // Taken anew in each frame, so that small gains can't add up to a prize.
      points = Points();
      if (!Task8AnySlotActive()) return true;
      // The event has come along into another stage and is still undecided. That stage is ended
      // too, or the wait might last until the test gives up.
      const bool isLeft = GameStateGetRoute() != step && EventGetStatus().grade == EventGrade::None;
      if (isLeft && StageRecInPlay()) StageSetFlag7();  // no target comes any more
      return false;
    }));
    return paid;
  }
  // 0 gives only the mark that it is over, 30 adds that it was won, and 50 adds both marks of
  // winning.
  static uint8_t MarksFor(int points) {
    return kStageStepEventOver | (points ? kStageStepEventWon : 0) | (points == 50 ? kStageStepEventWonBest : 0);
  }
  // Leaves out the other bits, such as those for entered and begun, so that the result can be
  // compared with MarksFor.
  static uint8_t EventMarks(int32_t step) {
    return StageRecGetStageFlags().steps[step].flags &
           (kStageStepEventWon | kStageStepEventWonBest | kStageStepEventOver);
  }
};

using EventCases = std::vector<EventCase>;
class EventCasesTest : public AllEventsTest, public testing::WithParamInterface<EventCases> {};

// The cases of one set are played one after the other in the same title, so each has to clear what
// the last one left: the flags of the step, the kills and the touch.
TEST_P(EventCasesTest, BringPointsAndMarks) {
  for (const EventCase& one : GetParam()) {
    SCOPED_TRACE(one);
    const std::vector<int32_t> targets = TakeTargets(one.kind);
    // Read after TakeTargets, which plays on and may reach another step.
    const int32_t step = GameStateGetRoute();
    // Without this a second case on the same step would find its event over already, and it
    // wouldn't take place.
    stageRecord.steps.steps[step].flags = kStageStepEntered;
    StageTaskGetWork()->kills = {};
    Task8StartEvent(one.kind << 16, 0);
    Fly(one.frames);
    EXPECT_TRUE(Task8AnySlotStateOver9());

    if (one.fate != EventCase::kEscapes) {
      // When the stage ends with a target still there, byPlayer is 1 but byAnybody is 0, and the
      // event is lost. Kinds without targets get 1 in byAnybody whatever their fate.
      StageTaskGetWork()->kills = {.byPlayer = one.destroyed,
                                   .byAnybody = targets.empty() || one.fate == EventCase::kDestroyed,
                                   .minor = one.transports,
                                   .ofMinorByPlayer = one.destroyed};
    }
    // Set in each case, also to false, so that a touch doesn't last into the next one.
    PlayerSetFlag15(one.fate == EventCase::kTouchesBeam);
    if (one.fate == EventCase::kStageEnds) {
      StageSetFlag7();
    } else {
      for (const int32_t id : targets) StageObjRetireById(id);
    }
    if (one.fate == EventCase::kTouchesBeam) {
      // The event gets a few frames to notice the touch before the stage ends.
      RunFrames(3);
      StageSetFlag7();  // the alarm sounds until then
    }
    EXPECT_EQ(RunUntilItIsPaid(), one.points);
    EXPECT_EQ(EventMarks(step), MarksFor(one.points));
  }
}
using enum EventCase::Fate;
// Values left out keep their defaults: one destroyed, no transports, 60 frames. The pairs show
// what lowers a prize. A fleeing target brings 50 after 60 frames but 30 after 620. Of the
// counted, 9 bring nothing, 10 bring 30 and 13 bring 50; of the sorted, it is 7, 8 and 11, and one
// lost transport turns the 50 for 11 into 30.
INSTANTIATE_TEST_SUITE_P(Events, EventCasesTest,
                         testing::Values(EventCases{{kDestroyed, kPursuitEvent, 50}, {kStageEnds, kPursuitEvent, 0}},
                                         EventCases{{kDestroyed, kFleeingEvent, 50},
                                                    {kDestroyed, kFleeingEvent, 30, 1, 0, 620},
                                                    {kStageEnds, kFleeingEvent, 0}},
                                         EventCases{{kDestroyed, kPassingEvent, 50},
                                                    {kDestroyed, kPassingEvent, 30, 1, 0, 250},
                                                    {kEscapes, kPassingEvent, 0},
                                                    {kStageEnds, kPassingEvent, 0}},
                                         EventCases{{kDestroyed, kEscortEvent, 50}, {kStageEnds, kEscortEvent, 0}},
                                         EventCases{{kDestroyed, kOtherPassingEvent, 50},
                                                    {kDestroyed, kOtherPassingEvent, 30, 1, 0, 130},
                                                    {kEscapes, kOtherPassingEvent, 0},
                                                    {kStageEnds, kOtherPassingEvent, 0}},
                                         EventCases{{kStageEnds, kCountEvent, 0, 9},
                                                    {kStageEnds, kCountEvent, 30, 10},
                                                    {kStageEnds, kCountEvent, 50, 13}},
                                         EventCases{{kTouchesBeam, kHazardEvent, 0},
                                                    {kStageEnds, kHazardEvent, 50},
                                                    {kStageEnds, kHazardEvent, 30, 1, 0, 2800}},
                                         EventCases{{kStageEnds, kSortedCountEvent, 0, 7},
                                                    {kStageEnds, kSortedCountEvent, 30, 8},
                                                    {kStageEnds, kSortedCountEvent, 50, 11}},
                                         EventCases{{kStageEnds, kSortedCountEvent, 30, 11, 1}}));

// The event is active but not shown as long as no target is an ace.
TEST_F(AllEventsTest, WaitForTheirTargetInTheSecondStage) {
  GameStateSetStage(kStormStage);
  Fly(3);
  // Asks for the target of another kind of event on purpose: TakeTargets would make the pursuit's
  // an ace at once.
  const int32_t id = TakeTargets(kFleeingEvent).at(0);
  const int32_t remaining = StageWorldFind(id)->remaining;
  Task8StartEvent(kPursuitEvent << 16, 0);
  Fly(3);
  EXPECT_TRUE(Task8AnySlotActive());
  EXPECT_FALSE(Task8AnySlotStateOver9());
  // Looked up again after each flight, because the entry may have been removed meanwhile.
  ASSERT_TRUE(StageWorldFind(id));
  StageWorldFind(id)->kind = kAce;
  Fly(3);
  EXPECT_TRUE(Task8AnySlotStateOver9());
  ASSERT_TRUE(StageWorldFind(id));
  // Becoming the target of the event leaves its strength as it was.
  EXPECT_EQ(StageWorldFind(id)->remaining, remaining);
}

// The target is retired only while the stage's result is shown. The event has to be decided there,
// as an escape, instead of going on into the next stage.
TEST_F(AllEventsTest, EscapeWhenNothingIsLeftToFollow) {
  const std::vector<int32_t> targets = TakeTargets(kPursuitEvent);
  const int32_t step = GameStateGetRoute();
  Task8StartEvent(kPursuitEvent << 16, 0);
  Fly(60);
  StageSetFlag7();
  ASSERT_TRUE(RunUntil(StageRecResultActive));
  Fly(60);
  StageObjRetireById(targets.at(0));
  ASSERT_TRUE(RunUntil([] { return EventGetStatus().grade != EventGrade::None; }));
  EXPECT_EQ(GameStateGetRoute(), step) << "nobody waits for it in the next stage";
  EXPECT_TRUE(EventGetStatus().isMissed);
}

// Escorts are otherwise followed into the next stage. A stage chosen alone has none after it, so
// the event must end although its three targets are still there.
TEST_F(AllEventsTest, EndWithAStageThatWasChosenAlone) {
  ModeScreenSetKind(kStageSelect);
  TakeTargets(kEscortEvent);
  Task8StartEvent(kEscortEvent << 16, 0);
  Fly(60);
  EXPECT_TRUE(Task8AnySlotStateOver9());
  StageSetFlag7();
  EXPECT_TRUE(RunUntilItIsOver());
}

/// A partner on another machine, which judges for both.
class SharedEventsTest : public AllEventsTest {
 protected:
  // With isLedHere false the partner's machine judges, and with true this one does. He announces
  // everything at once, so that the game needn't wait for him on its way through the stages.
  static void JoinPartner(bool isLedHere = false) {
    PartnerJoin();
    PartnerTell(
        {.isReady = true,
         .isAlone = false,
         .isLedHere = isLedHere,
         .announced = kPartnerCanPlay | kPartnerPlays | kPartnerHasChosenWay | kPartnerShowsResult | kPartnerCanGoOn},
        {});
  }
};

class SharedEventCasesTest : public SharedEventsTest, public testing::WithParamInterface<EventCases> {};

// The outcome is told, not played: what happens to targets and kills here must not decide
// anything.
TEST_P(SharedEventCasesTest, BeginAndEndAsThePartnersMachineSays) {
  // A distance that the player doesn't reach, so that only the partner's status can begin the
  // event.
  constexpr float kNever = 1e9f;
  JoinPartner();
  for (const auto& [fate, kind, points, destroyed, transports, frames] : GetParam()) {
    SCOPED_TRACE(testing::Message() << "event " << kind << ", " << points << " points");
    PartnerTellProgress({.step = GameStateGetRoute()});  // he comes along
    const std::vector<int32_t> targets = TakeTargets(kind);
    const int32_t step = GameStateGetRoute();
    stageRecord.steps.steps[step].flags = kStageStepEntered;
    // The escorts begin by themselves, the other kinds wait for the partner. That is why only the
    // escorts are shown three frames later.
    Task8StartEvent(kind << 16, kind == kEscortEvent ? 0 : kNever);
    Fly(3);
    EXPECT_EQ(Task8AnySlotStateOver9(), kind == kEscortEvent);
    // The partner's event is 100 frames old. One that joins takes over that age, so its clock is
    // at least 100 ten frames later, while the escorts' own clock has only had to reach 5.
    EventTakePartners({.kind = kind, .isShown = true, .clock = 100});
    Fly(10);
    EXPECT_TRUE(Task8AnySlotStateOver9());
    const EventStatus own = EventGetStatus();
    EXPECT_EQ(own.kind, kind);
    EXPECT_TRUE(own.isShown);
    EXPECT_GE(own.clock, kind == kEscortEvent ? 5 : 100);

    // If this machine judged, a kill and the missing targets would bring a grade within the ten
    // frames. It must stay None until the partner tells one.
    StageTaskGetWork()->kills.byAnybody = 1;  // isn't judged here
    for (const int32_t id : targets) StageObjRetireById(id);
    Fly(10);
    EXPECT_EQ(EventGetStatus().grade, EventGrade::None);
    const EventGrade grade = points == 50 ? EventGrade::WonBest : points == 30 ? EventGrade::Won : EventGrade::Lost;
    EventTakePartners({.kind = kind, .isShown = true, .grade = grade});
    // After a touch the event goes on until the stage ends, so the stage is ended here, as in the
    // cases for one player.
    if (kind == kHazardEvent && !points) {
      Fly(3);
      StageSetFlag7();
    }
    EXPECT_EQ(RunUntilItIsPaid(), points);
    EXPECT_EQ(EventMarks(step), MarksFor(points));
    EXPECT_FALSE(AwardIsSet(kFleeingTargetAward)) << "only for what is won here";
  }
}
// One test for each of the eight kinds, with three cases: won best, won and lost. The prizes are
// the same for all kinds, since the grade comes from the partner.
INSTANTIATE_TEST_SUITE_P(Events, SharedEventCasesTest, testing::ValuesIn([] {
                           std::vector<EventCases> cases;
                           for (int32_t kind = kPursuitEvent; kind <= kSortedCountEvent; ++kind) {
                             cases.push_back({{kDestroyed, kind, 50}, {kDestroyed, kind, 30}, {kDestroyed, kind, 0}});
                           }
                           return cases;
                         }()));

// Three events are active, and the one that is shown is neither the first nor the last to be
// started. The status must be that one's, and the link to the partner must pass on the same.
TEST_F(SharedEventsTest, TellOfTheOneThatIsShown) {
  constexpr float kNever = 1e9f;
  JoinPartner(true);
  Task8StartEvent(kFleeingEvent << 16, kNever);
  Task8StartEvent(kCountEvent << 16, 0);
  Task8StartEvent(kHazardEvent << 16, kNever);
  RunFrames(5);
  EXPECT_EQ(EventGetStatus().kind, kCountEvent);
  EXPECT_EQ(PartnerLinkTell().event.kind, kCountEvent);
  EXPECT_TRUE(EventGetStatus().isShown);
}

// The partner tells his whole count each time, so 5 takes the place of 3. Own 7 and his 5 make 12,
// which brings 30. If his reports were added up, 7 + 3 + 5 = 15 would bring 50.
TEST_F(SharedEventsTest, AddUpWhatBothDestroy) {
  constexpr int32_t kGoal = 12;
  JoinPartner(true);
  Task8StartEvent(kCountEvent << 16, 0);
  ASSERT_TRUE(RunUntil(Task8AnySlotStateOver9));
  StageTaskGetWork()->kills.byPlayer = kGoal - 5;
  EventTakePartners({.kind = kCountEvent, .isShown = true, .count = 3});
  RunFrames(3);
  EventTakePartners({.kind = kCountEvent, .isShown = true, .count = 5});
  RunFrames(3);
  // What is told to the partner is the own count alone, or his kills would come back to him and be
  // counted twice.
  EXPECT_EQ(EventGetStatus().count, kGoal - 5);
  const int32_t step = GameStateGetRoute();
  StageSetFlag7();
  EXPECT_EQ(RunUntilItIsPaid(), 30);
  EXPECT_EQ(EventMarks(step), MarksFor(30));
}

// An event that was not shown yet is dropped with its stage, even though its distance was not
// reached.
TEST_F(EventsTest, DontWaitIntoTheNextStage) {
  constexpr float kNever = 1e9f;
  Task8StartEvent(kFleeingEvent << 16, kNever);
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
  // What is left of the hurt escorts. It is found again in the next stage, which shows that they
  // are the same ones.
  static constexpr int32_t kHurt = 20;

  // The pointers lead into the stage's entries, so the list is collected again after frames have
  // passed, not kept. Entries that are held back or removed don't count.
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
    // This fixture keeps the events of the scripts, so the first stage's own one has to begin
    // before the way leads on.
    EXPECT_TRUE(RunUntil(Task8AnySlotStateOver9)) << "the first stage has an event of its own";
    while (GameStateGetStage() != kAscentStage) {
      const int32_t stage = GameStateGetStage();
      // Set before the stage is ended, and again for each stage on the way.
      GameStateSetLevel(2);  // they come for players with icons
      StageSetFlag7();
      // -1 tells the tests that the stage wasn't reached; they check for it before they use the
      // step.
      if (!PressUntil({kConfirm}, [=] { return GameStateGetStage() != stage && StageRecInPlay(); })) return -1;
    }
    EXPECT_TRUE(RunUntilThereAre(3));
    RunFrames(60);
    EXPECT_TRUE(Task8AnySlotStateOver9());
    EXPECT_EQ(GameStateGetStage(), kAscentStage) << "they stay until they are hurt";
    // Kept before the stage changes, because the marks are written to this step even when the
    // event is decided in the next one.
    const int32_t step = GameStateGetRoute();
    const std::vector<StageWorldEntry*> targets = Escorts();
    if (targets.size() != 3) return -1;
    // One loss and two hurt escorts make the rest flee. The test doesn't end the stage here; it
    // waits until the game has gone on by itself.
    StageObjRetireById(targets[0]->id);
    targets[1]->remaining = targets[2]->remaining = kHurt;
    EXPECT_TRUE(RunUntil([] { return GameStateGetStage() != kAscentStage; }));
    EXPECT_TRUE(RunUntilThereAre(2));
    RunFrames(5);
    return step;
  }
  // Unlike its namesake for all events, this leaves out the mark that the event is over.
  static uint8_t EventMarks(int32_t step) {
    return StageRecGetStageFlags().steps[step].flags & (kStageStepEventWon | kStageStepEventWonBest);
  }
};

TEST_F(EscortsTest, AreFollowedIntoTheNextStage) {
  const int32_t step = FollowIntoNextStage();
  ASSERT_GE(step, 0);
  ASSERT_EQ(Escorts().size(), 2u) << "who was destroyed stays away";
  for (const StageWorldEntry* target : Escorts()) {
    EXPECT_EQ(target->remaining, kHurt);
    EXPECT_LT(target->projected.z, -50);
    EXPECT_GT(target->projected.z, -1200) << "within reach, though they had fled";
  }
  // The list is complete before the loop begins, so retiring its members doesn't disturb it.
  for (const StageWorldEntry* target : Escorts()) StageObjRetireById(target->id);
  RunFrames(5);
  EXPECT_EQ(EventMarks(step), kStageStepEventWon | kStageStepEventWonBest);
}

// The two that are left are followed but not attacked, until the event's time runs out.
TEST_F(EscortsTest, AreGoneWhenTheTimeIsOver) {
  const int32_t step = FollowIntoNextStage();
  ASSERT_GE(step, 0);
  const uint32_t points = Points();
  int frames = 0;
  // Bounded to 3600 frames, a minute, so that an event that doesn't end fails the test instead of
  // holding it up.
  for (; Task8AnySlotActive() && frames < 60 * 60; ++frames) {
    PlayerCurrent().shield = +PlayerCurrent().shieldMax;
    RunFrame();
  }
  // 33 seconds, give or take 4, are 1740 to 2220 frames, counted from the arrival in the next
  // stage.
  EXPECT_NEAR(float(frames) / 60, 33, 4) << "seconds, with the result";
  EXPECT_EQ(EventMarks(step), 0);
  // Other kills may bring points, but less than the smaller prize of 30,000.
  EXPECT_LT(Points(), points + 30'000);
  EXPECT_TRUE(Escorts().empty());
}

}  // namespace
}  // namespace title
