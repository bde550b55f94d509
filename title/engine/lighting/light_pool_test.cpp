/*
 * Checks which lights each place shows and how keys change a light over a stage. The fixture fills
 * the tables and starts the pool's task; tests then ask with LtetWalk and let Shine run the frame
 * that makes the requests visible. Positions differ in x only, so that x identifies a light.
 */
#include "title/engine/lighting/light_pool.h"

#include <gmock/gmock.h>

#include <vector>

#include "title/engine/core/task_manager.h"
#include "title/engine/lighting/light_keyframes.h"
#include "title/engine/world/stage_place.h"

namespace title {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

enum Kind { kExplosion, kShot };

/// The player's place is at the origin; another one lies a kilometre away.
class LightPool : public testing::Test {
 protected:
  LightPool() {
    poolLightKinds[kExplosion] = {.count = 2, .priority = 1};
    poolLightKinds[kShot] = {.count = 1, .priority = 2};
    for (LightParams& light : poolLights) light = {.type = kPointLight, .diffuse = {1, 1, 1}, .attenuationEnd = 100};
    lightPlaces[0] = {.extraRange = 50, .kindCount = 2, .kinds = {kShot, kExplosion}};
    lightPlaces[1] = {.kindCount = 1, .kinds = {kExplosion}};
    TaskSystemInit(nullptr, nullptr);
    LtetCreate();
    TaskRunFrame();
    // Set after the task has run, because LtetInit resets the places.
    LtetSetGroupPos(1, {1000, 0, 0});
  }
  ~LightPool() {
    TaskDestroyAll();
    lightPlaces[0] = lightPlaces[1] = {};
  }

  /// Where the lights of a place are after the next frame.
  static std::vector<float> Shine(int place) {
    TaskRunFrame();
    std::vector<float> lights;
    for (int n = 0; LtetGetEntryWord(place, n) != kNoLight; ++n) {
      lights.push_back(LightGetParams(LtetGetEntryWord(place, n)).position.x);
    }
    return lights;
  }
};

TEST_F(LightPool, ShowsTheMostImportantLightsFirst) {
  LtetWalk(kShot, {1, 0, 0});
  LtetWalk(kExplosion, {80, 0, 0});
  LtetWalk(kExplosion, {20, 0, 0});
  // Beyond the 100 + 50 that place 0 reaches, so it gets no light.
  LtetWalk(kExplosion, {151, 0, 0});
  // Explosions come first by priority, though the shot is nearest.
  EXPECT_THAT(Shine(0), ElementsAre(20, 80, 1));
  EXPECT_THAT(Shine(0), IsEmpty()) << "nobody has asked again";
  LtetWalk(kExplosion, {140, 0, 0});
  EXPECT_THAT(Shine(0), ElementsAre(140)) << "the player may come nearer";
}

TEST_F(LightPool, LetsOneLightOfAKindFade) {
  // The pool copies the frames when it takes its lights, so it has to be started anew.
  poolLightKinds[kExplosion].fadeFrames = 10;
  TaskDestroyAll();
  TaskSystemInit(nullptr, nullptr);
  LtetCreate();
  TaskRunFrame();
  // The first request gets the first light, the one that fades.
  for (const float x : {80.f, 20.f}) LtetWalk(kExplosion, {x, 0, 0});
  EXPECT_THAT(Shine(0), ElementsAre(20, 80));
  EXPECT_THAT(Shine(0), ElementsAre(80)) << "the other one went out at once";
}

TEST_F(LightPool, TakesTheFarthestLightWhenAllAreInUse) {
  for (const float x : {90.f, 60.f, 10.f, 70.f}) LtetWalk(kExplosion, {x, 0, 0});
  // The request at 10 has taken over the light at 90.
  EXPECT_THAT(Shine(0), ElementsAre(10, 60)) << "one at 70 has none that is farther from it than the player";
}

TEST_F(LightPool, ServesPlacesSeparately) {
  LtetWalk(kExplosion, {990, 0, 0});
  LtetWalk(kShot, {990, 0, 0});
  // This place has no lights for shots, and both requests are too far from place 0.
  EXPECT_THAT(Shine(1), ElementsAre(990));
  EXPECT_EQ(LtetGetEntryWord(0, 0), kNoLight);
}

TEST(LightKeyframes, ChangeALightInTheCourseOfAStage) {
  static const Static<LightKey[4]> keys;
  static const Static<LightTrack[2]> tracks;
  for (const int light : {30, 31, 32}) LightGetParams(light).diffuse.x = float(light);
  keys[0] = {31, 10};
  keys[1] = {32, 20};
  keys[2] = {32, 30};
  keys[3].light = kNoLight;
  tracks[0] = {30, &keys[0]};
  tracks[1].source = kNoLight;
  stageTracks[1] = {7, &tracks[0]};

  struct Case {
    int32_t stage;
    float time;
    int result;
    float brightness;
  };
  // Before the first key light 31 holds. At 10 the blend starts with a share of 0, so the result
  // is 40 itself though it equals 31. At 25 both keys name 32, which is copied.
  for (const Case& wanted : {Case{6, 15, 30, 30},
                             {7, 5, 31, 31},
                             {7, 10, 40, 31},
                             {7, 12.5f, 40, 31.25f},
                             {7, 25, 32, 32},
                             {7, 99, 32, 32}}) {
    GameStateSetStage(wanted.stage);
    EXPECT_EQ(LightBlendForStage(40, 30, wanted.time), wanted.result) << wanted.time;
    EXPECT_EQ(LightGetParams(40).diffuse.x, wanted.brightness) << wanted.time;
  }
  // There is no light to change, so the source is returned.
  EXPECT_EQ(LightBlendForStage(kNoLight, 30, 15), 30);
}

}  // namespace
}  // namespace title
