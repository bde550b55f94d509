// The maps of the shadows.
#pragma once

#include "title/vector.h"

namespace title {

/// The size of the shadow maps, in texels.
void SdclSetEntryWords(uint32_t size);
/// What is drawn until SdclPopState throws its shadow in map 0 to 2, which looks at `focus`.
void SdclPushState(int map, const Vec3& focus);
void SdclPopState();

}  // namespace title
