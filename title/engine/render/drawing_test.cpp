// Draws in every way that callers have, and looks at the picture.
#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

constexpr int kSize = 16;

struct Vertex {
  Vec3 position;
  Vec4 color{0, 0, 1, 1};
  // Blue as the vertex buffer below is read: alpha, red, green and blue from the top byte down.
  // Colors in client memory have red and blue the other way round, see packedBlue.
  u32 packedColor = 0xFF0000FF;
};
const Vertex kTopLeft{{-1, 1, 0}}, kBottomLeft{{-1, -1, 0}}, kBottomRight{{1, -1, 0}}, kTopRight{{1, 1, 0}};

class DrawingTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    // Comes after the base class's own setup. The whole picture is now 16 by 16 pixels, so a pixel
    // is 0.125 wide in coordinates from -1 to 1, and checks can name single pixels.
    GfxViewport(0, 0, kSize, kSize);
  }
};

/// A buffer that is bound now.
uint32_t MakeBuffer(uint32_t target, const void* data, size_t size) {
  u32 id;
  GfxGenBuffers(1, &id);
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
  // Pixels are counted from the top left. The first triangle fills the half below the diagonal, so
  // (2, 12) is blue and (13, 3) black. The lines lie near the middle of a pixel row or column: a
  // height of 0.06 is (1 - 0.06) / 2 * 16 = 7.52 from the top, which is row 7.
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
  // A way must draw the vertices in the mode that it is given and may leave buffers bound; the
  // loop at the end unbinds them. The lambdas capture nothing, so they convert to plain function
  // pointers.
  struct Way {
    const char* name;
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
         // Vertices and indices are both reversed, which gives the shape's own order again: for
         // three vertices the indices are 2, 1, 0, and index 2 is the first vertex of the shape.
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
         const std::vector<Vec4> colors(positions.size(), {0, 0, 1, 1});
         MakeBuffer(kGfxArrayBuffer, positions.data(), positions.size() * sizeof(Vec3));
         GfxVertexPointer(3, kGfxFloat, 0, BufferOffset(0));
         MakeBuffer(kGfxArrayBuffer, colors.data(), colors.size() * sizeof(Vec4));
         GfxColorPointer(4, kGfxFloat, 0, BufferOffset(0));
         // The pointers keep the buffers that were bound when they were set, so the draw needs no
         // binding.
         GfxBindBuffer(kGfxArrayBuffer, 0);
         // Starts at 1 to skip the extra element at the front of both buffers.
         GfxDrawVertices(mode, 1, int(vertices.size()));
       }},
      {"a buffer with a vertex format",
       [](uint32_t mode, const std::vector<Vertex>& vertices) {
         struct Formatted {
           Vec3 position, normal;
           Vec4 color;
         };
         std::vector<Formatted> formatted;
         // One index too many at the front, for the draw to skip: three vertices give 0, 0, 1, 2,
         // and the draw starts at byte 2.
         std::vector<u16> indices(1);
         for (const Vertex& vertex : vertices) {
           indices.push_back(uint16_t(formatted.size()));
           formatted.push_back({vertex.position, {}, vertex.color});
         }
         MakeBuffer(kGfxArrayBuffer, formatted.data(), formatted.size() * sizeof(Formatted));
         // Belongs to the buffer that is bound, so it follows MakeBuffer. The flags name the
         // members of Formatted in their order.
         GfxBufferVertexFormat(kVertexPosition | kVertexNormal | kVertexColor);
         MakeBuffer(kGfxElementArrayBuffer, indices.data(), indices.size() * sizeof(u16));
         // The color follows position and normal, 12 bytes each, hence 24.
         SetArrays(BufferOffset(0), sizeof(Formatted), BufferOffset(24));
         GfxUseBufferVertexFormat(true);
         GfxDrawElements(mode, int(vertices.size()), kGfxUnsignedShort, BufferOffset(sizeof(u16)));
         // The switch outlasts the draw, and the next way has a buffer without a format.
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
         // Four bytes after the position's 12. The vertex is 16 bytes in all, which is the stride.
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
      // The ways that draw from client memory pass addresses. With a buffer still bound, these
      // would be taken as offsets into it.
      GfxBindBuffer(kGfxArrayBuffer, 0);
      GfxBindBuffer(kGfxElementArrayBuffer, 0);
      for (const auto& [x, y] : shape.blue) EXPECT_EQ(Pixel(x, y), kBlue) << x << ", " << y;
      for (const auto& [x, y] : shape.black) EXPECT_EQ(Pixel(x, y), kBlack) << x << ", " << y;
    }
  }
}

const Vec3 kWholePicture[] = {{-1, 1, 0}, {-1, -1, 0}, {1, -1, 0}, {1, 1, 0}};

