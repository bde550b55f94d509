/*
 * Draws one quad over a blue picture under many state settings and compares a single pixel with a
 * color worked out by hand. The fixture provides a small target with known clear values. The table
 * test wraps its settings in a push and a pop, so its cases don't depend on one another, and draws
 * again after the pop to see that the device has recovered too.
 */
#include "title/engine/render/render_state.h"

#include <functional>

#include "title/engine/render/matrix.h"
#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

using graphics::Adopt;
using graphics::Surface;

constexpr uint32_t kSize = 16;

/// 16 x 16 pixels with a depth buffer.
class RenderStateTest : public RenderTest {
 protected:
  // The base class makes the device, so it has to run first. Clearing depth to 0.5 leaves room on
  // both sides: 0.25 is nearer and 0.75 is farther.
  void SetUp() override {
    RenderTest::SetUp();
    device->SetRenderTarget(Adopt(Surface::Create(kSize, kSize, {0x18280186})));
    device->SetDepthStencil(Adopt(Surface::Create(kSize, kSize, {0x2DA00196})));
    GfxViewport(0, 0, kSize, kSize);
    GfxClearColor(0, 0, 1, 1);
    GfxClearDepth(0.5f);
  }

  void Draw(const Vec4& color, float depth) {
    // Drops the translation of the previous draw, which would otherwise add to this one. The quad
    // itself lies at zero, so the translation alone decides its depth.
    GfxLoadIdentity();
    GfxTranslate({0, 0, depth});
    DrawQuad(color);
  }
};

// Over blue at depth 0.5, a quad of (0.6, 0.2, 0, 0.4).
constexpr uint32_t kQuad = 0x66993300;

