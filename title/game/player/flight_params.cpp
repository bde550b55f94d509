#include "title/game/player/flight_params.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <utility>

#include "title/engine/core/frame_timing.h"
#include "title/engine/files/image_search.h"
#include "title/game/player/player_tables.h"
#include "title/game/weapons/shots.h"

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

namespace {

using Traits = std::array<AircraftTraits, kAircraftCount>;
constexpr Traits kStandIns{{
    {.actorKind = 1,
     .shield = 90,
     .modelScale = 1,
     .response = 1.25f,
     .topSpeed = 0.88f,
     .climb = 1.08f,
     .bank = 1.15f},
    {.actorKind = 3, .shield = 100, .modelScale = 1, .response = 0.9f, .topSpeed = 1, .climb = 1, .bank = 1},
    {.actorKind = 2, .shield = 120, .modelScale = 1, .response = 0.55f, .topSpeed = 1.3f, .climb = 0.85f, .bank = 0.8f},
}};

bool IsActorKind(int32_t kind) { return kind >= 1 && kind <= 42; }
bool IsShield(const AircraftShieldEntry& row, int) {
  return IsActorKind(row.actorKind) && row.shield >= 10 && row.shield <= 100000;
}
const FoundTable<AircraftShieldEntry> kShields{
    {.name = "shields", .rows = kAircraftCount, .fits = IsShield, .near = {0x82024A88, 0x82024EE0}}};

/// Nobody falls at the first shot.
int32_t UsualShield() {
  constexpr int kHits = 5;
  int32_t strongest = 0;
  for (int kind = kShotMount; kind <= kShotShell; ++kind) strongest = std::max(strongest, Task22GetKindWord0(kind));
  return std::max(kHits * strongest, 1);
}

Traits ReadTraits() {
  Traits traits;
  const std::span<const AircraftShieldEntry> shields = kShields.Rows();
  for (size_t i = 0; i < traits.size(); ++i) {
    const AircraftEntry& entry = aircraftTable[i];
    const bool hasShield = !shields.empty() && IsShield(shields[i], 0), hasKind = IsActorKind(entry.actorKind);
    const float scale = std::bit_cast<float>(+entry.actorKind);
    const bool hasTraits = entry.mark == AircraftEntry::kHasTraits;
    traits[i] = {.actorKind = hasKind     ? +entry.actorKind
                              : hasShield ? +shields[i].actorKind
                                          : kStandIns[i].actorKind,
                 .shield = hasShield ? +shields[i].shield : UsualShield(),
                 .modelScale = !hasKind && scale > 0 && IsSensible(scale) ? scale : 1,
                 .response = hasTraits ? +entry.response : 1,
                 .topSpeed = hasTraits ? +entry.topSpeed : 1,
                 .climb = hasTraits ? +entry.climb : 1,
                 .bank = hasTraits ? +entry.bank : 1};
  }
  return traits;
}

}  // namespace

const AircraftTraits& AircraftStandIn(int32_t aircraft) {
  return kStandIns[static_cast<uint32_t>(aircraft) % kAircraftCount];
}
const AircraftTraits& AircraftTraitsOf(int32_t aircraft) {
  if (guest::LoadedImage().empty()) return AircraftStandIn(aircraft);
  static const Traits traits = ReadTraits();
  return traits[static_cast<uint32_t>(aircraft) % kAircraftCount];
}

}  // namespace title
