// A gull: two wings of two bones each, that beat once a second.
#include <glm/gtc/constants.hpp>
#include <glm/gtc/packing.hpp>

#include <utility>

#include "sample/file_writer.h"
#include "sample/sample.h"
#include "title/core/containers.h"
#include "title/families/rig_files.h"

namespace sample {
namespace {

using namespace title;

// The values are the indices into the joints of the skeleton and the joint numbers in the masks of
// the motion, so both files depend on this order.
enum Joint { kBody, kLeftWing, kLeftTip, kRightWing, kRightTip, kJoints };
constexpr float kWingLength = 0.8f;

std::string MakeRigs() {
  Vector<SkeletonJoint> joints(kJoints);
  for (SkeletonJoint& joint : joints) {
    joint.kind = static_cast<uint16_t>(JointKind::Bone);
    // A scale of 0 would shrink the joint and all that hangs on it to a point.
    for (int axis = 0; axis < 3; ++axis) joint.rest[kJointScale + axis] = 1;
  }
  // Half a turn about y points the right wing the other way, so both tips can use the same
  // positive translation along x.
  joints[kRightWing].rest[kJointRotation + 1] = glm::pi<float>();
  for (const Joint tip : {kLeftTip, kRightTip}) joints[tip].rest[kJointTranslation] = kWingLength;

  // One list for all joints, of which each parent takes a run: the body 0 and 1, the left wing 2,
  // the right wing 3. It mustn't grow later, as the joints keep pointers into it.
  Vector<u16> children{kLeftWing, kRightWing, kLeftTip, kRightTip};
  const auto setChildren = [&](Joint joint, int first, int count) {
    joints[joint].childCount = count;
    joints[joint].children = &children[first];
  };
  setChildren(kBody, 0, 2);
  setChildren(kLeftWing, 2, 1);
  setChildren(kRightWing, 3, 1);

  Skeleton skeleton{.jointCount = kJoints, .joints = joints.data()};
  Vector<Ptr<Skeleton>> list{&skeleton};
  const String name = "gull";
  Vector<Ptr<const char>> names{name.c_str()};
  const RigFile header{.count = 1, .skeletons = list.data(), .names = names.data()};
  FileWriter file;
  file.Add(header);
  file.Add(list);
  file.Add(names);
  file.Add(skeleton);
  file.Add(joints);
  file.Add(children);
  return file.Finish();
}

/// Swings about z, from one side to the other and back, without a jerk.
void AddSwing(Vector<u16>& keys, float angle) {
  // The frame sits below the two bits of the kind, so frame 30 is stored as 0x801E.
  constexpr uint16_t kValueAndSlope = 2 << 14;
  // The last key equals the first, which closes the loop, and the slope of 0 at each key lets the
  // wing rest where it turns.
  for (const int frame : {0, 30, 60}) {
    keys.push_back(static_cast<uint16_t>(frame | kValueAndSlope));
    keys.push_back(glm::packHalf1x16(frame == 30 ? -angle : angle));
    keys.push_back(0);
  }
}

std::string MakeRigMotions() {
  constexpr uint8_t kTurnsAboutZ = 0x01;
  Vector<PoseMask<u8>> masks;
  Vector<u16> keys;
  // The root of the right wing swings with the opposite sign, because it turns outside its half
  // turn. Its tip turns within it and keeps the sign of the left one.
  const std::pair<Joint, float> swings[] = {
      {kLeftWing, 0.5f}, {kLeftTip, 0.3f}, {kRightWing, -0.5f}, {kRightTip, 0.3f}};
  // Masks and keys have to stay in step: four masks, and nine words of keys for each.
  for (const auto& [joint, angle] : swings) {
    masks.push_back({static_cast<uint8_t>(joint), kTurnsAboutZ});
    AddSwing(keys, angle);
  }
  // Filled after the loop, since growing the vectors could move what these pointers refer to.
  PoseClip clip{.frameCount = 60,
                .maskLength = static_cast<int32_t>(masks.size()),
                .masks = masks.data(),
                .keyLength = static_cast<int32_t>(keys.size()),
                .keys = keys.data()};
  Vector<Ptr<PoseClip>> list{&clip};
  const String name = "fly";
  Vector<Ptr<const char>> names{name.c_str()};
  const RigMotionFile header{.count = 1, .motions = list.data(), .names = names.data()};
  FileWriter file;
  file.Add(header);
  file.Add(list);
  file.Add(names);
  file.Add(clip);
  file.Add(masks);
  file.Add(keys);
  return file.Finish();
}

const Step kRigs{"rigs", [](Folder& game) {
                   game.Write("data/rigs.bin", MakeRigs());
                   game.Write("data/motion.bin", MakeRigMotions());
                 }};

}  // namespace
}  // namespace sample
