// Shader pairs as OpenGL programs, and their constants.
#pragma once

#include <array>

#include "runtime/graphics/backend.h"
#include "runtime/graphics/opengl_context.h"
#include "runtime/graphics/opengl_stream.h"

namespace graphics {

class OpenGlPrograms {
 public:
  /// `scale`: pixels for each of the title's, each way.
  OpenGlPrograms(const OpenGlName::Discarded& discarded, StreamBuffer& stream, uint32_t scale)
      : discarded_(discarded), stream_(stream), scale_(scale) {}

  /// Draws with the state's shaders, constants and alpha test from now on. Returns the bits of the samplers that they
  /// read; nothing if the shaders don't fit together.
  std::optional<uint32_t> Use(DeviceState& state, Primitive primitive);

 private:
  struct Program;
  struct ShaderHost;
  /// What the pixel shader does besides.
  struct Variant {
    bool alphaTest, pointSprite;
    bool operator==(const Variant&) const = default;
  };

  Program& Find(Shader& vertexShader, Shader& pixelShader, Variant variant);
  Program Link(Shader& vertexShader, Shader& pixelShader, Variant variant);
  void UploadConstants(const Program& program, DeviceState& state);

  const OpenGlName::Discarded discarded_;
  StreamBuffer& stream_;
  const uint32_t scale_;
  Reference<Shader> vertexShader_, pixelShader_;  // of `program_`
  Program* program_ = nullptr;

  struct Upload {
    StreamBuffer::Piece piece;
    ShaderProgram::Registers registers;
  };
  std::array<Upload, 2> uploads_;  // by ShaderKind
};

}  // namespace graphics
