// The guns and beams of the entries.

#include "title/engine/core/frame_timing.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/engine/sound/sound.h"
#include "title/game/actors/actor_places.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/enemies/entry_shots.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

// In frames.
const Constant<float> kMountInterval{0x82000F34, 2}, kTurretInterval{0x82001994, 5}, kTrackerInterval{0x82001784, 4};

const Constant<float> kGunRange{0x8201A088, 1000}, kBatteryRange{0x8201A130, 1200};
const Constant<float> kAimShare{0x82008C0C, 0.4f};
const Constant<float> kLeastTurn{0x8200990C, -1.57079633f}, kMostTurn{0x820023A0, 1.57079633f};  ///< in a second
const Constant<float> kBeamLength{0x8200992C, 1500}, kBeamRadius{0x82001FE0, 10};

const Constant<float> kTrackedCone{0x8201A134, 0.8660254f};  ///< its cosine
const Constant<float> kLeadSide{0x82000F80, 0.16f}, kLeadHeight{0x820098F4, 0.12f};
constexpr int32_t kFiresAhead = 6;  ///< a variant of tracking guns

Vec3 PlayerPosition() { return StageTaskGetWork()->playerPosition; }

/// Plays its track over and over, which sweeps the gun.
void EntryMotionAimOffsets(StageWorldEntry& entry) {
  // Starting from 0 makes the gun point straight when its path isn't held or the track has no
  // pose.
  entry.aimPitchOffset = entry.aimYawOffset = 0;
  if (!(entry.flags & kEntryPathHeld)) return;
  if (MotionIsAtEnd(entry.motion)) MotionStart(entry.motion, entry.placement->motion);
  // The sweep stands still until the entry has fully appeared.
  MotionAdvance(entry.motion, entry.appearTimer > 0 ? 0 : entry.motionRate * entry.timeStep);
  entry.motionTime = MotionGetTime(entry.motion);
  const std::optional<MotionPose> pose = MotionEvaluate(entry.motion);
  if (!pose) return;
  entry.aimPitchOffset = pose->angles.x;
  // Mirroring swaps left and right, so the pitch keeps its sign.
  entry.aimYawOffset = entry.placement->flags & kPlacementMirrored ? -pose->angles.y : +pose->angles.y;
}

/// Whether the player is too far away. Its script waits as long.
bool Holds(StageWorldEntry& entry, float range) {
  if (entry.playerDistance <= (entry.fireRange > 0 ? +entry.fireRange : range)) return false;
  // Keeps the delay one step ahead of the script's clock, renewed in each update that the player
  // is out of range.
  entry.scriptDelay = entry.scriptTime + entry.timeStep;
  return true;
}

// If the shot is refused, the timer isn't set again, so the next update tries at once, though from
// the following launch point. The cursor names the point just used, because EntryNextLaunchPoint
// has already moved it.
void Shoot(StageWorldEntry& entry, int32_t kind, const GunShot& shot, float interval) {
  if (!EntryShotSpawn(entry, {.kind = kind, .from = shot})) return;
  EntrySetFired(entry, kind, entry.mountCursor);
  entry.fireTimer = interval;
}

void PlayLoop(StageWorldEntry& entry, Sound sound) {
  // May be called in each update: a loop that has a handle isn't started twice.
  if (!entry.sndLoopA) entry.sndLoopA = StagePlaySoundHandle(sound, 1);
}

/// The guns in the wings and the nose of an aircraft.
void FireAhead(StageWorldEntry& entry) {
  if (entry.flags & kEntryCeasesFire) return;
  if (entry.flags & kEntryArmed) {
    EntryMountFireStep(entry);
    if (!StageKindOptionGate(kShotMount)) PlayLoop(entry, kSoundEnemyGun);
  }
  if (entry.flags & kEntryVolleys) EntryVolleyTimerStep(entry);
}

