#include "runtime/graphics/shader_translator.h"

#include <fmt/format.h>
#include <spirv_cross/spirv_cross_c.h>

#include <algorithm>
#include <array>
#include <bitset>
#include <cctype>
#include <memory>
#include <regex>
#include <stdexcept>

namespace graphics {
namespace {

/// What the vertex program passes on whether it writes it or not, so that every pixel program finds it.
constexpr const char* kStandardVaryings[] = {"COLOR0",    "COLOR1",    "TEXCOORD0", "TEXCOORD1", "TEXCOORD2",
                                             "TEXCOORD3", "TEXCOORD4", "TEXCOORD5", "TEXCOORD6", "TEXCOORD7"};

constexpr std::pair<const char*, VertexUsage> kVertexUsages[] = {{"POSITION", VertexUsage::Position},
                                                                 {"BLENDWEIGHT", VertexUsage::BlendWeight},
                                                                 {"BLENDINDICES", VertexUsage::BlendIndices},
                                                                 {"NORMAL", VertexUsage::Normal},
                                                                 {"PSIZE", VertexUsage::PointSize},
                                                                 {"TEXCOORD", VertexUsage::TexCoord},
                                                                 {"TANGENT", VertexUsage::Tangent},
                                                                 {"BINORMAL", VertexUsage::Binormal},
                                                                 {"COLOR", VertexUsage::Color},
                                                                 {"FOG", VertexUsage::Fog},
                                                                 {"DEPTH", VertexUsage::Depth}};

constexpr const char* kAlphaTest = R"(#ifdef ALPHA_TEST
layout(location = 0) uniform int alphaFunction;
layout(location = 1) uniform float alphaReference;
void testAlpha(float alpha) {
  float above = round(clamp(alpha, 0.0, 1.0) * 255.0) - alphaReference;
  if ((alphaFunction & (above < 0.0 ? 1 : above == 0.0 ? 2 : 4)) == 0) discard;
}
#else
#define testAlpha(alpha)
#endif
)";

struct Semantic {
  std::string name;  ///< in capitals
  unsigned index;

  std::string Text() const { return name + std::to_string(index); }
};

Semantic ParseSemantic(std::string text) {
  std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::toupper(c)); });
  const size_t digits = text.find_last_not_of("0123456789") + 1;
  const unsigned index = digits < text.size() ? unsigned(std::stoul(text.substr(digits))) : 0;
  return {text.substr(0, digits), index};
}

class Translator {
 public:
  Translator(ShaderKind kind, std::span<const uint32_t> spirv) {
    program_.kind = kind;
    spvc_context context = nullptr;
    if (spvc_context_create(&context) != SPVC_SUCCESS) throw std::bad_alloc();
    context_.reset(context);
    spvc_parsed_ir parsed;
    Check(spvc_context_parse_spirv(context, spirv.data(), spirv.size(), &parsed));
    Check(
        spvc_context_create_compiler(context, SPVC_BACKEND_GLSL, parsed, SPVC_CAPTURE_MODE_TAKE_OWNERSHIP, &compiler_));
    spvc_compiler_options options;
    Check(spvc_compiler_create_compiler_options(compiler_, &options));
    Check(spvc_compiler_options_set_uint(options, SPVC_COMPILER_OPTION_GLSL_VERSION, 450));
    Check(spvc_compiler_install_compiler_options(compiler_, options));
    spvc_set active;
    Check(spvc_compiler_get_active_interface_variables(compiler_, &active));
    Check(spvc_compiler_create_shader_resources_for_active_variables(compiler_, &resources_, active));
    Check(spvc_compiler_set_enabled_interface_variables(compiler_, active));
  }

  ShaderProgram Run() {
    TakeConstants();
    TakeSamplers();
    if (IsVertex()) {
      TakeVertexInputs();
      TakeVertexOutputs();
    } else {
      TakePixelInputs();
      TakePixelOutputs();
    }
    WriteProgram();
    return std::move(program_);
  }

 private:
  bool IsVertex() const { return program_.kind == ShaderKind::Vertex; }

  void Check(spvc_result result) const {
    if (result != SPVC_SUCCESS) throw std::runtime_error(spvc_context_get_last_error_string(context_.get()));
  }

  std::span<const spvc_reflected_resource> Resources(spvc_resource_type type) const {
    const spvc_reflected_resource* list;
    size_t count;
    Check(spvc_resources_get_resource_list_for_type(resources_, type, &list, &count));
    return {list, count};
  }

  // --- Constants

  struct Constant {
    unsigned member;
    ShaderConstant entry;
    bool placed;  ///< by the source, to all appearance
  };

