/*
 * Checks reservations by their numbers and drawing by the color of single pixels. SetUp makes
 * programs, memory and task before each test. Those that draw write quads with WriteQuad, queue
 * them inside DrawFrame and read the picture back. TaskRunFrame is what moves the streams on to
 * the next bank, so where it is called, or left out, is part of what is tested.
 */
#include "title/engine/passes/geometry_streams.h"

#include "title/engine/core/pause.h"
#include "title/engine/lighting/lights.h"
#include "title/engine/models/model_draw.h"
#include "title/engine/passes/scene_test_util.h"

namespace title {
namespace {

class GeometryStreamsTest : public SceneTest {
 protected:
  void SetUp() override {
    SceneTest::SetUp();
    GeomStreamProgramsCreate();
    GeomStreamBlocksAlloc();
    VertexBufferTaskCreate(0);
    TaskRunFrame();
  }

  /// One texel.
  static TextureRecord MakeTexture(const std::array<uint8_t, 4>& color) {
    TextureRecord texture{.target = kGfxTexture2D};
    GfxGenTextures(1, &texture.id);
    GfxBindTexture(kGfxTexture2D, texture.id);
    GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, 1, 1, kGfxUnsignedByte, color);
    return texture;
  }

  /// Across the whole picture, ten units away.
  static int32_t WriteQuad(const Vec4& color) {
    const std::optional<StreamRecord> vertices = GeomStreamReserve(4);
    for (int i = 0; i < 4; ++i) {
      // The corners go round from the top left: (-1, 1), (-1, -1), (1, -1), (1, 1). Out of turn,
      // the quad's edges would cross.
      const float x = i < 2 ? -1 : 1, y = i % 3 ? -1 : 1;
      vertices->positions[i] = {20 * x, 20 * y, -10};
      vertices->colors[i] = color;
      vertices->normals[i] = {0, 0, 1};
      vertices->tangents[i] = {1, 0, 0};
    }
    return vertices->first;
  }

