/*
 * Draws one small triangle 10,000 times with a new matrix each time, once through the device and
 * once in plain OpenGL, and compares the two. Each scene is set up at its first run and kept. Both
 * let go of their context after the set-up and after each pass and take it back at the start of
 * the next, so that they can take turns on one thread.
 */
#include <cstring>
#include <memory>

#include "bench/plain_opengl.h"
#include "bench/ratio.h"
#include "runtime/graphics/device.h"
#include "runtime/graphics/shader_compiler.h"

namespace {

using namespace graphics;

constexpr int kDraws = 10000;
constexpr uint32_t kSize = bench::PlainOpenGl::kSize;
constexpr float kTriangle[] = {0, 0, 0, 0.01f, 0, 0, 0, 0.01f, 0};

// The matrix sits in registers 72 to 75, which is where Draw puts it with SetConstants.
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
    // Copied number by number, as each float has to be converted to a guest::f32. Copying the
    // bytes would skip that.
    std::copy(std::begin(kTriangle), std::end(kTriangle), static_cast<guest::f32*>(buffer->Lock()));
    buffer->Unlock();
    // 12 bytes from one vertex to the next: three floats.
    device_->SetStreamSource(0, buffer, 0, 12);
    device_->ReleaseOwnership();
  }

  void Draw() {
    device_->AcquireOwnership();
    Matrix matrix{{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1}};
    for (int i = 0; i < kDraws; ++i) {
      // The last number of the first register is added to x, so draw 2,500 is moved by 0.25.
      matrix.elements[3] = float(i) / kDraws;
      device_->SetConstants(ShaderKind::Vertex, 72, &matrix, 4);
      device_->Draw(Primitive::Triangles, 0, 3);
    }
    device_->ReleaseOwnership();
  }

 private:
  const std::unique_ptr<Device> device_ = Device::Create();
};

class OpenGlScene {
 public:
  OpenGlScene() {
    bench::PlainOpenGl::AddAttribute(0, 3, 0);
    glBindVertexBuffer(0, bench::PlainOpenGl::MakeBuffer(kTriangle, sizeof kTriangle), 0, 12);
    // A slot for each draw, 2,560,000 bytes in all, so no draw of a pass overwrites the matrix of
    // an earlier one.
    constants_ = bench::PlainOpenGl::MakeStream(kDraws * kStep);
    openGl_.LetGo();
  }

  void Draw() {
    openGl_.MakeCurrent();
    float matrix[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
    for (int i = 0; i < kDraws; ++i) {
      // OpenGL stores the matrix by columns, so x is moved by element 12 here, where the device's
      // scene uses element 3. The picture is the same.
      matrix[12] = float(i) / kDraws;
      std::memcpy(constants_.memory + i * kStep, matrix, sizeof matrix);
      glBindBufferRange(GL_UNIFORM_BUFFER, 0, constants_.name, i * kStep, sizeof matrix);
      glDrawArrays(GL_TRIANGLES, 0, 3);
    }
    openGl_.LetGo();
  }

 private:
  // Offsets of uniform ranges must be multiples of an alignment that the driver chooses, 256 at
  // most. The matrix itself needs just 64 bytes.
  static constexpr GLintptr kStep = 256;

  // Declared before constants_ and made before the constructor's body, whose OpenGL calls need its
  // context.
  bench::PlainOpenGl openGl_{
      "#version 450\nlayout(binding = 0) uniform Block { mat4 place; };\n"
      "layout(location = 0) in vec3 position; void main() { gl_Position = place * vec4(position, 1); }",
      "#version 450\nout vec4 color; void main() { color = vec4(1); }"};
  bench::PlainOpenGl::Stream constants_;
};

template <class Scene>
void DrawScene() {
  // Each instantiation has a static of its own, so the two scenes don't share anything here.
  static Scene scene;
  scene.Draw();
}

const bench::Ratio kDrawCalls{"10,000 draws with changing constants, to plain OpenGL", 1.5, DrawScene<DeviceScene>,
                              DrawScene<OpenGlScene>};

}  // namespace
