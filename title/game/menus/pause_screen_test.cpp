/*
 * Plays the sample title with key presses and checks the pause from outside: by whether it is
 * active, by the sound, by pictures and by the step of the game. SetUp brings each test into a
 * running stage, and Pause opens the menu. The frames run in between give panels and countdowns
 * time to finish.
 */
#include "title/game/menus/pause_screen.h"

#include "title/engine/core/pause.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/saves/profile.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

constexpr SDL_Scancode kUp = SDL_SCANCODE_UP, kDown = SDL_SCANCODE_DOWN;

class PauseScreen : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
    ASSERT_TRUE(RunUntil(StageRecInPlay));
  }
  void Pause() {
    Press(kStart);
    ASSERT_TRUE(PauseIsActive());
    RunFrames(30);  // the menu opens
  }
  /// The texts have their places from the second picture on.
  Picture LookAtMenu() {
    Look();
    return Look();
  }
};

TEST_F(PauseScreen, HoldsTheGameUntilThePlayerGoesOn) {
  for (const SDL_Scancode goesOn : {kStart, kConfirm}) {
    Pause();
    Press(goesOn);
    EXPECT_TRUE(PauseIsActive()) << "the player has a moment to get ready";
    RunFrames(30);
    EXPECT_FALSE(PauseIsActive());
  }
}

TEST_F(PauseScreen, SilencesAllButItsMenu) {
  // With music and speech at 0, what is heard comes from the effects.
  ProfileSetSoundSettings({.effects = 20, .music = 0, .speech = 0});
  const auto hear = [this] {
    const std::vector<float> sound = Listen(6)[0];
    return *std::ranges::max_element(sound);
  };
  RunFrames(10);
  EXPECT_GT(hear(), 0.01f);
  Pause();
  RunFrames(60);
  EXPECT_LT(hear(), 1e-4f);
  // Moving the cursor makes the one sound that is played in spite of the pause.
  Hold(kDown);
  EXPECT_GT(hear(), 0.01f);
  Hold(kDown, false);
  Press(kStart);
  RunFrames(60);
  EXPECT_GT(hear(), 0.01f) << "the game is heard again";
}

TEST_F(PauseScreen, MarksARow) {
  Pause();
  const Picture first = LookAtMenu();
  // There are at most six rows, so five steps reach the last.
  for (int i = 0; i < 5; ++i) Press(kDown);
  const Picture last = LookAtMenu();
  // The exposure still follows the scene behind the menu, so pixels may differ a little.
  const auto isSame = [&](int top, int bottom) {
    const auto isNear = [](uint32_t a, uint32_t b) {
      constexpr int kTolerance = 24;
      // Compares the three lower bytes one by one and leaves the top one out.
      for (int shift = 0; shift < 24; shift += 8) {
        if (std::abs(int(a >> shift & 255) - int(b >> shift & 255)) > kTolerance) return false;
      }
      return true;
    };
    return std::ranges::equal(first.Cut(400, top, 880, bottom), last.Cut(400, top, 880, bottom), isNear);
  };
  // The mark has left the first row and arrived at the last; the rows between look the same.
  EXPECT_FALSE(isSame(250, 290));
  EXPECT_TRUE(isSame(320, 420));
  EXPECT_FALSE(isSame(440, 480));
}

TEST_F(PauseScreen, AsksBeforeTheGameIsLeft) {
  Pause();
  for (int i = 0; i < 5; ++i) Press(kDown);
  Press(kConfirm);
  RunFrames(60);
  Press(kConfirm);  // "No"
  RunFrames(60);
  EXPECT_TRUE(PauseIsActive());
  EXPECT_EQ(GameStateGetStep(), kStepPlay);

  Press(kConfirm);  // the menu is still at the same row
  RunFrames(60);
  // The question starts at "No", so one step up gives "Yes".
  Press(kUp);
  Press(kConfirm);
  EXPECT_TRUE(RunUntil([] { return FlowGetMode() != kFlowPlay; }));
  EXPECT_FALSE(PauseIsActive());
}

}  // namespace
}  // namespace title
