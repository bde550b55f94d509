// One picture in four colors: it is drawn small, copied into a texture and, for the negative, turned by the processor.
#include "gallery/scenes.h"
#include "gallery/shapes.h"

using namespace title;

namespace gallery {
namespace {

constexpr int kTileWidth = kWidth / 2, kTileHeight = kHeight / 2;
const Vec4 kWhite{1, 1, 1, 1};
const Vec4 kTints[] = {{1, 0.80f, 0.42f, 1}, {0.50f, 0.95f, 0.85f, 1}, {1, 0.55f, 0.72f, 1}};

void DrawTile(int tile, const Vec4& tint) {
  // Tiles count from left to right, then down: tile 3 begins at (640, 360).
  DrawBox({float(tile % 2 * kTileWidth), float(tile / 2 * kTileHeight), kTileWidth, kTileHeight}, tint);
}

void DrawRenderToTexture() {
  // The other scene changes state of its own, so everything is saved around it and the full
  // viewport comes back with the pop.
  GfxPushAttrib(kGfxAllGroups);
  GfxViewport(0, 0, kTileWidth, kTileHeight);
  kDepth.draw();
  GfxPopAttrib();
  BindNewTexture();
  GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, kTileWidth, kTileHeight, kGfxUnsignedByte, {});
  // Copied before any tile is drawn, because the tiles cover the small picture in the canvas.
  GfxCopyTexSubImage2D(kGfxTexture2D, 0, 0, 0, 0, 0, kTileWidth, kTileHeight);

  UsePixels();
  for (int tile = 0; tile < 3; ++tile) DrawTile(tile, kTints[tile]);
  std::vector<uint8_t> texels(4 * kTileWidth * kTileHeight);
  GfxGetTexImage(kGfxTexture2D, 0, texels);
  // The texture itself turns negative, so the three tinted tiles must be drawn before this.
  for (uint8_t& channel : texels) channel = 255 - channel;
  GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, kTileWidth, kTileHeight, kGfxUnsignedByte, texels);
  DrawTile(3, kWhite);
}

Vec4 LookAtRenderToTexture(float x, float y) {
  // A tile shows the whole picture at half size, so distances double: (700, 400) is in tile 3, 60
  // and 40 from its corner, and looks up (120, 80).
  const int tile = int(x) / kTileWidth + 2 * (int(y) / kTileHeight);
  const Vec4 color = kDepth.look(2 * (x - tile % 2 * kTileWidth), 2 * (y - tile / 2 * kTileHeight));
  return tile == 3 ? kWhite - color : Multiply(color, kTints[tile]);
}

}  // namespace

const Scene kRenderToTexture{"render_to_texture", DrawRenderToTexture, LookAtRenderToTexture};

}  // namespace gallery
