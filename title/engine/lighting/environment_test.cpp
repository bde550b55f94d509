/*
 * Checks how two environments are blended and which one holds for a mode and stage. The blend
 * tests build light lists with MakeEnvironment and read results back through Lights. The others
 * fill the global presets and rules, and call Task55Reset before EnvironmentUpdate so that the new
 * data takes hold.
 */
#include "title/engine/lighting/environment.h"

#include <gmock/gmock.h>

#include <vector>

#include "title/engine/lighting/environment_blend.h"
#include "title/engine/lighting/environment_tables.h"

namespace title {
namespace {

using testing::ElementsAre;
using testing::Pair;

// The type is the light's number plus 100, so that Lights can tell whether parameters still belong
// to their light. The end mark needs an entry too.
Environment MakeEnvironment(std::initializer_list<std::pair<uint32_t, float>> lights) {
  Environment environment{};
  SceneLight* next = environment.lights;
  for (const auto& [light, brightness] : lights) *next++ = {light, {.type = light + 100, .diffuse = {brightness}}};
  next->light = kNoLight;
  return environment;
}

/// Each light with its brightness.
std::vector<std::pair<uint32_t, float>> Lights(const Environment& environment) {
  std::vector<std::pair<uint32_t, float>> lights;
  for (const SceneLight* light = environment.lights; light->light != kNoLight; ++light) {
    EXPECT_EQ(light->params.type, light->light + 100);
    lights.emplace_back(light->light, light->params.diffuse.x);
  }
  return lights;
}

TEST(Environment, BlendsIntoTheNextOne) {
  Environment a = MakeEnvironment({{kShadowLight, 1}, {0, 4}, {27, 8}});
  Environment b = MakeEnvironment({{200, 16}, {0, 8}, {kShadowLight, 3}});
  a.fogEnd = 1000;
  b.fogEnd = 3000;
  a.fogColor = {0, 1, 1, 0};
  b.fogColor = {1, 0, 1, 1};
  b.shadowLight = 5;
  b.constantsRow = 3;
  a.tone = {.isAdaptive = 1, .targetLuminance = 1, .luminanceScale = 2};
  b.tone = {.isAdaptive = 0, .targetLuminance = 5, .luminanceScale = 4};
  Environment result = a;
  EnvironmentBlend(result, a, b, 0.25f);
  SceneToneBlend(result.tone, a.tone, b.tone, 0.25f);
  // Light 0 is in both lists: 4 + 0.25 * 4 = 5. A light in one list only fades: 8 * 0.75 = 6 for
  // 27, 16 * 0.25 = 4 for 200.
  EXPECT_THAT(Lights(result), ElementsAre(Pair(0, 5), Pair(27, 6), Pair(200, 4), Pair(kShadowLight, 1.5f)));
  EXPECT_EQ(result.fogEnd, 1500);
  EXPECT_EQ(result.shadowLight, 5u) << "what has nothing between is that of the next one at once";
  EXPECT_EQ(result.constantsRow, 3);
  EXPECT_EQ(result.fogColor, (Vec4{0.25f, 0.75f, 1, 0.25f}));
  EXPECT_EQ(result.tone.targetLuminance, 5) << "the two can't be compared";
  EXPECT_EQ(result.tone.luminanceScale, 2.5f);
}

// Without a common light both lists would need 56 entries. Those of `a` take the 28 places, and
// the end mark must still fit behind.
TEST(Environment, BlendOfFullListsHasAnEnd) {
  Environment a{}, b{};
  for (uint32_t i = 0; i < 28; ++i) {
    a.lights[i].light = 10 + i;
    b.lights[i].light = 100 + i;
  }
  a.lights[28].light = b.lights[28].light = kNoLight;
  Environment result{};
  EnvironmentBlend(result, a, b, 0.5f);
  EXPECT_EQ(result.lights[27].light, 37u);
  EXPECT_EQ(result.lights[28].light, uint32_t{kNoLight});
}

TEST(Environment, TurnsIntoThatOfTheNextStage) {
  static const Static<StageEnvironment[2]> byStage;
  for (int stage = 0; stage < 2; ++stage) {
    EnvironmentPreset& preset = environmentPresets[stage];
    preset = {.id = 20 + stage, .environment = MakeEnvironment({})};
    preset.environment.fogEnd = stage ? 3000 : 1000;
    preset.environment.tone.luminanceScale = stage ? 3 : 1;
    // The entry for kAnyStage ends the list too, so stage 1 falls through to the second preset.
    byStage[stage] = {stage ? kAnyStage : 0, &preset};
  }
  environmentRules[0] = {kAnyMode, kEnvironmentByStage, &byStage[0]};
  Task55Reset();

  using Change = EnvironmentPlace::Change;
  // The tone joins the change only where the last member of Change is true: 1 + 0.75 * 2 = 2.5.
  // Before that it stays at 1 while the fog moves.
  const struct {
    EnvironmentPlace place;
    float fogEnd, luminance;
  } steps[] = {{{.stage = 0}, 1000, 1},
               {{.stage = 0, .next = Change{1, 0.25f, false}}, 1500, 1},
               {{.stage = 0, .next = Change{1, 0.75f, true}}, 2500, 2.5f},
               {{.stage = 1}, 3000, 3}};
  for (const auto& [place, fogEnd, luminance] : steps) {
    EnvironmentUpdate(place);
    EXPECT_EQ(Task55StateGetBlock().fogEnd, fogEnd);
    EXPECT_EQ(Task55StateGetBlock().tone.luminanceScale, luminance);
  }
}

TEST(Environment, BelongsToModeAndStage) {
  enum Mode { kShow, kPlay, kLoading };
  static const Static<StageEnvironment[2]> byStage;
  // The 4 lies above the two class bits, so preset 1 has flags 5 but class 1.
  for (int i = 0; i < 4; ++i) environmentPresets[i] = {.id = 10 + i, .flags = 4u + i};
  byStage[0] = {5, &environmentPresets[1]};
  byStage[1] = {kAnyStage, &environmentPresets[2]};
  environmentRules[0] = {kPlay, kEnvironmentByStage, &byStage[0]};
  environmentRules[1] = {kShow, kEnvironmentBySet, &byStage[0]};
  environmentRules[2] = {kAnyMode, kOneEnvironment, &environmentPresets[3]};
  environmentOverrides[28] = &environmentPresets[0];

  struct Case {
    int32_t mode, stage, id;
  };
  int32_t id;
  // Stage 6 isn't listed and gets the kAnyStage entry. kShow gets the first preset because there
  // are no stage objects here.
  for (const Case& wanted : {Case{kPlay, 5, 11}, {kPlay, 6, 12}, {kShow, 5, 10}, {kLoading, 5, 13}}) {
    Task55GetEntry(wanted.mode, wanted.stage, &id);
    EXPECT_EQ(id, wanted.id) << wanted.mode << " " << wanted.stage;
  }
  EXPECT_EQ(Task55StateGetEntryBits(kPlay, 5), 1u);

  Task55Reset();
  Task55SetOverride(28);
  // The table ends at 28, so this call must change nothing.
  Task55SetOverride(29);
  EnvironmentUpdate({.mode = kLoading});
  Task55StateGetBlock(&id);
  // The override's number is reported, not the 10 of its preset.
  EXPECT_EQ(id, 28);
  Task55ClearOverride();
  EnvironmentUpdate({.mode = kLoading});
  Task55StateGetBlock(&id);
  EXPECT_EQ(id, 13);
}

}  // namespace
}  // namespace title
