/*
 * Checks effect bundles from the outside: whether their handle still refers to something, how many
 * particles exist and which quads are drawn. A bundle is created into a handle that the test owns,
 * frames are run, and the handle or the quads are read afterwards. The tests that compare quads
 * seed the random numbers alike before each creation, so that the runs differ just in the
 * parameter under test.
 */
#include "title/engine/effects/effect_bundle.h"

#include <cmath>

#include "title/engine/effects/drawn_quads_test_util.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/spawn_test_util.h"
#include "title/engine/math/random.h"
#include "title/engine/world/stage_place.h"

namespace title {
namespace {

using EffectBundleTest = SpawnTest;

TEST_F(EffectBundleTest, EndsWithItsEffectsAndIsForgotten) {
  const Static<Ptr<DisplayObject>> handle;
  EffectBundleParams burning{.position = Vec3{}, .direction = Vec3{0, 0, 1}, .matrix = Matrix::Identity()};
  for (int i = 0; i < 16; ++i) {
    EffectBundleCreateInto(i, burning, *handle);
    ASSERT_TRUE(*handle) << i;
    if (i == 0) {
      RunFrames(100);
      EXPECT_TRUE(*handle) << "as long as it is fed";
      // Stays set for the later rounds, so bundles 1 to 15 are created holding and must end within
      // 200 frames.
      burning.flags = kBundleHolds;
    }
    ObjectSetParams(*handle, burning);
    RunFrames(200);
    EXPECT_FALSE(*handle) << i;
  }

  EffectBundleCreateInto(1, burning, *handle);
  EXPECT_EQ(ParticleCount(), 28) << "a fire, three sparks that fly on, and twice twelve to all sides";
  ObjectRelease(*handle);
  RunFrames(1);
  EXPECT_EQ(ParticleCount(), 0);

  // One that its owner has released already leaves the handle to the next one.
  EffectBundleCreateInto(0, burning, *handle);
  ObjectRelease(*handle);
  EffectBundleCreateInto(0, burning, *handle);
  RunFrames(1);
  EXPECT_TRUE(*handle);

  ViewSetLookAt({0, 0, -10}, {0, 0, -20}, 0);
  RunFrames(2);
  EXPECT_FALSE(*handle) << "behind the camera";
}

TEST_F(EffectBundleTest, GrowsWithItsDistanceWhereItIsToldTo) {
  const DrawnQuads drawn;
  /// Of its pieces: there is only one flash among them.
  const auto widthAt = [&drawn](float distance, uint32_t flags) {
    RandSeed(7);
    const Static<Ptr<DisplayObject>> handle;
    EffectBundleCreateInto(kBundleOnMetal, {.position = Vec3{0, 0, 10 - distance}, .flags = flags}, *handle);
    std::vector<DrawnQuad> quads = drawn.Next();
    ObjectRelease(*handle);
    EXPECT_GT(quads.size(), 10u);
    // The median is the width of a piece, as one wide flash can't shift it. Only the middle quad
    // has to be in its place, so a full sort isn't needed.
    const auto middle = quads.begin() + std::ssize(quads) / 2;
    std::ranges::nth_element(quads, middle, {}, &DrawnQuad::width);
    return middle->width;
  };
  const float width = widthAt(30, 0);
  EXPECT_NEAR(widthAt(900, 0) / width, 1, 0.01f);
  // From 330 to 600 the factor rises by 3. The case at 900 checks that it goes no higher than 7.
  const struct { float distance, growth; } cases[] = {{30, 1}, {330, 4}, {600, 7}, {900, 7}};
  for (const auto& [distance, growth] : cases) {
    EXPECT_NEAR(widthAt(distance, kBundleGrows) / width, growth, 0.05f) << distance;
  }
}

TEST_F(EffectBundleTest, StaysWhereTheSceneryIs) {
  constexpr int kFrames = 10;
  const DrawnQuads drawn;
  const auto drawnAfter = [&drawn](const Vec3& movement) {
    GameStateSetAnchor(movement);
    RandSeed(7);
    const Static<Ptr<DisplayObject>> handle;
    EffectBundleCreateInto(kBundleOnWater, {.position = Vec3{0, 0, -50}, .direction = Vec3{0, 1, 0}}, *handle);
    RunFrames(kFrames);
    const std::vector<DrawnQuad> quads = drawn.Next();
    ObjectRelease(*handle);
    RunFrames(1);
    return quads;
  };
  const std::vector<DrawnQuad> still = drawnAfter({}), moved = drawnAfter({0.5f, 0, 0});
  ASSERT_FALSE(still.empty());
  ASSERT_EQ(moved.size(), still.size());
  for (size_t i = 0; i < still.size(); ++i) {
    // Ten frames at 0.5 each make 5 to the left. Equal seeds let quads be paired by index.
    EXPECT_NEAR(moved[i].middle.x - still[i].middle.x, -0.5f * kFrames, 1) << i;
  }
}

}  // namespace
}  // namespace title
