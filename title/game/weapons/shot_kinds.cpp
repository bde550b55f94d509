#include "title/game/weapons/shot_kinds.h"

#include <algorithm>

#include "title/engine/models/resource_bank.h"

namespace title {
namespace {

constexpr ShotKindEntry kKinds[kShotKindCount] = {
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
};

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
constexpr uint32_t kGlow = 0x022D0000, kDimmedPart = 3;

constexpr ShotModelEntry Solid(int32_t model, float scale, float tipLength) {
  return {{model, kNoResource, kNoResource}, {scale, scale, scale}, tipLength, kGlow, kGlow | kDimmedPart};
}
constexpr ShotModelEntry Spark(int32_t model, float length) {
  return {{model, kNoResource, kNoResource}, {1, 1, length}, 0, kGlow, kGlow | kDimmedPart};
}
constexpr ShotModelEntry kTracers{{kTracer, kFarTracer, kFarthestTracer}, {1, 1, 1}, 12, kGlow, kGlow | kDimmedPart};

struct ModelRow {
  ShotModelEntry kinds[kShotKindCount];
};
constexpr ModelRow MakeRow(int32_t spark, float missileScale) {
  const ShotModelEntry missile = Solid(kEnemyMissileModel, missileScale, 1.6f);
  return {{kTracers, kTracers, Solid(kPlayerMissileModel, 1, 1.6f), Spark(spark, 3), Solid(kBoltModel, 1, 8),
           Spark(spark, 3), missile, missile, missile, missile, Solid(kMineModel, 1, 0), Solid(kMineModel, 1, 0),
           Solid(kShellModel, 1, 1), Spark(spark, 2), Spark(spark, 2)}};
}
constexpr ModelRow kModels[] = {MakeRow(kSparks, 1), MakeRow(kSparks + 1, 1.3f), MakeRow(kSparks + 2, 1.6f)};

const ShotKindEntry& KindOf(int32_t kind) { return kKinds[std::clamp<int32_t>(kind, 0, kShotKindCount - 1)]; }

}  // namespace

const ShotKindEntry& ShotKindOf(const Task22Record& record) { return KindOf(record.kind); }

const ShotModelEntry& ShotModelOf(const Task22Record& record) {
  const ModelRow& row = kModels[std::clamp<int32_t>(record.modelRow, 0, std::size(kModels) - 1)];
  return row.kinds[&ShotKindOf(record) - kKinds];
}

uint32_t Task22GetKindWord52(int32_t kind) { return KindOf(kind).flags; }
int32_t Task22GetKindWord0(int32_t kind) { return KindOf(kind).damage; }

}  // namespace title
