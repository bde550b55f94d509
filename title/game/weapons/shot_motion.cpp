// How shots fly: straight on, as far as they reach, or falling. Some move along with the player.
#include <algorithm>

#include "title/engine/math/angle.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/rotation.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/stage_points.h"
#include "title/engine/world/view.h"
#include "title/game/stages/stage_work.h"
#include "title/game/weapons/shot_kinds.h"

namespace title {
namespace {

// Speed downwards that a falling shot gains for each unit of age.
constexpr float kDropRate = 0.05f;

// Turns about y only, so such a frame stays level whatever the pose is.
Matrix PlaceAt(const Vec3& place, float heading) {
  Matrix matrix = Matrix::Identity();
  MatrixApplyTranslate(matrix, place);
  MatrixApplyRotateY(matrix, heading);
  return matrix;
}

Vec3 LooseStep(const Task22Record& record) {
  const int group = GameStateGetStageByte() ? 2 : 0;
  Vec3 step = StagePointGetFor(ShotStagePoint(record), group);
  step.x *= StageGetFloat804();
  const float side = PlayerIsSpecialMode() ? record.followAhead : record.followSide;
  step.y += (1 - side) * (PlayerGetMove().y - step.y);
  step.z *= record.followAhead;
  step.x *= side;
  return step;
}

/// Goes on by its velocity.
void Advance(Task22Record& record) {
  // The callers set speed and velocity first. The matrix and the world's values are made from the
  // new position, so they come last.
  const float step = record.step;
  record.travelled = std::fma(step, record.speed, record.travelled);
  for (int axis = 0; axis < 3; ++axis) {
    record.localPosition[axis] = std::fma(record.velocity[axis], step, record.localPosition[axis]);
  }
  ShotUpdateMatrix(record);
  Task22RecUpdateWorld(record);
}

}  // namespace

// An open mine has a point of its own. Shots of enemies alone use 2; those of players, of both or
// of neither use 1.
int ShotStagePoint(const Task22Record& record) {
  if (record.state & kShotIsOpen) return 3;
  return !(record.classes & kPlayerShot) && record.classes & kEnemyShot ? 2 : 1;
}

void Task22RecInitFrame(Task22Record& record) {
  const Vec3 place = GameStateGetPosition();
  switch (ShotFrame{+record.frame}) {
    case ShotFrame::World:
      return;
    case ShotFrame::View:
      // The view has its inverse at hand, so it returns early; the frames below have theirs worked
      // out at the end.
      record.frameMatrix = ViewGetCameraMatrix();
      record.frameInverse = ViewGetViewMatrix();
      return;
    case ShotFrame::Player:
    case ShotFrame::PlayerLoosely:
      record.frameMatrix = PlaceAt(place, GameStateGetPoseAngles().y);
      break;
    case ShotFrame::Scenery:
    case ShotFrame::Stage:
      record.frameMatrix = PlaceAt(place, 0);
      break;
  }
  record.frameInverse = MatrixInverse(record.frameMatrix);
}

void Task22RecUpdateFrame(Task22Record& record) {
  // A new shot keeps its frame as it is for this update.
  if (record.state & kShotIsNew) return;
  Matrix& frame = record.frameMatrix;
  switch (ShotFrame{+record.frame}) {
    case ShotFrame::World:
    case ShotFrame::View:
    case ShotFrame::Player:
      // These are made anew from the present state; the others go on from their last place.
      return Task22RecInitFrame(record);
    case ShotFrame::Scenery: {
      const Vec3 way = GameStateGetAnchor();
      // Moves against the anchor on the ground only; the height stays.
      MatrixApplyTranslate(frame, {-way.x, 0, -way.z});
      break;
    }
    case ShotFrame::PlayerLoosely:
      // The place builds up step by step, but the heading is taken afresh from the pose.
      frame = PlaceAt(frame.Translation() + LooseStep(record), GameStateGetPoseAngles().y);
      break;
    case ShotFrame::Stage:
      MatrixApplyTranslate(frame, StagePointGetFor(ShotStagePoint(record), 1));
      break;
  }
  record.frameInverse = MatrixInverse(frame);
}

void ShotUpdateMatrix(Task22Record& record) {
  record.localMatrix = MatrixPlace(record.localPosition, record.angles);
  // The spin comes last and so turns the shot about its own z axis. It is not part of the angles.
  MatrixApplyRotateZ(record.localMatrix, record.spin);
}

void Task22RecUpdateWorld(Task22Record& record) {
  if (ShotFrame{+record.frame} == ShotFrame::World) {
    record.worldStart = record.previousWorldPosition;
    record.worldPosition = record.localPosition;
    record.worldAngles = record.angles;
    record.worldDirection = record.localDirection;
    return;
  }
  const Matrix& frame = record.frameMatrix;
  // The old position goes through the present frame as well, so the way that is tested for hits
  // holds the shot's own movement and not that of the frame.
  record.worldStart = frame.TransformPoint(record.previousPosition);
  record.worldPosition = frame.TransformPoint(record.localPosition);
  record.worldDirection = frame.TransformVector(record.localDirection);
  VecToAngles(record.worldDirection, &record.worldAngles);
}

void Task22RecMoveStraight(Task22Record& record) {
  // A top speed at or below the speed, such as 0, means no change. With speed 21.8, acceleration
  // 0.4 and step 1 the result is 22 and not 22.2.
  if (record.topSpeed > record.speed) {
    record.speed = std::min(std::fma(record.acceleration, record.step, record.speed), +record.topSpeed);
  }
  record.accelerationVector = record.localDirection * record.acceleration;
  record.velocity = record.localDirection * record.speed;
  Advance(record);
}

void Task22KindMoveStraight(Task22Record& record) {
  // A held shot doesn't fly, but its frame may move, so its place in the world is still renewed.
  if (record.state & kShotIsHeld) return Task22RecUpdateWorld(record);
  Task22RecMoveStraight(record);
}

void Task22KindMoveRanged(Task22Record& record) {
  Task22KindMoveStraight(record);
  // Looks after the move, so the shot may go a little beyond: with range 50, speed 20 and step 1
  // it ends at 60.
  if (!(record.state & kShotIsHeld) && record.travelled >= record.range) record.state |= kShotEnds;
}

void Task22KindMoveBallistic(Task22Record& record) {
  if (record.state & kShotIsHeld) return Task22RecUpdateWorld(record);
  record.speed = std::fma(record.acceleration, record.step, record.speed);
  record.accelerationVector = record.localDirection * record.acceleration;
  record.velocity = record.localDirection * record.speed;
  // The fall is worked out from the age each time and not added up: at age 40 it is 2. The
  // direction itself stays, which is why Task22KindDrawSpinning lowers the nose on its own.
  record.velocity.y = std::fma(record.speed, record.localDirection.y, -(record.age * kDropRate));
  Advance(record);
}

}  // namespace title
