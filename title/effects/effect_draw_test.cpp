/*
 * Checks where effects lie, how their quads are batched, how they fade near the camera and that
 * hidden ones draw nothing. The fixture sets up the tasks and stream blocks first. The tests then
 * either ask an EffectDrawFrame directly, or create effects and read the batches that Queued
 * collects from one update and one drawing pass.
 */
#include <gmock/gmock.h>

#include "title/effects/effect_records.h"
#include "title/models/scene_objects.h"
#include "title/pipeline/queued_draws.h"
#include "title/pipeline/scene_test_util.h"
#include "title/tasks/time_scale.h"

namespace title {
namespace {

constexpr int32_t kLamp = 21, kLampInView = 18, kSmoke = 1, kFire = 48;

/// Its pictures aren't loaded, so that quads are plain.
class EffectDrawTest : public SceneTest {
 protected:
  void SetUp() override {
    // The base comes first here and last in TearDown, so that it is there as long as the blocks
    // are.
    SceneTest::SetUp();
    GeomStreamProgramsCreate();
    GeomStreamBlocksAlloc();
    VertexBufferTaskCreate(0);
    TimeScaleCreateTask();
    ObjectManagerCreateTask(0);
    TaskRunFrame();
  }
  void TearDown() override {
    GeomStreamBlocksFree();
    SceneTest::TearDown();
  }

  static Matrix Shift(float x) {
    Matrix matrix = Matrix::Identity();
    matrix[0][3] = x;
    return matrix;
  }
  /// The effects' draws in the layer of all kinds.
  static std::vector<GeomStreamBatch> Queued() {
    TaskRunFrame();
    // Sits between update and drawing, so that the batches come from this drawing alone.
    RenderQueueReset();
    TaskDrawFrame();
    std::vector<GeomStreamBatch> batches;
    for (const QueuedDraw* const draw : QueuedDraws(kSceneMain, kDefaultDrawLayer)) {
      batches.push_back(std::get<GeomStreamBatch>(draw->item));
    }
    return batches;
  }
};

TEST_F(EffectDrawTest, LieWhereTheirMatricesPutThem) {
  ObjectListSetup(2, Shift(1));
  ViewSetLookAt({5, 0, 0}, {5, 0, -1}, 0);
  ViewUpdateCurrent();
  const auto centre = [](int32_t kind, int32_t list, float x) {
    EffectSlot slot{.kind = kind, .objectList = list, .matrix = Shift(x)};
    return +EffectDrawFrame(slot).ToView().TransformPoint({0, 0, -10}).x;
  };
  // The camera stands at x = 5, so 3 - 5 = -2. List 2 was set up with a shift of 1, which gives 1
  // + 3 - 5 = -1.
  EXPECT_EQ(centre(kLamp, kNoObjectList, 3), -2);
  EXPECT_EQ(centre(kLamp, 2, 3), -1);
  EXPECT_EQ(centre(kLampInView, kNoObjectList, 3), 3) << "it moves with the camera";
}

TEST_F(EffectDrawTest, AreDrawnTogetherUnlessTheirKindIsSorted) {
  const std::vector<EffectParams> places{{.position = Vec3{0, 0, -20}}, {.position = Vec3{0, 0, -50}}};
  DisplayObject* const smoke = EffectCreateMulti(kSmoke, kNoObjectList, places);
  const std::vector<GeomStreamBatch> together = Queued();
  ASSERT_EQ(together.size(), 1u);
  // Two quads have 4 corners each; smoke may add more to close its gaps.
  EXPECT_GE(together[0].count, 8);
  EXPECT_EQ(together[0].depth, -50);

  // Otherwise the smoke would turn up in the second result, too.
  EffectStop(smoke, true);
  EffectCreateMulti(kFire, kNoObjectList, places);
  const std::vector<GeomStreamBatch> sorted = Queued();
  ASSERT_EQ(sorted.size(), 2u);
  EXPECT_EQ(sorted[0].count, 4);
  // The sum holds in either order: -20 - 50 = -70.
  EXPECT_EQ(sorted[0].depth + sorted[1].depth, -70);
}

TEST_F(EffectDrawTest, FadeBeforeTheCameraFliesThroughThem) {
  const EffectSlot slot{.kind = kFire};
  const EffectDrawFrame frame(slot);
  const float near = EffectGetKind(kFire).nearFade;
  ASSERT_GT(near, 0);
  const auto alpha = [&frame](float depth) { return +frame.Colour({1, 1, 1}, 255, {0, 0, -depth}).w; };
  EXPECT_EQ(alpha(2 * near), 1);
  // Within the near distance, alpha is expected to fall in proportion to the depth.
  EXPECT_FLOAT_EQ(alpha(near / 4), 0.25f);
}

TEST_F(EffectDrawTest, ShowNothingWhenHidden) {
  DisplayObject* const effect =
      EffectCreate(kFire, kNoObjectList, {.position = Vec3{0, 0, -20}, .flags = kEffectHidden});
  EXPECT_TRUE(Queued().empty());
  // These parameters don't name kEffectHidden, so the same effect is expected to show up.
  EffectApplyParams(effect, {});
  EXPECT_FALSE(Queued().empty());
}

}  // namespace
}  // namespace title
