/*
 * Finds no texture: the result is null whatever the id.
 */
#include "title/render/context.h"

namespace title {

graphics::Texture* FindTexture(uint32_t) { return nullptr; }

}  // namespace title
