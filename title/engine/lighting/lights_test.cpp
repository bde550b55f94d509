/*
 * Checks the lights through their public functions, with the light task running in a small task
 * system. The fixture sets up an environment with one light and runs a frame, so each test starts
 * with that light taken over. Tests then change targets or the environment, run frames one by one
 * and compare the parameters with values worked out by hand. The last test applies a selection and
 * evaluates shader expressions on the constants that arrive.
 */
#include "title/engine/lighting/lights.h"

#include <set>

#include "title/engine/core/task_manager.h"
#include "title/engine/lighting/constants_test_util.h"
#include "title/engine/lighting/environment_test_util.h"
#include "title/engine/lighting/light_keyframes.h"
#include "title/engine/lighting/shadows.h"
#include "title/engine/world/player_flight.h"
#include "title/engine/world/stage_place.h"

namespace title {
namespace {

constexpr int kOwner = 5, kOtherOwner = 6;

/// The environment has light 3.
class LightsTest : public ConstantsTest {
 protected:
  void SetUp() override {
    ConstantsTest::SetUp();
    environment_.lights[0] = {3, Directional({1, 0.5f, 0.25f, 1})};
    // Ends the environment's list after its first entry.
    environment_.lights[1].light = kNoLight;
    Task55Reset();
    TaskSystemInit(nullptr, nullptr);
    LightTaskCreate();
    // Lets the light task take light 3 from the environment before the test itself begins.
    TaskRunFrame();
  }

  static LightParams Directional(const Vec4& color) {
    // The direction has length 5, so a normalized one is {0, 0.6, 0.8}, as ShineOnSurfaces
    // expects.
    return {.type = kDirectionalLight, .direction = {0, 3, 4}, .diffuse = color};
  }

