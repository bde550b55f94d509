/*
 * Checks the cues by counting pixels in what their task alone draws. The tests take successive
 * looks as successive frames, so each look has to move the task on by one. That is how they follow
 * the pulse and see that a request lasts for a single frame. The continue test gets there by
 * losing the last aircraft and then uses up the credits.
 */
#include "title/game/menus/start_call.h"

#include <cmath>
#include <numbers>

#include "title/game/flow/sample_title_test_util.h"
#include "title/game/session/credits.h"

namespace title {
namespace {

class DisplayCues : public SampleTitle {
 protected:
  Picture LookAtCues() { return LookAtTask(TaskFindById(TaskId::DisplayCues)); }
};

TEST_F(DisplayCues, CallToPressStartPulses) {
  // 180 degrees at 4 degrees a frame.
  constexpr int kPeriod = 45;
  ASSERT_TRUE(ReachTitleScreen());
  int brightness[kPeriod] = {};
  for (int& brightest : brightness) {
    for (const uint32_t pixel : LookAtCues().pixels) brightest = std::max<int>(brightest, pixel & 0xFF);
  }
  // The pulse may be anywhere when the title is reached, so the expected sine is counted from the
  // darkest frame found.
  const int darkest = static_cast<int>(std::ranges::min_element(brightness) - brightness);
  for (int frame = 0; frame < kPeriod; ++frame) {
    const double pulse = std::abs(std::sin((frame - darkest) * std::numbers::pi / kPeriod));
    EXPECT_NEAR(brightness[frame], 255 * pulse, 3) << frame;
  }
}

TEST_F(DisplayCues, CallMovesAndHidesForOneFrame) {
  const auto isAnything = [](int red, int green, int blue) { return red + green + blue > 60; };
  const auto right = [=](const Picture& picture) { return picture.Count(820, 400, 1280, 600, isAnything); };
  const auto middle = [=](const Picture& picture) { return picture.Count(440, 600, 820, 700, isAnything); };
  ASSERT_TRUE(ReachTitleScreen());
  while (!middle(LookAtCues())) continue;
  // From about (640, 620) the call goes to (1040, 470), out of the middle area and into the right
  // one.
  DisplayCueSetOffset({400, -150});
  const Picture moved = LookAtCues();
  EXPECT_EQ(middle(moved), 0);
  EXPECT_GT(right(moved), 100);
  DisplayCueSetFlags(kHideCall);
  EXPECT_EQ(LookAtCues().Count(0, 0, kScreenWidth, kScreenHeight, isAnything), 0);
  // Neither request was repeated, so the call is back in its place.
  EXPECT_GT(middle(LookAtCues()), 100);
}

TEST_F(DisplayCues, ContinueShowsTheCredits) {
  const auto call = [](const Picture& picture) {
    return picture.Count(400, 605, 880, 645, [](int red, int, int) { return red > 60; });
  };
  ASSERT_TRUE(ReachStep(kStepPlay));
  LoseLastAircraft();
  const Picture some = LookAtCues();
  EXPECT_GT(some.Count(400, 650, 880, 690, IsBright), 500);
  EXPECT_EQ(call(some), 0);

  while (CreditTake(CreditUse::Continue)) continue;
  const Picture none = LookAtCues();
  EXPECT_TRUE(none.Cut(400, 650, 880, 690) != some.Cut(400, 650, 880, 690)) << "the number";
  // Ten frames are 40 degrees of the pulse, so the two looks can't both fall into its dark part.
  RunFrames(10);
  EXPECT_GT(std::max(call(none), call(LookAtCues())), 100);
}

}  // namespace
}  // namespace title
