/*
 * Loses the last aircraft in a running game and judges the screen by counting bright pixels, then
 * moves the cursor both ways and confirms to get back to play.
 */
#include "title/game/menus/continue_screen.h"

#include "title/game/flow/sample_title_test_util.h"

namespace title {
namespace {

using ContinueScreen = SampleTitle;

TEST_F(ContinueScreen, AsksWhileASecondsHandRuns) {
  ASSERT_TRUE(ReachStep(kStepPlay));
  LoseLastAircraft();
  const auto countdown = [](const Picture& picture) { return picture.Cut(600, 525, 680, 605); };
  const auto yes = [](const Picture& picture) { return picture.Count(380, 400, 580, 480, IsBright); };
  const auto no = [](const Picture& picture) { return picture.Count(700, 400, 900, 480, IsBright); };
  const Picture first = Look();
  EXPECT_GT(first.Count(600, 525, 680, 605, IsBright), 800) << "the countdown";
  EXPECT_GT(first.Count(500, 645, 780, 690, IsBright), 800) << "the credits";
  // The chosen answer must have over five times the bright pixels of the other: 1000 against 199
  // passes, against 200 it fails.
  EXPECT_GT(yes(first), 5 * no(first));

  Press(SDL_SCANCODE_RIGHT);
  RunFrames(60);
  const Picture second = Look();
  EXPECT_TRUE(countdown(first) != countdown(second));
  EXPECT_GT(no(second), 5 * yes(second));

  Press(SDL_SCANCODE_LEFT);
  EXPECT_TRUE(PressUntil({kConfirm}, [] { return GameStateGetStep() == kStepPlay; }));
}

}  // namespace
}  // namespace title
