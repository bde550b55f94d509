/*
 * Drives the polling of controllers through a virtual keyboard and a virtual controller and checks
 * edges, repeats, suspension and rumble. The controllers array is global, so each keyboard test
 * starts with a poll that takes in the state of the fresh keyboard.
 */
#include "title/engine/input/controllers.h"

#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "runtime/console/controller_test_util.h"
#include "runtime/console/keyboard_test_util.h"
#include "title/engine/console/signin_monitor.h"

namespace title {
namespace {

/// The keyboard is the first controller: the arrows are its pad and its left stick, Z is A.
class Keyboard : public testing::Test {
 protected:
  Keyboard() { PadPollControllers(); }  // nothing is held

  void Key(SDL_Scancode key, bool down) { keyboard_.Press(key, down); }

  static constexpr uint32_t kLeft = kButtonPadLeft | kButtonLeftStickLeft;
  const ControllerState& pad = controllers[0];

 private:
  console::VirtualKeyboard keyboard_;
};

TEST_F(Keyboard, RepeatsDirectionsWhileTheyAreHeld) {
  Key(SDL_SCANCODE_LEFT, true);
  Key(SDL_SCANCODE_Z, true);
  std::vector<int> repeats;
  for (int frame = 0; frame < 32; ++frame) {
    PadPollControllers();
    EXPECT_EQ(pad.held, kLeft | kButtonA);
    EXPECT_EQ(pad.pressed, frame == 0 ? pad.held : 0);
    if (pad.repeat == kLeft) repeats.push_back(frame);
  }
  // The counter has to pass 24 and then be a multiple of 3 beyond it, so the first repeat is at
  // 27; 33 would be the next, after the loop. A is held too but doesn't repeat.
  EXPECT_EQ(repeats, (std::vector{0, 27, 30}));
  Key(SDL_SCANCODE_LEFT, false);
  PadPollControllers();
  EXPECT_EQ(pad.released, kLeft);
  EXPECT_EQ(pad.held, kButtonA);
}

TEST_F(Keyboard, BelongsToTheConsoleWhileItsInterfaceIsShown) {
  Key(SDL_SCANCODE_Z, true);
  PadPollControllers();
  signinState.systemUiActive = true;
  PadPollControllers();
  EXPECT_EQ(pad.released, kButtonA);
  EXPECT_EQ(pad.held, 0u);
  // Z has been down all the time, yet it has to count as a new press once the input is back.
  signinState.systemUiActive = false;
  PadPollControllers();
  EXPECT_EQ(pad.pressed, kButtonA);
}

TEST(Controllers, VibrateForTheMostImportantRequest) {
  struct Case {
    float strength;
    int32_t priority;
    float result;
  };
  // The cases build on each other: 0.1 at priority 1 can't replace 0.7 at priority 3, while later
  // requests at 3 can, with strengths brought into 0 to 1 and NaN taken as 0.
  for (const auto& [strength, priority, result] :
       {Case{0.5f, 1, 0.5f}, Case{0.7f, 3, 0.7f}, Case{0.1f, 1, 0.7f}, Case{2, 3, 1}, Case{-1, 3, 0},
        Case{0.4f, 3, 0.4f}, Case{NAN, 3, 0}}) {
    PadVibrationSet(2, strength, 10, priority);
    EXPECT_EQ(controllers[2].rumbleStrength, result) << strength;
  }
  PadVibrationSet(4, 1, 10, 9);
  PadVibrationSet(-1, 1, 10, 9);
}

TEST(Controllers, VibrateAlsoWhenTheyWereSwitchedOnLate) {
  rex::cvar::SetFlagByName("mnk_mode", "true");  // the keyboard has kept their port connected
  console::InputSystem system;
  PadPollControllers();
  const console::VirtualController controller;
  console::HandleEvents(system);
  PadVibrationSet(0, 1, 2, 1);
  PadPollControllers();
  EXPECT_EQ(controller.motors.leftMotor, 65'535);
}

}  // namespace
}  // namespace title
