/*
 * Creates a framebuffer with its textures and sends drawing to it between Bind and Unbind. Create
 * has to come first. Bind keeps the viewport in the object, and Unbind puts it back along with
 * framebuffer 0, so pairs don't nest.
 */
#include "title/engine/passes/render_target.h"

#include "title/engine/render/gfx.h"

namespace title {

uint32_t RenderTarget::Create(const RenderTargetFormat& format) {
  format_ = format;
  const auto attach = [&format](uint32_t attachment, uint32_t texelFormat, u32& texture) {
    GfxGenTextures(1, &texture);
    GfxBindTexture(format.textureTarget, texture);
    GfxTexImage2D(format.textureTarget, 0, texelFormat, format.width, format.height, kGfxUnsignedByte, {});
    GfxFramebufferTexture2D(attachment, format.textureTarget, texture, 0);
  };
  GfxGenFramebuffers(1, &framebuffer_);
  // Must be bound before attach runs, which hangs each new texture onto the bound framebuffer.
  GfxBindFramebuffer(framebuffer_);
  attach(kGfxColorAttachment, format.colorFormat, colorTexture_);
  if (format.depthBits) {
    attach(kGfxDepthAttachment, format.depthBits == 16 ? kGfxDepth16Texels : kGfxDepth24Texels, depthTexture_);
  }
  GfxBindTexture(format.textureTarget, 0);
  GfxBindFramebuffer(0);
  return colorTexture_;
}

void RenderTarget::Destroy() {
  GfxDeleteFramebuffers(1, &framebuffer_);
  GfxDeleteTextures(1, &colorTexture_);
  // Asks the format before the reset below wipes it; without depth bits Create made no such
  // texture.
  if (format_.depthBits) GfxDeleteTextures(1, &depthTexture_);
  *this = {};
}

void RenderTarget::SetOptions(uint32_t options) { GfxFramebufferConfigure(framebuffer_, 0, 0, options); }

void RenderTarget::Bind() {
  GfxGetIntegers(kGfxViewport, savedViewport_);
  GfxBindFramebuffer(framebuffer_);
  GfxViewport(0, 0, format_.width, format_.height);
}

void RenderTarget::Unbind() {
  GfxBindFramebuffer(0);
  const auto& [x, y, width, height] = savedViewport_;
  GfxViewport(x, y, width, height);
}

}  // namespace title
