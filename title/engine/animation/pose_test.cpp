/*
 * Poses a small leg and compares where its joints end up with places worked out by hand or by glm.
 * A test edits a LegFile, then a Leg copies its bytes, converts them as a loaded file and binds
 * the first clip. Edits made after that don't reach the Leg, and joints have their places only
 * once the pose has been updated.
 */
#include <optional>

#include "title/engine/animation/pose.h"

#include <glm/gtc/packing.hpp>

#include "title/engine/files/damage_test_util.h"
#include "title/engine/math/glm_test_util.h"

namespace title {
namespace {

// Together they let the foot be from 0.5 to 3.5 away from the hip.
constexpr float kUpperLength = 2, kLowerLength = 1.5f;
// Each joint is the parent of the next, and the numbers are also the indices that the masks use.
enum Joint { kRoot, kHip, kThigh, kShin, kFoot, kJoints };

struct Header {
  Ptr<Skeleton> skeleton;
  Ptr<PoseClip> clips[2];
};

/// A leg, and clips that put its foot somewhere. References are offsets, as in any file.
struct LegFile {
  // Scales rest at 1, as zeros would collapse the joints. Each joint but the foot has a list of
  // one child in its own element of `children`.
  LegFile() {
    for (int i = 0; i < kJoints; ++i) {
      joints[i].rest[6] = joints[i].rest[7] = joints[i].rest[8] = 1;
      if (i == kFoot) break;
      joints[i].childCount = 1;
      joints[i].children = At<u16>(children[i]);
      children[i] = i + 1;
    }
    joints[kHip].kind = static_cast<int>(JointKind::ChainRoot);
    joints[kHip].chainMode = kChainBends;
    joints[kHip].rest[1] = 3;
    joints[kThigh].kind = joints[kShin].kind = static_cast<int>(JointKind::InChain);
    // A bone's length is kept by the joint at its end: the thigh's by the shin, and the shin's by
    // the foot.
    joints[kShin].rest[0] = kUpperLength;
    joints[kFoot].kind = static_cast<int>(JointKind::Tip);
    joints[kFoot].rest[0] = kLowerLength;
    skeleton = {.jointCount = kJoints, .joints = At<SkeletonJoint>(joints)};
    header.skeleton = At<Skeleton>(skeleton);
  }

  /// The root turns about y, and the foot reaches for a point.
  void SetClip(int clip, float turn, const Vec3& foot) {
    // 0x2000 is the mark with frame 0: a channel that doesn't move, with one half for its value.
    const auto constant = [](float value, u16* key) {
      key[0] = 0x2000;
      key[1] = glm::packHalf1x16(value);
    };
    constant(turn, keys[clip]);
    for (int axis = 0; axis < 3; ++axis) constant(foot[axis], keys[clip] + 2 + 2 * axis);
    // 0x02 is the root's rotation about y, and 0x38 the foot's translation in x, y and z. The keys
    // above lie in the same order, two words for each of the four channels, which makes the
    // keyLength of 8.
    masks[clip][0] = {kRoot, 0x02};
    masks[clip][1] = {kFoot, 0x38};
    clips[clip] = {
        .frameCount = 10, .maskLength = 2, .masks = At<void>(masks[clip]), .keyLength = 8, .keys = At<u16>(keys[clip])};
    header.clips[clip] = At<PoseClip>(clips[clip]);
  }

  // Offsets count from the start of the LegFile, which is why Bytes copies the whole object.
  template <class T>
  Ptr<T> At(const auto& member) const {
    return Ptr<T>::At(reinterpret_cast<const char*>(&member) - reinterpret_cast<const char*>(this));
  }
  std::string Bytes() const { return {reinterpret_cast<const char*>(this), sizeof *this}; }

  // Has to stay the first member, since the file's header is read from its start.
  Header header{};
  Skeleton skeleton{};
  SkeletonJoint joints[kJoints]{};
  u16 children[kJoints]{};
  PoseClip clips[2]{};
  PoseMask<u8> masks[2][2]{};
  u16 keys[2][8]{};
};

// A test that sets only the first clip leaves the second reference null, which FollowPoseClip
// passes over.
bool Convert(LoadedFile& file) {
  file.SetBigEndian();
  const Header& header = file.Header<Header>();
  FollowSkeleton(file, header.skeleton);
  for (const Ptr<PoseClip>& clip : header.clips) FollowPoseClip(file, clip);
  return file.Intact();
}

/// A leg that shows the first clip.
class Leg {
 public:
  explicit Leg(const LegFile& source) : bytes_(source.Bytes()) {
    LoadedFile file("leg", bytes_.Data(), bytes_.Size());
    EXPECT_TRUE(Convert(file));
    pose.emplace(*ClipHeader().skeleton);
    BindClip(0);
  }
  void BindClip(int clip) { pose->BindClip(*ClipHeader().clips[clip]); }
  Vec3 Place(Joint joint) const { return pose->JointMatrix(joint).Translation(); }

