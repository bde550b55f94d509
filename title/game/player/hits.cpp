// What hits the aircraft, what that costs, and when it falls.
#include <algorithm>
#include <numbers>

#include "title/engine/core/frame_timing.h"
#include "title/engine/input/pad.h"
#include "title/engine/math/angle.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/collision_file.h"
#include "title/engine/world/stage_place.h"
#include "title/game/actors/actor.h"
#include "title/game/awards/option_queries.h"
#include "title/game/display/radio_messages.h"
#include "title/game/enemies/entry_steps.h"
#include "title/game/player/camera.h"
#include "title/game/player/player_steps.h"
#include "title/game/saves/play_stats.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"
#include "title/game/session/stage_table.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

// Seconds.
constexpr float kStaggerTime = 1, kWindowTime = 2;
constexpr float kSoundGap = 0.5f, kVoiceGap = 16;

// Angles are in radians and measured from straight ahead, so kHeadOn comes to 30 degrees and
// kGlancing to 60.
constexpr float kRightAngle = std::numbers::pi_v<float> / 2;
constexpr float kHeadOn = kRightAngle / 3, kGlancing = 2 * kRightAngle / 3;  ///< from straight ahead
constexpr int32_t kScrape = 5;                                               ///< what any other contact costs

constexpr float kShotScale = 0.01f;  ///< enemies' shots do their damage in hundredths of a full shield
constexpr float kBodyReach = 0.5f;   ///< of the sphere around the aircraft

constexpr float kLightRumble = 0.4f, kStrongRumble = 0.8f;
constexpr int32_t kRumbleFrames = 10;

constexpr int32_t kBodySource = 6;
constexpr int32_t kMostIcons = 6;

int32_t Rounded(float damage) { return ToInt(damage + 0.5f); }

// Goes by hitSource, which holds the kind of the shot that struck last, or kBodySource after a
// contact with a body. FindHits has to set it before a sound or a rumble is chosen.
bool IsByBullet(const PlayerRecord& player) { return Task22GetKindWord52(player.hitSource) & kShotIsBullet; }

/// Whether a cue may be heard again; then it keeps quiet for a while.
bool TakeCue(s32& cooldown, float gap) {
  // The gap starts only when a cue is granted. A refused one leaves the cooldown as it is, so
  // steady contact can't keep a cue silent for ever.
  if (cooldown > 0) return false;
  cooldown = FrameScale(gap);
  return true;
}

void PlayHitSound(PlayerRecord& player) {
  if (TakeCue(player.hitSoundCooldown, kSoundGap)) SndPlay(IsByBullet(player) ? kSoundPlayerHitByGun : kSoundPlayerHit);
}

Sound ContactSound(uint32_t surface) {
  // A surface may have several of these bits; the first match in this order decides. One without
  // any of them sounds like ground.
  if (surface & kSurfaceEarth) return kSoundTouchGround;
  if (surface & kSurfaceMetal) return kSoundTouchMetal;
  if (surface & kSurfaceRock) return kSoundTouchRock;
  if (surface & kSurfaceIce) return kSoundTouchIce;
  return kSoundTouchGround;
}

// Gives 0 without a collision, otherwise at least kScrape. With a shieldMax of 100, a
// contactOffset of {0, 0, -1} lies at 0 degrees and costs 100, {1, 0, -1} at 45 degrees costs 50,
// and {1, 0, 0} at 90 degrees costs 5. The sound and the score count happen here, so they also
// come while the aircraft is staggering and takes no damage.
int32_t PlayerTerrainHit(PlayerRecord& player) {
  if (!(player.flags & kPlayerCollided)) return 0;
  int32_t damage = kScrape;
  if (player.flags & kPlayerFaceContact) {
    // The angle is taken from the world's negative z axis, not from where the nose points at the
    // moment.
    const float angle = VecAngleBetween(player.contactOffset, {0, 0, -1});
    if (angle < kHeadOn) {
      damage = player.shieldMax;
    } else if (angle < kGlancing) {
      damage = player.shieldMax / 2;
    }
  }
  if (TakeCue(player.contactSoundCooldown, kSoundGap)) SndPlay(ContactSound(player.contactSurface));
  ScoreBump80(player.index);
  return damage;
}

// Tests the aircraft against the bodies in the stage. The contact tells its damage as a part of
// the full shield: 0.25 with a shieldMax of 200 costs 50. Without bounds from the actor there is
// no reach to test with, and so no hit.
int32_t PlayerBodyHit(PlayerRecord& player) {
  const std::optional<Sphere> bounds = ActorQueryVec4(player.actorHandle);
  if (!bounds) return 0;
  const Matrix& model = player.modelMatrix;
  // The third column of the model matrix points backwards. It has to be normalized because
  // PlaceModel multiplies the rotation by modelScale.
  const Vec3 ahead = Vec3Normalize({-model[0][2], -model[1][2], -model[2][2]});
  const PlayerContact contact =
      StageWorldTestPlayer({player.position, player.flight.hitRadius}, ahead, kBodyReach * bounds->radius);
  // Written this way round so that a damage that is not a number also counts as no hit.
  if (!(contact.damage > 0)) return 0;
  player.hitPoint = contact.position;
  return Rounded(static_cast<float>(player.shieldMax) * contact.damage);
}

