#include "title/engine/animation/pose_walk.h"

#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/math/matrix.h"
#include "title/engine/world/matrix_stack.h"

namespace title {
namespace {

void SetRow(Matrix& matrix, int row, const Vec3& direction) {
  if (IsNearZero(Length(direction))) return;
  const Vec3 unit = Vec3Normalize(direction);
  for (int column = 0; column < 3; ++column) matrix[row][column] = unit[column];
}

/// From a at t = 0 to b at t = 1, the short way round.
Vec3 BlendAngles(const Vec3& a, const Vec3& b, float t) {
  const Matrix from = MatrixPlace({}, a), to = MatrixPlace({}, b);
  const Vec3 first = Vec3Lerp(from.Row(0), to.Row(0), t);
  const Vec3 third = Cross(first, Vec3Lerp(from.Row(1), to.Row(1), t));
  Matrix blended{};
  SetRow(blended, 0, first);
  SetRow(blended, 1, Cross(third, first));
  SetRow(blended, 2, third);
  return MatrixGetAngles(blended);
}

}  // namespace

void PoseWalk::Visit(int joint) {
  if (joint == skippedJoint) return;
  const SkeletonJoint& source = skeleton[joint];
  MatrixPush();
  switch (source.Kind()) {
    case JointKind::Group:
    case JointKind::Bone:
      PlaceByChannels(joint);
      break;
    case JointKind::ChainRoot:
      PlaceByChannels(joint);
      MatrixPush();
      SolveChain(joint);
      MatrixPop();
      break;
    case JointKind::InChain:
      MatrixLoad(joints[joint].matrix);
      break;
    case JointKind::Tip:
      MatrixTranslate({source.rest[0], 0, 0});
      if (source.resetRotation) MatrixResetRotation();
      Scale(joint);
      break;
  }
  StoreMatrix(joint);
  for (int i = 0; i < source.childCount; ++i) Visit(source.children[i]);
  MatrixPop();
}

void PoseWalk::StoreMatrix(int joint) { joints[joint].matrix = MatrixStore(); }

Vec3 PoseWalk::Evaluate(int joint, JointChannel first) {
  Vec3 value;
  for (int axis = 0; axis < 3; ++axis) {
    PoseChannel& channel = joints[joint].channels[first + axis];
    value[axis] = channel.IsMoved() ? channel.Evaluate(frame) : +skeleton[joint].rest[first + axis];
  }
  return value;
}

void PoseWalk::Blend(PoseVector& vector, const Vec3& now) const {
  vector.value = Has(kPoseBlends) ? Vec3Lerp(vector.kept, now, control.weight) : now;
}

void PoseWalk::PlaceByChannels(int joint) {
  auto& [channels, translation, rotation, scale, target, matrix] = joints[joint];
  if (Has(kPoseKeeps)) {
    translation.kept = translation.value;
    rotation.kept = rotation.value;
    if (joint == control.rootJoint) {
      rootPlace = {translation.kept.x, 0, translation.kept.z};
      translation.kept -= rootPlace;
    }
    if (Has(kPoseTurnsKept) && joint == control.yawJoint) {
      rotation.kept.y = AngleNormalize(control.yaw + rotation.kept.y);
    }
  }

  const Vec3 place = Evaluate(joint, kJointTranslation), angles = Evaluate(joint, kJointRotation);
  if (Has(kPoseBlends | kPoseKeeps | kPoseTakesHeight) && joint == control.rootJoint) {
    rootRise = place.y - translation.kept.y;
    translation.kept.y = place.y;
  }
  Blend(translation, place);
  rotation.value = Has(kPoseBlends) ? BlendAngles(rotation.kept, angles, control.weight) : angles;

  MatrixTranslate(translation.value);
  if (skeleton[joint].resetRotation) MatrixResetRotation();
  MatrixRotateAngles(rotation.value);
  Scale(joint);
}

void PoseWalk::Scale(int joint) {
  PoseVector& scale = joints[joint].scale;
  if (Has(kPoseKeeps)) scale.kept = scale.value;
  Blend(scale, Evaluate(joint, kJointScale));
  if (!IsNearZero(scale.value - Vec3{1, 1, 1})) MatrixScale(scale.value);
}

}  // namespace title