/// Whether the player is in front of it.
bool SeesPlayer(const StageWorldEntry& entry) {
  const ActorModelNode* const mount = ActorKindGetVariant(entry.kindEntry->actorKind, 0, kPartMount);
  const Vec3 offset = mount ? mount->translation : Vec3{};
  const float length = Length(offset);
  Vec3 muzzle = entry.position;
  // The matrix gives just the direction. Multiplying by the offset's own length keeps a scale in
  // the matrix from moving the muzzle.
  if (length > 0) muzzle += Vec3Normalize(entry.matrix.TransformVector(offset)) * length;
  const Vec3 way = PlayerPosition() - muzzle;
  // Compares without dividing by the length: at a distance of 100 the product must exceed 86.6,
  // which is a cone of 30 degrees to each side. A distance of 0 fails the test.
  return Dot(Vec3Normalize(entry.matrix.Column(2)), way) > kTrackedCone * Length(way);
}

std::optional<GunShot> Track(StageWorldEntry& entry) {
  // Without a target the aim stays as it is.
  if (entry.shotVariant == kFiresAhead) return EntryAimFire(entry, GunMode::Fire);
  // Returning here also stops the fire timer, which EntryAimFire counts down.
  if (!(entry.flags & kEntryArmed) || !SeesPlayer(entry)) return {};
  const Vec3 way = PlayerPosition() - entry.position;
  Vec3& lead = entry.pairVector;
  // The aim trails behind the player, so that he can dodge. From 0 towards 100 sideways it goes to
  // 16, then to 29.44; in height it is slower, and the depth is taken over at once.
  lead = {lead.x + (way.x - lead.x) * kLeadSide, lead.y + (way.y - lead.y) * kLeadHeight, way.z};
  const Vec3 target = entry.position + lead;
  return EntryAimFire(entry, GunMode::Fire, &target);
}

}  // namespace

void EntryMountFireStep(StageWorldEntry& entry) {
  const LaunchDesc* const launch = ActorKindGetWord(entry.kindEntry->actorKind);
  if (!launch || !launch->points) return;
  // With a fire step of 1 and an interval of 2, the timer goes from 2 to 1 to 0, so the gun fires
  // in every second update.
  if (entry.fireTimer > 0) entry.fireTimer -= EntryFireStep();
  if (entry.fireTimer > 0) return;
  const ActorLaunchPoint* const point = EntryNextLaunchPoint(launch->points, entry.mountCursor);
  if (!point) return;
  const Vec3 ahead = -Vec3Normalize(entry.matrix.Column(2));
  Shoot(entry, kShotMount, {entry.matrix.TransformPoint(point->position), ahead}, kMountInterval);
}

// Turns the gun in each call with a target, but returns a shot only in Fire mode when the timer
// has run out. The caller has to spawn it and set the timer, as Shoot does. Turn mode needs volley
// points and leaves timer and cursor alone.
std::optional<GunShot> EntryAimFire(StageWorldEntry& entry, GunMode mode, const Vec3* target) {
  const LaunchDesc* const launch = ActorKindGetWord(entry.kindEntry->actorKind);
  if (!launch || !(mode == GunMode::Fire ? launch->points : launch->volleyPoints)) return {};
  const ActorLaunchPoint* point = nullptr;
  if (mode == GunMode::Fire) {
    if (entry.fireTimer > 0) entry.fireTimer -= EntryFireStep();
    if (entry.fireTimer <= 0) point = EntryNextLaunchPoint(launch->points, entry.mountCursor);
  }

  // Taken before the gun turns, so the angles to the target count from its rest position and can
  // be compared with aimPitch and aimYaw.
  Matrix mount = EntryMountMatrix(entry, {kPartMount, kPartLowerMount});
  if (target) {
    Vec3 angles{};
    VecToAngles(MatrixInverse(mount).TransformPoint(*target), &angles);
    const float least = FrameScaleFloat(kLeastTurn), most = FrameScaleFloat(kMostTurn);
    entry.aimPitch = StageStepToward(entry.aimPitch, angles.x, kAimShare, least, most);
    entry.aimYaw = StageStepToward(entry.aimYaw, angles.y, kAimShare, least, most);
  }
  if (!point) return {};
  // Yaw comes first, so that the pitch axis turns with the gun. The sweep's offsets are added here
  // and not stored in the aim, or they would pile up.
  MatrixApplyRotateY(mount, entry.aimYaw + entry.aimYawOffset);
  MatrixApplyRotateX(mount, entry.aimPitch + entry.aimPitchOffset);
  return GunShot{mount.TransformPoint(point->position), -Vec3Normalize(mount.Column(2))};
}

