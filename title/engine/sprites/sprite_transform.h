// Where a sprite and its animations lie, on the matrix stack.
#pragma once

#include "title/engine/sprites/sprite_object.h"

namespace title {

/// Places the sprite as a whole.
void SpriteAnimBaseTransform(const SpriteAnim& sprite);
/// Places an animation in its group.
void SpriteRecTransform(const SpriteAnim& sprite, const SpriteAnimRecord& record, float frame);

}  // namespace title
