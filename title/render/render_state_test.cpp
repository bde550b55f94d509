/*
 * Draws quads for real and compares one pixel with the colour that the render state should give.
 * The fixture sets up a small target, its depth buffer and two plain shaders; Draw puts a quad
 * over the viewport, and Pixel copies the target to a texture that can be read. One test runs a
 * table of states, each set between GfxPushAttrib and GfxPopAttrib, and checks that the state
 * works and that it is gone afterwards. The other checks the depth mask with two overlapping
 * quads.
 */
#include "title/render/render_state.h"

#include <gmock/gmock.h>

#include <cstring>
#include <functional>

#include "runtime/graphics/shader_compiler.h"
#include "title/render/context.h"
#include "title/render/gfx.h"

namespace title {
namespace {

using graphics::Adopt;
using graphics::Primitive;
using graphics::Reference;

constexpr int kSize = 16;
constexpr graphics::FormatCode kColorFormat{0x18280186}, kDepthFormat{0x2DA00196};
constexpr uint32_t kBlue = 0xFF0000FF;

struct Vertex {
  f32 x, y, z;
};
constexpr graphics::VertexElement kElements[] = {
    {0, 0, uint32_t(graphics::VertexType::Float3), 0, uint8_t(graphics::VertexUsage::Position), 0, 0},
    graphics::kVertexElementsEnd};

constexpr const char* kVertexSource =
    "float4 main(float3 position : POSITION) : POSITION { return float4(position, 1); }";
constexpr const char* kFragmentSource = "float4 color : register(c0); float4 main() : COLOR0 { return color; }";

Reference<graphics::Shader> Compile(const char* source, const char* profile) {
  return Adopt(graphics::Shader::Create(graphics::CompileShader(source, "main", profile).code.data()));
}

/// A picture of 16 x 16 pixels with a depth buffer.
class RenderStateTest : public testing::Test {
 protected:
  // The surfaces, the texture and the declaration are members, so they are created before this
  // runs. InitVideoDevice has to come first here, since the calls after it use the device.
  void SetUp() override {
    InitVideoDevice();
    device->SetRenderTarget(target);
    device->SetDepthStencil(depth);
    device->SetVertexDeclaration(declaration);
    device->SetVertexShader(Compile(kVertexSource, graphics::VertexProfileName()));
    device->SetPixelShader(Compile(kFragmentSource, graphics::PixelProfileName()));
    GfxViewport(0, 0, kSize, kSize);
    GfxClearColor(0, 0, 1, 1);
    // Halfway between the depths 0.25 and 0.75 of the quads in the table, so that one lies in
    // front of it and the other behind.
    GfxClearDepth(0.5f);
  }

  /// Counter-clockwise, over the whole viewport.
  void Draw(const Vec4& color, float z) {
    // The vertex shader adds a w of 1 and changes nothing else, so z is compared with the cleared
    // depth as it stands.
    const Vertex corners[] = {{-1, 1, z}, {-1, -1, z}, {1, -1, z}, {1, 1, z}};
    const auto vertices = Adopt(graphics::VertexBuffer::Create(sizeof corners));
    std::memcpy(vertices->Lock(), corners, sizeof corners);
    vertices->Unlock();
    device->SetStreamSource(0, vertices, 0, sizeof(Vertex));
    // Register c0 of the pixel shader, which gives it out as the colour of each pixel.
    device->SetConstants(graphics::ShaderKind::Pixel, 0, &color, 1);
    device->Draw(Primitive::Quads, 0, 4);
  }

  /// 0xAARRGGBB
  uint32_t Pixel(int x, int y) {
    device->Resolve(graphics::kResolveTarget0, {}, picture);
    const graphics::Texture::Level level = picture->Lock(0);
    // The pitch is in bytes and a pixel has four: with a pitch of 128, pixel (5, 3) is number 3 *
    // 128 / 4 + 5 = 101.
    const uint32_t pixel = static_cast<const u32*>(level.texels)[y * level.pitch / 4 + x];
    picture->Unlock(0, 0, false);
    return pixel;
  }