// Takes the first enemy shot that touches the aircraft and leaves the others for later frames, so
// at most one shot costs anything per call. Its damage is in hundredths: 30 with a shieldMax of
// 200 costs 60.
int32_t PlayerFireHit(PlayerRecord& player) {
  const Sphere aircraft{player.position, player.flight.hitRadius};
  Task22Record* shot = Task22FindRootByMask(kEnemyShot);
  while (shot && !Task22HitTest(*shot, aircraft)) shot = Task22FindChildByMask(*shot, kEnemyShot);
  if (!shot) return 0;
  // Marks the shot as having hit the player; hitRecord keeps pointing to it, and FindHits reads
  // its kind and position from there.
  Task22RecordSetFlags(*shot, kHitPlayer);
  player.hitRecord = shot;
  player.hitPoint = shot->previousWorldPosition;
  return Rounded(static_cast<float>(shot->damage) * static_cast<float>(player.shieldMax) * kShotScale);
}

// Takes the damage from the shield, which stops at 0, and adds it to a window of kWindowTime. If
// the window's sum reaches the threshold, the aircraft staggers and the sum starts again from 0.
// Scenery adds to the sum too, but never sets off the staggering itself.
void PlayerApplyDamage(PlayerRecord& player, int32_t damage, HitKind kind) {
  const bool isTerrain = kind == HitKind::Terrain;
  if (!isTerrain) {
    // These options spare the player only what enemies do; scenery costs its full price. The
    // halving drops the remainder, so 5 becomes 2.
    if (OptIsByte8Eq3()) return;
    if (OptIsByte8Eq1()) damage /= 2;
  }
  player.damageThisFrame += damage;
  player.shield = std::max(player.shield - damage, 0);
  player.windowDamage += damage;
  // The first hit opens the window and later ones don't prolong it. PlayerHitUpdate clears the sum
  // when it runs out.
  if (player.windowFrames <= 0) player.windowFrames = FrameScale(kWindowTime);

  const float threshold = static_cast<float>(Task22GetKindWord0(kShotMine)) * Task22SetGetDamageScale();
  if (isTerrain || static_cast<float>(player.windowDamage) < threshold) return;
  player.staggerFrames = FrameScale(kStaggerTime * player.staggerFactor);
  player.recoveryFrames = FrameScale(1);
  player.windowDamage = 0;
  player.flags |= kPlayerStaggers;
}

// All that struck in one frame. The damage is added up, while the kind is that of the last test
// that found something: scenery, then a body, then a shot. isBody stays set even if a shot
// follows.
struct Hit {
  int32_t damage = 0;
  HitKind kind = HitKind::None;
  bool isBody = false;
};

/// `isSafe`: hits are felt, but do no damage.
Hit FindHits(PlayerRecord& player, bool isSafe) {
  Hit hit;
  const bool isStageOver = StageRecResultActive();
  if (const int32_t damage = PlayerTerrainHit(player); damage > 0) {
    PlayerRumble(player, kLightRumble, kRumbleFrames, 0);
    if (!isSafe) {
      // Once the result is shown the scenery costs nothing, and with a damage of 0 PlayerHitUpdate
      // stops before it shows the hit.
      hit = {isStageOver ? 0 : damage, HitKind::Terrain};
      player.staggerFrames = 0;
      player.hitPoint = player.position + player.contactOffset;  // it has moved on since
    }
  }
  if (isStageOver) return hit;

  if (const int32_t damage = PlayerBodyHit(player); damage > 0) {
    if (!isSafe) hit = {hit.damage + damage, HitKind::Body, true};
    player.flags |= kPlayerHitTaken | kPlayerBodyHit;
    player.hitSource = kBodySource;
    player.hitPosition = player.position - Vec3{0, 0, 1};
    PlayerRumble(player, kLightRumble, kRumbleFrames, 1);
  }
  if (const int32_t damage = PlayerFireHit(player); damage > 0) {
    player.flags |= kPlayerHitTaken;
    player.hitSource = player.hitRecord->kind;
    player.hitPosition = player.hitRecord->worldPosition;
    if (IsByBullet(player)) {
      PlayerRumble(player, kLightRumble, kRumbleFrames, 0);
    } else {
      PlayerRumble(player, kStrongRumble, kRumbleFrames, 1);
    }
    // While safe, the damage stays 0 and SurviveHit isn't reached, so the sound has to be played
    // here.
    if (isSafe) {
      PlayHitSound(player);
    } else {
      hit.damage += damage;
      hit.kind = HitKind::Shot;
    }
  }
  return hit;
}

