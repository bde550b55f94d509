#include "runtime/graphics/opengl_programs.h"

#include <algorithm>
#include <string>
#include <vector>

#include "runtime/app/log.h"
#include "runtime/graphics/byte_order.h"

namespace graphics {

struct OpenGlPrograms::Program {
  Reference<Shader> pixelShader;
  Variant variant;
  bool linked = false;
  OpenGlName name;
  uint32_t samplers = 0;                           ///< bits of those that the shaders read
  std::array<uint32_t, 2> registers{};             ///< how many they read, by ShaderKind
  uint32_t alphaFunction = 0, alphaReference = 0;  ///< as the program has them
};

/// Of a vertex shader: the programs that it is part of.
struct OpenGlPrograms::ShaderHost : HostObject {
  std::vector<std::unique_ptr<Program>> programs;
};

namespace {

void AttachShader(GLuint program, const Shader& shader, const std::string& definitions) {
  const GLuint name =
      glCreateShader(shader.Program().kind == ShaderKind::Vertex ? GL_VERTEX_SHADER : GL_FRAGMENT_SHADER);
  const char* const parts[] = {"#version 450\n", definitions.c_str(), shader.Program().glsl.c_str()};
  glShaderSource(name, std::size(parts), parts, nullptr);
  glCompileShader(name);
  glAttachShader(program, name);
  glDeleteShader(name);  // with the program
}

}  // namespace

OpenGlPrograms::Program OpenGlPrograms::Link(Shader& vertexShader, Shader& pixelShader, Variant variant) {
  Program program{&pixelShader, variant};
  program.name = OpenGlName::Program(discarded_);
  AttachShader(program.name, vertexShader, "");
  AttachShader(program.name, pixelShader,
               std::string(variant.alphaTest ? "#define ALPHA_TEST\n" : "") +
                   (variant.pointSprite ? "#define POINT_SPRITE\n" : ""));
  glLinkProgram(program.name);
  GLint linked;
  glGetProgramiv(program.name, GL_LINK_STATUS, &linked);
  program.linked = linked;
  if (!linked) {
    std::string messages(4096, '\0');
    GLsizei length;
    glGetProgramInfoLog(program.name, GLsizei(messages.size()), &length, messages.data());
    messages.resize(length);
    rex::Log("gpu").error("Shaders can't be used together: {}", messages);
  }

  for (const Shader* shader : {&vertexShader, &pixelShader}) {
    program.registers[int(shader->Program().kind)] = shader->Program().ConstantRegisters();
    for (const ShaderConstant& constant : shader->Program().constants) {
      if (constant.registerSet != RegisterSet::Sampler) continue;
      program.samplers |= ((1u << constant.registerCount) - 1) << constant.firstRegister;
    }
  }
  return program;
}

OpenGlPrograms::Program& OpenGlPrograms::Find(Shader& vertexShader, Shader& pixelShader, Variant variant) {
  if (!vertexShader.host) vertexShader.host = std::make_unique<ShaderHost>();
  auto& programs = static_cast<ShaderHost&>(*vertexShader.host).programs;
  const auto found = std::ranges::find_if(programs, [&](const auto& program) {
    return program->pixelShader == &pixelShader && program->variant == variant;
  });
  if (found != programs.end()) return **found;
  return *programs.emplace_back(std::make_unique<Program>(Link(vertexShader, pixelShader, variant)));
}

std::optional<uint32_t> OpenGlPrograms::Use(DeviceState& state, Primitive primitive) {
  const uint32_t alphaFunction = state.render[size_t(RenderState::AlphaFunction)];
  const uint32_t alphaReference = state.render[size_t(RenderState::AlphaReference)];
  const Variant variant{
      .alphaTest = state.render[size_t(RenderState::AlphaTest)] && alphaFunction != StateWord(Compare::Always),
      .pointSprite = primitive == Primitive::Points && state.render[size_t(RenderState::PointSprite)]};

  const bool same = program_ && vertexShader_ == state.vertexShader && pixelShader_ == state.pixelShader &&
                    program_->variant == variant;
  if (!same) {
    program_ = &Find(*state.vertexShader, *state.pixelShader, variant);
    vertexShader_ = state.vertexShader;
    pixelShader_ = state.pixelShader;
    if (program_->linked) glUseProgram(program_->name);
  }
  if (!program_->linked) return std::nullopt;

  if (variant.alphaTest && (program_->alphaFunction != alphaFunction || program_->alphaReference != alphaReference)) {
    program_->alphaFunction = alphaFunction;
    program_->alphaReference = alphaReference;
    glUniform1i(kAlphaFunction, GLint(alphaFunction));
    glUniform1f(kAlphaReference, float(alphaReference));
  }
  UploadConstants(*program_, state);
  return program_->samplers;
}

void OpenGlPrograms::UploadConstants(const Program& program, DeviceState& state) {
  for (int kind = 0; kind < 2; ++kind) {
    ConstantBank& bank = state.constants[kind];
    Upload& upload = uploads_[kind];
    const uint32_t registers = program.registers[kind];
    if (!registers) continue;
    if (!bank.changed && registers <= upload.registers && stream_.Keeps(upload.piece)) continue;
    const size_t size = registers * sizeof(ConstantRegister);
    upload = {stream_.Take(GLintptr(size)), registers};
    CopyNumbers(ByteOrder::Big32, upload.piece.memory, bank.registers.data(), size);
    glBindBufferRange(GL_UNIFORM_BUFFER, kind, stream_.Name(), upload.piece.offset, GLsizeiptr(size));
    bank.changed = false;
  }
}

}  // namespace graphics
