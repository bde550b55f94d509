/*
 * Draws small scenes through a real Device and checks single pixels that are read back. The
 * fixture sets up a 16 x 16 target, a depth surface and plain shaders; a test changes some state,
 * draws, and calls Pixel, which resolves the target into a texture and reads one texel. The vertex
 * shader derives texture coordinates from the position, so a quad over the whole target also shows
 * a whole texture. The last tests replay command buffers, draw at twice the resolution, do without
 * a rasterizer, pass the device between threads and time the display.
 */
#include "runtime/graphics/device.h"

#include <SDL_video.h>
#include <epoxy/gl.h>
#include <gmock/gmock.h>

#include <atomic>
#include <cstring>
#include <functional>
#include <thread>

#include "runtime/app/cvar.h"
#include "runtime/graphics/opengl_context.h"
#include "runtime/graphics/shader_compiler.h"
#include "runtime/guest/thread.h"

namespace graphics {
namespace {

using guest::f32;
using guest::u16;

constexpr uint32_t kSize = 16;
constexpr FormatCode kColorFormat{0x18280186}, kDepthFormat{0x2DA00196};
constexpr uint32_t kRed = 0xFFFF0000, kGreen = 0xFF00FF00, kBlue = 0xFF0000FF, kBlack = 0xFF000000;

// Laid out as kElements says: the position at byte 0 and the color at byte 12, 16 bytes in all.
struct Vertex {
  f32 x, y, z;
  guest::u32 color;
};
constexpr VertexElement kElements[] = {{0, 0, uint32_t(VertexType::Float3), 0, uint8_t(VertexUsage::Position), 0, 0},
                                       {0, 12, uint32_t(VertexType::Color), 0, uint8_t(VertexUsage::Color), 0, 0},
                                       kVertexElementsEnd};

// Clip coordinates from -1 to 1 become texture coordinates from 0 to 1 with y turned over: the top
// left corner (-1, 1) gives (0, 0). The offset in c70 is zero until a test writes it; it moves the
// place but not the texture coordinates.
constexpr const char* kVertexSource = R"(
float4 offset : register(c70);
void main(float3 position : POSITION, float4 color : COLOR0, out float4 place : POSITION, out float4 passed : COLOR0,
          out float2 coordinates : TEXCOORD0) {
  place = float4(position, 1) + offset;
  passed = color;
  coordinates = position.xy * float2(0.5, -0.5) + 0.5;
}
)";
constexpr const char* kColorSource = "float4 main(float4 color : COLOR0) : COLOR { return color; }";
constexpr const char* kTextureSource = R"(
sampler2D image : register(s3);
float4 main(float2 coordinates : TEXCOORD0) : COLOR { return tex2D(image, coordinates); }
)";

Reference<Shader> Compile(const char* source, const char* profile) {
  const CompiledShader compiled = CompileShader(source, "main", profile);
  EXPECT_FALSE(compiled.code.empty()) << compiled.messages;
  return Adopt(Shader::Create(compiled.code.data()));
}

/// A device that draws to 16 x 16 black pixels.
class DeviceTest : public testing::Test {
 protected:
  void SetUp() override {
    // The display is turned on inside Create, so the two times enclose its start. The test of the
    // vertical blanks uses them as bounds.
    beforeCreation = Clock::now();
    device = Device::Create();
    afterCreation = Clock::now();
    // Ends the set-up when there is no device, before the lines below use it.
    ASSERT_TRUE(device);
    device->SetRenderTarget(color);
    device->SetDepthStencil(depth);
    device->SetViewport({0, 0, kSize, kSize});
    device->SetVertexShader(Compile(kVertexSource, VertexProfileName()));
    device->SetPixelShader(Compile(kColorSource, PixelProfileName()));
    device->SetVertexDeclaration(declaration);
    device->Clear(kClearTargets | kClearDepth | kClearStencil, {kBlack, 1, 0});
  }

  void TearDown() override {
    // Each test of this fixture also fails on a left-over OpenGL error. This is asked before the
    // device goes, while its context is still there.
    EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
    device.reset();
  }

  void SetVertices(const std::vector<Vertex>& vertices) {
    const auto buffer = Adopt(VertexBuffer::Create(uint32_t(vertices.size() * sizeof(Vertex))));
    std::memcpy(buffer->Lock(), vertices.data(), buffer->Size());
    buffer->Unlock();
    // The device's stream holds a Reference, so the buffer outlives this function.
    device->SetStreamSource(0, buffer, 0, sizeof(Vertex));
  }

  /// Counter-clockwise, over the whole target.
  void DrawAll(uint32_t color, float z = 0.5f) {
    // The shader leaves w at 1, so z is the depth itself as long as the viewport's depth range is
    // 0 to 1.
    SetVertices({{-1, 1, z, color}, {-1, -1, z, color}, {1, -1, z, color}, {1, 1, z, color}});
    device->Draw(Primitive::Quads, 0, 4);
  }

  /// 0xAARRGGBB
  uint32_t Pixel(uint32_t x, uint32_t y) {
    // Resolves the whole target at each call, so the texel shows everything drawn so far.
    device->Resolve(kResolveTarget0, {}, picture);
    const Texture::Level level = picture->Lock(0);
    const auto* const pixels = static_cast<const guest::u32*>(level.texels);
    // The pitch counts bytes and a texel has 4: with a pitch of 64, x = 3 and y = 4 give index 4 *
    // 64 / 4 + 3 = 67.
    const uint32_t pixel = pixels[y * level.pitch / 4 + x];
    picture->Unlock(0, 0, false);
    return pixel;
  }

