/*
 * Turns pad frames into the game's own buttons and axes, with edges, double taps and repeats for
 * each button. In each update pass GameInputUpdate reads the first pad twice: once as it is into
 * firstPad, and once into player 0's channel after InputPlaybackStep may have changed the frame.
 * Channel::Read works out the edges first, since the timers in CountTime build on them. Those
 * timers go by frames, but holdCounts goes by passes.
 */
#include "title/engine/input/game_input.h"

#include <algorithm>
#include <utility>

#include "title/engine/core/task_manager.h"
#include "title/engine/input/input_snapshot.h"
#include "title/engine/input/keyboard.h"
#include "title/engine/input/pad_tables.h"
#include "title/engine/input/recorded_input.h"

namespace title {

const Static<InputTiming> inputTiming{0x825650F8};

namespace {

constexpr std::pair<PadButton, GameButton> kButtons[] = {
    {kPadButtonStart, kGameButtonStart},     {kPadButtonLeft, kGameButtonLeft},
    {kPadButtonRight, kGameButtonRight},     {kPadButtonGun, kGameButtonGun},
    {kPadButtonMissile, kGameButtonMissile}, {kPadButtonSpecial, kGameButtonSpecial},
};

/// What one button does over time.
class ButtonTimer {
 public:
  /// Whether this is the second of two taps. Times go by frames, so they stand still in later passes.
  bool CountTaps(bool isPressed, int frames) {
    // The first tap only starts the wait. With doubleTap at 4, a second tap 4 frames later counts;
    // one 5 frames later is too late and doesn't start a new pair either.
    if (!awaitsSecondTap_) {
      awaitsSecondTap_ = isPressed;
      tapFrames_ = 0;
      return false;
    }
    tapFrames_ += frames;
    const bool isTooLate = tapFrames_ > inputTiming->doubleTap;
    awaitsSecondTap_ = !isTooLate && !isPressed;
    return !isTooLate && isPressed;
  }

  /// Whether the button counts as pressed again.
  bool Repeat(bool isHeld, int frames) {
    if (!isHeld) {
      pulses_ = 0;
      return false;
    }
    if (pulses_ > 0) {
      repeatFrames_ += frames;
      // With delay 6 and interval 1 the button fires at frames 0, 7, 9 and 11, because the time
      // has to be exceeded, not just reached.
      if (repeatFrames_ <= (pulses_ == 1 ? inputTiming->delay : inputTiming->interval)) return false;
    }
    repeatFrames_ = 0;
    // Stops at pulses + 2, where IsContinuous becomes true; with pulses at 2 that is the fourth
    // firing.
    if (!IsContinuous()) ++pulses_;
    return true;
  }
  bool IsContinuous() const { return pulses_ > inputTiming->pulses + 1; }

 private:
  bool awaitsSecondTap_ = false;
  int32_t tapFrames_ = 0;
  int32_t pulses_ = 0;  ///< since it is held
  int32_t repeatFrames_ = 0;
};

struct Channel : GameInputRecord {
  ButtonTimer timers[kGameButtonCount];

  void Read(const PadFrame& frame) {
    const uint32_t before = held;
    held = 0;
    for (const auto& [padButton, gameButton] : kButtons) {
      if (frame.buttons & padButton) held |= gameButton;
    }
    pressed = held & ~before;
    released = before & ~held;
    toggled ^= pressed;
    x = std::clamp(frame.x, -1.f, 1.f);
    y = std::clamp(frame.y, -1.f, 1.f);
    throttle = std::clamp(frame.throttle, -1.f, 1.f);
    CountTime();
  }

 private:
  void CountTime() {
    const int frames = TaskIsLaterPass() ? 0 : 1;
    doubleTapped = repeated = repeatedOrContinuous = 0;
    for (int i = 0; i < kGameButtonCount; ++i) {
      const uint32_t button = 1u << i;
      if (held & button) {
        ++holdCounts[i];
      } else if (!(released & button)) {
        // Cleared one pass after the release, so whoever sees the release can still read how long
        // the button was held.
        holdCounts[i] = 0;
      }
      if (timers[i].CountTaps(pressed & button, frames)) doubleTapped |= button;
      if (timers[i].Repeat(held & button, frames)) repeated |= button;
      if (timers[i].IsContinuous()) repeatedOrContinuous |= button;
    }
    repeatedOrContinuous |= repeated;
  }
};

Channel firstPad;
Channel players[kPadCount];

}  // namespace

void GameInputInit() {
  firstPad = {};
  for (Channel& player : players) player = {};
  KeyboardReset();
}

void GameInputUpdate() {
  firstPad.Read(InputSnapshotGetPad(0));
  for (int i = 0; i < kPadCount; ++i) {
    PadFrame frame = InputSnapshotGetPad(i);
    if (i == 0) InputPlaybackStep(frame);
    players[i].Read(frame);
  }
  KeyboardUpdate();
}

const GameInputRecord& GameInputGetPadRecord() { return firstPad; }
const GameInputRecord& GameInputGetRecord(int player) { return players[player]; }

bool GameInputTestButton(int player, GameInput input) {
  const GameInputRecord& record = players[player];
  // Odd inputs ask for held, even ones for pressed, and half the number picks the button: 5 is
  // held with 0x100 << 2, the special button. Meant for 0 to 5.
  const bool wantsHeld = input % 2;
  return (wantsHeld ? record.held : record.pressed) & kGameButtonGun << input / 2;
}

float GameInputGetAnalog(int player, GameInput input) {
  const GameInputRecord& record = players[player];
  return input == kInputLateral ? record.x : input == kInputVertical ? record.y : record.throttle;
}

}  // namespace title
