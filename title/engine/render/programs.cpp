/*
 * Keeps shader programs by id and chooses the pair that each draw uses. Callers generate ids, bind
 * one for each target and give it a source or compiled code, both of which end up in `programs`
 * through Load. GfxPrepareDraw then sends the constants and sets the shaders, taking built-in ones
 * where a program is disabled or has no code. GfxInitBuiltinPrograms reserves the ids of the
 * built-in ones, which are compiled only when a draw asks for them.
 */
#include "title/engine/render/programs.h"

#include <algorithm>
#include <iterator>
#include <utility>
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

// Means no program because it lies past the end of `programs`, against whose size ids are checked.
constexpr uint32_t kNoProgram = 0xFFFF;

std::vector<Reference<Shader>> programs;  // by id; null where no code was loaded
uint32_t boundVertexProgram = kNoProgram, boundFragmentProgram = kNoProgram;
uint32_t firstBuiltinProgram = kNoProgram;  // they follow each other, in turn for vertices and fragments

uint32_t* BoundProgram(uint32_t target) {
  if (target == kGfxVertexProgram) return &boundVertexProgram;
  return target == kGfxFragmentProgram ? &boundFragmentProgram : nullptr;
}

/// Null: it has no code, or code for the other target.
Shader* FindShader(uint32_t id, ShaderKind kind) {
  Shader* const shader = id < programs.size() ? programs[id] : nullptr;
  return shader && shader->Program().kind == kind ? shader : nullptr;
}

/// Nothing when the source has errors.
std::vector<uint8_t> Compile(uint32_t target, std::string_view source) {
  // An empty source is not reported as an error.
  if (source.empty()) return {};
  const char* const profile =
      target == kGfxVertexProgram ? graphics::VertexProfileName() : graphics::PixelProfileName();
  graphics::CompiledShader compiled = graphics::CompileShader(source, kProgramEntryPoint, profile);
  if (compiled.code.empty()) rex::Log("title").warn("A program doesn't compile: {}", compiled.messages);
  // A member isn't moved on return by itself, so without std::move the code would be copied.
  return std::move(compiled.code);
}

/// Null: the code can't be read.
Reference<Shader> Load(std::span<const uint8_t> code) {
  // The length of the header is checked first, because ShaderCodeSize gets only a pointer and
  // can't tell where the data ends.
  const bool isWhole =
      code.size() >= graphics::kShaderCodeHeader && graphics::ShaderCodeSize(code.data()) <= code.size();
  return isWhole ? graphics::Adopt(Shader::Create(code.data())) : Reference<Shader>();
}

/// For so many texture units. It is compiled when it is first drawn with.
Shader* FindBuiltinShader(ShaderKind kind, int units) {
  const bool isVertex = kind == ShaderKind::Vertex;
  // Two units give number 4 for vertices and 5 for fragments.
  const int number = 2 * units + !isVertex;
  const uint32_t id = firstBuiltinProgram + uint32_t(number);
  // When neither source compiles, the entry stays null and the next draw tries again.
  if (id < programs.size() && !programs[id]) {
    const uint32_t target = isVertex ? kGfxVertexProgram : kGfxFragmentProgram;
    std::vector<uint8_t> code = Compile(target, BuiltinSourceOfTitle(number));
    if (code.empty()) code = Compile(target, isVertex ? BuiltinVertexSource(units) : BuiltinFragmentSource(units));
    programs[id] = Load(code);
  }
  return FindShader(id, kind);
}

int TextureUnitsInUse() {
  const auto first = attribState.texturing.begin();
  // Counts the enabled units before the first disabled one: on, on, off, on gives 2. The search
  // ends at kBuiltinPrograms - 1, which keeps the ids derived from it within those reserved.
  return int(std::find(first, first + kBuiltinPrograms - 1, false) - first);
}

/// Built-in programs replace those that aren't enabled. If one of the two has no code they replace both, as the other
/// may need its output.
void GfxApplyPrograms() {
  const int units = TextureUnitsInUse();
  Shader* vertex = attribState.vertexProgram ? FindShader(boundVertexProgram, ShaderKind::Vertex) : nullptr;
  Shader* fragment = attribState.fragmentProgram ? FindShader(boundFragmentProgram, ShaderKind::Pixel) : nullptr;
  if (attribState.vertexProgram && attribState.fragmentProgram && !(vertex && fragment)) vertex = fragment = nullptr;
  // Happens while a list is recorded too, unlike the flush in GfxPrepareDraw.
  GfxUploadSharedConstants();
  device->SetVertexShader(vertex ? vertex : FindBuiltinShader(ShaderKind::Vertex, units));
  device->SetPixelShader(fragment ? fragment : FindBuiltinShader(ShaderKind::Pixel, units));
}

}  // namespace

void GfxInitBuiltinPrograms() {
  u32 ids[2 * kBuiltinPrograms];
  GfxGenPrograms(std::size(ids), ids);
  // GfxGenPrograms hands out ids in a row, so the first is enough to find the others.
  firstBuiltinProgram = ids[0];
}

void GfxGenPrograms(int count, u32* ids) {
  for (int i = 0; i < count; ++i) {
    // Ids are positions in the vector, which only grows, so an id is never given out twice.
    ids[i] = uint32_t(programs.size());
    programs.emplace_back();
  }
}

void GfxBindProgram(uint32_t target, uint32_t id) {
  uint32_t* const bound = BoundProgram(target);
  if (bound && id < programs.size()) *bound = id;
}

bool GfxProgramString(uint32_t target, std::string_view source) {
  if (!BoundProgram(target)) return false;
  const std::vector<uint8_t> code = Compile(target, source);
  // Errors end the call before GfxProgramCode, which would replace the code that the program has.
  return !code.empty() && GfxProgramCode(target, code);
}

bool GfxProgramCode(uint32_t target, std::span<const uint8_t> code) {
  const uint32_t* const bound = BoundProgram(target);
  if (!bound || *bound >= programs.size()) return false;
  // Assigned even when Load returns null, so code that can't be read takes the old code away.
  programs[*bound] = Load(code);
  return programs[*bound];
}

void GfxPrepareDraw() {
  // Before the first ids are generated there are no built-in programs to fall back on.
  if (programs.empty()) return;
  // Held until the function returns, so that constants and shaders are set within one section.
  const DeviceSection section;
  if (!GfxIsRecordingList()) GfxFlushProgramConstants();
  GfxApplyPrograms();
}

}  // namespace title
