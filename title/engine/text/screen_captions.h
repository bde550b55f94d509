// Texts on the screens of the game's flow.
#pragma once

#include "title/engine/sprites/sprite_anim.h"

namespace title {

/// Writes a text that ends at a node of a layout, or at `usualPlace` if the layout lacks it.
void DrawCaption(const SpriteAnim* sprite, const char* node, int32_t text, float layer,
                 const SpriteNode* usualPlace = nullptr);
/// Writes a number around a place, for layouts whose own digits aren't found.
void DrawPlainNumber(int32_t number, const Vec2& place, float layer);

}  // namespace title
