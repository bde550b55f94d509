// Chains of joints: the last one's translation isn't its place but the point that the chain reaches for.
#include <algorithm>

#include "title/engine/animation/pose_walk.h"
#include "title/engine/math/math.h"
#include "title/engine/math/rotation.h"
#include "title/engine/world/matrix_stack.h"

namespace title {
namespace {

/// Turns the top's x axis to a point in its space, and returns how far along it the point then is.
float AimAt(Vec3 point) {
  if (const float square = point.x * point.x + point.y * point.y; !IsNearZero(square)) {
    const float length = std::sqrt(square);
    MatrixRotateZSinCos(point.y / length, point.x / length);
    point = {length, 0, point.z};
  }
  if (const float square = point.x * point.x + point.z * point.z; !IsNearZero(square)) {
    const float length = std::sqrt(square);
    MatrixRotateYSinCos(-point.z / length, point.x / length);
    point.x = length;
  }
  return point.x;
}

/// Between the sides a and b of a triangle. Where the third one is too long or too short for them, they lie in line.
SineCosine TriangleAngle(float a, float b, float opposite) {
  const float cosine = (a * a + b * b - opposite * opposite) / (2 * a * b);
  if (!(cosine < 1)) return {0, 1};  // also where the sides have no length
  if (cosine < -1) return {0, -1};
  return {std::sqrt(1 - cosine * cosine), cosine};
}

void ApplyTargets(std::span<PoseTarget> targets, int joint, Vec3& point) {
  for (PoseTarget& target : targets) {
    if (target.joint != joint) continue;
    target.saved = point;
    if (target.flags & kTargetReplaces) {
      point = target.vector;
    } else if (target.flags & kTargetAdds) {
      point += target.vector;
    }
    target.flags = 0;
  }
}

}  // namespace

void PoseWalk::SolveChain(int root) {
  const auto mode = static_cast<ChainMode>(skeleton[root].chainMode);
  const int upper = FirstChild(root), lower = FirstChild(upper);
  const int end = mode == kChainBends ? FirstChild(lower) : lower;

  const std::span target{joints[end].channels, 3};
  if (std::ranges::none_of(target, &PoseChannel::IsMoved)) {
    for (int joint = upper; joint != end; joint = FirstChild(joint)) {
      PlaceByChannels(joint);
      StoreMatrix(joint);
    }
    return;
  }

  const Vec3 point = FindTarget(end, mode);
  MatrixPush();
  MatrixInvertRigid();
  const Vec3 seen = MatrixTransformPoint(point);
  MatrixPop();
  const float distance = AimAt(seen);
  if (mode == kChainBends) {
    Bend(upper, lower, end, distance);
  } else {
    Scale(upper);
    StoreMatrix(upper);
  }
}

Vec3 PoseWalk::FindTarget(int end, ChainMode mode) {
  PoseVector& target = joints[end].target;
  if (Has(kPoseKeeps)) {
    target.kept = target.value - rootPlace;
    if (Has(kPoseTurnsKept)) {
      Matrix turn = Matrix::Identity();
      MatrixApplyRotateY(turn, control.yaw);
      target.kept = turn.TransformVector(target.kept);
    }
  }

  Vec3 point = Evaluate(end, kJointTranslation);
  if (hasLocalTargets) {
    point = MatrixTransformPoint(point);
  } else if (mode == kChainBends) {
    ApplyTargets(targets, end, point);
  }
  if (Has(kPoseBlends | kPoseKeeps | kPoseTakesHeight)) target.kept.y += rootRise;
  Blend(target, point);
  return target.value;
}

void PoseWalk::Bend(int upper, int lower, int end, float distance) {
  const float upperLength = skeleton[lower].rest[0], lowerLength = skeleton[end].rest[0];
  const float side = skeleton[lower].chainMode ? 1 : -1;

  const SineCosine lift = TriangleAngle(upperLength, distance, lowerLength);
  MatrixRotateZSinCos(side * lift.sine, lift.cosine);
  Scale(upper);
  StoreMatrix(upper);

  const SineCosine knee = TriangleAngle(upperLength, lowerLength, distance);
  MatrixTranslate({upperLength, 0, 0});
  MatrixRotateZSinCos(-side * knee.sine, -knee.cosine);
  Scale(lower);
  StoreMatrix(lower);
}

}  // namespace title