  using Clock = std::chrono::steady_clock;
  Clock::time_point beforeCreation, afterCreation;
  std::unique_ptr<Device> device;
  // These resources are made with the fixture, before SetUp creates the device, so they can't
  // depend on one.
  const Reference<Surface> color = Adopt(Surface::Create(kSize, kSize, kColorFormat));
  const Reference<Surface> depth = Adopt(Surface::Create(kSize, kSize, kDepthFormat));
  const Reference<Texture> picture = Adopt(Texture::Create({.width = kSize, .height = kSize, .format = kColorFormat}));
  const Reference<VertexDeclaration> declaration = Adopt(VertexDeclaration::Create(kElements));
};

// Two pixels tell the shapes apart: (2, 12) lies below the diagonal from a to c, and (13, 3) above
// it. The triangle a, b, c colors only the first; strip, fan and quad color both.
TEST_F(DeviceTest, DrawsEveryPrimitive) {
  // Corners of the target, counted from the top left.
  const Vertex a{-1, 1, 0, kRed}, b{-1, -1, 0, kRed}, c{1, -1, 0, kRed}, d{1, 1, 0, kRed};
  const struct {
    Primitive primitive;
    std::vector<Vertex> vertices;
    // Both are false for the line, which runs along the middle of the target, away from both
    // pixels.
    bool left, right;  // what is drawn of both halves
  } cases[] = {
      {Primitive::Triangles, {a, b, c}, true, false},
      {Primitive::TriangleStrip, {a, b, d, c}, true, true},
      {Primitive::TriangleFan, {a, b, c, d}, true, true},
      {Primitive::Quads, {a, b, c, d}, true, true},
      {Primitive::Lines, {{-1, 0, 0, kRed}, {0, 0, 0, kRed}}, false, false},
  };
  for (const auto& test : cases) {
    for (const bool indexed : {false, true}) {
      SCOPED_TRACE(testing::Message() << "primitive " << int(test.primitive) << (indexed ? ", indexed" : ""));
      device->Clear(kClearTargets, {kBlack});
      // One vertex in front: draws don't begin with the first.
      std::vector<Vertex> vertices = test.vertices;
      vertices.insert(vertices.begin(), Vertex{});
      SetVertices(vertices);
      const uint32_t count = uint32_t(test.vertices.size());
      if (indexed) {
        const auto indices = Adopt(IndexBuffer::Create(2 * count + 2));
        // Each index is its own number, so index 1 leads to the same vertex as the direct draw's
        // first. The extra vertex needs an index too: a triangle takes 4 indices, or 8 bytes.
        for (uint16_t i = 0; i <= count; ++i) static_cast<u16*>(indices->Lock())[i] = i;
        indices->Unlock();
        device->SetIndices(indices);
        device->DrawIndexed(test.primitive, 0, 1, count);
      } else {
        device->Draw(test.primitive, 1, count);
      }
      EXPECT_EQ(Pixel(2, 12), test.left ? kRed : kBlack);
      EXPECT_EQ(Pixel(13, 3), test.right ? kRed : kBlack);
    }
  }
}

