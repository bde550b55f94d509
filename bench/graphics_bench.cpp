#include <epoxy/gl.h>

#include <cstring>
#include <memory>

#include "bench/ratio.h"
#include "runtime/graphics/device.h"
#include "runtime/graphics/opengl_context.h"
#include "runtime/graphics/shader_compiler.h"

namespace {

using namespace graphics;

constexpr int kDraws = 10000;
constexpr uint32_t kSize = 64;
constexpr float kTriangle[] = {0, 0, 0, 0.01f, 0, 0, 0, 0.01f, 0};

constexpr const char* kVertexSource =
    "float4x4 place : register(c72); void main(float3 position : POSITION, out float4 placed : POSITION) {"
    "placed = mul(float4(position, 1), place); }";
constexpr const char* kPixelSource = "float4 main() : COLOR { return 1; }";

struct Matrix {
  guest::f32 elements[16];
};

/// The device on its way from the title's numbers to OpenGL.
class DeviceScene {
 public:
  DeviceScene() {
    device_->SetRenderTarget(Adopt(Surface::Create(kSize, kSize, {0x18280186})));
    device_->SetViewport({0, 0, kSize, kSize});
    const auto compile = [](const char* source, const char* profile) {
      return Adopt(Shader::Create(CompileShader(source, "main", profile).code.data()));
    };
    device_->SetVertexShader(compile(kVertexSource, VertexProfileName()));
    device_->SetPixelShader(compile(kPixelSource, PixelProfileName()));
    device_->SetVertexFormat(kFormatPosition);
    const auto buffer = Adopt(VertexBuffer::Create(sizeof kTriangle));
    std::copy(std::begin(kTriangle), std::end(kTriangle), static_cast<guest::f32*>(buffer->Lock()));
    buffer->Unlock();
    device_->SetStreamSource(0, buffer, 0, 12);
    device_->ReleaseOwnership();
  }

  void Draw() {
    device_->AcquireOwnership();
    Matrix matrix{{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1}};
    for (int i = 0; i < kDraws; ++i) {
      matrix.elements[3] = float(i) / kDraws;
      device_->SetConstants(ShaderKind::Vertex, 72, &matrix, 4);
      device_->Draw(Primitive::Triangles, 0, 3);
    }
    device_->ReleaseOwnership();
  }

 private:
  const std::unique_ptr<Device> device_ = Device::Create();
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
           "layout(location = 0) in vec3 position; void main() { gl_Position = place * vec4(position, 1); }");
    attach(GL_FRAGMENT_SHADER, "#version 450\nout vec4 color; void main() { color = vec4(1); }");
    glLinkProgram(program);
    glUseProgram(program);

    GLuint array, vertices, image, framebuffer;
    glCreateVertexArrays(1, &array);
    glBindVertexArray(array);
    glCreateBuffers(1, &vertices);
    glNamedBufferStorage(vertices, sizeof kTriangle, kTriangle, 0);
    glBindVertexBuffer(0, vertices, 0, 12);
    glEnableVertexAttribArray(0);
    glVertexAttribFormat(0, 3, GL_FLOAT, GL_FALSE, 0);

    glCreateTextures(GL_TEXTURE_2D, 1, &image);
    glTextureStorage2D(image, 1, GL_RGBA8, kSize, kSize);
    glCreateFramebuffers(1, &framebuffer);
    glNamedFramebufferTexture(framebuffer, GL_COLOR_ATTACHMENT0, image, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(0, 0, kSize, kSize);

    glCreateBuffers(1, &constants_);
    glNamedBufferStorage(constants_, kDraws * kStep, nullptr, kMapping);
    memory_ = static_cast<char*>(glMapNamedBufferRange(constants_, 0, kDraws * kStep, kMapping));
    context_->LetGo();
  }

  void Draw() {
    context_->MakeCurrent();
    float matrix[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
    for (int i = 0; i < kDraws; ++i) {
      matrix[12] = float(i) / kDraws;
      std::memcpy(memory_ + i * kStep, matrix, sizeof matrix);
      glBindBufferRange(GL_UNIFORM_BUFFER, 0, constants_, i * kStep, sizeof matrix);
      glDrawArrays(GL_TRIANGLES, 0, 3);
    }
    context_->LetGo();
  }

 private:
  static constexpr GLintptr kStep = 256;
  static constexpr GLbitfield kMapping = GL_MAP_WRITE_BIT | GL_MAP_PERSISTENT_BIT | GL_MAP_COHERENT_BIT;

  const std::unique_ptr<OpenGlContext> context_ = OpenGlContext::Create();
  GLuint constants_;
  char* memory_;
};

template <class Scene>
void DrawScene() {
  static Scene scene;
  scene.Draw();
}

const bench::Ratio kDrawCalls{"10,000 draws with changing constants, to plain OpenGL", 1.5, DrawScene<DeviceScene>,
                              DrawScene<OpenGlScene>};

}  // namespace
