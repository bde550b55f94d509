/*
 * Turns the stages' settings into the parameters that a player flies by, and looks up what sets
 * the aircraft apart. AreaParamsLerp mixes two stages and makes their speeds distances per frame,
 * with a unit that SpeedUnit works out from the whole stage table. Traits come from a file that is
 * read once, shields from a table that has to be found; both have defaults for missing or
 * unfitting data. Stage and aircraft numbers out of range still lead to a valid row.
 */
#include "title/game/player/flight_params.h"

#include <algorithm>
#include <array>
#include <utility>

#include "title/engine/core/frame_timing.h"
#include "title/engine/files/file.h"
#include "title/engine/files/loaded_file.h"
#include "title/engine/found/found_table.h"
#include "title/engine/found/guess.h"
#include "title/game/player/player_tables.h"
#include "title/game/weapons/shots.h"

namespace title {

const Static<AreaParams[kStageCount]> areaTable{0x820239E8};

namespace {

bool IsActorKind(int32_t kind) { return kind >= 1 && kind <= 42; }
/// Whether the player can choose it. Any actor may be one if the title doesn't list them.
bool IsAircraft(int32_t kind) {
  // One row with a kind outside 1 to 42 is enough to distrust the whole list; then any actor kind
  // passes.
  const bool areTold = std::ranges::all_of(aircraftTable, IsActorKind, &AircraftEntry::actorKind);
  const auto isThis = [kind](int32_t aircraft) { return aircraft == kind; };
  return areTold ? std::ranges::any_of(aircraftTable, isThis, &AircraftEntry::actorKind) : IsActorKind(kind);
}
bool IsShield(const ShieldRecord& row) { return row.shield >= 10 && row.shield <= 100000 && IsAircraft(row.actorKind); }
// Holds for two rows of different kinds, since each aircraft has one row.
bool AreOfTwoAircraft(const ShieldRecord& row, const ShieldRecord& other) { return row.actorKind != other.actorKind; }
const FoundTable<ShieldRecord> kShields{{.name = "shields",
                                         .rows = kAircraftCount,
                                         .fits = IsShield,
                                         .suits = AreOfTwoAircraft,
                                         .near = {0x82024A88, 0x82024EE0}}};

/// Nobody falls at the first shots.
int32_t UsualShield() {
  constexpr int kHits = 5;
  // The start value sets a lower bound: if no shot does more than 20, the shield is 5 * 20 = 100.
  // A strongest shot of 30 gives 150.
  int32_t strongest = 20;
  for (int kind = kShotMount; kind <= kShotShell; ++kind) strongest = std::max(strongest, Task22GetKindWord0(kind));
  return kHits * strongest;
}

constexpr float kKilometresAnHour = 1 / 3.6f;
const Constant<float> kUsualSpeed{0x8201A0BC, 160};  // metres a second
constexpr float kTooFast = 2;                        // times the usual speed

using AllTraits = std::array<AircraftTraits, kAircraftCount>;
// Any failure, from opening to an incomplete read, returns the defaults, where each trait is 1 and
// changes nothing.
AllTraits ReadTraits() {
  AllTraits traits;
  static const Static<u32[512]> bytes;  // a sector
  File file;
  if (!file.Open(FileResolvePath(kAircraftTraitsFile)) || !file.ReadAsync(0, sizeof(u32) * bytes.size(), bytes) ||
      file.Poll(true) != File::State::Complete) {
    return traits;
  }
  LoadedFile records(kAircraftTraitsFile, bytes, file.BytesRead());
  const std::span<AircraftTraits> rows = records.Follow(records.Start<AircraftTraits>(), kAircraftCount);
  // Copies nothing unless the records are intact, so a damaged file can't give some aircraft
  // traits and leave others with defaults.
  if (records.Intact()) std::ranges::copy(rows, traits.begin());
  return traits;
}

}  // namespace

const AreaParams& AreaParamsOf(int32_t stage) { return areaTable[stage >= 0 && stage < kStageCount ? stage : 0]; }

// Judges the unit by the median cruise speed, so that a single very fast or slow stage doesn't
// decide it. With the usual speed of 160 the border is 320: a median of 540 is taken for
// kilometres an hour and gives 1 / 3.6, one of 150 for metres a second and gives 1.
float SpeedUnit() {
  std::array<float, kStageCount> speeds;
  std::ranges::transform(areaTable, speeds.begin(), &AreaParams::cruiseSpeed);
  const auto middle = speeds.begin() + kStageCount / 2;
  // This reorders the copied speeds; the stage table keeps its order.
  std::ranges::nth_element(speeds, middle);
  return Guess("the unit of speeds", *middle > kTooFast * kUsualSpeed ? kKilometresAnHour : 1);
}

// A factor of 0 gives the first stage and 1 the second. It isn't clamped here, so a factor outside
// that range goes beyond both.
void AreaParamsLerp(FlightParams& flight, const AreaParams& from, const AreaParams& to, float factor) {
  const auto blend = [&](f32 AreaParams::*value) { return from.*value + (to.*value - from.*value) * factor; };
  const float unit = SpeedUnit();
  flight.slowSpeed = FrameScaleFloat(blend(&AreaParams::slowSpeed) * unit);
  // For example, 540 kilometres an hour are 150 metres a second, which is 2.5 a frame at 60 frames
  // a second.
  flight.cruiseSpeed = FrameScaleFloat(blend(&AreaParams::cruiseSpeed) * unit);
  flight.fastSpeed = FrameScaleFloat(blend(&AreaParams::fastSpeed) * unit);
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

  // Switches and frame counts aren't mixed: they come from the second stage, even at a factor of
  // 0.
  flight.gestureEnabled = to.gestureEnabled;
  flight.gestureMinHold = to.gestureMinHold;
  flight.gestureMaxGap = to.gestureMaxGap;
  flight.gestureMinHoldSpecial = to.gestureMinHoldSpecial;
  flight.gestureMaxGapSpecial = to.gestureMaxGapSpecial;

  // The aircraft climbs in between as fast as in both.
  const float climb = from.cruiseSpeed * from.climbGain, nextClimb = to.cruiseSpeed * to.climbGain;
  // Climbing speed is the product of speed and gain, so the product is mixed and then divided by
  // the mixed speed, which mustn't be 0. From speed 300 with gain 2 to 540 with gain 1, a quarter
  // of the way gives 585 / 360 = 1.625. Mixing the gains alone would give 1.75, and a product of
  // 630, above both stages. The unit of speeds cancels out.
  flight.climbGain = (climb + (nextClimb - climb) * factor) / blend(&AreaParams::cruiseSpeed);
}

const AircraftTraits& AircraftTraitsOf(int32_t aircraft) {
  // Read at the first call and kept, so a later change of the file has no effect.
  static const AllTraits traits = ReadTraits();
  return traits[static_cast<uint32_t>(aircraft) % kAircraftCount];
}

int32_t AircraftShieldOf(int32_t aircraft) {
  const std::span<const ShieldRecord> rows = kShields.Rows();
  // The row is chosen by the aircraft's number; its kind serves only to check it. The cast makes
  // negative numbers wrap round to a valid row too.
  const size_t row = static_cast<uint32_t>(aircraft) % kAircraftCount;
  return !rows.empty() && IsShield(rows[row]) ? +rows[row].shield : UsualShield();
}

}  // namespace title
