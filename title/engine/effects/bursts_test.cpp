/*
 * Runs bursts on the sample game's data for a number of frames and compares what is there before
 * and after: free objects, live particles and model instances. A burst that leaves something
 * behind shows up as less room than at the start. Other tests reach through the burst's handles
 * into its effects to follow single particles. Worker threads are running, so those that read
 * positions of particles call WorkerPoolWaitIdle first.
 */
#include <cmath>
#include <span>
#include <vector>

#include "title/engine/animation/model_bank_file.h"
#include "title/engine/animation/model_instance.h"
#include "title/engine/animation/model_manager.h"
#include "title/engine/core/worker_pool.h"
#include "title/engine/effects/burst.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/hidden_effects.h"
#include "title/engine/effects/left_behind_test_util.h"
#include "title/engine/effects/spawn_test_util.h"
#include "title/engine/effects/spawner.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/sample_game_test_util.h"
#include "title/engine/math/random.h"
#include "title/engine/world/stage_place.h"
#include "title/engine/world/stage_points.h"

namespace title {
namespace {

class BurstsTest : public SpawnTest {
 protected:
  void SetUp() override {
    LoadSampleGame();
    SpawnTest::SetUp();
    BrmvCreateTask(0);
    // Loading goes on step by step: the loop drives the loader by hand until the model bank is
    // ready, and the model manager is created after that.
    ModelBankFileStart();
    while (!ModelBankFileReady()) FileLoaderTick();
    ModelManagerCreateTask(0, false);
    WorkerPoolStart({2, 4});  // their random numbers are their own
  }
  // Undoes SetUp in reverse order: the workers, then the model task, with a frame for it to go,
  // and the bank last.
  void TearDown() override {
    WorkerPoolStop();
    TaskKill(TaskFindById(TaskId::Models));
    RunFrames(1);
    ModelBankFileRelease();
  }
  // Counts before it runs its frame, so each call also ages the bursts under test by one frame.
  static int CountRoom() {
    const int count = FreeObjects();
    RunFrames(1);
    return count;
  }
};

// The kinds are read from the title's data once, so this runs in a process of its own.
TEST_F(BurstsTest, AreNotThereWhenTheirRecordsLieOutsideOfTheData) {
  const auto run = [] {
    const int room = CountRoom();
    for (const uint32_t address : {0x90000000u, kImageInfo.imageBase + kImageInfo.imageSize - 8}) {
      for (Ptr<void>& params : spawnKindParams) params = Ptr<void>::At(address);
      EXPECT_FALSE(SpawnCreate(kBurstInAir, {0, 0, -100}, {0, 0, 1}));
      EXPECT_TRUE(SpawnCreate(kBurstNearCamera, {0, 0, -100}, {0, 0, 1})) << "it needs none";
    }
    RunFrames(400);
    EXPECT_EQ(CountRoom(), room);
    // Expectations that fail in the child process don't reach the parent; the exit code carries
    // them over, and 0 means that none failed.
    std::exit(HasFailure());
  };
  EXPECT_EXIT(run(), testing::ExitedWithCode(0), "");
}

TEST_F(BurstsTest, BurnOutByThemselvesWithAllTheirEffects) {
  const int room = CountRoom();
  const size_t models = ModelInstances().size();
  for (const BurstKind kind :
       {kBurstOfHit, kBurstNearCamera, kBurstInAir, kBurstOfCore, kBurstSmall, kBurstOfBeamShip, kBurstOnGround,
        kBurstOfBeamShipOnWater, kBurstOnWater, kBurstOfTurret, kBurstOfLeader, kBurstOfPlayer}) {
    ASSERT_TRUE(SpawnCreate(kind, {0, 0, -100}, {0, 0, 1})) << kind;
    RunFrames(5);
    // Three of the kinds make no particles; for them the loss of room below is the sign that
    // something was made.
    const bool hasParticles = kind != kBurstOfHit && kind != kBurstNearCamera && kind != kBurstSmall;
    EXPECT_EQ(ParticleCount() > 0, hasParticles) << kind;
    EXPECT_LT(CountRoom(), room) << kind;
    RunFrames(400);
    EXPECT_EQ(ParticleCount(), 0) << kind;
    EXPECT_EQ(CountRoom(), room) << kind;
    EXPECT_EQ(ModelInstances().size(), models) << kind;
  }
  // Numbers that stand for no burst are refused, and the count after them shows that no object was
  // taken on the way.
  for (const int32_t kind : {-1, 0, 2, 12, 19}) EXPECT_FALSE(SpawnCreate(BurstKind{kind}, {}, {})) << kind;
  EXPECT_EQ(CountRoom(), room);
}

TEST_F(BurstsTest, AreLeftOutWithTheDebrisButForMines) {
  hiddenEffects.debris = true;
  EXPECT_FALSE(SpawnCreate(kBurstInAir, {0, 0, -100}, {}));
  EXPECT_TRUE(SpawnCreate(kBurstOfOpenMine, {0, 0, -100}, {}));
  hiddenEffects = {};
  EXPECT_TRUE(SpawnCreate(kBurstInAir, {0, 0, -100}, {}));
}

TEST_F(BurstsTest, ACarriedExplosionEndsWithItsOwner) {
  const int room = CountRoom();
  const Static<Ptr<DisplayObject>> explosion;
  *explosion = SpawnCreate(kBurstCarried, {0, 0, -100}, {});
  RunFrames(300);
  EXPECT_LT(CountRoom(), room);
  ObjectRelease(*explosion);
  // Particles already in the air get 60 frames to burn out after the release.
  RunFrames(60);
  EXPECT_EQ(ParticleCount(), 0);
  EXPECT_EQ(CountRoom(), room);
}

TEST_F(BurstsTest, OutliveATimeThatStandsStill) {
  const auto* const burst = static_cast<Burst*>(SpawnCreate(kBurstInAir, {0, 0, -100}, {}));
  RunFrames(5);
  // The rate of 0 is the case where a drift divided by the rate would be infinite or not a number;
  // the rate of 1 lets time run again with whatever speed the particles were given.
  for (const float rate : {0, 1}) {
    TimeScaleSet(rate);
    RunFrames(3);
  }
  WorkerPoolWaitIdle();
  const auto& particles = static_cast<const Effect*>(burst->effects[kFan].get())->Slot().particles;
  EXPECT_FALSE(particles.empty());
  for (const ParticleRecord* const particle : particles) EXPECT_TRUE(std::isfinite(+particle->position.x));
}

TEST_F(BurstsTest, StayWhereTheSceneryIs) {
  constexpr int kFrames = 30;
  const auto burst = [](BurstKind kind, float movement) {
    GameStateSetAnchor({movement, 0, 0});
    RunFrames(2);
    // The same seed for both runs is to give the same particles in the same order, so that each
    // can be compared with its twin by index.
    RandSeed(7);
    const Static<Ptr<DisplayObject>> object;
    *object = SpawnCreate(kind, {0, 0, -100}, {0, 0, 1});
    RunFrames(kFrames);
    WorkerPoolWaitIdle();
    const auto& parts = *static_cast<const Burst*>(object->get());
    std::vector<float> places;
    for (const auto& effects : {std::span<const Ptr<DisplayObject>>(parts.effects), {parts.trails}}) {
      for (DisplayObject* const effect : effects) {
        // Parts that this kind doesn't have, or that aren't effects, are passed over.
        if (!ObjectAs<Effect>(effect)) continue;
        for (const ParticleRecord* one : ObjectAs<Effect>(effect)->Slot().particles) places.push_back(one->position.x);
      }
    }
    ObjectRelease(*object);
    RunFrames(1);
    return places;
  };
  constexpr float kMovement = 0.01f;
  const float drift = -kMovement * stagePointDefs[0][0][4].scaleX;
  ASSERT_NE(drift, 0);
  for (const BurstKind kind :
       {kBurstInAir, kBurstOfCore, kBurstOfBeamShipOnWater, kBurstOnWater, kBurstOfTurret, kBurstOfPlayer}) {
    const std::vector<float> still = burst(kind, 0), moved = burst(kind, kMovement);
    ASSERT_GT(still.size(), 0u) << kind;
    ASSERT_EQ(still.size(), moved.size()) << kind;
    for (size_t i = 0; i < still.size(); ++i) {
      // Dividing by the drift turns the difference into frames: with a drift of -0.02, a particle
      // that ended 0.6 further left gives 30. Emitters drift along, so particles born late come
      // out near the same number.
      EXPECT_NEAR((moved[i] - still[i]) / drift, kFrames, 3.5f) << "particle " << i << " of kind " << kind;
    }
  }
}

TEST_F(BurstsTest, PiecesFallAndLeaveTrailsThatFade) {
  const auto& burst = *static_cast<const Burst*>(SpawnCreate(kBurstOfPlayer, {0, 0, -100}, {}));
  const auto slotOf = [](DisplayObject* effect) -> const EffectSlot& { return ObjectAs<Effect>(effect)->Slot(); };
  const Burst::Piece start = burst.pieces[2];
  EXPECT_EQ(slotOf(burst.effects[kFan]).emissions, burst.EmitterCount());

  RunFrames(20);
  WorkerPoolWaitIdle();
  const Burst::Piece& piece = burst.pieces[2];
  EXPECT_LT(piece.velocity.y, start.velocity.y);
  EXPECT_LT(std::abs(piece.velocity.x), std::abs(start.velocity.x));
  EXPECT_GT(Length(piece.position - start.position), 3);
  // Pieces are moved before they feed their trail, so the newest particle, at the back, lies
  // exactly where the piece is.
  EXPECT_EQ(slotOf(burst.trails[0]).particles.back()->position, piece.position);
  EXPECT_GT(slotOf(burst.effects[kFan]).emissions, 10 * burst.EmitterCount()) << "emitters fly on";

  EXPECT_EQ(slotOf(burst.trails[0]).intensity, 1);
  RunFrames(56);
  // Half the intensity is reached 15 frames into the fade: 1 - 15 / 30.
  EXPECT_NEAR(slotOf(burst.trails[0]).intensity, 0.5f, 0.01f);
}

TEST_F(BurstsTest, SomeGoOn) {
  const auto& burst = *static_cast<const Burst*>(SpawnCreate(kBurstOnGround, {0, 0, -100}, {0, 0, 1}));
  const EffectSlot& fan = ObjectAs<Effect>(burst.effects[kFan].get())->Slot();
  const int32_t first = fan.emissions;
  ASSERT_GT(first, 0);
  const float height = burst.position.y;
  RunFrames(30);
  EXPECT_EQ(fan.emissions, 6 * first) << "five times, after the first one";
  EXPECT_GT(burst.position.y, height + 5);

  SpawnCreate(kBurstOfLeader, {0, 0, -100}, {0, 0, 1});
  const auto countFireballs = [] { return std::ranges::count_if(ModelInstances(), &ModelInstance::isPlaying); };
  const auto before = countFireballs();
  RunFrames(16);
  EXPECT_GT(countFireballs(), before) << "a second fireball follows the first one";
}

TEST_F(BurstsTest, AMinesFieldStaysAsItIsAndEndsWithItsOwner) {
  const int room = CountRoom();
  const Static<Ptr<DisplayObject>> field;
  *field = SpawnCreateWithMatrix(kBurstOfOpenMine, {.matrix = Matrix::Identity()});
  ASSERT_TRUE(*field);
  RunFrames(200);
  EXPECT_GT(ParticleCount(), 0);
  EXPECT_LT(ParticleCount(), 12) << "they gather in one place";
  ObjectRelease(*field);
  // Two frames are enough here, while the carried explosion above is given 60 for its last
  // particles.
  RunFrames(2);
  EXPECT_EQ(ParticleCount(), 0);
  EXPECT_EQ(CountRoom(), room);
}

}  // namespace
}  // namespace title
