// Where steered shots want to go: those of players to their target, all others to the player.
#include <algorithm>

#include "title/engine/math/math.h"
#include "title/engine/math/random.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/stage_place.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state.h"
#include "title/game/weapons/shot_kinds.h"

namespace title {
namespace {

/// A part of the screen, in pixels from its middle. The signs tell the quarter.
struct ScreenArea {
  float left, right, bottom, top;

  /// A point of it in the world, at that depth.
  Vec3 PickPoint(float signX, float signY, float depth) const {
    const float x = RandFloatRange(left, right) * signX, y = RandFloatRange(bottom, top) * signY;
    Vec3 point = ViewUnprojectPoint({x, y, depth});
    point.z = depth;
    return point;
  }
};
constexpr ScreenArea kAside{90, 230, 40, 150};  ///< where they swing out to on their way to a target
constexpr ScreenArea kAhead{20, 160, 5, 70};    ///< where they go without one
constexpr ScreenArea kAroundPlayer{120, 420, 40, 200};

constexpr float kSwingTime = 60, kShortSwingTime = 40;
constexpr float kLongestLead = 60;     ///< the swing ends so many frames before a hit
constexpr float kFreeFlight = -40;     ///< frames at full speed to where those without a target go
constexpr float kStageSwingDepth = 2;  ///< with the stage they swing out that much farther away

// How fast they turn.
constexpr float kTurnsInTime = 30, kTurnsIn = 0.5f;
constexpr float kEnemyRate = 0.28f, kEnemyRampTime = 30;

// A target that comes closer than this, towards the player, is easily missed, and lost when it has passed him.
constexpr float kClose = -180, kTurnedRound = 1.57079633f, kSnapToClose = 0.8f, kRateToClose = 0.6f;
constexpr float kPassed = 1.5f;  ///< metres behind the player

// Missiles lag behind a player who swerves.
constexpr float kLag = 60;  ///< at most, for those that follow badly
constexpr float kLagSide = 4, kLagHeight = 3, kLagHeightInStage = 4;
constexpr float kLagAtLimit = 1, kLagAtLimitInStage = 1.5f;  ///< while he can't go higher or lower
constexpr float kLagTransfer = 0.05f, kLagDecay = 1.f / 30, kLagDecayAtLimit = 0.1f;

constexpr float kSpecialModeEscape = -120;  ///< nearer than this they fly straight on in the special mode

// How the frame that they move along with changes their speed and reach.
constexpr float kLooseSpeed = 2, kLooseThrottle = 0.5f, kLooseReach = 1.2f, kStageReach = 0.5f;

// Where those of enemies start to turn to the player.
constexpr float kFarAway = -300, kApproachDepth = -160, kHigh = 60;

float SignOf(float value) { return value >= 0 ? 1.f : -1.f; }
bool IsIn(const Task22Record& record, ShotFrame frame) { return ShotFrame{+record.frame} == frame; }

/// 0 when they can come that far aside on their way, 1 when they don't get half as far.
float Shortfall(float aside, float reach) { return Saturate(std::abs(aside) / reach - 1); }

// Shots of players.

bool HasLostTarget(const Task22Record& record) {
  const std::optional<Vec3> place = StageObjGetPosition(record.target);
  return !place || (record.targetSnap < 1 && place->z > kPassed) || record.hitsNow & kHitAndGoesOn;
}

/// Goes on ahead, on its own side of the screen. The target can be locked on to again.
void FlyOn(Task22Record& record) {
  if (!(record.hitsNow & kHitAndGoesOn)) StageObjStepCounter(record.target, false);
  record.targetSnap = 1;
  record.target = kNoTarget;
  const Vec3 place = record.worldPosition, seen = ViewProjectPoint(place).point;
  const float way = PlayerGetPosition(record.player).z + kFreeFlight * record.topSpeed;
  record.targetPoint = Task22RecToFrame(record, kAhead.PickPoint(SignOf(seen.x), SignOf(seen.y), place.z + way));
  const float swing = IsIn(record, ShotFrame::Stage) ? kStageSwingDepth * way : way;
  record.entryStart = Task22RecToFrame(record, {place.x, place.y, place.z + swing});
  record.entryEnd = record.age + kShortSwingTime;
  record.rampEnd = record.age + kTurnsInTime;
}

/// Aims at where the target will be, as far as the shot wouldn't get there by turning alone.
void AimAhead(Task22Record& record) {
  Vec3& target = record.targetPoint;
  target = Task22RecToFrame(record, StageObjGetAimPoint(record.target).value_or(Vec3{}));
  const Vec3 way = target - record.localPosition;

  Vec3 motion = StageObjGetAnchorDefault(record.target).value_or(Vec3{});
  const Vec3 own = PlayerGetMove();
  motion -= IsIn(record, ShotFrame::Stage) ? own : Vec3{0, own.y, 0};
  const float closing = -record.topSpeed - motion.z;
  const float time = closing < 0 ? way.z / closing : -1;
  if (time < kLongestLead) record.entryEnd = std::min(+record.entryEnd, +record.age);

  if (record.targetSnap < 1 || !(time > 0) || SignOf(way.z) != SignOf(record.startDirectionZ)) return;
  const float reach = time * record.topSpeed;
  const float side = Shortfall(way.x, reach), height = Shortfall(way.y, reach);
  if (SignOf(way.x) == SignOf(motion.x)) target.x += side * time * motion.x;
  if (SignOf(way.y) == SignOf(motion.y)) target.y += height * time * motion.y;
  target.z += std::max(side, height) * time * motion.z;
}

void FollowTarget(Task22Record& record) {
  if (record.target != kNoTarget) {
    if (HasLostTarget(record)) {
      FlyOn(record);
    } else {
      AimAhead(record);
    }
  }
  if (record.targetSnap < 1) return;
  const bool turnsIn = record.entryEnd > record.age && record.age <= record.rampEnd;
  record.steerRate = turnsIn ? kTurnsIn * record.age / record.rampEnd : 1;
}

// Shots of enemies.

/// What the player does now counts less and less.
void Drift(f32& offset, f32& velocity, float push) {
  velocity = std::clamp(velocity + push, -1.f, 1.f);
  const float part = kLagTransfer * velocity;
  offset += part;
  velocity = std::abs(offset) >= 1 ? 0 : velocity - part;
}

void LagBehind(Task22Record& record, float pace) {
  const bool isInStage =
      IsIn(record, ShotFrame::Stage) || (GameStateGetStageByte() && GameStateGetStage() != kFortressStage);
  float lagHeight = isInStage ? kLagHeightInStage : kLagHeight, decay = kLagDecay;
  Vec3 swerve = PlayerGetMoveDelta() + PlayerGetRollDelta();

  const float height = PlayerGetPosition().y, climb = PlayerGetMove().y;
  const PlayerHeightBand band = PlayerGetHeightBand();
  const bool isTooLow = height < band.floor && climb < 0;
  const bool isTooHigh = height > band.ceiling && climb > 0;
  if (isTooLow) swerve.y = std::min(+swerve.y, 0.f);
  if (isTooHigh) swerve.y = std::max(+swerve.y, 0.f);
  if (isTooLow || isTooHigh) {
    lagHeight = isInStage ? kLagAtLimitInStage : kLagAtLimit;
    decay = kLagDecayAtLimit;
  }

  Vec2& offset = record.driftOffset;
  const float gain = record.driftGain / pace;
  Drift(offset.x, record.driftVelocity.x, kLagSide * gain * swerve.x);
  Drift(offset.y, record.driftVelocity.y, lagHeight * gain * swerve.y);
  if (std::abs(record.targetPoint.z - record.localPosition.z) > record.depthSlack) {
    offset.x *= 1 - record.step * kLagDecay;
    offset.y *= 1 - record.step * decay;
  }
  offset = {std::clamp(+offset.x, -1.f, 1.f), std::clamp(+offset.y, -1.f, 1.f)};
  const float range = kLag * (1 - record.targetSnap);
  record.targetPoint.x -= offset.x * range;
  record.targetPoint.y -= offset.y * range;
}

/// A player who is too far aside is sought farther away, so that they fly past him in a wide curve.
void WidenCurve(Task22Record& record) {
  const Vec3 way = record.targetPoint - record.localPosition;
  if (SignOf(way.z) != SignOf(record.startDirectionZ)) return;
  float speed = record.topSpeed, share = 1;
  if (IsIn(record, ShotFrame::PlayerLoosely)) {
    speed += kLooseSpeed * record.step * (1 + PlayerGetThrottle() * kLooseThrottle);
    share = kLooseReach;
  } else if (IsIn(record, ShotFrame::Stage)) {
    speed -= GameStateGetAnchor().z;
    share = kStageReach;
  }
  const float reach = record.topSpeed * (std::abs(way.z) / speed) * share;
  record.targetPoint.z -= std::max(Shortfall(way.x, reach), Shortfall(way.y, reach)) * way.z;
}

void FollowPlayer(Task22Record& record) {
  const bool escapes = PlayerIsSpecialMode() && record.worldPosition.z > kSpecialModeEscape;
  record.steerRate = escapes ? 0 : kEnemyRate * std::min(record.age / kEnemyRampTime, 1.f);
  record.targetPoint = Task22RecToFrame(record, PlayerGetPosition());
  if (const float pace = Length(PlayerGetMove()); pace > 0) LagBehind(record, pace);
  WidenCurve(record);
}

// How they start.

/// To one side first, then in a curve to the target.
void PlaceForTarget(Task22Record& record) {
  const auto side = float(record.side), height = float(RandSign());
  const bool isInStage = IsIn(record, ShotFrame::Stage);
  if (const std::optional<Vec3> target = StageObjGetAimPoint(record.target)) {
    record.targetPoint = Task22RecToFrame(record, *target);
    Vec3 start = kAside.PickPoint(side, height, target->z);
    if (isInStage) start.z *= kStageSwingDepth;
    record.entryStart = Task22RecToFrame(record, start);
    record.entryEnd = isInStage ? 0 : kSwingTime;
    if (target->z > kClose && std::abs(StageObjGetAuxVector(record.target).value_or(Vec3{}).y) > kTurnedRound &&
        StageObjGetAnchorDefault(record.target).value_or(Vec3{}).z > 0) {
      record.targetSnap = kSnapToClose;
    }
  } else {
    const float depth = PlayerGetPosition(record.player).z + kFreeFlight * record.topSpeed;
    record.targetPoint = Task22RecToFrame(record, kAhead.PickPoint(side, height, depth));
    Vec3 start = ViewUnprojectPoint({0, 0, depth});
    start.z = isInStage ? kStageSwingDepth * depth : depth;
    record.entryStart = Task22RecToFrame(record, start);
    record.entryEnd = kShortSwingTime;
  }
  record.steerRate = record.targetSnap * kRateToClose;
  record.rampEnd = kTurnsInTime;
}

/// Those from far away come from any side.
void PlaceForPlayer(Task22Record& record) {
  record.entryEnd = 0;
  const Vec3 place = record.localPosition;
  if (IsIn(record, ShotFrame::Stage) || !(place.z < kFarAway)) return;
  record.targetPoint = Task22RecToFrame(record, PlayerGetPosition());
  Vec3 start = kAroundPlayer.PickPoint(place.x > 0 ? 1 : -1, place.y > kHigh ? -1 : 1, kApproachDepth);
  start.y = std::max(+start.y, PlayerGetHeightBand().floor);
  record.entryStart = Task22RecToFrame(record, start);
  record.entryEnd = kShortSwingTime;
}

}  // namespace

Vec3 Task22RecToFrame(const Task22Record& record, const Vec3& point) {
  return IsIn(record, ShotFrame::World) ? point : record.frameInverse.TransformPoint(point);
}

void Task22RecPlace(Task22Record& record) {
  if (record.classes & kPlayerShot) {
    PlaceForTarget(record);
  } else if (record.classes & kEnemyShot) {
    PlaceForPlayer(record);
  }
}

void Task22RecSteer(Task22Record& record) {
  if (record.classes & kPlayerShot) {
    FollowTarget(record);
  } else if (record.classes & kEnemyShot) {
    FollowPlayer(record);
  }
  const bool swings = record.entryEnd > record.age;
  record.steerPosition =
      swings ? Vec3Lerp(record.entryStart, record.targetPoint, record.age / record.entryEnd) : record.targetPoint;
}

}  // namespace title
