// Skeletons, and the clips that move them, as files hold them.
#pragma once

#include <span>

#include "title/engine/core/guest.h"

namespace title {

class LoadedFile;

/// How a joint is placed on its parent. Those of other kinds stay where the parent is.
enum class JointKind : uint8_t {
  Group,  ///< by its channels, as is a bone
  Bone,
  ChainRoot,  ///< as a bone; the joints below reach for a target
  InChain,    ///< by the root of its chain
  Tip,        ///< at the end of its parent's bone
};

enum ChainMode : uint8_t {
  kChainAims = 1,   ///< one bone that points to the target
  kChainBends = 2,  ///< two bones that reach it
};

/// The channels of each joint, in this order.
enum JointChannel { kJointTranslation = 0, kJointRotation = 3, kJointScale = 6, kJointChannels = 9 };

struct SkeletonJoint {
  Ptr<void> name;
  u16 kind;          ///< JointKind
  u8 chainMode;      ///< of a ChainRoot; for the joint where two bones bend, 1 or 0: the side
  u8 resetRotation;  ///< not 0: doesn't turn with its parent
  u16 unused[2];
  f32 rest[kJointChannels];  ///< where a clip doesn't move it; x of the translation is the length of the parent's bone
  s32 childCount;
  Ptr<u16> children;

  JointKind Kind() const { return static_cast<JointKind>(+kind); }
};
static_assert(sizeof(SkeletonJoint) == 56);

struct Skeleton {
  u16 unused0;
  s16 jointCount;
  u16 unused4[2];
  Ptr<SkeletonJoint> joints;  ///< the first one is the root
};
static_assert(sizeof(Skeleton) == 12);

enum PoseClipFlag : uint16_t {
  kClipLocalTargets = 0x1,  ///< chains have their targets in the space of their root, not of the skeleton
  kClipWideMasks = 0x2,
};

/// Which channels of a joint a clip moves: PoseMask::bits. Joints without any have no mask.
template <class Number>
struct PoseMask {
  Number joint, bits;
};

struct PoseClip {
  u16 unused0;
  u16 flags;  ///< PoseClipFlag bits
  s16 frameCount;
  u16 unused6;
  s32 maskLength;  ///< in numbers of 16 bits, like keyLength
  Ptr<void> masks;
  s32 keyLength;
  Ptr<u16> keys;  ///< of each channel that moves, one behind the other: see PoseChannel

  /// The clip has one or the other.
  std::span<const PoseMask<u16>> WideMasks() const;
  std::span<const PoseMask<u8>> NarrowMasks() const;
  std::span<const u16> Keys() const { return {keys.get(), static_cast<size_t>(keyLength)}; }
};
static_assert(sizeof(PoseClip) == 24);

/// For the converters of files that hold skeletons and clips.
void FollowSkeleton(LoadedFile& file, Ptr<Skeleton> skeleton);
void FollowPoseClip(LoadedFile& file, Ptr<PoseClip> clip);

}  // namespace title
