/*
 * Compiles HLSL with glslang and returns it as packed GLSL. A first HlslProgram preprocesses the
 * source, ModernizeSource rewrites it, and a second HlslProgram compiles it to SPIR-V;
 * TranslateShader makes GLSL from that, which Check parses once more before WriteShaderCode packs
 * it. Failures travel as std::runtime_error up to Compile, which turns their text into the
 * messages of a result without code. CompileShader keeps results by source, entry point and
 * profile for the rest of the process.
 */
#include "runtime/graphics/shader_compiler.h"

#define ENABLE_HLSL  // the library was built with it, and its header hides what it offers for it
#include <fmt/format.h>
#include <glslang/Public/ResourceLimits.h>
#include <glslang/Public/ShaderLang.h>
#include <glslang/SPIRV/GlslangToSpv.h>

#include <array>
#include <map>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "runtime/graphics/shader_source.h"
#include "runtime/graphics/shader_translator.h"

namespace graphics {
namespace {

constexpr auto kRules = EShMessages(EShMsgSpvRules | EShMsgReadHlsl | EShMsgHlslDX9Compatible | EShMsgHlslOffsets);

/// One HLSL program on its way to SPIR-V. The compiler keeps pointers to all that it is given.
class HlslProgram {
 public:
  // Pointers to text_, length_ and name_ go into shader_, so the object has to stay where it was
  // built, and the characters behind `source` have to outlive it. They need no terminating zero,
  // as the length is given.
  HlslProgram(std::string_view source, const char* entryPoint, EShLanguage stage)
      : text_(source.data()), length_(int(source.size())), shader_(stage), stage_(stage) {
    shader_.setStringsWithLengthsAndNames(&text_, &length_, &name_, 1);
    shader_.setEntryPoint("main");
    shader_.setSourceEntryPoint(entryPoint);
    shader_.setEnvInput(glslang::EShSourceHlsl, stage, glslang::EShClientOpenGL, 100);
    shader_.setEnvClient(glslang::EShClientOpenGL, glslang::EShTargetOpenGL_450);
    shader_.setEnvTarget(glslang::EShTargetSpv, glslang::EShTargetSpv_1_0);
    shader_.setEnvTargetHlslFunctionality1();  // semantics stay known
    shader_.setHlslIoMapping(true);            // samplers without a register get a free one
    shader_.setAutoMapBindings(true);
  }

  std::string Preprocess() {
    // Only this pass gets the preamble: in the text that it returns, macros are already expanded.
    shader_.setPreamble(kSourceMacros);
    glslang::TShader::ForbidIncluder includer;
    std::string text;
    if (!shader_.preprocess(GetDefaultResources(), 100, ENoProfile, false, false, kRules, &text, includer)) {
      throw std::runtime_error(shader_.getInfoLog());
    }
    return text;
  }

  std::vector<uint32_t> ToSpirv() {
    // The order is fixed: link works on parsed shaders, mapIO on the linked program, and the
    // intermediate form that becomes SPIR-V comes out of the link.
    if (!shader_.parse(GetDefaultResources(), 100, false, kRules)) throw std::runtime_error(shader_.getInfoLog());
    program_.addShader(&shader_);
    if (!program_.link(kRules) || !program_.mapIO()) throw std::runtime_error(program_.getInfoLog());
    std::vector<uint32_t> spirv;
    glslang::GlslangToSpv(*program_.getIntermediate(stage_), spirv);
    return spirv;
  }

  std::string Warnings() { return shader_.getInfoLog(); }

 private:
  const char* text_;
  int length_;
  const char* name_ = "shader";
  glslang::TShader shader_;
  // Declared after shader_ so that it is destroyed first, since it holds a pointer to the shader.
  glslang::TProgram program_;
  EShLanguage stage_;
};

/// Refuses a translation that no driver takes. GLSL 4.40 has all that translations need, and the compiler reads what it
/// declares in less than half the time that 4.50 takes.
void Check(const ShaderProgram& translated, EShLanguage stage) {
  const char* const parts[] = {"#version 440\n#define POINT_SCALE 1\n", translated.glsl.c_str()};
  glslang::TShader shader(stage);
  shader.setStrings(parts, int(std::size(parts)));
  if (!shader.parse(GetDefaultResources(), 440, false, EShMsgDefault)) throw std::runtime_error(shader.getInfoLog());
}

bool InitializeCompiler() {
  static const bool ready = glslang::InitializeProcess();
  return ready;
}

CompiledShader Compile(std::string_view source, const char* entryPoint, std::string_view profile) {
  const bool isVertex = profile == VertexProfileName();
  if (!InitializeCompiler() || (!isVertex && profile != PixelProfileName())) {
    return {{}, fmt::format("no compiler for '{}'", profile)};
  }
  try {
    const EShLanguage stage = isVertex ? EShLangVertex : EShLangFragment;
    const std::string letters = BlankForeignLetters(source);
    const ModernSource modern = ModernizeSource(HlslProgram(letters, entryPoint, stage).Preprocess());
    HlslProgram program(modern.text, entryPoint, stage);
    const std::vector<uint32_t> spirv = program.ToSpirv();
    const ShaderProgram translated =
        TranslateShader(isVertex ? ShaderKind::Vertex : ShaderKind::Pixel, spirv, modern.placed);
    Check(translated, stage);
    return {WriteShaderCode(translated), program.Warnings()};
  } catch (const std::runtime_error& error) {
    return {{}, error.what()};
  }
}

}  // namespace

const char* VertexProfileName() { return "vs_3_0"; }
const char* PixelProfileName() { return "ps_3_0"; }

void PrepareShaderCompiler() {
  // Being static, the thread starts once, and its destructor waits for it at the end of the
  // process. The results are dropped; what glslang has set up for HLSL, and for the GLSL that
  // Check reads, stays. Both programs have to compile, as an exception that leaves a thread ends
  // the process.
  static const std::jthread reader([] {
    if (!InitializeCompiler()) return;
    HlslProgram("float4 main() : COLOR0 { return 0; }", "main", EShLangFragment).ToSpirv();
    Check({.glsl = "void main() {}"}, EShLangFragment);
  });
}

CompiledShader CompileShader(std::string_view source, const char* entryPoint, const char* profile) {
  static std::mutex mutex;
  static std::map<std::array<std::string, 3>, CompiledShader> compiled;
  const std::array<std::string, 3> key{std::string(source), entryPoint, profile};
  {
    const std::lock_guard lock(mutex);
    if (const auto found = compiled.find(key); found != compiled.end()) return found->second;
  }
  // Compiled without the lock, so that other threads can compile meanwhile. Two may thus compile
  // the same source at once; emplace keeps the entry that came first, and both return that one.
  // Failures are kept like successes.
  CompiledShader result = Compile(source, entryPoint, profile);
  const std::lock_guard lock(mutex);
  return compiled.emplace(key, std::move(result)).first->second;
}

}  // namespace graphics
