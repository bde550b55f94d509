// What a shot leaves behind tells what it has hit.
#include <cstdlib>
#include <map>

#include "sample/collision_writer.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/core/worker_pool.h"
#include "title/engine/effects/effect_slots.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/math/random.h"
#include "title/engine/passes/scene_test_util.h"
#include "title/engine/world/collision.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

const std::map<Surface, const char*> kSurfaces{{kSurfaceEarth, "earth"}, {kSurfaceMetal, "metal"},
                                               {kSurfaceWater, "water"}, {kSurfaceHull, "hull"},
                                               {kSurfaceRock, "rock"},   {kSurfaceIce, "ice"}};

class ShotHitsTest : public SceneTest {
 protected:
  void SetUp() override {
    SceneTest::SetUp();
    GeomStreamProgramsCreate();
    GeomStreamBlocksAlloc();
    VertexBufferTaskCreate(0);
    TimeScaleCreateTask();
    ObjectManagerCreateTask(0);
    Task22Create(0);
    WorkerPoolStart({2, 4});
    TaskRunFrame();
  }
  void TearDown() override {
    WorkerPoolStop();
    GeomStreamBlocksFree();
    SceneTest::TearDown();
  }

  using Pixels = std::vector<uint32_t>;
  static constexpr int kSide = 360;

  /// The picture around the place a moment after the hit. The camera looks past the shot, at a wall.
  Pixels Shoot(Surface surface, uint32_t classes) {
    sample::Mesh wall{.indices = {0, 1, 2, 0, 2, 3}};
    for (const Vec3& corner : {Vec3{-50, -50, 0}, {50, -50, 0}, {50, 50, 0}, {-50, 50, 0}}) {
      wall.vertices.push_back({.position = corner});
    }
    const GameFiles files;
    files.Write("data/collide7.bin", sample::MakeCollisionFile({{"wall", {}, {wall}}}, sample::AllOf(surface)));
    CollideSystemInit();
    while (CollideCommonGroupBusy()) FileLoaderTick();
    Matrix place = Matrix::Identity();
    place[2][3] = -16;
    CollideMeshSetMatrix(CollideMeshAdd(sample::FirstMeshOf(7), kCollideScenery, false), place);

    RandSeed(1);
    const Task22Record* const shot = Task22Spawn({.classes = classes, .position = {0, 0, -2}, .direction = {0, 0, -1}});
    for (int frame = 0; frame < 30 && !(shot->hits & kHitScenery); ++frame) TaskRunFrame();
    EXPECT_TRUE(shot->hits & kHitScenery);
    for (int frame = 0; frame < 8; ++frame) TaskRunFrame();
    GfxClear(kGfxColor | kGfxDepth);
    DrawFrame([] { TaskDrawFrame(); });
    const Pixels picture = RenderTest::Pixels((kScreenWidth - kSide) / 2, (kScreenHeight - kSide) / 2, kSide, kSide);
    Task22RemoveAll();
    for (int frame = 0; frame < 200; ++frame) TaskRunFrame();
    return picture;
  }
};

/// Pixels that clearly have another colour.
int CountChanges(const std::vector<uint32_t>& a, const std::vector<uint32_t>& b) {
  const auto differs = [](uint32_t one, uint32_t other) {
    int sum = 0;
    for (const int shift : {0, 8, 16}) sum += std::abs(int(one >> shift & 0xFF) - int(other >> shift & 0xFF));
    return sum > 60;
  };
  int changes = 0;
  for (size_t i = 0; i < a.size(); ++i) changes += differs(a[i], b[i]);
  return changes;
}

TEST_F(ShotHitsTest, EachSurfaceAnswersInItsOwnWay) {
  for (const uint32_t classes : {+kFirstPlayerShot, kFirstPlayerShot | kMissileShot}) {
    std::map<Surface, Pixels> pictures;
    for (const auto& [surface, name] : kSurfaces) pictures[surface] = Shoot(surface, classes);
    EXPECT_EQ(CountChanges(pictures[kSurfaceRock], Shoot(kSurfaceRock, classes)), 0)
        << "it only depends on the surface";
    for (const auto& [one, name] : kSurfaces) {
      for (const auto& [other, otherName] : kSurfaces) {
        if (one >= other) continue;
        EXPECT_GT(CountChanges(pictures[one], pictures[other]), 300) << name << " and " << otherName;
      }
    }
  }
}

}  // namespace
}  // namespace title