// Each case draws a red quad at depth 0.5, sets its state, draws a second quad over it and looks
// at pixel (3, 4). That pixel lies off the edges and both diagonals of the target, so a quad drawn
// as lines misses it.
TEST_F(DeviceTest, AppliesEveryState) {
  using enum RenderState;
  constexpr uint32_t kHalfGreen = 0x8000FF00;
  const struct {
    const char* name;
    std::function<void(Device&)> set;
    uint32_t color;  // drawn over red at depth 0.5
    float z;
    uint32_t expected;
  } cases[] = {
      {"nothing", [](Device&) {}, kGreen, 0.9f, kGreen},
      {"alpha blending",
       [](Device& device) {
         // The source's alpha is 0x80, or 128 / 255. Green becomes 0x80, the red below keeps 0x7F,
         // and alpha is 128 * 0.502 + 255 * 0.498 = 191, or 0xBF.
         const uint32_t half = MakeBlendHalf(Blend::SourceAlpha, BlendOperation::Add, Blend::InverseSourceAlpha);
         device.SetRenderState(BlendControl, MakeBlendControl(half, half));
       },
       kHalfGreen, 0, 0xBF7F8000},
      {"subtraction from what is there",
       [](Device& device) {
         // The source is taken from the target: red is 0xFF - 0x40 = 0xBF. Alpha has its own half,
         // which copies the source's 0xFF.
         device.SetRenderState(BlendControl,
                               MakeBlendControl(MakeBlendHalf(Blend::One, BlendOperation::ReverseSubtract, Blend::One),
                                                MakeBlendHalf(Blend::One, BlendOperation::Add, Blend::Zero)));
       },
       0xFF400000, 0, 0xFFBF0000},
      {"constant color",
       [](Device& device) {
         // White times the constant is the constant itself, so the result is plain blue.
         device.SetRenderState(BlendColor, kBlue);
         device.SetRenderState(BlendControl,
                               MakeBlendControl(MakeBlendHalf(Blend::ConstantColor, BlendOperation::Add, Blend::Zero),
                                                MakeBlendHalf(Blend::One, BlendOperation::Add, Blend::Zero)));
       },
       0xFFFFFFFF, 0, kBlue},
      {"color channels", [](Device& device) { device.SetRenderState(ColorWrite, kWriteGreen | kWriteAlpha); }, kGreen,
       0, 0xFFFFFF00},
      {"depth test, behind",
       [](Device& device) {
         // 0.6 isn't less than the 0.5 of the red quad, so red stays.
         device.SetRenderState(DepthTest, true);
         device.SetRenderState(DepthFunction, Compare::Less);
       },
       kGreen, 0.6f, kRed},
      {"depth test, before",
       [](Device& device) {
         device.SetRenderState(DepthTest, true);
         device.SetRenderState(DepthFunction, Compare::Less);
       },
       kGreen, 0.4f, kGreen},
      {"depth bias",
       [](Device& device) {
         device.SetRenderState(DepthTest, true);
         device.SetRenderState(DepthFunction, Compare::Less);
         // Both quads lie at 0.5, where Less fails. Green can show only because the negative bias
         // brings it nearer.
         device.SetRenderState(DepthBias, -10.f);
       },
       kGreen, 0.5f, kGreen},
      {"depth range",
       [](Device& device) {
         device.SetRenderState(DepthTest, true);
         device.SetRenderState(DepthFunction, Compare::Less);
         // The range turns z = 0 into depth 0.6, which is behind 0.5.
         device.SetViewport({0, 0, kSize, kSize, 0.6f, 1});
       },
       kGreen, 0, kRed},
      {"alpha test, passed",
       [](Device& device) {
         device.SetRenderState(AlphaTest, true);
         device.SetRenderState(AlphaFunction, Compare::Greater);
         // Greater is strict: alpha 0x80 passes against 0x7F here and fails against 0x80 in the
         // next case.
         device.SetRenderState(AlphaReference, 0x7F);
       },
       kHalfGreen, 0, kHalfGreen},
      {"alpha test, failed",
       [](Device& device) {
         device.SetRenderState(AlphaTest, true);
         device.SetRenderState(AlphaFunction, Compare::Greater);
         device.SetRenderState(AlphaReference, 0x80);
       },
       kHalfGreen, 0, kRed},
      {"culls back, counter-clockwise is front", [](Device& device) { device.SetRenderState(CullMode, kCullBack); },
       kGreen, 0, kGreen},
      {"culls front, counter-clockwise is front", [](Device& device) { device.SetRenderState(CullMode, kCullFront); },
       kGreen, 0, kRed},
      {"culls back, clockwise is front",
       [](Device& device) { device.SetRenderState(CullMode, kCullBack | kFrontIsClockwise); }, kGreen, 0, kRed},
      {"only lines", [](Device& device) { device.SetRenderState(FillMode, graphics::FillMode::Lines); }, kGreen, 0,
       kRed},
      {"scissor beside the pixel",
       [](Device& device) {
         device.SetRenderState(ScissorTest, true);
         // Row 4 lies just above the rectangle, which starts at row 5.
         device.SetScissor({0, 5, kSize, kSize});
       },
       kGreen, 0, kRed},
      {"scissor around the pixel",
       [](Device& device) {
         device.SetRenderState(ScissorTest, true);
         // Right and bottom lie outside, so this rectangle is exactly the one pixel (3, 4).
         device.SetScissor({3, 4, 4, 5});
       },
       kGreen, 0, kGreen},
      {"viewport beside the pixel",
       [](Device& device) {
         // Covers rows 5 to 15, so the whole quad lands below the pixel.
         device.SetViewport({0, 5, kSize, 11});
       },
       kGreen, 0, kRed},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.name);
    // The cases share one device, so the states of the former case are undone first. The alpha
    // function and reference, the blend color and the scissor rectangle can stay, as they have no
    // effect while what uses them is off.
    for (const RenderState state : {CullMode, graphics::RenderState::FillMode, AlphaTest, ScissorTest, DepthBias}) {
      device->SetRenderState(state, 0);
    }
    device->SetRenderState(BlendControl, kNoBlending);
    device->SetRenderState(ColorWrite, kWriteAll);
    device->SetViewport({0, 0, kSize, kSize});
    device->SetRenderState(DepthTest, true);
    device->SetRenderState(DepthWrite, true);
    // The red quad has to win against whatever depth the former case left, and to leave 0.5
    // behind.
    device->SetRenderState(DepthFunction, Compare::Always);
    DrawAll(kRed);
    // Only the cases that turn the test on again compare depths.
    device->SetRenderState(DepthTest, false);
    test.set(*device);
    DrawAll(test.color, test.z);
    EXPECT_EQ(Pixel(3, 4), test.expected) << std::hex << Pixel(3, 4);
  }
}

