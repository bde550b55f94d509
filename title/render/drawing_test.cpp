// Draws in every way that callers have, and looks at the picture.
#include <gmock/gmock.h>

#include "title/render/context.h"
#include "title/render/gfx.h"

namespace title {
namespace {

using graphics::Adopt;
using graphics::Reference;

constexpr int kSize = 16;
constexpr graphics::FormatCode kColorFormat{0x18280186};
constexpr uint32_t kBlack = 0xFF000000, kRed = 0xFFFF0000, kGreen = 0xFF00FF00, kBlue = 0xFF0000FF;

// The two colours are the same opaque blue, as floats and as 0xAARRGGBB, so ways that read either
// one should give kBlue.
struct Vertex {
  Vec3 position;
  Vec4 color{0, 0, 1, 1};
  u32 packedColor = 0xFF0000FF;
};
const Vertex kTopLeft{{-1, 1, 0}}, kBottomLeft{{-1, -1, 0}}, kBottomRight{{1, -1, 0}}, kTopRight{{1, 1, 0}};

/// Draws to 16 x 16 black pixels.
class DrawingTest : public testing::Test {
 protected:
  void SetUp() override {
    InitVideoDevice();
    GfxInitBuiltinPrograms();
    device->SetRenderTarget(target);
    GfxViewport(0, 0, kSize, kSize);
    GfxClearColor(0, 0, 0, 1);
    GfxClear(kGfxColor);
  }

  /// 0xAARRGGBB, row by row.
  std::vector<uint32_t> Picture() {
    device->Resolve(graphics::kResolveTarget0, {}, picture);
    const graphics::Texture::Level level = picture->Lock(0);
    const auto* const pixels = static_cast<const u32*>(level.texels);
    // Takes the rows as lying end to end, 256 texels for 16 x 16, and copies them because the
    // texels may be read only between Lock and Unlock.
    std::vector<uint32_t> result(pixels, pixels + kSize * kSize);
    picture->Unlock(0, 0, false);
    return result;
  }
  // Resolves the whole picture anew, so it shows what was drawn up to this call. (2, 12) is
  // element 12 * 16 + 2 = 194.
  uint32_t Pixel(int x, int y) { return Picture()[y * kSize + x]; }