  void ExpectLitAndRefracting() {
    // The length of 2 is on purpose irregular: the green expected below comes out only if the
    // direction is normalized.
    LightGetParams(4) = {.direction = {0, 0, 2}, .diffuse = {0, 1, 0, 1}};
    const TextureRecord white = MakeTexture({255, 255, 255, 255}), flat = MakeTexture({128, 128, 255, 255});
    const struct {
      GeomStreamHeader header;
      Vec4 behind;
      uint32_t picture;
    } cases[] = {
        {{kGeomStreamNormals | kGeomStreamTangents, {&white, &flat}}, {1, 0, 0, 1}, 0x009900},
        {{kGeomStreamRefracts, {&flat}}, {1, 0, 0, 1}, 0xFF9999},
        {{kGeomStreamRefracts, {&flat}}, {0, 0, 1, 1}, 0x9999FF},
    };
    // Lit: the flat bump faces the light, so 0.6 * 1 of green is 153, or 0x99. Refracting: 0.6 is
    // added to what is behind, so red reaches 1.6 and is cut to 0xFF. Blue after red would fail if
    // the last frame's scene were still shown.
    for (const auto& each : cases) {
      GfxClearColor(each.behind.x, each.behind.y, each.behind.z, 1);
      GfxClear(kGfxColor | kGfxDepth);
      DrawFrame([&each] {
        const int32_t first = WriteQuad({0.6f, 0.6f, 0.6f, 1});
        RenderQueueDrawObject({.header = &each.header, .firstVertex = first, .count = 4}, 0);
      });
      EXPECT_EQ(Pixel(kScreenWidth / 2, kScreenHeight / 2) & 0xFFFFFF, each.picture);
      TaskRunFrame();
    }
  }
};

TEST_F(GeometryStreamsTest, ReserveUpToTheirEnd) {
  EXPECT_EQ(GeomStreamReserve(127990)->first, 0);
  EXPECT_FALSE(GeomStreamReserve(-1));
  // 10 are left, but one has to stay free. A refusal takes nothing, so the next 9 still begin at
  // 127990.
  EXPECT_FALSE(GeomStreamReserve(10));
  EXPECT_EQ(GeomStreamReserve(9)->first, 127990);
  EXPECT_FALSE(GeomStreamReserve(1));

  const std::span<u16> indices = GeomStreamIndexPtr();
  GeomStreamIndexAdvance(100);
  EXPECT_EQ(GeomStreamIndexPtr().data(), indices.data() + 100);
  TaskRunFrame();
  EXPECT_EQ(GeomStreamReserve(1)->first, 0);
  // The other bank has arrays of its own; one more frame leads back to the first, with no indices
  // taken.
  EXPECT_NE(GeomStreamIndexPtr().data(), indices.data());
  TaskRunFrame();
  EXPECT_EQ(GeomStreamIndexPtr().data(), indices.data());

  TaskDestroyAll();
  EXPECT_FALSE(GeomStreamReserve(1));
  EXPECT_TRUE(GeomStreamIndexPtr().empty());
  GeomStreamBlocksFree();
}

TEST_F(GeometryStreamsTest, AreEmptyInEachFrameOfAPause) {
  PauseTaskCreate();
  PauseStateAllow();
  PauseRequest(PauseCommand::Pause);
  TaskRunFrame();
  ASSERT_TRUE(PauseIsActive());
  for (int frame = 0; frame < 3; ++frame) {
    // The second round would give 10 if nothing emptied the streams during the pause.
    EXPECT_EQ(GeomStreamReserve(10)->first, 0);
    TaskRunFrame();
  }
}

TEST_F(GeometryStreamsTest, DrawTheirQuads) {
  // The batches have to turn blending on by themselves.
  GfxDisable(kGfxBlend);
  const GeomStreamHeader mixing{}, adding{.flags = kGeomStreamAdds};
  DrawFrame([&] {
    const int32_t red = WriteQuad({1, 0, 0, 1});
    const int32_t green = WriteQuad({0, 1, 0, 0.25f});
    const int32_t blue = WriteQuad({0, 0, 1, 1});
    const int32_t unseen = WriteQuad({1, 1, 1, 0});
    RenderQueueDrawObject({.header = &mixing, .firstVertex = red, .depth = -3, .count = 4}, 0);
    RenderQueueDrawObject({.header = &mixing, .firstVertex = green, .depth = -2, .count = 4}, 0);
    RenderQueueDrawObject({.header = &adding, .firstVertex = blue, .depth = -1, .count = 4}, 0);
    RenderQueueDrawObject({.header = &adding, .firstVertex = unseen, .count = 4}, 0);
  });
  // Green of alpha 0.25 leaves 0.75 of the red, then blue is added in full: 0.75, 0.25 and 1 make
  // 0xBF40FF. The last quad has alpha 0 and leaves no trace.
  EXPECT_EQ(Pixel(kScreenWidth / 2, kScreenHeight / 2) & 0xFFFFFF, 0xBF40FFu);
}

/// When a file can't be read the title goes on drawing, but doesn't update any more.
TEST_F(GeometryStreamsTest, AreDrawnAgainWithoutAnUpdate) {
  GfxDisable(kGfxBlend);
  const GeomStreamHeader mixing{};
  for (const Vec4& color : {Vec4{1, 0, 0, 1}, Vec4{0, 0, 1, 1}}) {
    DrawFrame([&] {
      const int32_t quad = WriteQuad(color);
      // No TaskRunFrame comes between the two, so the counts must be emptied without the task's
      // update.
      EXPECT_EQ(quad, 0);
      RenderQueueDrawObject({.header = &mixing, .firstVertex = quad, .count = 4}, 0);
    });
  }
  // Blue shows that the second frame was uploaded too, over the red at the same vertices.
  EXPECT_EQ(Pixel(kScreenWidth / 2, kScreenHeight / 2) & 0xFFFFFF, kBlue & 0xFFFFFF);
}

/// Batches with one header that can't be joined, of which only the second is large.
TEST_F(GeometryStreamsTest, LargeBatchesLeaveTheDepthTestAsItWas) {
  const GeomStreamHeader smoke{.flags = kGeomStreamOffscreen};
  DrawFrame([&smoke] {
    const int32_t few = WriteQuad({1, 0, 0, 1});
    // Puts the second batch at vertex 4 + 65536 = 65540, more than a 16-bit index can hold.
    GeomStreamReserve(0x10000);
    const int32_t many = WriteQuad({0, 0, 1, 1});
    for (int i = 1; i < 100; ++i) WriteQuad({0, 0, 1, 1});
    RenderQueueDrawObject({.header = &smoke, .firstVertex = few, .depth = -2, .count = 4}, 0);
    RenderQueueDrawObject({.header = &smoke, .firstVertex = many, .depth = -1, .count = 400}, 0);
  });
  EXPECT_EQ(Pixel(kScreenWidth / 2, kScreenHeight / 2) & 0xFFFFFF, kBlue & 0xFFFFFF);

  const SquareBank bank(0, {{{1, 0, 0, 1}}, {{0, 1, 0, 1}}});
  GfxClear(kGfxColor | kGfxDepth);
  // The nearer, red square is drawn first, so green would cover it if the depth test were off.
  for (const int model : {0, 1}) {
    PlaceAt({0, 0, -10.f - float(model)});
    ModelDrawImmediate(model);
  }
  EXPECT_EQ(Pixel(kScreenWidth / 2, kScreenHeight / 2) & 0xFFFFFF, kRed & 0xFFFFFF);
}

/// Dense smoke in the middle of the picture, ten units away.
TEST_F(GeometryStreamsTest, LargeBatchesHideWhatLaterLayersHaveBehindThem) {
  const GeomStreamHeader smoke{.flags = kGeomStreamOffscreen};
  const SquareBank bank(0, {{{0, 1, 0, 1}}});
  DrawFrame([&smoke] {
    const int32_t first = WriteQuad({0, 0, 1, 1});
    for (int i = 1; i < 100; ++i) WriteQuad({0, 0, 1, 1});
    RenderQueueDrawObject({.header = &smoke, .firstVertex = first, .count = 400}, 0);
    RenderSetDrawLayer(1);
    // The first place is behind the smoke at -10 and stays hidden only if the smoke left its depth
    // in the picture; the second is in front of it.
    for (const Vec3& place : {Vec3{0, 0, -12}, Vec3{4, 0, -8}}) {
      PlaceAt(place);
      RenderDrawModelById(0);
    }
  });
  EXPECT_EQ(Pixel(kScreenWidth / 2, kScreenHeight / 2) & 0xFFFFFF, kBlue & 0xFFFFFF);
  EXPECT_EQ(Pixel(kScreenWidth / 2 + kScreenHeight / 4, kScreenHeight / 2) & 0xFFFFFF, kGreen & 0xFFFFFF);
}

TEST_F(GeometryStreamsTest, AreLitAndRefractThePicture) { ExpectLitAndRefracting(); }

TEST_F(GeometryStreamsTest, DoSoWhenTheTitlesProgramsDontCompile) {
  const Static<Ptr<const char>[4]> vertexPrograms { 0x82537554 }, fragmentPrograms{0x82537564};
  const Static<char[2]> nonsense;
  nonsense[0] = '?';
  // With pointers of 4 bytes, entry 2 from 0x82537554 is 0x8253755C, the refracting vertex text,
  // and entry 1 from 0x82537564 is 0x82537568, the lit fragment text. So each pair has one text
  // that fails.
  vertexPrograms[2] = fragmentPrograms[1] = &nonsense[0];
  GeomStreamProgramsCreate();
  ExpectLitAndRefracting();
  EXPECT_EQ(GeomStreamLitColor(), (Vec3{1, 1, 1}));
}

}  // namespace
}  // namespace title