  Environment& environment_ = OnlyEnvironment();
};

TEST_F(LightsTest, BelongToOwners) {
  std::set<int> lights;
  // Takes lights until there are none; the set would show a number given out twice by being too
  // small.
  for (int light = LightAlloc(kOwner); light != kNoLight; light = LightAlloc(kOwner)) lights.insert(light);
  EXPECT_EQ(lights.size(), 207u);

  // The lowest number, 48. With the others taken, it is the one free light once its owner returns
  // it, so the next LightAlloc has to give it out again.
  const int light = *lights.begin();
  LightSetActive(light, true);
  LightFree(kOtherOwner, light);
  EXPECT_TRUE(LightIsOn(light));
  LightFree(kOwner, light);
  EXPECT_FALSE(LightIsOn(light));
  EXPECT_EQ(LightAlloc(kOtherOwner), light);
  // The light that now belongs to kOtherOwner stays taken, while the other 206 come back.
  LightFreeAllTagged(kOwner);
  EXPECT_NE(LightAlloc(kOwner), kNoLight);
}

/// Objects without a light keep a number that none has.
TEST_F(LightsTest, OtherNumbersAreNoLights) {
  // The unary plus turns the uint8_t into an int, since the list needs elements of one type.
  for (const int none : {-1, +kNoLight, 300}) {
    LightSetActive(none, true);
    LightFade(none, true, 0);
    LightSetTarget(none, Directional({1, 1, 1, 1}), 0);
    EXPECT_FALSE(LightIsOn(none)) << none;
    EXPECT_EQ(&LightGetParams(none), &LightGetParams(kNoLight)) << none;
  }
}

TEST_F(LightsTest, SelectionsAreSaved) {
  LightSelect(1);
  EXPECT_TRUE(LightSelectAdd(2));
  EXPECT_TRUE(LightSelectAdd(3));
  EXPECT_FALSE(LightSelectAdd(4));
  EXPECT_EQ(LightSelectGet(), (LightSelection{1, {2, 3}}));

  // Seventeen pushes save the first selection and then 100 to 115. The last push overwrites 114 in
  // the sixteenth slot with 115, which is why two pops in a row give 115.
  for (int light = 100; light < 117; ++light) LightSelectPushSet(light);
  LightSelectPop();
  EXPECT_EQ(LightSelectGet().first, 115);
  LightSelectPop();
  EXPECT_EQ(LightSelectGet().first, 115) << "there is room for sixteen";
  for (int i = 0; i < 15; ++i) LightSelectPop();
  EXPECT_EQ(LightSelectGet(), (LightSelection{1, {2, 3}}));
}

TEST_F(LightsTest, ChangeStepByStep) {
  const int light = LightAlloc(kOwner);
  LightSetActive(light, true);
  LightSetTarget(light, Directional({1, 1, 1, 1}), 0);
  // Red falls from 1 to 0, green from 1 to 0.5 and blue rises from 1 to 2, so after one of the 4
  // frames they are 0.75, 0.875 and 1.25.
  LightSetTarget(light, Directional({0, 0.5f, 2, 1}), 4);
  for (int frame = 1; frame <= 4; ++frame) {
    TaskRunFrame();
    const float part = frame / 4.f;
    EXPECT_THAT(LightGetParams(light).diffuse, IsColor(1 - part, 1 - part / 2, 1 + part, 1)) << frame;
  }
  // Half of {0, 0.5, 2} is left after one frame. The light still counts as on then, and goes off
  // with the second.
  LightFade(light, false, 2);
  TaskRunFrame();
  EXPECT_THAT(LightGetParams(light).diffuse, IsColor(0, 0.25f, 1, 1));
  EXPECT_TRUE(LightIsOn(light));
  TaskRunFrame();
  EXPECT_FALSE(LightIsOn(light));

  LightSetTarget(light, Directional({1, 0.5f, 2, 1}), 0);
  // The fade starts from black and leads to the parameters set just before, so one of two frames
  // gives half of them.
  LightFade(light, true, 2);
  TaskRunFrame();
  EXPECT_THAT(LightGetParams(light).diffuse, IsColor(0.5f, 0.25f, 1, 1));
  LightFade(light, false, 2);
  TaskRunFrame();
  LightSetTarget(light, Directional({1, 1, 1, 1}), 2);
  // One frame more than the change takes, so a fade that had not been called off would have
  // switched the light off by now.
  for (int frame = 0; frame < 3; ++frame) TaskRunFrame();
  EXPECT_TRUE(LightIsOn(light)) << "it was wanted again before it had gone out";
}

TEST_F(LightsTest, MoveAsTheyChange) {
  const int sun = LightAlloc(kOwner), lamp = LightAlloc(kOwner);
  for (const int light : {sun, lamp}) LightSetActive(light, true);
  LightSetTarget(sun, {.type = kDirectionalLight, .direction = {1, 0, 0}}, 0);
  LightSetTarget(sun, {.type = kDirectionalLight, .direction = {0, 1, 0}}, 2);
  LightSetTarget(lamp, {.type = kPointLight, .position = {2, 0, 0}, .attenuationEnd = 10}, 0);
  LightSetTarget(lamp, {.type = kPointLight, .position = {4, 0, 0}, .attenuationEnd = 30}, 2);
  TaskRunFrame();
  // Directions are blended by component and not normalized, so halfway the length is below 1.
  EXPECT_EQ(LightGetParams(sun).direction, (Vec3{0.5f, 0.5f, 0}));
  EXPECT_EQ(LightGetParams(lamp).position, (Vec3{3, 0, 0}));
  EXPECT_EQ(LightGetParams(lamp).attenuationEnd, 20);
}

TEST_F(LightsTest, FollowTheEnvironment) {
  EXPECT_TRUE(LightIsOn(3));
  EXPECT_THAT(LightGetParams(3).diffuse, IsColor(1, 0.5f, 0.25f, 1));
  environment_.shadowLight = 7;
  environment_.lights[0].light = kNoLight;
  Task55Reset();
  TaskRunFrame();
  TaskRunFrame();
  EXPECT_EQ(shadowRequests.maps[1].light, 7) << "throws the shadows";
  // Two frames each leave 29/30 of the color, about 0.934 together. Alpha stays at 1 because the
  // darkened target has 1 there too.
  const float left = 29 / 30.f * 29 / 30;
  EXPECT_TRUE(LightIsOn(3));
  EXPECT_THAT(LightGetParams(3).diffuse, IsColor(left, left / 2, left / 4, 1));
}

TEST_F(LightsTest, TheShadowOfThePlayerFollowsTheWayThatLiesBehindHim) {
  static const Static<LightKey[3]> keys;
  static const Static<LightTrack[2]> tracks;
  keys[0] = {31, 10};
  keys[1] = {32, 20};
  keys[2].light = kNoLight;
  tracks[0] = {7, &keys[0]};
  tracks[1].source = kNoLight;
  stageTracks[0] = {GameStateGetStage(), &tracks[0]};
  LightGetParams(31).direction = {1, 0, 0};
  LightGetParams(32).direction = {0, 1, 0};
  // Fifteen along the way lies midway between the keys at 10 and 20, hence equal parts of both
  // directions.
  static const PlayerFlight flight{.travelled = {0, 0, -15}};
  PlayersSetFlights(flight, flight, 0);
  TaskCreateById(TaskId::Players, 0, TaskClass::Game);
  environment_.shadowLight = 7;
  Task55Reset();
  TaskRunFrame();
  EXPECT_EQ(LightGetParams(shadowRequests.maps[0].light).direction, (Vec3{0.5f, 0.5f, 0}));
  EXPECT_EQ(shadowRequests.maps[1].light, 7);
}

/// As a program of the game lights a surface.
TEST_F(LightsTest, ShineOnSurfaces) {
  LightParams sky = Directional({1, 0.75f, 0.5f, 1});
  sky.sky = {0.2f, 0.4f, 0.8f, 1};
  sky.ambient = {0.3f, 0.2f, 0.1f, 1};
  LightSetTarget(1, sky, 0);
  LightParams lamp{.type = kPointLight,
                   .position = {10, 0, 0},
                   .diffuse = {0.5f, 0.25f, 0, 1},
                   .attenuationStart = 2,
                   .attenuationEnd = 6};
  LightSetTarget(2, lamp, 0);
  LightSetActive(2, true);
  // The first place for a point light stays empty, to show that the places are independent.
  // Nothing in this test switches light 1 on, yet its colors are expected.
  LightApplySelection({1, {kNoLight, 2}});

  EXPECT_THAT(Run("c[1]"), IsColor(0, 0.6f, 0.8f, 0));
  EXPECT_THAT(FragmentConstant(2), IsColor(0, 0.6f, 0.8f, 0));
  EXPECT_THAT(FragmentConstant(30), IsColor(1, 0.75f, 0.5f, 1)) << "the sun's color";
  EXPECT_THAT(VertexConstant(113), IsColor(0.5f, 0.25f, 0, 1)) << "the lamp's";
  // The two sums can only hold if c[5] is the mean of sky and ambient and c[4] half their
  // difference: for red 0.25 and -0.05, which give 0.2 upwards and 0.3 downwards.
  EXPECT_THAT(Run("c[5] + c[4] * 1"), IsColor(0.2f, 0.4f, 0.8f, 0)) << "looks up";
  EXPECT_THAT(Run("c[5] + c[4] * -1"), IsColor(0.3f, 0.2f, 0.1f, 0)) << "looks down";

  const auto lampAt = [this](int x) {
    // The lamp stands at x = 10 and fades between distances 2 and 6: at x = 7 the distance is 3,
    // so (6 - 3) / (6 - 2) = 0.75 is left.
    return +Run("c[9].x * (c[9].z + c[9].y * distance(c[7].xyz, float3(" + std::to_string(x) + ", 0, 0)))").x;
  };
  EXPECT_FLOAT_EQ(lampAt(8), 1);
  EXPECT_FLOAT_EQ(lampAt(7), 0.75f);
  EXPECT_FLOAT_EQ(lampAt(4), 0);
  EXPECT_THAT(Run("c[8]"), IsColor(0, 0, 0, 0)) << "there is no first lamp";
  LightSetActive(2, false);
  LightApplySelection({1, {kNoLight, 2}});
  EXPECT_EQ(lampAt(8), 0);
}

}  // namespace
}  // namespace title
