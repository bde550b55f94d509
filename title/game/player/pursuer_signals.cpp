// Tells a pursuer what the player does against it.
#include "title/engine/core/frame_timing.h"
#include "title/engine/core/time_scale.h"
#include "title/game/player/player_steps.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

// Seconds.
constexpr float kIdleTime = 3;
constexpr float kHoldTime = 3, kShortHoldTime = 2;  ///< the second one is for a second pursuer
constexpr float kBrakeTime = 1;                     ///< in which braking counts after the shock wave

float Frames(float seconds) { return static_cast<float>(FrameScale(seconds)); }

/// Whether he has shaken at full throttle for long enough.
bool HasHeldOut(PlayerRecord& player, bool isFirst) {
  if (player.flags & kPlayerShakes) {
    player.shakeIdleFrames = 0;
    if (++player.shakeArmedFrames <= FrameScale(isFirst ? kHoldTime : kShortHoldTime)) return false;
    player.shakeArmedFrames = 0;
    return true;
  }
  if (++player.shakeIdleFrames > FrameScale(kIdleTime)) player.shakeIdleFrames = player.shakeArmedFrames = 0;
  return false;
}

bool HasUsedUpTheGauge(const PlayerRecord& player) {
  return (player.flags & (kPlayerSpecialMode | kPlayerSpecialModeWas)) == kPlayerSpecialModeWas && player.gauge <= 0;
}

}  // namespace

void PlayerStageSignalStep(PlayerRecord& player) {
  const int32_t pursuer = StageTargetQuery();
  if (player.mode != PlayerMode::Flies || pursuer == kNoPursuer) {
    player.shakeIdleFrames = player.shakeArmedFrames = 0;
    player.shakeObjectTime = Frames(kBrakeTime);
    return;
  }
  if (player.shakeObjectTime < Frames(kBrakeTime)) player.shakeObjectTime += TimeScaleGet();

  const bool isFirst = pursuer >= kFirstPursuer;
  const bool hasHeldOut = HasHeldOut(player, isFirst);
  const bool brakes = player.controlThird <= -1, rolls = player.rollState == RollState::Rolls;
  if (brakes && isFirst && (rolls || player.shakeObjectTime < Frames(kBrakeTime))) {
    StageTargetMark29_30();
  } else if (brakes && !isFirst && rolls) {
    StageTargetMark29();
  } else if (hasHeldOut || HasUsedUpTheGauge(player)) {
    StageTargetMark27();
  }
}

}  // namespace title