TEST_F(DeviceTest, SamplesTexturesOfTheTitlesFormats) {
  // Two texels, or two blocks of texels, beside each other: red and blue.
  const struct {
    const char* name;
    uint32_t format;
    uint32_t width, height;
    std::vector<uint8_t> texels;
  } cases[] = {
      {"ARGB", 0x18280186, 2, 1, {0xFF, 0xFF, 0, 0, 0xFF, 0, 0, 0xFF}},
      {"RGBA", 0x1A200006, 2, 1, {0xFF, 0, 0, 0xFF, 0, 0, 0xFF, 0xFF}},
      {"RGB5", 0x2A200003, 2, 1, {0x1F, 0, 0, 0x7C}},
      {"RGBA of half floats", 0x1A22AB5D, 2, 1, {0x3C, 0, 0, 0, 0, 0, 0x3C, 0, 0, 0, 0, 0, 0x3C, 0, 0x3C, 0}},
      {"DXT1", 0x1A200012, 8, 4, {0, 0xF8, 0, 0, 0, 0, 0, 0, 0x1F, 0, 0, 0, 0, 0, 0, 0}},
      {"DXT5", 0x1A200014, 8, 4, {0xFF, 0xFF, 0, 0, 0, 0, 0, 0, 0,    0xF8, 0, 0, 0, 0, 0, 0,
                                  0xFF, 0xFF, 0, 0, 0, 0, 0, 0, 0x1F, 0,    0, 0, 0, 0, 0, 0}},
  };
  device->SetPixelShader(Compile(kTextureSource, PixelProfileName()));
  for (const auto& test : cases) {
    SCOPED_TRACE(test.name);
    const auto texture = Adopt(Texture::Create({.width = test.width, .height = test.height, .format = {test.format}}));
    const Texture::Level level = texture->Lock(0);
    std::memcpy(level.texels, test.texels.data(), test.texels.size());
    texture->Unlock(0);
    // The shader reads register s3, hence sampler 3.
    device->SetTexture(3, texture);
    // The vertex color doesn't matter here: the pixel shader reads only the texture.
    DrawAll(0);
    // Pixel 2 has the coordinate 2.5 / 16, about 0.16, in the left half of the texture; pixel 13
    // has 13.5 / 16, about 0.84, in the right half.
    EXPECT_EQ(Pixel(2, 8), kRed);
    EXPECT_EQ(Pixel(13, 8), kBlue);

    // A bound texture can change.
    std::memcpy(level.texels, static_cast<char*>(level.texels) + test.texels.size() / 2, test.texels.size() / 2);
    // The second half was copied over the first, so the left side must turn blue as well. This
    // Unlock makes the change known, without binding the texture again.
    texture->Unlock(0);
    DrawAll(0);
    EXPECT_EQ(Pixel(2, 8), kBlue);
  }
}

TEST_F(DeviceTest, SamplesTexelsThatLieElsewhere) {
  guest::u32 texels[] = {kRed, kBlue};
  // The texture is given the address of the test's own array in place of a Lock and a copy. After
  // this line the sampler holds the test's only reference to it.
  device->SetTexture(3, Adopt(Texture::Create({.width = 2, .height = 1, .format = kColorFormat}, texels)));
  device->SetPixelShader(Compile(kTextureSource, PixelProfileName()));
  DrawAll(0);
  EXPECT_EQ(Pixel(2, 8), kRed);
  EXPECT_EQ(Pixel(13, 8), kBlue);
}

TEST_F(DeviceTest, ChoosesLevels) {
  const auto texture = Adopt(Texture::Create({.width = 64, .height = 64, .levels = 3, .format = kColorFormat}));
  const uint32_t colors[] = {kRed, kGreen, kBlue};
  for (uint32_t level = 0; level < 3; ++level) {
    auto* const texels = static_cast<guest::u32*>(texture->Lock(level).texels);
    // The levels are 64, 32 and 16 texels wide, each in a single color, so the pixel's color names
    // the level that was read.
    std::fill_n(texels, texture->Width(level) * texture->Height(level), colors[level]);
    texture->Unlock(level);
  }
  device->SetPixelShader(Compile(kTextureSource, PixelProfileName()));
  device->SetTexture(3, texture);
  // 64 texels fall on 16 pixels: level 2.
  const struct {
    MipFilter filter;
    uint32_t first, last;
    float bias;
    uint32_t expected;
  } cases[] = {{MipFilter::Point, 0, 2, 0, kBlue},
               {MipFilter::Point, 0, 2, -1, kGreen},
               {MipFilter::Linear, 0, 1, 0, kGreen},
               {MipFilter::Point, 1, 2, -5, kGreen},
               {MipFilter::None, 0, 2, 0, kRed}};
  // The level is 2 plus the bias, held between first and last: 2 - 1 = 1 gives green, 2 held to a
  // last level of 1 gives green, and 2 - 5 = -3 raised to a first level of 1 gives green. Without
  // a mip filter level 0 is read, which is red.
  for (const auto& test : cases) {
    device->SetSamplerState(3, SamplerState::MipFilter, test.filter);
    // The names go by the size of the picture: MaxMipLevel is the largest one allowed and so the
    // lowest number, MinMipLevel the smallest one.
    device->SetSamplerState(3, SamplerState::MaxMipLevel, test.first);
    device->SetSamplerState(3, SamplerState::MinMipLevel, test.last);
    device->SetSamplerState(3, SamplerState::LodBias, test.bias);
    DrawAll(0);
    EXPECT_EQ(Pixel(5, 5), test.expected);
  }
}

TEST_F(DeviceTest, FiltersAsTheUserWants) {
  device->SetPixelShader(Compile(kTextureSource, PixelProfileName()));
  device->SetTexture(3, picture);
  // Draws with the setting and returns the anisotropy of the sampler object bound to unit 3. The
  // answer comes from OpenGL, not from the device's state, so it shows what the draw really used.
  const auto anisotropy = [&](const char* wanted, TextureFilter filter, uint32_t levels) {
    rex::cvar::SetFlagByName("anisotropic_override", wanted);
    device->SetSamplerState(3, SamplerState::MinFilter, filter);
    device->SetSamplerState(3, SamplerState::MaxAnisotropy, 4);
    device->SetSamplerState(3, SamplerState::MipFilter, MipFilter::Linear);
    device->SetSamplerState(3, SamplerState::MinMipLevel, levels - 1);
    DrawAll(0);
    // The setting is global, so it is put back at once for the calls and tests that follow.
    rex::cvar::SetFlagByName("anisotropic_override", "-1");
    GLint sampler;
    glGetIntegeri_v(GL_SAMPLER_BINDING, 3, &sampler);
    float most;
    glGetSamplerParameterfv(sampler, GL_TEXTURE_MAX_ANISOTROPY_EXT, &most);
    return most;
  };
  // With -1 the title's filter decides: linear gives 1, anisotropic the 4 that was set, or 1 where
  // DriverLock is needed. 0 turns anisotropy off. 5 raises linear filtering to 16, but neither
  // point filtering nor a sampler that is held to one level.
  EXPECT_EQ(anisotropy("-1", TextureFilter::Linear, 5), 1);
  EXPECT_EQ(anisotropy("-1", TextureFilter::Anisotropic, 5), DriverLock::IsNeeded() ? 1 : 4);
  EXPECT_EQ(anisotropy("0", TextureFilter::Anisotropic, 5), 1);
  EXPECT_EQ(anisotropy("5", TextureFilter::Linear, 5), 16);
  EXPECT_EQ(anisotropy("5", TextureFilter::Point, 5), 1);
  EXPECT_EQ(anisotropy("5", TextureFilter::Linear, 1), 1);
}

