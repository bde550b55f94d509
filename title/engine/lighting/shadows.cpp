/*
 * Remembers which shadow map is chosen while models are queued, and gathers in shadowRequests what
 * the frame wants of each map. Choosing a map sets its bit in the pass mask and marks it as used.
 * Pushes save the choice before them and SdclPopState brings it back, so they have to come in
 * pairs.
 */
#include "title/engine/lighting/shadows.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "title/engine/core/task_manager.h"
#include "title/engine/lighting/light_keyframes.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/world/player_flight.h"

namespace title {

ShadowRequests shadowRequests;

namespace {

struct Choice {
  int map = kNoShadowMap;
  std::optional<Vec3> focus;
};
int chosen = kNoShadowMap;
Choice savedChoices[16];
int savedCount = 0;

bool IsMap(int map) { return map >= 0 && map < kShadowMapCount; }

/// Those without room share the last place.
Choice& SavedChoice() { return savedChoices[std::clamp<int>(savedCount, 0, std::size(savedChoices) - 1)]; }

void SdclSetMode(int map) {
  constexpr uint32_t kShadowScenes = 0x7 << kSceneShadowMap0;
  chosen = map;
  // The bits of the three maps are cleared first, so at most one of them is set; the other scenes
  // stay.
  const uint32_t scenes = RenderGetPassMask() & ~kShadowScenes;
  RenderSetPassMask(IsMap(map) ? scenes | 1 << (kSceneShadowMap0 + map) : scenes);
  if (IsMap(map)) shadowRequests.maps[map].isUsed = true;
}

void Choose(const Choice& choice) {
  SdclSetMode(choice.map);
  if (IsMap(choice.map)) shadowRequests.maps[choice.map].focus = choice.focus;
}

void SdclSaveState() {
  // The focus is saved too, because a nested choice of the same map overwrites it.
  SavedChoice() = {chosen, IsMap(chosen) ? shadowRequests.maps[chosen].focus : std::nullopt};
  ++savedCount;
}

}  // namespace

uint8_t SdclGetMode() { return static_cast<uint8_t>(chosen); }

void SdclPushState(int map, const Vec3& focus) {
  SdclSaveState();
  Choose({map, focus});
}
void SdclPushMode(int map) {
  SdclSaveState();
  // Leaves the map's focus alone, unlike SdclPushState.
  SdclSetMode(map);
}
void SdclPopState() {
  --savedCount;
  Choose(SavedChoice());
}

void SdclSetEntryLights(int light) {
  for (ShadowRequest& map : shadowRequests.maps) map.light = light;
  if (!TaskIsAliveById(TaskId::Players)) return;
  // That of the aircraft changes with the way that lies behind it.
  const int own = LightAlloc(0);
  // Without a free light map 0 keeps the one that the loop gave it.
  if (own == kNoLight) return;
  LightBlendForStage(own, light, std::abs(PlayerGetTravel().z));
  shadowRequests.maps[0].light = own;
}
void SdclSetEntryWords(uint32_t size) {
  for (ShadowRequest& map : shadowRequests.maps) map.size = size;
}

void SdclSetEnable(bool on) { shadowRequests.softens = on; }
void SdclSelectEntry(int map) {
  if (IsMap(map)) {
    shadowRequests.softened = map;
  } else {
    SdclSetEnable(false);
  }
}
void SdclSetLevel(float height) { shadowRequests.groundHeight = height; }

}  // namespace title
