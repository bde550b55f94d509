/*
 * These tests run effects frame by frame through the real task system and check what is left in
 * the shared pools. The fixture sets up the tasks for pause, time scale and objects before each
 * test. The tests then create effects, feed them with EffectApplyParams, let frames pass with
 * TaskRunFrame and look at particles straight in the effect's slot. Creating an effect already
 * makes its first particle, so many of the expected counts are one more than the number of feeds.
 * Room is measured by filling the pool until it refuses, which itself takes a frame.
 */
#include "title/engine/effects/effect.h"

#include <gmock/gmock.h>

#include <array>
#include <cstring>
#include <vector>

#include "title/engine/core/pause.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/core/worker_pool.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/effect_table.h"
#include "title/engine/effects/left_behind_test_util.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/files/sample_game_test_util.h"
#include "title/engine/math/random.h"
#include "title/engine/world/stage_place.h"

namespace title {
namespace {

using testing::ElementsAre;

constexpr EffectKind kSmoke = kEffectMissileSmoke, kSparks = kEffectBlastSparks, kFire = kEffectBlastFire;

std::vector<ParticleRecord*> ParticlesOf(const DisplayObject* effect) {
  const auto& particles = static_cast<const Effect*>(effect)->Slot().particles;
  return {particles.begin(), particles.end()};
}

class EffectTest : public testing::Test {
 protected:
  void SetUp() override {
    TaskSystemInit(nullptr, nullptr);
    PauseStateClear();
    PauseTaskCreate();
    TimeScaleCreateTask();
    ObjectManagerCreateTask(0);
    TaskRunFrame();
  }

  static void RunFrames(int frames) {
    while (frames-- > 0) TaskRunFrame();
  }
  /// How many effects there is room for. They are gone afterwards.
  static int CountRoom() {
    // Creates effects until one is refused, so the result is what is free beside the effects that
    // still live: 599 while a test holds one of the 600. The count costs a frame, which also ages
    // whatever else is burning.
    std::vector<DisplayObject*> effects;
    while (DisplayObject* const effect = EffectCreate(kSmoke, kNoObjectList, {})) effects.push_back(effect);
    for (DisplayObject* const effect : effects) EffectStop(effect, true);
    TaskRunFrame();
    return int(effects.size());
  }
  static int CountObjects() {
    const int count = FreeObjects();
    TaskRunFrame();
    return count;
  }
};

/// Keeps effects as the game does: until it stops them, or is told that they have ended.
class Owner {
 public:
  void Step() {
    // An owner drops its effect in about one frame of fifty, and in about a quarter of these cases
    // at once instead of letting it burn out, so both ways of ending are mixed.
    if (effect_ && RandFloat() < 0.02f) return Stop(RandIntRange(0, 3) == 0);
    if (effect_) {
      EffectApplyParams(effect_, Params());
      return;
    }
    if (RandFloat() > 0.1f) return;
    // Params() is called once here and its result copied, so the one to five sets of an effect are
    // alike.
    const std::vector<EffectParams> params(RandIntRange(1, 5), Params());
    effect_ = EffectCreateMulti(EffectKind{RandIntRange(0, kEffectKinds - 1)}, RandIntRange(-1, kObjectListCount - 1),
                                params);
    EffectSetWorldMotion(effect_, RandSign() > 0);
    // The effect keeps the address of effect_, so an owner must not move while it is registered.
    // The test's vector of owners keeps its size for that reason.
    if (RandSign() > 0) EffectSetWords(effect_, Forget, &effect_);
  }
  void Stop(bool atOnce) {
    // The callback has to go first. Otherwise an effect that burns out later would clear effect_
    // when it may already hold the owner's next effect.
    EffectSetWords(effect_, nullptr, nullptr);
    EffectStop(effect_, atOnce);
    effect_ = nullptr;
  }

