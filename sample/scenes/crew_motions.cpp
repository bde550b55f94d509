// How the people around the aircraft move.
#include <glm/gtc/packing.hpp>

#include <algorithm>
#include <map>
#include <numbers>
#include <utility>

#include "sample/sample.h"
#include "sample/scenes/crew.h"
#include "sample/writers/data_block_writer.h"
#include "sample/writers/file_writer.h"
#include "title/engine/animation/rig_files.h"
#include "title/engine/core/containers.h"

namespace sample {
namespace {

using namespace title;

// Writes the crew's skeleton, its motions and a list of the motions' names with their numbers.
// Motions are given as curves, by joint and channel; `Clip` packs each into masks and keys, and
// `MakeMotionFile` lays the clips out behind a header. The order of the channels matters: the
// curves are sorted by joint and then channel, and a channel's number picks its bit in the mask.
// Moves come before turns, which is how `Clip` knows what to convert from degrees.
enum Channel { kMoveX, kMoveY, kMoveZ, kTurnX, kTurnY, kTurnZ };

struct Key {
  // Must stay below 16384, as the two upper bits of the packed number are flags.
  int frame;
  float value;  ///< metres or degrees
  // For each frame, in the unit of the value.
  float slope = 0;
};
using Curves = std::map<std::pair<CrewJoint, Channel>, std::vector<Key>>;
// Its place in `kMotions` is its number, and the name is what blocks.bin lists that number under.
struct CrewMotion {
  const char* name;
  int frames;
  Curves curves;
};

/// There and back, so that it can start again.
std::vector<Key> Swing(int frames, float from, float to) { return {{0, from}, {frames / 2, to}, {frames, from}}; }
// One key at frame 0, for a channel that keeps its value.
std::vector<Key> Hold(float value) { return {{0, value}}; }

// The knees' keys in `MakeWalk` are written for 36 frames, with the halfway point at 18; another
// length needs other keys.
constexpr int kStep = kCrewMotionFrames[kCrewWalks];
constexpr float kStepLength = 1.3f;

// The right side does what the left does, 18 frames later: the left knee is bent most at frame 28,
// the right one at 10. Each arm swings against the leg on its side. The root has the same slope at
// both ends, -1.3 / 36 metres a frame for the walk, so it moves evenly. A length of 0 walks in
// place.
Curves MakeWalk(float length) {
  return {{{kCrewRoot, kMoveZ}, {{0, 0, -length / kStep}, {kStep, -length, -length / kStep}}},
          {{kLeftHip, kTurnX}, Swing(kStep, 27, -24)},
          {{kRightHip, kTurnX}, Swing(kStep, -24, 27)},
          {{kLeftKnee, kTurnX}, {{0, -4}, {18, -14}, {28, -58}, {kStep, -4}}},
          {{kRightKnee, kTurnX}, {{0, -14}, {10, -58}, {18, -4}, {kStep, -14}}},
          {{kLeftShoulder, kTurnX}, Swing(kStep, -24, 26)},
          {{kRightShoulder, kTurnX}, Swing(kStep, 26, -24)},
          {{kLeftElbow, kTurnX}, Hold(18)},
          {{kRightElbow, kTurnX}, Hold(18)}};
}

// In the order of `CrewMotionNumber`, with the lengths of `kCrewMotionFrames`; keep all three in
// step. "lower" begins with the values that "ahead" has at frame 0 and ends with those of "stand",
// such as -82 and -8 for the left shoulder, so a change to either belongs there too.
const CrewMotion kMotions[] = {
    // Waits, and looks around.
    {"stand",
     240,
     {{{kCrewRoot, kMoveY}, {{0, 0.95f}, {60, 0.943f}, {120, 0.95f}, {180, 0.943f}, {240, 0.95f}}},
      {{kChest, kTurnX}, {{0, 0}, {60, -2}, {120, 0}, {180, -2}, {240, 0}}},
      {{kNeck, kTurnY}, {{0, 0}, {50, 35}, {110, 35}, {150, -30}, {200, -30}, {240, 0}}},
      {{kLeftShoulder, kTurnZ}, Hold(-8)},
      {{kRightShoulder, kTurnZ}, Hold(8)},
      {{kLeftElbow, kTurnX}, Hold(12)},
      {{kRightElbow, kTurnX}, Hold(12)}}},
    // Calls the aircraft ahead with both arms.
    {"ahead",
     48,
     {{{kLeftShoulder, kTurnZ}, Swing(48, -82, -95)},
      {{kRightShoulder, kTurnZ}, Swing(48, 82, 95)},
      {{kLeftElbow, kTurnZ}, Swing(48, -12, -112)},
      {{kRightElbow, kTurnZ}, Swing(48, 12, 112)},
      {{kChest, kTurnX}, Swing(48, -3, 3)},
      {{kLeftHip, kTurnZ}, Hold(-9)},
      {{kRightHip, kTurnZ}, Hold(9)}}},
    // Kneels down, and sends it off.
    {"launch",
     150,
     {{{kCrewRoot, kMoveY}, {{0, 0.95f}, {30, 0.95f}, {62, 0.54f}, {150, 0.54f}}},
      {{kLeftHip, kTurnX}, {{0, 0}, {30, 0}, {62, 78}, {150, 78}}},
      {{kLeftKnee, kTurnX}, {{0, 0}, {30, 0}, {62, -80}, {150, -80}}},
      {{kRightHip, kTurnX}, {{0, 0}, {30, 0}, {62, -14}, {150, -14}}},
      {{kRightKnee, kTurnX}, {{0, 0}, {30, 0}, {62, -74}, {150, -74}}},
      {{kChest, kTurnX}, {{0, 0}, {30, 4}, {62, -26}, {80, -26}, {100, -12}, {150, -12}}},
      {{kRightShoulder, kTurnX}, {{0, 0}, {30, 172}, {48, 172}, {70, 40}, {78, 40}, {96, 104}, {150, 104}}},
      {{kLeftShoulder, kTurnX}, {{0, 0}, {62, -32}, {150, -32}}},
      {{kLeftElbow, kTurnX}, {{0, 12}, {62, 50}, {150, 50}}},
      {{kRightElbow, kTurnX}, {{0, 12}, {30, 0}, {150, 0}}},
      {{kLeftShoulder, kTurnZ}, {{0, -8}, {30, -8}, {150, -8}}},
      {{kRightShoulder, kTurnZ}, {{0, 8}, {30, 0}, {150, 0}}},
      {{kNeck, kTurnX}, {{0, 0}, {62, 18}, {150, 8}}}}},
    {"walk", kStep, MakeWalk(kStepLength)},
    // Walks in one place, which a scene moves.
    {"march", kStep, MakeWalk(0)},
    // From calling to standing.
    {"lower",
     40,
     {{{kLeftShoulder, kTurnZ}, {{0, -82}, {40, -8}}},
      {{kRightShoulder, kTurnZ}, {{0, 82}, {40, 8}}},
      {{kLeftElbow, kTurnX}, {{0, 0}, {40, 12}}},
      {{kRightElbow, kTurnX}, {{0, 0}, {40, 12}}},
      {{kLeftElbow, kTurnZ}, {{0, -12}, {40, 0}}},
      {{kRightElbow, kTurnZ}, {{0, 12}, {40, 0}}},
      {{kChest, kTurnX}, {{0, -3}, {40, 0}}},
      {{kLeftHip, kTurnZ}, {{0, -9}, {40, 0}}},
      {{kRightHip, kTurnZ}, {{0, 9}, {40, 0}}}}},
};

/// Its records.
struct Clip {
  explicit Clip(const CrewMotion& motion) {
    for (const auto& [place, curve] : motion.curves) {
      const auto& [joint, channel] = place;
      // The map keeps the channels of a joint together, so a new joint means a new mask, and each
      // joint gets just one.
      if (masks.empty() || masks.back().joint != joint) masks.push_back({static_cast<uint8_t>(joint), 0});
      // `kMoveX` is 0x20 and `kTurnZ` is 0x01. A root that only moves along z has 0x08.
      masks.back().bits |= 0x20 >> channel;
      const float unit = channel < kTurnX ? 1 : std::numbers::pi_v<float> / 180;
      for (const Key& key : curve) {
        constexpr uint16_t kValueAndSlope = 2 << 14;
        // The frame shares its number with the flags: frame 30 becomes 0x801E. Value and slope
        // follow as half floats, three numbers for each key.
        keys.push_back(static_cast<uint16_t>(key.frame | kValueAndSlope));
        keys.push_back(glm::packHalf1x16(key.value * unit));
        keys.push_back(glm::packHalf1x16(key.slope * unit));
      }
    }
    // Set last, because the record points into the two vectors, which may move while they grow.
    record = {.frameCount = static_cast<int16_t>(motion.frames),
              .maskLength = static_cast<int32_t>(masks.size()),
              .masks = masks.data(),
              .keyLength = static_cast<int32_t>(keys.size()),
              .keys = keys.data()};
  }

