// How missiles follow their target.
#include <algorithm>
#include <numbers>

#include "title/engine/lighting/light_pool.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/math/rotation.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"
#include "title/game/enemies/stage_entries.h"
#include "title/game/weapons/shot_kinds.h"

namespace title {
namespace {

constexpr float kTurnRate = 0.12f;                 ///< in a frame
constexpr float kSteepest = 1.1f, kWidest = 1.2f;  ///< pitch and yaw of those that follow the player, from their way
constexpr float kNearPlayer = 60, kArrivalRadius = 2;

/// It never turns round.
bool KeepsItsWay(const Task22Record& record, float way) { return (way >= 0) == (record.startDirectionZ >= 0); }

// Steps pitch and yaw towards steerPosition by at most 0.12 times steerRate: a yaw of 0 that wants
// 0.5 gets to 0.12 at a rate of 1. A rate of zero therefore stops the homing.
void Turn(Task22Record& record) {
  Vec3 wanted{};
  VecToAngles(record.steerPosition - record.localPosition, &wanted);
  const float most = kTurnRate * record.steerRate;
  const auto turned = [most](float from, float to) {
    return AngleNormalize(from + std::clamp(AngleDiff(from, to), -most, most));
  };
  float pitch = turned(record.angles.x, wanted.x), yaw = turned(record.angles.y, wanted.y);
  if (record.classes & kEnemyShot) {
    // A yaw of 0 looks along -z, so shots that started towards +z are held around pi. Both limits
    // are below a quarter turn, which keeps the sign of z.
    const float ahead = KeepsItsWay(record, -1) ? 0 : std::numbers::pi_v<float>;
    pitch = std::clamp(pitch, -kSteepest, kSteepest);
    yaw = AngleNormalize(ahead + std::clamp(AngleDiff(ahead, yaw), -kWidest, kWidest));
  }
  Matrix turn = Matrix::Identity();
  MatrixApplyRotateY(turn, yaw);
  MatrixApplyRotateX(turn, pitch);
  const Vec3 direction = turn.TransformVector({0, 0, -1});
  // A turn that would reverse the way is dropped whole, and the old angles and direction stay.
  if (!KeepsItsWay(record, direction.z)) return;
  record.angles.x = pitch;
  record.angles.y = yaw;
  record.localDirection = direction;
}

/// Those that follow their target well never fly past it.
void CheckTarget(Task22Record& record) {
  // targetPoint is already in the shot's frame, unlike the aim point, which has to be converted.
  const std::optional<Vec3> place = StageObjGetAimPoint(record.target);
  const Vec3 target = place ? Task22RecToFrame(record, *place) : record.targetPoint;
  if (KeepsItsWay(record, target.z - record.localPosition.z)) return;
  // The target has been passed. A snap below 1 gives it up by ending the steering; otherwise the
  // missile is put on the target, and its matrix and world position must follow.
  if (record.targetSnap < 1) {
    record.steerRate = 0;
    return;
  }
  record.localPosition = target;
  ShotUpdateMatrix(record);
  Task22RecUpdateWorld(record);
}

void CheckPlayer(Task22Record& record) {
  const Vec3 way = Task22RecToFrame(record, PlayerGetPosition()) - record.localPosition;
  // kShotPassed limits the sound to once for each shot.
  if (Length(way) < kNearPlayer && !(record.state & kShotPassed)) {
    SndPlay(kSoundMissilePasses);
    record.state |= kShotPassed;
  }
  if (!KeepsItsWay(record, way.z)) record.steerRate = 0;
}

/// One without a target is over once it is there, or out of sight.
bool HasArrived(Task22Record& record) {
  const Vec3 target = ShotFrame{+record.frame} == ShotFrame::World
                          ? record.targetPoint
                          : record.frameMatrix.TransformPoint(record.targetPoint);
  return Task22HitTest(record, {target, kArrivalRadius}) ||
         !ViewSphereVisibleSized(ViewTransformPoint(record.worldPosition), kArrivalRadius);
}

}  // namespace

void ShotFollow(Task22Record& record) {
  Task22RecSteer(record);
  record.turnTimer += record.step;
  // With a step of 0.5 it turns on every second call. Shots that are open, such as mines, no
  // longer turn but still pass through the rest.
  if (record.turnTimer >= 1) {
    if (!(record.state & kShotIsOpen)) Turn(record);
    record.turnTimer = 0;
  }
  Task22RecMoveStraight(record);
  // Checked after the move, so that an overshoot is caught in the same call.
  if (record.classes & kPlayerShot) {
    CheckTarget(record);
  } else if (record.classes & kEnemyShot) {
    CheckPlayer(record);
  }
}

void Task22KindSteerFlyer(Task22Record& record) {
  if (record.state & kShotIsHeld) {
    Task22RecUpdateWorld(record);
    return Task22RecUpdateEffect(record);
  }
  ShotFollow(record);
  if (record.classes & kPlayerShot && record.target == kNoTarget && HasArrived(record)) record.state |= kShotEnds;

  // The glow comes first because its tail position is handed to LtetWalk, for shots of the current
  // player alone.
  const Vec3 tail = Task22RecUpdateGlow(record);
  if (record.classes & (PlayerGetIndex() == 0 ? kFirstPlayerShot : kSecondPlayerShot)) LtetWalk(0, tail);
  Task22RecUpdateEffect(record);
}

}  // namespace title