TEST_F(RenderStateTest, ShowsInThePictureUntilItIsPopped) {
  const auto enable = [](auto... capabilities) { (GfxEnable(capabilities), ...); };
  // The expected colors follow from source (0.6, 0.2, 0, 0.4) over opaque blue. With alpha
  // blending, red is 0.6 * 0.4 = 0.24, or 0x3D, blue is 1 * 0.6, or 0x99, and alpha is 0.4 * 0.4 +
  // 0.6 = 0.76, or 0xC2. Reverse subtraction leaves 1 - 0.4 = 0.6 as alpha, and red stops at zero.
  const struct {
    const char* name;
    std::function<void()> set;
    uint32_t expected;
    float z = 0.25f;
  } cases[] = {
      {"plain", [] {}, kQuad},
      {"alpha blending", [&] { enable(kGfxBlend), GfxBlendFunc(kGfxSourceAlpha, kGfxInverseSourceAlpha); }, 0xC23D1499},
      {"blending that is off", [] { GfxBlendFunc(kGfxZero, kGfxOne); }, kQuad},
      {"blending set before it is on", [&] { GfxBlendFunc(kGfxZero, kGfxOne), enable(kGfxBlend); }, kBlue},
      {"alpha apart", [&] { enable(kGfxBlend), GfxBlendFuncSeparate(kGfxOne, kGfxZero, kGfxZero, kGfxOne); },
       0xFF993300},
      {"unknown factors are one", [&] { enable(kGfxBlend), GfxBlendFunc(0x1234, 0x0309); }, 0xFF9933FF},
      {"reverse subtraction",
       [&] { enable(kGfxBlend), GfxBlendFunc(kGfxOne, kGfxOne), GfxBlendEquation(kGfxReverseSubtract); }, 0x990000FF},
      {"blend color",
       [&] { enable(kGfxBlend), GfxBlendFunc(kGfxZero, kGfxConstantColor), GfxBlendColor(1, 1, 0.2f, 1); }, 0xFF000033},
      {"color mask", [] { GfxColorMask(true, false, false, false); }, 0xFF9900FF},
      {"alpha test", [&] { enable(kGfxAlphaTest), GfxAlphaFunc(kGfxGreater, 0.5f); }, kBlue},
      {"alpha test that passes", [&] { enable(kGfxAlphaTest), GfxAlphaFunc(kGfxLess, 0.5f); }, kQuad},
      {"nearer", [&] { enable(kGfxDepthTest); }, kQuad},
      {"farther", [&] { enable(kGfxDepthTest); }, kBlue, 0.75f},
      {"farther, greater passes", [&] { enable(kGfxDepthTest), GfxDepthFunc(kGfxGreater); }, kQuad, 0.75f},
      {"an unknown comparison passes", [&] { enable(kGfxDepthTest), GfxDepthFunc(0x0300); }, kQuad, 0.75f},
      {"depth that isn't written", [] { GfxDepthMask(false); }, kQuad},
      {"as far", [&] { enable(kGfxDepthTest); }, kBlue, 0.5f},
      {"polygon offset", [&] { enable(kGfxDepthTest, kGfxPolygonOffsetFill), GfxPolygonOffset(0, -16); }, kQuad, 0.5f},
      {"polygon offset that is off", [&] { enable(kGfxDepthTest), GfxPolygonOffset(0, -16); }, kBlue, 0.5f},
      {"back faces culled", [&] { enable(kGfxCullFace); }, kQuad},
      {"front faces culled", [&] { enable(kGfxCullFace), GfxCullFace(kGfxFront); }, kBlue},
      {"clockwise in front", [&] { enable(kGfxCullFace), GfxFrontFace(kGfxClockwise); }, kBlue},
      {"both faces: none culled", [&] { enable(kGfxCullFace), GfxCullFace(kGfxFrontAndBack); }, kQuad},
      {"outlines", [] { GfxPolygonMode(kGfxFrontAndBack, kGfxFillLines); }, kBlue},
      {"scissors", [&] { enable(kGfxScissorTest), GfxScissor(8, 0, 8, kSize); }, kBlue},
      {"scissors that are off", [] { GfxScissor(8, 0, 8, kSize); }, kQuad},
      {"scissors from the top", [&] { enable(kGfxScissorTest), GfxScissor(0, 0, kSize, 8); }, kQuad},
      {"viewport", [] { GfxViewport(0, 8, kSize, 8); }, kBlue},
      {"an empty viewport is none", [] { GfxViewport(8, 8, 0, 8); }, kQuad},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.name);
    const auto draw = [&] {
      // Runs under the settings of the case, yet has to reach the whole picture: the previous case
      // left the quad there, and the color mask and scissors cases expect blue beneath.
      GfxClear(kGfxColor | kGfxDepth);
      Draw({0.6f, 0.2f, 0, 0.4f}, test.z);
      // Column 5, row 3 lies in the left half and the upper half, off the edges and off both
      // diagonals. So it tells the scissor and viewport cases apart, and outlines miss it.
      return Pixel(5, 3);
    };
    const AttribState before = attribState;
    GfxPushAttrib(kGfxAllGroups);
    test.set();
    EXPECT_EQ(draw(), test.expected);
    GfxPopAttrib();
    // Compares three groups of the record. Whether scissors, viewport and enabled capabilities
    // came back shows only in the draw below.
    EXPECT_TRUE(attribState.colorBuffer == before.colorBuffer && attribState.depth == before.depth &&
                attribState.polygon == before.polygon);
    // The record could be right while the device still had the old state, so the picture is
    // checked as well.
    EXPECT_EQ(draw(), kQuad);
  }
}

TEST_F(RenderStateTest, WritesDepthOnlyWhenAsked) {
  GfxEnable(kGfxDepthTest);
  // Both quads are nearer than the cleared 0.5. If red writes its 0.25, green at 0.375 fails the
  // test; if it doesn't, green is still compared with 0.5 and covers red.
  for (const bool write : {true, false}) {
    GfxClear(kGfxColor | kGfxDepth);
    GfxDepthMask(write);
    Draw({1, 0, 0, 1}, 0.25f);
    Draw({0, 1, 0, 1}, 0.375f);
    EXPECT_EQ(Pixel(5, 3), write ? kRed : kGreen);
  }
}

}  // namespace
}  // namespace title
