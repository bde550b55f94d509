/*
 * Checks the camera views against GLM as an independent reference, and the bookkeeping of views by
 * their indices. Settings go to whatever view is current, so a test sets that one up, has
 * ViewUpdateCurrent or a task frame derive the matrices, and compares them. Saving, handing out
 * and choosing views are checked by index and by single settings.
 */
#include "title/engine/world/view.h"

#include <random>

#include "title/engine/core/display.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/math/glm_test_util.h"
#include "title/engine/render/context.h"

namespace title {
namespace {

class ViewTest : public testing::Test {
 protected:
  void SetUp() override {
    GfxMatrixStacksInit();
    TaskSystemInit(nullptr, nullptr);
    ViewTaskCreate();
  }

  /// Where a point in camera space is seen.
  static glm::vec2 Pixel(const glm::vec3& point) {
    const glm::vec4 clip = ToGlm(ViewCurrent().projMatrix) * glm::vec4(point, 1);
    // Dividing by w gives -1 to 1 across the picture. Pixels count from the top, so y is turned
    // round: 0.5 becomes 3/4 of the width, but 1/4 of the height.
    return {(1 + clip.x / clip.w) / 2 * DisplayGetWidth(), (1 - clip.y / clip.w) / 2 * DisplayGetHeight()};
  }
};

TEST_F(ViewTest, LooksWhereItIsToldTo) {
  const glm::vec3 eye{10, 20, 30}, target{-5, 8, -13};
  const float fov = glm::radians(40.f), roll = 0.3f;
  ViewSetLookAt(FromGlm(eye), FromGlm(target), roll);
  ViewSetFov(fov);
  ViewSetClipRange(2, 500);
  ViewUpdateCurrent();

  const glm::mat4 upright = glm::lookAt(eye, target, {0, 1, 0});
  // Rolling the camera by roll turns the picture by -roll, after everything else, so this rotation
  // stands on the left.
  const glm::mat4 view = glm::rotate(glm::mat4(1), -roll, {0, 0, 1}) * upright;
  ExpectNear(ViewGetViewMatrix(), view, 1e-4f);
  ExpectNear(ViewGetCameraMatrix(), glm::inverse(view), 1e-4f);
  ExpectNear(ViewGetDirection(), glm::normalize(target - eye));
  ExpectNear(ViewGetPosition(), eye);
  const float aspect = DisplayGetWidth() / DisplayGetHeight();
  ExpectNear(ViewCurrent().projMatrix, glm::perspective(fov, aspect, 2.f, 500.f), 1e-4f);
  EXPECT_NEAR(std::tan(ViewGetFovX() / 2), aspect * std::tan(fov / 2), 1e-5f);
  Vec3 focus;
  ASSERT_TRUE(ViewGetFocusPoint(&focus));
  ExpectNear(focus, target, 0);

  ViewSetFovX(ViewGetFovX());
  EXPECT_NEAR(ViewGetFovY(), fov, 1e-5f);
}

TEST_F(ViewTest, OrbitsWhatItLooksAt) {
  ViewRecord& view = ViewCurrent();
  view.mode = ViewMode::Orbit;
  view.anchor = {4, 5, 6};
  view.aim = {-0.4f, 2, 0.3f};
  view.extent = 50;
  ViewUpdateCurrent();
  // The camera stands 50 along its own z axis from the anchor and looks back, so the anchor is
  // straight ahead at any angles.
  ExpectNear(ViewGetViewMatrix().TransformPoint(view.anchor), {0, 0, -50});
}

TEST_F(ViewTest, MovesThePictureWithItsCenter) {
  ViewSetCenterOffset({0.5f, -7});
  ViewUpdateCurrent();
  // An offset of 0.5 moves the middle by half of half the width, from 0.5 to 0.75. The -7 has to
  // be limited to -1, which puts the middle on the bottom edge.
  const glm::vec2 ahead = Pixel({0, 0, -100});
  EXPECT_NEAR(ahead.x, DisplayGetWidth() * 0.75f, 0.01f);
  EXPECT_NEAR(ahead.y, DisplayGetHeight(), 0.01f);
}

TEST_F(ViewTest, ShowsPointsByTheirPixels) {
  ViewPush(kScreenView);
  for (const ViewMode mode : {ViewMode::Screen, ViewMode::OwnerFlat}) {
    // Both projections have to put a point of the plane z = 0 on its own pixel. In Screen mode the
    // projection contains the camera's place too.
    ViewCurrent().mode = mode;
    ViewUpdateCurrent();
    const glm::vec2 pixel = Pixel({100, 30, 0});
    EXPECT_NEAR(pixel.x, 100, 0.01f);
    EXPECT_NEAR(pixel.y, 30, 0.01f);
  }
}

TEST_F(ViewTest, SeesWhatComesIntoThePicture) {
  ViewSetCenterOffset({0.3f, -0.2f});
  ViewSetClipRange(5, 100);
  ViewUpdateCurrent();
  const glm::mat4 clip = ToGlm(ViewCurrent().projMatrix);
  const auto isInPicture = [&](const glm::vec3& point) {
    const glm::vec4 p = clip * glm::vec4(point, 1);
    return std::abs(p.x) <= p.w && std::abs(p.y) <= p.w && p.z >= 0 && p.z <= p.w;
  };

  std::mt19937 random(1);
  std::uniform_real_distribution<float> anywhere(-120, 120), part(-1, 1);
  int seen = 0;
  for (int i = 0; i < 20000; ++i) {
    const glm::vec3 center{anywhere(random), anywhere(random), anywhere(random)};
    ASSERT_EQ(ViewSphereVisible(FromGlm(center), 0), isInPicture(center)) << i;
    // At most 20 from the center. The 0.1 keeps the vector from having no length.
    const glm::vec3 inSphere = center + 20 * part(random) * glm::normalize(glm::vec3(part(random), part(random), 0.1f));
    const bool isSeen = ViewSphereVisible(FromGlm(center), 20);
    // One-sided, unlike the check with radius 0: a sphere may count as visible without touching
    // the picture, but one with a point in it must not be left out.
    ASSERT_TRUE(isSeen || !isInPicture(inSphere)) << i;
    seen += isSeen;
  }
  EXPECT_GT(seen, 2000);
  EXPECT_LT(seen, 10000);

  // One unit is 6.2 pixels wide at a distance of 100.
  EXPECT_TRUE(ViewSphereVisibleSized({0, 0, -99}, 0.11f));
  // At 99 the two radii come to about 0.69 and 0.56 pixels, so the limit lies between them.
  EXPECT_FALSE(ViewSphereVisibleSized({0, 0, -99}, 0.09f));
  EXPECT_FALSE(ViewSphereVisibleSized({0, 0, -120}, 10));
  EXPECT_TRUE(ViewSphereVisibleSized({0, 0, 40}, 60)) << "its middle lies behind the camera";
}

TEST_F(ViewTest, SavesSevenViews) {
  for (int i = 0; i < 7; ++i) EXPECT_TRUE(ViewPush(i));
  EXPECT_FALSE(ViewPush(7));
  EXPECT_EQ(ViewCurrent().index, 6);
  for (int i = 0; i < 7; ++i) EXPECT_TRUE(ViewPop());
  EXPECT_FALSE(ViewPop());
  EXPECT_EQ(ViewCurrent().index, kDefaultView);
  // Nothing is saved here, so these fail for their index and not for lack of room.
  EXPECT_FALSE(ViewPush(9));
  EXPECT_FALSE(ViewPush(-1));
}

TEST_F(ViewTest, GivesOutFreeViewsWithDefaults) {
  for (const int expected : {4, 5, 6, 7, -1}) EXPECT_EQ(ViewAcquire(-1), expected);
  ViewPush(5);
  ViewSetClipRange(3, 4);
  EXPECT_EQ(ViewAcquire(5), 5);
  EXPECT_EQ(ViewGetClipRange().near, 3) << "was taken";
  ViewRelease(5);
  EXPECT_EQ(ViewAcquire(-1), 5);
  EXPECT_EQ(ViewGetClipRange().near, 1);
  EXPECT_EQ(ViewAcquire(8), -1);
}

TEST_F(ViewTest, ShowsTheEnabledViewOfTheHighestSlot) {
  const auto show = [](int view, int slot) {
    ViewAcquire(view);
    ViewPush(view);
    ViewSetSlot(slot);
    ViewSetEnabled(true);
    ViewPop();
    TaskRunFrame();
  };
  const auto mainView = [] {
    ViewPush(kMainView);
    const int index = ViewCurrent().index;
    ViewPop();
    return index;
  };
  EXPECT_EQ(mainView(), kDefaultView);
  show(4, 1);
  show(5, 1);
  EXPECT_EQ(mainView(), 5);
  show(2, 2);
  EXPECT_EQ(mainView(), 2);
  // Slot 2 takes over the main view but leaves the base index with the winner of slot 1.
  EXPECT_EQ(ViewGetBaseIndex(), 5);
  for (const int view : {0, 2, 4, 5}) ViewDisable(view);
  TaskRunFrame();
  EXPECT_EQ(mainView(), kDefaultView);
}

TEST_F(ViewTest, TheRendererDrawsWithTheViewApplied) {
  ViewSetLookAt({1, 2, 3}, {-5, 8, -13}, 0);
  TaskRunFrame();
  ViewApply(kMainView);
  const glm::mat4 view = ToGlm(ViewGetViewMatrix()), lens = ToGlm(ViewCurrent().projMatrix);
  ExpectNear(matrixStacks.modelView.Top(), glm::transpose(view));
  ExpectNear(matrixStacks.projection.Top(), glm::transpose(lens));
  ExpectNear(matrixStacks.program[0].Top(), glm::transpose(lens * view));
  ExpectNear(matrixStacks.program[1].Top(), glm::transpose(view));

  ViewApply(kMirrorView);
  // Scaling on the right flips y in the world before the camera sees it: a mirror at y = 0.
  ExpectNear(matrixStacks.modelView.Top(), glm::transpose(glm::scale(view, {1, -1, 1})));
}

}  // namespace
}  // namespace title
