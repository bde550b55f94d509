// What the title's drawing costs beside the same draws in plain OpenGL.
#include <epoxy/gl.h>

#include <cstring>
#include <memory>

#include "bench/ratio.h"
#include "runtime/graphics/opengl_context.h"
#include "title/render/context.h"
#include "title/render/gfx.h"

namespace {

using graphics::Adopt;

constexpr int kQuads = 2000, kDraws = 10000, kBuffers = 100;
constexpr uint32_t kSize = 64;

struct Vertex {
  float position[3], color[4];
};
constexpr Vertex kCorners[] = {{{0, 0, 0}, {1, 0, 0, 1}},
                               {{0, 0.01f, 0}, {0, 1, 0, 1}},
                               {{0.01f, 0.01f, 0}, {0, 0, 1, 1}},
                               {{0.01f, 0, 0}, {1, 1, 1, 1}}};

class TitleScene {
 public:
  TitleScene() {
    title::InitVideoDevice();
    title::GfxInitBuiltinPrograms();
    title::device->SetRenderTarget(Adopt(graphics::Surface::Create(kSize, kSize, {0x18280186})));
    title::GfxViewport(0, 0, kSize, kSize);
    title::GfxBlendFunc(title::kGfxSourceAlpha, title::kGfxInverseSourceAlpha);
    title::GfxGenBuffers(kBuffers, buffers_);
    guest::f32 vertices[std::size(kCorners)][7];
    for (size_t i = 0; i < std::size(kCorners); ++i) {
      std::copy_n(kCorners[i].position, 3, vertices[i]);
      std::copy_n(kCorners[i].color, 4, vertices[i] + 3);
    }
    for (const uint32_t buffer : buffers_) {
      title::GfxBindBuffer(title::kGfxArrayBuffer, buffer);
      title::GfxBufferData(title::kGfxArrayBuffer, sizeof vertices, vertices);
      title::GfxBufferVertexFormat(title::kVertexPosition | title::kVertexColor);
    }
    title::device->ReleaseOwnership();
  }

  void DrawQuads() {
    title::device->AcquireOwnership();
    title::FrameMemoryNextFrame();
    for (int i = 0; i < kQuads; ++i) {
      title::GfxBegin(title::kGfxQuads);
      for (const Vertex& corner : kCorners) {
        title::GfxColor4f(corner.color[0], corner.color[1], corner.color[2], corner.color[3]);
        title::GfxVertex3f(corner.position[0], corner.position[1], corner.position[2]);
      }
      title::GfxEnd();
    }
    title::device->ReleaseOwnership();
  }

  void DrawBuffers() {
    title::device->AcquireOwnership();
    title::GfxEnableClientState(title::kGfxVertexArray);
    title::GfxEnableClientState(title::kGfxColorArray);
    for (int i = 0; i < kDraws; ++i) {
      title::GfxLoadIdentity();
      title::GfxTranslate({float(i) / kDraws, 0, 0});
      (i % 2 ? title::GfxEnable : title::GfxDisable)(title::kGfxBlend);
      title::GfxBindBuffer(title::kGfxArrayBuffer, buffers_[i % kBuffers]);
      title::GfxVertexPointer(3, title::kGfxFloat, sizeof(Vertex), title::BufferOffset(0));
      title::GfxColorPointer(4, title::kGfxFloat, sizeof(Vertex), title::BufferOffset(12));
      title::GfxUseBufferVertexFormat(true);
      title::GfxPrepareDraw();
      title::GfxDrawVertices(title::kGfxQuads, 0, 4);
    }
    title::GfxDisableClientState(title::kGfxVertexArray);
    title::GfxDisableClientState(title::kGfxColorArray);
    title::GfxBindBuffer(title::kGfxArrayBuffer, 0);
    title::device->ReleaseOwnership();
  }

