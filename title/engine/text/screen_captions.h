// Texts on the screens of the game's flow.
#pragma once

#include "title/engine/sprites/sprite_anim.h"

namespace title {

/// Writes a text that ends where a layout has its place. A layout without one may leave it to `usualPlace`.
void DrawCaption(const SpriteAnim* sprite, const char* node, int32_t text, float layer,
                 const SpriteNode* usualPlace = nullptr);

}  // namespace title
