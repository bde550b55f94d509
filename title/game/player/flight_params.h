// How an aircraft flies: the stages' settings, what each aircraft makes of them, and what a player's record keeps.
#pragma once

#include <cstdint>

#include "title/engine/world/stage_place.h"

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

/// How a stage lets the aircraft fly. Speeds times `SpeedUnit` are metres a second.
struct AreaParams {
  f32 slowSpeed, cruiseSpeed, fastSpeed;
  f32 floor, ceiling, limitBand;
  f32 lateralResponse, verticalResponse;
  f32 climbGain;
  f32 maxVerticalStep;
  f32 limitPitchDamping;
  f32 pitchGain, yawGain, bankGain;
  f32 aimLift;
  f32 specialScale, specialSpeedScale;
  f32 modeRate;
  s32 gestureMinHold, gestureMaxGap;
  s32 gestureMinHoldSpecial, gestureMaxGapSpecial;
  f32 rollDuration;
  f32 rollAmplitude, rollLateralScale, rollLowerScale;
  u8 gestureEnabled;
  u8 unused105[3];
  s32 scenePreset;  ///< for ParamTaskBlend
};
static_assert(sizeof(AreaParams) == 112);
extern const Static<AreaParams[kStageCount]> areaTable;
/// Of the first stage when there is none with this number.
const AreaParams& AreaParamsOf(int32_t stage);

float SpeedUnit();

/// What lies between two stages. Leaves alone what no stage sets.
void AreaParamsLerp(FlightParams& flight, const AreaParams& from, const AreaParams& to, float factor);

/// What tells the aircraft apart. A game that has no such file lets all of them fly alike.
struct AircraftTraits {
  // Parts of what the stage gives.
  f32 response = 1;  ///< how quickly it follows the stick
  f32 topSpeed = 1;
  f32 climb = 1;
  f32 bank = 1;     ///< how far it leans into a turn
  f32 hitSize = 1;  ///< of explosions where something is hit
};
constexpr char kAircraftTraitsFile[] = "data/aircraft.bin";
const AircraftTraits& AircraftTraitsOf(int32_t aircraft);

/// A row for each aircraft, at an address that isn't known.
struct ShieldRecord {
  s32 actorKind, shield;
};
/// How much damage an aircraft survives.
int32_t AircraftShieldOf(int32_t aircraft);

}  // namespace title
