#include "runtime/graphics/opengl_stream.h"

#include <algorithm>
#include <utility>

namespace graphics {

StreamBuffer::StreamBuffer(const OpenGlName::Discarded& discarded) : buffer_(OpenGlName::Buffer(discarded)) {
  constexpr GLbitfield kMapping = GL_MAP_WRITE_BIT | GL_MAP_PERSISTENT_BIT | GL_MAP_COHERENT_BIT;
  glNamedBufferStorage(buffer_, kSectionSize * kSections, nullptr, kMapping);
  memory_ = static_cast<char*>(glMapNamedBufferRange(buffer_, 0, kSectionSize * kSections, kMapping));
  constexpr GLint kCacheLine = 64;
  glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &alignment_);
  alignment_ = std::max(alignment_, kCacheLine);
}

StreamBuffer::Piece StreamBuffer::Take(GLintptr size) {
  if (next_ + size > kSectionSize) EnterNextSection();
  const GLintptr offset = GLintptr(section_ % kSections) * kSectionSize + next_;
  next_ += (size + alignment_ - 1) / alignment_ * alignment_;
  return {memory_ + offset, offset, section_};
}

void StreamBuffer::EnterNextSection() {
  left_[section_ % kSections] = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
  ++section_;
  next_ = 0;
  // What was here may have been drawn with until the second section behind it was left: a draw that keeps a piece of
  // the section before can enter the next one with its other pieces.
  if (const GLsync left = std::exchange(left_[(section_ + 2) % kSections], nullptr)) {
    glClientWaitSync(left, GL_SYNC_FLUSH_COMMANDS_BIT, GL_TIMEOUT_IGNORED);
    glDeleteSync(left);
  }
}

}  // namespace graphics
