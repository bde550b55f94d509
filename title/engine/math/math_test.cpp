/*
 * Checks the title's arithmetic against GLM, the standard library and numbers worked out by hand.
 * The matrix and projection tests pass the same input to both sides and convert with ToGlm and
 * FromGlm. The others concentrate on the borders: zero vectors, half turns, touching shapes, NaN
 * and ranges without width.
 */
#include "title/engine/math/math.h"

#include <gtest/gtest.h>

#include <limits>
#include <numbers>

#include "title/engine/core/display.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/color.h"
#include "title/engine/math/glm_test_util.h"
#include "title/engine/math/random.h"
#include "title/engine/math/shapes.h"
#include "title/engine/render/context.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;
constexpr float kNaN = std::numeric_limits<float>::quiet_NaN();

TEST(Math, MatricesTransformLikeGlm) {
  // GLM multiplies from the right, so a point is scaled first, then turned and then moved.
  const glm::mat4 turned =
      glm::rotate(glm::translate(glm::mat4(1), {5, -7, 11}), 0.7f, glm::normalize(glm::vec3(1, 2, 3)));
  const glm::mat4 placed = glm::scale(turned, {2, 3, 4});
  const Vec3 point{1.5f, -2.5f, 3.5f};
  ExpectNear(FromGlm(placed).TransformPoint(point), glm::vec3(placed * glm::vec4(ToGlm(point), 1)));
  // With 0 as its fourth number a vector is turned and scaled, but not moved.
  ExpectNear(FromGlm(placed).TransformVector(point), glm::vec3(placed * glm::vec4(ToGlm(point), 0)));
  ExpectNear(MatrixGetScale(FromGlm(placed)), {2, 3, 4});
}

TEST(Math, ProjectsLikeGlm) {
  GfxMatrixStacksInit();
  TaskSystemInit(nullptr, nullptr);
  ViewTaskCreate();
  ViewSetLookAt({10, 20, 30}, {-5, 8, -13}, 0.3f);
  ViewSetCenterOffset({0.2f, -0.1f});
  // Comes after the setters, so that the matrices and the center read below belong to this view.
  ViewUpdateCurrent();

  const float width = DisplayGetWidth(), height = DisplayGetHeight();
  const glm::mat4 lens =
      glm::perspective(2 * std::atan(height / 2 / ViewGetFocalLength()), width / height, 1.f, 1000.f);
  const glm::mat4 view = ToGlm(ViewGetViewMatrix());
  const Vec2 center = ViewGetCenterOffsetPixels();

  // The last point lies behind the camera, where the scale turns negative; both sides must still
  // agree.
  for (const Vec3& camera : {Vec3{1, 2, -10}, Vec3{-30, 5, -100}, Vec3{0, 0, -3}, Vec3{4, 4, 20}}) {
    const Vec3 world = ViewGetCameraMatrix().TransformPoint(camera);
    const glm::vec3 window = glm::project(ToGlm(world), view, lens, glm::vec4(center.x, center.y, width, height));
    const auto [point, scale] = ViewProjectToScreen(world);
    // GLM counts window rows from below, so y is turned over. The z of the title's point is the
    // depth seen from the camera, not GLM's.
    ExpectNear(point, {window.x, height - window.y, camera.z}, 0.01f);
    EXPECT_FLOAT_EQ(scale, ViewGetFocalLength() / -camera.z);
    ExpectNear(ViewUnprojectPoint(ViewProjectPoint(world).point), ToGlm(world));
    EXPECT_FLOAT_EQ(ViewProjectSphere({world, 3}).radius, 3 * scale);
  }
  // At z = 0 the scale would divide by zero, so the result has to be all zeros.
  const Projected beside = ViewProjectToScreen(ViewGetCameraMatrix().TransformPoint({5, 5, 0}));
  EXPECT_EQ(beside.point, Vec3{});
  EXPECT_EQ(beside.scale, 0);
}

