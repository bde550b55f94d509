/*
 * Creates scene objects, runs frames and reads the outcome from the models that the objects show.
 * The models have to be loaded and both managers started before an object is created, which Show
 * does for the tests that need no clip times. Parameters reach a model when the next frame runs,
 * so a test sets them, runs a frame and then looks. Models are listed in the order of their
 * creation, and the tests rely on this to tell which object a model belongs to.
 */
#include "title/engine/animation/model_objects.h"

#include "title/engine/animation/model_test_util.h"
#include "title/engine/effects/scene_objects.h"
#include "title/engine/math/math.h"
#include "title/engine/render/render_test_util.h"
#include "title/engine/world/stage_points.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

using testing::IsEmpty;
using testing::SizeIs;

// Not turned or scaled, and placed at (1, 2, 3), as the translation is in the last column.
// Something mounted at kPoint thus lies at (1, 2, 7).
const Matrix kAircraft{{{1, 0, 0, 1}, {0, 1, 0, 2}, {0, 0, 1, 3}, {0, 0, 0, 1}}};
const Vec3 kPoint{0, 0, 4}, kOne{1, 1, 1};

// Sets up the tasks and a camera at (5, 6, 7), where the streaks around the camera are expected to
// be.
class ModelObjectsTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    TaskSystemInit(nullptr, nullptr);
    ViewTaskCreate();
    ViewSetLookAt({5, 6, 7}, {5, 6, 0}, 0);
  }
  /// The stage has so many of the models that belong to such objects.
  void Show(size_t count) {
    // Three nodes for each model, because the far engine dims its part 3.
    models_.emplace(std::vector<sample::AnimatedModel>(count, {.main = {{{}, {}, {}}}}));
    // All stages get the same list, so it doesn't matter which one is current.
    std::ranges::fill(stageModelBanks, &kBanks[0]);
    ModelManagerCreateTask(0);
    ObjectManagerCreateTask(0);
  }
  void TearDown() override { models_.reset(); }

  // A member, since stageModelBanks points into it for as long as the test runs.
  const Vector<u32> kBanks{2, 0};
  std::optional<ShownModels> models_;
};

TEST_F(ModelObjectsTest, PlaceTheirModels) {
  Show(0x14);
  // For each object, how many models it shows and where the first of them lies. The rows are
  // evaluated from top to bottom, so the models are listed in the same order.
  const struct {
    DisplayObject* object;
    size_t models;
    Vec3 place;
  } cases[] = {
      {ObjectCreateTypedAFixed({.position = {7, 8, 9}, .scale = kOne}), 1, {7, 8, 9}},
      {ObjectCreateKind5(kAircraft, kPoint, kOne, 1), 4, {1, 2, 7}},
      {ObjectCreateKind6(kAircraft), 1, {1, 2, 3}},
      {ObjectCreateKind8(kAircraft, kPoint, kOne), 1, {1, 2, 7}},
      {ObjectCreateTypedB(kAircraft, 0, 1), 1, {1, 9, 1}},
      {ObjectCreateTypedB(kAircraft, 1, 1), 1, {1, 0, -2}},
      {ObjectCreateKind12(1), 1, {5, 6, 7}},
      {ObjectCreateKind15({7, 8, 9}), 1, {7, 8, 9}},
  };
  TaskRunFrame();
  TaskRunFrame();
  auto model = ModelInstances().begin();
  for (const auto& [object, models, place] : cases) {
    ASSERT_TRUE(object) << &object - &cases[0].object;
    EXPECT_EQ(ModelGetPartMatrix(model->key, 0)->Translation(), place) << "of an object of type " << object->type;
    // Skips the other models of the same object: the flame of kind 5 has four, so the next row
    // begins four further on.
    std::advance(model, models);
    ObjectMarkFree(object);
  }
  // The rows account for all 11 models, so no object has made more than its row says.
  EXPECT_EQ(model, ModelInstances().end());
  TaskRunFrame();
  EXPECT_THAT(ModelInstances(), IsEmpty());
}

