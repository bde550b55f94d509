/*
 * Queues 1,024 elements with one texture, draws their layers, empties them and presents the frame,
 * all against a twentieth of a frame. The first call also starts the renderer and makes the
 * texture.
 */
#include "bench/ratio.h"
#include "bench/renderer.h"
#include "title/engine/render/gfx.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/draw2d_layers.h"

namespace {

using namespace title;

/// Elements as menus have them: most with pictures of one texture, some turned.
bool DrawElements() {
  static const Static<TextureRecord> texture;
  static const bool isReady = [] {
    bench::StartRenderer();
    *texture = {.width = 256, .height = 256, .target = kGfxTexture2D};
    GfxGenTextures(1, &texture->id);
    return true;
  }();
  // Every eighth element is turned, 128 in all. Neighbours differ in layer, as the 19 layers go
  // round.
  for (int i = 0; i < 1024; ++i) {
    Draw2D({.position = {float(i), 0},
            .source = {0, 0, 64, 32},
            .rotation = {0, 0, i % 8 ? 0 : 0.1f},
            .flags = kDraw2DAnchorCenter | kDraw2DSourceSet,
            .layer = float(i % 19),
            .texture = &texture});
  }
  Draw2DDrawLayers(Draw2DStage::OverScene);
  // Without this the next run would start with this one's elements.
  Draw2DLayersReset();
  GfxPresentFrame();
  return isReady;
}

const bench::Ratio kElements{"1,024 2D elements, to 5 % of a frame", 1, DrawElements, bench::PartOfAFrame(0.05)};

}  // namespace
