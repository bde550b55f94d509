// What a shot leaves behind tells what it has hit.
#include <cstdlib>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "sample/writers/collision_writer.h"
#include "sample/writers/sound_bank_writer.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/core/worker_pool.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/math/matrix.h"
#include "title/engine/math/random.h"
#include "title/engine/passes/scene_test_util.h"
#include "title/engine/sound/sound_test_util.h"
#include "title/engine/world/collision.h"
#include "title/game/weapons/shots.h"

namespace title {
namespace {

// A row's index is also the material of its wall and the place of its mesh in the collision file,
// so the order ties LoadWalls and Shoot together.
constexpr struct {
  Surface surface;
  const char* name;
  Sound sound;
} kWalls[] = {{kSurfaceEarth, "earth", kSoundImpactGround}, {kSurfaceMetal, "metal", kSoundImpactMetal},
              {kSurfaceWater, "water", kSoundImpactWater},  {kSurfaceHull, "hull", kSoundImpactGround},
              {kSurfaceRock, "rock", kSoundImpactRock},     {kSurfaceIce, "ice", kSoundImpactIce}};
constexpr uint32_t kWallCount = std::size(kWalls);

// Sets up the tasks that shots and their effects run on and loads one wall for each surface. Shoot
// then fires at a chosen wall and hands back what a test sees or hears there.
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
    LoadWalls();
    TaskRunFrame();
  }
  // The workers stop before the blocks are freed.
  void TearDown() override {
    WorkerPoolStop();
    GeomStreamBlocksFree();
    SceneTest::TearDown();
  }
  // Virtual, because the test that listens must also move files and sound along in each frame of
  // Shoot.
  virtual void Frame() { TaskRunFrame(); }

  /// What `look` makes of it a moment after a shot has hit the wall, which stands across the camera's view.
  template <class Look>
  auto Shoot(uint32_t wall, uint32_t classes, const Look& look) {
    // LoadWalls writes one mesh for each model, so the first mesh of the file plus the index is
    // the wall.
    const int32_t mesh = CollideMeshAdd(sample::FirstMeshOf(kCommonFile) + wall, kCollideScenery, false);
    // The wall is at z -16 and the shot starts at z -2, which leaves 14 units to fly along -z.
    CollideMeshSetMatrix(mesh, MatrixPlace({0, 0, -16}));
    // The same seed for each shot, or chance in the effects could pass for a difference between
    // surfaces.
    RandSeed(1);
    const Task22Record* const shot = Task22Spawn({.classes = classes, .position = {0, 0, -2}, .direction = {0, 0, -1}});
    for (int frame = 0; frame < 30 && !(shot->hits & kHitScenery); ++frame) Frame();
    EXPECT_TRUE(shot->hits & kHitScenery);
    // Gives the effects eight frames to unfold before the look.
    for (int frame = 0; frame < 8; ++frame) Frame();
    const auto seen = look();
    Task22RemoveAll();
    CollideMeshRemove(mesh);
    // Lets the effects run out, so that the next shot begins with an empty scene. The result has
    // been taken before.
    for (int frame = 0; frame < 200; ++frame) Frame();
    return seen;
  }

 private:
  static constexpr int kCommonFile = 7;

  static void LoadWalls() {
    std::vector<sample::Model> models;
    for (uint32_t i = 0; i < kWallCount; ++i) {
      // The material only carries the row's index to surfaceOf, which turns it into the surface.
      sample::Mesh wall{.material = i, .indices = {0, 1, 2, 0, 2, 3}};
      for (const Vec3& corner : {Vec3{-50, -50, 0}, {50, -50, 0}, {50, 50, 0}, {-50, 50, 0}}) {
        wall.vertices.push_back({.position = corner});
      }
      models.push_back({kWalls[i].name, {}, {wall}});
    }
    const auto surfaceOf = [](const sample::Model&, const sample::Mesh& mesh, const Vec3&) {
      return kWalls[mesh.material].surface;
    };
    const GameFiles files;
    // The file has to be there before the collision system starts, and the loop below waits for
    // the loading while files is still in scope.
    files.Write(sample::CollisionFileName(kCommonFile), sample::MakeCollisionFile(models, surfaceOf));
    CollideSystemInit();
    while (CollideCommonGroupBusy()) FileLoaderTick();
  }
};

