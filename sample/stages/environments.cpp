// Every stage has its time of day and its weather.
#include "sample/sample.h"
#include "sample/stages/stages.h"
#include "title/engine/lighting/environment_tables.h"
#include "title/engine/lighting/light_pool.h"
#include "title/engine/render/lighting.h"
#include "title/engine/world/stage_place.h"
#include "title/game/scenery/stage_sets.h"

namespace sample {
namespace {

using title::Environment, title::Vec3, title::Vec4;

// MakeEnvironment derives sunlight, fog and sky from one of these. The sun needn't have unit
// length, since it is normalized there. A row that stops at the visibility gets no flare and full
// air.
struct Weather {
  Vec3 sun;  ///< where it stands
  Vec4 sunlight, sky;
  Vec4 haze;
  float visibility;  ///< metres
  float flare = 0;   ///< how bright the sun shines into the lens
  float air = 1;     ///< how much there is to scatter the light
};
// The values index kWeathers, so both keep the same order. Those before kStorm are also the ones
// that take turns: a new weather put among them shifts the turns of the presets, one put at the
// end doesn't.
enum {
  kNoon,
  kDusk,
  kNight,
  kOvercast,
  kMorning,
  kStorm,
  kBlueHour,
  kHighSun,
  kMoonlight,
  kHaze,
  kClear,
  kDawn,
  kSunset
};
// The storm writes out its flare of 0 to reach the air behind it, 0.3. The row of kClear holds the
// same values as that of kNoon, so the fleet stage has noon whatever its turn would be.
const Weather kWeathers[] = {
    {{0.4f, 0.8f, 0.3f}, {1, 0.96f, 0.88f, 1}, {0.35f, 0.45f, 0.6f, 1}, {0.62f, 0.74f, 0.88f, 1}, 14000, 0.8f},
    {{0.3f, 0.36f, 0.8f}, {1, 0.62f, 0.35f, 1}, {0.3f, 0.28f, 0.42f, 1}, {0.86f, 0.55f, 0.4f, 1}, 9000, 0.7f},
    {{-0.3f, 0.7f, -0.6f}, {0.35f, 0.42f, 0.62f, 1}, {0.1f, 0.12f, 0.2f, 1}, {0.07f, 0.09f, 0.17f, 1}, 7000},
    {{0.1f, 0.9f, 0.2f}, {0.62f, 0.64f, 0.66f, 1}, {0.45f, 0.47f, 0.5f, 1}, {0.6f, 0.63f, 0.66f, 1}, 4000},
    {{-0.35f, 0.3f, -0.8f}, {1, 0.8f, 0.62f, 1}, {0.4f, 0.42f, 0.5f, 1}, {0.9f, 0.8f, 0.72f, 1}, 11000, 0.5f},
    {{0.2f, 0.7f, -0.5f}, {0.46f, 0.5f, 0.56f, 1}, {0.26f, 0.3f, 0.36f, 1}, {0.22f, 0.27f, 0.32f, 1}, 4200, 0, 0.3f},
    {{-0.5f, 0.22f, -0.8f}, {0.88f, 0.54f, 0.58f, 1}, {0.17f, 0.21f, 0.4f, 1}, {0.36f, 0.26f, 0.42f, 1}, 10000, 0.15f},
    {{-0.62f, 0.42f, 0.5f}, {0.8f, 0.6f, 0.4f, 1}, {0.2f, 0.28f, 0.46f, 1}, {0.58f, 0.66f, 0.82f, 1}, 14000, 0.5f},
    {{0.25f, 0.4f, -0.85f}, {0.5f, 0.62f, 0.92f, 1}, {0.16f, 0.21f, 0.38f, 1}, {0.1f, 0.15f, 0.3f, 1}, 9000, 0.3f},
    {{-0.4f, 0.35f, -0.7f}, {0.95f, 0.82f, 0.62f, 1}, {0.42f, 0.46f, 0.5f, 1}, {0.8f, 0.78f, 0.7f, 1}, 4200, 0.2f},
    {{0.4f, 0.8f, 0.3f}, {1, 0.96f, 0.88f, 1}, {0.35f, 0.45f, 0.6f, 1}, {0.62f, 0.74f, 0.88f, 1}, 14000, 0.8f},
    {{-0.5f, 0.3f, -0.75f}, {1, 0.74f, 0.6f, 1}, {0.34f, 0.4f, 0.62f, 1}, {0.74f, 0.7f, 0.86f, 1}, 2600, 0},
    {{0.3f, 0.2f, -0.9f}, {1, 0.52f, 0.26f, 1}, {0.32f, 0.24f, 0.36f, 1}, {0.66f, 0.42f, 0.44f, 1}, 12000, 0.6f},
};
/// The others take turns with the weathers before the storm.
constexpr std::pair<int, int> kWeatherOfStages[] = {{kStormStage, kStorm},
                                                    {kFinalStage, kDusk},
                                                    {kAscentStage, kHighSun},
                                                    {kFortressStage, kBlueHour},
                                                    {title::kCreditsStage, kHighSun},
                                                    {kMoonlightStage, kMoonlight},
                                                    {kHarborStage, kHaze},
                                                    {kFleetStage, kClear},
                                                    {kGorgeStage, kDawn},
                                                    {kSunsetStage, kSunset}};
constexpr uint32_t kPlayerLight = 1, kEnemyLight = 2, kSmokeLight = 4;
constexpr uint32_t kFirstAircraftLight = 19;  ///< those of the aircraft on the pre-stage screen
constexpr int kSelectScreen = 0;              ///< the weather of the screens where the player chooses

constexpr int kThirdOfPicture = 33000;
const title::FlashParams kFlash{.isOn = 1,
                                .upperCoverage = kThirdOfPicture,
                                .flashLevel = 1.25f,
                                .afterLevel = 0.9f,
                                .fadeStart = 0.1f,
                                .rampStart = 0.2f,
                                .rampEnd = 1.5f,
                                .fadeTime = 0.3f};
/// The eye gets used to each weather, but can still tell it.
const title::SceneTone kTone{
    .isAdaptive = 1,
    .targetLuminance = 0.5f,
    .measureWeight = 0.7f,
    .lowestLevel = 0.85f,
    .highestLevel = 1.15f,
    .luminanceScale = 1,
    .glare = {.isOn = 1, .innerAngle = 4, .outerAngle = 25, .glareLevel = 1.3f, .adaptedLevel = 1.05f, .time = 1.5f},
    .modelFlash = kFlash,
    .pointFlash = kFlash,
    .specialModeLevel = 1};

Environment MakeEnvironment(const Weather& weather) {
  const title::LightParams sun{.type = title::kDirectionalLight,
                               .direction = title::Vec3Normalize(weather.sun),
                               .diffuse = weather.sunlight,
                               .specular = weather.sunlight,
                               .sky = weather.sky,
                               .ambient = weather.sky * 0.5f};
  // Linear fog begins at a fifth of the visibility: with 14000 metres it starts at 2800. The air
  // scales both kinds of scattering, so the storm's 0.3 gives a mie of 0.012.
  Environment environment{.hasFog = true,
                          .fogMode = title::kGfxFogLinear,
                          .fogColor = weather.haze,
                          .fogStart = weather.visibility * 0.2f,
                          .fogEnd = weather.visibility,
                          .sky = {.distanceFactor = 1,
                                  .rayleigh = weather.air,
                                  .asymmetry = 0.72f,
                                  .mie = 0.04f * weather.air,
                                  .distance = 11000},
                          .tone = kTone,
                          .shadowLight = title::kShadowLight,
                          .projector = {.halfSize = 1600, .eye = sun.direction, .velocity = {0.1f, 0, 0.2f}},
                          .hasScenePass = true,
                          .glowLevel = 0.5f};
  environment.hasLightView = environment.viewsAlongSun = weather.flare > 0;
  environment.lightViewParams[0] = 1;
  environment.lightViewParams[1] = weather.flare;
  // The same sun goes in under each number, which lets one light differ from the others, as the
  // smoke's does below.
  environment.lights[0] = {0, sun};
  environment.lights[1] = {kPlayerLight, sun};
  environment.lights[2] = {title::kShadowLight, sun};
  environment.lights[3] = {kEnemyLight, sun};
  environment.lights[4] = {kSmokeLight, sun};
  // Smoke adds the sky to its diffuse light, so it can be brighter than the sun alone: red at noon
  // is 1 * 0.8 + 0.35 * 1.2 = 1.22.
  environment.lights[4].params.diffuse = weather.sunlight * 0.8f + weather.sky * 1.2f;
  for (uint32_t i = 0; i < 3; ++i) environment.lights[5 + i] = {kFirstAircraftLight + i, sun};
  // Slots 0 to 7 are filled, so the mark for no light goes into slot 8; whoever adds a light must
  // move it along.
  environment.lights[8].light = title::kNoLight;
  return environment;
}

/// Stages beyond the last preset have one that no other stage needs.
title::EnvironmentPreset& PresetOf(int stage) {
  // The remainder wraps round: with 20 presets, stage 23 would have preset 3. The result is the
  // preset itself, so a change for one stage shows in another that shares it.
  return title::environmentPresets[size_t(stage) % title::environmentPresets.size()];
}

// Goes from the general to the particular, and later steps replace what earlier ones have left:
// weathers by turns, then those of certain stages, then the light view between walls. Overrides
// and rules hold pointers to the presets, not copies.
void MakeEnvironments() {
  using namespace title;
  // kStorm serves as a count here: the 5 weathers before it take turns, so preset 7 gets 7 % 5 =
  // 2, kNight.
  const size_t weatherCount = kStorm;
  for (size_t i = 0; i < environmentPresets.size(); ++i) {
    environmentPresets[i] = {.id = int32_t(i), .environment = MakeEnvironment(kWeathers[i % weatherCount])};
  }
  for (const auto& [stage, weather] : kWeatherOfStages) {
    PresetOf(stage).environment = MakeEnvironment(kWeathers[weather]);
  }
  // Between walls that would hide the sun nothing shines into the lens.
  for (const int stage : {+kCanyonStage, +kGorgeStage}) {
    // This has to follow the weathers, which would set both again. The gorge's dawn has a flare of
    // 0 and so no light view to lose; the canyon keeps the weather of its turn, which may have
    // one.
    Environment& canyon = PresetOf(stage).environment;
    canyon.hasLightView = canyon.viewsAlongSun = false;
  }
  for (size_t i = 0; i < environmentOverrides.size(); ++i) {
    environmentOverrides[i] = &environmentPresets[i < environmentPresets.size() ? i : kSelectScreen];
  }
  // The deck shares the light of the final stage. That preset is taken by its plain index, without
  // the remainder of PresetOf, so kFinalStage must be lower than the number of presets.
  std::vector<StageEnvironment> stages{{kDeckSet, &environmentPresets[kFinalStage]}};
  for (int stage = 0; stage < kStageCount; ++stage) stages.push_back({stage, &PresetOf(stage)});
  stages.push_back({kAnyStage, &environmentPresets[0]});
  environmentRules[0] = {kAnyMode, kEnvironmentByStage, AddList(stages)};
}

// The kinds index colors, ranges, poolLightKinds and poolLights alike. A further kind needs a row
// in each, since the loop reads colors and ranges up to kPoolLightKinds.
void MakeLightPool() {
  using namespace title;
  enum { kExplosion, kShot, kFire };
  constexpr int kPlayer = 0;
  poolLightKinds[kExplosion] = {.count = 4, .priority = 1, .fadeFrames = 20};
  poolLightKinds[kShot] = {.count = 4, .priority = 2};
  poolLightKinds[kFire] = {.count = 2, .priority = 3, .fadeFrames = 10};
  const Vec4 colors[] = {{1, 0.7f, 0.3f, 1}, {0.7f, 0.85f, 1, 1}, {1, 0.45f, 0.15f, 1}};
  const float ranges[] = {400, 80, 150};
  for (int kind = 0; kind < kPoolLightKinds; ++kind) {
    poolLights[kind] = {
        .type = kPointLight, .diffuse = colors[kind], .specular = colors[kind], .attenuationEnd = ranges[kind]};
  }
  // All places get explosions first, then the player's is written anew with three kinds; the other
  // way round he would lose shots and fire. kindCount must match the kinds listed.
  for (LightPlace& place : lightPlaces) place = {.extraRange = 100, .kindCount = 1, .kinds = {kExplosion}};
  lightPlaces[kPlayer] = {.extraRange = 300, .kindCount = 3, .kinds = {kExplosion, kShot, kFire}};
}

const Step kEnvironments{"environments", [](Folder&) {
                           MakeEnvironments();
                           MakeLightPool();
                         }};

}  // namespace
}  // namespace sample
