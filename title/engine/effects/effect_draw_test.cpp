/*
 * Draws effects and hand-made particles, then reads back what reached the render queue: batches
 * with their depths and vertex counts, and the corners of quads in the vertex stream.
 * EffectDrawTest sets up the stream, the tasks and the workers, and collects the batches of one
 * frame. EffectShapesTest builds on it and calls a single shape function with particles at known
 * places. Both empty the queue before they draw, so that nothing from an earlier drawing is
 * counted.
 */
#include <gmock/gmock.h>

#include "title/engine/core/pause.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/core/worker_pool.h"
#include "title/engine/effects/effect_records.h"
#include "title/engine/effects/effect_slots.h"
#include "title/engine/effects/hidden_effects.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/passes/queued_draws.h"
#include "title/engine/passes/scene_test_util.h"

namespace title {
namespace {

// The two lights are the same but for the space they live in. Smoke goes out in a common batch,
// fire with one batch for each quad.
constexpr EffectKind kLamp = kEffectRedLight, kLampInView = kEffectRedLightInView, kSmoke = kEffectMissileSmoke,
                     kFire = kEffectBlastFire;

/// Its pictures aren't loaded, so that quads are plain.
class EffectDrawTest : public SceneTest {
 protected:
  void SetUp() override {
    SceneTest::SetUp();
    GeomStreamProgramsCreate();
    GeomStreamBlocksAlloc();
    VertexBufferTaskCreate(0);
    TimeScaleCreateTask();
    ObjectManagerCreateTask(0);
    WorkerPoolStart({2, 4});
    TaskRunFrame();
  }
  // Takes things down in the reverse order of SetUp: the workers stop before the stream's blocks
  // are freed, and the scene goes last.
  void TearDown() override {
    WorkerPoolStop();
    GeomStreamBlocksFree();
    SceneTest::TearDown();
  }

  static Matrix Shift(float x) {
    Matrix matrix = Matrix::Identity();
    // Column 3 holds the translation, since points are multiplied from the right.
    matrix[0][3] = x;
    return matrix;
  }
  /// The effects' draws in the layer of all kinds.
  static std::vector<GeomStreamBatch> Queued() {
    // The tasks run first, so that an effect created just before has its particles by the time it
    // is drawn.
    TaskRunFrame();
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
  // The camera stands at x = 5. A lamp at 3 is seen at 3 - 5 = -2, and with the list's shift at 3
  // + 1 - 5 = -1. In view space the camera plays no part and 3 remains.
  ObjectListSetup(2, Shift(1));
  ViewSetLookAt({5, 0, 0}, {5, 0, -1}, 0);
  ViewUpdateCurrent();
  const auto center = [](int32_t kind, int32_t list, float x) {
    EffectSlot slot{.kind = kind, .objectList = list, .matrix = Shift(x)};
    return +EffectDrawFrame(slot).ToView().TransformPoint({0, 0, -10}).x;
  };
  EXPECT_EQ(center(kLamp, kNoObjectList, 3), -2);
  EXPECT_EQ(center(kLamp, 2, 3), -1);
  EXPECT_EQ(center(kLampInView, kNoObjectList, 3), 3) << "it moves with the camera";
}

TEST_F(EffectDrawTest, AreDrawnTogetherUnlessTheirKindIsSorted) {
  const std::vector<EffectParams> places{{.position = Vec3{0, 0, -20}}, {.position = Vec3{0, 0, -50}}};
  DisplayObject* const smoke = EffectCreateMulti(kSmoke, kNoObjectList, places);
  const std::vector<GeomStreamBatch> together = Queued();
  ASSERT_EQ(together.size(), 1u);
  // Two quads take 8 vertices. There may be more, as smoke also fills the gap between its
  // particles.
  EXPECT_GE(together[0].count, 8);
  EXPECT_EQ(together[0].depth, -50);

  // Without this the smoke's batch would still be queued and counted with the fire's.
  EffectStop(smoke, true);
  EffectCreateMulti(kFire, kNoObjectList, places);
  const std::vector<GeomStreamBatch> sorted = Queued();
  ASSERT_EQ(sorted.size(), 2u);
  EXPECT_EQ(sorted[0].count, 4);
  // The sum, -20 - 50, holds in whichever order the two batches come.
  EXPECT_EQ(sorted[0].depth + sorted[1].depth, -70);
}

TEST_F(EffectDrawTest, FadeBeforeTheCameraFliesThroughThem) {
  const EffectSlot slot{.kind = kFire};
  const EffectDrawFrame frame(slot);
  const float near = EffectGetKind(kFire).nearFade;
  ASSERT_GT(near, 0);
  // Alpha rises in proportion to the depth up to the kind's own fade distance, so a quarter of
  // that distance gives 0.25 and twice of it gives full alpha.
  const auto alpha = [&frame](float depth) { return +frame.Color({1, 1, 1}, 255, {0, 0, -depth}).w; };
  EXPECT_EQ(alpha(2 * near), 1);
  EXPECT_FLOAT_EQ(alpha(near / 4), 0.25f);
}

/// Effects with a few particles of their own, before a camera that looks along -z.
class EffectShapesTest : public EffectDrawTest {
 protected:
  struct Quad {
    // Corners 0 and 1 are the upper edge, 3 and 2 the lower one below them. The shifts are the
    // second set of texture coordinates.
    Vec3 corners[4];
    Vec2 shifts[4];

