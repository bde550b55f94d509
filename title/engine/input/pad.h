// The two players' pads: each is one of the four controllers, with the layout that its player has chosen.
#pragma once

#include <array>
#include <cstdint>

#include "title/engine/core/guest.h"
#include "title/engine/input/controllers.h"

namespace title {

constexpr int kPadCount = 2;

/// What the buttons of a pad mean.
enum PadButton : uint32_t {
  kPadButtonStart = 0x1,
  kPadButtonLeft = 0x80,
  kPadButtonRight = 0x100,
  kPadButtonGun = 0x200,
  kPadButtonMissile = 0x400,
  kPadButtonSpecial = 0x800,
};

struct PadFrame {
  uint32_t buttons = 0;  ///< PadButton bits
  float x = 0, y = 0;    ///< -1 to 1; y is below 0 while the stick is pushed, unless the player has flipped it
  float throttle = 0;    ///< -1: fastest
};

/// Gives each pad the controller with its number.
void PadClear();
/// Reads the controllers. Once a frame.
void PadPoll();
/// What a pad says in this frame; nothing for a pad that doesn't exist.
PadFrame PadSlotCopyOutput(int pad);

/// Which sticks steer, and which say how fast. Each has its own layout of the buttons.
enum PadControl : int32_t { kTriggersAreThrottle, kRightStickIsThrottle, kLeftStickIsThrottle, kPadIsFlightStick };

constexpr int kPadButtonCount = 10;  ///< that a player can change
/// What they mean in a layout, as PadButton bits.
std::array<uint32_t, kPadButtonCount> PadGetConfigRow(int32_t layout);
/// How a player steers.
struct ControlSettings {
  u32 layout;  ///< of the buttons
  u32 hasVibration = 1;
  u32 flipsY, flipsX;
  u32 sensitivity = 1;           ///< 0: slow, 1: normal, 2: quick
  u32 buttons[kPadButtonCount];  ///< of the game, in the order of the layout's
};
static_assert(sizeof(ControlSettings) == 60);
void PadSlotConfigure(int pad, const ControlSettings& settings);

/// The pad's controller; -1: none.
int PadSlotGetController(int pad);
bool PadSlotIsConnected(int pad);
/// Gives the active controller to pad 0 or 1. Without an active one both pads get theirs.
void PadAssignActiveController(int pad);

/// Makes the pad vibrate for some frames, unless something more important does. `isForced`: also when its player has
/// turned that off.
void PadSlotVibrate(int pad, float strength, int32_t frames, int32_t priority, bool isForced = false);
void PadSlotStopVibration(int pad);

// For menus, which go by the controllers' own buttons.

constexpr uint32_t kPadY = kButtonY;
constexpr uint32_t kPadX = kButtonX;
constexpr uint32_t kPadCancel = kButtonB;
constexpr uint32_t kPadDecide = kButtonA;
constexpr uint32_t kPadStart = kButtonStart;
constexpr uint32_t kPadUp = kButtonPadUp | kButtonLeftStickUp;
constexpr uint32_t kPadDown = kButtonPadDown | kButtonLeftStickDown;
constexpr uint32_t kPadRight = kButtonPadRight | kButtonLeftStickRight;
constexpr uint32_t kPadLeft = kButtonPadLeft | kButtonLeftStickLeft;

/// Which pads menus listen to: 0 or 1, or 2 for both.
void PadSetEnabled(int pads);
bool PadIsEnabled(int pad);

// The first pad on which one of the buttons is held or was pressed; -1: none. In a late frame, tasks see what was
// pressed in the first update pass only.
enum class PadPress { Once, Repeats };
int PadFindButtonHeld(uint32_t buttons);
int PadFindButton(uint32_t buttons, PadPress press = PadPress::Once);
int PadFindDecide();
int PadFindCancel();
/// The controller, 0 to 3, on which START was pressed; only the active one if there is one.
int PadFindStartController();

/// Moves the cursor of a menu, from 0 to `last`. True when it moved.
bool PadCursorStep(int32_t& cursor, int32_t last, bool wraps);
bool PadCursorStepHorizontal(int32_t& cursor, int32_t last, bool wraps);

}  // namespace title
