/*
 * Runs point chains inside a whole test scene and judges them by the geometry they queue for
 * drawing. The fixture puts its own kind into the shared kind table, then sets up the streams, the
 * pool and the object task. The tests create a chain, change it, draw one frame and look at the
 * depths of the queued batches or at the vertex colors.
 */
#include "title/engine/effects/point_chains.h"

#include "title/engine/effects/chain_kinds.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/math/random.h"
#include "title/engine/passes/queued_draws.h"
#include "title/engine/passes/scene_test_util.h"

namespace title {
namespace {

/// Chains of kind 4 have three points.
class PointChainsTest : public SceneTest {
 protected:
  static constexpr int32_t kKind = 4;

  void SetUp() override {
    SceneTest::SetUp();
    *kind_ = {.step = 10, .largest = {5, 5}, .smallest = {5, 5}, .level = 255, .points = 3, .pictures = 1};
    pointChainKinds[kKind] = &*kind_;
    GeomStreamBlocksAlloc();
    VertexBufferTaskCreate(0);
    PointChainPoolAlloc();
    ObjectManagerCreateTask(0);
    // The object task's init callback makes the scene, and without a scene ObjectAlloc gives null,
    // so no test could create a chain.
    TaskRunFrame();
  }
  void TearDown() override {
    PointChainPoolFree();
    GeomStreamBlocksFree();
    SceneTest::TearDown();
  }

  static std::vector<float> Depths() {
    // Drops the draws of earlier calls, so that the depths are those of this frame alone.
    RenderQueueReset();
    TaskDrawFrame();
    std::vector<float> depths;
    for (const QueuedDraw* const draw : QueuedDraws(kSceneMain, kDefaultDrawLayer)) {
      depths.push_back(std::get<GeomStreamBatch>(draw->item).depth);
    }
    return depths;
  }

  const Static<PointChainKind> kind_;
};

TEST_F(PointChainsTest, AreMovedAsAWhole) {
  Ptr<DisplayObject> chain = PointChainCreate(kKind, kNoObjectList, {.position = Vec3{0, 0, 60}});
  EXPECT_EQ(Depths().size(), 0u) << "behind the camera";
  PointChainMove(chain, {.position = Vec3{0, 0, -60}});
  EXPECT_EQ(Depths().size(), 3u);
  PointChainClampCount(chain, 1);
  EXPECT_EQ(Depths().size(), 1u);
  PointChainMove(chain, {.level = 0.f});
  EXPECT_EQ(Depths().size(), 0u);
  PointChainMove(chain, {.level = 1.f});
  PointChainSetEnabled(chain, false);
  EXPECT_EQ(Depths().size(), 0u);
  // The values lie just outside 0 to 7 and 0 to 11. List -2 is refused too, although kNoObjectList
  // is accepted.
  for (const auto& [kind, list] : {std::pair{8, 0}, {-1, 0}, {kKind, 12}, {kKind, -2}}) {
    EXPECT_FALSE(PointChainCreate(kind, list, {}));
  }
  PointChainDestroy(chain);
  EXPECT_FALSE(chain);
  TaskRunFrame();
}

TEST_F(PointChainsTest, LetTheirBackgroundThrough) {
  kind_->level = 128;
  Ptr<DisplayObject> chain = PointChainCreate(kKind, kNoObjectList, {.position = Vec3{0, 0, -60}});
  RenderQueueReset();
  // Marks the place in the stream: the chain's vertices follow these four, so its first color is
  // at index 4. Level 128 of 255 is about 0.502.
  const StreamRecord vertices = *GeomStreamReserve(4);
  TaskDrawFrame();
  EXPECT_NEAR(vertices.colors[4].w, 0.5f, 0.01f) << "the first one behind those";
  PointChainDestroy(chain);
  TaskRunFrame();
}

TEST_F(PointChainsTest, AreAlikeUnlessTheirKindIsRandom) {
  const auto depthsOfNew = [] {
    Ptr<DisplayObject> chain = PointChainCreate(kKind, kNoObjectList, {.position = Vec3{0, 0, -60}});
    const std::vector<float> depths = Depths();
    PointChainDestroy(chain);
    TaskRunFrame();
    return depths;
  };
  RandSeed(1);
  const std::vector<float> first = depthsOfNew();
  const int32_t next = RandInt();
  EXPECT_EQ(depthsOfNew(), first);
  // Had the second chain reset the shared generator to a fixed seed, this would repeat the number
  // drawn after the first.
  EXPECT_NE(RandInt(), next) << "the game's own random numbers go on";
  kind_->isRandom = true;
  EXPECT_NE(depthsOfNew(), depthsOfNew());
}

}  // namespace
}  // namespace title
