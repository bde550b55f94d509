/*
 * Keeps a table of framebuffers and the id of the bound one. Attaching a texture only records it
 * and drops the surfaces; the next bind builds them and makes them the device's targets. Binding
 * another id copies the surfaces of the one left to its textures, so a texture shows what was
 * drawn only after that.
 */
#include "title/engine/render/framebuffers.h"

#include <algorithm>
#include <array>
#include <utility>

#include "title/engine/render/texture_objects.h"

namespace title {

using graphics::Adopt;
using graphics::Format;
using graphics::Multisample;
using graphics::Reference;
using graphics::Surface;
using graphics::Texture;

namespace {

struct Attachment {
  uint32_t texture = 0;
  uint32_t level = 0, face = 0;
  Reference<Surface> surface;
};

struct Framebuffer {
  bool inUse = false;
  bool isTarget = false;  ///< draws go to its surfaces
  bool otherFormats = false;
  bool dropColor = false, dropDepth = false;
  Multisample samples = Multisample::None;
  Attachment color, depth;
};

std::array<Framebuffer, 64> framebuffers;
uint32_t boundFramebuffer = 0;

// Id 0 wraps to the largest number, so one comparison refuses it along with ids above 64.
Framebuffer* FindFramebuffer(uint32_t id) { return id - 1 < framebuffers.size() ? &framebuffers[id - 1] : nullptr; }

// Picks the format to draw in for a texture's format. Small color formats are drawn as Rgba8;
// `otherFormats` matters only to the floating-point formats with four channels, so Rgba32Float
// becomes Rgba16Float with it and stays as it is without.
graphics::FormatCode SurfaceFormat(graphics::FormatCode texture, bool otherFormats) {
  const auto number = [&] {
    switch (texture.Number()) {
      case Format::R8:
      case Format::Rgb5A1:
      case Format::Rg8:
      case Format::Rgba4:
        return Format::Rgba8;
      case Format::Rg16FloatExpand:
        return Format::Rg16Float;
      case Format::Rgba16FloatExpand:
      case Format::Rgba16Float:
        return otherFormats ? Format::Rgba16FloatSurface : Format::Rgba16Float;
      case Format::Rgba32Float:
        return otherFormats ? Format::Rgba16Float : Format::Rgba32Float;
      default:
        return texture.Number();
    }
  };
  // Only the low six bits, the format's number, are replaced; the rest of the code stays the
  // texture's.
  return {(texture.code & ~0x3Fu) | uint32_t(number())};
}

/// There is no depth without color.
void BuildSurfaces(Framebuffer& framebuffer, uint32_t width, uint32_t height) {
  // Cleared before the check for color, so that a framebuffer without a color texture is left with
  // no surfaces at all.
  framebuffer.color.surface = framebuffer.depth.surface = {};
  const Texture* const color = FindTexture(framebuffer.color.texture);
  if (!color) return;
  // Rounds up to a multiple of 8, but not beyond the level: 30 gives 32, or 30 where the level is
  // just 30 wide.
  const auto fit = [](uint32_t size, uint32_t levelSize) { return std::min((size + 7) & ~7u, levelSize); };
  width = fit(width, color->Width(framebuffer.color.level));
  height = fit(height, color->Height(framebuffer.color.level));
  for (Attachment* attachment : {&framebuffer.color, &framebuffer.depth}) {
    const Texture* const texture = FindTexture(attachment->texture);
    if (!texture) continue;
    const graphics::FormatCode format = SurfaceFormat(texture->Description().format, framebuffer.otherFormats);
    // Depth gets the size fitted to the color level, so that both surfaces agree in size and
    // samples.
    attachment->surface = Adopt(Surface::Create(width, height, format, framebuffer.samples));
  }
}

void Resolve(const Attachment& attachment, uint32_t flags) {
  Texture* const texture = FindTexture(attachment.texture);
  if (!texture || !attachment.surface) return;
  device->Resolve(flags, {}, texture, {.level = attachment.level, .face = attachment.face});
}

void LeaveFramebuffer(Framebuffer& framebuffer) {
  // Clearing the flag here makes each bind copy its surfaces at most once.
  if (!std::exchange(framebuffer.isTarget, false)) return;
  // Depth is taken from the first sample, as an average of depths would belong to no surface that
  // was drawn.
  const uint32_t samples = framebuffer.samples == Multisample::None ? 0 : uint32_t(graphics::kResolveFirstSample);
  if (!framebuffer.dropDepth) Resolve(framebuffer.depth, graphics::kResolveDepthStencil | samples);
  if (!framebuffer.dropColor) Resolve(framebuffer.color, graphics::kResolveTarget0);
}

}  // namespace

void GfxGenFramebuffers(int count, u32* ids) {
  int taken = 0;
  for (uint32_t id = 1; id <= framebuffers.size() && taken < count; ++id) {
    Framebuffer& framebuffer = *FindFramebuffer(id);
    if (framebuffer.inUse) continue;
    framebuffer = {.inUse = true};
    ids[taken++] = id;
  }
  if (taken == count) return;
  // All or nothing: with 62 in use and three asked for, the two that were found are given back and
  // their entries set to 0.
  GfxDeleteFramebuffers(taken, ids);
  std::fill_n(ids, taken, 0);
}

void GfxDeleteFramebuffers(int count, const u32* ids) {
  for (int i = 0; i < count; ++i) {
    // Resetting the entry releases its surfaces; textures are held by id only and live on.
    if (Framebuffer* framebuffer = FindFramebuffer(ids[i])) *framebuffer = {};
  }
}

void GfxBindFramebuffer(uint32_t id) {
  Framebuffer* const framebuffer = FindFramebuffer(id);
  if (id && !framebuffer) return;
  const DeviceSection section;
  // Binding the same id again copies nothing, and drawing goes on in the same surfaces.
  if (boundFramebuffer && boundFramebuffer != id) LeaveFramebuffer(*FindFramebuffer(boundFramebuffer));
  boundFramebuffer = id;
  if (!framebuffer) return TargetBackBuffer();

  const Attachment &color = framebuffer->color, &depth = framebuffer->depth;
  // Surfaces that GfxFramebufferConfigure has built are kept, and with them the size it was given.
  if (!color.surface && !depth.surface) BuildSurfaces(*framebuffer, Texture::kMaxSize, Texture::kMaxSize);
  device->SetRenderTarget(color.surface);
  device->SetDepthStencil(depth.surface);
  // Without a color surface this stays false, and leaving copies nothing.
  framebuffer->isTarget = color.surface;
}

void GfxFramebufferTexture2D(uint32_t attachment, uint32_t textureTarget, uint32_t texture, uint32_t level) {
  Framebuffer* const framebuffer = FindFramebuffer(boundFramebuffer);
  if (!framebuffer) return;
  if (texture && (!FindTexture(texture) || level >= FindTexture(texture)->Description().levels)) return;
  const bool isDepth = attachment == kGfxDepthAttachment || attachment == kGfxStencilAttachment;
  // Unsigned, so codes below the first wrap and are refused too; 0x8CE0 to 0x8CEF pass.
  if (!isDepth && attachment - kGfxColorAttachment >= 16) return;
  (isDepth ? framebuffer->depth : framebuffer->color) = {texture, level, CubeFace(textureTarget), {}};
  // Both go, since the depth surface depends on the color level's size. A configured size isn't
  // stored and goes with them, so configure after attaching.
  framebuffer->color.surface = framebuffer->depth.surface = {};
}

void GfxFramebufferConfigure(uint32_t id, int width, int height, uint32_t options) {
  Framebuffer* const framebuffer = FindFramebuffer(id);
  if (!framebuffer || framebuffer->isTarget) return;
  const auto set = [options](bool& state, uint32_t off, uint32_t on) {
    // With both bits given, `off` wins; with neither, the state stays as it was.
    if (options & (off | on)) state = !(options & off);
  };
  set(framebuffer->otherFormats, kGfxPlainFormats, kGfxOtherFormats);
  set(framebuffer->dropColor, kGfxKeepColor, kGfxDropColor);
  set(framebuffer->dropDepth, kGfxKeepDepth, kGfxDropDepth);
  // The smallest count wins where several are given; none keeps the earlier one.
  if (options & kGfxOneSample) {
    framebuffer->samples = Multisample::None;
  } else if (options & kGfxTwoSamples) {
    framebuffer->samples = Multisample::Two;
  } else if (options & kGfxFourSamples) {
    framebuffer->samples = Multisample::Four;
  }
  BuildSurfaces(*framebuffer, width > 0 ? width : Texture::kMaxSize, height > 0 ? height : Texture::kMaxSize);
}

uint32_t BoundFramebuffer() { return boundFramebuffer; }

}  // namespace title