  void TakeConstants() {
    declarations_ +=
        fmt::format("layout(std140, binding = {}) uniform {} {{ vec4 constantRegisters[{}]; }};\n", IsVertex() ? 0 : 1,
                    IsVertex() ? "VertexConstants" : "PixelConstants", kShaderRegisters);
    for (const spvc_reflected_resource& block : Resources(SPVC_RESOURCE_TYPE_UNIFORM_BUFFER)) {
      std::vector<Constant> constants = ConstantsInUse(block);
      PlaceConstants(constants);
      for (Constant& constant : constants) {
        spvc_compiler_set_member_decoration(compiler_, block.base_type_id, constant.member, SpvDecorationOffset,
                                            16 * constant.entry.firstRegister);
        program_.constants.push_back(std::move(constant.entry));
      }
      std::ranges::sort(program_.constants, {}, &ShaderConstant::firstRegister);
      // Registers may be named in any order, which a block's members may not: the block becomes an array of registers.
      spvc_compiler_set_name(compiler_, block.id, "constantRegisters");
      spvc_compiler_set_name(compiler_, block.base_type_id, "constantRegisters");
      Check(spvc_compiler_flatten_buffer_block(compiler_, block.id));
    }
  }

  std::vector<Constant> ConstantsInUse(const spvc_reflected_resource& block) const {
    const spvc_buffer_range* ranges;
    size_t count;
    Check(spvc_compiler_get_active_buffer_ranges(compiler_, block.id, &ranges, &count));
    const spvc_type blockType = spvc_compiler_get_type_handle(compiler_, block.base_type_id);
    std::vector<Constant> constants;
    for (unsigned member = 0, end = 0; member < spvc_type_get_num_member_types(blockType); ++member) {
      unsigned offset;
      size_t size;
      Check(spvc_compiler_type_struct_member_offset(compiler_, blockType, member, &offset));
      Check(spvc_compiler_get_declared_struct_member_size(compiler_, blockType, member, &size));
      const bool follows = offset >= end && offset < end + 16;
      end = offset + unsigned(size);
      if (std::none_of(ranges, ranges + count, [&](const auto& range) { return range.index == member; })) continue;

      const spvc_type type = spvc_compiler_get_type_handle(compiler_, spvc_type_get_member_type(blockType, member));
      ShaderConstant entry{spvc_compiler_get_member_name(compiler_, block.base_type_id, member)};
      RequireRegisters(type, entry.name);
      entry.firstRegister = uint16_t(std::min(offset / 16, kShaderRegisters));
      entry.registerCount = uint16_t(std::min((size + 15) / 16, size_t{kShaderRegisters} + 1));
      entry.rows = uint16_t(spvc_type_get_columns(type));
      entry.columns = uint16_t(spvc_type_get_vector_size(type));
      entry.elements = ElementCount(type);
      constants.push_back({member, std::move(entry), !follows});
    }
    return constants;
  }

  /// The program's constants are whole registers of floats.
  void RequireRegisters(spvc_type type, const std::string& name) const {
    if (spvc_type_get_basetype(type) == SPVC_BASETYPE_FP32) return;
    if (spvc_type_get_basetype(type) != SPVC_BASETYPE_STRUCT) {
      throw std::runtime_error(fmt::format("'{}' : a constant has to be made of floats", name));
    }
    for (unsigned member = 0; member < spvc_type_get_num_member_types(type); ++member) {
      unsigned offset;
      Check(spvc_compiler_type_struct_member_offset(compiler_, type, member, &offset));
      if (offset % 16) throw std::runtime_error(fmt::format("'{}' : a member has to fill its register", name));
      RequireRegisters(spvc_compiler_get_type_handle(compiler_, spvc_type_get_member_type(type, member)), name);
    }
  }

  uint16_t ElementCount(spvc_type type) const {
    return spvc_type_get_num_array_dimensions(type) ? uint16_t(spvc_type_get_array_dimension(type, 0)) : 1;
  }

  /// A constant without a register was put behind the one before it, where it may meet others: then it moves to the
  /// first free registers.
  static void PlaceConstants(std::vector<Constant>& constants) {
    std::bitset<kShaderRegisters> taken;
    const auto take = [&taken](unsigned first, unsigned count) {
      if (first + count > kShaderRegisters) return false;
      for (unsigned i = first; i < first + count; ++i) {
        if (taken[i]) return false;
      }
      for (unsigned i = first; i < first + count; ++i) taken.set(i);
      return true;
    };
    std::ranges::stable_partition(constants, &Constant::placed);
    for (auto& [member, entry, placed] : constants) {
      if (take(entry.firstRegister, entry.registerCount)) continue;
      if (placed) throw std::runtime_error(fmt::format("'{}' : its registers are in use or don't exist", entry.name));
      entry.firstRegister = 0;
      while (!take(entry.firstRegister, entry.registerCount)) {
        if (++entry.firstRegister == kShaderRegisters) {
          throw std::runtime_error(fmt::format("'{}' : no registers are left", entry.name));
        }
      }
    }
  }

