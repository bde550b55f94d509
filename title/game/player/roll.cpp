// The roll, and the gesture of the stick that starts it.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "title/engine/core/frame_timing.h"
#include "title/engine/sound/sound.h"
#include "title/game/player/camera.h"
#include "title/game/player/player_steps.h"
#include "title/game/saves/play_stats.h"
#include "title/game/saves/profile.h"
#include "title/game/session/game_kind.h"

namespace title {
namespace {

constexpr float kFullAngle = 2 * std::numbers::pi_v<float>;

// The part of the gap to the target rate that is closed in a frame at normal time: from rest the
// rate reaches 25 %, then about 44 %, then 58 % of the target.
constexpr float kRateResponse = 0.25f;
// In radians, about 281 degrees.
constexpr float kEaseOutAngle = 4.9f;  ///< beyond it the aircraft turns more slowly
constexpr float kSlowestPart = 0.4f;

// Count and gap mean different things from state to state, so both are cleared when a gesture is
// dropped or done.
void ForgetGesture(PlayerRecord& player, GestureState state) {
  player.gestureCount = player.gestureGap = 0;
  player.gestureState = state;
}

// The sign of the first push gives the side, so gestureCount must still hold it here. A duration
// of 30 frames gives a target of about 0.21 radians a frame; the lower limit of one frame avoids a
// division by zero. The old offset starts at the side, where the circle begins, so the first
// difference has no jump.
void StartRoll(PlayerRecord& player) {
  const float side = player.gestureCount < 0 ? -1 : 1;
  player.rollState = RollState::Rolls;
  player.rollRate = player.rollProgress = player.rollAngle = 0;
  player.rollTargetRate = side * kFullAngle / static_cast<float>(std::max(FrameScale(player.flight.rollDuration), 1));
  player.rollRadius = player.rollOffsetX = side;
  player.rollOffsetY = 0;
  player.rollDelta = {};
  player.gestureState = GestureState::Rolls;
  PlayStatsCountA();
  SndPlay(kSoundRoll);
}

}  // namespace

// Looks for a push held to one side, let go, and followed in time by a push to the other side. It
// moves on by at most one state a call, apart from the reset when the special mode ends, which has
// limits of its own.
void PlayerRollGestureStep(PlayerRecord& player) {
  const FlightParams& flight = player.flight;
  const bool isSpecial = player.flags & kPlayerSpecialMode;
  if (!isSpecial && player.flags & kPlayerSpecialModeWas) player.gestureState = GestureState::Reset;

  const float push = flight.gestureEnabled ? +player.controlLateral : 0;
  // Gives -1, 0 or 1: with a threshold of 0.7, a push of -0.8 gives -1.
  const int side = (push >= flight.gestureThreshold) - (push <= -flight.gestureThreshold);
  const int firstSide = (player.gestureCount > 0) - (player.gestureCount < 0);
  const int32_t minHold = isSpecial ? flight.gestureMinHoldSpecial : flight.gestureMinHold;
  const int32_t maxGap = isSpecial ? flight.gestureMaxGapSpecial : flight.gestureMaxGap;

  switch (player.gestureState) {
    case GestureState::Reset:
      if (player.rollState != RollState::None) break;
      player.rollAngle = 0;
      ForgetGesture(player, GestureState::Armed);
      break;
    case GestureState::Armed:
      if (player.rollState != RollState::None || side == 0) break;
      player.gestureCount = side;
      player.gestureState = GestureState::FirstPush;
      break;
    case GestureState::FirstPush:
      if (side == firstSide) {
        // Counts held frames with the side as the sign: five frames to the left give -5.
        player.gestureCount += side;
      } else {
        player.gestureGap = 1;
        player.gestureState = GestureState::Released;
      }
      break;
    case GestureState::Released:
      // The length of the first push is judged here, once it is over. Going straight to the other
      // side counts as letting go too.
      if (std::abs(player.gestureCount) < minHold || player.gestureGap > maxGap) {
        ForgetGesture(player, GestureState::CoolsDown);
        break;
      }
      ++player.gestureGap;
      if (side == -firstSide) player.gestureState = GestureState::SecondPush;
      break;
    case GestureState::SecondPush:
      // Checked again because the gap has grown since the last check: with a limit of 6, a gap of
      // 6 passes there, becomes 7 and fails here.
      if (player.gestureGap > maxGap) {
        ForgetGesture(player, GestureState::CoolsDown);
      } else {
        StartRoll(player);
      }
      break;
    case GestureState::Rolls:
      if (player.rollState != RollState::None) break;
      if (ModeIs7Kind0()) ProfileSetAwardBit(ConsoleAward::Roll);
      player.rollAngle = 0;
      ForgetGesture(player, GestureState::CoolsDown);
      break;
    case GestureState::CoolsDown:
      // The count now serves as a clock: with a cooldown of 10, the eleventh frame leads to Reset.
      if (++player.gestureCount > flight.gestureCooldown) player.gestureState = GestureState::Reset;
      break;
  }
}

void PlayerRollStep(PlayerRecord& player) {
  // A finished roll stays Over until ParamTaskIsRollLinked lets go; then None lets the gesture go
  // on from Rolls.
  if (player.rollState == RollState::Over) {
    player.rollDelta = {};
    if (!ParamTaskIsRollLinked()) {
      player.rollProgress = 0;
      player.rollState = RollState::None;
    }
  }
  if (player.rollState != RollState::Rolls) return;

  const FlightParams& flight = player.flight;
  const float timeScale = player.flags & kPlayerSpecialMode ? +flight.specialScale : 1;
  const float angle = std::abs(player.rollAngle);
  float rate = player.rollRate;
  if (angle > kEaseOutAngle) {
    // Slows the local rate and leaves rollRate alone, so the slowing does not pile up. At 5.5
    // radians the factor is about 0.57; from about 5.73 on it stays at 0.4.
    rate *= std::max(kSlowestPart, (kFullAngle - angle) / (kFullAngle - kEaseOutAngle));
  } else {
    rate += kRateResponse * (player.rollTargetRate - rate) * timeScale;
    player.rollRate = rate;
  }
  player.rollAngle += rate * timeScale;
  player.rollProgress = std::abs(player.rollAngle) / kFullAngle;
  if (player.rollProgress >= 1) {
    // Ends on exactly one turn, whatever the last step overshot, so the offsets come back to where
    // they began.
    player.rollAngle = std::copysign(kFullAngle, player.rollTargetRate);
    player.rollProgress = 1;
    player.rollState = RollState::Over;
  }

  // Around the line of flight.
  const float x = std::cos(player.rollAngle) * player.rollRadius;
  float y = std::sin(player.rollAngle) * player.rollRadius;
  if (y < 0) y *= flight.rollLowerScale;
  // The delta is this frame's step along the path, not the distance from its middle, so the old
  // offsets are replaced only after it is taken.
  player.rollDelta.x = flight.rollAmplitude * flight.rollLateralScale * (x - player.rollOffsetX);
  player.rollDelta.y = flight.rollAmplitude * (y - player.rollOffsetY);
  player.rollOffsetX = x;
  player.rollOffsetY = y;
}

}  // namespace title
