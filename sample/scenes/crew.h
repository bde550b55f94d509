// The people who work around the aircraft. They look along -z and stand on y = 0.
#pragma once

#include <vector>

#include "sample/writers/model_bank_writer.h"
#include "title/engine/math/vector.h"

namespace sample {

enum CrewJoint {
  kCrewRoot,
  kPelvis,
  kLeftHip,
  kLeftKnee,
  kLeftAnkle,
  kRightHip,
  kRightKnee,
  kRightAnkle,
  kChest,
  kNeck,
  kLeftShoulder,
  kLeftElbow,
  kLeftWrist,
  kRightShoulder,
  kRightElbow,
  kRightWrist,
  kCrewJoints,
};

struct CrewJointPlace {
  int parent;
  title::Vec3 position;  ///< of somebody who stands upright
};
constexpr CrewJointPlace kCrewSkeleton[kCrewJoints] = {
    {-1, {0, 0.95f, 0}},
    {kCrewRoot, {0, 0.95f, 0}},
    {kPelvis, {-0.10f, 0.92f, 0}},
    {kLeftHip, {-0.10f, 0.50f, 0}},
    {kLeftKnee, {-0.10f, 0.09f, 0}},
    {kPelvis, {0.10f, 0.92f, 0}},
    {kRightHip, {0.10f, 0.50f, 0}},
    {kRightKnee, {0.10f, 0.09f, 0}},
    {kCrewRoot, {0, 1.06f, 0}},
    {kChest, {0, 1.52f, 0}},
    {kChest, {-0.21f, 1.42f, 0}},
    {kLeftShoulder, {-0.21f, 1.14f, 0}},
    {kLeftElbow, {-0.21f, 0.88f, 0}},
    {kChest, {0.21f, 1.42f, 0}},
    {kRightShoulder, {0.21f, 1.14f, 0}},
    {kRightElbow, {0.21f, 0.88f, 0}},
};

/// The numbers of their motions.
enum CrewMotionNumber { kCrewStands, kCrewCallsAhead, kCrewLaunches, kCrewWalks, kCrewMarches, kCrewLowersArms };
constexpr int32_t kCrewMotionFrames[] = {240, 48, 150, 36, 36, 40};

/// The ship that they work on: a deck at y = 0, with its bow towards -z.
std::vector<Model> MakeCarrier();
constexpr float kDeckHeight = 19;  ///< above the sea
constexpr float kBow = -150;

}  // namespace sample
