// The flights that the sample game shows while nobody plays.
#include "title/game/cutscenes/demo_run.h"

#include "runtime/graphics/device.h"
#include "title/engine/frame/frame_draw.h"
#include "title/engine/math/random.h"
#include "title/engine/models/resource_bank.h"
#include "title/game/enemies/world_entry.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/scores/score.h"
#include "title/game/stages/stage_task_work.h"

namespace title {
namespace {

// Watches demos in the running sample game. Note runs as a task beside the flight and adds a
// Moment to the shared course in each pass; Watch collects 1700 of them, so that a quick and a
// slow machine can be compared. The other tests check that a demo killed while it loads keeps no
// resource banks, and that the lesson shows its captions and hits something. Each test fills
// demoKinds before it goes to the title screen, so that every turn is of the wanted kind.
struct Target {
  int32_t id;
  Vec3 position;
  int32_t remaining, lockLimit, lockCount;
  bool isMarked;
  bool operator==(const Target&) const = default;
};

struct Moment {
  Vec3 travelled, position, attitude;
  int32_t shield;
  uint32_t score, seed;
  std::vector<Target> targets;
  bool operator==(const Moment&) const = default;
};
std::vector<Moment> course;

void Note(void*) {
  // The seed can only be read by replacing it, so it is put back at once; otherwise watching would
  // change the flight.
  const uint32_t seed = RandSeed(0);
  RandSeed(seed);
  course.push_back({PlayerGetTravel(), PlayerGetPosition(), PlayerGetAttitude(), PlayerCurrent().shield,
                    ScoreRoundedTensPlayer(kCurrentPlayer), seed});
  for (const StageWorldEntry& entry : StageTaskGetWork()->entries) {
    course.back().targets.push_back(
        {entry.id, entry.position, entry.remaining, entry.lockLimit, entry.lockCount, bool(entry.markerVisible)});
  }
}

class DemoTest : public SampleTitle, public testing::WithParamInterface<int> {
 protected:
  static constexpr size_t kPasses = 1700;

  void SetUp() override {
    graphics::UseNoRasterizer();
    SampleTitle::SetUp();
    graphics::UseNoRasterizer(false);
  }

  /// What the next one shows, pass by pass. Each frame takes up to so many microseconds longer.
  std::vector<Moment> Watch(double lateness) {
    // Waits for play to end first, so that the second watch begins at the start of a flight and
    // not within the one just seen.
    EXPECT_TRUE(RunUntil([] { return !StageRecInPlay(); }));
    EXPECT_TRUE(RunUntil(StageRecInPlay));
    course.clear();
    TaskSetCallbacks(TaskCreateById(TaskId{1000}, 0, TaskClass::Pause), {.update = Note});
    for (int frame = 0; course.size() < kPasses; ++frame) {
      // With 60'000 the extra time goes 0, 10'000 and so on up to 60'000, then starts again.
      display_.Work(frame % 7 * lateness / 6);
      RunFrame();
      RenderFrameDraw();
    }
    TaskKill(TaskFindById(TaskId{1000}));
    // A late frame can bring several passes, so the loop may end with more than were asked for.
    course.resize(kPasses);
    return course;
  }

 private:
  TestDisplay display_;
};

TEST_P(DemoTest, ShowsTheSameFlightHoweverSlowTheMachineIs) {
  std::ranges::fill(demoKinds, DemoKind::Flight);
  const DemoFlight flight = demoFlights[GetParam()];
  // Whatever the run number is, it now finds this flight.
  std::ranges::fill(demoFlights, flight);
  ASSERT_TRUE(ReachTitleScreen());
  const std::vector<Moment> first = Watch(0);
  EXPECT_GT(first.back().score, first.front().score) << "he hits";
  const std::vector<Moment> slow = Watch(60'000);
  // The index of the first pass that differs; it equals kPasses when none does.
  EXPECT_EQ(std::ranges::mismatch(first, slow).in1 - first.begin(), kPasses) << "passes that are the same";
}
INSTANTIATE_TEST_SUITE_P(Flights, DemoTest, testing::Values(0, 1, 2));

using Demos = SampleTitle;
TEST_F(Demos, LeaveNothingWhenTheyAreSkippedWhileTheyLoad) {
  const auto listBanks = [] {
    std::vector<int> banks;
    for (int bank = 0; bank <= 48; ++bank) {
      if (ResourceBankInUse(bank)) banks.push_back(bank);
    }
    return banks;
  };
  std::ranges::fill(demoKinds, DemoKind::Flight);
  ASSERT_TRUE(ReachTitleScreen());
  RunFrames(60);
  const std::vector<int> banks = listBanks();
  Task16Start(0);
  ASSERT_TRUE(Tick());
  // The banks show that loading has begun, and the missing task below that Start hasn't run: the
  // demo is killed between the two.
  EXPECT_NE(listBanks(), banks);
  EXPECT_FALSE(TaskIsAliveById(TaskId::StageObjects)) << "it has begun";
  TaskKill(TaskFindById(TaskId::DemoRun));
  RunFrames(60);
  EXPECT_EQ(listBanks(), banks);
}

TEST_F(Demos, ExplainTheGame) {
  std::ranges::fill(demoKinds, DemoKind::Lesson);
  ASSERT_TRUE(ReachTitleScreen());
  ASSERT_TRUE(RunUntil([] { return FlowGetMode() == kFlowDemo && PlayerGetProgress() > 0; }));
  const auto letters = [this] { return Look().Count(340, 115, 940, 160, IsBright); };
  const int before = letters();
  RunFrames(300);
  EXPECT_GT(letters(), before + 1'000) << "how to steer";
  uint32_t hits = 0;
  for (int frame = 0; frame < 50 * 60 && FlowGetMode() == kFlowDemo; ++frame) {
    RunFrame();
    // Read only while the demo lasts, and the highest value is kept, so a reset at its end can't
    // lose the hits.
    if (FlowGetMode() == kFlowDemo) hits = std::max(hits, +PlayerGetSubRecord(0).kills);
  }
  EXPECT_GT(hits, 1u) << "what he fires at";
}

}  // namespace
}  // namespace title
