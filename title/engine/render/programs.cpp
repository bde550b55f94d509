#include "title/engine/render/programs.h"

#include <algorithm>
#include <vector>

#include "runtime/app/log.h"
#include "runtime/graphics/shader_compiler.h"
#include "title/engine/render/builtin_programs.h"
#include "title/engine/render/capabilities.h"
#include "title/engine/render/command_lists.h"
#include "title/engine/render/context.h"
#include "title/engine/render/program_constants.h"

namespace title {

using graphics::Reference;
using graphics::Shader;
using graphics::ShaderKind;

namespace {

constexpr uint32_t kNoProgram = 0xFFFF;

std::vector<Reference<Shader>> programs;  // by id; null where no code was loaded
uint32_t boundVertexProgram = kNoProgram, boundFragmentProgram = kNoProgram;
uint32_t builtinVertexPrograms[kBuiltinPrograms], builtinFragmentPrograms[kBuiltinPrograms];

uint32_t* BoundProgram(uint32_t target) {
  if (target == kGfxVertexProgram) return &boundVertexProgram;
  return target == kGfxFragmentProgram ? &boundFragmentProgram : nullptr;
}

/// Null: it has no code, or code for the other target.
Shader* FindShader(uint32_t id, ShaderKind kind) {
  Shader* const shader = id < programs.size() ? programs[id] : nullptr;
  return shader && shader->Program().kind == kind ? shader : nullptr;
}

uint32_t MakeBuiltinProgram(uint32_t target, std::string_view source, std::string_view standIn) {
  u32 id;
  GfxGenPrograms(1, &id);
  GfxBindProgram(target, id);
  if (!GfxProgramString(target, source)) GfxProgramString(target, standIn);
  return id;
}

int TextureUnitsInUse() {
  const auto first = attribState.texturing.begin();
  return int(std::find(first, first + kBuiltinPrograms - 1, false) - first);
}

/// Built-in programs replace those that aren't enabled. If one of the two has no code they replace both, as the other
/// may need its output.
void GfxApplyPrograms() {
  const int units = TextureUnitsInUse();
  Shader* vertex = attribState.vertexProgram ? FindShader(boundVertexProgram, ShaderKind::Vertex) : nullptr;
  Shader* fragment = attribState.fragmentProgram ? FindShader(boundFragmentProgram, ShaderKind::Pixel) : nullptr;
  if (attribState.vertexProgram && attribState.fragmentProgram && !(vertex && fragment)) vertex = fragment = nullptr;
  GfxUploadSharedConstants();
  device->SetVertexShader(vertex ? vertex : FindShader(builtinVertexPrograms[units], ShaderKind::Vertex));
  device->SetPixelShader(fragment ? fragment : FindShader(builtinFragmentPrograms[units], ShaderKind::Pixel));
}

}  // namespace

void GfxInitBuiltinPrograms() {
  for (int units = 0; units < kBuiltinPrograms; ++units) {
    builtinVertexPrograms[units] =
        MakeBuiltinProgram(kGfxVertexProgram, BuiltinSourceOfTitle(2 * units), BuiltinVertexSource(units));
    builtinFragmentPrograms[units] =
        MakeBuiltinProgram(kGfxFragmentProgram, BuiltinSourceOfTitle(2 * units + 1), BuiltinFragmentSource(units));
  }
}

void GfxGenPrograms(int count, u32* ids) {
  for (int i = 0; i < count; ++i) {
    ids[i] = uint32_t(programs.size());
    programs.emplace_back();
  }
}

void GfxBindProgram(uint32_t target, uint32_t id) {
  uint32_t* const bound = BoundProgram(target);
  if (bound && id < programs.size()) *bound = id;
}

bool GfxProgramString(uint32_t target, std::string_view source) {
  if (!BoundProgram(target) || source.empty()) return false;
  const char* const profile =
      target == kGfxVertexProgram ? graphics::VertexProfileName() : graphics::PixelProfileName();
  const graphics::CompiledShader compiled = graphics::CompileShader(source, kProgramEntryPoint, profile);
  if (!compiled.code.empty()) return GfxProgramCode(target, compiled.code);
  rex::Log("title").warn("A program doesn't compile: {}", compiled.messages);
  return false;
}

bool GfxProgramCode(uint32_t target, std::span<const uint8_t> code) {
  const uint32_t* const bound = BoundProgram(target);
  if (!bound || *bound >= programs.size()) return false;
  const bool isWhole =
      code.size() >= graphics::kShaderCodeHeader && graphics::ShaderCodeSize(code.data()) <= code.size();
  programs[*bound] = isWhole ? graphics::Adopt(Shader::Create(code.data())) : Reference<Shader>();
  return programs[*bound];
}

void GfxPrepareDraw() {
  if (programs.empty()) return;
  const DeviceSection section;
  if (!GfxIsRecordingList()) GfxFlushProgramConstants();
  GfxApplyPrograms();
}

}  // namespace title