TEST_F(DeviceTest, DrawsToTexturesAndReadsThemBack) {
  // A blue stripe at the top of the surface lands in the middle of the texture, which then is drawn.
  device->SetScissor({0, 0, kSize, 4});
  device->SetRenderState(RenderState::ScissorTest, true);
  DrawAll(kBlue);
  const auto texture = Adopt(Texture::Create({.width = kSize, .height = kSize, .format = {0x1A200106}}));
  auto* const texels = static_cast<guest::u32*>(texture->Lock(0).texels);
  std::fill_n(texels, kSize * kSize, 0x00FF00FF);  // green, as bytes in the order red, green, blue, alpha
  texture->Unlock(0);
  // Rows 0 to 3 of the surface go to rows 6 to 9 of the texture. The clear to red comes after the
  // copy: the target's corner is red, yet the texture gets the blue.
  device->Resolve(kResolveTarget0 | kResolveClearTarget, Rectangle{0, 0, kSize, 4}, texture, {.y = 6}, {kRed});
  EXPECT_EQ(Pixel(0, 0), kRed);

  device->SetRenderState(RenderState::ScissorTest, false);
  device->SetPixelShader(Compile(kTextureSource, PixelProfileName()));
  device->SetTexture(3, texture);
  DrawAll(0);
  EXPECT_EQ(Pixel(8, 5), kGreen);
  EXPECT_EQ(Pixel(8, 6), kBlue);
  EXPECT_EQ(Pixel(8, 9), kBlue);
  EXPECT_EQ(Pixel(8, 10), kGreen);
  // Locked again, so that the memory shows what the resolve wrote: row 6 is blue in the byte order
  // red, green, blue, alpha, and row 5 keeps the green from before.
  texture->Lock(0);
  EXPECT_EQ(texels[6 * kSize], 0x0000FFFFu);
  EXPECT_EQ(texels[5 * kSize], 0x00FF00FFu);
}

TEST_F(DeviceTest, FillsAndDrawsFacesOfCubes) {
  const auto cube =
      Adopt(Texture::Create({.width = kSize, .height = kSize, .format = {0x1A200106}, .kind = TextureKind::Cube}));
  for (uint32_t face = 0; face < 6; ++face) {
    // The red byte is the number of the face and alpha is full: face 5 holds 0x050000FF, which
    // Pixel returns as 0xFF050000.
    std::fill_n(static_cast<guest::u32*>(cube->Lock(0, face).texels), kSize * kSize, 0xFF | face << 24);
    cube->Unlock(0, face);
  }
  DrawAll(kGreen);
  // Face 2 loses its number and becomes green; the others have to stay as they were filled.
  device->Resolve(kResolveTarget0, {}, cube, {.face = 2});

  device->SetPixelShader(Compile(R"(
      samplerCUBE image : register(s3);
      float3 direction : register(c5);
      float4 main() : COLOR { return texCUBE(image, direction); })",
                                 PixelProfileName()));
  device->SetTexture(3, cube);
  const auto look = [&](float x, float y, float z) {
    const f32 direction[] = {x, y, z, 0};
    device->SetConstants(ShaderKind::Pixel, 5, direction, 1);
    DrawAll(0);
    return Pixel(8, 8);
  };
  // Faces are numbered +x, -x, +y, -y, +z, -z. So +x finds face 0 with no red, +y the green face
  // 2, -y face 3 and -z face 5.
  EXPECT_EQ(look(1, 0, 0), 0xFF000000);
  EXPECT_EQ(look(0, 1, 0), kGreen);
  EXPECT_EQ(look(0, -1, 0), 0xFF030000);
  EXPECT_EQ(look(0, 0, -1), 0xFF050000);
}

TEST_F(DeviceTest, FillsFacesOfCompressedCubes) {
  const auto cube =
      Adopt(Texture::Create({.width = 4, .height = 4, .format = {0x1A200012}, .kind = TextureKind::Cube}));
  for (uint32_t face = 0; face < 6; ++face) {
    const uint8_t block[8] = {uint8_t(face), uint8_t(face == 2 ? 0xF8 : 0)};  // all of the first color
    std::memcpy(cube->Lock(0, face).texels, block, sizeof block);
    cube->Unlock(0, face);
  }
  device->SetPixelShader(
      Compile("samplerCUBE image : register(s3);"
              "float4 main() : COLOR { return texCUBE(image, float3(0, 1, 0)); }",
              PixelProfileName()));
  device->SetTexture(3, cube);
  DrawAll(0);
  // Upwards lies face 2, whose first color is 0xF802 in 5-6-5 bits: red is full, green is 0, and
  // blue is 2 of 31, which makes 16 of 255, or 0x10.
  EXPECT_EQ(Pixel(8, 8), 0xFFFF0010);
}

