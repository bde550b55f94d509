#include "title/render/context.h"

namespace title {

void GfxClientArraysInit() {}
void GfxImmediateInit() {}

graphics::Texture* FindTexture(uint32_t) { return nullptr; }

}  // namespace title