TEST(Math, Angles) {
  EXPECT_EQ(MathAtan2(0, 0), 0);
  EXPECT_EQ(MathAtan2(0, -1), -kPi);
  for (float angle = -3.1f; angle < 3.1f; angle += 0.1f) {
    EXPECT_NEAR(MathAtan2(std::sin(angle), std::cos(angle)), angle, 1e-6f);
  }

  const struct {
    Vec3 direction;
    float pitch, yaw;
  } directions[] = {{{0, 0, -1}, 0, 0}, {{1, 0, 0}, 0, -kPi / 2}, {{0, 0, 5}, 0, -kPi}, {{0, -1, -1}, -kPi / 4, 0}};
  for (const auto& [direction, pitch, yaw] : directions) {
    Vec3 angles{};
    EXPECT_TRUE(VecToAngles(direction, &angles));
    ExpectNear(angles, {pitch, yaw, 0}, 1e-6f);
  }
  Vec3 kept{1, 2, 3};
  // Each part is below kMathEpsilon, so the direction counts as zero and the angles must stay as
  // they were.
  EXPECT_FALSE(VecToAngles({0.00001f, 0, 0}, &kept));
  EXPECT_EQ(kept, (Vec3{1, 2, 3}));

  EXPECT_EQ(VecAngleBetween({0, 3, 0}, {0, 7, 0}), 0);
  EXPECT_FLOAT_EQ(VecAngleBetween({1, 1, 0}, {-2, -2, 0}), kPi);
  EXPECT_EQ(VecAngleBetween({0, 0, 0}, {1, 0, 0}), 0);
  EXPECT_FLOAT_EQ(VecAngleBetween({0.3f, 1.2f, 8.4f}, {0.3f, 1.3f, 9.4f}), 0.005839003f);  // each step is rounded

  EXPECT_FLOAT_EQ(AngleNormalize(1.5f * kPi), -kPi / 2);
  EXPECT_EQ(AngleNormalize(kPi), kPi);
  EXPECT_TRUE(std::isnan(AngleNormalize(kNaN)));
  // Far beyond eight turns, so this takes the way through fmod. The sine shows that it is still
  // the same angle, and the sign stays negative.
  const float wound = AngleNormalize(-1e6f);
  EXPECT_NEAR(std::sin(wound), std::sin(-1e6), 1e-6);
  EXPECT_TRUE(wound <= 0 && wound > -2 * kPi);
  // The two angles lie 0.1 to either side of the half turn, so the short way is 0.2 and not nearly
  // a whole turn back.
  EXPECT_NEAR(AngleDiff(kPi - 0.1f, 0.1f - kPi), 0.2f, 1e-6f);
}

TEST(Math, Overlaps) {
  // Spheres that just touch overlap: the distance 3 equals 1 + 2.
  EXPECT_TRUE(SphereOverlap({{0, 0, 0}, 1}, {{3, 0, 0}, 2}));
  EXPECT_FALSE(SphereOverlap({{0, 0, 0}, 1}, {{3.01f, 0, 0}, 2}));

  const Capsule beam{{0, 0, 0}, 1, {100, 0, 0}};
  const struct {
    Vec3 center;
    bool hit;
  } spheres[] = {
      {{50, 1.9f, 0}, true}, {{50, 2, 0}, false}, {{-1.9f, 0, 0}, true}, {{101.9f, 0, 0}, true}, {{102, 0, 0}, false}};
  for (const auto& [center, hit] : spheres) EXPECT_EQ(SphereSegmentOverlap({center, 1}, beam), hit) << +center.x;
  // A beam without length has to act as a sphere.
  EXPECT_TRUE(SphereSegmentOverlap({{0, 1, 0}, 1}, {{0, 0, 0}, 1, {0, 0, 0}}));
}

TEST(Math, Interpolation) {
  EXPECT_EQ(Vec3Lerp({0, 1, 2}, {4, 3, 2}, 0.5f), (Vec3{2, 2, 2}));
  EXPECT_EQ(Vec4Lerp({0, 1, 2, 3}, {4, 3, 2, 1}, 2), (Vec4{8, 5, 2, -1}));
  // Outside 0 to 1 the ends hold, and NaN counts as 0, which gives the first value.
  for (const auto& [t, expected] : {std::pair{-1.f, 2.f}, {0.25f, 2.2928932f}, {0.5f, 3.f}, {7.f, 4.f}, {kNaN, 2.f}}) {
    EXPECT_FLOAT_EQ(MathCosineInterp(2, 4, t), expected);
  }
}

TEST(Math, Colors) {
  EXPECT_EQ(ColorToFloat4(0x80FF0000), (Vec4{1, 0, 0, 128 / 255.f}));
  // 0.5 * 255 is 127.5 and truncates to 0x7F; -1 and 7 are held at 0 and 255.
  EXPECT_EQ(ColorFromFloat4({1, 0.5f, -1, 7}), 0xFFFF7F00);
  EXPECT_EQ(ColorFromFloat4({kNaN, 0, 1, 0}), 0x000000FFu);
  EXPECT_EQ(ColorLerp(0x11223344, 0xFFFFFFFF, 0), 0x11223344u);
  EXPECT_EQ(ColorLerp(0x00000000, 0xFF00FF00, 0.5f), 0x7F007F00u);
}

TEST(Math, RandomNumbers) {
  RandSeed(1);
  // These are the first two numbers that Microsoft's C runtime gives after srand(1).
  EXPECT_EQ(RandInt(), 41);
  EXPECT_EQ(RandInt(), 18467);

  RandSeed(1);
  EXPECT_EQ(RandIntRange(5, 5), 5);
  EXPECT_EQ(RandFloatRange(2.5f, 2.5f), 2.5f);
  // Still the first number of the seed, so ranges without width must not use one up.
  EXPECT_EQ(RandInt(), 41);

  int seen[3] = {};
  for (int i = 0; i < 30'000; ++i) {
    // The bounds are given the wrong way round on purpose, and both belong to the range: 1 to 3
    // become the places 0 to 2.
    ++seen[RandIntRange(3, 1) - 1];
    const float number = RandFloatRange(4, -2);
    ASSERT_TRUE(number >= -2 && number <= 4);
  }
  for (const int count : seen) EXPECT_NEAR(count, 10'000, 500);
}

}  // namespace
}  // namespace title
