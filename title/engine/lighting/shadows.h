// Who throws shadows. There are three shadow maps at most in a frame, each seen from a light. What is drawn while a map
// is chosen throws its shadow into it, and takes the shadows that it holds:
//
//   SdclPushState(0, place);
//   ActorDraw(actor, 0);
//   SdclPopState();
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/math/vector.h"

namespace title {

constexpr int kShadowMapCount = 3;
constexpr uint8_t kNoShadowMap = 255;

/// The map that is chosen, or kNoShadowMap.
uint8_t SdclGetMode();
/// Chooses a map that looks at `focus`, until SdclPopState. Other numbers than 0 to 2 choose none.
void SdclPushState(int map, const Vec3& focus);
/// Chooses a map that looks at the player, unless somebody else gives it a focus, until SdclPopState.
void SdclPushMode(int map);
void SdclPopState();

/// The light whose shadows are drawn.
void SdclSetEntryLights(int light);
/// The largest size of the maps, in texels.
void SdclSetEntryWords(uint32_t size);

// One map can be softened: what stands on level ground then has a blurred shadow.

void SdclSetEnable(bool on);
/// Numbers without a map switch it off.
void SdclSelectEntry(int map);
/// The height of the ground.
void SdclSetLevel(float height);

/// What was asked for in this frame.
struct ShadowRequest {
  bool isUsed = false;
  std::optional<Vec3> focus;
  int light = 0;
  uint32_t size = 512;
};
struct ShadowRequests {
  ShadowRequest maps[kShadowMapCount];
  bool softens = false;
  int softened = 0;
  float groundHeight = 0;
};
extern ShadowRequests shadowRequests;

}  // namespace title