TEST_F(ModelObjectsTest, GlowsDimOneOfTheirParts) {
  Show(0x14);
  DisplayObject* const glow = ObjectCreateTypedAFixed({.scale = kOne, .level = 0.25f});
  for (const float level : {0.25f, 0.75f}) {
    ObjectSetParams(glow, PlacedModelParams{.scale = kOne, .level = level});
    TaskRunFrame();
    std::vector<float> levels;
    for (const ModelRecord& part : ModelInstances().front().records) levels.push_back(part.level);
    // Part 3 is the third record. The first two keep the level 1 whatever is set.
    EXPECT_THAT(levels, testing::ElementsAre(1, 1, level));
  }
}

TEST_F(ModelObjectsTest, FlamesFollowTheThrottle) {
  Show(0x14);
  DisplayObject* const flame = ObjectCreateKind5(kAircraft, kPoint, kOne, 0);
  enum { kCore, kGlow, kPlume, kTrail };
  const struct {
    float speed, thrust, size;
    struct {
      float width, length, level;
    } parts[4];
  } cases[] = {
      {0.5f, 1, 1, {{0.975f, 1.2f, 1}, {1, 1, 1}, {0.7f, 0.7f, 1}, {1, 1.2f, 1}}},
      {-0.5f, -0.5f, 2, {{1.2f, 0.5f, 1}, {1, 1, 0.4f}, {0.7f, 1.4f, 0}, {1, 0.5f, 0.4f}}},
  };
  // The four results of a row belong to the flame's four models in their order. With a thrust of
  // -0.5 the second and fourth dim to 0.4 and the third to 0.
  for (const auto& [speed, thrust, size, parts] : cases) {
    // Scale and level are checked while the flame is hidden, too: hiding it doesn't stop its
    // update.
    for (const bool visible : {false, true}) {
      ObjectSetParams(flame, EngineFlameParams{kAircraft, speed, thrust, size, visible});
      TaskRunFrame();
      auto model = ModelInstances().begin();
      for (const auto& [width, length, level] : parts) {
        const Vec3 scale = MatrixGetScale(*ModelGetPartMatrix(model->key, 0));
        EXPECT_FLOAT_EQ(scale.x, width);
        EXPECT_FLOAT_EQ(scale.z, length);
        EXPECT_FLOAT_EQ(model->level, level);
        EXPECT_EQ(model->root.isHidden, !visible);
        ++model;
      }
    }
  }
}

TEST_F(ModelObjectsTest, FlashesEndByThemselves) {
  Show(0x14);
  // The result isn't kept, as the flash is there for one frame and has gone by the second without
  // a release.
  ObjectCreateTypedC(kAircraft, kPoint, 1);
  TaskRunFrame();
  EXPECT_THAT(ModelInstances(), SizeIs(1));
  TaskRunFrame();
  EXPECT_THAT(ModelInstances(), IsEmpty());
}

TEST_F(ModelObjectsTest, PlayAsTheirFlagsSay) {
  // The animation lasts half a second, or 30 frames at full speed.
  models_.emplace(std::vector<sample::AnimatedModel>{{.main = {{{}}, 0, 0.5f}}});
  std::ranges::fill(stageModelBanks, &kBanks[0]);
  ModelManagerCreateTask(0);
  ObjectManagerCreateTask(0);
  const uint32_t id = ShownModels::Id(0, 2);
  Ptr<DisplayObject> object = ObjectCreateModelEx(id, kAircraft, kModelObjectHolds | kModelObjectHidden, 3);
  ASSERT_TRUE(object);
  DisplayObject* const other = ObjectCreateModelAlt(id, {7, 8, 9}, kModelObjectEnds);
  const auto run = [](int frames) {
    while (frames-- > 0) TaskRunFrame();
  };
  // Ten frames are about 0.17 seconds: past the 0.1 checked below, but short of the end at 0.5, so
  // the second object is still there.
  run(10);
  const ModelInstance &held = ModelInstances().front(), &ending = ModelInstances().back();
  EXPECT_EQ(ModelGetTime(held.key), 0);
  EXPECT_TRUE(held.root.isHidden);
  EXPECT_GT(ModelGetTime(ending.key), 0.1f);
  EXPECT_EQ(ModelGetPartMatrix(ending.key, 0)->Translation(), (Vec3{7, 8, 9}));
  EXPECT_FALSE(ObjectTestFlag29(other));

  TimeScaleSet(0.5f);
  run(1);
  // The new flags replace the old ones as a whole. Without kModelObjectHolds and
  // kModelObjectHidden the model starts and appears, while its matrix and speed stay.
  ObjectSetParams(object, ModelObjectParams{.flags = kModelObjectFixedSpeed, .level = 0.25f});
  run(12);
  // At half speed it would have reached only 0.1 seconds. The tolerance is a little more than one
  // frame.
  EXPECT_NEAR(ModelGetTime(held.key), 12 / 60.f, 0.02f) << "though the game's time is slow";
  EXPECT_EQ(held.level, 0.25f);
  EXPECT_FALSE(held.root.isHidden);
  // The other one ran 10 frames at full and 73 at half speed, about 0.78 seconds, and has been
  // taken away. `ending` must not be read from here on. The first has finished as well, but
  // without kModelObjectEnds its model stays until the release.
  run(60);
  EXPECT_THAT(ModelInstances(), SizeIs(1)) << "the other one has ended";
  EXPECT_TRUE(ObjectTestFlag29(object));
  ObjectRelease(object);
  run(1);
  EXPECT_THAT(ModelInstances(), IsEmpty());
}