  std::optional<Pose> pose;

 private:
  const Header& ClipHeader() const { return *static_cast<const Header*>(bytes_.Data()); }

  // Kept as long as the Leg, because the pose points into these bytes for its skeleton and clip.
  LoadedBytes bytes_;
};

// The root's turn of 0.7 must not show in the foot's place: the targets are in the skeleton's
// space, and the hip lies on the axis of the turn.
TEST(Pose, TwoBonesReachTheirTarget) {
  const Vec3 hip{0, 3, 0};
  // The side only decides which way the knee goes, so the foot is expected at the same place for
  // both.
  for (const bool side : {false, true}) {
    for (const Vec3& target :
         {Vec3{1, 2, 0.5f}, Vec3{-2, 1, 1}, Vec3{0, 3, -3}, Vec3{0, 0.5f, 0}, Vec3{0, 3.25f, 0.25f}, Vec3{9, -9, 4}}) {
      SCOPED_TRACE(testing::Message() << target.x << " " << target.y << " " << target.z << " side " << side);
      LegFile file;
      file.joints[kShin].chainMode = side;
      file.SetClip(0, 0.7f, target);
      Leg leg(file);
      leg.pose->Update(0, {});

      // Too near: the shin folds back. Too far: the leg is straight.
      const float distance = std::clamp(Length(target - hip), kUpperLength - kLowerLength, kUpperLength + kLowerLength);
      ExpectNear(leg.Place(kFoot), ToGlm(hip + Vec3Normalize(target - hip) * distance));
      EXPECT_NEAR(Length(leg.Place(kShin) - hip), kUpperLength, 1e-3f);
      EXPECT_NEAR(Length(leg.Place(kFoot) - leg.Place(kShin)), kLowerLength, 1e-3f);
    }
  }
}

TEST(Pose, OneBonePointsToItsTarget) {
  LegFile file;
  file.joints[kHip].chainMode = kChainAims;
  file.joints[kShin].kind = static_cast<int>(JointKind::Tip);
  file.SetClip(0, 0, {6, 9, -2});
  // The chain now ends at the shin, so the target has to be in the shin's translation. The hip is
  // at (0, 3, 0), which makes the direction (6, 6, -2).
  file.masks[0][1].joint = kShin;
  Leg leg(file);
  leg.pose->Update(0, {});
  ExpectNear(leg.Place(kShin), glm::vec3(0, 3, 0) + kUpperLength * glm::normalize(glm::vec3(6, 6, -2)));
}

TEST(Pose, ItsOwnerMovesTheTarget) {
  LegFile file;
  file.SetClip(0, 0, {1, 1, 0});
  Leg leg(file);
  // The first adds to the clip's point: (1, 1, 0) becomes (1, 1.5, 1). The second names a joint
  // inside the chain, so it is neither used nor cleared.
  PoseTarget targets[] = {{kTargetAdds, kFoot, {0, 0.5f, 1}}, {kTargetReplaces, kShin, {7, 7, 7}}};
  leg.pose->Update(0, {}, targets);
  ExpectNear(leg.Place(kFoot), {1, 1.5f, 1});
  ExpectNear(targets[0].saved, {1, 1, 0});
  EXPECT_EQ(targets[0].flags, 0);
  EXPECT_EQ(targets[1].flags, kTargetReplaces) << "is no limb's last joint";

  // Using a target clears its flags, so it has to be filled in again for each update.
  targets[0] = {kTargetReplaces, kFoot, {0.5f, 1, 1}};
  leg.pose->Update(1, {}, targets);
  ExpectNear(leg.Place(kFoot), {0.5f, 1, 1});
}

TEST(Pose, BlendsFromThePoseShownLast) {
  LegFile file;
  file.SetClip(0, 0, {1, 1, 0});
  file.SetClip(1, 1, {-1, 2, 1});
  Leg leg(file);
  leg.pose->Update(3, {});
  leg.BindClip(1);

  // Only the first step keeps the pose; those after it still blend from that one. Halfway between
  // (1, 1, 0) and (-1, 2, 1) is (0, 1.5, 0.5). Without kPoseBlends the clip shows in full, even at
  // a weight of 0.
  const struct {
    uint32_t flags;
    float weight, turn;
    glm::vec3 foot;
  } steps[] = {{kPoseBlends | kPoseKeeps, 0, 0, {1, 1, 0}},
               {kPoseBlends, 0.5f, 0.5f, {0, 1.5f, 0.5f}},
               {kPoseBlends, 1, 1, {-1, 2, 1}},
               {0, 0, 1, {-1, 2, 1}}};
  for (const auto& [flags, weight, turn, foot] : steps) {
    SCOPED_TRACE(weight);
    leg.pose->Update(0, {.flags = flags, .weight = weight});
    ExpectNear(leg.pose->JointMatrix(kRoot), glm::rotate(glm::mat4(1), turn, {0, 1, 0}), 1e-3f);
    ExpectNear(leg.Place(kFoot), foot);
  }
}

TEST(Pose, KeepsAPoseWithoutItsPlaceAndTurnsIt) {
  LegFile file;
  file.joints[kRoot].rest[0] = file.joints[kRoot].rest[2] = 1;
  for (const int clip : {0, 1}) {
    const float height = 2.f * clip;
    file.SetClip(clip, height, {1, 1, 0});
    // 0x10 is the translation in y, so SetClip's turn serves as the root's height here: 0 in the
    // first clip and 2 in the second.
    file.masks[clip][0].bits = 0x10;
  }
  Leg leg(file);
  leg.pose->Update(0, {});
  leg.BindClip(1);
  // The weight is 0, so only the kept pose shows. The foot was at (0, 1, -1) from the root's place
  // of (1, 0, 1); a quarter turn makes that (-1, 1, 0), and the rise to the second clip's root
  // adds 2 to y.
  leg.pose->Update(0, {.flags = kPoseBlends | kPoseKeeps | kPoseTurnsKept | kPoseTakesHeight,
                       .yaw = glm::half_pi<float>(),
                       .rootJoint = kRoot,
                       .yawJoint = kRoot});
  ExpectNear(leg.pose->JointMatrix(kRoot),
             glm::rotate(glm::translate(glm::mat4(1), {0, 2, 0}), glm::half_pi<float>(), {0, 1, 0}), 1e-3f);
  ExpectNear(leg.Place(kFoot), {-1, 3, 0});
}

TEST(Pose, LeavesOutASkippedJointAndThoseBelow) {
  LegFile file;
  file.SetClip(0, 0, {1, 1, 0});
  file.SetClip(1, 1, {-1, 2, 1});
  Leg leg(file);
  leg.pose->Update(0, {});
  leg.BindClip(1);
  leg.pose->SkipJoint(kHip);
  leg.pose->Update(0, {});
  // The foot stays where the first update put it, while the root above the skipped hip follows the
  // new clip.
  ExpectNear(leg.Place(kFoot), {1, 1, 0});
  EXPECT_NEAR(leg.pose->JointMatrix(kRoot)[0][0], std::cos(1.f), 1e-3f);
}

TEST(Pose, ItsClipMayCountTheBytesOfItsMasks) {
  LegFile file;
  for (const int clip : {0, 1}) {
    file.SetClip(clip, 0, {1, 1, 0});
    // 4 bytes instead of 2 masks, so what lies behind them is read as masks too. That moves
    // nothing, as the foot is the last joint and its mask has already been taken.
    file.clips[clip].maskLength = sizeof file.masks[clip];
  }
  Leg leg(file);
  leg.pose->Update(0, {});
  ExpectNear(leg.Place(kFoot), {1, 1, 0});
}

TEST(Pose, SurvivesDamagedFiles) {
  LegFile file;
  file.SetClip(0, 0, {1, 1, 0});
  file.SetClip(1, 1, {-1, 2, 1});
  const auto show = [](void* data) {
    const Header& header = *static_cast<const Header*>(data);
    if (!header.skeleton) return;
    Pose pose(*header.skeleton);
    for (const Ptr<PoseClip>& clip : header.clips) {
      if (clip) pose.BindClip(*clip);
      // The frames go forward, far on and then back, so that channels with several keys step, hold
      // their last value and rewind.
      for (const float frame : {0.f, 5.f, 100.f, 2.f}) pose.Update(frame, {});
    }
  };
  ExpectSurvivesDamage(file.Bytes(), Convert, show);
}

}  // namespace
}  // namespace title
