// Poses a skeleton as a clip says: places each joint, blends from pose to pose, and has limbs reach for targets.
#pragma once

#include <span>

#include "title/engine/animation/pose_channel.h"
#include "title/engine/animation/pose_data.h"
#include "title/engine/core/containers.h"
#include "title/engine/math/vector.h"

namespace title {

enum PoseFlag : uint32_t {
  kPoseBlends = 0x02,       ///< shows what lies between the pose that was kept and the clip's, by the weight
  kPoseKeeps = 0x04,        ///< keeps the pose shown last, to blend from
  kPoseTurnsKept = 0x20,    ///< the kept pose turns by `yaw`
  kPoseTakesHeight = 0x40,  ///< with kPoseKeeps: the kept pose moves up or down to the clip's root
};

struct PoseControl {
  uint32_t flags;
  float weight;  ///< 0: the kept pose, 1: the clip's
  float yaw;
  int rootJoint;  ///< carries the skeleton about; what is kept of it leaves that out
  int yawJoint;   ///< turns with the kept pose
};

enum PoseTargetFlag : uint32_t { kTargetReplaces = 1, kTargetAdds = 2 };

/// Where the owner wants a limb of two bones to end, if not where the clip does.
struct PoseTarget {
  u32 flags;  ///< PoseTargetFlag bits; 0 once the target has been used
  s32 joint;  ///< the limb's last one
  Vec3 vector;
  Vec3 saved;  ///< the clip's own target
};
static_assert(sizeof(PoseTarget) == 32);

/// What a clip moves, and what it had been when the pose was kept.
struct PoseVector {
  Vec3 value, kept;
};

struct PoseJoint {
  PoseChannel channels[kJointChannels];
  PoseVector translation, rotation, scale;
  PoseVector target;  ///< of a chain's last joint
  Matrix matrix;
};

/// The skeleton and the clip have to stay in memory.
class Pose {
 public:
  explicit Pose(const Skeleton& skeleton) : skeleton_(&skeleton), joints_(skeleton.jointCount) {}

  /// What the pose shows stays until the next update, and can be kept to blend from.
  void BindClip(const PoseClip& clip);
  int FrameCount() const { return clip_ ? +clip_->frameCount : 0; }

  /// Leaves a joint out of the updates, and those below it.
  void SkipJoint(int joint) { skippedJoint_ = joint; }
  void Update(float frame, const PoseControl& control, std::span<PoseTarget> targets = {});

  int JointCount() const { return static_cast<int>(joints_.size()); }
  /// Places what belongs to the joint in the skeleton's space.
  const Matrix& JointMatrix(int joint) const { return joints_[joint].matrix; }

 private:
  const Skeleton* skeleton_;
  const PoseClip* clip_ = nullptr;
  Vector<PoseJoint> joints_;
  int skippedJoint_ = -1;
};

}  // namespace title
