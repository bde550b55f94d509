// What the title's drawing costs beside the same draws in plain OpenGL.
#include <cstring>

#include "bench/plain_opengl.h"
#include "bench/ratio.h"
#include "title/engine/render/context.h"
#include "title/engine/render/gfx.h"

namespace {

using bench::PlainOpenGl;
using graphics::Adopt;

// Each of the 100 buffers is drawn from 100 times in a pass of 10,000 draws.
constexpr int kQuads = 2000, kDraws = 10000, kBuffers = 100;
constexpr uint32_t kSize = PlainOpenGl::kSize;

// Seven floats without padding, 28 bytes, with the colour at byte 12. Both scenes use this size as
// their stride, and the title's vertices below have to keep the same layout.
struct Vertex {
  float position[3], color[4];
};
// The corners go round the quad, which the title draws as such and OpenGlScene splits into the
// triangles 0, 1, 2 and 0, 2, 3.
constexpr Vertex kCorners[] = {{{0, 0, 0}, {1, 0, 0, 1}},
                               {{0, 0.01f, 0}, {0, 1, 0, 1}},
                               {{0.01f, 0.01f, 0}, {0, 0, 1, 1}},
                               {{0.01f, 0, 0}, {1, 1, 1, 1}}};

// The scene through the title's renderer. The constructor and both drawing methods end by giving
// up the device, and each drawing method first acquires it, because the two scenes are drawn in
// turns.
class TitleScene {
 public:
  TitleScene() {
    title::InitVideoDevice();
    title::GfxInitBuiltinPrograms();
    title::device->SetRenderTarget(Adopt(graphics::Surface::Create(kSize, kSize, {0x18280186})));
    title::GfxViewport(0, 0, kSize, kSize);
    title::GfxBlendFunc(title::kGfxSourceAlpha, title::kGfxInverseSourceAlpha);
    title::GfxGenBuffers(kBuffers, buffers_);
    // The title's buffers hold guest::f32, so the corners are converted number by number instead
    // of being copied as bytes.
    guest::f32 vertices[std::size(kCorners)][7];
    for (size_t i = 0; i < std::size(kCorners); ++i) {
      std::copy_n(kCorners[i].position, 3, vertices[i]);
      std::copy_n(kCorners[i].color, 4, vertices[i] + 3);
    }
    for (const uint32_t buffer : buffers_) {
      title::GfxBindBuffer(title::kGfxArrayBuffer, buffer);
      title::GfxBufferData(title::kGfxArrayBuffer, sizeof vertices, vertices);
      // The format is set for the buffer that is bound, so this has to come inside the loop, once
      // for each buffer.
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
      // Each draw has a matrix of its own, with x going from 0 to 0.9999, just as in the plain
      // scene; so neither side can do with one matrix for the whole pass.
      title::GfxTranslate({float(i) / kDraws, 0, 0});
      (i % 2 ? title::GfxEnable : title::GfxDisable)(title::kGfxBlend);
      // Buffers change with every draw: draw 0 and draw 100 use the same one, draws 0 and 1 do
      // not.
      title::GfxBindBuffer(title::kGfxArrayBuffer, buffers_[i % kBuffers]);
      title::GfxVertexPointer(3, title::kGfxFloat, sizeof(Vertex), title::BufferOffset(0));
      title::GfxColorPointer(4, title::kGfxFloat, sizeof(Vertex), title::BufferOffset(12));
      title::GfxUseBufferVertexFormat(true);
      title::GfxPrepareDraw();
      title::GfxDrawVertices(title::kGfxQuads, 0, 4);
    }
    // Undoes the array state that was set above, since DrawQuads works on the same device and uses
    // no arrays.
    title::GfxDisableClientState(title::kGfxVertexArray);
    title::GfxDisableClientState(title::kGfxColorArray);
    title::GfxBindBuffer(title::kGfxArrayBuffer, 0);
    title::device->ReleaseOwnership();
  }

