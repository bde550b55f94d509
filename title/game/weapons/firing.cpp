// How the weapons of a player fire: buttons, targets, and the shots' start.
#include "title/engine/core/frame_timing.h"
#include "title/engine/input/game_input.h"
#include "title/engine/math/random.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/game/actors/actor_kinds.h"
#include "title/game/awards/awards.h"
#include "title/game/awards/option_queries.h"
#include "title/game/display/radio_messages.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_work.h"
#include "title/game/weapons/shots.h"
#include "title/game/weapons/weapon_records.h"

namespace title {
namespace {

constexpr int32_t kLeastCueDelay = 10, kCueDelaySpread = 5;

bool GunButton(WeaponSlot& slot) {
  if (!PlayerIsCurrent(slot.player)) return false;
  if (OptIsByte6Eq1() || GameInputTestButton(0, kInputGunPressed)) {
    slot.wantsFreshPress = false;
    return true;
  }
  return !slot.wantsFreshPress && GameInputTestButton(0, kInputGun);
}

bool MissileButton(const WeaponSlot& slot) {
  return PlayerIsCurrent(slot.player) && !StageRecResultActive() && GameInputTestButton(0, kInputMissilePressed);
}

void UseAmmo(WeaponEntry& entry) { entry.ammo -= entry.Kind().magazine != kUnlimitedAmmo; }

void StopLoop(WeaponSlot& slot) {
  if (!slot.loopPlays) return;
  SndStop(slot.Current().Sounds().fire);
  SndPlay(kSoundGunStops);
  slot.loopPlays = false;
}

/// The aircraft's attitude is on top of the matrix stack until MatrixPop.
void PushAttitude(int player, const Vec3& position) {
  const Vec3 angles = PlayerGetAttitude(player);
  MatrixPushIdentity();
  MatrixTranslate(position);
  MatrixRotateY(angles.y);
  MatrixRotateX(angles.x);
  MatrixRotateZ(angles.z);
}

ShotFrame MissileFrame(int32_t target) {
  if (target != kNoTarget) return StageObjIsAnchorNoOffset(target) ? ShotFrame::Stage : ShotFrame::PlayerLoosely;
  return GameStateGetStage() != kFortressStage && GameStateGetStageByte() ? ShotFrame::Stage : ShotFrame::PlayerLoosely;
}

void Launch(WeaponSlot& slot) {
  WeaponEntry& entry = slot.Current();
  const WeaponKind& kind = entry.Kind();
  const LaunchDesc* const launch = ActorKindGetWord(PlayerGetAircraftParam());
  const ActorLaunchPoint* const points = !launch ? nullptr : slot.index == 0 ? launch->points : launch->volleyPoints;
  if (!points) return;

  Task22SpawnParams shot{.player = slot.player,
                         .kind = int32_t(WeaponAim(kind.aim)),
                         .classes = slot.player == 0 ? kFirstPlayerShot : kSecondPlayerShot,
                         .target = slot.target,
                         .targetSnap = 1,
                         .scatter = kind.scatter};
  if (PlayerIsSpecialMode()) shot.flags |= kShotInSpecialMode;
  if (slot.salvo) shot.flags |= kShotInSalvo;
  if (PlayerGetRoll().isRolling) shot.flags |= kShotInRoll;
  if (GameStateTestFlag23()) shot.flags |= kShotGlowsByPlayer;

  Vec3 offset = points[0].position;
  if (slot.index == 1) {
    if (entry.side != -1) offset = points[1].position;
    shot.spread = entry.side;
    entry.side = -entry.side;
  }
  const Vec3 position = PlayerGetPosition(slot.player);
  PushAttitude(slot.player, position);
  shot.position = MatrixTransformPoint(offset);
  const Vec3 ahead = Vec3Normalize(MatrixTransformFixedDir());
  MatrixPop();

  switch (kind.aim) {
    case WeaponAim::Point: {
      const Vec3 aim = PlayerGetAimPoint();
      shot.kind = GameStateGetStageByte() ? kShotGunFlownThrough : kShotGun;
      shot.classes |= kBulletShot;
      shot.frame = int32_t(ShotFrame::Player);
      shot.direction = Vec3Normalize({aim.x - position.x, aim.y - position.y, aim.z});
      slot.returnDelay = -1;
      break;
    }
    case WeaponAim::Ahead:
      shot.classes |= kMissileShot;
      shot.frame = int32_t(MissileFrame(slot.target));
      shot.direction = ahead;
      if (PlayerControlsActive() && !PlayerIsSpecialMode() && !OptIsByte3Eq2()) slot.returnDelay = kAmmoReturnDelay;
      if (slot.target != kNoTarget && PlayerIsSpecialMode()) ScoreAddTally(slot.player, false);
      break;
    default:
      shot.direction = {0, 0, -1};
  }
  Task22Spawn(shot);
}

void FireAtTarget(WeaponSlot& slot) {
  WeaponEntry& entry = slot.Current();
  slot.cooldown = static_cast<float>(FrameScale(entry.Kind().cooldown));
  slot.target = StageListLowestPendingId();
  if (slot.target == kNoTarget) {
    ScoreBump60(slot.player);
  } else {
    StageObjStepCounter(slot.target, true);
  }
  if (!PlayerIsSpecialMode() && !slot.salvo && !OptIsByte3Eq2()) UseAmmo(entry);
  Launch(slot);
  if (!slot.salvo) SndPlay(entry.Sounds().fire);
}

void FireAtAllTargets(WeaponSlot& slot) {
  int count = 0;
  for (; StageListLowestPendingId() >= 0; ++count) {
    if (!Task4SlotCanFire(slot)) {
      StageListFreezeCounters();
      break;
    }
    slot.fires = true;
    FireAtTarget(slot);
  }
  if (count > 0) SndPlay(count == 1 ? kSoundSalvo : kSoundSalvoAtSeveral);
}

void AnnounceMissile(WeaponSlot& slot) {
  if (StageListLowestPendingId() == kNoTarget || --slot.cueDelay >= 1) return;
  if (RandIntRange(0, 1) == 0) {
    MsgCuePickOf({Cue("U002014"), Cue("U002015"), Cue("U002016"), Cue("U002017")});
  } else {
    MsgCuePickOf({Cue("U003052"), Cue("U003053"), Cue("U003054"), Cue("U003055")});
  }
  slot.cueDelay = RandIntRange(0, kCueDelaySpread) + kLeastCueDelay;
}

}  // namespace

void Task4RapidHandler(WeaponSlot& slot) {
  const bool isHeld = GunButton(slot);
  slot.fires = isHeld && slot.cooldown <= 0 && Task4SlotCanFire(slot);
  if (!isHeld || !Task4SlotCanFire(slot)) StopLoop(slot);
  if (!slot.fires) return;

  WeaponEntry& entry = slot.Current();
  if (entry.Sounds().fire != kNoSound && !slot.loopPlays) {
    SndPlay(entry.Sounds().fire);
    slot.loopPlays = true;
  }
  slot.cooldown = static_cast<float>(FrameScale(entry.Kind().cooldown));
  UseAmmo(entry);
  Launch(slot);
}

void Task4LockHandler(WeaponSlot& slot) {
  const int32_t ammo = slot.Current().ammo;
  const bool firesByItself = OptIsByte4Eq1() && PlayerIsCurrent(slot.player);
  const bool isPressed =
      MissileButton(slot) || (firesByItself && StageListLowestPendingId() > 0 && (ammo >= 1 || PlayerIsSpecialMode()));
  if (isPressed && PlayerControlsActive() && !PlayerIsSpecialMode() && ammo < 1) SndPlay(kSoundNoAmmunition);
  slot.fires = isPressed && slot.cooldown <= 0 && Task4SlotCanFire(slot);
  if (slot.fires) {
    AnnounceMissile(slot);
    AwardCounterInc3();
  }
  if (slot.salvo) {
    FireAtAllTargets(slot);
  } else if (slot.fires) {
    FireAtTarget(slot);
  }
}

}  // namespace title
