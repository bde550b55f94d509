// The two players' pads: each is one of the four controllers, with the layout that its player has chosen.
#pragma once

#include <array>

#include "title/guest.h"
#include "title/player/controllers.h"

namespace title {

struct ControlSettings;

constexpr int kPadCount = 2;

void PadClear();
/// Reads the controllers. Once a frame.
void PadPoll();

enum PadAxis { kPadAxisX = 0, kPadAxisY = 1, kPadAxisThrottle = 3 };
/// What a pad says.
struct PadFrame {
  u32 buttons;  ///< of the pad's layout; GameInputConvertFrame makes GameButton bits of them
  s16 integerAxes[8];
  f32 axes[8];  ///< PadAxis; -1 to 1
};
static_assert(sizeof(PadFrame) == 52);
/// False, and nothing is written, when there is no such pad.
bool PadSlotCopyOutput(PadFrame* frame, int pad);

// The controllers' buttons that mean something in menus.
constexpr uint32_t kPadY = kButtonY;
constexpr uint32_t kPadCancel = kButtonB;
constexpr uint32_t kPadDecide = kButtonA;
constexpr uint32_t kPadStart = kButtonStart;
constexpr uint32_t kPadUp = kButtonPadUp | kButtonLeftStickUp;
constexpr uint32_t kPadDown = kButtonPadDown | kButtonLeftStickDown;
constexpr uint32_t kPadRight = kButtonPadRight | kButtonLeftStickRight;
constexpr uint32_t kPadLeft = kButtonPadLeft | kButtonLeftStickLeft;

/// Which pads the questions below are about: 0 or 1, or 2 for both.
void PadSetEnabled(int pads);
bool PadIsEnabled(int pad);

// The first pad on which one of the buttons is held or was pressed; -1: none. What is pressed counts once, however many
// update passes a frame has.
enum class PadPress { Once, Repeated };
int PadFindButtonHeld(uint32_t buttons);
int PadFindButton(uint32_t buttons, PadPress press = PadPress::Once);
int PadFindDecide();
int PadFindCancel();
/// The controller, 0 to 3, on which START was pressed; only the active one if there is one.
int PadFindStartController();

/// Moves the cursor of a menu, from 0 to `last`. True when it moved.
bool PadCursorStep(int32_t& cursor, int32_t last, bool wraps);
bool PadCursorStepHorizontal(int32_t& cursor, int32_t last, bool wraps);

/// The pad's controller; -1: none.
int PadSlotGetController(int pad);
bool PadSlotIsConnected(int pad);
/// Gives the active controller to pad 0 or 1. Without an active one both pads get theirs.
void PadAssignActiveController(int pad);

constexpr int kPadButtonCount = 10;  ///< that a player can lay out
/// The buttons of a layout, as PadFrame has them.
std::array<uint32_t, kPadButtonCount> PadGetConfigRow(int32_t layout);
void PadSlotConfigure(int pad, const ControlSettings& settings);

/// Makes the pad vibrate for some frames, unless something more important does. `isForced`: also when its player has
/// turned that off.
void PadSlotVibrate(int pad, float strength, int32_t frames, int32_t priority, bool isForced = false);
void PadSlotStopVibration(int pad);

// Sounds of menus, in a pause too.
void SndPostUi10089();  ///< the cursor moves
void SndPostUi1001A();  ///< decided
void SndPostUi1009F();  ///< cancelled

}  // namespace title