/// Positions from an array, everything else as it is.
void DrawPositions() {
  GfxEnableClientState(kGfxVertexArray);
  GfxVertexPointer(3, kGfxFloat, 0, kWholePicture);
  GfxPrepareDraw();
  GfxDrawVertices(kGfxQuads, 0, 4);
  GfxDisableClientState(kGfxVertexArray);
}

TEST_F(DrawingTest, CurrentColorHoldsWhereNoArrayIsEnabled) {
  GfxColor4f(1, 0, 0, 1);
  DrawPositions();
  EXPECT_EQ(Pixel(), kRed);

  GfxBegin(kGfxLines);  // above the picture
  GfxColor4ubv(std::array<uint8_t, 4>{0, 255, 0, 255}.data());
  GfxVertex3f(-1, 2, 0);
  // The last color of a batch stays current after GfxEnd, so the next draw is blue, not the green
  // of the first vertex.
  GfxColor4f(0, 0, 1, 1);
  GfxVertex3f(1, 2, 0);
  GfxEnd();
  DrawPositions();
  EXPECT_EQ(Pixel(), kBlue);

  const Vec4 green[4] = {{0, 1, 0, 1}, {0, 1, 0, 1}, {0, 1, 0, 1}, {0, 1, 0, 1}};
  GfxEnableClientState(kGfxColorArray);
  GfxColorPointer(4, kGfxFloat, 0, green);
  // The current color is red now, but the enabled array must win.
  GfxColor4f(1, 0, 0, 1);
  DrawPositions();
  EXPECT_EQ(Pixel(), kGreen);

  // Alpha, blue, green, red from the top byte down: the order for client memory.
  const u32 packedBlue[4] = {0xFFFF0000, 0xFFFF0000, 0xFFFF0000, 0xFFFF0000};
  GfxColorPointer(4, kGfxUnsignedByte, 0, packedBlue);
  DrawPositions();
  EXPECT_EQ(Pixel(), kBlue);
}

TEST_F(DrawingTest, ABufferThatWasDrawnFromShowsItsNewData) {
  Vec4 colors[4];
  const auto fill = [&colors](const Vec4& color) {
    std::ranges::fill(colors, color);
    GfxBufferData(kGfxArrayBuffer, sizeof colors, colors);
  };
  // Null data only makes room; the colors come with the first fill.
  const uint32_t buffer = MakeBuffer(kGfxArrayBuffer, nullptr, sizeof colors);
  fill({1, 0, 0, 1});
  GfxEnableClientState(kGfxColorArray);
  GfxColorPointer(4, kGfxFloat, 0, BufferOffset(0));
  GfxBindBuffer(kGfxArrayBuffer, 0);
  DrawPositions();
  EXPECT_EQ(Pixel(), kRed);
  // Only the buffer's data changes here. The color pointer isn't set again and must still lead to
  // the new colors.
  GfxBindBuffer(kGfxArrayBuffer, buffer);
  fill({0, 0, 1, 1});
  GfxBindBuffer(kGfxArrayBuffer, 0);
  DrawPositions();
  EXPECT_EQ(Pixel(), kBlue);
}

TEST_F(DrawingTest, EveryBatchReadsArraysFromTheirFirstElement) {
  const Vec4 colors[4] = {{0, 0, 1, 1}, {0, 0, 1, 1}, {0, 0, 1, 1}, {0, 0, 1, 1}};
  MakeBuffer(kGfxArrayBuffer, colors, sizeof colors);
  GfxEnableClientState(kGfxColorArray);
  GfxColorPointer(4, kGfxFloat, 0, BufferOffset(0));
  GfxBindBuffer(kGfxArrayBuffer, 0);
  // The buffer holds just the four colors of one quad. A later batch that read on from where its
  // own vertices lie, say from element 4, would be past the end.
  for (int batch = 0; batch < 3; ++batch) {
    GfxClear(kGfxColor);
    GfxBegin(kGfxQuads);
    for (const Vec3& corner : kWholePicture) GfxVertex3f(corner.x, corner.y, corner.z);
    GfxEnd();
    EXPECT_EQ(Pixel(), kBlue) << batch;
  }
}

