#include "title/engine/animation/pose_data.h"

#include <algorithm>
#include <vector>

#include "title/engine/files/loaded_file.h"

namespace title {
namespace {

constexpr int kNone = -1;
constexpr int kDeepest = 64;  // joints below one another, so that the matrix stack has room for them

/// A joint's neighbours in the tree.
struct Links {
  int parent = kNone, firstChild = kNone;
};

/// Refuses a joint that several others have for a child, and a root that is one.
std::vector<Links> FollowChildren(LoadedFile& file, std::span<SkeletonJoint> joints) {
  std::vector<Links> links(joints.size());
  for (size_t i = 0; i < joints.size(); ++i) {
    for (const u16& child : file.Follow(joints[i].children, joints[i].childCount)) {
      const bool isFree = child != 0 && child < joints.size() && links[child].parent == kNone;
      file.Require(isFree);
      if (!isFree) continue;
      links[child].parent = static_cast<int>(i);
      if (links[i].firstChild == kNone) links[i].firstChild = child;
    }
  }
  return links;
}

bool IsTooDeep(const std::vector<Links>& links, int joint) {
  int depth = 0;
  for (; joint != kNone && depth <= kDeepest; joint = links[joint].parent) ++depth;
  return depth > kDeepest;
}

/// Whether a chain's root has the joints that its mode moves, and a last one that says where to.
bool HasChain(const std::vector<Links>& links, int joint, uint8_t chainMode) {
  if (chainMode != kChainAims && chainMode != kChainBends) return false;
  for (int i = 0; i <= chainMode && joint != kNone; ++i) joint = links[joint].firstChild;
  return joint != kNone;
}

}  // namespace

std::span<const PoseMask<u16>> PoseClip::WideMasks() const {
  if (!(flags & kClipWideMasks)) return {};
  return {static_cast<const PoseMask<u16>*>(masks.get()), static_cast<size_t>(maskLength / 2)};
}
std::span<const PoseMask<u8>> PoseClip::NarrowMasks() const {
  if (flags & kClipWideMasks) return {};
  return {static_cast<const PoseMask<u8>*>(masks.get()), static_cast<size_t>(maskLength)};
}

void FollowSkeleton(LoadedFile& file, Ptr<Skeleton> reference) {
  const Skeleton* skeleton = file.Follow(reference);
  if (!skeleton) return;
  file.Require(skeleton->jointCount >= 0);
  const std::span joints = file.Follow(skeleton->joints, skeleton->jointCount);
  const std::vector<Links> links = FollowChildren(file, joints);
  for (int i = 0; i < std::ssize(joints); ++i) {
    file.Require(!IsTooDeep(links, i));
    file.Require(joints[i].Kind() != JointKind::ChainRoot || HasChain(links, i, joints[i].chainMode));
  }
}

void FollowPoseClip(LoadedFile& file, Ptr<PoseClip> reference) {
  PoseClip* const clip = file.Follow(reference);
  if (!clip) return;
  file.Require(clip->maskLength >= 0 && clip->keyLength >= 0);
  if (clip->flags & kClipWideMasks) {
    file.Follow(LoadedFile::As<PoseMask<u16>>(clip->masks), clip->maskLength / 2);
  } else if (clip->maskLength > 0) {
    // It may count the bytes. The masks that aren't there then move nothing, because all keys are taken.
    const size_t room = file.BytesFrom(clip->masks).size() / sizeof(PoseMask<u8>);
    clip->maskLength = static_cast<int32_t>(std::min<size_t>(clip->maskLength, room));
  }
  file.Follow(clip->keys, clip->keyLength);
}

}  // namespace title
