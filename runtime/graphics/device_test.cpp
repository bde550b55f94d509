#include "runtime/graphics/device.h"

#include <gmock/gmock.h>

#include <cstring>
#include <thread>

#include "runtime/graphics/shader_compiler.h"

namespace graphics {
namespace {

using guest::f32;
using guest::u16;

constexpr uint32_t kSize = 16;
constexpr FormatCode kColorFormat{0x18280186}, kDepthFormat{0x2DA00196};
constexpr uint32_t kRed = 0xFFFF0000, kGreen = 0xFF00FF00, kBlue = 0xFF0000FF, kBlack = 0xFF000000;

struct Vertex {
  f32 x, y, z;
  guest::u32 color;
};
constexpr VertexElement kElements[] = {{0, 0, uint32_t(VertexType::Float3), 0, uint8_t(VertexUsage::Position), 0, 0},
                                       {0, 12, uint32_t(VertexType::Color), 0, uint8_t(VertexUsage::Color), 0, 0},
                                       kVertexElementsEnd};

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
    device = Device::Create();
    ASSERT_TRUE(device);
    device->SetRenderTarget(color);
    device->SetDepthStencil(depth);
    device->SetViewport({0, 0, kSize, kSize});
    device->SetVertexShader(Compile(kVertexSource, VertexProfileName()));
    device->SetPixelShader(Compile(kColorSource, PixelProfileName()));
    device->SetVertexDeclaration(declaration);
    device->Clear(kClearTargets | kClearDepth | kClearStencil, {kBlack, 1, 0});
  }

  void SetVertices(const std::vector<Vertex>& vertices) {
    const auto buffer = Adopt(VertexBuffer::Create(uint32_t(vertices.size() * sizeof(Vertex))));
    std::memcpy(buffer->Lock(), vertices.data(), buffer->Size());
    buffer->Unlock();
    device->SetStreamSource(0, buffer, 0, sizeof(Vertex));
  }

  /// Counter-clockwise, over the whole target.
  void DrawAll(uint32_t color, float z = 0.5f) {
    SetVertices({{-1, 1, z, color}, {-1, -1, z, color}, {1, -1, z, color}, {1, 1, z, color}});
    device->Draw(Primitive::Quads, 0, 4);
  }

  /// 0xAARRGGBB
  uint32_t Pixel(uint32_t x, uint32_t y) {
    device->Resolve(kResolveTarget0, {}, picture);
    const Texture::Level level = picture->Lock(0);
    const auto* const pixels = static_cast<const guest::u32*>(level.texels);
    const uint32_t pixel = pixels[y * level.pitch / 4 + x];
    picture->Unlock(0, 0, false);
    return pixel;
  }

  std::unique_ptr<Device> device;
  const Reference<Surface> color = Adopt(Surface::Create(kSize, kSize, kColorFormat));
  const Reference<Surface> depth = Adopt(Surface::Create(kSize, kSize, kDepthFormat));
  const Reference<Texture> picture = Adopt(Texture::Create({.width = kSize, .height = kSize, .format = kColorFormat}));
  const Reference<VertexDeclaration> declaration = Adopt(VertexDeclaration::Create(kElements));
};

TEST_F(DeviceTest, DrawsEveryPrimitive) {
  // Corners of the target, counted from the top left.
  const Vertex a{-1, 1, 0, kRed}, b{-1, -1, 0, kRed}, c{1, -1, 0, kRed}, d{1, 1, 0, kRed};
  const struct {
    Primitive primitive;
    std::vector<Vertex> vertices;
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

}  // namespace
}  // namespace graphics