TEST_F(DrawingTest, ProgramsReadWhatTheVertexFormatHolds) {
  // Moves halfway to the vertex of the second buffer; an instance is a step to the right.
  u32 program;
  GfxGenPrograms(1, &program);
  GfxBindProgram(kGfxVertexProgram, program);
  GfxProgramString(kGfxVertexProgram, R"(
void main(float3 position : POSITION0, float3 other : POSITION1, float2 first : TEXCOORD0, float2 second : TEXCOORD1,
          float2 third : TEXCOORD2, float2 fourth : TEXCOORD3, float2 otherSecond : TEXCOORD5,
          float instance : BLENDINDICES, out float4 place : POSITION, out float4 color : COLOR0) {
  place = float4((position + other) / 2 + float3(instance / 16, 0, 0), 1);
  color = float4(first.x, second.x, third.x + fourth.x, otherSecond.y);
})");
  GfxEnable(kGfxVertexProgram);

  struct Formatted {
    Vec3 position;
    Vec4 tangent;
    Vec2 coordinates[3];
  };
  // The left half of the picture is between the two.
  std::vector<Formatted> near, far;
  for (const Vec3& corner : kWholePicture) {
    // Left and right edges are at -2 and 0. Halfway to the other buffer's 0 they come to -1 and 0,
    // which is pixels 0 to 7 of 16.
    near.push_back({{corner.x - 1, corner.y, 0}, {}, {{0.2f, 0.4f}, {0.6f, 0.8f}, {0, 0}}});
    far.push_back({{0, corner.y, 0}, {}, {{0.2f, 0.4f}, {0.6f, 0.8f}, {0, 0}}});
  }
  // 7 is three bits in a row, one for each set of coordinates. The vertex is 12 + 16 + 3 * 8 = 52
  // bytes.
  const uint32_t format = kVertexPosition | kVertexTangent | 7 * kVertexTextureCoordinates;
  ASSERT_EQ(VertexFormatSize(format), sizeof(Formatted));
  // Works on the buffer that is bound at the time, so it is called while the near buffer is. Set 1
  // starts at 12 + 16 + 8 = 36 bytes.
  const auto setCoordinates = [](uint32_t unit, int set) {
    GfxClientActiveTexture(kGfxTexture0 + unit);
    GfxEnableClientState(kGfxTexCoordArray);
    GfxTexCoordPointer(2, kGfxFloat, sizeof(Formatted), BufferOffset(offsetof(Formatted, coordinates) + 8 * set));
  };
  GfxEnableClientState(kGfxVertexArray);
  GfxEnableVertexAttribArray(1);
  MakeBuffer(kGfxArrayBuffer, near.data(), near.size() * sizeof(Formatted));
  GfxBufferVertexFormat(format);
  GfxVertexPointer(3, kGfxFloat, sizeof(Formatted), BufferOffset(0));
  // Units 0 and 1 read each other's sets, so the test shows whether the pointer's offset counts
  // and not just the unit's number.
  setCoordinates(0, 1);
  setCoordinates(1, 0);
  setCoordinates(2, 2);
  MakeBuffer(kGfxArrayBuffer, far.data(), far.size() * sizeof(Formatted));
  GfxBufferVertexFormat(format);
  GfxVertexAttribPointer(1, 3, kGfxFloat, sizeof(Formatted), BufferOffset(0));
  GfxUseBufferVertexFormat(true);

  GfxPrepareDraw();
  // Attribute 7 reaches the program as `instance`. At 0 nothing is moved.
  GfxVertexAttrib1s(7, 0);
  GfxDrawVertices(kGfxQuads, 0, 4);
  // Alpha, red, green, blue: red is 0.6 (0x99) from set 1, green 0.2 (0x33) from set 0, blue 0 +
  // 0.2 from units 2 and 3, alpha 0.4 (0x66) from the second buffer.
  constexpr uint32_t kExpected = 0x66993333;  // a unit without an array reads the first coordinates
  EXPECT_EQ(Pixel(0, 8), kExpected);
  EXPECT_EQ(Pixel(7, 8), kExpected);
  EXPECT_EQ(Pixel(9, 8), kBlack);
  for (const int16_t instance : {4, 24}) {  // 24 is the first that isn't kept ready
    GfxClear(kGfxColor);
    GfxVertexAttrib1s(7, instance);
    GfxDrawVertices(kGfxQuads, 0, 4);
    // An instance moves the quad by 1/16, half a pixel: 4 moves it by 2 pixels and 24 by 12, so
    // the pixel before is black and that one is drawn.
    EXPECT_EQ(Pixel(instance / 2 - 1, 8), kBlack);
    EXPECT_EQ(Pixel(instance / 2, 8), kExpected);
  }
}

TEST_F(DrawingTest, ABatchDrawsTheVerticesThatItHasRoomFor) {
  const auto drawTriangles = [](int count) {
    GfxClear(kGfxColor);
    GfxBegin(kGfxTriangles);
    GfxColor4f(0, 0, 1, 1);
    for (int i = 0; i < count; ++i) {
      // Size 4 gives corners at -1 and 3, which cover the whole picture; size 0 puts all three
      // corners on one point.
      const float size = i == count - 1 ? 4 : 0;  // only the last can be seen
      GfxVertex3f(-1, -1, 0);
      GfxVertex3f(size - 1, -1, 0);
      GfxVertex3f(-1, size - 1, 0);
    }
    GfxEnd();
  };
  // 682 triangles are 2046 vertices and all of them fit. One more makes 2049, and the triangle
  // that falls away is the last, the only one to be seen.
  drawTriangles(682);
  EXPECT_EQ(Pixel(), kBlue);
  drawTriangles(683);
  EXPECT_EQ(Pixel(), kBlack);
}

