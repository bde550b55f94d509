// How an aircraft flies: the stages' settings, and what a player's record makes of them.
#pragma once

#include <cstdint>

#include "title/guest.h"

namespace title {

/// Distances are per frame, times in seconds unless they say frames.
struct FlightParams {
  f32 slowSpeed, cruiseSpeed, fastSpeed;
  f32 throttleRate;
  f32 ceiling, reference, floor;  ///< heights; the reference lies in the middle
  f32 limitBand;                  ///< how far the aircraft may leave them
  f32 lateralResponse, verticalResponse;
  f32 climbGain;
  f32 maxVerticalStep;
  f32 limitPitchDamping;
  f32 pitchGain, yawGain, bankGain;
  f32 aimDistance, aimLift, aimMarginY;

  // The roll, and the gesture of the stick that starts it. Holds and gaps are frames.
  u8 gestureEnabled;
  u8 unused77[3];
  s32 gestureMinHold, gestureMaxGap;
  s32 gestureCooldown;
  s32 gestureMinHoldSpecial, gestureMaxGapSpecial;  ///< in the special mode
  f32 gestureThreshold;
  f32 rollDuration;
  f32 rollAmplitude, rollLateralScale, rollLowerScale;

  f32 separationRadius, separationHeight;  ///< that the aircraft keeps from what it could touch
  f32 hitRadius;

  // The special mode.
  f32 specialProgressScale, specialScale, specialSpeedScale;
  f32 gaugeDrain, gaugeFill;
  f32 modeRate;  ///< of the game's time
  f32 modeSpinRate;
  f32 modeEffectOffsetStart, modeEffectOffsetStep, modeEffectOffsetMax;
  f32 modeEffectLevelStart, modeEffectLevelStep, modeEffectLevelMax;
  f32 unused184;
};
static_assert(sizeof(FlightParams) == 188);

/// How a stage lets the aircraft fly. Speeds are per second.
struct AreaParams {
  float slowSpeed, cruiseSpeed, fastSpeed;
  float floor, ceiling, limitBand;
  float lateralResponse, verticalResponse;
  float climbGain;
  float maxVerticalStep;
  float limitPitchDamping;
  float pitchGain, yawGain, bankGain;
  float aimLift;
  float specialScale, specialSpeedScale;
  float modeRate;
  int32_t gestureMinHold, gestureMaxGap;
  int32_t gestureMinHoldSpecial, gestureMaxGapSpecial;
  float rollDuration;
  float rollAmplitude, rollLateralScale, rollLowerScale;
  bool gestureEnabled;
  int32_t scenePreset;  ///< for ParamTaskBlend
};
const AreaParams& AreaParamsOf(int32_t stage);

/// What lies between two stages. Leaves alone what no stage sets.
void AreaParamsLerp(FlightParams& flight, const AreaParams& from, const AreaParams& to, float factor);

}  // namespace title
