// The aircraft flies by itself: into the picture, and unseen until it may.
#include <algorithm>
#include <cmath>

#include "title/engine/core/frame_timing.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/collision.h"
#include "title/game/player/camera.h"
#include "title/game/player/player.h"
#include "title/game/player/player_steps.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/session/game_state.h"
#include "title/game/weapons/weapon_slots.h"

namespace title {
namespace {

// Seconds.
constexpr float kEntryTime = 2, kReturnTime = 2;
constexpr float kClimbTime = 0.7f;  ///< through the band below the lowest height

constexpr float kEntryOffset = 26;  ///< it comes from behind and above the camera
constexpr float kFollow = 0.1f;
constexpr float kHeading = -0.5f;

constexpr float kNextGauge = 0.25f;
constexpr int32_t kNextMissiles = 10;

/// What a frame is of a time.
float Part(float seconds) { return 1 / static_cast<float>(FrameScale(seconds)); }

/// Moves the aircraft on along the stage's path; straight on where there is none, and up to the lowest height. Whether
/// it has been on a path before.
bool FollowPath(PlayerRecord& player) {
  const Vec3 way{0, 0, -player.targetSpeed}, ahead = player.position + way, next = player.travelled + way;
  Vec3 target = ahead;
  int32_t path = StageObjPlayerPass(next, player.areaWord, &target);
  const bool follows = player.areaWord >= 0;
  if (follows && path < 0) {
    path = StageObjPlayerPass(next, kAnyPath, &target);
    if (path >= 0) player.pathBlend = 1;
  }
  if (path < 0) {
    const float climb = player.flight.limitBand * Part(kClimbTime);
    target.y = std::max(+ahead.y, std::min(ahead.y + climb, +player.flight.floor));
  } else if (!follows && player.flags & kPlayerLocal) {
    ParamTaskRequestSnap();
  }
  player.areaWord = path;
  target.z = ahead.z;  // the path leads it sideways and in height, never back
  if (player.pathBlend > 0) {
    player.pathBlend = std::max(player.pathBlend - Part(1), 0.f);
    target = {std::lerp(+target.x, +ahead.x, +player.pathBlend), std::lerp(+target.y, +ahead.y, +player.pathBlend),
              ahead.z};
  }
  player.move = target - player.position;
  player.position.y += player.move.y;
  return follows && path >= 0;
}

/// Whether something stands in the way at this height, for the aircraft or for the camera behind it.
bool IsBlocked(const PlayerRecord& player, float height) {
  const float way = player.flight.cruiseSpeed * static_cast<float>(FrameScale(kEntryTime));
  const Vec3 start{player.position.x, height, player.position.z + kEntryOffset};
  for (const float x : {0.f, -10.f, 10.f}) {
    for (const float y : {-6.f, -2.f, 2.f, 6.f}) {
      const Vec3 from = start + Vec3{x, y, 0};
      if (CollideTestSegment(from - Vec3{0, 0, way}, from)) return true;
    }
  }
  return false;
}

/// Without a path it flies in above all that lies before it, as far as it may. The last aircraft has hit some of that.
void RiseAboveObstacles(PlayerRecord& player) {
  constexpr float kRise = 8;
  float height = player.position.y;
  while (height < player.flight.ceiling && IsBlocked(player, height)) height += kRise;
  if (height == player.position.y) return;
  player.position.y = height;
  if (player.flags & kPlayerLocal) ParamTaskRequestSnap();
}

void Lean(PlayerRecord& player) {
  const float aside = ClampControl(player.move.x / player.flight.cruiseSpeed);
  player.bankControl += (aside - player.bankControl) * kFollow;
  player.yawControl = player.bankControl;
  player.attitude.y = kHeading * player.yawControl * player.flight.yawGain;
  player.attitude.z = -player.yawControl * player.flight.bankGain;
  player.controlAngles = player.drawAttitude = player.attitude;
}

void Proceed(PlayerRecord& player, float time) {
  player.entryProgress = std::min(player.entryProgress + Part(time), 1.f);
}

}  // namespace

void PlayerEntryStep(PlayerRecord& player) {
  if (player.modeTimer == 0) {
    player.modeTimer = 1;
    player.entryProgress = player.pathBlend = 0;
    player.entryCountdown = FrameScale(kEntryTime);
    player.areaWord = -1;
    if (StageObjPlayerPass(player.travelled) < 0) RiseAboveObstacles(player);
    player.drawPosition = player.position;
    player.attitude = player.drawAttitude = player.controlAngles = {};
    player.yawControl = player.bankControl = player.pitchControl = player.latControl = player.vertControl = 0;
    player.gestureState = GestureState::Reset;
    SndPlay(kSoundEntryFlight);
  }
  Proceed(player, kEntryTime);
  player.throttle = std::max(+player.throttle, player.entryProgress - 1);
  const FlightParams& flight = player.flight;
  player.targetSpeed = flight.cruiseSpeed - player.throttle * (flight.slowSpeed - flight.cruiseSpeed);
  if (FollowPath(player)) Lean(player);

  const float lowest = player.areaWord < 0 ? +flight.floor : flight.floor - flight.limitBand;
  const float offset = kEntryOffset * (1 - player.entryProgress);
  player.drawPosition.y = std::max(+player.position.y, lowest) + offset;
  player.drawPosition.z = player.position.z + offset;

  if (--player.entryCountdown > 0) return;
  if (player.flags & kPlayerLocal) {
    player.mode = PlayerMode::Flies;
  } else {
    player.mode = PlayerMode::Follows;
    player.partnerOffset = player.position - PlayerCurrent().position;
  }
  player.staggerFrames = FrameScale(kSafeTime * player.staggerFactor);
  player.handsOffFrames = FrameScale(kSafeTime);
}

void PlayerRecoveryStep(PlayerRecord& player) {
  player.flags |= kPlayerHidden;
  if (player.modeTimer == 0) {
    player.modeTimer = 1;
    player.entryProgress = player.pathBlend = 0;
    player.areaWord = -1;
  }
  Proceed(player, kReturnTime);
  player.targetSpeed = player.flight.slowSpeed * player.entryProgress;
  player.throttle = player.entryProgress - 1;
  FollowPath(player);

  if (GameStateTestFlag30()) player.shield = PlayerStartShield(player);
  if (player.shield > 0) PlayerSendAircraft(player);
}

void PlayerSendAircraft(PlayerRecord& player) {
  player.mode = PlayerMode::FliesIn;
  PlayerGaugeAdd(kNextGauge);
  Task4PlayerNotify(player.index, kNextMissiles);
}

}  // namespace title
