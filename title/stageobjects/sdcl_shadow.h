// Shadows that stage objects cast.
#pragma once

#include <cstdint>

namespace title {

/// The shadow map that shows what is drawn now, 0 to 2; 255: none.
uint8_t SdclGetMode();
/// Draws with this shadow map from now on. Other numbers change nothing.
void SdclBindShadowEntry(uint8_t entry);

}  // namespace title
