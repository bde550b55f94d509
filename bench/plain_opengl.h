// OpenGL as a program uses it that has nothing else: what the graphics benchmarks compare with.
#pragma once

#include <epoxy/gl.h>

#include <memory>

#include "runtime/graphics/opengl_context.h"

namespace bench {

/// A context that draws with one program to a small picture.
class PlainOpenGl {
 public:
  static constexpr GLsizei kSize = 64;

  /// The context is current until LetGo.
  PlainOpenGl(const char* vertexSource, const char* fragmentSource);
  void MakeCurrent() { context_->MakeCurrent(); }
  void LetGo() { context_->LetGo(); }

  /// Floats of the vertex buffer at binding 0.
  static void AddAttribute(GLuint location, GLint size, GLuint offset);

  /// A buffer whose memory stays mapped.
  struct Stream {
    GLuint name;
    char* memory;
  };
  static Stream MakeStream(GLsizeiptr size);
  static GLuint MakeBuffer(const void* data, GLsizeiptr size);
  static GLuint MakeTexture(GLsizei size);

 private:
  const std::unique_ptr<graphics::OpenGlContext> context_ = graphics::OpenGlContext::Create();
};

}  // namespace bench
