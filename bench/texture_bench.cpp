// What textures cost that are filled anew and drawn with, beside the same in plain OpenGL.
#include <vector>

#include "bench/plain_opengl.h"
#include "bench/ratio.h"
#include "title/engine/render/context.h"
#include "title/engine/render/gfx.h"

namespace {

using namespace title;
using bench::PlainOpenGl;

constexpr int kTextures = 1000;
constexpr uint32_t kSize = PlainOpenGl::kSize;

// Both sides upload these same texels, which are made only once, so that filling them is not part
// of each run.
const std::vector<uint8_t>& Texels() {
  static const std::vector<uint8_t> texels(4 * kSize * kSize, 255);
  return texels;
}

class TitleTextures {
 public:
  TitleTextures() {
    // The device comes first: the programs, the render target and the textures below are made with
    // it.
    InitVideoDevice();
    GfxInitBuiltinPrograms();
    device->SetRenderTarget(graphics::Adopt(graphics::Surface::Create(kSize, kSize, {0x18280186})));
    GfxViewport(0, 0, kSize, kSize);
    GfxEnable(kGfxTexture2D);
    GfxGenTextures(kTextures, textures_);
  }

  void Upload() {
    // Held only during a run, as the plain side holds its context, so that the two can take turns.
    device->AcquireOwnership();
    FrameMemoryNextFrame();
    for (const uint32_t texture : textures_) {
      GfxBindTexture(kGfxTexture2D, texture);
      GfxTexImage2D(kGfxTexture2D, 0, kGfxRgba8, kSize, kSize, kGfxUnsignedByte, Texels());
      // A triangle after each upload makes sure that every texture is also drawn with before the
      // next one is filled.
      GfxBegin(kGfxTriangles);
      for (const auto& [x, y] : {std::pair(0.f, 0.f), {0.f, 1.f}, {1.f, 0.f}}) GfxVertex3f(x, y, 0);
      GfxEnd();
    }
    device->ReleaseOwnership();
  }

 private:
  u32 textures_[kTextures];
};

class OpenGlTextures {
 public:
  OpenGlTextures() {
    for (GLuint& texture : textures_) texture = PlainOpenGl::MakeTexture(kSize);
    // The constructor of openGl_ has run before this body, so its context serves to make the
    // textures; then it is let go until a run needs it.
    openGl_.LetGo();
  }

  void Upload() {
    openGl_.MakeCurrent();
    for (const GLuint texture : textures_) {
      // Replaces the contents only; the texture's storage stays the one that the constructor made.
      glTextureSubImage2D(texture, 0, 0, 0, kSize, kSize, GL_RGBA, GL_UNSIGNED_BYTE, Texels().data());
      glBindTextureUnit(0, texture);
      // No vertex buffer is read: the shader makes the corners (0, 0), (1, 0) and (0, 1) from the
      // vertex numbers 0, 1 and 2.
      glDrawArrays(GL_TRIANGLES, 0, 3);
    }
    openGl_.LetGo();
  }

 private:
  PlainOpenGl openGl_{"#version 450\nvoid main() { gl_Position = vec4(gl_VertexID & 1, gl_VertexID >> 1, 0, 1); }",
                      "#version 450\nlayout(binding = 0) uniform sampler2D picture; out vec4 color;\n"
                      "void main() { color = texture(picture, gl_FragCoord.xy); }"};
  GLuint textures_[kTextures];
};

template <class Textures>
void Upload() {
  // One for each kind of textures, made on the first run and never deleted, so no destructor calls
  // into graphics while the program ends.
  static auto& textures = *new Textures;
  textures.Upload();
}

const bench::Ratio kUploads{"1,000 texture uploads, to plain OpenGL", 1.5, Upload<TitleTextures>,
                            Upload<OpenGlTextures>};

}  // namespace
