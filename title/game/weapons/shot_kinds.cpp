#include "title/game/weapons/shot_kinds.h"

#include <algorithm>
#include <array>
#include <bit>
#include <ranges>
#include <set>

#include "title/engine/animation/models.h"
#include "title/engine/found/found_table.h"
#include "title/engine/found/guess.h"
#include "title/engine/models/resource_bank.h"

namespace title {
namespace {

using Kinds = std::array<ShotKindEntry, kShotKindCount>;
// The place in the list is the kind's number, and MakeRow follows the same order. The columns are
// those of ShotKindEntry: the players' missile does 20 damage, has size 4 and reach 3000, and goes
// from speed 8 by 0.4 a frame up to 22, which takes 35 frames. Shells have no create function, and
// functions left out at the end are null.
constexpr Kinds kStandIns{{
    // The players' guns.
    {10, 1, 3, 1500, 20, 0, 20, kShotIsBullet, Task22KindInitTipOffset, Task22KindMoveStraight, Task22RecDrawModel},
    {10, 1, 3, 1500, 20, 0, 20, kShotIsBullet, Task22KindInitTipOffset, Task22KindMoveStraight, Task22RecDrawModel},
    // Their missiles.
    {20, 1, 4, 3000, 8, 0.4f, 22, kShotIsMissile, Task22KindInitFlyer, Task22KindSteerFlyer, Task22RecDrawModel,
     Task22KindDestroyEffect},

    // Guns of their enemies.
    {4, 1, 3, 1500, 5, 0, 5, kShotIsBullet, Task22KindInitTipOffset, Task22KindMoveStraight, Task22KindDrawStreak},
    {2, 1, 3, 1500, 14, 0, 14, kShotIsBullet, Task22KindInitTipOffset, Task22KindMoveStraight, Task22RecDrawModel},
    {4, 1, 3, 1500, 5, 0, 5, kShotIsBullet, Task22KindInitTipOffset, Task22KindMoveStraight, Task22KindDrawStreak},
    // Their missiles.
    {15, 1, 3, 1500, 5, 0, 5, kShotIsSteered, Task22KindInitFlyer, Task22KindSteerFlyer, Task22RecDrawModel,
     Task22KindDestroyEffect},
    {15, 1, 3, 2000, 5, 0, 5, kShotIsSteered, Task22KindInitFlyer, Task22KindSteerFlyer, Task22RecDrawModel,
     Task22KindDestroyEffect},
    {15, 1, 3, 2500, 6, 0, 6, kShotIsSteered, Task22KindInitFlyer, Task22KindSteerFlyer, Task22RecDrawModel,
     Task22KindDestroyEffect},
    {15, 1, 3, 2500, 7, 0, 7, kShotIsSteered, Task22KindInitFlyer, Task22KindSteerFlyer, Task22RecDrawModel,
     Task22KindDestroyEffect},
    // Their mines.
    {20, 1, 4, 2000, 4, 0, 4, kShotIsMine, Task22KindInitDeploy, Task22KindDeploy, Task22KindDrawUndeployed,
     Task22KindDestroyLoop},
    {20, 1, 4, 2000, 5, 0, 5, kShotIsMine, Task22KindInitPlacedDeploy, Task22KindSteerDeploy, Task22KindDrawUndeployed,
     Task22KindDestroyLoop},
    // Their shells.
    {15, 1, 5, 1500, 7, 0, 7, 0, nullptr, Task22KindMoveBallistic, Task22KindDrawSpinning},

    // Guns of the scenes.
    {1, 1, 1, 3000, 20, 0, 20, kShotIsBullet, Task22KindInitTipOffset, Task22KindMoveRanged, Task22KindDrawStreakFirst},
    {1, 1, 1, 3000, 20, 0, 20, kShotIsBullet, Task22KindInitTipOffset, Task22KindMoveRanged, Task22KindDrawStreakFirst},
}};

// The records of the title's data.
constexpr int kNumbers = 5, kRoutines = 4;

/// The first word that leads to code, or to nothing, in all kinds.
int FirstRoutine() {
  constexpr int kWords = std::extent_v<decltype(ShotKindRecord::words)>;
  // A word counts as a routine if it is code in at least one kind and code or zero in all others.
  // The zero has to pass because some kinds lack a function.
  const auto isRoutine = [](int word) {
    const auto leads = [=](const ShotKindRecord& kind) { return IsCode(kind.words[word]); };
    return std::ranges::any_of(shotKindTable, leads) &&
           std::ranges::all_of(shotKindTable, [=](const auto& kind) { return !kind.words[word] || leads(kind); });
  };
  // If no word fits, the result is the number of words, which is never equal to kNumbers.
  int first = 0;
  while (first < kWords && !isRoutine(first)) ++first;
  return Guess("the first word of shots that leads to a routine", first);
}

Kinds ReadKinds() {
  constexpr int kMostDamage = 100000;
  Kinds kinds = kStandIns;
  // The five numbers are read only if the routines begin right behind them, at word 5. Elsewhere
  // the words would mean something else.
  const bool hasNumbers = FirstRoutine() == kNumbers;
  for (size_t i = 0; i < kinds.size(); ++i) {
    const ShotKindRecord& record = shotKindTable[i];
    // A record with such values is left out as a whole, flags included.
    if (record.damage < 0 || record.damage > kMostDamage || record.strength < 0) continue;
    ShotKindEntry& kind = kinds[i];
    kind.damage = record.damage;
    kind.strength = record.strength;
    kind.flags = record.flags;
    float numbers[kNumbers];
    std::ranges::transform(record.words | std::views::take(kNumbers), numbers,
                           [](uint32_t word) { return std::bit_cast<float>(word); });
    // The order of the words; ShotKindStandIn writes them in the same one.
    const auto [size, reach, speed, acceleration, topSpeed] = numbers;
    // Size and top speed may be 0, as a shot without a top speed just never gets faster. The reach
    // must be more than 0.
    const bool areSensible = std::ranges::all_of(numbers, [](float number) { return IsSensible(number); }) &&
                             size >= 0 && reach > 0 && topSpeed >= 0;
    // Damage, strength and flags from the data stay even if the five numbers are refused.
    if (!hasNumbers || !areSensible) continue;
    kind.size = size;
    kind.reach = reach;
    kind.speed = speed;
    kind.acceleration = acceleration;
    kind.topSpeed = topSpeed;
  }
  return kinds;
}

// Any number leads to a kind: a negative one to the first, one too large to the last.
int32_t NearestKind(int32_t kind) { return std::clamp<int32_t>(kind, 0, kShotKindCount - 1); }
const ShotKindEntry& KindOf(int32_t kind) {
  if (!IsGameLoaded()) return kStandIns[size_t(NearestKind(kind))];
  // Read at the first call with a game loaded and kept from then on. Later changes in
  // shotKindTable don't show.
  static const Kinds kinds = ReadKinds();
  return kinds[size_t(NearestKind(kind))];
}

// The upper 16 bits of a model's number are its bank, the lower ones its place there.
constexpr int32_t kBank = 22 << 16;
enum Model : int32_t {
  kTracer = kBank,
  kFarTracer,
  kFarthestTracer,
  kPlayerMissileModel,
  kEnemyMissileModel,
  kMineModel,
  kShellModel,
  kBoltModel,
  kSparks,  ///< one for each row
};
constexpr uint32_t kDimmedPart = kModelGlowOfShots | 3;

// A single model for the nearest distance, of the same scale on all axes; the other two places are
// empty.
constexpr ShotModelEntry Solid(int32_t model, float scale, float tipLength) {
  return {{model, kNoResource, kNoResource}, {scale, scale, scale}, tipLength, kModelGlowOfShots, kDimmedPart};
}
// Only z is drawn out. DrawStreak puts the scale in before it turns the model back, so this is the
// length along the way.
constexpr ShotModelEntry Spark(int32_t model, float length) {
  return {{model, kNoResource, kNoResource}, {1, 1, length}, 0, kModelGlowOfShots, kDimmedPart};
}
constexpr ShotModelEntry kTracers{
    {kTracer, kFarTracer, kFarthestTracer}, {1, 1, 1}, 12, kModelGlowOfShots, kDimmedPart};

using ModelRow = std::array<ShotModelEntry, kShotKindCount>;
// One entry for each kind, in the order of kStandIns. Rows differ only in the spark and in the
// size of the enemies' missiles.
constexpr ModelRow MakeRow(int32_t spark, float missileScale) {
  const ShotModelEntry missile = Solid(kEnemyMissileModel, missileScale, 1.6f);
  return {{kTracers, kTracers, Solid(kPlayerMissileModel, 1, 1.6f), Spark(spark, 3), Solid(kBoltModel, 1, 8),
           Spark(spark, 3), missile, missile, missile, missile, Solid(kMineModel, 1, 0), Solid(kMineModel, 1, 0),
           Solid(kShellModel, 1, 1), Spark(spark, 2), Spark(spark, 2)}};
}
constexpr ModelRow kModelRows[] = {MakeRow(kSparks, 1), MakeRow(kSparks + 1, 1.3f), MakeRow(kSparks + 2, 1.6f)};
// The rows lie end to end, so row 2, kind 3 is at 2 * kShotKindCount + 3, just as ShotModelOf
// counts.
const auto kModelStandIns = [] {
  std::array<ShotModelEntry, std::size(kModelRows) * kShotKindCount> models;
  std::ranges::copy(kModelRows | std::views::join, models.begin());
  return models;
}();

bool IsModelEntry(const ShotModelEntry& entry) {
  const auto isModel = [](int32_t model) { return model == kNoResource || IsModelId(uint32_t(model)); };
  const bool isShown =
      std::ranges::any_of(entry.models, [](int32_t model) { return model > 0xFFFF; });  // bank 0 has none
  // Places for models may be empty, but at least one must be filled. The scale must not be zero on
  // all axes.
  return isShown && std::ranges::all_of(entry.models, isModel) && isModel(int32_t(+entry.glowModel)) &&
         isModel(int32_t(+entry.glowPart)) && IsSensible(entry.scale) && IsSensible(entry.tipLength) &&
         entry.scale != Vec3{};
}
/// Other tables have models from everywhere.
int CountBanks(std::span<const ShotModelEntry> entries) {
  std::set<int32_t> banks;
  for (const ShotModelEntry& entry : entries) {
    for (const int32_t model : entry.models) banks.insert(model >> 16);
  }
  return int(banks.size());
}
// IsModelEntry says whether a row can be one of this table, and CountBanks helps to tell it from
// other tables whose rows pass as well.
const FoundTable<ShotModelEntry> kModels{{.name = "the models of shots",
                                          .rows = int(kModelStandIns.size()),
                                          .fits = IsModelEntry,
                                          .near = {0x820099B4, 0x82013918},
                                          .oddness = CountBanks},
                                         kModelStandIns};
/// Only the effects of a shot are seen.
constexpr ShotModelEntry kUnseen{
    {kNoResource, kNoResource, kNoResource}, {1, 1, 1}, 0, uint32_t(kNoResource), uint32_t(kNoResource)};

}  // namespace

const Static<ShotKindRecord[kShotKindCount]> shotKindTable{0x820095A8};

// The way back from ReadKinds. The number is not clamped here, so it must be that of a kind.
ShotKindRecord ShotKindStandIn(int32_t number) {
  const ShotKindEntry& kind = kStandIns[size_t(number)];
  ShotKindRecord record{.damage = kind.damage, .strength = kind.strength, .flags = kind.flags};
  const float numbers[] = {kind.size, kind.reach, kind.speed, kind.acceleration, kind.topSpeed};
  std::ranges::transform(numbers, record.words, [](float value) { return std::bit_cast<uint32_t>(value); });
  // Any place in the code does.
  const bool has[] = {kind.create != nullptr, kind.update != nullptr, kind.draw != nullptr, kind.remove != nullptr};
  // Functions that exist get addresses 16 apart, missing ones 0. They fill words 5 to 8, which is
  // where FirstRoutine has to find them; the last two words stay 0.
  for (int i = 0; i < kRoutines; ++i) {
    record.words[kNumbers + i] = has[i] ? kDataSections[0].last + 16 * uint32_t(i) : 0;
  }
  return record;
}
std::span<const ShotModelEntry> ShotModelStandIns() { return kModelStandIns; }

const ShotKindEntry& ShotKindOf(const Task22Record& record) { return KindOf(record.kind); }

const ShotModelEntry& ShotModelOf(const Task22Record& record) {
  const std::span<const ShotModelEntry> models = kModels.Rows();
  if (models.empty()) return kUnseen;
  // Rows out of range go to the nearest one, like kinds.
  const int32_t row = std::clamp<int32_t>(record.modelRow, 0, std::size(kModelRows) - 1);
  const ShotModelEntry& entry = models[size_t(row * kShotKindCount + NearestKind(record.kind))];
  // Checked at each use, so an entry that doesn't hold models shows nothing instead of reaching
  // the renderer.
  return IsModelEntry(entry) ? entry : kUnseen;
}

uint32_t Task22GetKindWord52(int32_t kind) { return KindOf(kind).flags; }
int32_t Task22GetKindWord0(int32_t kind) { return KindOf(kind).damage; }

}  // namespace title
