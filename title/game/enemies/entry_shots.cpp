/*
 * Turns a shot described by an entry into the parameters of a task and spawns it. EntryShotSpawn
 * first refuses shots that the session, the options or the range of kinds rule out. It then fills
 * the parameters in a fixed order: the variant sets how the shot follows its target, the kind sets
 * classes, scatter and sizes, and the sound is chosen from both. EntrySetFired is separate and
 * leaves a note in the entry for its actor.
 */
#include "title/game/enemies/entry_shots.h"

#include "title/engine/math/random.h"
#include "title/engine/math/rotation.h"
#include "title/engine/sound/sound.h"
#include "title/game/enemies/world_entry.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_placement.h"

namespace title {
namespace {

const Constant<float> kClosely{0x820030C0, 0.8f}, kWell{0x82008BF4, 0.6f}, kPlainly{0x820250B8, 0.5f};
const Constant<float> kNear{0x82001C30, 20}, kFar{0x82008C10, 50};
const Constant<float> kKeptAhead{0x82008C0C, 0.4f};
const Constant<float> kGunScatter{0x82008C1C, 0.02f}, kTurretScatter{0x8201A0B4, 0.04f};
const Constant<float> kPlacedMineRange{0x82009964, 250}, kPlacedMineSize{0x82001350, 15};
const Constant<float> kMissileGain{0x820250B8, 0.5f}, kPlacedMineGain{0x820250B4, 0.72f};
const Constant<float> kShellTurnLeft{0x8201A0B0, -0.174532925f}, kShellTurnRight{0x82009958, 0.174532925f};

void SetVariant(Task22SpawnParams& shot, int32_t variant) {
  // Defaults for variants that the switch doesn't list: a snap of 0.5 and a slack of 50.
  shot.targetSnap = kPlainly;
  shot.depthSlack = kFar;
  switch (variant) {
    case kVariantFollowsClosely:
    case kVariantFollowsWell:
      shot.targetSnap = variant == kVariantFollowsClosely ? +kClosely : +kWell;
      shot.depthSlack = kNear;
      shot.modelRow = 1;
      break;
    case kVariantFollowsFromAfar:
      shot.targetSnap = kWell;
      break;
    case kVariantKeepsAhead:
      shot.targetSnap = 1;
      shot.depthSlack = 0;
      shot.modelRow = 2;
      shot.followSide = 0;
      shot.followAhead = kKeptAhead;
  }
}

SndRequest* PlayFireSound(const Task22SpawnParams& shot) {
  switch (shot.kind) {
    case kShotEnemyMissile:
    case kShotMissileInWorld:
      // A model row is set for variants that follow closely, follow well or keep ahead, and these
      // get the guided sound. Others fall through to the plain one.
      if (shot.modelRow) return StagePlaySoundHandle(kSoundGuidedMissileStarts, 1);
      [[fallthrough]];
    case kShotShipMissile:
    case kShotBatteryMissile:
      return StagePlaySoundHandle(kSoundMissileStarts, kMissileGain);
    case kShotMine:
      return StagePlaySoundHandle(kSoundMineStarts, 1);
    case kShotPlacedMine:
      return StagePlaySoundHandle(kSoundPlacedMineStarts, kPlacedMineGain);
    case kShotShell:
      return StagePlaySoundHandle(kSoundShellStarts, 1);
    default:
      // Guns get no sound here, so the shot carries a null request.
      return nullptr;
  }
}

void SetKind(Task22SpawnParams& shot, const EntryShot& source) {
  shot.kind = source.kind;
  // Relies on the order of the kinds: those up to kShotTracker are guns, those after it count as
  // missiles.
  const bool isGun = source.kind <= kShotTracker;
  shot.classes = kEnemyShot | (isGun ? kBulletShot : kMissileShot);
  if (isGun) shot.scatter = source.kind == kShotTurret ? +kTurretScatter : +kGunScatter;
  switch (source.kind) {
    case kShotTurret:
      shot.flags |= kShotIsBeam;
      break;
    case kShotMine:
      shot.range = source.mineRange;
      shot.openSize = source.mineSize;
      break;
    case kShotPlacedMine:
      shot.range = kPlacedMineRange;
      shot.openSize = kPlacedMineSize;
      break;
    case kShotShell: {
      // A shell can't hit, and its direction is turned about the vertical axis by a random angle
      // of up to 10 degrees to either side.
      shot.flags &= ~kShotCanHit;
      Matrix turn = Matrix::Identity();
      MatrixApplyRotateY(turn, RandFloatRange(kShellTurnLeft, kShellTurnRight));
      shot.direction = turn.TransformVector(shot.direction);
    }
  }
}

}  // namespace

bool EntryShotSpawn(const StageWorldEntry& entry, const EntryShot& source) {
  if (StageRecResultActive() || StageKindOptionGate(source.kind)) return false;
  // The kinds between these two are accepted, so a new one has to be numbered within them.
  if (source.kind < kShotMount || source.kind > kShotShell) return false;

  const bool isInWorld = entry.placement->flags & kPlacedInWorld;
  Task22SpawnParams shot{.frame = int32_t(isInWorld ? ShotFrame::Stage : ShotFrame::PlayerLoosely),
                         .source = entry.id,
                         .position = source.from.muzzle,
                         .direction = source.from.direction,
                         .target = kPlayerTarget};
  // Must come before PlayFireSound, which looks at the model row set here.
  SetVariant(shot, source.variant);
  SetKind(shot, source);
  shot.sound = PlayFireSound(shot);
  // The sound already plays when the spawn is tried, so a failed spawn has to release it. The
  // result is true even then: it tells that the shot was allowed.
  if (!Task22Spawn(shot)) SndRelease(shot.sound);
  return true;
}

// StageWorldEntryActorUpdate reads these three and passes the launch on to the actor.
void EntrySetFired(StageWorldEntry& entry, int32_t kind, int32_t point) {
  entry.flags |= kEntryFired;
  entry.launchKind = kind;
  entry.launchIndex = point;
}

}  // namespace title