/// Shakes the camera, and lights up an edge of the screen.
void ShowHit(PlayerRecord& player, const Hit& hit) {
  player.hitOffset = player.hitPoint - player.position;
  // With x as the first argument the angle is 0 straight up and negative to the left, so its sign
  // alone tells the side. An offset of {-1, -1} gives about -135 degrees, thus left.
  player.hitDirection = MathAtan2(player.hitOffset.x, player.hitOffset.y);
  player.shakeScale = 1;
  if (hit.isBody && player.hitOffset.z > 0) {
    player.shakeKind = kEdgeBelow;
    ParamTaskStartShake(CameraShake::Random);
  } else if (player.hitDirection < 0) {
    player.shakeKind = kEdgeLeft;
    ParamTaskStartShake(CameraShake::Left);
  } else {
    player.shakeKind = kEdgeRight;
    ParamTaskStartShake(CameraShake::Right);
  }
  // The camera shakes according to the side in any case, but only scenery keeps the edge chosen
  // above.
  if (hit.kind != HitKind::Terrain) player.shakeKind = kEdgeAround;
}

void LoseAircraft(PlayerRecord& player) {
  // The stock still includes the aircraft that is being lost, as NextAircraftStep takes it off
  // later. A stock of 1 therefore means that this was the last.
  const bool isLast = player.stock < 2, isForTwo = GameStateTestFlag23();
  if (isLast) {
    MsgCuePickOf({Cue("U00C012"), Cue("U00C036"), Cue("U002003"), Cue("U002004")});
  } else {
    MsgCuePickOf({Cue("U002006"), Cue("U002007"), Cue("U002004")});
  }
  // Alone, the last aircraft costs all icons and an earlier one takes some. In a game for two the
  // last one only takes some, and an earlier one leaves them as they are.
  if (isLast && !isForTwo) {
    ScoreSetEntryMark(kMarkLoseIcons, 0);
  } else if (isLast || !isForTwo) {
    ScoreSetEntryMark(kMarkTakeIcons, GameStateGetLevel() < kMostIcons ? 1 : 2);
  }
  SndPlay(kSoundPlayerHit);
  ScoreBump84(player.index);
  player.mode = PlayerMode::Falls;
}

void SurviveHit(PlayerRecord& player, HitKind kind) {
  // PlayerTerrainHit has already played the contact sound, so only the voice is left to do.
  if (kind == HitKind::Terrain) {
    if (TakeCue(player.terrainVoiceCooldown, kVoiceGap)) {
      MsgCuePickOf({Cue("U00C021"), Cue("U00C022"), Cue("U00C023"), Cue("U00C025")});
    }
    return;
  }
  if (IsByBullet(player)) {
    if (TakeCue(player.fireVoiceCooldownB, kVoiceGap)) MsgCuePickOf({Cue("U00C029"), Cue("U012046")});
  } else {
    if (TakeCue(player.fireVoiceCooldownA, kVoiceGap)) MsgCuePickOf({Cue("U00C015"), Cue("U002008"), Cue("U003005")});
  }
  PlayHitSound(player);
  if (player.flags & kPlayerStaggers) player.mode = PlayerMode::Staggers;
}

}  // namespace

// Does nothing unless the record has kPlayerRumbles, so callers needn't check for it.
void PlayerRumble(const PlayerRecord& player, float strength, int32_t frames, int32_t priority) {
  if (player.flags & kPlayerRumbles) PadSlotVibrate(0, strength, frames, priority);
}

// Runs the timers first and in any mode, then looks for hits only while the aircraft flies. What
// is found goes through PlayerApplyDamage and ShowHit, and the shield that is left decides between
// LoseAircraft and SurviveHit.
void PlayerHitUpdate(PlayerRecord& player) {
  player.flags &= ~kPlayerStaggers;
  // Read before the countdown, so the last frame of staggering still protects.
  const bool isSafe = player.staggerFrames > 0;
  const int32_t shieldBefore = player.shield;
  if (isSafe) --player.staggerFrames;
  if (player.windowFrames > 0 && --player.windowFrames == 0) player.windowDamage = 0;
  if (player.statusBits & kStatusDown || player.mode != PlayerMode::Flies) return;

  const Hit hit = FindHits(player, isSafe);
  if (GameStateTestFlag30() || hit.damage <= 0) return;

  player.flags |= kPlayerDamaged;
  PlayerApplyDamage(player, hit.damage, hit.kind);
  ShowHit(player, hit);
  if (player.shield <= 0) {
    LoseAircraft(player);
  } else {
    SurviveHit(player, hit.kind);
  }
  player.lastHitKind = hit.kind;
  // The mark is set only when the shield crosses a third. With a shieldMax of 100 the limit is 33:
  // going from 40 to 30 sets it, going on from 30 to 20 doesn't.
  const int32_t critical = player.shieldMax / 3;
  if (player.shield <= critical && shieldBefore > critical) PlayStatsStageMark(StageTableFind(GameStateGetStage()));
}

}  // namespace title
