// Texts on the screens of the game's flow.
#pragma once

#include "title/engine/sprites/sprite_anim.h"

namespace title {

/// Writes a text that ends where a layout has its place.
void DrawCaption(const SpriteAnim* sprite, const char* node, int32_t text, float layer);

}  // namespace title