/// Pixels that clearly have another color.
int CountChanges(const std::vector<uint32_t>& a, const std::vector<uint32_t>& b) {
  // Adds up the differences of the three low bytes and leaves out the top one. 0x102030 against
  // 0x302010 gives 32 + 0 + 32 = 64, which is just over the limit of 60.
  const auto differs = [](uint32_t one, uint32_t other) {
    int sum = 0;
    for (const int shift : {0, 8, 16}) sum += std::abs(int(one >> shift & 0xFF) - int(other >> shift & 0xFF));
    return sum > 60;
  };
  int changes = 0;
  // Goes by the length of the first picture, so the second must not be shorter.
  for (size_t i = 0; i < a.size(); ++i) changes += differs(a[i], b[i]);
  return changes;
}

TEST_F(ShotHitsTest, EachSurfaceAnswersInItsOwnWay) {
  // Draws a fresh frame and takes the middle square of 360 by 360 pixels.
  const auto look = [this] {
    constexpr int kSide = 360;
    GfxClear(kGfxColor | kGfxDepth);
    DrawFrame([] { TaskDrawFrame(); });
    return Pixels((kScreenWidth - kSide) / 2, (kScreenHeight - kSide) / 2, kSide, kSide);
  };
  for (const uint32_t classes : {+kFirstPlayerShot, kFirstPlayerShot | kMissileShot}) {
    std::vector<std::vector<uint32_t>> pictures;
    for (uint32_t i = 0; i < kWallCount; ++i) pictures.push_back(Shoot(i, classes, look));
    // A second shot at the first wall must give the very same picture. Only then do the
    // differences below come from the surface and not from chance or leftovers.
    EXPECT_EQ(CountChanges(pictures[0], Shoot(0, classes, look)), 0) << "it only depends on the surface";
    for (uint32_t i = 0; i < kWallCount; ++i) {
      // Each pair once: six walls make 15 pairs.
      for (uint32_t k = 0; k < i; ++k) {
        EXPECT_GT(CountChanges(pictures[i], pictures[k]), 300) << kWalls[i].name << " and " << kWalls[k].name;
      }
    }
  }
}

/// Each sound has a loudness of its own.
class HeardShotsTest : public ShotHitsTest {
 protected:
  // The base runs its frame without Frame(), which matters because time_ is still empty then. The
  // bank must be written and named in the table before the sound task is made.
  void SetUp() override {
    ShotHitsTest::SetUp();
    time_.emplace();
    sample::SoundBankWriter bank;
    for (const auto& [sound, loudness] : kLoudness) {
      const std::string name = std::to_string(uint32_t(sound));
      // One second of a constant level, so the peak that is heard tells which sound has played.
      bank.AddWave(name, {.rate = audio::kSampleRate, .channels = {std::vector<float>(audio::kSampleRate, loudness)}});
      bank.Add(uint32_t(sound) & 0xFFFF, name);
    }
    time_->files.Write("sounds/common.bin", bank.Finish());
    SoundTablesGet().bankFiles[1] = "sounds/common.bin";
    SndTaskCreate();
    SndQueueSetup();
    while (SndIsLoading()) Frame();
  }
  // The tasks end while time_ is still there, and the base comes last.
  void TearDown() override {
    TaskDestroyAll();
    time_.reset();
    ShotHitsTest::TearDown();
  }
  void Frame() override {
    FileLoaderTick();
    TaskRunFrame();
    time_->Pass(1. / 60);
  }

  // Steps of 0.1 against a tolerance of 0.02 keep the sounds apart: 0.2 is taken from 0.18 to
  // 0.22. Earth and hull share the ground's sound.
  static inline const std::map<Sound, float> kLoudness{{kSoundImpactGround, 0.1f}, {kSoundImpactMetal, 0.2f},
                                                       {kSoundImpactWater, 0.3f},  {kSoundImpactRock, 0.4f},
                                                       {kSoundImpactIce, 0.5f},    {kSoundImpactOfMissile, 0.6f}};
  std::optional<HeardTitle> time_;
};

TEST_F(HeardShotsTest, EachSurfaceSoundsLikeItself) {
  const auto listen = [this] { return time_->Peak(0.03); };
  for (uint32_t i = 0; i < kWallCount; ++i) {
    EXPECT_NEAR(Shoot(i, kFirstPlayerShot, listen), kLoudness.at(kWalls[i].sound), 0.02f) << kWalls[i].name;
  }
  // One wall is enough, as the sound of a missile doesn't depend on the surface.
  EXPECT_NEAR(Shoot(0, kFirstPlayerShot | kMissileShot, listen), kLoudness.at(kSoundImpactOfMissile), 0.02f);
}

}  // namespace
}  // namespace title
