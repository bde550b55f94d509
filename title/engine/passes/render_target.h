// A picture beside the screen: what is drawn to it becomes a texture, and its depth another one if it has any.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

struct RenderTargetFormat {
  int width, height;
  uint32_t colorFormat;  ///< a GfxTexelFormat
  int depthBits = 0;     ///< 16 or 24
  uint32_t textureTarget;
};

class RenderTarget {
 public:
  /// The id of the color texture; 0 when there is no room for one.
  uint32_t Create(const RenderTargetFormat& format);
  void Destroy();
  /// GfxFramebufferOption bits.
  void SetOptions(uint32_t options);

  /// Draws go to the whole of it until Unbind, then to the screen with the viewport of before.
  void Bind();
  void Unbind();

  Vec2 Size() const { return {float(format_.width), float(format_.height)}; }
  uint32_t Framebuffer() const { return framebuffer_; }
  uint32_t ColorTexture() const { return colorTexture_; }
  uint32_t DepthTexture() const { return depthTexture_; }

 private:
  RenderTargetFormat format_{};
  u32 framebuffer_ = 0;
  u32 colorTexture_ = 0, depthTexture_ = 0;
  int32_t savedViewport_[4]{};
};

}  // namespace title
