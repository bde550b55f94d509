/*
 * Drives virtual controllers through the pad functions and compares what the game and its menus
 * would see. The fixture puts one controller on pad 0, and a test that needs a second player adds
 * another. Input counts only after Poll, which handles the events and then lets PadPoll read the
 * controllers, so each change is followed by a Poll before anything is expected. Enabled pads and
 * swapped buttons are global, so tests that change them put them back.
 */
#include "title/engine/input/pad.h"

#include <gtest/gtest.h>

#include "title/engine/core/sys_state.h"
#include "title/engine/input/active_controller.h"
#include "title/engine/input/pad_test_util.h"

namespace title {
namespace {

class Pads : public PadTest {};

// Holds one position of sticks, trigger and button while only the settings change, so that each
// difference between the frames comes from the layout or the flips.
TEST_F(Pads, SteerWithTheSticksOfTheirLayout) {
  struct Case {
    PadControl control;
    bool flips;
    PadFrame wanted;
  };
  constexpr float kHalf = 0.5f, kQuarter = 0.25f;
  constexpr int16_t kFar = 17'677,
                    kNear = 8'838;  // what a half and a quarter take, since sticks rest around the middle
  controller_.Move(SDL_CONTROLLER_AXIS_LEFTX, kFar);
  controller_.Move(SDL_CONTROLLER_AXIS_LEFTY, -kNear);  // up
  controller_.Move(SDL_CONTROLLER_AXIS_RIGHTX, -kNear);
  controller_.Move(SDL_CONTROLLER_AXIS_RIGHTY, kFar);
  controller_.Move(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 32767);
  controller_.Press(SDL_CONTROLLER_BUTTON_A, true);
  // The left stick is at (1/2, -1/4) and the right one at (-1/4, 1/2). With kLeftStickIsThrottle
  // the right stick therefore steers, and the throttle is the left one's y, -1/4. Where the
  // trigger sets the speed, pulling the right one gives -1, the fastest.
  for (const auto& [control, flips, wanted] : {
           Case{kTriggersAreThrottle, false, {kPadButtonGun, kHalf, -kQuarter, -1}},
           Case{kTriggersAreThrottle, true, {kPadButtonGun, -kHalf, kQuarter, -1}},
           Case{kRightStickIsThrottle, false, {kPadButtonGun, kHalf, -kQuarter, kHalf}},
           Case{kLeftStickIsThrottle, false, {kPadButtonGun, -kQuarter, kHalf, -kQuarter}},
           Case{kPadIsFlightStick, false, {kPadButtonGun, kHalf, -kQuarter, -1}},
       }) {
    Configure({.layout = control, .flipsY = flips, .flipsX = flips});
    Poll();
    const PadFrame frame = PadSlotCopyOutput(0);
    EXPECT_EQ(frame.buttons, wanted.buttons) << control;
    EXPECT_NEAR(frame.x, wanted.x, 1e-3f) << control;
    EXPECT_NEAR(frame.y, wanted.y, 1e-3f) << control;
    EXPECT_NEAR(frame.throttle, wanted.throttle, 1e-3f) << control;
  }
  EXPECT_EQ(PadSlotCopyOutput(1).buttons, 0u);
  // There are only pads 0 and 1, so this asks for one that doesn't exist and must get an empty
  // frame.
  EXPECT_EQ(PadSlotCopyOutput(2).buttons, 0u);
}

TEST_F(Pads, BrakeWithTheLeftTrigger) {
  constexpr int16_t kFree = -32768, kPulled = 32767;
  const struct {
    int16_t left, right;
    // When both triggers are pulled the brake wins, which gives 1 and not a sum of 0.
    float throttle;
  } cases[] = {{kFree, kFree, 0}, {kPulled, kFree, 1}, {kFree, kPulled, -1}, {kPulled, kPulled, 1}};
  Configure({.layout = kTriggersAreThrottle});
  for (const auto& [left, right, throttle] : cases) {
    controller_.Move(SDL_CONTROLLER_AXIS_TRIGGERLEFT, left);
    controller_.Move(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, right);
    Poll();
    EXPECT_NEAR(PadSlotCopyOutput(0).throttle, throttle, 1e-3f) << left << ", " << right;
  }
}

TEST_F(Pads, ListenToTheOneWhoPlays) {
  console::VirtualController other;
  // Releases the button and polls first, because it may still be held from an earlier call, and
  // only a new press counts as pressed.
  const auto press = [&](SDL_GameControllerButton button) {
    other.Press(button, false);
    Poll();
    other.Press(button, true);
    Poll();
  };
  press(SDL_CONTROLLER_BUTTON_START);
  EXPECT_EQ(PadFindStartController(), 1) << "anybody may begin";
  press(SDL_CONTROLLER_BUTTON_A);
  // START is still held here, but the fixture's layout has entries for A and B only, so the gun is
  // all that is seen.
  EXPECT_EQ(PadSlotCopyOutput(1).buttons, kPadButtonGun);

  // From here on controller 0 is the active one and belongs to pad 0. Presses on the other
  // controller must no longer reach START or pad 1.
  PadSetActiveIfNone(0);
  PadAssignActiveController(0);
  press(SDL_CONTROLLER_BUTTON_START);
  EXPECT_EQ(PadFindStartController(), -1) << "nobody else stops his game";
  press(SDL_CONTROLLER_BUTTON_A);
  EXPECT_EQ(PadSlotCopyOutput(1).buttons, 0u);
  controller_.Press(SDL_CONTROLLER_BUTTON_START, true);
  Poll();
  EXPECT_EQ(PadFindStartController(), 0);
  PadSetActiveIfNone(-1);
}

TEST_F(Pads, VibrateAsLongAndAsStronglyAsAsked) {
  // Polls four frames and notes the left motor's strength after each, so a vibration of three
  // frames shows as three values and a 0.
  const auto strengths = [this] {
    std::vector<int> seen;
    for (int frame = 0; frame < 4; ++frame) {
      Poll();
      seen.push_back(controller_.motors.leftMotor);
    }
    return seen;
  };
  // Half of 65,535 is 32,767.5, and the fraction is dropped.
  constexpr int kHalf = 32767;
  PadSlotVibrate(0, 0.5f, 3, 1);
  EXPECT_EQ(strengths(), (std::vector{0, 0, 0, 0})) << "the player hasn't allowed it";
  PadSlotVibrate(0, 0.5f, 3, 1, true);
  EXPECT_EQ(strengths(), (std::vector{kHalf, kHalf, kHalf, 0}));

  Configure({.hasVibration = 1});
  PadSlotVibrate(0, 1, 2, 1);
  EXPECT_EQ(strengths(), (std::vector{0xFFFF, 0xFFFF, 0, 0}));
  // Stopped before the first of its nine frames, so the motor never starts.
  PadSlotVibrate(0, 1, 9, 1);
  PadSlotStopVibration(0);
  EXPECT_EQ(strengths(), (std::vector{0, 0, 0, 0}));
}

TEST_F(Pads, MoveTheCursorsOfMenus) {
  struct Case {
    SDL_GameControllerButton button;
    bool wraps;
    int32_t from, to;
  };
  constexpr auto kUp = SDL_CONTROLLER_BUTTON_DPAD_UP, kDown = SDL_CONTROLLER_BUTTON_DPAD_DOWN;
  // `last` is 2 in each case: up from 0 wraps to 2 and down from 2 wraps to 0, while without
  // wrapping both ends hold.
  for (const auto& [button, wraps, from, to] :
       {Case{kUp, false, 1, 0}, Case{kUp, false, 0, 0}, Case{kUp, true, 0, 2}, Case{kDown, false, 1, 2},
        Case{kDown, false, 2, 2}, Case{kDown, true, 2, 0}}) {
    controller_.Press(button, true);
    Poll();
    int32_t cursor = from;
    EXPECT_EQ(PadCursorStep(cursor, 2, wraps), from != to);
    EXPECT_EQ(cursor, to);
    Poll();
    // Wrapping makes every step change the cursor, so false can only mean that no press was seen.
    // The button is still held from the Poll before.
    EXPECT_FALSE(PadCursorStep(cursor, 2, true)) << "until it repeats";
    // Leaves only pad 1 on. The button is then pressed anew on pad 0, so a mere lack of a new
    // press can't explain the result.
    PadSetEnabled(1);
    controller_.Press(button, false);
    Poll();
    controller_.Press(button, true);
    Poll();
    EXPECT_FALSE(PadCursorStep(cursor, 2, true)) << "nobody listens to this pad";
    PadSetEnabled(2);
    controller_.Press(button, false);
    Poll();
  }
}

TEST_F(Pads, MoveCursorsToTheSidesAndConfirmWithTheConsolesButton) {
  // The release is handled only by the next Poll, so until then the press can still be found.
  const auto press = [this](SDL_GameControllerButton button) {
    controller_.Press(button, true);
    Poll();
    controller_.Press(button, false);
  };
  int32_t cursor = 1;
  press(SDL_CONTROLLER_BUTTON_DPAD_RIGHT);
  EXPECT_TRUE(PadCursorStepHorizontal(cursor, 2, false));
  EXPECT_EQ(cursor, 2);
  press(SDL_CONTROLLER_BUTTON_DPAD_LEFT);
  EXPECT_TRUE(PadCursorStepHorizontal(cursor, 2, false));
  EXPECT_EQ(cursor, 1);

  // Swapped, A cancels and B decides. Both functions are asked after each press, so a button that
  // did both would fail.
  for (const bool areSwapped : {false, true}) {
    sysState.hasSwappedButtons = areSwapped;
    press(SDL_CONTROLLER_BUTTON_A);
    EXPECT_EQ(PadFindDecide() >= 0, !areSwapped);
    EXPECT_EQ(PadFindCancel() >= 0, areSwapped);
    press(SDL_CONTROLLER_BUTTON_B);
    EXPECT_EQ(PadFindDecide() >= 0, areSwapped);
    EXPECT_EQ(PadFindCancel() >= 0, !areSwapped);
  }
  sysState.hasSwappedButtons = false;
}

}  // namespace
}  // namespace title
