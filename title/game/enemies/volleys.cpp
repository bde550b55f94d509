// Missiles, mines and shells of the entries.
#include "title/engine/math/angle.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/random.h"
#include "title/engine/math/rotation.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/game/actors/actor_places.h"
#include "title/game/display/radio_messages.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_shots.h"

namespace title {
namespace {

// Fires the entries' missiles, mines and shells from the launch points of their models.
// EntryFireFromMount chooses the point, lets MissileOf settle the kind of missile and Aim the
// place and direction, and then spawns the shot. Shots that really appear are shown on the actor
// and bring the next radio warning closer. The entry's `volleyCursor` remembers the point used
// last, so that volleys go round all of them.
const Constant<float> kVolleyInterval{0x82001FE0, 10};

constexpr int32_t kWarnings[] = {Cue("U003056"), Cue("U003057"), Cue("U003058")};
constexpr int32_t kLeastUntilWarning = 10, kMoreUntilWarning = 5;

/// Guns that turn fire where they aim; all others upwards.
bool Aims(const StageWorldEntry& entry) { return entry.kind == kCliffGun || entry.kind == kMissileTower; }
bool IsBattery(const StageWorldEntry& entry) {
  return entry.kind == kMissileShip || entry.kind == kFlagship || Aims(entry);
}

int32_t MissileOf(const StageWorldEntry& entry) {
  // Batteries are decided first, so being placed in the world matters for the other kinds only.
  if (IsBattery(entry)) return GameStateGetStageByte() ? kShotBatteryMissile : kShotShipMissile;
  return entry.placement->flags & kPlacedInWorld ? kShotMissileInWorld : kShotEnemyMissile;
}

GunShot Aim(const StageWorldEntry& entry, const Vec3& point) {
  if (!Aims(entry)) {
    const Matrix mount = EntryMountMatrix(entry, {entry.kind == kLightTower ? kPartLowerMount : kPartMount});
    // Fires along the mount's own upward axis, normalized so that a scaled matrix doesn't change
    // its length.
    return {mount.TransformPoint(point), Vec3Normalize(mount.Column(1))};
  }
  Matrix mount = entry.matrix;
  MatrixApplyRotateY(mount, entry.aimYaw + entry.aimYawOffset);
  // The pitch has to follow the yaw, so that it tilts the gun about the axis already turned to the
  // side.
  MatrixApplyRotateX(mount, entry.aimPitch + entry.aimPitchOffset);
  return {mount.TransformPoint(point), -Vec3Normalize(mount.Column(2))};
}

void CountShot(StageTaskWork& work) {
  // Picks a warning when the count runs out, then starts a new count of at least 10 shots.
  if (--work.untilCue.shots > 0) return;
  MsgCuePickOf({kWarnings[0], kWarnings[1], kWarnings[2]});
  work.untilCue.shots = kLeastUntilWarning + RandIntRange(0, kMoreUntilWarning);
}

}  // namespace

const ActorLaunchPoint* EntryNextLaunchPoint(const ActorLaunchPoint* points, s32& cursor) {
  constexpr int32_t kEnd = -1;
  if (!points || points->tag == kEnd) return nullptr;
  // The cursor moves before it is used: with three points and the cursor at 0 they come as 1, 2,
  // 0. Going back to 0 is valid because an empty list has already returned.
  if (points[++cursor].tag == kEnd) cursor = 0;
  return &points[cursor];
}

Matrix EntryMountMatrix(const StageWorldEntry& entry, std::initializer_list<int32_t> parts) {
  const ActorModelNode* node = nullptr;
  for (const int32_t part : parts) {
    // The parts are alternatives in order of preference: the first that the model has is used.
    // Without any, the mount is the entry's own matrix.
    if (!node) node = ActorKindGetVariant(entry.kindEntry->actorKind, 0, part);
  }
  Matrix mount = entry.matrix;
  if (node) MatrixApplyPlace(mount, node->translation, node->rotation * kRadiansPerDegree);
  return mount;
}

float EntryFireStep() { return PlayerIsSpecialMode() ? Task22SetGetFloat() : 1; }

void EntryFireFromMount(StageWorldEntry& entry, int32_t kind, int32_t variant, float mineRange, float mineSize) {
  const LaunchDesc* const launch = ActorKindGetWord(entry.kindEntry->actorKind);
  if (!launch) return;
  const ActorLaunchPoint* const point =
      kind == kShotShell ? launch->specialPoint.get() : EntryNextLaunchPoint(launch->volleyPoints, entry.volleyCursor);
  if (!point) return;

  if (kind == kShotEnemyMissile) kind = MissileOf(entry);
  // Without a shot nothing is shown as fired and no warning is counted, though the cursor may have
  // moved on.
  if (!EntryShotSpawn(entry, {kind, variant, Aim(entry, point->position), mineRange, mineSize})) return;
  EntrySetFired(entry, kind, entry.volleyCursor);
  CountShot(*StageTaskGetWork());
}

void EntryVolleyTimerStep(StageWorldEntry& entry) {
  if (entry.volleyTimer > 0) entry.volleyTimer -= EntryFireStep();
  // A timer that starts at 0 fires on the first step. Afterwards it is set to the full interval,
  // whether or not a shot came out.
  if (entry.volleyTimer > 0) return;
  EntryFireFromMount(entry, kShotShell, kVariantVolley);
  entry.volleyTimer = kVolleyInterval;
}

}  // namespace title
