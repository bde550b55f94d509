// The flights that the sample game shows while nobody plays.
#include "title/module/demo_run.h"

#include "title/tasks/sample_title_test_util.h"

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

}  // namespace
}  // namespace title
