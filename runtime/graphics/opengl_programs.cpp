/*
 * Puts a pair of shaders to use as one linked OpenGL program, together with the constants that
 * they read. Use() derives a variant from the draw's state and keeps the program of the last draw
 * where nothing differs; otherwise Find() looks among the programs stored with the vertex shader
 * and has Link() build what is lacking. A pair that fails to link is stored too, so its error is
 * logged once for each variant. The constants of each shader kind go through the stream buffer
 * into a uniform buffer range of their own.
 */
#include "runtime/graphics/opengl_programs.h"

#include <algorithm>
#include <string>
#include <vector>

#include "runtime/app/log.h"
#include "runtime/graphics/byte_order.h"

namespace graphics {

// The reference keeps the pixel shader alive, so Find() can compare by address without meeting
// another shader at the same place.
struct OpenGlPrograms::Program {
  Reference<Shader> pixelShader;
  Variant variant;
  bool linked = false;
  bool sizesPoints = false;
  OpenGlName name;
  uint32_t samplers = 0;                                ///< bits of those that the shaders read
  std::array<ShaderProgram::Registers, 2> registers{};  ///< that they read, by ShaderKind
  // Uniforms belong to the program object and start at zero on linking unless the shader sets
  // them, hence the zeros. Use() compares with these to leave out needless calls.
  uint32_t alphaFunction = 0, alphaReference = 0;       ///< as the program has them
};

/// Of a vertex shader: the programs that it is part of.
struct OpenGlPrograms::ShaderHost : HostObject {
  std::vector<std::unique_ptr<Program>> programs;
};

namespace {

// `#version` has to come before anything else in the source, so the definitions are put between it
// and the shader's text. A failed compilation isn't looked for here: it makes the link fail, which
// Link() checks.
void AttachShader(GLuint program, GLenum kind, const std::string& definitions, const std::string& glsl) {
  const GLuint name = glCreateShader(kind);
  const char* const parts[] = {"#version 450\n", definitions.c_str(), glsl.c_str()};
  glShaderSource(name, std::size(parts), parts, nullptr);
  glCompileShader(name);
  glAttachShader(program, name);
  glDeleteShader(name);  // with the program
}

/// What the pixel program doesn't read is no output of the vertex program: drivers would pass it on for each vertex.
std::string WithoutUnreadOutputs(std::string vertexGlsl, const std::string& pixelGlsl) {
  constexpr std::string_view kOut = "\nout ";
  for (size_t line = 0; (line = vertexGlsl.find(kOut, line)) != std::string::npos; ++line) {
    // The text is compared with its semicolon, so that a name isn't taken for the start of a
    // longer one: `vec4 t1;` isn't found in `vec4 t10;`.
    const size_t variable = line + kOut.size(), end = vertexGlsl.find(';', variable) + 1;
    const bool isRead = pixelGlsl.find("\nin " + vertexGlsl.substr(variable, end - variable)) != std::string::npos;
    // Just the word `out ` goes, and the newline before it stays. `out vec4 t1;` becomes `vec4
    // t1;`, a plain global that the shader's code can still assign to.
    if (!isRead) vertexGlsl.erase(line + 1, kOut.size() - 1);
  }
  return vertexGlsl;
}

}  // namespace

OpenGlPrograms::Program OpenGlPrograms::Link(Shader& vertexShader, Shader& pixelShader, Variant variant) {
  Program program{&pixelShader, variant};
  program.name = OpenGlName::Program(discarded_);
  const std::string &vertexGlsl = vertexShader.Program().glsl, &pixelGlsl = pixelShader.Program().glsl;
  program.sizesPoints = vertexGlsl.find("gl_PointSize") != std::string::npos;
  AttachShader(program.name, GL_VERTEX_SHADER, "#define POINT_SCALE " + std::to_string(scale_) + "\n",
               WithoutUnreadOutputs(vertexGlsl, pixelGlsl));
  AttachShader(program.name, GL_FRAGMENT_SHADER,
               std::string(variant.alphaTest ? "#define ALPHA_TEST\n" : "") +
                   (variant.pointSprite ? "#define POINT_SPRITE\n" : ""),
               pixelGlsl);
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
      // One constant can cover several samplers: 2 registers from register 3 on give ((1 << 2) -
      // 1) << 3, the bits 3 and 4.
      program.samplers |= ((1u << constant.registerCount) - 1) << constant.firstRegister;
    }
  }
  return program;
}

OpenGlPrograms::Program& OpenGlPrograms::Find(Shader& vertexShader, Shader& pixelShader, Variant variant) {
  if (!vertexShader.host) vertexShader.host = std::make_unique<ShaderHost>();
  // The vector holds pointers, so a program stays where it is while others are added. `program_`
  // relies on that, and on `vertexShader_` keeping the owner of this list alive.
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
  // A test that lets everything pass is no test: such draws share the program without it.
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
    (program_->sizesPoints ? glEnable : glDisable)(GL_PROGRAM_POINT_SIZE);
  }
  // The failed program stays in `program_`, so further draws with the same pair end here without a
  // search.
  if (!program_->linked) return std::nullopt;

  if (variant.alphaTest && (program_->alphaFunction != alphaFunction || program_->alphaReference != alphaReference)) {
    program_->alphaFunction = alphaFunction;
    program_->alphaReference = alphaReference;
    // glUniform acts on the program in use, so this has to come after glUseProgram above.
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
    const auto [first, count] = program.registers[kind];
    // `changed` stays set here, for a later program that does read this bank.
    if (!count) continue;
    // The range starts with the program's first register, so the starts must be equal, while a
    // longer range does no harm. After registers 0 to 31 were sent, a program that reads 0 to 15
    // can use them; one that reads 4 to 8 can't.
    const bool isThere = first == upload.registers.first && count <= upload.registers.count;
    if (!bank.changed && isThere && stream_.Keeps(upload.piece)) continue;
    const size_t size = count * sizeof(ConstantRegister);
    // Always a new piece, as draws issued before may still read the old one.
    upload = {stream_.Take(GLintptr(size)), {first, count}};
    CopyNumbers(ByteOrder::Big32, upload.piece.memory, &bank.registers[first], size);
    glBindBufferRange(GL_UNIFORM_BUFFER, kind, stream_.Name(), upload.piece.offset, GLsizeiptr(size));
    // Only the registers of this program were sent. One that reads others is caught by `isThere`,
    // not by this flag.
    bank.changed = false;
  }
}

}  // namespace graphics
