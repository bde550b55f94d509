// How the entries of a stage fire: every weapon of theirs comes down to EntryShotSpawn.
#pragma once

#include <initializer_list>

#include "title/game/enemies/entry_steps.h"
#include "title/game/weapons/shots.h"

namespace title {

struct ActorLaunchPoint;

constexpr int32_t kShotMissileInWorld = 7;  ///< kShotEnemyMissile of an entry that stands in the world
constexpr int32_t kPartLowerMount = 48;     ///< of actors without a kPartMount

/// How well a shot follows the player, and how it looks. Others are like 6.
enum ShotVariant : int32_t {
  kVariantFollowsClosely = 1,
  kVariantFollowsWell = 2,
  kVariantFollowsFromAfar = 3,
  kVariantKeepsAhead = 5,
  kVariantPlain = 6,
  kVariantVolley = 8,
};

struct EntryShot {
  int32_t kind;  ///< ShotKind, one of the enemies'
  int32_t variant = kVariantPlain;
  GunShot from;
  float mineRange = 0, mineSize = 0;
};
/// False when enemies may not fire this now.
bool EntryShotSpawn(const StageWorldEntry& entry, const EntryShot& shot);
/// Notes for the entry's actor what was fired, and from which of its launch points.
void EntrySetFired(StageWorldEntry& entry, int32_t kind, int32_t point);

/// Fires a missile, a mine or a shell from the next launch point.
void EntryFireFromMount(StageWorldEntry& entry, int32_t kind, int32_t variant, float mineRange = 0, float mineSize = 0);

/// The launch point after the one that the cursor names; they take turns. Null without any.
const ActorLaunchPoint* EntryNextLaunchPoint(const ActorLaunchPoint* points, s32& cursor);
/// Where one of its parts is, before it aims. Without the part: where the entry is.
Matrix EntryMountMatrix(const StageWorldEntry& entry, std::initializer_list<int32_t> parts);
/// Frames that its guns count in this update.
float EntryFireStep();

/// What an entry does to the player, by its kind.
void EntryAttack(StageWorldEntry& entry);

}  // namespace title
