/*
 * Hands a clip's keys out to the channels of the joints, and on each update walks the joint tree
 * from joint 0 to place everything. Binding touches only the channels, so the matrices and values
 * of the last update survive a change of clip. Without a clip no channel is bound, and the walk
 * still runs.
 */
#include "title/engine/animation/pose.h"

#include "title/engine/animation/pose_walk.h"
#include "title/engine/world/matrix_stack.h"

namespace title {
namespace {

/// The bits that stand for a joint's channels, in their order.
constexpr uint16_t kMaskBits[kJointChannels] = {0x20, 0x10, 0x08, 0x04, 0x02, 0x01, 0x100, 0x80, 0x40};

// Masks have to come in rising order of joints, as only the front one is compared: with masks for
// 0 and 4, joints 1 to 3 are unbound while the second waits. Each Bind moves the keys on for the
// next channel.
template <class Number>
void BindChannels(Vector<PoseJoint>& joints, std::span<const PoseMask<Number>> masks, std::span<const u16> keys) {
  for (size_t i = 0; i < joints.size(); ++i) {
    uint16_t moved = 0;
    if (!masks.empty() && masks.front().joint == i) {
      moved = masks.front().bits;
      masks = masks.subspan(1);
    }
    for (int channel = 0; channel < kJointChannels; ++channel) {
      joints[i].channels[channel].Unbind();
      if (moved & kMaskBits[channel]) joints[i].channels[channel].Bind(keys);
    }
  }
}

}  // namespace

void Pose::BindClip(const PoseClip& clip) {
  clip_ = &clip;
  if (clip.flags & kClipWideMasks) {
    BindChannels(joints_, clip.WideMasks(), clip.Keys());
  } else {
    BindChannels(joints_, clip.NarrowMasks(), clip.Keys());
  }
}

void Pose::Update(float frame, const PoseControl& control, std::span<PoseTarget> targets) {
  if (joints_.empty()) return;
  PoseWalk walk{.skeleton = {skeleton_->joints.get(), joints_.size()},
                .joints = joints_,
                .skippedJoint = skippedJoint_,
                .hasLocalTargets = clip_ && clip_->flags & kClipLocalTargets,
                .frame = frame,
                .control = control,
                .targets = targets};
  // Starting from identity puts the joint matrices in the skeleton's space, whatever the caller
  // has on the stack.
  MatrixPushIdentity();
  walk.Visit(0);
  MatrixPop();
}

}  // namespace title