void EntryGunUpdate(StageWorldEntry& entry) {
  EntryMotionAimOffsets(entry);
  // Holds must be asked first, as it also delays the script of a gun that has ceased fire.
  if (Holds(entry, kGunRange) || entry.flags & kEntryCeasesFire) return;
  const Vec3 player = PlayerPosition();
  const auto shot = EntryAimFire(entry, GunMode::Fire, entry.flags & kEntryAimsAtPlayer ? &player : nullptr);
  // An unarmed gun has turned by now; its shot is dropped.
  if (!(entry.flags & kEntryArmed)) return;
  if (shot) Shoot(entry, kShotTurret, *shot, kTurretInterval);
  if (entry.flags & kEntryFired) PlayLoop(entry, kSoundTurretGun);
}

// Nothing here sets the fire timer, so once that has run out the beam is on in each update within
// range.
void EntryBeamUpdate(StageWorldEntry& entry) {
  EntryMotionAimOffsets(entry);
  if (Holds(entry, kGunRange) || entry.kind == kLightTower) return;
  const Vec3 player = PlayerPosition();
  const auto beam = EntryAimFire(entry, GunMode::Fire, entry.flags & kEntryAimsAtPlayer ? &player : nullptr);
  // When the flag is already set, testing again could clear it: a beam that misses would undo the
  // hit of another.
  if (!beam || GameStateTestMask(kContinueScreen | kGameOverScreen) || PlayerGetFlag15()) return;
  PlayerSetFlag15(PlayerSegmentHits({beam->muzzle + beam->direction * kBeamLength, kBeamRadius, beam->muzzle}));
}

void EntryTrackGunUpdate(StageWorldEntry& entry) {
  // Comes before the test for ceased fire, so that the gun goes on following the player.
  const std::optional<GunShot> shot = Track(entry);
  if (entry.flags & kEntryCeasesFire) return;
  if (entry.flags & kEntryArmed) {
    if (shot) Shoot(entry, kShotTracker, *shot, kTrackerInterval);
    if (entry.flags & kEntryFired && !StageKindOptionGate(kShotMount)) PlayLoop(entry, kSoundEnemyGun);
  }
  if (entry.flags & kEntryVolleys) EntryVolleyTimerStep(entry);
}

void EntryAttack(StageWorldEntry& entry) {
  if (!(entry.flags & kEntryHasActor)) return;
  switch (EntryTraitsOf(entry.kind).attack) {
    case AttackKind::None:
      break;
    case AttackKind::Tracks:
      return EntryTrackGunUpdate(entry);
    case AttackKind::Ahead:
      return FireAhead(entry);
    case AttackKind::Guns:
      return EntryGunUpdate(entry);
    case AttackKind::Battery: {
      const Vec3 player = PlayerPosition();
      // Turn mode yields no shot, so there is no result to use. A missile ship passes no target
      // and keeps its aim.
      EntryAimFire(entry, GunMode::Turn, entry.kind == kMissileShip ? nullptr : &player);
      // Called for the script's delay alone; the answer doesn't matter.
      Holds(entry, kBatteryRange);
      break;
    }
    case AttackKind::Beam:
      return EntryBeamUpdate(entry);
    case AttackKind::Barrier:
      Holds(entry, kGunRange);
  }
}

}  // namespace title
