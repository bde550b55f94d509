// A buffer that is written front to back, again and again, while OpenGL still reads what lies behind.
#pragma once

#include <array>
#include <cstdint>

#include "runtime/graphics/opengl_context.h"

namespace graphics {

class StreamBuffer {
 public:
  explicit StreamBuffer(const OpenGlName::Discarded& discarded);

  struct Piece {
    void* memory = nullptr;
    GLintptr offset = 0;
    uint64_t section = 0;  ///< counted from the first
  };
  /// Waits where OpenGL hasn't caught up. `size` is at most a section.
  Piece Take(GLintptr size);
  /// Whether draws may still use it.
  bool Keeps(const Piece& piece) const { return piece.memory && section_ - piece.section <= 1; }
  GLuint Name() const { return buffer_; }

 private:
  // All of it fits into a processor's cache.
  static constexpr GLintptr kSectionSize = 1 << 19, kSections = 8;

  void EnterNextSection();

  OpenGlName buffer_;
  char* memory_;
  GLint alignment_;
  GLintptr next_ = 0;
  uint64_t section_ = 0;
  std::array<GLsync, kSections> left_{};  ///< passed when all is drawn that came before a section was left
};

}  // namespace graphics
