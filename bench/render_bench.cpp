// What the title's drawing costs over the same drawing in plain OpenGL.
#include <cstring>

#include "bench/plain_opengl.h"
#include "bench/ratio.h"
#include "title/render/context.h"
#include "title/render/gfx.h"

using namespace title;
using bench::PlainOpenGl;

namespace {

constexpr int kQuads = 2000, kDraws = 10000, kUploads = 1000;
constexpr GLsizei kTextureSize = 64;

constexpr const char* kVertexSource = R"(#version 450
layout(binding = 0) uniform Block { mat4 place; };
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 coordinates;
layout(location = 2) in vec4 color;
out vec4 vertexColor;
out vec2 vertexCoordinates;
void main() {
  gl_Position = place * vec4(position, 1);
  vertexColor = color;
  vertexCoordinates = coordinates;
})";
constexpr const char* kFragmentSource = R"(#version 450
layout(binding = 0) uniform sampler2D picture;
in vec4 vertexColor;
in vec2 vertexCoordinates;
out vec4 color;
void main() { color = vertexColor * texture(picture, vertexCoordinates); })";

constexpr float kCorners[][2] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}}, kSide = 1 / 32.f;
float Left(int i) { return float(i % 64) * kSide - 1; }

template <class Float>
struct Vertex {
  Float position[3], coordinates[2], color[4];
};
template <class Float>
std::vector<Vertex<Float>> SmallQuad() {
  std::vector<Vertex<Float>> quad;
  for (const auto& [s, t] : kCorners) quad.push_back({{s * kSide, t * kSide, 0}, {s, t}, {1, 1, 1, 1}});
  return quad;
}
template <class Index>
constexpr Index kTriangles[] = {0, 1, 2, 0, 2, 3};

const std::vector<uint8_t>& Texels() {
  static const std::vector<uint8_t> texels(4 * kTextureSize * kTextureSize, 255);
  return texels;
}

/// The title's renderer with a small picture to draw to.
class Renderer {
 public:
  Renderer() {
    InitVideoDevice();
    GfxInitBuiltinPrograms();
    device->SetRenderTarget(graphics::Surface::Create(PlainOpenGl::kSize, PlainOpenGl::kSize, {0x18280186}));
    GfxViewport(0, 0, PlainOpenGl::kSize, PlainOpenGl::kSize);
    GfxEnable(kGfxTexture2D);
    GfxEnable(kGfxBlend);
    GfxGenTextures(kUploads, textures_);
    for (const u32& texture : textures_) DefineTexture(texture);

    GfxGenBuffers(2, buffers_);
    BindBuffers(true);
    const std::vector<Vertex<f32>> quad = SmallQuad<f32>();
    GfxBufferData(kGfxArrayBuffer, uint32_t(quad.size() * sizeof quad[0]), quad.data());
    GfxBufferVertexFormat(kVertexPosition | kVertexTextureCoordinates | kVertexColor);
    GfxBufferData(kGfxElementArrayBuffer, sizeof kTriangles<u16>, kTriangles<u16>);
    BindBuffers(false);
  }

  void DrawQuads() {
    Begin();
    GfxBindTexture(kGfxTexture2D, textures_[0]);
    for (int i = 0; i < kQuads; ++i) {
      GfxBegin(kGfxQuads);
      GfxColor4f(1, 1, 1, 1);
      for (const auto& [s, t] : kCorners) {
        GfxTexCoord2f(s, t);
        GfxVertex3f(Left(i) + s * kSide, t * kSide, 0);
      }
      GfxEnd();
    }
  }

  void DrawArrays() {
    Begin();
    BindBuffers(true);
    for (int i = 0; i < kDraws; ++i) {
      GfxBindTexture(kGfxTexture2D, textures_[i % 2]);
      GfxBlendFunc(kGfxOne, i % 2 ? kGfxOne : kGfxZero);
      GfxLoadIdentity();
      GfxTranslate({Left(i), 0, 0});
      DrawQuad();
    }
    GfxLoadIdentity();
    BindBuffers(false);
  }

  void UploadTextures() {
    Begin();
    BindBuffers(true);
    for (const u32& texture : textures_) {
      DefineTexture(texture);
      DrawQuad();
    }
    BindBuffers(false);
  }

 private:
  static void Begin() {
    device->AcquireOwnership();
    FrameMemoryNextFrame();
  }
  static void DefineTexture(uint32_t texture) {
    GfxBindTexture(kGfxTexture2D, texture);
    GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, kTextureSize, kTextureSize, kGfxUnsignedByte, Texels());
  }
  void BindBuffers(bool bind) {
    GfxBindBuffer(kGfxElementArrayBuffer, bind ? +buffers_[1] : 0);
    GfxBindBuffer(kGfxArrayBuffer, bind ? +buffers_[0] : 0);
    if (!bind) return GfxDisableClientState(kGfxVertexArray);
    GfxVertexPointer(3, kGfxFloat, sizeof(Vertex<f32>), BufferOffset(0));
    GfxEnableClientState(kGfxVertexArray);
  }
  static void DrawQuad() {
    GfxUseBufferVertexFormat(true);
    GfxPrepareDraw();
    GfxDrawElements(kGfxTriangles, 6, kGfxUnsignedShort, BufferOffset(0));
  }

  u32 textures_[kUploads], buffers_[2];
};

