/*
 * Runs the joining task frame by frame and checks the question whether the player continues, the
 * end of his game and the count of his play time. The Continue fixture puts him straight into the
 * asked state and waits until the countdown runs; each case then presses buttons or lets time
 * pass, and reads the record and the requested game step.
 */
#include <gmock/gmock.h>

#include "title/game/player/player_test_util.h"
#include "title/game/session/credits.h"
#include "title/game/session/partner_session.h"

namespace title {
namespace {

class Continue : public PlayerTest {
 protected:
  Continue() {
    CreditTake(CreditUse::StartGame);
    PlayerCreateBaseTask();
    player_.statusBits = kStatusPlays | kStatusDown;
    player_.continueState = ContinueState::Asked;
    // Outlasts the half second before the count, 30 frames, so buttons are looked at from here on.
    RunFrames(35);
    EXPECT_GT(PlayerGetContinueTimer(), 9 * 60);
  }
  // The second frame sees the button released, so that the next press counts as a new one.
  void Press(SDL_GameControllerButton button) {
    Hold(button);
    RunFrames(1);
    Hold(button, false);
    RunFrames(1);
  }
};

TEST_F(Continue, TheGameGoesOnWhenHeSaysYes) {
  Press(SDL_CONTROLLER_BUTTON_DPAD_RIGHT);
  EXPECT_EQ(PlayerGetContinueCursor(), 1);
  // Start doesn't confirm no, so he is still undecided.
  Press(SDL_CONTROLLER_BUTTON_START);
  EXPECT_EQ(PlayerGetContinueResult(), 0);
  Press(SDL_CONTROLLER_BUTTON_DPAD_LEFT);
  PlayersSetContinueHold(true);
  Press(SDL_CONTROLLER_BUTTON_START);
  RunFrames(10);
  EXPECT_EQ(PlayerGetContinueResult(), 1);
  EXPECT_TRUE(PlayerIsDown());
  PlayersSetContinueHold(false);
  RunFrames(1);
  EXPECT_FALSE(PlayerIsDown());
  EXPECT_GT(player_.stock, 0);
  EXPECT_EQ(gameState.requestedStep, kStepPlay);
  EXPECT_EQ(PlayerGetContinueTimer(), 10 * 60) << "the next time starts full";
}

TEST_F(Continue, TheGameIsOverWhenHeSaysNo) {
  Press(SDL_CONTROLLER_BUTTON_DPAD_RIGHT);
  Press(SDL_CONTROLLER_BUTTON_A);
  EXPECT_EQ(player_.statusBits, kStatusGameOver);
  EXPECT_EQ(gameState.requestedStep, kStepGameOver);
}

TEST_F(Continue, TheGameIsOverWhenTimeOrCreditsRunOut) {
  while (CreditTake(CreditUse::Continue)) {
  }
  Press(SDL_CONTROLLER_BUTTON_A);
  EXPECT_EQ(PlayerGetContinueResult(), 0);
  // About 595 frames were left after the constructor. The press takes 2 and these 540, which
  // leaves some 53, so he is still being asked; the next 70 use them up.
  RunFrames(9 * 60);
  EXPECT_TRUE(PlayerIsDown());
  RunFrames(70);
  EXPECT_EQ(gameState.requestedStep, kStepGameOver);
}

TEST_F(Continue, NobodyIsAskedOnceTheGameHasItsEnding) {
  // The ending is requested only from the continue step, so the case has to start there.
  gameState.step = gameState.requestedStep = kStepContinue;
  GameStateSetFlag30Value();
  Press(SDL_CONTROLLER_BUTTON_START);
  EXPECT_EQ(PlayerGetContinueResult(), 0);
  EXPECT_EQ(gameState.requestedStep, kStepEnding);
}

using PlayStatus = PlayerTest;

TEST_F(PlayStatus, WithoutACreditTheGameIsOverForThePartnerToo) {
  // Clears all the flags first, since the announced bits are compared as a whole below.
  FlowClearTask31Flags(~0u);
  CreditTake(CreditUse::StartGame);
  while (CreditTake(CreditUse::Continue)) {
  }
  PlayerDownStep(player_);
  EXPECT_EQ(player_.statusBits, kStatusGameOver);
  EXPECT_EQ(PartnerGetAnnounced(), kPartnerGameOver);
}

using PlayTime = PlayerTest;

TEST_F(PlayTime, CountsWhileHePlays) {
  PlayerCreateBaseTask();
  RunFrames(600);
  // 600 frames at 60 a second are 10 seconds, give or take what the frame clock rounds.
  EXPECT_NEAR(player_.playTime, 10'000, 50);
  player_.statusBits = kStatusOut;
  RunFrames(600);
  EXPECT_NEAR(player_.playTime, 10'000, 50);
}

}  // namespace
}  // namespace title