    Vec3 Center() const { return (corners[0] + corners[1] + corners[2] + corners[3]) * 0.25f; }
    /// From the middle of its lower edge to that of its upper one.
    Vec3 Height() const { return (corners[0] + corners[1] - corners[2] - corners[3]) * 0.5f; }
  };

  // Fills a slot with the given particles, calls one shape function and gathers its quads. The
  // slot points into the parameter `particles`, which is a copy and lives until the call returns.
  // An alpha left at zero becomes 255, since such a particle would not be drawn.
  template <class Style>
  std::vector<Quad> Draw(void (*draw)(const EffectSlot&, const Style&), const Style& style,
                         std::vector<ParticleRecord> particles, const EffectSlot& effect = {.kind = kLamp}) {
    EffectSlot slot = effect;
    for (ParticleRecord& particle : particles) {
      particle.kind = &EffectGetKind(slot.kind);
      if (!particle.alpha) particle.alpha = 255;
      slot.particles.push_back(&particle);
    }
    RenderQueueReset();
    // Reserved just to learn where the stream stands. The quads drawn next are found from these
    // pointers by the distance of their first vertex from this one, so both must lie in the same
    // stretch of memory.
    const StreamRecord start = *GeomStreamReserve(4);
    draw(slot, style);
    std::vector<Quad> quads;
    for (const QueuedDraw* const queued : QueuedDraws(kSceneMain, kDefaultDrawLayer)) {
      const auto& batch = std::get<GeomStreamBatch>(queued->item);
      for (int32_t vertex = batch.firstVertex - start.first; vertex < batch.firstVertex - start.first + batch.count;
           vertex += 4) {
        std::copy_n(start.positions + vertex, 4, quads.emplace_back().corners);
        std::copy_n(start.textureCoordinates[1] + vertex, 4, quads.back().shifts);
      }
    }
    return quads;
  }
};

TEST_F(EffectShapesTest, SmokeClosesItsGaps) {
  const SmokeParams style{.spacing = 0.5f};
  const ParticleRecord first{.size = 2, .position = {-5, 0, -50}}, second{.size = 2, .position = {5.5f, 0, -50}};
  const std::vector<Quad> quads = Draw(EffectDrawQuads, style, {first, second});
  // With spacing 0.5 and size 2, quads may lie 1 apart. The gap of 10.5 therefore takes 11 steps
  // of about 0.95, which makes 12 quads, listed from the second particle back to the first.
  ASSERT_EQ(quads.size(), 12u);
  for (size_t i = 0; i < quads.size(); ++i) EXPECT_NEAR(quads[i].Center().x, 5.5f - 10.5f / 11 * float(i), 1e-3f);
  EXPECT_EQ(Draw(EffectDrawQuads, style, {first}).size(), 1u);

  // A spacing of zero asks for endlessly many quads, so the kind's limit has to end it.
  const SmokeParams without{.spacing = 0};
  EXPECT_LE(Draw(EffectDrawQuads, without, {first, second}).size(), size_t(EffectGetKind(kLamp).limit));

  const ParticleRecord behind{.size = 2, .position = {-5, 0, -60}};
  EXPECT_EQ(Draw(EffectDrawQuads, style, {first, behind}).size(), 2u) << "it is hardly seen from its end";
}

TEST_F(EffectShapesTest, RibbonsJoinTheParticles) {
  const std::vector<Quad> quads = Draw(EffectDrawStrip, StripParams{},
                                       {{.size = 1, .position = {-10, 0, -50}},
                                        {.size = 2, .position = {0, 5, -50}},
                                        {.size = 1, .position = {10, 0, -50}}});
  ASSERT_EQ(quads.size(), 2u);
  // Neighbours share an edge exactly, or cracks would show in the ribbon. Size is half the width:
  // 2 at the middle particle gives an edge of 4.
  EXPECT_EQ(quads[0].corners[3], quads[1].corners[0]);
  EXPECT_EQ(quads[0].corners[2], quads[1].corners[1]);
  EXPECT_NEAR(Length(quads[0].corners[2] - quads[0].corners[3]), 4, 1e-3f);
  EXPECT_NEAR(Length(quads[1].corners[2] - quads[1].corners[3]), 2, 1e-3f);
}

TEST_F(EffectShapesTest, SparksAreLinesAlongTheirWayInTheMainView) {
  // Another camera, looking along +z, is made current while the spark is drawn. The spark must
  // come out as the main camera sees it, and the other view must be current again afterwards.
  const int other = ViewAcquire(-1);
  ViewPush(other);
  ViewSetLookAt({0, 0, 0}, {0, 0, 1}, 0);
  ViewUpdateCurrent();
  const std::vector<Quad> quads =
      Draw(EffectDrawMainViewQuads, SparkParams{.segmentLength = 3},
           {{.size = 0.1f, .scale = {2, 1}, .position = {1, 0, -50}, .velocity = {0, 9, 0}}});
  EXPECT_LT(ViewGetViewMatrix()[2][2], 0) << "that view is still the current one";
  ViewPop();
  ViewRelease(other);
  ASSERT_EQ(quads.size(), 1u);
  // The line is 3 * 2 = 6 long, segment length times first scale, and starts at the particle, so
  // its middle lies 3 further along the velocity.
  EXPECT_NEAR(Length(quads[0].Height()), 6, 1e-3f);
  EXPECT_NEAR(quads[0].Center().y, 3, 1e-3f);
}

TEST_F(EffectShapesTest, FlamesHaveFourShapes) {
  const ParticleRecord flame{.size = 2, .height = 8, .position = {0, -4, -50}, .velocity = {0, 1, 0}};
  // Along the velocity, the particle is the foot of the flame: from y = -4 the middle is half of 8
  // higher, at 0. The other shapes have the particle in their middle.
  const struct {
    ShapeParams::Shape shape;
    Vec3 center, height;
  } cases[] = {{ShapeParams::kFacing, {0, -4, -50}, {0, 8, 0}},
               {ShapeParams::kAlongVelocity, {0, 0, -50}, {0, 8, 0}},
               {ShapeParams::kUpright, {0, -4, -50}, {0, 0, 8}},
               {ShapeParams::kAcrossVelocity, {0, -4, -50}, {0, 0, 8}}};
  for (const auto& [shape, center, height] : cases) {
    const std::vector<Quad> quads = Draw(EffectDrawModeQuads, ShapeParams{.shape = shape}, {flame});
    ASSERT_EQ(quads.size(), 1u) << int(shape);
    EXPECT_LT(Length(quads[0].Center() - center), 0.1f) << int(shape);
    const Vec3 drawn = quads[0].Height();
    // Either end may be the upper one. The tolerance leaves room for a tilt towards the camera,
    // such as 8 * 4 / 50 = 0.64.
    EXPECT_LT(std::min(Length(drawn - height), Length(drawn + height)), 0.7f) << int(shape);
  }
}

TEST_F(EffectShapesTest, HotAirStandsStillInAPause) {
  constexpr float kReach = 0.25f;
  const auto shifts = [this] {
    const std::vector<Quad> quads =
        Draw(EffectDrawSprites, SpriteParams{.cornerReach = kReach}, {{.size = 1, .position = {0, 0, -50}}});
    return std::vector<Vec2>(quads[0].shifts, quads[0].shifts + 4);
  };
  const std::vector<Vec2> before = shifts();
  for (const Vec2& shift : before) EXPECT_LE(std::max(std::abs(shift.x), std::abs(shift.y)), kReach);
  // Moves the waves on by a frame. In a pause the same call must leave them where they are.
  EffectFrameUpdate();
  EXPECT_NE(shifts(), before);
  PauseTaskCreate();
  PauseStateAllow();
  PauseRequest(PauseCommand::Pause);
  TaskRunFrame();
  ASSERT_TRUE(PauseIsActive());
  const std::vector<Vec2> paused = shifts();
  EffectFrameUpdate();
  EXPECT_EQ(shifts(), paused);
  PauseStateClear();
}

TEST_F(EffectDrawTest, ShowNothingWhenHidden) {
  DisplayObject* const effect =
      EffectCreate(kFire, kNoObjectList, {.position = Vec3{0, 0, -20}, .flags = kEffectHidden});
  EXPECT_TRUE(Queued().empty());
  // Parameters without the hidden flag bring the same effect back, with no need to create it anew.
  EffectApplyParams(effect, {});
  EXPECT_FALSE(Queued().empty());
  EffectStop(effect, true);

  const struct {
    const char* name;
    HiddenEffects hidden;
    std::array<bool, 3> shown;  ///< of a missile's trail, a fire and a light
  } options[] = {{"nothing", {}, {true, true, true}},
                 {"trails", {.trails = true}, {false, true, true}},
                 {"debris", {.debris = true}, {true, true, true}},
                 {"all", {.all = true}, {false, false, true}}};
  for (const auto& [name, hidden, shown] : options) {
    hiddenEffects = hidden;
    std::array<bool, 3> isShown{};
    for (int i = 0; i < 3; ++i) {
      const EffectKind kind = std::array{kSmoke, kFire, kLamp}[i];
      // One effect at a time, stopped before the next, so that an empty queue tells about this
      // kind alone.
      DisplayObject* const one = EffectCreate(kind, kNoObjectList, {.position = Vec3{0, 0, -20}});
      isShown[i] = !Queued().empty();
      EffectStop(one, true);
    }
    EXPECT_EQ(isShown, shown) << name;
  }
  // A global, so leaving the last option set would hide effects from the tests that run after this
  // one.
  hiddenEffects = {};
}

}  // namespace
}  // namespace title
