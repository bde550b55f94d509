// One update of a pose: goes through the joints from the root on, with each one's place on top of the matrix stack.
#pragma once

#include "title/engine/animation/pose.h"

namespace title {

struct PoseWalk {
  std::span<const SkeletonJoint> skeleton;
  std::span<PoseJoint> joints;
  int skippedJoint;
  bool hasLocalTargets;  ///< the clip's chains have their targets in the space of their root
  float frame;
  const PoseControl& control;
  std::span<PoseTarget> targets;

  // What the kept pose leaves out, known once the root has been visited.
  Vec3 rootPlace{};    ///< on the ground
  float rootRise = 0;  ///< to the clip's height

  void Visit(int joint);

 private:
  bool Has(uint32_t flags) const { return (control.flags & flags) == flags; }
  int FirstChild(int joint) const { return skeleton[joint].children[0]; }
  void StoreMatrix(int joint);

  Vec3 Evaluate(int joint, JointChannel first);
  void Blend(PoseVector& vector, const Vec3& now) const;
  void PlaceByChannels(int joint);
  void Scale(int joint);

  void SolveChain(int root);
  Vec3 FindTarget(int end, ChainMode mode);
  void Bend(int upper, int lower, int end, float distance);
};

}  // namespace title
