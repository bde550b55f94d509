// A figure's pose. Some of its parts follow one motion, the others another one, and turn to what the figure looks at.
#pragma once

#include <optional>

#include "title/engine/animation/motion_layers.h"
#include "title/engine/math/vector.h"

namespace title {

constexpr int32_t kRigSlotCount = 23;  ///< places for the parts of a figure
/// The title's lists may name others; nothing stands there.
constexpr bool IsRigSlot(int32_t slot) { return slot >= 0 && slot < kRigSlotCount; }

struct RigSlot {
  s32 joint;  ///< -1 ends a list
  s32 slot;
};
struct RigSlotPair {
  s32 left, right;  ///< left is -1 at the end
};
/// Which joints the slots follow.
struct RigLayout {
  Ptr<const RigSlot> slots[2];  ///< by layer
  s32 lookJoint;                ///< of the second layer; the one that looks
  s32 skippedJoints[2];         ///< that a layer leaves to the other one, with all below them
  u32 unused20;
  s32 mirrorModes[kRigSlotCount];
  u32 unused116;
  RigSlotPair mirrored[12];  ///< that change places in the mirror
};
static_assert(sizeof(RigLayout) == 216);
inline const Static<RigLayout> rigLayout{0x82539488};

/// What a figure looks at, in the world.
struct RigLook {
  Vec3 target;
  bool isDirection = false;
};

struct Task45Rig {
  explicit Task45Rig(const Skeleton& skeleton) : layers{Task45Layer{skeleton}, Task45Layer{skeleton}} {}
  /// The matrix stack holds the figure's place.
  void Update();
  bool HasPose() const { return layers[0].isPosed; }

  Task45Layer layers[2];
  bool hasRootMotion = true;  ///< the figure moves on with its motion, which then stays in place
  bool isMirrored = false;
  Matrix placement = Matrix::Identity();

  std::optional<RigLook> look;  ///< for one update
  float lookTime = 0;           ///< frames until the figure looks there, and back

  // Both in the figure's space and in the world.
  Matrix slots[kRigSlotCount], placedSlots[kRigSlotCount];
  Matrix root, placedRoot;
  Vec3 rootPosition, placedRootPosition;
  Vec3 rootStep, placedRootStep;
  Vec3 rootAngles, placedRootAngles;

 private:
  void StepLook(const Vec3& travel);
  Vec3 LookAngles(const Vec3& travel) const;
  void FillSlots(const Vec3& travel, const Vec3& kept);
  void Mirror();
  void Place(const Matrix& place);

  Vec3 lastRoot_{};
  bool isLooking_ = false;
  float lookTimeLeft_ = 0;
  Vec3 lookAngles_{}, lookStart_{};
};

}  // namespace title
