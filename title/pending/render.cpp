#include <algorithm>

#include "title/render/context.h"
#include "title/render/gfx.h"

namespace title {

void AttribStateInit() {
  attribState.colorBuffer.writeMask = graphics::kWriteAll;
  attribState.depth.clearDepth = 1;
}
void GfxClearColor(float red, float green, float blue, float alpha) {
  const auto byte = [](float value) { return uint32_t(value * 255); };
  attribState.colorBuffer.packedClearColor = byte(alpha) << 24 | byte(red) << 16 | byte(green) << 8 | byte(blue);
}

graphics::Texture* FindTexture(uint32_t) { return nullptr; }

}  // namespace title
