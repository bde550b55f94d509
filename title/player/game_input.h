// The players' input as the game takes it: buttons of the game, each with its edges and repeats.
#pragma once

#include "title/guest.h"

namespace title {

enum GameButton : uint32_t {
  kGameButtonStart = 0x1,  ///< also ends scenes and the entry of a name
  kGameButtonRight = 0x40,
  kGameButtonLeft = 0x80,
  kGameButtonGun = 0x100,
  kGameButtonMissile = 0x200,
  kGameButtonSpecial = 0x400,  ///< the special mode
};
constexpr int kGameButtonCount = 28;

/// Edges last one update pass. Arrays go by the button's bit; times are frames.
struct GameInputRecord {
  s16 source;
  s16 unused2;
  u32 held, pressed, released;
  u32 toggled;  ///< each button's bit flips when it is pressed
  u32 unused20[4];
  u32 holdCount[kGameButtonCount];  ///< update passes
  s16 integerAxes[8];
  f32 axes[8];  ///< PadAxis
  u32 doubleTapped;
  u32 repeated;              ///< when pressed, and again while held
  u32 repeatedOrContinuous;  ///< after many repeats all the time
  s32 doubleTapTimer[kGameButtonCount];
  u8 doubleTapState[kGameButtonCount];
  s8 repeatTimer[kGameButtonCount];
  u8 repeatStage[kGameButtonCount];
  s8 repeatCount[kGameButtonCount];
};
static_assert(sizeof(GameInputRecord) == 432);

void GameInputInit();
/// Once for each update pass.
void GameInputUpdate();
/// What a pad says, 0 to 3.
const GameInputRecord& GameInputGetPadRecord(int pad);
/// What a player does, 0 to 3. Recorded input may take the place of the first pad.
const GameInputRecord& GameInputGetRecord(int player);

enum GameInput : int {
  kInputGunPressed = 0,
  kInputGun = 1,
  kInputMissilePressed = 2,
  kInputMissile = 3,
  kInputSpecialPressed = 4,
  kInputSpecial = 5,

  kInputLateral = 6,  ///< to the right
  kInputVertical = 7,
  kInputThrottle = 8,  ///< below 0: faster
};
bool GameInputTestButton(int player, GameInput input);
/// From -1 to 1.
float GameInputGetAnalog(int player, GameInput input);

/// Whether a key of the keyboard, 0 to 127, went down in this update pass.
bool KeyWasPressed(int key);

}  // namespace title
