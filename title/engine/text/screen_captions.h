// Texts on the screens of the game's flow.
#pragma once

#include "title/engine/sprites/sprite_anim.h"

namespace title {

/// Writes a text that ends at a point of a layout. Null: nothing.
void DrawCaption(const SpriteNode* place, int32_t text, float layer);
/// Writes a number around a place, for layouts whose own digits aren't found.
void DrawPlainNumber(int32_t number, const Vec2& place, float layer);

}  // namespace title