  void TakeSamplers() {
    std::bitset<kShaderSamplers> taken;
    std::vector<spvc_reflected_resource> free;
    const auto add = [&](const spvc_reflected_resource& sampler, unsigned unit) {
      if (unit >= kShaderSamplers || taken[unit]) {
        throw std::runtime_error(fmt::format("'{}' : its sampler is in use or doesn't exist", sampler.name));
      }
      taken.set(unit);
      program_.constants.push_back({.name = sampler.name,
                                    .registerSet = RegisterSet::Sampler,
                                    .type = SamplerType(sampler),
                                    .firstRegister = uint16_t(unit)});
      spvc_compiler_set_decoration(compiler_, sampler.id, SpvDecorationBinding, unit);
      spvc_compiler_set_name(compiler_, sampler.id,
                             fmt::format("{}Sampler{}", IsVertex() ? "vertex" : "pixel", unit).c_str());
    };
    for (const spvc_reflected_resource& sampler : Resources(SPVC_RESOURCE_TYPE_SAMPLED_IMAGE)) {
      if (spvc_compiler_has_decoration(compiler_, sampler.id, SpvDecorationBinding)) {
        add(sampler, spvc_compiler_get_decoration(compiler_, sampler.id, SpvDecorationBinding));
      } else {
        free.push_back(sampler);
      }
    }
    for (const spvc_reflected_resource& sampler : free) {
      unsigned unit = 0;
      while (unit < kShaderSamplers && taken[unit]) ++unit;
      add(sampler, unit);
    }
  }

  ConstantType SamplerType(const spvc_reflected_resource& sampler) const {
    switch (spvc_type_get_image_dimension(spvc_compiler_get_type_handle(compiler_, sampler.base_type_id))) {
      case SpvDim3D:
        return ConstantType::Sampler3D;
      case SpvDimCube:
        return ConstantType::SamplerCube;
      default:
        return ConstantType::Sampler2D;
    }
  }

  // --- Inputs and outputs: all registers of four floats, copied from and to the program's own variables.

  struct Variable {
    std::string name;
    Semantic semantic;
    spvc_type type;
  };

  /// Calls `take(element, semantic)` for each register that a variable covers: arrays and matrices take several.
  template <typename Take>
  void ForEachRegister(spvc_resource_type list, Take take) {
    for (const spvc_reflected_resource& resource : Resources(list)) {
      const spvc_type type = spvc_compiler_get_type_handle(compiler_, resource.type_id);
      Semantic semantic =
          ParseSemantic(spvc_compiler_get_decoration_string(compiler_, resource.id, SpvDecorationUserSemantic));
      const std::string name = (list == SPVC_RESOURCE_TYPE_STAGE_INPUT ? "in" : "out") + semantic.Text();
      spvc_compiler_set_name(compiler_, resource.id, name.c_str());
      const unsigned registers = ElementCount(type) * spvc_type_get_columns(type);
      for (unsigned i = 0; i < registers; ++i, ++semantic.index) {
        take(registers == 1 ? name : fmt::format("{}[{}]", name, i), semantic, type);
      }
    }
  }

  /// The components of a register that the variable takes, in the variable's type.
  static std::string FromRegister(spvc_type type, const std::string& source) {
    const unsigned size = spvc_type_get_vector_size(type);
    const spvc_basetype base = spvc_type_get_basetype(type);
    const char* prefix = base == SPVC_BASETYPE_INT32 ? "i" : base == SPVC_BASETYPE_UINT32 ? "u" : "";
    const char* scalar = base == SPVC_BASETYPE_INT32 ? "int" : base == SPVC_BASETYPE_UINT32 ? "uint" : "float";
    const std::string name = size == 1 ? scalar : fmt::format("{}vec{}", prefix, size);
    return fmt::format("{}({}.{})", name, source, std::string_view("xyzw", size));
  }

  static std::string ToRegister(spvc_type type, const std::string& source) {
    constexpr const char* kRest[] = {", 0.0, 0.0, 1.0", ", 0.0, 1.0", ", 1.0", ""};
    return fmt::format("vec4({}{})", source, kRest[spvc_type_get_vector_size(type) - 1]);
  }

