/*
 * Drives the sample title with keys and controllers and checks what the menu makes of them. Tests
 * on the ModeScreen fixture begin with the menu already open. Those on Start begin earlier,
 * because they follow the steps by which START or an invitation lets a player in.
 */
#include "title/game/menus/mode_screen.h"

#include "runtime/console/controller_test_util.h"
#include "title/engine/console/invites.h"
#include "title/engine/input/active_controller.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/saves/profile.h"
#include "title/game/session/game_kind.h"

namespace title {
namespace {

constexpr SDL_Scancode kUp = SDL_SCANCODE_UP, kDown = SDL_SCANCODE_DOWN, kLeft = SDL_SCANCODE_LEFT,
                       kRight = SDL_SCANCODE_RIGHT;

class ModeScreen : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachTitleScreen());
    Choose({kStart});
    ASSERT_TRUE(ModeScreenIsOpen());
  }
  /// Waits for what the last key leads to.
  void Choose(std::initializer_list<SDL_Scancode> keys) {
    // The keys go in one after another with a single wait at the end, so a list should lead to one
    // new screen at most.
    for (const SDL_Scancode key : keys) Press(key);
    RunFrames(90);
  }
};

using Start = SampleTitle;

TEST_F(ModeScreen, StartsAGame) {
  EXPECT_EQ(ModeScreenGetKind(), kNoGame);
  Choose({kConfirm});
  EXPECT_TRUE(RunUntil([] { return FlowGetMode() == kFlowPlay; }));
  EXPECT_FALSE(ModeScreenIsOpen());
  EXPECT_TRUE(ModeIs7Kind0());
}

TEST_F(Start, LetsThePlayerInBeforeItOpensTheMenu) {
  // Two presses of START are needed: the first lets the player in and leads to the title, the
  // second opens the menu.
  ASSERT_TRUE(RunUntil([] { return FlowGetMode() == kFlowPressStart; }));
  Press(kStart);
  ASSERT_TRUE(RunUntil([] { return FlowGetMode() == kFlowTitle; }));
  EXPECT_FALSE(ModeScreenIsOpen());
  Press(kStart);
  EXPECT_TRUE(RunUntil(ModeScreenIsOpen));
}

TEST_F(Start, LetsInWhoeverPressesIt) {
  console::InputSystem system;
  // Connected first and never pressed, so the controller that is played gets index 1, and the test
  // can tell it from a default of 0.
  const console::VirtualController idle;
  console::VirtualController played;
  console::HandleEvents(system);
  ASSERT_TRUE(RunUntil([] { return FlowGetMode() == kFlowPressStart; }));
  played.Press(SDL_CONTROLLER_BUTTON_START, true);
  console::HandleEvents(system);
  ASSERT_TRUE(RunUntil([] { return FlowGetMode() == kFlowTitle; }));
  EXPECT_EQ(PadGetActiveIndex(), 1);
  EXPECT_TRUE(ProfileIsSignedIn(1));
}

TEST_F(Start, LetsInWhoHasAcceptedAnInvitation) {
  ASSERT_TRUE(RunUntil([] { return FlowGetMode() == kFlowPressStart; }));
  // Shows that the screen doesn't go on by itself, so that leaving it below is due to the
  // invitation.
  RunFrames(60);
  EXPECT_EQ(FlowGetMode(), kFlowPressStart);
  InviteQueuePush(0);
  EXPECT_TRUE(RunUntil([] { return FlowGetMode() != kFlowPressStart; }));
}

TEST_F(ModeScreen, ClosesWithoutAChoice) {
  Choose({kBack});
  EXPECT_FALSE(ModeScreenIsOpen());
  RunFrames(60);
  EXPECT_NE(FlowGetMode(), kFlowPlay);
}

TEST_F(ModeScreen, AsksBeforeTheTitleEnds) {
  // Up does nothing on the first row, and seven downs reach Quit because the blank row is passed
  // over. The next confirm answers No, the one after asks again, and up then moves to Yes.
  Choose({kUp, kDown, kDown, kDown, kDown, kDown, kDown, kDown, kConfirm});
  Choose({kConfirm});
  EXPECT_FALSE(GameRecordIsQuitRequested());
  Choose({kConfirm});
  Press(kUp);
  Press(kConfirm);
  while (Tick()) continue;
  EXPECT_TRUE(GameRecordIsQuitRequested());
}

TEST_F(ModeScreen, LeadsToTheSettings) {
  const SoundChoices sound = ProfileGetSoundSettings();
  Choose({kDown, kDown, kDown, kDown, kDown, kDown, kConfirm});
  Choose({kDown, kDown, kConfirm});
  Choose({kLeft, kLeft, kDown, kRight});
  EXPECT_EQ(ProfileGetSoundSettings().music, sound.music - 2) << "at once";
  EXPECT_EQ(ProfileGetSoundSettings().effects, sound.effects + 1);
  Choose({kUp, kUp, kDown, kDown, kDown, kDown, kDown, kDown, kDown, kDown, kDown, kRight, kRight, kRight, kConfirm});
  EXPECT_EQ(ProfileGetPlayLevelWord(), 4u) << "and no more";
}

}  // namespace
}  // namespace title