  Vector<PoseMask<u8>> masks;
  Vector<u16> keys;
  PoseClip record;
};

std::string MakeMotionFile() {
  // The file's list holds the addresses of the records, and these point into their clips. The
  // clips must therefore stay in place until the file is finished.
  const List<Clip> clips(std::begin(kMotions), std::end(kMotions));
  Vector<Ptr<PoseClip>> list;
  for (const Clip& clip : clips) list.push_back(const_cast<PoseClip*>(&clip.record));
  const RigMotionFile header{.count = static_cast<int32_t>(list.size()), .motions = list.data()};
  FileWriter file;
  // The header goes first, then everything that its pointers lead to: the list, the records, their
  // masks and keys.
  file.Add(header);
  file.Add(list);
  for (const Clip& clip : clips) {
    file.Add(clip.record);
    file.Add(clip.masks);
    file.Add(clip.keys);
  }
  return file.Finish();
}

std::string MakeSkeletonFile() {
  Vector<SkeletonJoint> joints(kCrewJoints);
  // Outlives the loop, as the joints point to the numbers in it.
  List<Vector<u16>> children;
  for (int i = 0; i < kCrewJoints; ++i) {
    const auto& [parent, position] = kCrewSkeleton[i];
    joints[i].kind = static_cast<uint16_t>(JointKind::Bone);
    // The file wants places relative to the parent: the left knee is 0.50 - 0.92 = -0.42 above its
    // hip. The root, without a parent, keeps its own.
    const Vec3 offset = parent < 0 ? position : position - kCrewSkeleton[parent].position;
    for (int axis = 0; axis < 3; ++axis) {
      joints[i].rest[kJointTranslation + axis] = offset[axis];
      joints[i].rest[kJointScale + axis] = 1;
    }
    Vector<u16>& own = children.emplace_back();
    for (int child = 0; child < kCrewJoints; ++child) {
      if (kCrewSkeleton[child].parent == i) own.push_back(static_cast<uint16_t>(child));
    }
    joints[i].childCount = static_cast<int32_t>(own.size());
    // Joints at the ends, such as the wrists, have no children and get a null pointer.
    joints[i].children = own.empty() ? nullptr : own.data();
  }
  Skeleton skeleton{.jointCount = kCrewJoints, .joints = joints.data()};
  Vector<Ptr<Skeleton>> list{&skeleton};
  const RigFile header{.count = 1, .skeletons = list.data()};
  FileWriter file;
  file.Add(header);
  file.Add(list);
  file.Add(skeleton);
  file.Add(joints);
  for (const Vector<u16>& own : children) file.Add(own);
  return file.Finish();
}

const Step kCrewFiles{"crew motions", [](Folder& game) {
                        game.Write("data/rigs.bin", MakeSkeletonFile());
                        game.Write("data/motion.bin", MakeMotionFile());
                        DataBlockValues numbers;
                        for (const CrewMotion& motion : kMotions)
                          numbers.emplace_back(motion.name, int(numbers.size()));
                        // Sorted only after the numbers are given, so each name keeps its place in
                        // `kMotions`: "ahead" comes first with 1, "stand" second to last with 0.
                        std::ranges::sort(numbers);
                        game.Write("data/blocks.bin", MakeIndexedBlock(numbers, true));
                      }};

}  // namespace
}  // namespace sample
