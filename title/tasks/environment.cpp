/*
 * Chooses the lights, fog and tone of the scene by mode and stage and keeps a copy of the current
 * ones. The task's update copies a preset when its id differs from the one held, and blends two
 * presets into the copy while one stage gives way to the next. An override takes the place of the
 * choice in both the update and the lookups, which go through the same function. Task55Reset fills
 * the copy at once and should come before the copy is read.
 */
#include "title/tasks/environment.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <span>

#include "title/core/math.h"
#include "title/stageobjects/manager.h"
#include "title/stagestate/stage_record.h"
#include "title/tasks/environment_tables.h"
#include "title/tasks/game_state.h"
#include "title/tasks/light_keyframes.h"
#include "title/tasks/mode_record.h"
#include "title/tasks/task_manager.h"

namespace title {

const Static<EnvironmentPreset[28]> environmentPresets{0x82541F20};
const Static<Ptr<const EnvironmentPreset>[29]> environmentOverrides { 0x82026DE0 };
const Static<EnvironmentRule[6]> environmentRules{0x82027018};

namespace {

constexpr int32_t kNoSet = -1;

struct {
  int32_t id;
  Environment environment;
  std::optional<int32_t> forcedId;
} state;

// The list has to end with an entry for kAnyStage: it is the fallback and also what stops the
// loop. Entries behind it are out of reach.
const EnvironmentPreset* FindByStage(const StageEnvironment* entry, int32_t stage) {
  while (entry->stage != stage && entry->stage != kAnyStage) ++entry;
  return entry->preset;
}

const EnvironmentPreset& Task55SelectEntry(int32_t mode, int32_t stage) {
  const EnvironmentPreset* preset = nullptr;
  for (const EnvironmentRule& rule : environmentRules) {
    if (!rule.data || (rule.mode != mode && rule.mode != kAnyMode)) continue;
    if (rule.kind == kOneEnvironment) {
      preset = static_cast<const EnvironmentPreset*>(rule.data.get());
    } else if (rule.kind == kEnvironmentByStage || StageObjGetActiveSetId() != kNoSet) {
      preset = FindByStage(static_cast<const StageEnvironment*>(rule.data.get()), stage);
    }
    // The first rule that fits the mode decides, even if it gives no preset because it needs an
    // active set and there is none. Preset 0 is used then.
    break;
  }
  return preset ? *preset : environmentPresets[0];
}

const EnvironmentPreset& Choose(int32_t mode, int32_t stage) {
  return state.forcedId ? *environmentOverrides[*state.forcedId] : Task55SelectEntry(mode, stage);
}

std::span<const SceneLight> Lights(const Environment& environment) {
  // The list ends at the first kNoLight, or with the array if there is none.
  const auto end =
      std::ranges::find(environment.lights, kNoLight, [](const SceneLight& light) { return +light.light; });
  return {environment.lights, end};
}
const SceneLight* Find(const Environment& environment, uint32_t light) {
  const auto lights = Lights(environment);
  const auto found = std::ranges::find(lights, light, [](const SceneLight& candidate) { return +candidate.light; });
  return found == lights.end() ? nullptr : &*found;
}

/// The same light without its colours.
LightParams Darken(LightParams light) {
  light.diffuse = light.specular = light.sky = light.ambient = {};
  return light;
}

/// Lights that only one of them has fade in or out.
void Task55BlendLights(Environment& result, const Environment& a, const Environment& b, float t) {
  // The result must be neither a nor b, since its lights are overwritten while theirs are still
  // being read.
  size_t count = 0;
  const auto add = [&](uint32_t index, const LightParams& from, const LightParams& to) {
    // Keeps the last place for the end mark that is written below, so an array of n takes n - 1
    // lights. Those beyond that are dropped.
    if (count + 1 == std::size(result.lights)) return;
    SceneLight& light = result.lights[count++];
    light = {index, from};
    LightBlend(light.params, from, to, t);
  };
  for (const SceneLight& light : Lights(a)) {
    if (light.light == kShadowLight) continue;
    const SceneLight* next = Find(b, light.light);
    add(light.light, light.params, next ? next->params : Darken(light.params));
  }
  for (const SceneLight& light : Lights(b)) {
    // Lights that are in both were blended by the loop above and would otherwise appear twice.
    if (light.light != kShadowLight && !Find(a, light.light)) add(light.light, Darken(light.params), light.params);
  }
  const SceneLight* from = Find(a, kShadowLight);
  const SceneLight* to = Find(b, kShadowLight);
  // The shadow light doesn't fade: if one side lacks it, the other side's values serve as both
  // ends and it keeps its full strength.
  if (from || to) add(kShadowLight, (from ? from : to)->params, (to ? to : from)->params);
  result.lights[count].light = kNoLight;
}

float Lerp(float a, float b, float t) { return a + (b - a) * t; }

void Task55BlendSettings(SceneTone& result, const SceneTone& a, const SceneTone& b, float t) {
  result = b;
  // The levels are blended only if both tones are adaptive or both are not. Otherwise those of b
  // hold from the start.
  if (a.isAdaptive == +b.isAdaptive) {
    for (const auto value : {&SceneTone::targetLuminance, &SceneTone::measureWeight, &SceneTone::lowestLevel,
                             &SceneTone::highestLevel, &SceneTone::fixedLevel}) {
      result.*value = Lerp(a.*value, b.*value, t);
    }
  }
  result.luminanceScale = Lerp(a.luminanceScale, b.luminanceScale, t);
  for (size_t i = 0; i < std::size(a.targets); ++i) result.targets[i] = Lerp(a.targets[i], b.targets[i], t);
}

void Blend(Environment& result, const Environment& a, const Environment& b, float t) {
  Task55BlendLights(result, a, b, t);
  result.fogColor = Vec4Lerp(a.fogColor, b.fogColor, t);
  for (const auto value :
       {&Environment::fogStart, &Environment::fogEnd, &Environment::fogDensity, &Environment::unknown3312}) {
    result.*value = Lerp(a.*value, b.*value, t);
  }
  // During an end sequence the tone stays as it was in the result.
  if (!StageRecResultHasEndSequence()) Task55BlendSettings(result.tone, a.tone, b.tone, t);
  // What follows isn't blended but switches to b at once, even at t = 0.
  result.shadowLight = b.shadowLight;
  std::ranges::copy(b.colorParams, result.colorParams);
  result.shadowBlurPasses = b.shadowBlurPasses;
  result.shadowBlur = b.shadowBlur;
  result.hasScenePass = b.hasScenePass;
  result.constantsRow = b.constantsRow;
}

/// While the next stage takes the place of the last one.
void BlendStages(int32_t stage) {
  int32_t id, nextId;
  const Environment& environment = Task55GetEntry(kFlowPlay, stage, &id);
  const Environment& next = Task55GetEntry(kFlowPlay, GameStateGetStageSecondary(), &nextId);
  // Equal ids leave nothing to blend. That is also so under an override, which gives both stages
  // the same id.
  if (id != nextId) Blend(state.environment, environment, next, StageRecResultTimer());
}

void Task55Update(void*) {
  const int32_t mode = FlowGetMode();
  const int32_t set = StageObjGetActiveSetId();
  // The number of an active set stands in for the stage.
  const int32_t stage = set == kNoSet ? GameStateGetStage() : set;
  if (mode == kFlowPlay && StageRecGetFlag23()) BlendStages(stage);

  int32_t id;
  const Environment& environment = Task55GetEntry(mode, stage, &id);
  // While stages blend, the id is still that of the old one, so the blend isn't overwritten here.
  // Once the stage number changes and brings another id, the plain preset replaces it.
  if (id == state.id) return;
  state.id = id;
  state.environment = environment;
}

}  // namespace

void Task55Create() { TaskSetCallbacks(TaskCreateById(55, 0, 7), {.update = Task55Update}); }

void Task55Reset() {
  // Clears the override as well, and the id of -1 makes the update right after it copy a preset.
  state = {.id = -1};
  Task55Update(nullptr);
}

void Task55SetOverride(int32_t environment) {
  // Numbers outside 0 to 28 leave an earlier override in force. A new one reaches the copy with
  // the next update.
  if (environment >= 0 && environment < std::ssize(environmentOverrides)) state.forcedId = environment;
}
void Task55ClearOverride() { state.forcedId.reset(); }

// Refers to the live copy, so its contents change with later updates.
const Environment& Task55StateGetBlock(int32_t* id) {
  if (id) *id = state.id;
  return state.environment;
}

const Environment& Task55GetEntry(int32_t mode, int32_t stage, int32_t* id) {
  const EnvironmentPreset& preset = Choose(mode, stage);
  // Under an override the id is its number in the table of overrides, not the id of the preset it
  // leads to.
  if (id) *id = state.forcedId.value_or(preset.id);
  return preset.environment;
}

// Just the two lowest bits: flags of 6 give 2.
uint32_t Task55StateGetEntryBits(int32_t mode, int32_t stage) { return Choose(mode, stage).flags & 3; }

}  // namespace title
