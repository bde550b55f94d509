/*
 * Answers what a kind of stage object is like, from two sources: traits built here from a short
 * list of rows, and data tables laid out as records. Lookups by kind or by distance point bring
 * the index into range first, so callers may pass odd numbers. The distance factors also depend on
 * the current stage and may be absent. A separate helper moves a value a limited step towards a
 * target.
 */
#include "title/game/enemies/entry_kinds.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "title/engine/found/data_check.h"

namespace title {

namespace {

// Traits exist for kinds 0 to 35. The data table has one record more, which those above 35 share.
constexpr int32_t kKinds = 36;

constexpr EntryTraits kTurningGun{.attack = AttackKind::Guns, .burst = kBurstOnGround, .isArmed = true};
constexpr EntryTraits kBattery{.attack = AttackKind::Battery, .burst = kBurstOnGround, .isArmed = true};
constexpr EntryTraits kBeam{.attack = AttackKind::Beam, .burst = kBurstOnGround, .isArmed = true};
constexpr EntryTraits kBeamBetweenPosts{.attack = AttackKind::Barrier, .burst = kBurstOnGround, .isBarrier = true};
constexpr EntryTraits kTurret{.attack = AttackKind::Guns, .burst = kBurstOfTurret, .isArmed = true};
constexpr EntryTraits kFast{.engine = kSoundBomberEngine};
constexpr EntryTraits kRammer{.isArmed = true, .isRam = true};

// Only kinds that differ from the defaults need a row, and a row names only what differs. kScout
// has none: it attacks ahead, bursts in the air and has no engine sound.
const struct {
  EntryKind kind;
  EntryTraits traits;
} kRows[] = {
    {kAce, {.burst = kBurstOfLeader, .engine = kSoundAceEngine, .isHeardFromAfar = true}},
    {kCourier, {.attack = AttackKind::Tracks, .burst = kBurstOfLeader}},
    {kDrone, {.burst = kBurstOfLeader, .engine = kSoundDroneEngine, .isHeardFromAfar = true}},
    {kInterceptor, kFast},
    {kBomber, kFast},
    {kEscort, {.engine = kSoundEscortEngine, .isHeardFromAfar = true}},
    {kRam, kRammer},
    {kFlare, {.attack = AttackKind::None}},

    {kPatrolBoat, kTurningGun},
    {kGunTower, kTurningGun},
    {kBalloonGun, kTurningGun},
    {kWarship, kBattery},
    {kMissileShip, kBattery},
    {kLightTower, kBeam},
    {kFlagship, kBattery},
    {kSentinel, kBeam},
    {kCliffGun, kTurret},
    {kMissileTower, kTurret},
    {kRiverGun, kTurret},
    {kStreetGun, kRammer},

    {kBarrier, kBeamBetweenPosts},
    {kStrongBarrier, kBeamBetweenPosts},
    {kChannelLight, kBeamBetweenPosts},
    {kAlarmLamp, {.attack = AttackKind::None, .burst = kBurstOnGround}},

    {kCruiserReactor, {.burst = kBurstOfCore}},
    {kCruiserGun, {.burst = kBurstOfTurret}},
};

std::array<EntryTraits, kKinds> MakeTraits() {
  std::array<EntryTraits, kKinds> traits{};
  // Rows are stored by kind, so their order is free; with two rows for a kind the later would win.
  for (const auto& [kind, what] : kRows) traits[kind] = what;
  return traits;
}

}  // namespace

const EntryTraits& EntryTraitsOf(int32_t kind) {
  static const std::array<EntryTraits, kKinds> traits = MakeTraits();
  // An unknown kind such as -1 or 36 gets the traits of kNobody, which has no row and so keeps the
  // defaults.
  return traits[kind >= 0 && kind < kKinds ? kind : kNobody];
}

const Static<StageKindEntry[37]> stageEntryKinds{0x82535D10};
const Static<Ptr<const StageDistanceFactor>[kStageCount]> stageDistanceFactors { 0x82536128 };

namespace {

const DataCheck kCheck{[] {
  for (const StageKindEntry& kind : stageEntryKinds) {
    KeepRecords(kind.carry);
    KeepList(kind.markerPoints);
  }
  for (const Ptr<const StageDistanceFactor>& factors : stageDistanceFactors) KeepRecords(factors, kDistanceFactors);
}};

}  // namespace

// Clamps instead of failing: -3 reads record 0, and 50 reads record 36.
const StageKindEntry& StageTableGetEntry(int32_t kind) { return stageEntryKinds[std::clamp(kind, 0, 36)]; }

const StageDistanceFactor* StageListGetEntry(int32_t point) {
  const StageDistanceFactor* const factors = stageDistanceFactors[GameStateGetStage()];
  // The null check comes before the offset, as a stage without factors has nothing to index.
  return factors ? factors + std::clamp(point, 0, kDistanceFactors - 1) : nullptr;
}

float StageStepToward(float current, float target, float share, float least, float most) {
  const float way = target - current, raw = way * share;
  float step = raw;
  if (least > 0) {
    if (std::abs(raw) < least) step = raw < 0 ? -least : least;
    step = std::min(step, way);
  }
  // The upper limit is tested on the unlimited step and keeps its sign: from 100 to 0 with a share
  // of 0.5, no lower limit and a `most` of 10, -50 becomes -10.
  if (most > 0 && std::abs(raw) > most) step = raw < 0 ? -most : most;
  return current + step;
}

}  // namespace title