/// The same as a program would write it that has nothing but OpenGL.
class OpenGl {
 public:
  OpenGl() {
    PlainOpenGl::AddAttribute(0, 3, offsetof(Vertex<float>, position));
    PlainOpenGl::AddAttribute(1, 2, offsetof(Vertex<float>, coordinates));
    PlainOpenGl::AddAttribute(2, 4, offsetof(Vertex<float>, color));
    for (GLuint& texture : textures_) {
      texture = PlainOpenGl::MakeTexture(kTextureSize);
      Upload(texture);
    }
    const std::vector<Vertex<float>> quad = SmallQuad<float>();
    quad_ = PlainOpenGl::MakeBuffer(quad.data(), quad.size() * sizeof quad[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, PlainOpenGl::MakeBuffer(kTriangles<uint16_t>, sizeof kTriangles<uint16_t>));
    quads_ = PlainOpenGl::MakeStream(kQuads * 4 * sizeof(Vertex<float>));
    constants_ = PlainOpenGl::MakeStream(kDraws * kStep);
    glEnable(GL_BLEND);
    openGl_.LetGo();
  }

  void DrawQuads() {
    openGl_.MakeCurrent();
    Place(0, 0);
    glBindTextureUnit(0, textures_[0]);
    glBindVertexBuffer(0, quads_.name, 0, sizeof(Vertex<float>));
    auto* vertex = reinterpret_cast<Vertex<float>*>(quads_.memory);
    for (int i = 0; i < kQuads; ++i) {
      for (const auto& [s, t] : kCorners) *vertex++ = {{Left(i) + s * kSide, t * kSide, 0}, {s, t}, {1, 1, 1, 1}};
      glDrawArrays(GL_TRIANGLE_FAN, 4 * i, 4);
    }
    openGl_.LetGo();
  }

  void DrawArrays() {
    openGl_.MakeCurrent();
    glBindVertexBuffer(0, quad_, 0, sizeof(Vertex<float>));
    for (int i = 0; i < kDraws; ++i) {
      glBindTextureUnit(0, textures_[i % 2]);
      glBlendFunc(GL_ONE, i % 2 ? GL_ONE : GL_ZERO);
      Place(i, Left(i));
      glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_SHORT, nullptr);
    }
    openGl_.LetGo();
  }

  void UploadTextures() {
    openGl_.MakeCurrent();
    Place(0, 0);
    glBindVertexBuffer(0, quad_, 0, sizeof(Vertex<float>));
    for (GLuint texture : textures_) {
      Upload(texture);
      glBindTextureUnit(0, texture);
      glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_SHORT, nullptr);
    }
    openGl_.LetGo();
  }

 private:
  static constexpr GLintptr kStep = 256;

  static void Upload(GLuint texture) {
    glTextureSubImage2D(texture, 0, 0, 0, kTextureSize, kTextureSize, GL_RGBA, GL_UNSIGNED_BYTE, Texels().data());
  }
  void Place(int draw, float left) {
    const float matrix[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, left, 0, 0, 1};
    std::memcpy(constants_.memory + draw * kStep, matrix, sizeof matrix);
    glBindBufferRange(GL_UNIFORM_BUFFER, 0, constants_.name, draw * kStep, sizeof matrix);
  }

  PlainOpenGl openGl_{kVertexSource, kFragmentSource};
  GLuint textures_[kUploads], quad_;
  PlainOpenGl::Stream quads_, constants_;
};

template <class Painter>
Painter& Get() {
  static auto& painter = *new Painter;
  return painter;
}
template <class Painter, void (Painter::*draw)()>
void Draw() {
  (Get<Painter>().*draw)();
}

const bench::Ratio kImmediateMode{"2,000 quads given one by one, to plain OpenGL", 1.5,
                                  Draw<Renderer, &Renderer::DrawQuads>, Draw<OpenGl, &OpenGl::DrawQuads>};
const bench::Ratio kArrays{"10,000 arrays with changing state, to plain OpenGL", 1.5,
                           Draw<Renderer, &Renderer::DrawArrays>, Draw<OpenGl, &OpenGl::DrawArrays>};
const bench::Ratio kTextures{"1,000 new textures, to plain OpenGL", 1.5, Draw<Renderer, &Renderer::UploadTextures>,
                             Draw<OpenGl, &OpenGl::UploadTextures>};

}  // namespace
