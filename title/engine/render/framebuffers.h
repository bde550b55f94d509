// Drawing to textures. While a framebuffer is bound, draws go to surfaces of its own; they are copied to the attached
// textures when another one is bound. Ids go from 1 to 64; 0 is the screen's picture.
#pragma once

#include <cstdint>

#include "title/engine/core/guest.h"

namespace title {

enum GfxAttachment : uint32_t {
  kGfxColorAttachment = 0x8CE0,  ///< the first of sixteen codes for the same texture
  kGfxDepthAttachment = 0x8D00,
  kGfxStencilAttachment = 0x8D20,  ///< the same texture as for depth
};

enum GfxFramebufferOption : uint32_t {
  kGfxPlainFormats = 0x001,  ///< surfaces with the precision of their textures
  kGfxOtherFormats = 0x002,  ///< the device's second choice for floating-point colors
  kGfxOneSample = 0x004,
  kGfxTwoSamples = 0x008,
  kGfxFourSamples = 0x010,
  kGfxKeepColor = 0x020,  ///< the color texture receives what was drawn
  kGfxKeepDepth = 0x040,
  kGfxDropColor = 0x080,
  kGfxDropDepth = 0x100,
};

constexpr uint32_t kGfxFramebufferComplete = 0x8CD5;
/// Every framebuffer can be drawn to, so this game doesn't ask.
constexpr uint32_t GfxCheckFramebufferStatus() { return kGfxFramebufferComplete; }

/// Gives no ids at all when there aren't enough.
void GfxGenFramebuffers(int count, u32* ids);
void GfxDeleteFramebuffers(int count, const u32* ids);
void GfxBindFramebuffer(uint32_t id);
/// Attaches a level of a texture to the bound framebuffer, from the next GfxBindFramebuffer on; texture 0 detaches.
void GfxFramebufferTexture2D(uint32_t attachment, uint32_t textureTarget, uint32_t texture, uint32_t level);
/// `options` are GfxFramebufferOption bits; a size of 0 is that of the color texture. Not while it is drawn to.
void GfxFramebufferConfigure(uint32_t id, int width, int height, uint32_t options);

}  // namespace title