TEST_F(DeviceTest, CopiesDepthToATexture) {
  device->SetRenderState(RenderState::DepthTest, true);
  device->SetRenderState(RenderState::DepthWrite, true);
  device->SetRenderState(RenderState::DepthFunction, Compare::Always);
  DrawAll(kRed, 0.25f);
  // Without the test no depth is written either, so the quad that shows the first texture, at 0.5,
  // leaves the 0.25 in place for the second format.
  device->SetRenderState(RenderState::DepthTest, false);
  for (const uint32_t format : {0x2DA00196u, 0x1A220158u}) {
    const auto texture = Adopt(Texture::Create({.width = kSize, .height = kSize, .format = {format}}));
    device->Resolve(kResolveDepthStencil, {}, texture);
    device->SetPixelShader(Compile(kTextureSource, PixelProfileName()));
    device->SetTexture(3, texture);
    DrawAll(0);
    // The depth arrives in the red channel: 0.25 * 255 = 63.75, rounded to 64, or 0x40.
    EXPECT_EQ(Pixel(8, 8) >> 16 & 0xFF, 0x40u);
  }
}

TEST_F(DeviceTest, CopiesAllColorsAfterASmallerDepth) {
  const auto depth = Adopt(Texture::Create({.width = 8, .height = 8, .format = {0x2DA00196}}));
  device->Resolve(kResolveDepthStencil, Rectangle{0, 0, 8, 8}, depth);
  DrawAll(kRed);
  // The last pixel lies outside the 8 x 8 of the depth copy, so it would show if that smaller size
  // still limited the color copy.
  EXPECT_EQ(Pixel(kSize - 1, kSize - 1), kRed);
}

TEST_F(DeviceTest, SeesWhatIsWrittenToBuffersPieceByPiece) {
  const auto ring = Adopt(VertexBuffer::Create(8 * sizeof(Vertex)));
  // The pointer is used beyond Unlock: later pieces are written through it and announced by Flush
  // alone.
  auto* const vertices = static_cast<Vertex*>(ring->Lock());
  ring->Unlock();
  const auto write = [&](uint32_t first, float left, float right, uint32_t color) {
    const Vertex quad[] = {{left, 1, 0, color}, {left, -1, 0, color}, {right, -1, 0, color}, {right, 1, 0, color}};
    std::copy(std::begin(quad), std::end(quad), vertices + first);
    // Offset and size are in bytes: the second quad starts at vertex 4, so it is flushed from 64
    // on, for 64 bytes.
    ring->Flush(first * sizeof(Vertex), sizeof quad);
  };
  write(0, -1, 0, kRed);
  device->SetStreamSource(0, ring, 0, sizeof(Vertex));
  device->Draw(Primitive::Quads, 0, 4);
  write(4, 0, 1, kGreen);
  // The offset of 64 bytes makes the fifth vertex of the ring number 0 of the draw.
  device->SetStreamSource(0, ring, 4 * sizeof(Vertex), sizeof(Vertex));
  device->Draw(Primitive::Quads, 0, 4);
  EXPECT_EQ(Pixel(2, 8), kRed);
  EXPECT_EQ(Pixel(13, 8), kGreen);

  // Under a lock, what was drawn before keeps its vertices.
  device->Draw(Primitive::Quads, 0, 4);
  // All eight vertices become zero, so the last draw covers nothing. The right half stays green
  // only if the draw before the lock used the old vertices.
  std::fill_n(static_cast<Vertex*>(ring->Lock()), 8, Vertex{});
  ring->Unlock();
  device->Draw(Primitive::Quads, 0, 4);
  EXPECT_EQ(Pixel(13, 8), kGreen);
}

TEST_F(DeviceTest, GivesEveryVertexTheSameBytesWithoutAStride) {
  constexpr VertexElement kTwoStreams[] = {
      {0, 0, uint32_t(VertexType::Float3), 0, uint8_t(VertexUsage::Position), 0, 0},
      {3, 0, uint32_t(VertexType::Float4), 0, uint8_t(VertexUsage::Color), 0, 0},
      kVertexElementsEnd};
  device->SetVertexDeclaration(Adopt(VertexDeclaration::Create(kTwoStreams)));
  const auto colors = Adopt(VertexBuffer::Create(32));
  const f32 values[] = {1, 0, 0, 1, 0, 0, 1, 1};
  std::memcpy(colors->Lock(), values, sizeof values);
  colors->Unlock();
  // The offset of 16 bytes skips the first color, red. With stride 0 all four corners then read
  // the second, blue; DrawAll's own color isn't used, as the declaration takes colors from stream
  // 3.
  device->SetStreamSource(3, colors, 16, 0);
  DrawAll(0);
  EXPECT_EQ(Pixel(8, 8), kBlue);
}

TEST_F(DeviceTest, WaitsWhileAnotherThreadDrawsInSoftware) {
  if (!DriverLock::IsNeeded()) GTEST_SKIP() << "the driver looks after itself";
  SetVertices({{-1, 1, 0, kRed}, {-1, -1, 0, kRed}, {1, -1, 0, kRed}, {1, 1, 0, kRed}});
  const std::function<void()> calls[] = {[&] { device->Clear(kClearTargets, {kBlack}); },
                                         [&] { device->Draw(Primitive::Quads, 0, 4); },
                                         [&] { device->Resolve(kResolveTarget0, {}, picture); }};
  for (const auto& call : calls) {
    std::atomic<bool> draws = false, hasDrawn = false;
    // This thread reports that it draws only once it has the lock, so the call below starts while
    // the lock is held.
    std::thread window([&] {
      const DriverLock lock;
      draws = true;
      std::this_thread::sleep_for(std::chrono::milliseconds(20));  // time for a call that doesn't wait
      hasDrawn = true;
    });
    while (!draws) std::this_thread::yield();
    call();
    // Set before the lock is released, so a call that waited for the lock finds it true. One that
    // didn't wait would be back within the 20 milliseconds and find it false.
    EXPECT_TRUE(hasDrawn);
    window.join();
  }
}

