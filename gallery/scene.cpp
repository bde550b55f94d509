/*
 * Draws a scene into textures of its own and reads the colors back as a picture. All scenes share
 * one canvas, so `Draw` sets the state anew before each and clears what the last one left.
 * `ToPixel` brings computed colors into the same form, so that both kinds can be compared.
 */
#include "gallery/scene.h"

#include <algorithm>

#include "gallery/scenes.h"
#include "gallery/shapes.h"
#include "title/engine/render/context.h"

using namespace title;

namespace gallery {
namespace {

/// What scenes are drawn to: a picture with depth.
struct Canvas {
  u32 color, depth, framebuffer;
};

Canvas MakeCanvas() {
  Canvas canvas;
  const auto make = [](u32& texture, uint32_t format) {
    GfxGenTextures(1, &texture);
    GfxBindTexture(kGfxTexture2D, texture);
    GfxTexImage2D(kGfxTexture2D, 0, format, kWidth, kHeight, kGfxUnsignedByte, {});
  };
  make(canvas.color, kGfxRgba8);
  make(canvas.depth, kGfxDepth24Texels);
  GfxGenFramebuffers(1, &canvas.framebuffer);
  GfxBindFramebuffer(canvas.framebuffer);
  GfxFramebufferTexture2D(kGfxColorAttachment, kGfxTexture2D, canvas.color, 0);
  GfxFramebufferTexture2D(kGfxDepthAttachment, kGfxTexture2D, canvas.depth, 0);
  // Unbound again, so that making the canvas leaves no framebuffer in use.
  GfxBindFramebuffer(0);
  return canvas;
}

}  // namespace

std::span<const Scene> Scenes() {
  static const Scene scenes[] = {kBlending,    kDepth,       kCulling,         kPolygonOffset, kLighting,
                                 kFilters,     kCompression, kAlphaTest,       kCubeMap,       kLines,
                                 kCommandList, kScissor,     kRenderToTexture, kQuads};
  return scenes;
}

Picture Draw(const Scene& scene) {
  // Made at the first call and not earlier, as it needs the video device.
  static const Canvas canvas = MakeCanvas();
  // The number of samples is the scene's choice, so it is set for each drawing.
  GfxFramebufferConfigure(canvas.framebuffer, 0, 0, scene.samples | kGfxDropDepth);
  GfxBindFramebuffer(canvas.framebuffer);
  AttribStateInit();  // other pictures leave theirs
  UsePixels();
  GfxBindTexture(kGfxTexture2D, 0);
  GfxClearColor(0, 0, 0, 1);
  GfxClear(kGfxColor | kGfxDepth);
  // Must follow the clear, which writes the alpha of 1 that this then protects.
  GfxColorMask(true, true, true, false);  // the picture stays opaque
  scene.draw();
  GfxBindFramebuffer(0);

  Picture picture;
  GfxBindTexture(kGfxTexture2D, canvas.color);
  GfxGetTexImage(kGfxTexture2D, 0, {picture.pixels[0].data(), 4 * picture.pixels.size()});
  GfxPresentFrame();
  return picture;
}

Picture::Pixel ToPixel(const Vec4& color) {
  // Clamped first, since converting a float outside the byte's range is undefined. Adding 0.5
  // rounds: 0.5 becomes 128.
  const auto byte = [](float value) { return uint8_t(std::clamp(value, 0.f, 1.f) * 255 + 0.5f); };
  return {byte(color.x), byte(color.y), byte(color.z), byte(color.w)};
}

}  // namespace gallery
