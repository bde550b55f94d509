// The players' input as the game takes it: buttons of the game, each with its edges and repeats.
#pragma once

#include <cstdint>

namespace title {

enum GameButton : uint32_t {
  kGameButtonStart = 0x1,  ///< also ends scenes and the entry of a name
  kGameButtonRight = 0x40,
  kGameButtonLeft = 0x80,
  kGameButtonGun = 0x100,
  kGameButtonMissile = 0x200,
  kGameButtonSpecial = 0x400,  ///< the special mode
};
constexpr int kGameButtonCount = 11;  ///< bits, with unused ones

/// GameButton bits. What happens to a button shows in one update pass.
struct GameInputRecord {
  uint32_t held = 0, pressed = 0, released = 0;
  uint32_t toggled = 0;  ///< each bit flips when the button is pressed
  uint32_t doubleTapped = 0;
  uint32_t repeated = 0;                       ///< when pressed, and again while held
  uint32_t repeatedOrContinuous = 0;           ///< after many repeats, all the time
  uint32_t holdCounts[kGameButtonCount] = {};  ///< update passes; still there when the button is released
  float x = 0, y = 0, throttle = 0;            ///< as PadFrame has them
};

void GameInputInit();
/// Once for each update pass.
void GameInputUpdate();
/// What the first pad says, whatever is played back.
const GameInputRecord& GameInputGetPadRecord();
/// What a player does, 0 or 1. Recorded input may take the place of player 0's.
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

}  // namespace title
