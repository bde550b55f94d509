// The players' input as the game takes it: buttons of the game, each with its edges and repeats.
#pragma once

#include "title/guest.h"

namespace title {

enum GameButton : uint32_t {
  kGameButtonSkip = 0x1,
  kGameButtonRight = 0x40,
  kGameButtonLeft = 0x80,
  kGameButtonStart = 0x100,
  kGameButtonFire = 0x200,
};

struct GameInputRecord {
  s16 source;
  s16 reserved;
  u32 held, pressed, released;
  u32 toggled;  ///< each button's bit flips when it is pressed
  u32 history[4];
  u32 holdCount[28];
  s16 integerAxes[8];
  f32 axes[8];  ///< stick x and y, the third axis, throttle, and four more
  u32 doubleTapped;
  u32 repeated;
  u32 repeatedOrContinuous;
  s32 doubleTapTimer[28];
  u8 doubleTapState[28];
  s8 repeatTimer[28];
  u8 repeatStage[28];
  s8 repeatCount[28];
};
static_assert(sizeof(GameInputRecord) == 432);

void GameInputInit();
void GameInputUpdate();
const GameInputRecord& GameInputGetPadRecord(int pad);
const GameInputRecord& GameInputGetRecord(int player);

/// The third button, which starts the special mode.
constexpr int kInputSpecial = 5;
bool GameInputTestButton(int player, int input);

/// Whether a key of the keyboard, 0 to 127, went down in this frame.
bool KeyWasPressed(int key);

}  // namespace title