TEST_F(DrawingTest, WhatCantBeDrawnIsLeftOut) {
  const u16 indices[] = {0, 1, 2, 3};
  // Four equal points cover no pixel. Had one of the refused calls below set the vertex array to
  // them, the draw at the end would stay black.
  const Vec3 nowhere[4] = {};
  GfxColor4f(0, 0, 1, 1);
  GfxEnableClientState(kGfxVertexArray);
  GfxVertexPointer(3, kGfxFloat, 0, kWholePicture);
  // None of these changes an array.
  GfxVertexPointer(3, kGfxUnsignedShort, 0, nowhere);
  GfxVertexPointer(5, kGfxFloat, 0, nowhere);
  GfxVertexPointer(3, kGfxFloat, -12, nowhere);
  GfxVertexAttribPointer(16, 3, kGfxFloat, 0, nowhere);
  GfxEnableVertexAttribArray(16);
  GfxClientActiveTexture(kGfxTexture0 + 8);
  GfxMultiTexCoord(kGfxTexture0 + 8, 0, 0);
  GfxVertexAttrib1s(16, 1);
  GfxPrepareDraw();

  GfxDrawVertices(kGfxQuads, 0, 0);
  GfxDrawVertices(kGfxQuads, 0, -4);
  // First plus count wraps to 3 in 32 bits, so a check of the sum alone would let this pass.
  GfxDrawVertices(kGfxQuads, 0xFFFFFFFF, 4);
  // The indices are there, but draws take no byte indices.
  GfxDrawElements(kGfxQuads, 4, kGfxUnsignedByte, indices);
  MakeBuffer(kGfxElementArrayBuffer, indices, sizeof indices);
  GfxDrawElements(kGfxQuads, 4, kGfxUnsignedShort, BufferOffset(2));  // one index too many
  // Offset plus 8 bytes of indices wraps to 6 in 32 bits, which would seem to lie inside the
  // buffer of 8.
  GfxDrawElements(kGfxQuads, 4, kGfxUnsignedShort, BufferOffset(0xFFFFFFFE));
  MakeBuffer(kGfxElementArrayBuffer, nullptr, 0);
  GfxDrawElements(kGfxQuads, 4, kGfxUnsignedShort, BufferOffset(0));
  GfxBindBuffer(kGfxElementArrayBuffer, 0);
  while (GfxRingAllocVertices(16)) continue;
  // The loop above has used up the vertex memory, so there is no room for positions from client
  // memory and the draw is dropped.
  GfxDrawVertices(kGfxQuads, 0, 4);
  EXPECT_EQ(Pixel(), kBlack);

  // The next frame has vertex memory again. The vertex array is still the one set at the start, so
  // this draw works.
  GfxPresentFrame();
  GfxClear(kGfxColor);
  GfxColor4f(0, 0, 1, 1);
  GfxDrawElements(kGfxQuads, 4, kGfxUnsignedShort, indices);
  EXPECT_EQ(Pixel(), kBlue);
}

TEST_F(DrawingTest, SavedArraysComeBack) {
  GfxColor4f(0, 0, 1, 1);
  GfxEnableClientState(kGfxVertexArray);
  MakeBuffer(kGfxArrayBuffer, kWholePicture, sizeof kWholePicture);
  GfxVertexPointer(3, kGfxFloat, 0, BufferOffset(0));
  GfxBindBuffer(kGfxArrayBuffer, 0);

  // A pop without a push must change nothing: the array set above is needed at the end.
  GfxPopClientAttrib();  // there is nothing to bring back
  GfxPushClientAttrib(kGfxClientArrays);
  const Vec3 nowhere[4] = {};
  GfxVertexPointer(3, kGfxFloat, 0, nowhere);
  GfxPushClientAttrib(1);
  GfxDisableClientState(kGfxVertexArray);
  // Ends the push of group 1, which holds no arrays. The vertex array stays disabled and pointing
  // nowhere, so the draw below is black.
  GfxPopClientAttrib();  // another group
  GfxPrepareDraw();
  GfxDrawVertices(kGfxQuads, 0, 4);
  EXPECT_EQ(Pixel(), kBlack);
  // Brings back the enabled array together with its pointer into the buffer, although that buffer
  // isn't bound any more.
  GfxPopClientAttrib();
  GfxBegin(kGfxPoints);  // changes no array either
  GfxVertex3f(0, 2, 0);
  GfxEnd();
  GfxDrawVertices(kGfxQuads, 0, 4);
  EXPECT_EQ(Pixel(), kBlue);
}

}  // namespace
}  // namespace title
