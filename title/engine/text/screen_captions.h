// Texts on the screens of the game's flow.
#pragma once

#include <algorithm>

#include "title/engine/sprites/sprite_anim.h"

namespace title {

/// 0xAARRGGBB, for an opacity from 0 to 1.
inline uint32_t WhiteWithAlpha(float alpha) {
  return static_cast<uint32_t>(std::clamp(alpha, 0.f, 1.f) * 255) << 24 | 0xFFFFFF;
}

/// Writes a text that ends where a layout has its place.
void DrawCaption(const SpriteAnim* sprite, const char* node, int32_t text, float layer);

}  // namespace title