  const Reference<graphics::Surface> target = Adopt(graphics::Surface::Create(kSize, kSize, kColorFormat));
  const Reference<graphics::Texture> picture =
      Adopt(graphics::Texture::Create({.width = kSize, .height = kSize, .format = kColorFormat}));
};

/// A buffer that is bound now.
uint32_t MakeBuffer(uint32_t target, const void* data, size_t size) {
  u32 id;
  GfxGenBuffers(1, &id);
  // GfxBufferData fills what is bound to the target, so the bind comes first; callers count on it
  // staying bound.
  GfxBindBuffer(target, id);
  GfxBufferData(target, uint32_t(size), data);
  return id;
}

void SetArrays(const void* positions, int stride, const void* colors) {
  GfxVertexPointer(3, kGfxFloat, stride, positions);
  GfxColorPointer(4, kGfxFloat, stride, colors);
}

TEST_F(DrawingTest, EveryWayDrawsTheSame) {
  struct Shape {
    uint32_t mode;
    std::vector<Vertex> vertices;
    std::vector<std::pair<int, int>> blue, black;
  };
  // Pixel x has its centre at -1 + (x + 0.5) / 8, row y at 1 - (y + 0.5) / 8. (2, 12) is thus at
  // (-0.69, -0.56), below the triangle's diagonal, and (13, 3) at (0.69, 0.56), above it. Lines
  // run close to pixel centres: 0.06 is 7.52 rows down, in row 7, and -0.94 falls in column 0 or
  // row 15. In the line strip, (7, 7) is where a line from its end back to its start would pass,
  // so black there shows that it stays open.
  const Shape shapes[] = {
      {kGfxTriangles, {kTopLeft, kBottomLeft, kBottomRight}, {{2, 12}}, {{13, 3}}},
      {kGfxTriangleStrip, {kTopLeft, kBottomLeft, kTopRight, kBottomRight}, {{2, 12}, {13, 3}}, {}},
      {kGfxTriangleFan, {kTopLeft, kBottomLeft, kBottomRight, kTopRight}, {{2, 12}, {13, 3}}, {}},
      {kGfxQuads, {kTopLeft, kBottomLeft, kBottomRight, kTopRight}, {{2, 12}, {13, 3}}, {}},
      {kGfxPolygon,
       {{{0, 1, 0}}, {{-1, 0, 0}}, kBottomLeft, kBottomRight, {{1, 0, 0}}},
       {{2, 12}, {13, 12}, {7, 2}},
       {{1, 1}, {14, 1}}},
      {kGfxLines, {{{-1, 0.06f, 0}}, {{1, 0.06f, 0}}}, {{1, 7}, {14, 7}}, {{1, 5}, {14, 9}}},
      {kGfxLineStrip, {{{-0.94f, 1, 0}}, {{-0.94f, -0.94f, 0}}, {{1, -0.94f, 0}}}, {{0, 7}, {7, 15}}, {{7, 7}}},
  };
  struct Way {
    const char* name;
    // A plain function pointer, so the ways can't capture; kStride works in them because it is
    // constexpr.
    void (*draw)(uint32_t mode, const std::vector<Vertex>& vertices);
  };
  constexpr int kStride = sizeof(Vertex);
  const Way ways[] = {
      {"one by one",
       [](uint32_t mode, const std::vector<Vertex>& vertices) {
         GfxBegin(mode);
         for (const Vertex& vertex : vertices) {
           GfxColor4ub(0, 0, 255, 255);
           GfxVertex3f(vertex.position.x, vertex.position.y, vertex.position.z);
         }
         GfxEnd();
       }},
      {"arrays",
       [](uint32_t mode, const std::vector<Vertex>& vertices) {
         SetArrays(&vertices[0].position, kStride, &vertices[0].color);
         GfxDrawVertices(mode, 0, int(vertices.size()));
       }},
      {"indices into arrays",
       [](uint32_t mode, const std::vector<Vertex>& vertices) {
         // The vertices are stored backwards and the indices run backwards too, 2, 1, 0 for a
         // triangle, so the drawn order is that of the shape again.
         const std::vector<Vertex> backwards(vertices.rbegin(), vertices.rend());
         std::vector<u16> indices;
         for (size_t i = vertices.size(); i > 0; --i) indices.push_back(uint16_t(i - 1));
         SetArrays(&backwards[0].position, kStride, &backwards[0].color);
         GfxDrawElements(mode, int(indices.size()), kGfxUnsignedShort, indices.data());
       }},
      {"a buffer for each array",
       [](uint32_t mode, const std::vector<Vertex>& vertices) {
         std::vector<Vec3> positions(1);  // draws don't begin with the first
         for (const Vertex& vertex : vertices) positions.push_back(vertex.position);
         // As many as the positions, with the unused first one, so that one start index fits both
         // arrays.
         const std::vector<Vec4> colors(positions.size(), {0, 0, 1, 1});
         MakeBuffer(kGfxArrayBuffer, positions.data(), positions.size() * sizeof(Vec3));
         GfxVertexPointer(3, kGfxFloat, 0, BufferOffset(0));
         MakeBuffer(kGfxArrayBuffer, colors.data(), colors.size() * sizeof(Vec4));
         GfxColorPointer(4, kGfxFloat, 0, BufferOffset(0));
         // Each pointer call has kept the buffer bound at that time, so both arrays should still
         // find theirs after this.
         GfxBindBuffer(kGfxArrayBuffer, 0);
         GfxDrawVertices(mode, 1, int(vertices.size()));
       }},
      {"a buffer with a vertex format",
       [](uint32_t mode, const std::vector<Vertex>& vertices) {
         struct Formatted {
           Vec3 position, normal;
           Vec4 color;
         };
         std::vector<Formatted> formatted;
         // The first index is a filler that the draw skips with its offset of 2 bytes: a triangle
         // has 0, 0, 1, 2 and draws 0, 1, 2.
         std::vector<u16> indices(1);
         for (const Vertex& vertex : vertices) {
           indices.push_back(uint16_t(formatted.size()));
           formatted.push_back({vertex.position, {}, vertex.color});
         }
         MakeBuffer(kGfxArrayBuffer, formatted.data(), formatted.size() * sizeof(Formatted));
         // Goes to the buffer bound as kGfxArrayBuffer, so it has to follow that MakeBuffer. The
         // flags match Formatted: 12 bytes of position, 12 of normal, then the colour at 24.
         GfxBufferVertexFormat(kVertexPosition | kVertexNormal | kVertexColor);
         MakeBuffer(kGfxElementArrayBuffer, indices.data(), indices.size() * sizeof(u16));
         SetArrays(BufferOffset(0), sizeof(Formatted), BufferOffset(24));
         GfxUseBufferVertexFormat(true);
         GfxDrawElements(mode, int(vertices.size()), kGfxUnsignedShort, BufferOffset(sizeof(u16)));
         GfxUseBufferVertexFormat(false);
       }},
      {"a buffer without one",
       [](uint32_t mode, const std::vector<Vertex>& vertices) {
         struct Plain {
           Vec3 position;
           u32 color;
         };
         std::vector<Plain> plain;
         for (const Vertex& vertex : vertices) plain.push_back({vertex.position, vertex.packedColor});
         MakeBuffer(kGfxArrayBuffer, plain.data(), plain.size() * sizeof(Plain));
         GfxVertexPointer(3, kGfxFloat, sizeof(Plain), BufferOffset(0));
         // Without a vertex format the layout comes from the pointers: the colour follows 12 bytes
         // of position, and vertices are 16 bytes apart.
         GfxColorPointer(4, kGfxUnsignedByte, sizeof(Plain), BufferOffset(12));
         GfxDrawVertices(mode, 0, int(vertices.size()));
       }},
  };
  GfxPrepareDraw();
  for (const Shape& shape : shapes) {
    for (const Way& way : ways) {
      SCOPED_TRACE(testing::Message() << "mode " << shape.mode << ", " << way.name);
      GfxClear(kGfxColor);
      GfxEnableClientState(kGfxVertexArray);
      GfxEnableClientState(kGfxColorArray);
      way.draw(shape.mode, shape.vertices);
      GfxDisableClientState(kGfxVertexArray);
      GfxDisableClientState(kGfxColorArray);
      // With a buffer still bound, the next way's plain pointers would count as offsets into it.
      GfxBindBuffer(kGfxArrayBuffer, 0);
      GfxBindBuffer(kGfxElementArrayBuffer, 0);
      for (const auto& [x, y] : shape.blue) EXPECT_EQ(Pixel(x, y), kBlue) << x << ", " << y;
      for (const auto& [x, y] : shape.black) EXPECT_EQ(Pixel(x, y), kBlack) << x << ", " << y;
    }
  }
}

}  // namespace
}  // namespace title
