/*
 * Picks the environment for a mode and stage from the title's tables and keeps a working copy of
 * the one that holds. EnvironmentUpdate remembers the place, blends towards the next stage if
 * there is one, and copies a preset only when its id differs from the copy's. An override takes
 * the place of the tables' choice for every lookup until it is cleared or reset.
 */
#include "title/engine/lighting/environment.h"

#include <iterator>
#include <optional>

#include "title/engine/found/data_check.h"
#include "title/engine/lighting/environment_blend.h"
#include "title/engine/lighting/environment_tables.h"

namespace title {

const Static<EnvironmentPreset[28]> environmentPresets{0x82541F20};
const Static<Ptr<const EnvironmentPreset>[29]> environmentOverrides(0x82026DE0);
const Static<EnvironmentRule[6]> environmentRules{0x82027018};

namespace {

struct {
  int32_t id;
  Environment environment;
  std::optional<int32_t> forcedId;
} state;
EnvironmentPlace current;

// The kAnyStage entry is both the default and the end of the list; without it the search would run
// past the end.
const EnvironmentPreset* FindByStage(const StageEnvironment* entry, int32_t stage) {
  while (entry->stage != stage && entry->stage != kAnyStage) ++entry;
  return entry->preset;
}

/// Null when the title's tables name none.
const EnvironmentPreset* Task55SelectEntry(int32_t mode, int32_t stage) {
  // The first rule that has data and fits the mode decides, so the order of the table matters. A
  // rule by set ends the search with null when there is no set; later rules aren't tried.
  for (const EnvironmentRule& rule : environmentRules) {
    if (!rule.data || (rule.mode != mode && rule.mode != kAnyMode)) continue;
    if (rule.kind == kOneEnvironment) return static_cast<const EnvironmentPreset*>(rule.data.get());
    if (rule.kind == kEnvironmentBySet && !current.hasSet) return nullptr;
    return FindByStage(static_cast<const StageEnvironment*>(rule.data.get()), stage);
  }
  return nullptr;
}

const DataCheck kCheck{[] {
  for (const Ptr<const EnvironmentPreset>& preset : environmentOverrides) KeepRecords(preset);
  for (const EnvironmentRule& rule : environmentRules) {
    if (rule.kind == kOneEnvironment) {
      KeepRecords(reinterpret_cast<const Ptr<const EnvironmentPreset>&>(rule.data));
      continue;
    }
    const auto& list = reinterpret_cast<const Ptr<const StageEnvironment>&>(rule.data);
    if (!KeepList(list)) continue;
    // The end is tested after the entry's preset is checked, so that the default is covered too.
    for (const StageEnvironment* entry = list;; ++entry) {
      KeepRecords(entry->preset);
      if (entry->stage == kAnyStage) break;
    }
  }
}};

// Falls back to the first preset when the override or the tables give null.
const EnvironmentPreset& Choose(int32_t mode, int32_t stage) {
  const EnvironmentPreset* preset =
      state.forcedId ? environmentOverrides[*state.forcedId].get() : Task55SelectEntry(mode, stage);
  return preset ? *preset : environmentPresets[0];
}

void BlendStages(const EnvironmentPlace::Change& change) {
  int32_t id, nextId;
  const Environment& environment = Task55GetEntry(current.mode, current.stage, &id);
  const Environment& next = Task55GetEntry(current.mode, change.stage, &nextId);
  // Also the case under an override, as both lookups then report the forced id.
  if (id == nextId) return;
  EnvironmentBlend(state.environment, environment, next, change.progress);
  if (change.blendsTone) SceneToneBlend(state.environment.tone, environment.tone, next.tone, change.progress);
}

}  // namespace

void EnvironmentUpdate(const EnvironmentPlace& place) {
  current = place;
  if (place.next) BlendStages(*place.next);

  int32_t id;
  const Environment& environment = Task55GetEntry(place.mode, place.stage, &id);
  // While a change is under way the id stays that of the old stage, so this return keeps the blend
  // from being overwritten. When the stage itself changes, the new preset is copied whole.
  if (id == state.id) return;
  state.id = id;
  state.environment = environment;
}

void Task55Reset() {
  // Drops the override as well; the id of -1 makes the update copy the preset anew.
  state = {.id = -1};
  EnvironmentUpdate(current);
}

// Numbers out of range are ignored. The working copy follows at the next EnvironmentUpdate.
void Task55SetOverride(int32_t environment) {
  if (environment >= 0 && environment < std::ssize(environmentOverrides)) state.forcedId = environment;
}
void Task55ClearOverride() { state.forcedId.reset(); }

const Environment& Task55StateGetBlock(int32_t* id) {
  if (id) *id = state.id;
  return state.environment;
}

const Environment& Task55GetEntry(int32_t mode, int32_t stage, int32_t* id) {
  const EnvironmentPreset& preset = Choose(mode, stage);
  // A forced environment reports its place in the override table, not the preset's own id.
  if (id) *id = state.forcedId.value_or(preset.id);
  return preset.environment;
}

uint32_t Task55StateGetEntryBits(int32_t mode, int32_t stage) { return Choose(mode, stage).flags & 3; }

}  // namespace title
