/*
 * Chooses the flight settings of a stage and blends two of them into a player's record. Speeds are
 * converted from seconds to frames on the way, while the other blended values keep their units.
 * Settings that can't lie in between come from the stage that is being entered, and the climb gain
 * is derived from the climbing speeds.
 */
#include "title/player/flight_params.h"

#include <cmath>
#include <utility>

#include "title/tasks/frame_timing.h"
#include "title/tasks/game_state.h"

namespace title {
namespace {

constexpr AreaParams kOpenSea{.slowSpeed = 170,
                              .cruiseSpeed = 300,
                              .fastSpeed = 540,
                              .floor = 20,
                              .ceiling = 260,
                              .limitBand = 30,
                              .lateralResponse = 0.09f,
                              .verticalResponse = 0.09f,
                              .climbGain = 0.8f,
                              .maxVerticalStep = 4,
                              .limitPitchDamping = 0.8f,
                              .pitchGain = 0.5f,
                              .yawGain = 0.5f,
                              .bankGain = 1,
                              .aimLift = 6,
                              .specialScale = 0.5f,
                              .specialSpeedScale = 0.6f,
                              .modeRate = 0.5f,
                              .gestureMinHold = 3,
                              .gestureMaxGap = 12,
                              .gestureMinHoldSpecial = 3,
                              .gestureMaxGapSpecial = 20,
                              .rollDuration = 0.8f,
                              .rollAmplitude = 12,
                              .rollLateralScale = 1.5f,
                              .rollLowerScale = 0.5f,
                              .gestureEnabled = true,
                              .scenePreset = 0};

// Starts from the open sea, so a value that is changed there changes here too unless it is set
// below.
constexpr AreaParams Canyon() {
  AreaParams params = kOpenSea;
  params.cruiseSpeed = 260;
  params.fastSpeed = 420;
  params.ceiling = 160;
  params.limitBand = 15;
  params.rollAmplitude = 8;
  params.scenePreset = 1;
  return params;
}
constexpr AreaParams kCanyon = Canyon();

}  // namespace

// Any stage byte but 0 selects the canyon. Both settings are constants, so the reference stays
// valid.
const AreaParams& AreaParamsOf(int32_t stage) { return GameStateGetStageByte(stage) ? kCanyon : kOpenSea; }

// A factor of 0 gives `from` and 1 gives `to`; values outside that range extrapolate, as nothing
// clamps them. The climb gain is a blended climbing speed divided by the blended cruise speed,
// which therefore must not be 0. Halfway from the open sea to the canyon that is (240 + 208) / 2 /
// 280 = 0.8.
void AreaParamsLerp(FlightParams& flight, const AreaParams& from, const AreaParams& to, float factor) {
  const auto blend = [&](float AreaParams::*value) { return std::lerp(from.*value, to.*value, factor); };
  flight.slowSpeed = FrameScaleFloat(blend(&AreaParams::slowSpeed));
  flight.cruiseSpeed = FrameScaleFloat(blend(&AreaParams::cruiseSpeed));
  flight.fastSpeed = FrameScaleFloat(blend(&AreaParams::fastSpeed));
  flight.floor = blend(&AreaParams::floor);
  flight.ceiling = blend(&AreaParams::ceiling);
  // Follows from the blended heights: 140 over the open sea, 90 in the canyon and 115 halfway.
  // PlayerSetUp places the aircraft at this height.
  flight.reference = 0.5f * (flight.floor + flight.ceiling);
  flight.limitBand = blend(&AreaParams::limitBand);

  // Values that are blended without conversion. A field that is missing both here and in the
  // assignments around the table keeps what the record had.
  constexpr std::pair<f32 FlightParams::*, float AreaParams::*> kBlended[] = {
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

  // Switches and frame counts jump to the new stage's values with the first call, even when the
  // factor is still 0.
  flight.gestureEnabled = to.gestureEnabled;
  flight.gestureMinHold = to.gestureMinHold;
  flight.gestureMaxGap = to.gestureMaxGap;
  flight.gestureMinHoldSpecial = to.gestureMinHoldSpecial;
  flight.gestureMaxGapSpecial = to.gestureMaxGapSpecial;

  // The aircraft climbs in between as fast as in both.
  flight.climbGain = std::lerp(from.cruiseSpeed * from.climbGain, to.cruiseSpeed * to.climbGain, factor) /
                     blend(&AreaParams::cruiseSpeed);
}

}  // namespace title
