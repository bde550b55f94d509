// How the weapons of a player fire: buttons, targets, and the shots' start.
#include <optional>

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

// Holding the button is enough to go on firing, unless the slot wants a fresh press: then only a
// new press, or the option that fires without the button, gets it going again.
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

// The comparison counts as 1 or 0, so a weapon with an unlimited magazine keeps its number.
void UseAmmo(WeaponEntry& entry) { entry.ammo -= entry.Kind().magazine != kUnlimitedAmmo; }

void StopLoop(WeaponSlot& slot) {
  // This is called in every update without firing, so the check is what keeps the stopping sound
  // to one for each loop.
  if (!slot.loopPlays) return;
  SndStop(slot.Current().Sounds().fire);
  SndPlay(kSoundGunStops);
  slot.loopPlays = false;
}

struct Muzzle {
  Vec3 position, ahead;
};
/// Where the next shot leaves the aircraft. Nothing when it can't from this one.
std::optional<Muzzle> FindMuzzle(const WeaponSlot& slot) {
  const LaunchDesc* const launch = ActorKindGetWord(PlayerGetAircraftParam());
  if (!launch) return {};
  const ActorLaunchPoint* const points = slot.index == 0 ? launch->points : launch->volleyPoints;
  if (!points) return {};
  // Side -1 uses the first point, and the other side the second. Launch changes the side after
  // each shot, so the shots of this slot alternate between the two.
  const bool isSecond = slot.index == 1 && slot.Current().side != -1;
  const Vec3 angles = PlayerGetAttitude(slot.player);
  MatrixPushIdentity();
  MatrixTranslate(PlayerGetPosition(slot.player));
  MatrixRotateY(angles.y);
  MatrixRotateX(angles.x);
  MatrixRotateZ(angles.z);
  // Both transforms use the matrix on top of the stack, so the muzzle has to be worked out before
  // the pop.
  const Muzzle muzzle{MatrixTransformPoint(points[isSecond].position), Vec3Normalize(MatrixTransformFixedDir())};
  MatrixPop();
  return muzzle;
}

ShotFrame MissileFrame(int32_t target) {
  // With a target the target alone decides the frame. The stage is asked only for a missile
  // without one.
  if (target != kNoTarget) return StageObjIsAnchorNoOffset(target) ? ShotFrame::Stage : ShotFrame::PlayerLoosely;
  return GameStateGetStage() != kFortressStage && GameStateGetStageByte() ? ShotFrame::Stage : ShotFrame::PlayerLoosely;
}

uint32_t ShotFlags(const WeaponSlot& slot) {
  uint32_t flags = kShotCanHit | kShotMeetsScenery;
  if (PlayerIsSpecialMode()) flags |= kShotInSpecialMode;
  if (slot.salvo) flags |= kShotInSalvo;
  if (PlayerGetRoll().isRolling) flags |= kShotInRoll;
  if (GameStateTestFlag23()) flags |= kShotGlowsByPlayer;
  return flags;
}

Task22SpawnParams Describe(const WeaponSlot& slot, const Muzzle& muzzle) {
  const WeaponKind& kind = slot.Current().Kind();
  // What is set here suits any weapon. Guns and missiles then replace the direction and add their
  // class and frame below.
  Task22SpawnParams shot{.flags = ShotFlags(slot),
                         .player = slot.player,
                         .kind = int32_t(WeaponAim(kind.aim)),
                         .classes = slot.player == 0 ? kFirstPlayerShot : kSecondPlayerShot,
                         .position = muzzle.position,
                         .direction = {0, 0, -1},
                         .target = slot.target,
                         .targetSnap = 1,
                         .scatter = kind.scatter};
  if (slot.index == 1) shot.side = slot.Current().side;
  if (kind.aim == WeaponAim::Point) {
    const Vec3 aim = PlayerGetAimPoint(), player = PlayerGetPosition(slot.player);
    shot.kind = GameStateGetStageByte() ? kShotGunFlownThrough : kShotGun;
    shot.classes |= kBulletShot;
    shot.frame = int32_t(ShotFrame::Player);
    shot.direction = Vec3Normalize({aim.x - player.x, aim.y - player.y, aim.z});
  } else if (kind.aim == WeaponAim::Ahead) {
    shot.classes |= kMissileShot;
    shot.frame = int32_t(MissileFrame(slot.target));
    shot.direction = muzzle.ahead;
  }
  return shot;
}