TEST_F(DeviceTest, LeavesOutWhatHasNoVertexDeclaration) {
  SetVertices({{-1, 1, 0, kRed}, {-1, -1, 0, kRed}, {1, -1, 0, kRed}, {1, 1, 0, kRed}});
  device->Clear(kClearTargets, {kBlack});
  // Without a declaration nothing tells how to read the vertices, so the draw leaves the black as
  // it is. The same vertices show up once the declaration is back.
  device->SetVertexDeclaration(nullptr);
  device->Draw(Primitive::Quads, 0, 4);
  EXPECT_EQ(Pixel(8, 8), kBlack);
  device->SetVertexDeclaration(declaration);
  device->Draw(Primitive::Quads, 0, 4);
  EXPECT_EQ(Pixel(8, 8), kRed);
}

TEST_F(DeviceTest, StretchesATextureOverAPoint) {
  const auto texture = Adopt(Texture::Create({.width = 2, .height = 2, .format = kColorFormat}));
  const guest::u32 texels[] = {kRed, kBlue, kGreen, kBlack};
  std::memcpy(texture->Lock(0).texels, texels, sizeof texels);
  texture->Unlock(0);
  device->SetTexture(3, texture);
  device->SetPixelShader(Compile(kTextureSource, PixelProfileName()));
  device->SetRenderState(RenderState::PointSprite, true);
  device->SetRenderState(RenderState::PointSize, 100.f);
  // Cuts the size of 100 down to 8, so the square around the center of the target, (8, 8), covers
  // pixels 4 to 11.
  device->SetRenderState(RenderState::PointSizeMaximum, 8.f);
  SetVertices({{0, 0, 0, kGreen}});
  device->Draw(Primitive::Points, 0, 1);
  // Pixel 3 lies just outside the point. Inside, the three corners show the texels at the top
  // left, top right and bottom left, so the texture is neither turned over nor mirrored.
  EXPECT_EQ(Pixel(3, 4), kBlack);
  EXPECT_EQ(Pixel(4, 4), kRed);
  EXPECT_EQ(Pixel(11, 4), kBlue);
  EXPECT_EQ(Pixel(4, 11), kGreen);
}

TEST_F(DeviceTest, DrawsPointsAsLargeAsTheirProgramSays) {
  SetVertices({{0, 0, 0, kRed}});
  const auto draw = [&] {
    device->Clear(kClearTargets, {kBlack});
    device->Draw(Primitive::Points, 0, 1);
  };
  device->SetVertexShader(Compile(R"(
      void main(float3 position : POSITION, float4 color : COLOR0, out float4 place : POSITION,
                out float4 passed : COLOR0, out float size : PSIZE) {
        place = float4(position, 1);
        passed = color;
        size = 8;
      })",
                                  VertexProfileName()));
  // A size of 8 around (8, 8) reaches from pixel 4 to 11, so pixel 3 stays black.
  draw();
  EXPECT_EQ(Pixel(4, 11), kRed);
  EXPECT_EQ(Pixel(3, 11), kBlack);
  device->SetVertexShader(Compile(kVertexSource, VertexProfileName()));
  // This program gives no size, and the one from the program before must not linger.
  draw();
  EXPECT_EQ(Pixel(4, 11), kBlack);
}

TEST_F(DeviceTest, ReplaysCommands) {
  const auto recorder = Device::Create(DeviceKind::Recording);
  recorder->BeginCommandBuffer();
  {
    // The recorded vertices, and the constant that moves them half a target to the right.
    const auto buffer = Adopt(VertexBuffer::Create(4 * sizeof(Vertex)));
    const Vertex quad[] = {{-1, 1, 0, kBlue}, {-1, -1, 0, kBlue}, {1, -1, 0, kBlue}, {1, 1, 0, kBlue}};
    std::memcpy(buffer->Lock(), quad, sizeof quad);
    buffer->Unlock();
    // The recorded call keeps the buffer alive after this block has dropped its own reference.
    recorder->SetStreamSource(0, buffer, 0, sizeof(Vertex));
    // Register 70 is the offset that the vertex shader adds. With x + 1 the quad reaches from 0 to
    // 2, of which the right half of the target is visible.
    f32* const offset = recorder->WriteConstants(ShaderKind::Vertex, 70, 1);
    offset[0] = 1;
    std::fill_n(offset + 1, 3, 0.f);
    recorder->SetRenderState(RenderState::ColorWrite, kWriteAll);
    recorder->Draw(Primitive::Quads, 0, 4);
  }
  const auto commands = Adopt(recorder->EndCommandBuffer());
  // Recording alone has drawn nothing: the target is still black from the set-up.
  EXPECT_EQ(Pixel(13, 8), kBlack);

  DrawAll(kGreen);
  device->SetRenderState(RenderState::ColorWrite, kWriteBlue);
  device->Run(commands);
  EXPECT_EQ(Pixel(2, 8), kGreen);
  // The recorded kWriteAll is passed over during the replay. The blue quad adds only its blue
  // channel to the green that is there, while green and alpha stay.
  EXPECT_EQ(Pixel(13, 8), 0xFF00FFFF);  // only the channel that the device writes

  // The device is as it was: its own vertices, not moved.
  device->SetRenderState(RenderState::ColorWrite, kWriteAll);
  // Stream 0 is the green quad of DrawAll again and the offset is zero. Had the replay's state
  // stayed, this draw would turn the right half blue.
  device->Draw(Primitive::Quads, 0, 4);
  EXPECT_EQ(Pixel(2, 8), kGreen);
  EXPECT_EQ(Pixel(13, 8), kGreen);
}

