/*
 * Draws 600 tiny quads in a frame, presents it and holds the time against a whole frame. The
 * constructor prepares the geometry streams and 30 pictures once. In each frame a quad reserves
 * four vertices, fills them in and is queued with the header of the next picture.
 */
#include "bench/ratio.h"
#include "bench/scene.h"
#include "title/engine/passes/geometry_streams.h"

namespace {

using namespace title;

constexpr int kEffects = 600, kPictures = 30;

/// Small quads, drawn for real. No two that follow each other can be drawn together.
class Effects {
 public:
  Effects() {
    GeomStreamProgramsCreate();
    GeomStreamBlocksAlloc();
    VertexBufferTaskCreate(0);
    for (int i = 0; i < kPictures; ++i) {
      TextureRecord& picture = pictures_[i];
      picture.target = kGfxTexture2D;
      GfxGenTextures(1, &picture.id);
      GfxBindTexture(kGfxTexture2D, picture.id);
      GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, 1, 1, kGfxUnsignedByte, std::to_array<uint8_t>({9, 9, 9, 9}));
      // Odd pictures add and even ones don't, so neighbours differ in their flags as well as in
      // their texture.
      headers_[i] = {.flags = i % 2 ? +kGeomStreamAdds : 0u, .textures = {&picture}};
    }
  }

  void Draw() {
    // Runs the tasks, the one from VertexBufferTaskCreate among them, before the frame's first
    // vertices are reserved.
    TaskRunFrame();
    scene_.Draw([this] {
      for (int i = 0; i < kEffects; ++i) {
        const std::optional<StreamRecord> vertices = GeomStreamReserve(4);
        constexpr float kSize = 0.01f;
        // The corners go round the edge of the square. All quads lie in the same place and differ
        // in the depth they are queued with.
        std::ranges::copy(std::to_array<Vec3>({{0, 0, -9}, {0, kSize, -9}, {kSize, kSize, -9}, {kSize, 0, -9}}),
                          vertices->positions);
        std::fill_n(vertices->colors, 4, Vec4{1, 1, 1, 1});
        RenderQueueDrawObject(
            {.header = &headers_[i % kPictures], .firstVertex = vertices->first, .depth = -float(i), .count = 4}, 0);
      }
    });
    GfxPresentFrame();
  }

 private:
  // Built before the constructor's body, which already makes textures.
  bench::Scene scene_{1, true};
  Static<TextureRecord[kPictures]> pictures_;
  Static<GeomStreamHeader[kPictures]> headers_;
};

const bench::Ratio kSmallEffects{"600 small effects with changing pictures, to a whole frame", 1,
                                 [] {
                                   static Effects effects;
                                   effects.Draw();
                                 },
                                 bench::PartOfAFrame(1)};

}  // namespace