  const Reference<graphics::Surface> target = Adopt(graphics::Surface::Create(kSize, kSize, kColorFormat));
  const Reference<graphics::Surface> depth = Adopt(graphics::Surface::Create(kSize, kSize, kDepthFormat));
  const Reference<graphics::Texture> picture =
      Adopt(graphics::Texture::Create({.width = kSize, .height = kSize, .format = kColorFormat}));
  const Reference<graphics::VertexDeclaration> declaration = Adopt(graphics::VertexDeclaration::Create(kElements));
};

// Over blue at depth 0.5, a quad of (0.6, 0.2, 0, 0.4).
constexpr uint32_t kQuad = 0x66993300;

// Without any state the quad replaces the blue: 0.4, 0.6 and 0.2 times 255 are 0x66, 0x99 and
// 0x33, which makes kQuad. With alpha blending, red is 0.6 * 0.4 = 0.24 or 0x3D, green 0.2 * 0.4 =
// 0.08 or 0x14, blue 1 * 0.6 or 0x99, and alpha 0.4 * 0.4 + 0.6 = 0.76 or 0xC2.
TEST_F(RenderStateTest, ShowsInThePictureUntilItIsPopped) {
  const auto enable = [](auto... capabilities) { (GfxEnable(capabilities), ...); };
  const struct {
    const char* name;
    std::function<void()> set;
    uint32_t expected;
    // In front of the cleared 0.5 unless a case says otherwise.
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
      {"blend colour",
       [&] { enable(kGfxBlend), GfxBlendFunc(kGfxZero, kGfxConstantColor), GfxBlendColor(1, 1, 0.2f, 1); }, 0xFF000033},
      {"colour mask", [] { GfxColorMask(true, false, false, false); }, 0xFF9900FF},
      {"alpha test", [&] { enable(kGfxAlphaTest), GfxAlphaFunc(kGfxGreater, 0.5f); }, kBlue},
      {"alpha test that passes", [&] { enable(kGfxAlphaTest), GfxAlphaFunc(kGfxLess, 0.5f); }, kQuad},
      {"nearer", [&] { enable(kGfxDepthTest); }, kQuad},
      {"farther", [&] { enable(kGfxDepthTest); }, kBlue, 0.75f},
      {"farther, greater passes", [&] { enable(kGfxDepthTest), GfxDepthFunc(kGfxGreater); }, kQuad, 0.75f},
      {"an unknown comparison passes", [&] { enable(kGfxDepthTest), GfxDepthFunc(0x0300); }, kQuad, 0.75f},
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
      // Runs with the state of the case set. The picture still holds the quad of the draw before,
      // so the colour mask and scissors cases get their expected blue only if the clear ignores
      // both.
      GfxClear(kGfxColor | kGfxDepth);
      Draw({0.6f, 0.2f, 0, 0.4f}, test.z);
      // Off the edges and diagonals, so outlines miss it, and in the upper left, so that a
      // viewport or scissors over the right or lower half leave it out.
      return Pixel(5, 3);
    };
    // Has to come before the case sets anything, or the pop would bring back the changed state.
    GfxPushAttrib(kGfxAllGroups);
    test.set();
    EXPECT_EQ(draw(), test.expected);
    GfxPopAttrib();
    // Holds for the quads at 0.5 and 0.75 too, because the depth test is off again after the pop.
    EXPECT_EQ(draw(), kQuad);
  }
}

TEST_F(RenderStateTest, WritesDepthOnlyWhenAsked) {
  GfxEnable(kGfxDepthTest);
  for (const bool write : {true, false}) {
    // Comes before the mask is changed, so in the second round depth is still being written when
    // it is cleared.
    GfxClear(kGfxColor | kGfxDepth);
    GfxDepthMask(write);
    Draw({1, 0, 0, 1}, 0.25f);
    Draw({0, 1, 0, 1}, 0.375f);
    // With writing on, the first quad leaves 0.25 and the second at 0.375 is hidden: red. With it
    // off, the depth stays 0.5 and the second passes: green.
    EXPECT_EQ(Pixel(5, 3), write ? 0xFFFF0000 : 0xFF00FF00);
  }
}

}  // namespace
}  // namespace title