  void TakeVertexInputs() {
    ForEachRegister(
        SPVC_RESOURCE_TYPE_STAGE_INPUT, [this](const std::string& name, const Semantic& semantic, spvc_type type) {
          const auto usage = std::ranges::find(kVertexUsages, semantic.name,
                                               [](const auto& pair) { return std::string_view(pair.first); });
          if (usage == std::end(kVertexUsages)) {
            throw std::runtime_error(fmt::format("'{}' : not a semantic of a vertex", semantic.Text()));
          }
          const size_t attribute = program_.inputs.size();
          program_.inputs.push_back({usage->second, uint8_t(semantic.index)});
          declarations_ += fmt::format("layout(location = {0}) in vec4 attribute{0};\n", attribute);
          before_ += fmt::format("  {} = {};\n", name, FromRegister(type, fmt::format("attribute{}", attribute)));
        });
  }

  void TakeVertexOutputs() {
    std::vector<std::string> varyings(std::begin(kStandardVaryings), std::end(kStandardVaryings));
    ForEachRegister(SPVC_RESOURCE_TYPE_STAGE_OUTPUT,
                    [&](const std::string& name, const Semantic& semantic, spvc_type type) {
                      if (semantic.Text() == "POSITION0") {
                        after_ += fmt::format("  gl_Position = {};\n", ToRegister(type, name));
                      } else if (semantic.name == "PSIZE") {
                        after_ += fmt::format("  gl_PointSize = {};\n", name);
                      } else {
                        after_ += fmt::format("  varying{} = {};\n", semantic.Text(), ToRegister(type, name));
                        if (std::ranges::find(varyings, semantic.Text()) == varyings.end())
                          varyings.push_back(semantic.Text());
                      }
                    });
    for (const std::string& varying : varyings) {
      declarations_ += fmt::format("out vec4 varying{};\n", varying);
      before_ += fmt::format("  varying{} = vec4({});\n", varying, varying == "COLOR0" ? "1.0" : "0.0");
    }
  }

  void TakePixelInputs() {
    ForEachRegister(SPVC_RESOURCE_TYPE_STAGE_INPUT,
                    [this](const std::string& name, const Semantic& semantic, spvc_type type) {
                      std::string source = "varying" + semantic.Text();
                      if (semantic.name == "VPOS") {
                        source = "floor(gl_FragCoord)";
                      } else if (semantic.name == "VFACE") {
                        source = "vec4(gl_FrontFacing ? 1.0 : -1.0)";
                      } else {
                        declarations_ += fmt::format("in vec4 {};\n", source);
                      }
                      before_ += fmt::format("  {} = {};\n", name, FromRegister(type, source));
                    });
  }

  void TakePixelOutputs() {
    declarations_ += kAlphaTest;
    ForEachRegister(SPVC_RESOURCE_TYPE_STAGE_OUTPUT,
                    [this](const std::string& name, const Semantic& semantic, spvc_type type) {
                      if (semantic.name == "DEPTH") {
                        after_ += fmt::format("  gl_FragDepth = {};\n", name);
                        return;
                      }
                      if (semantic.name != "COLOR") {
                        throw std::runtime_error(fmt::format("'{}' : not a semantic of a pixel", semantic.Text()));
                      }
                      declarations_ += fmt::format("layout(location = {0}) out vec4 target{0};\n", semantic.index);
                      after_ += fmt::format("  target{} = {};\n", semantic.index, ToRegister(type, name));
                      if (semantic.index == 0) after_ += "  testAlpha(target0.a);\n";
                    });
  }

  // --- The program

  void WriteProgram() {
    Check(spvc_compiler_add_header_line(compiler_, (declarations_ + "#define main program").c_str()));
    const char* source;
    Check(spvc_compiler_compile(compiler_, &source));
    std::string glsl = source;
    glsl.erase(0, glsl.find('\n') + 1);  // the version
    static const std::regex kBlock(R"(uniform vec4 constantRegisters\[\d+\];\n)");
    static const std::regex kInterface(R"(layout\(location = \d+\) (flat )?(in|out) ([a-z0-9]+ (in|out)[A-Z]))");
    glsl = std::regex_replace(glsl, kBlock, "");
    glsl = std::regex_replace(glsl, kInterface, "$3");
    program_.glsl = fmt::format("{}#undef main\nvoid main() {{\n{}  program();\n{}}}\n", glsl, before_, after_);
  }

  struct DestroyContext {
    void operator()(spvc_context context) const { spvc_context_destroy(context); }
  };

  std::unique_ptr<std::remove_pointer_t<spvc_context>, DestroyContext> context_;
  spvc_compiler compiler_ = nullptr;
  spvc_resources resources_ = nullptr;
  ShaderProgram program_;
  std::string declarations_, before_, after_;  ///< what surrounds the translated program
};

}  // namespace

ShaderProgram TranslateShader(ShaderKind kind, std::span<const uint32_t> spirv) {
  return Translator(kind, spirv).Run();
}

}  // namespace graphics
