// Draws shots: missiles and mines, shells that tumble, and streaks of light.
#include <numbers>

#include "title/engine/math/angle.h"
#include "title/engine/math/matrix.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"
#include "title/game/weapons/shot_kinds.h"

namespace title {
namespace {

constexpr float kQuarterTurn = std::numbers::pi_v<float> / 2;
constexpr int kStreakLayer = 22;

// Shells tumble: their nose falls while they turn.
constexpr float kTumbleRate = 1 / 40.f, kNoseFall = -kQuarterTurn;

// Pitch and roll come on top of the shot's own matrix, about the model's own axes, so they change
// only the picture and not the record. A negative detail level draws nothing.
void DrawModel(const Task22Record& record, float pitch, float roll) {
  if (record.detailLevel < 0) return;
  if (ShotFrame{+record.frame} == ShotFrame::World) {
    MatrixPushLoad(record.localMatrix);
  } else {
    // Outside the world frame the local matrix counts from the frame, so the frame has to be on
    // the stack first.
    MatrixPushLoad(record.frameMatrix);
    MatrixMultiply(record.localMatrix);
  }
  MatrixRotateX(pitch);
  MatrixRotateZ(roll);
  const ShotModelEntry& model = ShotModelOf(record);
  MatrixScale(model.scale);
  MatrixSubmit();
  RenderDrawModelById(model.models[record.detailLevel]);
  MatrixPop();
}

// Follows the shot's place and then goes tipOffset along its own z axis. The push and the pop must
// stay paired, as the stack is shared.
Vec3 HeadOf(const Task22Record& record) {
  if (ShotFrame{+record.frame} == ShotFrame::World) {
    MatrixPushIdentity();
  } else {
    MatrixPushLoad(record.frameMatrix);
  }
  MatrixMultiply(MatrixPlace(record.localPosition, record.angles));
  MatrixTranslate({0, 0, record.tipOffset});
  const Vec3 head = MatrixGetTranslation();
  MatrixPop();
  return head;
}

/// The angle of its way on the screen.
float ScreenAngle(const Task22Record& record, const Vec3& head) {
  // Projects the head and a point one direction vector behind it. From (100, 100) to (110, 100)
  // the angle is 0, to (100, 110) a quarter turn.
  const Vec3 to = ViewProjectPoint(head).point, from = ViewProjectPoint(head - record.worldDirection).point;
  return MathAtan2(to.y - from.y, to.x - from.x);
}

/// The model faces the camera, with its y axis along the way; the scale holds along the way itself.
void DrawStreak(const Task22Record& record, int32_t model) {
  const Vec3 head = HeadOf(record), angles = record.worldAngles;
  Vec3 facing{};
  VecToAngles(head - ViewGetPosition(), &facing);

  // The scale is in the matrix before the turns back and the turn to the camera. Put after them,
  // it would stretch the model along its own axes instead.
  MatrixPushMultiply(MatrixPlace(head, angles, ShotModelOf(record).scale));
  MatrixRotateX(-angles.x);
  MatrixRotateY(-angles.y);
  MatrixRotateZ(-angles.z);
  MatrixRotateAngles(facing);
  // The angle counts from the screen's x axis but the model's y axis has to lie along the way,
  // hence the quarter turn less. The camera's roll is added because the angle was measured on the
  // rolled picture.
  MatrixRotateZ(ScreenAngle(record, head) - kQuarterTurn + ViewGetRotation().z);
  MatrixSubmit();
  RenderSetDrawLayer(kStreakLayer);
  RenderDrawModelById(model);
  // The layer is shared by whatever is drawn later, so it has to go back.
  RenderSetDrawLayer(kDefaultDrawLayer);
  MatrixPop();
}

}  // namespace

void Task22RecDrawModel(Task22Record& record) { DrawModel(record, 0, 0); }

void Task22KindDrawUndeployed(Task22Record& record) {
  if (!(record.state & kShotIsOpen)) DrawModel(record, 0, 0);
}

void Task22KindDrawSpinning(Task22Record& record) {
  // At age 20 turn is 0.5: the nose is 45 degrees down and the roll is 45 degrees. From age 40 on
  // the nose stays at 90 degrees while the roll goes on.
  const float turn = kTumbleRate * record.age;
  DrawModel(record, kNoseFall * std::min(turn, 1.f), turn * kQuarterTurn);
}

void Task22KindDrawStreak(Task22Record& record) {
  if (record.detailLevel >= 0) DrawStreak(record, ShotModelOf(record).models[record.detailLevel]);
}

// Has no look at the detail level, so a negative one doesn't hide the streak here.
void Task22KindDrawStreakFirst(Task22Record& record) { DrawStreak(record, ShotModelOf(record).models[0]); }

}  // namespace title
