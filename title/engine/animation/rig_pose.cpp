#include "title/engine/animation/rig_pose.h"

#include <algorithm>
#include <utility>

#include "title/engine/core/time_scale.h"
#include "title/engine/found/data_check.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/matrix_stack.h"

namespace title {
namespace {

const Constant<int32_t> kRootJoint{0x825393DC, 0};

/// The skeleton's file may have fewer joints than the layout names.
Matrix JointPlace(const Task45Layer& layer, int32_t joint) {
  return joint >= 0 && joint < layer.pose.JointCount() ? layer.pose.JointMatrix(joint) : Matrix::Identity();
}

Matrix Moved(Matrix matrix, const Vec3& offset) {
  for (int axis = 0; axis < 3; ++axis) matrix[axis][3] += offset[axis];
  return matrix;
}

/// The mirror stands at x = 0. One axis of the part itself is mirrored too, so that it doesn't turn inside out.
void MirrorMatrix(Matrix& matrix, int32_t mode) {
  constexpr int kAxes[] = {2, 0, 1};
  if (mode < 0 || mode >= std::ssize(kAxes)) return;
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 4; ++column) {
      if ((row == 0) != (column == kAxes[mode])) matrix[row][column] *= -1;
    }
  }
}
constexpr int32_t kMirrorRoot = 1;

const DataCheck kCheck{[] {
  for (const Ptr<const RigSlot>& slots : rigLayout->slots) KeepList(slots);
}};

template <class Action>
void ForEachSlot(int layer, const Action& action) {
  const RigSlot* slot = rigLayout->slots[layer];
  for (; slot && slot->joint != -1; ++slot) {
    if (IsRigSlot(slot->slot)) action(*slot);
  }
}

}  // namespace

void Task45Rig::Update() {
  for (int i = 0; i < 2; ++i) {
    layers[i].pose.SkipJoint(rigLayout->skippedJoints[i]);
    layers[i].Update();
  }
  if (!HasPose()) return;

  const Matrix rootPlace = JointPlace(layers[0], kRootJoint);
  const Vec3 position = rootPlace.Translation(), onGround{position.x, 0, position.z};
  const Vec3 travel = hasRootMotion ? onGround : Vec3{};
  root = Moved(rootPlace, -travel);
  rootPosition = root.Translation();
  rootStep = layers[0].hasStarted ? onGround : position - lastRoot_;
  lastRoot_ = position;

  StepLook(travel);
  FillSlots(travel, position - travel);
  if (isMirrored) Mirror();
  Place(MatrixStore());
}

/// Turns towards the target within `lookTime`, and back when there is none any more.
void Task45Rig::StepLook(const Vec3& travel) {
  if (look.has_value() != isLooking_) {
    lookStart_ = lookAngles_;
    lookTimeLeft_ = lookTime;
  }
  isLooking_ = look.has_value();
  const Vec3 target = isLooking_ ? LookAngles(travel) : Vec3{};
  lookTimeLeft_ = std::max(lookTimeLeft_ - TimeScaleGet(), 0.f);
  const float done = lookTime > 0 ? 1 - lookTimeLeft_ / lookTime : 1;
  for (int axis = 0; axis < 3; ++axis) {
    lookAngles_[axis] = MathCosineInterp(lookStart_[axis], target[axis], done);
  }
  look.reset();
}

Vec3 Task45Rig::LookAngles(const Vec3& travel) const {
  MatrixPush();
  MatrixLoad(MatrixProduct(placement, MatrixStore()));
  MatrixInvertRigid();
  Vec3 way = look->isDirection ? MatrixTransformVector(look->target) : MatrixTransformPoint(look->target);
  MatrixPop();
  if (isMirrored) way.x = -way.x;
  if (!look->isDirection) way -= JointPlace(layers[1], rigLayout->lookJoint).Translation() - travel;
  Vec3 angles{};
  VecToAngles(way, &angles);
  return angles;
}

/// What follows the second layer stands on the root of the first one.
void Task45Rig::FillSlots(const Vec3& travel, const Vec3& kept) {
  ForEachSlot(0, [&](const RigSlot& slot) { slots[slot.slot] = Moved(JointPlace(layers[0], slot.joint), -travel); });

  MatrixPushIdentity();
  MatrixRotateY(lookAngles_.y);
  MatrixRotateX(lookAngles_.x);
  MatrixRotateZ(lookAngles_.z);
  const Matrix turn = MatrixStore();
  MatrixPop();
  const Vec3 otherRoot = JointPlace(layers[1], kRootJoint).Translation();
  ForEachSlot(1, [&](const RigSlot& slot) {
    slots[slot.slot] = Moved(MatrixProduct(turn, Moved(JointPlace(layers[1], slot.joint), -otherRoot)), kept);
  });
}

void Task45Rig::Mirror() {
  for (int slot = 0; slot < kRigSlotCount; ++slot) MirrorMatrix(slots[slot], rigLayout->mirrorModes[slot]);
  for (const auto& [left, right] : rigLayout->mirrored) {
    if (left == -1) break;
    if (IsRigSlot(left) && IsRigSlot(right)) std::swap(slots[left], slots[right]);
  }
  MirrorMatrix(root, kMirrorRoot);
  rootPosition.x *= -1;
  rootStep.x *= -1;
}

void Task45Rig::Place(const Matrix& place) {
  for (int slot = 0; slot < kRigSlotCount; ++slot) {
    slots[slot] = MatrixProduct(place, slots[slot]);
    placedSlots[slot] = MatrixProduct(placement, slots[slot]);
  }
  root = MatrixProduct(place, root);
  rootAngles = MatrixGetAngles(root);
  rootPosition = place.TransformPoint(rootPosition);
  rootStep = place.TransformVector(rootStep);

  placedRoot = MatrixProduct(placement, root);
  placedRootAngles = MatrixGetAngles(placedRoot);
  const Vec3 before = std::exchange(placedRootPosition, placement.TransformPoint(rootPosition));
  placedRootStep = layers[1].hasStarted ? placement.TransformVector(rootStep) : placedRootPosition - before;
}

}  // namespace title