 private:
  static void Forget(Ptr<DisplayObject>* effect) { *effect = nullptr; }
  static EffectParams Params() {
    const float x = RandFloatRange(-1, 1), y = RandFloatRange(-1, 1);
    return {.position = Vec3{x, y, -9},
            .direction = Vec3{y, x, 1},
            .flags = RandSign() > 0 ? uint32_t(kEffectHolds | kEffectFixedStep) : 0u};
  }

  Ptr<DisplayObject> effect_;
};

// Room and free objects are counted before and after a long random run, so a single effect,
// particle or object that isn't given back shows up as a difference.
TEST_F(EffectTest, LeaveNothingBehindAfterTenThousandFrames) {
  const int room = CountRoom(), objects = CountObjects();
  EXPECT_EQ(room, 600);
  WorkerPoolStart({2, 4});
  Vector<Owner> owners(60);
  int32_t most = 0;
  for (int frame = 0; frame < 10000; ++frame) {
    for (Owner& owner : owners) owner.Step();
    TaskRunFrame();
    most = std::max(most, ParticleCount());
  }
  // Guards against a run in which hardly anything burned, which would pass the checks below
  // without proving much.
  EXPECT_GT(most, 1000);
  for (Owner& owner : owners) owner.Stop(false);
  RunFrames(3000);  // clouds last longest
  WorkerPoolStop();
  EXPECT_EQ(ParticleCount(), 0);
  EXPECT_EQ(CountRoom(), room);
  EXPECT_EQ(CountObjects(), objects);
}

// Exhausts first the effects and then the particles. With one particle from creation and 90 feeds,
// 600 effects ask for 54600 particles, but the pool ends at 40000. EffectApplyParams must still
// return true when there is no particle to be had.
TEST_F(EffectTest, FullPoolsRefuseAndTheOthersGoOn) {
  std::vector<DisplayObject*> effects;
  while (DisplayObject* const effect = EffectCreate(kSmoke, kNoObjectList, {})) effects.push_back(effect);
  EXPECT_EQ(effects.size(), 600u);
  EXPECT_NE(ObjectAlloc(), nullptr) << "refused effects take no objects";
  for (int frame = 0; frame < 90; ++frame) {
    for (DisplayObject* const effect : effects) EXPECT_TRUE(EffectApplyParams(effect, {}));
    TaskRunFrame();
  }
  EXPECT_EQ(ParticleCount(), 40000);
  EXPECT_EQ(ParticleAlloc(), nullptr);
  for (DisplayObject* const effect : effects) EffectStop(effect, false);
  RunFrames(120);
  EXPECT_EQ(ParticleCount(), 0);
  EXPECT_EQ(CountRoom(), 600);
}

// Plays the same scene with one, two and four workers and compares the particles. It holds only if
// neither the random numbers nor the order of particles depend on how the work is shared out.
TEST_F(EffectTest, LookTheSameWithAnyNumberOfThreads) {
  const auto play = [](std::initializer_list<uint32_t> workers) {
    // Each run brings its own object task and kills it at the end, so no effects of one run reach
    // the next. The task from SetUp is killed before the first run for the same reason.
    ObjectManagerCreateTask(0);
    WorkerPoolStart(workers);
    RandSeed(7);
    std::vector<DisplayObject*> effects;
    for (int32_t kind = 0; kind < kEffectKinds; ++kind)
      effects.push_back(EffectCreate(EffectKind{kind}, kNoObjectList, {}));
    for (int frame = 0; frame < 40; ++frame) {
      for (DisplayObject* const effect : effects) EffectApplyParams(effect, {.direction = Vec3{0.1f, 1, 0}});
      TaskRunFrame();
    }
    WorkerPoolStop();
    // The list goes effect by effect and in the order of their particles, and floats are compared
    // exactly, so a mere change of order fails too.
    std::vector<std::tuple<float, float, float, float, float, int32_t>> seen;
    for (const DisplayObject* const effect : effects) {
      for (const ParticleRecord* const one : ParticlesOf(effect)) {
        seen.emplace_back(one->position.x, one->position.y, one->size, one->alpha, one->color.y, one->picture);
      }
    }
    TaskKill(TaskFindById(TaskId::Objects));
    TaskRunFrame();
    return seen;
  };
  TaskKill(TaskFindById(TaskId::Objects));
  TaskRunFrame();
  const auto alone = play({2});
  EXPECT_GT(alone.size(), 1000u);
  EXPECT_EQ(play({2, 4}), alone);
  EXPECT_EQ(play({1, 2, 3, 4}), alone);
}

TEST_F(EffectTest, AreRefusedWhereTheyCantBe) {
  const auto isMade = [](int32_t kind, int32_t list) { return EffectCreate(EffectKind{kind}, list, {}) != nullptr; };
  EXPECT_TRUE(isMade(0, kNoObjectList));
  EXPECT_TRUE(isMade(89, 11));
  // Kinds go from 0 to 89 and object lists up to 11. These pairs lie just outside one range while
  // the other value is valid.
  for (const auto& [kind, list] : {std::pair(-1, 0), {90, 0}, {1, -2}, {1, 12}}) EXPECT_FALSE(isMade(kind, list));
  for (const bool result : {EffectApplyParams(nullptr, {}), EffectSetDrift(nullptr, {})}) EXPECT_FALSE(result);
  EXPECT_FALSE(EffectCreateMulti(kSmoke, kNoObjectList, {}));
  EffectStop(nullptr, false);

  DisplayObject* const effect = EffectCreate(kSmoke, kNoObjectList, {});
  // The effect is made before the pause, so the checks below tell apart two refusals: no new
  // effects, and no feeding of one that already exists. Its one particle is that of its creation.
  PauseStateAllow();
  ASSERT_TRUE(PauseRequest(PauseCommand::Pause));
  TaskRunFrame();
  EXPECT_FALSE(isMade(1, 0));
  EXPECT_FALSE(EffectApplyParamsMulti(effect, std::vector<EffectParams>(2)));
  EXPECT_EQ(ParticlesOf(effect).size(), 1u);
}

/// In a game that thins the smoke of missiles.
class ThinSmokeTest : public EffectTest {
 protected:
  // Writes the smoke kind twice, as usual and with a thinning of 3, finds the usual style numbers
  // in the loaded image and puts the thinned ones over them. The game has to be loaded before the
  // search, and the change made before the base fixture starts the tasks.
  void SetUp() override {
    LoadSampleGame();
    EffectKindParams smoke = EffectStandIn(kSmoke);
    EffectKindRecord usual, thinned;
    EffectKindWrite(smoke, usual);
    std::get<SmokeParams>(smoke.style).thinning = 3;
    EffectKindWrite(smoke, thinned);
    const std::span<const uint8_t> image = guest::LoadedImage();
    const auto* const numbers = reinterpret_cast<const uint8_t*>(usual.others);
    const auto place = std::search(image.begin(), image.end(), numbers, numbers + sizeof usual.others);
    ASSERT_NE(place, image.end());
    std::memcpy(const_cast<uint8_t*>(&*place), thinned.others, sizeof thinned.others);
    EffectTest::SetUp();
  }
};

// Each size is taken before that round's feed. Creation and the first feed give two puffs, the
// next two feeds give none, the fourth gives the third puff, and the seventh the fourth.
TEST_F(ThinSmokeTest, KeepsTheFirstTwoPuffsAndThenOneInThree) {
  DisplayObject* const effect = EffectCreate(kSmoke, kNoObjectList, {});
  std::vector<size_t> puffs;
  for (int frame = 0; frame < 8; ++frame) {
    puffs.push_back(ParticlesOf(effect).size());
    TaskRunFrame();
    EffectApplyParams(effect, {});
  }
  EXPECT_THAT(puffs, ElementsAre(1, 2, 2, 2, 3, 3, 3, 4));
}

TEST_F(EffectTest, RunOutBeforeTheyEnd) {
  // The callback is a plain function pointer and can't capture, so the count is static. It is set
  // to 0 here because it would outlive a repeated run of the test.
  static int told;
  told = 0;
  DisplayObject* const effect = EffectCreate(kFire, kNoObjectList, {});
  EffectSetWords(
      effect, +[](void*) { ++told; }, nullptr);
  RunFrames(5);
  EffectStop(effect, false);
  EffectApplyParams(effect, {});
  EXPECT_EQ(ParticlesOf(effect).size(), 1u) << "it makes no new ones";
  const int lifetime = int(EffectGetKind(kFire).lifetime);
  // Together with the five frames above this makes exactly one lifetime. The stopped effect still
  // holds its place then, and its owner is told only once it has really ended.
  RunFrames(lifetime - 5);
  EXPECT_EQ(told, 0);
  EXPECT_EQ(CountRoom(), 599);
  RunFrames(5);
  EXPECT_EQ(told, 1);
  EXPECT_EQ(CountRoom(), 600);
}

TEST_F(EffectTest, GoOnWhenTheyAreFedAfterTheirEnd) {
  DisplayObject* const effect = EffectCreate(kFire, kNoObjectList, {});
  const int lifetime = int(EffectGetKind(kFire).lifetime);
  // The effect has outlived its only particle but nobody has stopped it, so a feed can still start
  // it again. Half a lifetime later the new particle burns, and a whole one after that the place
  // is free.
  RunFrames(lifetime + 2);
  EXPECT_TRUE(ObjectTestFlag29(effect));
  EffectApplyParams(effect, {});
  EffectStop(effect, false);
  RunFrames(lifetime / 2);
  EXPECT_EQ(ParticlesOf(effect).size(), 1u);
  RunFrames(lifetime);
  EXPECT_EQ(CountRoom(), 600);
}

TEST_F(EffectTest, MakeParticlesAtTheirOwnPace) {
  DisplayObject* const slow = EffectCreate(kSmoke, kNoObjectList, {});
  DisplayObject* const steady = EffectCreate(kSmoke, kNoObjectList, {.flags = kEffectFixedStep});
  TimeScaleSet(0.375f);
  TaskRunFrame();
  // The steady effect gets one particle at creation and one for each of 16 feeds, 17 in all. The
  // slow one gets a particle in every third frame, five in 16, and with the first that is 6.
  for (int frame = 0; frame < 16; ++frame) {
    EffectApplyParams(slow, {});
    EffectApplyParams(steady, {.flags = kEffectFixedStep});
    TaskRunFrame();
  }
  EXPECT_EQ(ParticlesOf(steady).size(), 17u);
  EXPECT_EQ(ParticlesOf(slow).size(), 6u) << "one for each of its frames, which take three of the game's";

  TimeScaleSet(0);
  RunFrames(1);
  DisplayObject* const pieces = EffectCreate(kEffectBlastPieces, kNoObjectList, {});
  for (int frame = 0; frame < 10; ++frame) {
    for (DisplayObject* const effect : {slow, pieces}) EffectApplyParams(effect, {});
    TaskRunFrame();
  }
  EXPECT_EQ(ParticlesOf(slow).size(), 6u) << "time stands still";
  EXPECT_EQ(ParticlesOf(pieces).size(), 1u);
}

TEST_F(EffectTest, AreAsStrongAndLargeAsTheirOwnerWants) {
  // The effect is created with default values and fed once with `params`. New particles are
  // appended, so back() is the fed one. It is returned as a copy.
  const auto newest = [](EffectKind kind, const EffectParams& params) {
    DisplayObject* const effect = EffectCreate(kind, kNoObjectList, {});
    EffectApplyParams(effect, params);
    return *ParticlesOf(effect).back();
  };
  const ParticleRecord flame = newest(kEffectExhaust, {}), large = newest(kEffectExhaust, {.pair = Vec2{2, 3}});
  EXPECT_FLOAT_EQ(large.size, 2 * flame.size);
  EXPECT_FLOAT_EQ(large.height, 3 * flame.height);
  const ParticleRecord light = newest(kEffectRedLight, {}), weak = newest(kEffectRedLight, {.strength = 0.25f});
  EXPECT_FLOAT_EQ(weak.alpha, light.alpha / 4);
}

TEST_F(EffectTest, SomeFeedThemselvesForATime) {
  DisplayObject* const trail = EffectCreate(kEffectWingTrail, kNoObjectList, {});
  const EffectKindParams& kind = EffectGetKind(kEffectWingTrail);
  RunFrames(10);
  // Nobody feeds this effect: EffectUpdateParticles makes a particle itself while the age is below
  // emissionTime, and creation adds one.
  EXPECT_EQ(float(ParticlesOf(trail).size()), 1 + kind.emissionTime);
  RunFrames(int(kind.lifetime));
  EXPECT_EQ(ParticleCount(), 0);
}

TEST_F(EffectTest, FollowTheirObjectList) {
  // The list lies 10 along x and doubles y, and particles are kept in its own coordinates. The
  // position (12, 6) becomes (2, 3), while the direction (0, 4) becomes (0, 2), as the shift
  // doesn't touch directions. Velocities are compared loosely because scattering takes them
  // through angles and back.
  Matrix shifted = Matrix::Identity();
  shifted[0][3] = 10;
  shifted[1][1] = 2;
  ObjectListSetup(3, shifted);
  const auto start = [](uint32_t flags) {
    const EffectParams params{.position = Vec3{12, 6, 0}, .direction = Vec3{0, 4, 0}, .flags = flags};
    const ParticleRecord& particle = *ParticlesOf(EffectCreate(kSmoke, 3, params)).front();
    return std::array<float, 4>{particle.position.x, particle.position.y, particle.velocity.x, particle.velocity.y};
  };
  EXPECT_THAT(start(0), ElementsAre(2, 3, testing::FloatNear(0, 1e-5f), testing::FloatNear(2, 1e-5f)));
  EXPECT_THAT(start(kEffectUnmoved), ElementsAre(12, 6, testing::FloatNear(0, 1e-5f), testing::FloatNear(4, 1e-5f)));
}

TEST_F(EffectTest, DriftOnceTheirParticlesAge) {
  DisplayObject* const effect = EffectCreate(kSmoke, kNoObjectList, {});
  EffectSetDrift(effect, {0, 0, 3});
  RunFrames(5);
  // Five frames at 3 each give 12 and not 15, since a particle doesn't drift in its first frame.
  EXPECT_EQ(ParticlesOf(effect).front()->position.z, 12);

  // The movement (30, 0, 40) has the length 50, so its way is (0.6, 0, 0.8). One frame takes the
  // particle back by that much, on top of its own drift of 3.
  GameStateSetAnchor({30, 0, 40});
  EffectSetWorldMotion(effect, true);
  RunFrames(1);
  EXPECT_NEAR(ParticlesOf(effect).front()->position.x, -0.6f, 1e-5f) << "it stays behind as fast as all that drifts";
  EXPECT_NEAR(ParticlesOf(effect).front()->position.z, 12 + 3 - 0.8f, 1e-5f);
}

TEST_F(EffectTest, LeftAloneTheyBurnOutAndGoWithTheirScene) {
  const int objects = CountObjects();
  for (int32_t kind = 0; kind < kEffectKinds; ++kind) EffectCreate(EffectKind{kind}, kNoObjectList, {});
  RunFrames(2000);
  // Kinds that start over renew their particle's life until they are stopped, so each of them
  // still has its single particle after 2000 frames. Ending the object task must clear these as
  // well.
  int32_t lasting = 0;
  for (int32_t kind = 0; kind < kEffectKinds; ++kind) lasting += EffectGetKind(kind).startsOver;
  EXPECT_EQ(ParticleCount(), lasting);
  TaskKill(TaskFindById(TaskId::Objects));
  RunFrames(1);
  ObjectManagerCreateTask(0);
  RunFrames(1);
  EXPECT_EQ(ParticleCount(), 0);
  EXPECT_EQ(CountRoom(), 600);
  EXPECT_EQ(CountObjects(), objects);
}

}  // namespace
}  // namespace title
