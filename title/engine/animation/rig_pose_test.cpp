#include "title/engine/animation/rig_pose.h"

#include <cmath>
#include <numbers>

#include "title/engine/animation/crew_test_util.h"
#include "title/engine/math/math.h"

namespace title {
namespace {

constexpr float kStepLength = 1.3f;
constexpr int kStepFrames = 36;

class RigPoseTest : public CrewTest {
 protected:
  static void RunFrames(int count) {
    while (count-- > 0) TaskRunFrame();
  }
  static Vec3 PlaceOf(const Task45Element& element, int joint) { return element.rig.placedSlots[joint].Translation(); }
};

TEST_F(RigPoseTest, WalksOnWithItsMotion) {
  Task45Element& walker = *Create("loader", {2, 0, 0}, kWalk);
  RunFrames(2);
  for (int frame = 2; frame <= 3 * kStepFrames; ++frame) {
    const Vec3 before = PlaceOf(walker, sample::kChest);
    RunFrames(1);
    const Vec3 step = PlaceOf(walker, sample::kChest) - before;
    EXPECT_NEAR(step.z, -kStepLength / kStepFrames, 2e-3f) << "at frame " << frame;
    EXPECT_NEAR(step.x, 0, 1e-3f);
  }
  EXPECT_NEAR(walker.position.z, -3 * kStepLength, 0.05f);

  walker.SetRootMotion(false);
  const Vec3 position = walker.position;
  RunFrames(kStepFrames / 2);
  EXPECT_EQ(walker.position, position);
  EXPECT_NEAR(walker.rig.rootPosition.z - position.z, -kStepLength / 2, 0.1f) << "its motion moves it within its place";
}

TEST_F(RigPoseTest, PlaysAMotionOnceAndStays) {
  Task45Element& element = *Create("director", {0, 0, 0}, kStand);
  RunFrames(5);
  element.PlayMotion(kLaunch);
  RunFrames(100);
  const Task45Layer& layer = element.rig.layers[0];
  EXPECT_EQ(layer.time, 99);
  element.PlayMotion(kLaunch);
  RunFrames(1);
  EXPECT_EQ(layer.time, 100) << "it plays already";
  RunFrames(100);
  EXPECT_EQ(layer.time, 150);
  EXPECT_TRUE(layer.hasEnded);
  EXPECT_FALSE(layer.hasStarted);
  EXPECT_NEAR(PlaceOf(element, sample::kPelvis).y, 0.54f, 0.01f);
}

TEST_F(RigPoseTest, TakesTimesThatAreAskedFor) {
  Task45Element& element = *Create("director", {0, 0, 0}, kLaunch);
  Task45Layer& layer = element.rig.layers[1];
  layer.loops = false;
  RunFrames(1);
  const struct {
    float end, seek, time;
  } kCases[] = {{-1, 80, 80}, {-1, 500, 150}, {60, -1, 60}, {100, 120, 100}, {900, 10, 10}};
  for (const auto& [end, seek, time] : kCases) {
    element.SetEndPoint(end);
    element.SetSeek(seek);
    RunFrames(1);
    EXPECT_EQ(layer.time, time) << end << ' ' << seek;
  }
  EXPECT_EQ(layer.endTime, 150);
  element.SetMotionSpeed(2.5f);
  RunFrames(4);
  EXPECT_EQ(layer.time, 20);
}

TEST_F(RigPoseTest, LoopsHoweverFastItPlays) {
  Task45Element& element = *Create("director", {0, 0, 0}, kWalk);
  Task45Layer& layer = element.rig.layers[0];
  RunFrames(1);
  layer.speed = 3 * kStepFrames + 5;
  RunFrames(1);
  EXPECT_EQ(layer.time, 5);
  EXPECT_TRUE(layer.hasStarted);
  layer.speed = -10;
  RunFrames(1);
  EXPECT_EQ(layer.time, kStepFrames - 5);
  layer.newEnd = 0;
  RunFrames(2);
  EXPECT_EQ(layer.time, 0);
}

/// The figure goes over from one motion to the next without a jump.
TEST_F(RigPoseTest, BlendsMotions) {
  Task45Element& element = *Create("director", {0, 0, 0}, kStand);
  RunFrames(10);
  const Vec3 from = PlaceOf(element, sample::kRightWrist);
  element.PlayMotion(kAhead);
  for (Task45Layer& layer : element.rig.layers) {
    layer.blending = kPoseKeeps | kPoseBlends;
    layer.blendTime = 20;
  }
  Vec3 last = from;
  for (int frame = 0; frame < 24; ++frame) {
    RunFrames(1);
    const Vec3 now = PlaceOf(element, sample::kRightWrist);
    EXPECT_LT(VecDistance(now, last), 0.12f) << "at frame " << frame;
    last = now;
  }
  EXPECT_GT(VecDistance(last, from), 0.6f);
  EXPECT_EQ(element.rig.layers[0].blending, 0u);
}

TEST_F(RigPoseTest, LooksAtATargetAndAwayAgain) {
  Task45Element& element = *Create("director", {0, 0, 0}, kAhead);
  element.rig.lookTime = 20;
  RunFrames(1);
  const auto yaw = [&] {
    const Vec3 ahead = element.rig.placedSlots[sample::kChest].TransformVector({0, 0, -1});
    return std::atan2(-ahead.x, -ahead.z);
  };
  const float straight = yaw();
  float last = straight;
  for (int frame = 0; frame < 20; ++frame) {
    element.rig.look = {{-10, 1.5f, -10}};
    RunFrames(1);
    EXPECT_GT(yaw(), last - 1e-3f);
    EXPECT_LT(yaw(), last + 0.1f);
    last = yaw();
  }
  EXPECT_NEAR(last, std::numbers::pi_v<float> / 4, 0.02f);
  EXPECT_NEAR(PlaceOf(element, sample::kPelvis).x, 0, 1e-3f);
  RunFrames(10);
  EXPECT_NEAR(yaw(), last / 2, 0.05f);
  RunFrames(10);
  EXPECT_NEAR(yaw(), straight, 0.01f);
}

TEST_F(RigPoseTest, IsMirrored) {
  Task45Element& plain = *Create("director", {0, 0, 0}, kLaunch);
  Task45Element& mirrored = *Create("director", {0, 0, 0}, kLaunch);
  mirrored.rig.isMirrored = true;
  RunFrames(60);
  const auto expectMirrored = [&](int joint, int other) {
    const Vec3 a = PlaceOf(plain, joint), b = PlaceOf(mirrored, other);
    EXPECT_NEAR(VecDistance(a, {-b.x, b.y, b.z}), 0, 1e-4f) << joint;
  };
  expectMirrored(sample::kRightWrist, sample::kLeftWrist);
  expectMirrored(sample::kLeftKnee, sample::kRightKnee);
  expectMirrored(sample::kNeck, sample::kNeck);
  EXPECT_GT(VecDistance(PlaceOf(plain, sample::kRightWrist), PlaceOf(mirrored, sample::kRightWrist)), 0.2f);
}

TEST_F(RigPoseTest, LeavesOutPlacesThatDoNotExist) {
  constexpr int32_t kFarOff = 1 << 24;
  const Static<RigSlot[4]> list;
  list[0] = {sample::kChest, kFarOff};
  list[1] = {sample::kChest, -kFarOff};
  list[2] = {sample::kChest, sample::kNeck};
  list[3] = {-1, 0};
  rigLayout->slots[0] = rigLayout->slots[1] = &list[0];
  rigLayout->mirrored[0] = {kFarOff, -kFarOff};
  Task45Element& element = *Create("director", {0, 0, 0}, kLaunch);
  element.rig.isMirrored = true;
  RunFrames(2);
  EXPECT_NE(PlaceOf(element, sample::kNeck), Vec3{});
}

}  // namespace
}  // namespace title
