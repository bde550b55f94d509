// The flights that the sample game shows while nobody plays.
#include "title/module/demo_run.h"

#include "title/families/record_board.h"
#include "title/tasks/sample_title_test_util.h"
#include "title/tasks/task31.h"

namespace title {
namespace {

struct Moment {
  Vec3 travelled, position, attitude;
  int32_t shield;
  bool operator==(const Moment&) const = default;
};
std::vector<Moment> course;

class DemoTest : public SampleTitle {
 protected:
  static constexpr size_t kPasses = 1700;

  /// What the next one shows, pass by pass. Each frame takes up to so many microseconds longer.
  std::vector<Moment> Watch(double lateness) {
    EXPECT_TRUE(RunUntil([] { return !StageRecInPlay(); }));
    EXPECT_TRUE(RunUntil(StageRecInPlay));
    course.clear();
    TaskSetCallbacks(
        TaskCreateById(TaskId{1000}, 0, TaskClass::Pause), {.update = +[](void*) {
          course.push_back({PlayerGetTravel(), PlayerGetPosition(), PlayerGetAttitude(), PlayerCurrent().shield});
        }});
    for (int frame = 0; course.size() < kPasses; ++frame) {
      display_.Work(frame % 7 * lateness / 6);
      RunFrame();
    }
    course.resize(kPasses);
    return course;
  }

 private:
  TestDisplay display_;
};

TEST_F(DemoTest, ShowsTheSameFlightHoweverSlowTheMachineIs) {
  std::ranges::fill(demoKinds, DemoKind::Flight);
  std::ranges::fill(demoFlights, DemoFlight{.stage = 6, .recording = 1});
  ASSERT_TRUE(ReachTitleScreen());
  const std::vector<Moment> first = Watch(0);
  EXPECT_LT(first.back().shield, first.front().shield) << "he is hit";
  EXPECT_EQ(Watch(0), first);
  EXPECT_EQ(Watch(60'000), first);
}

TEST_F(DemoTest, ShowsTheRecordsWhenThePartnerDoes) {
  std::ranges::fill(demoKinds, DemoKind::Records);
  ASSERT_TRUE(ReachTitleScreen());
  PartnerSession partner{.isReady = true, .mode = kFlowDemo};
  FlowTask31Tell(partner, {});
  const auto isAwaited = [] { return (FlowTask31GetAnnounced() & kPartnerAwaitsRecords) != 0; };
  const auto framesToStart = [&] {
    EXPECT_TRUE(RunUntil(isAwaited));
    int frames = 0;
    for (; isAwaited() && frames < 1000; ++frames) RunFrame();
    EXPECT_TRUE(Task50IsAlive());
    return frames;
  };
  EXPECT_NEAR(framesToStart(), 2 * 60 + 15, 2) << "he doesn't come";
  ASSERT_TRUE(RunUntil([] { return !Task50IsAlive(); }));

  ASSERT_TRUE(RunUntil(isAwaited));
  RunFrames(60);
  EXPECT_FALSE(Task50IsAlive());
  partner.announced = kPartnerAwaitsRecords;
  FlowTask31Tell(partner, {});
  EXPECT_NEAR(framesToStart(), 15, 2);
}

TEST_F(DemoTest, TellsOfThePartner) {
  std::ranges::fill(demoKinds, DemoKind::Flight);
  ASSERT_TRUE(ReachTitleScreen());
  ASSERT_TRUE(RunUntil(StageRecInPlay));
  const auto look = [&](const PartnerSession& partner) {
    FlowTask31Tell(partner, {});
    RunFrames(45);
    return LookAtTask(TaskFindById(TaskId::DemoRun)).Cut(300, 580, 980, 640);
  };
  const auto none = look({});
  std::vector<std::vector<uint32_t>> signs;
  for (const uint32_t announced : {0u, kPartnerCanPlay | kPartnerBeginsGame,
                                   kPartnerCanPlay | kPartnerBeginsGame | kPartnerWaits}) {
    signs.push_back(look({.isReady = true, .announced = announced}));
    EXPECT_NE(signs.back(), none) << announced;
  }
  EXPECT_NE(signs[0], signs[1]);
  EXPECT_NE(signs[1], signs[2]);
  EXPECT_EQ(look({.isReady = true, .announced = kPartnerBeginsGame}), none) << "he can't be joined yet";
  EXPECT_EQ(look({}), none);
}

}  // namespace
}  // namespace title
