#include "title/game/player/flight_params.h"

#include <cmath>
#include <utility>

#include "title/engine/core/frame_timing.h"
#include "title/game/player/player_tables.h"

namespace title {

const Static<AreaParams[kStageCount]> areaTable{0x820239E8};

const AreaParams& AreaParamsOf(int32_t stage) { return areaTable[stage >= 0 && stage < kStageCount ? stage : 0]; }

void AreaParamsLerp(FlightParams& flight, const AreaParams& from, const AreaParams& to, float factor) {
  const auto blend = [&](f32 AreaParams::*value) { return from.*value + (to.*value - from.*value) * factor; };
  flight.slowSpeed = FrameScaleFloat(blend(&AreaParams::slowSpeed));
  flight.cruiseSpeed = FrameScaleFloat(blend(&AreaParams::cruiseSpeed));
  flight.fastSpeed = FrameScaleFloat(blend(&AreaParams::fastSpeed));
  flight.floor = blend(&AreaParams::floor);
  flight.ceiling = blend(&AreaParams::ceiling);
  flight.reference = 0.5f * (flight.floor + flight.ceiling);
  flight.limitBand = blend(&AreaParams::limitBand);

  constexpr std::pair<f32 FlightParams::*, f32 AreaParams::*> kBlended[] = {
      {&FlightParams::lateralResponse, &AreaParams::lateralResponse},
      {&FlightParams::verticalResponse, &AreaParams::verticalResponse},
      {&FlightParams::maxVerticalStep, &AreaParams::maxVerticalStep},
      {&FlightParams::limitPitchDamping, &AreaParams::limitPitchDamping},
      {&FlightParams::pitchGain, &AreaParams::pitchGain},
      {&FlightParams::yawGain, &AreaParams::yawGain},
      {&FlightParams::bankGain, &AreaParams::bankGain},
      {&FlightParams::aimLift, &AreaParams::aimLift},
      {&FlightParams::specialScale, &AreaParams::specialScale},
      {&FlightParams::specialSpeedScale, &AreaParams::specialSpeedScale},
      {&FlightParams::modeRate, &AreaParams::modeRate},
      {&FlightParams::rollDuration, &AreaParams::rollDuration},
      {&FlightParams::rollAmplitude, &AreaParams::rollAmplitude},
      {&FlightParams::rollLateralScale, &AreaParams::rollLateralScale},
      {&FlightParams::rollLowerScale, &AreaParams::rollLowerScale},
  };
  for (const auto& [result, value] : kBlended) flight.*result = blend(value);

  flight.gestureEnabled = to.gestureEnabled;
  flight.gestureMinHold = to.gestureMinHold;
  flight.gestureMaxGap = to.gestureMaxGap;
  flight.gestureMinHoldSpecial = to.gestureMinHoldSpecial;
  flight.gestureMaxGapSpecial = to.gestureMaxGapSpecial;

  // The aircraft climbs in between as fast as in both.
  const float climb = from.cruiseSpeed * from.climbGain, nextClimb = to.cruiseSpeed * to.climbGain;
  flight.climbGain = (climb + (nextClimb - climb) * factor) / blend(&AreaParams::cruiseSpeed);
}

const AircraftTraits& AircraftTraitsOf(int32_t aircraft) {
  static constexpr AircraftTraits kTraits[kAircraftCount] = {
      {.shield = 90, .modelScale = 1, .response = 1.25f, .topSpeed = 0.88f, .climb = 1.08f, .bank = 1.15f},
      {.shield = 100, .modelScale = 1, .response = 0.9f, .topSpeed = 1, .climb = 1, .bank = 1},
      {.shield = 120, .modelScale = 1, .response = 0.55f, .topSpeed = 1.3f, .climb = 0.85f, .bank = 0.8f},
  };
  return kTraits[static_cast<uint32_t>(aircraft) % kAircraftCount];
}

}  // namespace title