class FineDeviceTest : public DeviceTest {
 protected:
  void SetUp() override {
    // The scale is global, so it holds only for the set-up, and the device made there keeps it. A
    // failed assertion in DeviceTest::SetUp merely returns from it, so the scale is put back in
    // that case too.
    rex::cvar::SetFlagByName("resolution_scale", "2");
    DeviceTest::SetUp();
    rex::cvar::SetFlagByName("resolution_scale", "1");
  }
};

TEST_F(FineDeviceTest, DrawsPartsOfAPixel) {
  // From pixel 8 on, not half a pixel wide.
  SetVertices({{0, 1, 0, kRed}, {0, -1, 0, kRed}, {0.055f, -1, 0, kRed}, {0.055f, 1, 0, kRed}});
  device->SetScissor({0, 4, kSize, kSize});
  device->SetRenderState(RenderState::ScissorTest, true);
  device->Draw(Primitive::Quads, 0, 4);
  EXPECT_EQ(Pixel(7, 8), kBlack);
  // The quad is 0.055 * 8 = 0.44 pixels wide. At twice the resolution it covers the sample at 8.25
  // but not the one at 8.75, so half of the pixel is red: 255 / 2, rounded to 0x80. At the plain
  // resolution it would miss the center at 8.5.
  EXPECT_EQ(Pixel(8, 8), 0xFF800000);
  // The scissor still counts in whole pixels of the title: row 3 lies above its top at 4.
  EXPECT_EQ(Pixel(8, 3), kBlack);
}

TEST(DeviceWithoutRasterizer, TakesEveryCall) {
  // Takes away a context that an earlier test may have left, so that the last check can show that
  // this device made none current.
  SDL_GL_MakeCurrent(nullptr, nullptr);
  UseNoRasterizer();
  const auto device = Device::Create();
  // The flag is read only in Create, so the device keeps its plain back end while later tests get
  // a real one.
  UseNoRasterizer(false);
  const auto texture = Adopt(Texture::Create({.width = 4, .height = 4, .format = kColorFormat}));
  device->SetTexture(0, texture);
  device->Draw(Primitive::Quads, 0, 4);
  device->Clear(kClearTargets, {});
  device->Resolve(kResolveTarget0, {}, texture);
  // The display is on even for this device, as its kind is Drawing, so swaps are counted and
  // waited for as usual.
  device->Swap(texture);
  device->WaitForSwaps();
  EXPECT_TRUE(texture->Lock(0).texels);
  EXPECT_FALSE(SDL_GL_GetCurrentContext());
}

TEST_F(DeviceTest, GoesFromThreadToThread) {
  device->ReleaseOwnership();
  const auto draw = [&](uint32_t color, uint32_t turns) {
    for (uint32_t i = 0; i < turns; ++i) {
      device->AcquireOwnership();
      device->AcquireOwnership();  // the owner may ask again
      DrawAll(color);
      EXPECT_EQ(Pixel(8, 8), color);
      // One release is enough for both acquisitions.
      device->ReleaseOwnership();
    }
  };
  {
    const guest::Thread other([&] { draw(kRed, 20); });
    draw(kGreen, 20);
  }
  // TearDown asks OpenGL for errors and destroys the device on this thread, so it has to be the
  // owner again.
  device->AcquireOwnership();
}

TEST_F(DeviceTest, ShowsAPictureAtABlankAndSixtyBlanksASecond) {
  using Blanks = std::chrono::duration<double, std::ratio<1, 60>>;
  std::mutex mutex;
  std::condition_variable changed;
  DisplayCounters last{};
  bool isEarly = false, isOnTime = false;
  device->SetVerticalBlankCallback([&](const DisplayCounters& counters) {
    std::lock_guard lock(mutex);
    last = counters;
    // Time since before the creation is the upper bound: a count above it means that a blank came
    // too soon.
    isEarly |= Blanks(Clock::now() - beforeCreation).count() < last.verticalBlanks;
    // Time since after the creation is the lower bound, less one blank that may be just due: after
    // 12.4 blanks of time a count of 12 is on time and 11 is late.
    isOnTime |= last.swaps == 10 && last.verticalBlanks > Blanks(Clock::now() - afterCreation).count() - 1;
    changed.notify_all();
  });
  for (int i = 0; i < 10; ++i) device->Swap(picture);
  device->WaitForSwaps();

  std::unique_lock lock(mutex);
  changed.wait(lock, [&] { return last.swaps == 10; });
  // A blank shows one picture at most, so ten swaps take at least ten blanks.
  EXPECT_GE(last.verticalBlanks, 10u);
  // Blanks that come late are made up for: in the end their number is that of the clock.
  changed.wait(lock, [&] { return isOnTime; });
  EXPECT_FALSE(isEarly);
  // The callback takes the same mutex, so it is let go before the callback is replaced. The
  // replacement is needed because the callback refers to locals of this test.
  lock.unlock();
  device->SetVerticalBlankCallback({});
}

}  // namespace
}  // namespace graphics
