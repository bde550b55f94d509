/*
 * Sets up an OpenGL context with one linked program, one vertex array and a square texture as its
 * target, and makes buffers to draw from. The constructor leaves the context current with these
 * bound, so a caller can add attributes and draw at once. The static helpers take no context: they
 * act on the one that is current, so call them only before LetGo or after another MakeCurrent.
 */
#include "bench/plain_opengl.h"

namespace bench {

PlainOpenGl::PlainOpenGl(const char* vertexSource, const char* fragmentSource) {
  MakeCurrent();
  const GLuint program = glCreateProgram();
  const auto attach = [program](GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
  };
  attach(GL_VERTEX_SHADER, vertexSource);
  attach(GL_FRAGMENT_SHADER, fragmentSource);
  glLinkProgram(program);
  glUseProgram(program);

  GLuint array, framebuffer;
  glCreateVertexArrays(1, &array);
  glBindVertexArray(array);
  glCreateFramebuffers(1, &framebuffer);
  glNamedFramebufferTexture(framebuffer, GL_COLOR_ATTACHMENT0, MakeTexture(kSize), 0);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glViewport(0, 0, kSize, kSize);
}

PlainOpenGl::Stream PlainOpenGl::MakeStream(GLsizeiptr size) {
  // Storage and mapping share these flags, since OpenGL grants a persistent, coherent mapping only
  // of storage that was created with the same bits.
  constexpr GLbitfield kMapping = GL_MAP_WRITE_BIT | GL_MAP_PERSISTENT_BIT | GL_MAP_COHERENT_BIT;
  Stream stream;
  glCreateBuffers(1, &stream.name);
  glNamedBufferStorage(stream.name, size, nullptr, kMapping);
  stream.memory = static_cast<char*>(glMapNamedBufferRange(stream.name, 0, size, kMapping));
  return stream;
}

GLuint PlainOpenGl::MakeBuffer(const void* data, GLsizeiptr size) {
  GLuint buffer;
  glCreateBuffers(1, &buffer);
  // Without flags the storage can be neither mapped nor changed by glBufferSubData, so the data
  // has to be complete here.
  glNamedBufferStorage(buffer, size, data, 0);
  return buffer;
}

GLuint PlainOpenGl::MakeTexture(GLsizei size) {
  GLuint texture;
  glCreateTextures(GL_TEXTURE_2D, 1, &texture);
  glTextureStorage2D(texture, 1, GL_RGBA8, size, size);
  return texture;
}

void PlainOpenGl::AddAttribute(GLuint location, GLint size, GLuint offset) {
  glEnableVertexAttribArray(location);
  glVertexAttribFormat(location, size, GL_FLOAT, GL_FALSE, offset);
  // Each attribute reads from binding 0, so a single glBindVertexBuffer switches them together.
  glVertexAttribBinding(location, 0);
}

}  // namespace bench
