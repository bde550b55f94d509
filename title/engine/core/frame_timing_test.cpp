/*
 * Runs frames against a simulated display and checks that update passes and blanks keep up with
 * its time. RunFrames paces, measures and updates, and only then lets the clock advance by the
 * frame's work, which therefore shows in the passes of the following frame. The display must exist
 * before Start, which reads its blank count.
 */
#include "title/engine/core/frame_timing.h"

#include <gmock/gmock.h>

#include <cmath>
#include <vector>

#include "title/engine/core/display_test_util.h"
#include "title/engine/core/task_manager.h"

namespace title {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::Ge;
using testing::Le;

int passes;
void CountPass(void*) { ++passes; }

/// Frames of the title whose work takes so long, and the update passes of each.
template <class... Microseconds>
std::vector<int> RunFrames(TestDisplay& display, Microseconds... work) {
  std::vector<int> result;
  for (const double time : {static_cast<double>(work)...}) {
    FramePresentPaced(1);
    FrameMeasure();
    passes = 0;
    TaskRunFrame();
    result.push_back(passes);
    display.Work(time);
  }
  return result;
}

class FrameTiming : public testing::Test {
 protected:
  void Start() {
    FrameTimingInit();
    TaskSystemInit(CountPass, nullptr);
  }
  ~FrameTiming() { TaskDestroyAll(); }
};

TEST_F(FrameTiming, MakesUpForEachFrameThatWasMissed) {
  TestDisplay display;
  Start();
  // The 41,000 of the third frame overrun its 16,667 by more than one period, so the fourth makes
  // two passes. The rest, some 7,700, is absorbed because the fourth frame is short.
  EXPECT_THAT(RunFrames(display, 1000, 1000, 41'000, 1000, 1000, 1000), ElementsAre(1, 1, 1, 2, 1, 1));
  EXPECT_THAT(RunFrames(display, 58'000, 1000, 1000), ElementsAre(1, 3, 1));
  // After a stall the title goes on from where it is.
  EXPECT_THAT(RunFrames(display, 10'000'000, 1000, 1000, 1000), ElementsAre(1, 5, 1, 1));
}

TEST_F(FrameTiming, KeepsRealTimeWhateverTheMonitorAndTheLoad) {
  for (const double refreshRate : {59.94, 60., 75., 144., 240.}) {
    for (const double load : {2'000., 15'000., 21'000., 45'000.}) {
      TestDisplay display(refreshRate);
      Start();
      static int blanks;
      // Only a lambda without captures can be a hook, so the counter is static and has to be reset
      // for each combination.
      blanks = 0;
      FrameSetVblankHook([] { ++blanks; });
      int total = 0;
      while (display.Seconds() < 60) total += RunFrames(display, load + 1000 * std::sin(display.Seconds()))[0];
      EXPECT_THAT(total, AllOf(Ge(3595), Le(3605))) << refreshRate << " Hz, " << load;
      EXPECT_THAT(blanks, AllOf(Ge(3595), Le(3600))) << refreshRate << " Hz, " << load;
    }
  }
}

TEST_F(FrameTiming, TellsTheLastPassOfAFrame) {
  static std::vector<std::pair<int, bool>> seen;
  TestDisplay display;
  Start();
  EXPECT_FALSE(TaskIsFrameUpdated());
  // The 60,000 of this frame are made up in the next, which makes three passes; only its last
  // isn't a catch-up pass.
  RunFrames(display, 60'000);
  EXPECT_TRUE(TaskIsFrameUpdated());
  TaskSetCallbacks(TaskCreateById(TaskId::Mode, 0, TaskClass::Root),
                   {.update = +[](void*) { seen.emplace_back(TaskGetPassIndex(), TaskIsCatchUpPass()); }});
  RunFrames(display, 0);
  using P = std::pair<int, bool>;
  EXPECT_THAT(seen, ElementsAre(P{0, true}, P{1, true}, P{2, false}));
}

TEST(FrameScale, TurnsSecondsIntoFramesAndBack) {
  // The fraction is cut off towards zero, and what doesn't fit is held at the limits of int32_t.
  EXPECT_EQ(FrameScale(0.99f), 59);
  EXPECT_EQ(FrameScale(-0.99f), -59);
  EXPECT_EQ(FrameScale(1e9f), INT32_MAX);
  EXPECT_EQ(FrameScale(NAN), INT32_MIN);
  EXPECT_FLOAT_EQ(FrameScaleIntToFloat(90), 1.5f);
  EXPECT_EQ(FrameScaleInt(119), 1);
}

}  // namespace
}  // namespace title