 private:
  guest::u32 buffers_[kBuffers];
};

/// The same as a program would write it that has nothing but OpenGL.
class OpenGlScene {
 public:
  OpenGlScene() {
    context_->MakeCurrent();
    const GLuint program = glCreateProgram();
    const auto attach = [program](GLenum kind, const char* source) {
      const GLuint shader = glCreateShader(kind);
      glShaderSource(shader, 1, &source, nullptr);
      glCompileShader(shader);
      glAttachShader(program, shader);
    };
    attach(GL_VERTEX_SHADER,
           "#version 450\nlayout(binding = 0) uniform Block { mat4 place; };\n"
           "layout(location = 0) in vec3 position; layout(location = 1) in vec4 color; out vec4 passed;\n"
           "void main() { gl_Position = place * vec4(position, 1); passed = color; }");
    attach(GL_FRAGMENT_SHADER, "#version 450\nin vec4 passed; out vec4 color; void main() { color = passed; }");
    glLinkProgram(program);
    glUseProgram(program);

    GLuint array, indices, image, framebuffer;
    glCreateVertexArrays(1, &array);
    glBindVertexArray(array);
    constexpr uint16_t kTriangles[] = {0, 1, 2, 0, 2, 3};
    glCreateBuffers(1, &indices);
    glNamedBufferStorage(indices, sizeof kTriangles, kTriangles, 0);
    glVertexArrayElementBuffer(array, indices);
    for (GLuint attribute : {0, 1}) {
      glEnableVertexAttribArray(attribute);
      glVertexAttribBinding(attribute, 0);
    }
    glVertexAttribFormat(0, 3, GL_FLOAT, GL_FALSE, offsetof(Vertex, position));
    glVertexAttribFormat(1, 4, GL_FLOAT, GL_FALSE, offsetof(Vertex, color));

    glCreateTextures(GL_TEXTURE_2D, 1, &image);
    glTextureStorage2D(image, 1, GL_RGBA8, kSize, kSize);
    glCreateFramebuffers(1, &framebuffer);
    glNamedFramebufferTexture(framebuffer, GL_COLOR_ATTACHMENT0, image, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(0, 0, kSize, kSize);
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);

    glCreateBuffers(kBuffers, buffers_);
    for (const GLuint buffer : buffers_) glNamedBufferStorage(buffer, sizeof kCorners, kCorners, 0);
    quads_ = Map(kQuads * sizeof kCorners, &quadMemory_);
    constants_ = Map(kDraws * kStep, &constantMemory_);
    context_->LetGo();
  }

  void DrawQuads() {
    context_->MakeCurrent();
    SetMatrix(0, 0);
    glBindVertexBuffer(0, quads_, 0, sizeof(Vertex));
    for (int i = 0; i < kQuads; ++i) {
      std::memcpy(quadMemory_ + i * sizeof kCorners, kCorners, sizeof kCorners);
      glDrawElementsBaseVertex(GL_TRIANGLES, 6, GL_UNSIGNED_SHORT, nullptr, 4 * i);
    }
    context_->LetGo();
  }

  void DrawBuffers() {
    context_->MakeCurrent();
    for (int i = 0; i < kDraws; ++i) {
      SetMatrix(i, float(i) / kDraws);
      (i % 2 ? glEnable : glDisable)(GL_BLEND);
      glBindVertexBuffer(0, buffers_[i % kBuffers], 0, sizeof(Vertex));
      glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_SHORT, nullptr);
    }
    context_->LetGo();
  }

 private:
  static constexpr GLintptr kStep = 256;

  static GLuint Map(GLsizeiptr size, char** memory) {
    constexpr GLbitfield kMapping = GL_MAP_WRITE_BIT | GL_MAP_PERSISTENT_BIT | GL_MAP_COHERENT_BIT;
    GLuint buffer;
    glCreateBuffers(1, &buffer);
    glNamedBufferStorage(buffer, size, nullptr, kMapping);
    *memory = static_cast<char*>(glMapNamedBufferRange(buffer, 0, size, kMapping));
    return buffer;
  }

  void SetMatrix(int place, float x) {
    const float matrix[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, 0, 0, 1};
    std::memcpy(constantMemory_ + place * kStep, matrix, sizeof matrix);
    glBindBufferRange(GL_UNIFORM_BUFFER, 0, constants_, place * kStep, sizeof matrix);
  }

  const std::unique_ptr<graphics::OpenGlContext> context_ = graphics::OpenGlContext::Create();
  GLuint buffers_[kBuffers], quads_, constants_;
  char *quadMemory_, *constantMemory_;
};

template <class Scene>
Scene& Get() {
  static auto& scene = *new Scene;
  return scene;
}

const bench::Ratio kImmediate{"2,000 quads in immediate mode, to plain OpenGL", 1.5,
                              [] { Get<TitleScene>().DrawQuads(); }, [] { Get<OpenGlScene>().DrawQuads(); }};
const bench::Ratio kArrays{"10,000 draws from buffers with state changes, to plain OpenGL", 1.5,
                           [] { Get<TitleScene>().DrawBuffers(); }, [] { Get<OpenGlScene>().DrawBuffers(); }};

}  // namespace