 private:
  guest::u32 buffers_[kBuffers];
};

/// The scene as a program would write it that has nothing but OpenGL.
class OpenGlScene {
 public:
  OpenGlScene() {
    // This needs a current context. The constructor of openGl_ has made it so, and it stays
    // current until LetGo at the end.
    PlainOpenGl::AddAttribute(0, 3, offsetof(Vertex, position));
    PlainOpenGl::AddAttribute(1, 4, offsetof(Vertex, color));
    constexpr uint16_t kTriangles[] = {0, 1, 2, 0, 2, 3};
    // The vertex array that is bound remembers this index buffer, so the drawing methods need not
    // bind it again.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, PlainOpenGl::MakeBuffer(kTriangles, sizeof kTriangles));
    glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    for (GLuint& buffer : buffers_) buffer = PlainOpenGl::MakeBuffer(kCorners, sizeof kCorners);
    openGl_.LetGo();
  }

  void DrawQuads() {
    openGl_.MakeCurrent();
    // Immediate mode sets no matrix for its quads, so one without a shift serves the whole pass
    // here.
    SetMatrix(0, 0);
    glBindVertexBuffer(0, quads_.name, 0, sizeof(Vertex));
    for (int i = 0; i < kQuads; ++i) {
      // Every quad gets its own 112 bytes. Quad 3 starts at byte 336, which is vertex 12 at 28
      // bytes each, and the base vertex 4 * 3 says the same to the draw.
      std::memcpy(quads_.memory + i * sizeof kCorners, kCorners, sizeof kCorners);
      glDrawElementsBaseVertex(GL_TRIANGLES, 6, GL_UNSIGNED_SHORT, nullptr, 4 * i);
    }
    openGl_.LetGo();
  }

  void DrawBuffers() {
    openGl_.MakeCurrent();
    for (int i = 0; i < kDraws; ++i) {
      SetMatrix(i, float(i) / kDraws);
      (i % 2 ? glEnable : glDisable)(GL_BLEND);
      glBindVertexBuffer(0, buffers_[i % kBuffers], 0, sizeof(Vertex));
      glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_SHORT, nullptr);
    }
    openGl_.LetGo();
  }

 private:
  // OpenGL allows an implementation to ask for uniform ranges aligned to at most 256 bytes, so
  // this step suits each of them although a matrix takes only 64.
  static constexpr GLintptr kStep = 256;

  // Writes the matrix to a place of its own and binds that range, so that a later draw of the pass
  // does not overwrite what an earlier one has still to read. The place must be below kDraws:
  // place 5 starts at byte 1,280. The matrix is stored by columns, which puts the shift x at index
  // 12.
  void SetMatrix(int place, float x) {
    const float matrix[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, 0, 0, 1};
    std::memcpy(constants_.memory + place * kStep, matrix, sizeof matrix);
    glBindBufferRange(GL_UNIFORM_BUFFER, 0, constants_.name, place * kStep, sizeof matrix);
  }

  // Has to stay the first member: the buffers and streams below are created in its context, and
  // members are initialised in the order of their declaration.
  PlainOpenGl openGl_{
      "#version 450\nlayout(binding = 0) uniform Block { mat4 place; };\n"
      "layout(location = 0) in vec3 position; layout(location = 1) in vec4 color; out vec4 passed;\n"
      "void main() { gl_Position = place * vec4(position, 1); passed = color; }",
      "#version 450\nin vec4 passed; out vec4 color; void main() { color = passed; }"};
  GLuint buffers_[kBuffers];
  PlainOpenGl::Stream quads_ = PlainOpenGl::MakeStream(kQuads * sizeof kCorners);
  PlainOpenGl::Stream constants_ = PlainOpenGl::MakeStream(kDraws * kStep);
};

template <class Scene>
Scene& Get() {
  // Built at the first call, not while the benchmarks are being registered, and never destroyed,
  // so no graphics call is made from a destructor at exit.
  static auto& scene = *new Scene;
  return scene;
}

// The first calls also build the scenes. That falls into the search for the length of a turn,
// which takes the shorter of two tries, and not into the rounds that count.
const bench::Ratio kImmediate{"2,000 quads in immediate mode, to plain OpenGL", 2,
                              [] { Get<TitleScene>().DrawQuads(); }, [] { Get<OpenGlScene>().DrawQuads(); }};
const bench::Ratio kArrays{"10,000 draws from buffers with state changes, to plain OpenGL", 1.5,
                           [] { Get<TitleScene>().DrawBuffers(); }, [] { Get<OpenGlScene>().DrawBuffers(); }};

}  // namespace