void Launch(WeaponSlot& slot) {
  const std::optional<Muzzle> muzzle = FindMuzzle(slot);
  if (!muzzle) return;
  // Describe reads the slot's side and target, so the side may only be changed after this.
  Task22Spawn(Describe(slot, *muzzle));
  WeaponEntry& entry = slot.Current();
  if (slot.index == 1) entry.side = -entry.side;
  if (entry.Kind().aim == WeaponAim::Point) {
    slot.returnDelay = -1;
  } else if (entry.Kind().aim == WeaponAim::Ahead) {
    // In special mode and with that option FireAtTarget takes no ammunition, and accordingly no
    // return delay is started here.
    if (PlayerControlsActive() && !PlayerIsSpecialMode() && !OptIsByte3Eq2()) slot.returnDelay = kAmmoReturnDelay;
    if (slot.target != kNoTarget && PlayerIsSpecialMode()) ScoreAddTally(slot.player, false);
  }
}

void FireAtTarget(WeaponSlot& slot) {
  WeaponEntry& entry = slot.Current();
  slot.cooldown = static_cast<float>(FrameScale(entry.Kind().cooldown));
  // The target is kept in the slot because Describe and Launch read it from there. A missile
  // without a target is still fired, but is counted by ScoreBump60.
  slot.target = StageListLowestPendingId();
  if (slot.target == kNoTarget) {
    ScoreBump60(slot.player);
  } else {
    StageObjStepCounter(slot.target, true);
  }
  // Missiles of a salvo cost no ammunition, and their sound is left to FireAtAllTargets.
  if (!PlayerIsSpecialMode() && !slot.salvo && !OptIsByte3Eq2()) UseAmmo(entry);
  Launch(slot);
  if (!slot.salvo) SndPlay(entry.Sounds().fire);
}

void FireAtAllTargets(WeaponSlot& slot) {
  int count = 0;
  // The next target is looked up again for each missile, as every launch steps the counter of the
  // one it was meant for.
  for (; StageListLowestPendingId() >= 0; ++count) {
    if (!Task4SlotCanFire(slot)) {
      // Targets that haven't got all their missiles would otherwise stay pending after the salvo
      // had to break off.
      StageListFreezeCounters();
      break;
    }
    // The handler may have left this false, since a salvo is fired without looking at the button.
    slot.fires = true;
    FireAtTarget(slot);
  }
  // One sound stands for the whole salvo: three missiles give kSoundSalvoAtSeveral once.
  if (count > 0) SndPlay(count == 1 ? kSoundSalvo : kSoundSalvoAtSeveral);
}

void AnnounceMissile(WeaponSlot& slot) {
  // Only shots with a target in sight count down, as the delay isn't touched otherwise. From a
  // delay of 10 the tenth such shot brings a message.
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
  // The cooldown is left out here on purpose of the loop: it has to play on between two shots, and
  // ends only when the button is let go or the slot can't fire.
  if (!isHeld || !Task4SlotCanFire(slot)) StopLoop(slot);
  if (!slot.fires) return;

  WeaponEntry& entry = slot.Current();
  // The sound is a loop, so it is started with the first shot and not again while loopPlays is
  // set.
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
  // Firing by itself asks for ammunition or special mode here. Without that, an empty slot would
  // play the sound below in each update with a target, and not just when the button is pressed.
  const bool isPressed =
      MissileButton(slot) || (firesByItself && StageListLowestPendingId() > 0 && (ammo >= 1 || PlayerIsSpecialMode()));
  if (isPressed && PlayerControlsActive() && !PlayerIsSpecialMode() && ammo < 1) SndPlay(kSoundNoAmmunition);
  slot.fires = isPressed && slot.cooldown <= 0 && Task4SlotCanFire(slot);
  if (slot.fires) {
    // This has to come before the launch, because it looks for a pending target, and the missile
    // may take the last one.
    AnnounceMissile(slot);
    AwardCounterInc3();
  }
  // A salvo doesn't depend on slot.fires: it goes on to all pending targets even when no button
  // was pressed.
  if (slot.salvo) {
    FireAtAllTargets(slot);
  } else if (slot.fires) {
    FireAtTarget(slot);
  }
}

}  // namespace title
