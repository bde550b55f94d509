// Draws the shadow maps that a frame asked for, and gives them to what takes shadows. Programs find the map of what
// they draw on texture unit 7 and the softened one on unit 9, each with a matrix that leads from the world to it.
#pragma once

#include <cstdint>

namespace title {

void SdclRecordCreate();
void SdclDestroy();

// The passes of a frame, in this order.

void SdclPrepareFrame();
/// What is drawn from now on throws its shadow. False when nothing does.
bool SdclBeginShadowMap(int map);
void SdclEndShadowMap(int map);

void SdclBindShadowsForScene();
/// Draws with this map from now on. Other numbers than 0 to 2 change nothing.
void SdclBindShadowEntry(uint8_t map);
void SdclUnbindShadows();

}  // namespace title