TEST_F(ModelObjectsTest, DriftWithTheScenery) {
  Show(1);
  BrmvCreateTask(0);
  constexpr int kPoint = 4;
  // Point 4 moves in all groups, but only groups 0 and 2 get a z scale here, 1 and 3.
  for (auto& group : stagePointDefs) group[0][kPoint] = {.rule = uint32_t(StagePointRule::Moves), .offsetY = 1};
  stagePointDefs[0][0][kPoint].scaleZ = 1;
  stagePointDefs[2][0][kPoint].scaleZ = 3;
  GameStateSetAnchor({0, 0, -2});
  const uint32_t id = ShownModels::Id(0, 2);
  ObjectCreateModel(id, kAircraft);
  ObjectCreateModel(id, kAircraft, kModelObjectDrifts);
  ObjectCreateModelValue(id, kAircraft, kModelObjectDrifts, 2, kDefaultDrawLayer);
  ObjectCreateModelAlt(id, {1, 2, 3}, kModelObjectDrifts);
  for (int frame = 1; frame <= 3; ++frame) {
    TaskRunFrame();
    std::vector<float> distances;
    for (const ModelInstance& model : ModelInstances()) distances.push_back(model.root.matrix.Translation().z - 3);
    // The anchor's z of -2 moves the scenery by 2 in a frame, times the scale of the point: 2 with
    // the stage's own group, 6 with group 2. The first model lacks kModelObjectDrifts and stays at
    // its z of 3, which is subtracted above.
    EXPECT_THAT(distances, testing::ElementsAre(0, 2 * frame, 6 * frame, 2 * frame));
  }
}

TEST_F(ModelObjectsTest, ShockWavesFinish) {
  // A clip of 0.1 seconds takes 6 frames, so the wave is still playing after 1 frame and done
  // after 11.
  models_.emplace(std::vector<sample::AnimatedModel>(0xC, {.main = {{{}}, 0, 0.1f}}));
  std::ranges::fill(stageModelBanks, &kBanks[0]);
  ModelManagerCreateTask(0);
  ObjectManagerCreateTask(0);
  const DisplayObject* const wave = ObjectCreateKind6(kAircraft);
  TaskRunFrame();
  EXPECT_FALSE(ObjectTestFlag29(wave));
  for (int frame = 0; frame < 10; ++frame) TaskRunFrame();
  EXPECT_TRUE(ObjectTestFlag29(wave));
  EXPECT_THAT(ModelInstances(), SizeIs(1)) << "its owner releases it";
}

TEST_F(ModelObjectsTest, AreNotMadeWithoutTheirModels) {
  Show(3);
  EXPECT_FALSE(ObjectCreateKind5(kAircraft, kPoint, kOne, 1)) << "one of four is missing";
  EXPECT_FALSE(ObjectCreateKind6(kAircraft));
  TaskRunFrame();
  EXPECT_THAT(ModelInstances(), IsEmpty());
  // An object kept by one of the failed creators would take up a place, and there must still be
  // room for 1024.
  for (int i = 0; i < 1024; ++i) ASSERT_TRUE(ObjectAlloc());
}

}  // namespace
}  // namespace title
