/*
 * Drives the input system end to end: keys go in through HandleEvent, controllers through the
 * virtual ones, and what the title would see comes out of XamInputGetState. Since each look at a
 * port can move the keyboard's sticks or use up a short key press, the number and order of Poll
 * calls are part of what a test checks. Settings are global to the process, so the fixture puts
 * back those that the tests change.
 */
#include "runtime/console/input.h"

#include <SDL.h>
#include <gmock/gmock.h>

#include <vector>

#include "runtime/app/cvar.h"
#include "runtime/console/controller_test_util.h"

namespace console {
namespace {

// googletest makes a new fixture for each test, so none inherits held keys, ports or a callback
// from the one before.
class ConsoleInput : public testing::Test {
 protected:
  // This body runs before system_ is destroyed, and also after a failed test, so a changed key
  // binding doesn't leak into the next one.
  ~ConsoleInput() override {
    for (const auto& [name, text] : settings_) rex::cvar::SetFlagByName(name, text);
  }
  // Runs once after the last test, when each fixture's InputSystem is already gone.
  static void TearDownTestSuite() { SDL_Quit(); }

  // Calls HandleEvents before it looks, which Error doesn't; a test that removes a controller
  // therefore needs Poll or HandleEvents before Error can report it.
  InputState Poll(uint32_t port = 0) {
    HandleEvents(system_);
    InputState state;
    EXPECT_EQ(XamInputGetState(port, &state), kSuccess) << "port " << port;
    return state;
  }
  /// The keyboard's sticks take a moment.
  InputGamepad PollUntilAtRest() {
    // A full way out takes fewer than 15 looks, as AKeyMovesTheStickSoftly checks, so 30 are
    // enough for any change of keys.
    for (int i = 0; i < 30; ++i) Poll();
    return Poll().gamepad;
  }
  uint32_t Error(uint32_t port) {
    InputState state;
    return XamInputGetState(port, &state);
  }
  // Goes straight to system_ and not through SDL's queue. The scancode decides the button; the
  // character matters only to InputGetKeys.
  void Key(SDL_Scancode key, bool down, char character = 0) {
    SDL_Event event{.type = down ? SDL_KEYDOWN : SDL_KEYUP};
    event.key.keysym.scancode = key;
    event.key.keysym.sym = character;
    system_.HandleEvent(event);
  }

  InputSystem system_;

