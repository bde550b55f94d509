/*
 * Checks that spawned bursts show up and give back what they took. BurstsTest runs them in an
 * otherwise empty scene and compares free display objects, particles and model instances before
 * and after. DestroyedTargetTest plays the sample title instead and looks for brightness where an
 * enemy was destroyed. Models must be loaded before the first burst, and counts need frames to
 * pass, as the scene's tasks do their work in them.
 */
#include <cmath>

#include "title/effects/effect_records.h"
#include "title/families/stage_points.h"
#include "title/models/model_bank_file.h"
#include "title/models/model_instance.h"
#include "title/models/model_manager.h"
#include "title/spawn/burst.h"
#include "title/spawn/spawn_test_util.h"
#include "title/spawn/spawner.h"
#include "title/stage/stage_task_work.h"
#include "title/stage/world_entry.h"
#include "title/tasks/sample_title_test_util.h"

namespace title {
namespace {

class BurstsTest : public SpawnTest {
 protected:
  void SetUp() override {
    LoadSampleGame();
    SpawnTest::SetUp();
    BrmvCreateTask(0);
    // The loop below ticks the file loader by hand, since no frame runs until the bank is ready.
    ModelBankFileStart();
    while (!ModelBankFileReady()) FileLoaderTick();
    ModelManagerCreateTask(0, false);
  }
  void TearDown() override {
    TaskKill(TaskFindById(TaskId::Models));
    // Lets the killed task go before the model bank is released under it.
    RunFrames(1);
    ModelBankFileRelease();
  }
  // Takes objects until ObjectAlloc gives null, which tells how many were free, then marks them
  // all free again. The frame that follows also moves everything else in the scene on by one.
  static int CountRoom() {
    std::vector<DisplayObject*> objects;
    while (DisplayObject* const object = ObjectAlloc()) objects.push_back(object);
    for (DisplayObject* const object : objects) ObjectMarkFree(object);
    RunFrames(1);
    return int(objects.size());
  }
};

TEST_F(BurstsTest, BurnOutByThemselvesWithAllTheirEffects) {
  const int room = CountRoom();
  const size_t models = ModelInstances().size();
  // Kinds 1 and 18 are missing because they last until their owner releases them; tests below do
  // that.
  for (const int32_t kind : {3, 4, 5, 6, 7, 8, 9, 10, 11, 15, 16, 17}) {
    ASSERT_TRUE(SpawnCreate(kind, {0, 0, -100}, {0, 0, 1})) << kind;
    RunFrames(5);
    // Kinds 3, 4 and 7 show no particles, yet they take up objects like the others.
    const bool hasParticles = kind != 3 && kind != 4 && kind != 7;
    EXPECT_EQ(ParticleCount() > 0, hasParticles) << kind;
    EXPECT_LT(CountRoom(), room) << kind;
    RunFrames(400);
    EXPECT_EQ(ParticleCount(), 0) << kind;
    EXPECT_EQ(CountRoom(), room) << kind;
    EXPECT_EQ(ModelInstances().size(), models) << kind;
  }
  // -1 and 19 lie just outside the table of 19 kinds; 0, 2 and 12 lie within it and still give
  // null. The count afterwards shows that a refused kind keeps no object.
  for (const int32_t kind : {-1, 0, 2, 12, 19}) EXPECT_FALSE(SpawnCreate(kind, {}, {})) << kind;
  EXPECT_EQ(CountRoom(), room);
}

TEST_F(BurstsTest, ACarriedExplosionEndsWithItsOwner) {
  const int room = CountRoom();
  const Static<Ptr<DisplayObject>> explosion;
  *explosion = SpawnCreate(1, {0, 0, -100}, {});
  // After 300 frames it must still hold objects: this kind doesn't end by itself. Once released,
  // it has 60 frames to fade.
  RunFrames(300);
  EXPECT_LT(CountRoom(), room);
  ObjectRelease(*explosion);
  RunFrames(60);
  EXPECT_EQ(ParticleCount(), 0);
  EXPECT_EQ(CountRoom(), room);
}

TEST_F(BurstsTest, OutliveATimeThatStandsStill) {
  // The pointer is used again 11 frames later, so the burst must still live by then.
  const auto* const burst = static_cast<Burst*>(SpawnCreate(5, {0, 0, -100}, {}));
  RunFrames(5);
  // Time stops for three frames and then runs again. A division by an elapsed time of 0 would show
  // up as a position that isn't finite.
  for (const float rate : {0, 1}) {
    TimeScaleSet(rate);
    RunFrames(3);
  }
  const auto& particles = static_cast<const Effect*>(burst->effects[kFan].get())->Slot().particles;
  EXPECT_FALSE(particles.empty());
  for (const ParticleRecord* const particle : particles) EXPECT_TRUE(std::isfinite(+particle->position.x));
}

TEST_F(BurstsTest, SplashesFadeAndEndWithTheirOwner) {
  const int room = CountRoom();
  const Static<Ptr<DisplayObject>> splash;
  *splash = SpawnCreateWithMatrix(18, {.matrix = Matrix::Identity()});
  ASSERT_TRUE(*splash);
  RunFrames(100);
  EXPECT_GT(ParticleCount(), 0);
  ObjectRelease(*splash);
  // Two frames are enough here: the particles go with the splash instead of burning out.
  RunFrames(2);
  EXPECT_EQ(ParticleCount(), 0);
  EXPECT_EQ(CountRoom(), room);
}

class DestroyedTargetTest : public SampleTitle {
 protected:
  // Gives the first entry nearer than 250, as z is negative in front of the camera. It searches
  // anew at each call, so a later call may find another enemy.
  static StageWorldEntry* Enemy() {
    StageTaskWork* const work = StageTaskGetWork();
    if (!work) return nullptr;
    for (StageWorldEntry& entry : work->entries) {
      if (entry.flags & kEntryHasMatrix && entry.projected.z > -250) return &entry;
    }
    return nullptr;
  }
};

TEST_F(DestroyedTargetTest, Bursts) {
  ASSERT_TRUE(ReachFlight());
  ASSERT_TRUE(RunUntil([] { return Enemy() != nullptr; }));
  const Vec3 place = Enemy()->projected;
  // Projected places count from the middle with y upwards, pixels from the top left corner with y
  // downwards. At 1280 by 720, (100, 50) becomes (740, 310).
  const int x = kScreenWidth / 2 + ToInt(place.x), y = kScreenHeight / 2 - ToInt(place.y);
  const auto countBright = [=](const Picture& picture) {
    constexpr int kReach = 8;
    return picture.Count(x - kReach, y - kReach, x + kReach, y + kReach, IsBright);
  };
  // The square has 16 by 16 pixels: less than a quarter of them may be bright before, and more
  // than half must be after.
  EXPECT_LT(countBright(Look()), 64);
  // Empties the enemy's durability instead of hitting it. The place was noted before, as the entry
  // may be gone 14 frames later.
  Enemy()->remaining = 0;
  RunFrames(14);
  EXPECT_GT(countBright(Look()), 128) << "of 256";
}

}  // namespace
}  // namespace title
