// Shadows that stage objects cast.
#pragma once

#include <cstdint>

#include "title/vector.h"

namespace title {

/// The shadow map that shows what is drawn now, 0 to 2; 255: none.
uint8_t SdclGetMode();
/// Draws with this shadow map from now on. Other numbers change nothing.
void SdclBindShadowEntry(uint8_t entry);

/// The task that moves the texture over the scene.
void SdclCreate(uint32_t runMode);
void SdclRecordCreate();
void SdclDestroy();
/// Whether the models of this bank take shadows whatever their groups say.
bool SdclIsListedId(int bank);
/// The light whose shadows are drawn.
void SdclSetEntryLights(int light);

// The passes of a frame.

void SdclPrepareFrame();
/// False when this map isn't drawn.
bool SdclBeginShadowMap(int map);
void SdclEndShadowMap(int map);
void SdclBindShadowsForScene();
void SdclUnbindShadows();
/// The texture that moves over the scene.
void SdclProjectorBind();
void SdclProjectorUnbind();
/// The size of the shadow maps, in texels.
void SdclSetEntryWords(uint32_t size);
/// What is drawn until SdclPopState throws its shadow in map 0 to 2, which looks at `focus`.
void SdclPushState(int map, const Vec3& focus);
void SdclPopState();
/// What is drawn until SdclPopState throws its shadow in this map as it is.
void SdclPushMode(int map);

// One of the maps can be softened.
void SdclSetEnable(bool on);
/// Numbers without a map switch it off.
void SdclSelectEntry(int map);
void SdclSetLevel(float level);

}  // namespace title