 private:
  static std::pair<std::string, std::string> Setting(const char* name) {
    // The name must be that of an existing setting, as the result is dereferenced unchecked.
    return {name, *rex::cvar::GetFlagByName(name)};
  }
  // Read while the fixture is built, before the test's body changes anything. A test that sets
  // another setting must add it here, or the change stays for the tests that follow.
  const std::pair<std::string, std::string> settings_[3]{Setting("mnk_mode"), Setting("keybind_guide"),
                                                         Setting("keybind_a")};
};

TEST_F(ConsoleInput, ControllerReadsAsTheConsoles) {
  VirtualController controller;
  const InputState idle = Poll();
  EXPECT_EQ(idle.gamepad, InputGamepad{});
  // The packet number is never 0 here, and changes only when the gamepad does: the second idle
  // look gives the same number, the busy one another.
  EXPECT_NE(idle.packetNumber, 0u);
  EXPECT_EQ(Poll().packetNumber, idle.packetNumber);

  controller.Press(SDL_CONTROLLER_BUTTON_A, true);
  controller.Press(SDL_CONTROLLER_BUTTON_DPAD_LEFT, true);
  controller.Move(SDL_CONTROLLER_AXIS_LEFTX, 32767);
  // SDL counts down as positive and the console up, so -32768 becomes 32767, clamped as 32768
  // wouldn't fit, and 32767 becomes -32767.
  controller.Move(SDL_CONTROLLER_AXIS_LEFTY, -32768);
  controller.Move(SDL_CONTROLLER_AXIS_RIGHTY, 32767);
  controller.Move(SDL_CONTROLLER_AXIS_TRIGGERLEFT, 1);  // half way between -32768 and 32767
  controller.Move(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 32767);
  const InputState busy = Poll();
  EXPECT_NE(busy.packetNumber, idle.packetNumber);
  EXPECT_EQ(busy.gamepad, (InputGamepad{.buttons = kButtonA | kButtonDpadLeft,
                                        .leftTrigger = 128,
                                        .rightTrigger = 255,
                                        .leftX = 32767,
                                        .leftY = 32767,
                                        .rightY = -32767}));

  // A menu over the title takes the input away; the controller stays.
  system_.SetActiveCallback([] { return false; });
  EXPECT_EQ(Poll().gamepad, InputGamepad{});
  // Vibration still reaches the controller while the title gets no input, and the port stays
  // connected.
  EXPECT_EQ(XamInputSetState(0, {100, 200}), kSuccess);
  EXPECT_EQ(controller.motors.leftMotor, 100);
  EXPECT_EQ(controller.motors.rightMotor, 200);
}

TEST_F(ConsoleInput, AStickRestsBesideItsMiddle) {
  VirtualController controller;
  const auto read = [&](int16_t right, int16_t down) {
    controller.Move(SDL_CONTROLLER_AXIS_LEFTX, right);
    controller.Move(SDL_CONTROLLER_AXIS_LEFTY, down);
    return Poll().gamepad;
  };
  // Both axes count together: the distance is sqrt(2600² + 1900²) = 3220, just inside a dead zone
  // of a tenth of 32767, about 3277.
  EXPECT_EQ(read(2600, -1900), InputGamepad{}) << "8 % off";
  // What lies beyond the dead zone is stretched over the full range: (3600 - 3277) * 32767 /
  // (32767 - 3277) = 359.
  EXPECT_NEAR(read(3600, 0).leftX, 359, 2) << "it rises from zero";
  EXPECT_NEAR(read(-16384, 16384).leftX, read(-16384, 16384).leftY, 2) << "its direction stays";
  EXPECT_EQ(read(-32768, 0).leftX, -32767);
}

TEST_F(ConsoleInput, WhoseControllerFailsNotices) {
  rex::cvar::SetFlagByName("mnk_mode", "true");
  {
    VirtualController controller;
    Poll();
  }
  HandleEvents(system_);
  // The loss is reported for one look, though the keyboard could answer at once, so that the title
  // can notice it; the next look succeeds.
  EXPECT_EQ(Error(0), kErrorDeviceNotConnected);
  EXPECT_EQ(Error(0), kSuccess) << "the keyboard goes on";
}

TEST_F(ConsoleInput, ControllersComeAndGo) {
  EXPECT_EQ(Error(0), kErrorDeviceNotConnected);
  std::vector<std::unique_ptr<VirtualController>> controllers;
  for (uint32_t i = 0; i < 5; ++i) controllers.push_back(std::make_unique<VirtualController>());
  controllers[2]->Press(SDL_CONTROLLER_BUTTON_Y, true);
  EXPECT_EQ(Poll(2).gamepad.buttons, kButtonY);
  EXPECT_EQ(Poll(3).gamepad.buttons, 0);
  // There are four ports, so the fifth controller gets none.
  EXPECT_EQ(Error(4), kErrorDeviceNotConnected);

  controllers[1].reset();
  Poll(2);
  // The others keep their ports, and the fifth controller doesn't move up into the free one.
  EXPECT_EQ(Error(1), kErrorDeviceNotConnected);
  EXPECT_EQ(XamInputSetState(1, {}), kErrorDeviceNotConnected);
  EXPECT_EQ(Poll(2).gamepad.buttons, kButtonY);

  VirtualController still(false);
  still.Press(SDL_CONTROLLER_BUTTON_B, true);
  // A newly connected controller takes the free port 1.
  EXPECT_EQ(Poll(1).gamepad.buttons, kButtonB);
  InputCapabilities capabilities;
  EXPECT_EQ(XamInputGetCapabilities(1, &capabilities), kSuccess);
  EXPECT_EQ(capabilities.subtype, kSubtypeGamepad);
  EXPECT_EQ(capabilities.vibration.leftMotor, 0);
  EXPECT_EQ(XamInputGetCapabilities(2, &capabilities), kSuccess);
  EXPECT_GT(capabilities.vibration.leftMotor, 0);
}

TEST_F(ConsoleInput, WhoseControllerComesBackPlaysOn) {
  std::unique_ptr<VirtualController> first(new VirtualController), second(new VirtualController);
  Poll(1);
  for (auto* const controller : {&first, &second}) {
    // Events are handled after each removal, so that the system sees the first controller go
    // before the second.
    controller->reset();
    HandleEvents(system_);
  }
  VirtualController again;
  again.Press(SDL_CONTROLLER_BUTTON_A, true);
  // Ports 0 and 1 are both free, and the one lost last is filled first.
  EXPECT_EQ(Poll(1).gamepad.buttons, kButtonA);
}

TEST_F(ConsoleInput, KeyboardIsControllerOne) {
  Key(SDL_SCANCODE_Z, true);
  EXPECT_EQ(Error(0), kErrorDeviceNotConnected);
  rex::cvar::SetFlagByName("mnk_mode", "true");
  // Z has been held since before the setting was turned on, and counts all the same.
  EXPECT_EQ(Poll().gamepad, (InputGamepad{.buttons = kButtonA}));
  Key(SDL_SCANCODE_Z, false);

  Key(SDL_SCANCODE_UP, true);
  Key(SDL_SCANCODE_S, true);
  EXPECT_EQ(PollUntilAtRest(), (InputGamepad{.buttons = kButtonDpadUp, .rightTrigger = 255, .leftY = 32767}));
  Key(SDL_SCANCODE_DOWN, true);
  // Opposite keys cancel out on the stick, while both directional buttons stay pressed.
  EXPECT_EQ(PollUntilAtRest().leftY, 0);

  rex::cvar::SetFlagByName("keybind_guide", "Shift");
  rex::cvar::SetFlagByName("keybind_a", "");
  Key(SDL_SCANCODE_LSHIFT, true);
  Key(SDL_SCANCODE_Z, true);
  Key(SDL_SCANCODE_UNKNOWN, true);  // a key that SDL has no name for presses no button without a key
  EXPECT_EQ(Poll().gamepad.buttons, kButtonDpadUp | kButtonDpadDown | kButtonGuide);

  // Beside a controller, whoever pushes harder holds.
  VirtualController controller;
  controller.Press(SDL_CONTROLLER_BUTTON_B, true);
  controller.Move(SDL_CONTROLLER_AXIS_LEFTY, 16383);
  EXPECT_EQ(Poll().gamepad.buttons, kButtonDpadUp | kButtonDpadDown | kButtonGuide | kButtonB);
  // The keys' stick is at 0, so the controller's holds: (16383 - 3277) * 32767 / 29490 = 14562,
  // negative because SDL's positive is down.
  EXPECT_NEAR(Poll().gamepad.leftY, -14562, 1);
  // The controller shares port 0 with the keyboard.
  EXPECT_EQ(Error(1), kErrorDeviceNotConnected);
}

TEST_F(ConsoleInput, AKeyMovesTheStickSoftly) {
  constexpr int kMenuDirection = 18000;
  rex::cvar::SetFlagByName("mnk_mode", "true");
  Key(SDL_SCANCODE_LEFT, true);
  int last = Poll().gamepad.leftX, looks = 1;
  // The first look already passes what a menu takes for a direction; the rest of the way goes in
  // steps below 2000.
  EXPECT_LT(last, -kMenuDirection);
  for (; last > -32767; ++looks) {
    const int next = Poll().gamepad.leftX;
    EXPECT_THAT(last - next, testing::AllOf(testing::Gt(0), testing::Lt(2000)));
    last = next;
  }
  EXPECT_THAT(looks, testing::AllOf(testing::Gt(6), testing::Lt(15)));

  Key(SDL_SCANCODE_LEFT, false);
  // One look after the release the menu's direction has ended, though the stick needs longer to
  // reach 0.
  EXPECT_GT(Poll().gamepad.leftX, -kMenuDirection);
  EXPECT_EQ(PollUntilAtRest().leftX, 0);
}

TEST_F(ConsoleInput, KeysAreKnownByTheirCharacters) {
  // The keyboard is no controller here, so this one lets Poll succeed on port 0.
  VirtualController controller;
  Key(SDL_SCANCODE_P, true, 'p');
  Key(SDL_SCANCODE_P, false, 'p');
  Key(SDL_SCANCODE_LEFTBRACKET, true, '[');
  Poll();
  // P went down and up before the look and is still reported once; the next look drops it and
  // keeps the bracket, which is held.
  EXPECT_EQ(InputGetKeys(), std::bitset<128>().set('p').set('['));
  Poll();
  EXPECT_EQ(InputGetKeys(), std::bitset<128>().set('['));
}

TEST_F(ConsoleInput, AKeyIsSeenOnceHoweverShortItIsPressed) {
  rex::cvar::SetFlagByName("mnk_mode", "true");
  Key(SDL_SCANCODE_RETURN, true);
  Key(SDL_SCANCODE_RETURN, false);
  VirtualController second, third;
  // A look at another port doesn't use up the press, which waits for port 0.
  EXPECT_EQ(Poll(1).gamepad.buttons, 0);
  EXPECT_EQ(Poll().gamepad.buttons, kButtonStart);
  EXPECT_EQ(Poll().gamepad.buttons, 0);
}

TEST_F(ConsoleInput, WhatClosesAMenuIsNotPressedInTheTitle) {
  rex::cvar::SetFlagByName("mnk_mode", "true");
  VirtualController controller;
  bool menu = false;
  system_.SetActiveCallback([&] { return !menu; });
  EXPECT_EQ(Poll().gamepad.buttons, 0);

  // The title doesn't look while the menu is open.
  menu = true;
  Key(SDL_SCANCODE_LEFT, true);
  Key(SDL_SCANCODE_LEFT, false);
  controller.Press(SDL_CONTROLLER_BUTTON_A, true);
  Key(SDL_SCANCODE_RETURN, true);
  menu = false;
  // Return and A are still held, and the short press of Left is dropped too. Each button counts
  // again only after it has been let go.
  EXPECT_EQ(Poll().gamepad, InputGamepad{});
  EXPECT_EQ(Poll().gamepad, InputGamepad{});

  Key(SDL_SCANCODE_RETURN, false);
  controller.Press(SDL_CONTROLLER_BUTTON_A, false);
  EXPECT_EQ(Poll().gamepad, InputGamepad{});
  Key(SDL_SCANCODE_RETURN, true);
  controller.Press(SDL_CONTROLLER_BUTTON_A, true);
  EXPECT_EQ(Poll().gamepad.buttons, kButtonStart | kButtonA);
}

}  // namespace
}  // namespace console
