#include "runtime/graphics/shader_translator.h"

#include <fmt/format.h>
#include <spirv_cross/spirv_cross_c.h>

#include <algorithm>
#include <bitset>
#include <cctype>
#include <memory>
#include <sstream>
#include <stdexcept>

#include "runtime/graphics/device.h"

namespace graphics {
namespace {

/// What each vertex program passes on, whether it writes it or not, so that every pixel program finds it.
constexpr const char* kStandardVaryings[] = {"COLOR0",    "COLOR1",    "TEXCOORD0", "TEXCOORD1", "TEXCOORD2",
                                             "TEXCOORD3", "TEXCOORD4", "TEXCOORD5", "TEXCOORD6", "TEXCOORD7"};

constexpr std::pair<std::string_view, VertexUsage> kVertexUsages[] = {
    {"POSITION", VertexUsage::Position},
    {"BLENDWEIGHT", VertexUsage::BlendWeight},
    {"BLENDINDICES", VertexUsage::BlendIndices},
    {"NORMAL", VertexUsage::Normal},
    {"PSIZE", VertexUsage::PointSize},
    {"TEXCOORD", VertexUsage::TexCoord},
    {"TANGENT", VertexUsage::Tangent},
    {"BINORMAL", VertexUsage::Binormal},
    {"COLOR", VertexUsage::Color},
    {"FOG", VertexUsage::Fog},
    {"DEPTH", VertexUsage::Depth},
};

/// The console has results where OpenGL leaves them open.
constexpr const char* kArithmetic = R"(
#define pow(x, y) pow(abs(x), y)
#define NORMALIZE(T) T normalizeOrZero(T v) { return v * inversesqrt(max(dot(v, v), 1e-30)); }
NORMALIZE(float) NORMALIZE(vec2) NORMALIZE(vec3) NORMALIZE(vec4)
#define normalize normalizeOrZero
)";

constexpr const char* kPixelState = R"(
#ifdef ALPHA_TEST
layout(location = 0) uniform int alphaFunction;
layout(location = 1) uniform float alphaReference;
void testAlpha(float alpha) {
  float above = round(clamp(alpha, 0.0, 1.0) * 255.0) - alphaReference;
  if ((alphaFunction & (above < 0.0 ? 1 : above == 0.0 ? 2 : 4)) == 0) discard;
}
#else
#define testAlpha(alpha)
#endif
#ifdef POINT_SPRITE
#define coordinate(varying) vec4(gl_PointCoord, 0.0, 1.0)
#else
#define coordinate(varying) varying
#endif
)";

struct Semantic {
  std::string name;  ///< in capitals, without its number
  unsigned index;

  bool operator==(const Semantic&) const = default;

  std::string Text() const { return name + std::to_string(index); }
};

Semantic ParseSemantic(std::string text) {
  std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::toupper(c)); });
  text.resize(std::min(text.size(), text.find("_CENTROID")));
  const size_t digits = text.find_last_not_of("0123456789") + 1;
  unsigned index = 0;
  for (char digit : text.substr(digits)) index = std::min(index * 10 + (digit - '0'), 255u);
  return {text.substr(0, digits), index};
}

/// A register of four floats that comes in or goes out, as one of the program's variables takes it.
struct Link {
  std::string variable;
  Semantic semantic;
  spvc_basetype type;
  unsigned size;  ///< components of the variable

  /// The variable's share of a vec4, in the variable's type.
  std::string From(std::string_view source) const {
    const bool isInteger = type == SPVC_BASETYPE_INT32;
    const std::string name = size > 1    ? fmt::format("{}vec{}", isInteger ? "i" : "", size)
                             : isInteger ? "int"
                                         : "float";
    return fmt::format("  {} = {}({}.{});\n", variable, name, source, std::string_view("xyzw", size));
  }
  std::string To(std::string_view target) const {
    constexpr const char* kRest[] = {", 0.0, 0.0, 1.0", ", 0.0, 1.0", ", 1.0", ""};
    return fmt::format("  {} = vec4({}{});\n", target, variable, kRest[size - 1]);
  }
};

struct Constant {
  unsigned member;
  bool isPlaced;
  ShaderConstant entry;
};

/// Those without a register of their own get the first free ones.
void PlaceConstants(std::vector<Constant>& constants) {
  using Registers = std::bitset<kShaderRegisters>;
  Registers taken;
  const auto registersOf = [](const ShaderConstant& entry) {
    return Registers().set() >> (kShaderRegisters - entry.registerCount) << entry.firstRegister;
  };
  const auto fits = [](const ShaderConstant& entry) {
    return entry.firstRegister + entry.registerCount <= kShaderRegisters;
  };

  std::ranges::stable_partition(constants, &Constant::isPlaced);
  for (auto& [member, isPlaced, entry] : constants) {
    if (!isPlaced) entry.firstRegister = 0;
    while (!isPlaced && fits(entry) && (registersOf(entry) & taken).any()) ++entry.firstRegister;
    if (!fits(entry)) throw std::runtime_error(fmt::format("'{}' : there are no registers for it", entry.name));
    taken |= registersOf(entry);
  }
}

class Translator {
 public:
  Translator(ShaderKind kind, std::span<const uint32_t> spirv, const std::set<std::string>& placed) : placed_(placed) {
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
    spvc_set used;
    Check(spvc_compiler_get_active_interface_variables(compiler_, &used));
    Check(spvc_compiler_create_shader_resources_for_active_variables(compiler_, &resources_, used));
    Check(spvc_compiler_set_enabled_interface_variables(compiler_, used));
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
    program_.glsl = Glsl();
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

  void Rename(SpvId id, const std::string& name) { spvc_compiler_set_name(compiler_, id, name.c_str()); }

  static unsigned Elements(spvc_type type) {
    return spvc_type_get_num_array_dimensions(type) ? spvc_type_get_array_dimension(type, 0) : 1;
  }

  void TakeConstants() {
    const std::string registers = IsVertex() ? "vertexConstants" : "pixelConstants";
    const auto blocks = Resources(SPVC_RESOURCE_TYPE_UNIFORM_BUFFER);
    std::vector<std::vector<Constant>> constants;  // by block
    for (const spvc_reflected_resource& block : blocks) {
      constants.push_back(UsedConstants(block));
      PlaceConstants(constants.back());
      for (const Constant& constant : constants.back()) program_.constants.push_back(constant.entry);
    }
    std::ranges::sort(program_.constants, {}, &ShaderConstant::firstRegister);

    const auto [first, count] = program_.ConstantRegisters();
    for (size_t i = 0; i < blocks.size(); ++i) {
      for (const Constant& constant : constants[i]) {
        spvc_compiler_set_member_decoration(compiler_, blocks[i].base_type_id, constant.member, SpvDecorationOffset,
                                            16 * (constant.entry.firstRegister - first));
      }
      // A block's members have to lie in their order, which registers need not: it becomes an array of registers.
      Rename(blocks[i].id, registers);
      Rename(blocks[i].base_type_id, registers);
      Check(spvc_compiler_flatten_buffer_block(compiler_, blocks[i].id));
    }
    if (count) {
      declarations_ += fmt::format("layout(std140, binding = {0}) uniform {1}Block {{ vec4 {1}[{2}]; }};\n",
                                   IsVertex() ? 0 : 1, registers, count);
    }
  }

  std::vector<Constant> UsedConstants(const spvc_reflected_resource& block) const {
    const spvc_buffer_range* used;
    size_t usedCount;
    Check(spvc_compiler_get_active_buffer_ranges(compiler_, block.id, &used, &usedCount));
    const spvc_type blockType = spvc_compiler_get_type_handle(compiler_, block.base_type_id);
    std::vector<Constant> constants;
    for (unsigned member = 0; member < spvc_type_get_num_member_types(blockType); ++member) {
      unsigned offset;
      size_t size;
      Check(spvc_compiler_type_struct_member_offset(compiler_, blockType, member, &offset));
      Check(spvc_compiler_get_declared_struct_member_size(compiler_, blockType, member, &size));
      if (std::none_of(used, used + usedCount, [&](const auto& range) { return range.index == member; })) continue;

      const spvc_type type = spvc_compiler_get_type_handle(compiler_, spvc_type_get_member_type(blockType, member));
      const std::string name = spvc_compiler_get_member_name(compiler_, block.base_type_id, member);
      RequireRegisters(type, name);
      constants.push_back({member,
                           placed_.contains(name),
                           {.name = name,
                            .firstRegister = uint16_t(offset / 16),
                            .registerCount = uint16_t((size + 15) / 16),
                            .rows = uint16_t(spvc_type_get_columns(type)),
                            .columns = uint16_t(spvc_type_get_vector_size(type)),
                            .elements = uint16_t(Elements(type))}});
    }
    return constants;
  }

  /// Constants are uploaded as whole registers of floats.
  void RequireRegisters(spvc_type type, const std::string& name) const {
    if (spvc_type_get_basetype(type) == SPVC_BASETYPE_FP32) return;
    if (spvc_type_get_basetype(type) != SPVC_BASETYPE_STRUCT) {
      throw std::runtime_error(fmt::format("'{}' : a constant has to be made of floats", name));
    }
    for (unsigned member = 0; member < spvc_type_get_num_member_types(type); ++member) {
      unsigned offset;
      Check(spvc_compiler_type_struct_member_offset(compiler_, type, member, &offset));
      if (offset % 16) throw std::runtime_error(fmt::format("'{}' : each member has to begin a register", name));
      RequireRegisters(spvc_compiler_get_type_handle(compiler_, spvc_type_get_member_type(type, member)), name);
    }
  }

  void TakeSamplers() {
    for (const spvc_reflected_resource& sampler : Resources(SPVC_RESOURCE_TYPE_SAMPLED_IMAGE)) {
      const unsigned unit = spvc_compiler_get_decoration(compiler_, sampler.id, SpvDecorationBinding);
      const spvc_type type = spvc_compiler_get_type_handle(compiler_, sampler.type_id);
      if (unit + Elements(type) > kSamplers) {
        throw std::runtime_error(fmt::format("'{}' : there are no registers for it", sampler.name));
      }
      const SpvDim dimension = spvc_type_get_image_dimension(type);
      program_.constants.push_back({.name = sampler.name,
                                    .registerSet = RegisterSet::Sampler,
                                    .type = dimension == SpvDimCube ? ConstantType::SamplerCube
                                            : dimension == SpvDim3D ? ConstantType::Sampler3D
                                                                    : ConstantType::Sampler2D,
                                    .firstRegister = uint16_t(unit),
                                    .registerCount = uint16_t(Elements(type)),
                                    .elements = uint16_t(Elements(type))});
      Rename(sampler.id, fmt::format("{}Sampler{}", IsVertex() ? "vertex" : "pixel", unit));
    }
  }

  /// Arrays and matrices take a register for each element or row. The elements of an array within a structure come one
  /// by one, with the same semantic.
  std::vector<Link> Links(spvc_resource_type list) {
    std::vector<Link> links;
    for (const spvc_reflected_resource& resource : Resources(list)) {
      Semantic semantic =
          ParseSemantic(spvc_compiler_get_decoration_string(compiler_, resource.id, SpvDecorationUserSemantic));
      while (std::ranges::count(links, semantic, &Link::semantic)) ++semantic.index;
      const std::string name = (list == SPVC_RESOURCE_TYPE_STAGE_INPUT ? "in" : "out") + semantic.Text();
      Rename(resource.id, name);
      const spvc_type type = spvc_compiler_get_type_handle(compiler_, resource.type_id);
      const unsigned registers = Elements(type) * spvc_type_get_columns(type);
      for (unsigned i = 0; i < registers; ++i, ++semantic.index) {
        links.push_back({registers > 1 ? fmt::format("{}[{}]", name, i) : name, semantic, spvc_type_get_basetype(type),
                         spvc_type_get_vector_size(type)});
      }
    }
    return links;
  }

  void TakeVertexInputs() {
    for (const Link& link : Links(SPVC_RESOURCE_TYPE_STAGE_INPUT)) {
      const auto usage = std::ranges::find(kVertexUsages, link.semantic.name, [](auto& pair) { return pair.first; });
      if (usage == std::end(kVertexUsages)) {
        throw std::runtime_error(fmt::format("'{}' : vertices don't have this", link.semantic.Text()));
      }
      const std::string attribute = fmt::format("attribute{}", program_.inputs.size());
      declarations_ += fmt::format("layout(location = {}) in vec4 {};\n", program_.inputs.size(), attribute);
      before_ += link.From(attribute);
      program_.inputs.push_back({usage->second, uint8_t(link.semantic.index)});
    }
  }

  void TakeVertexOutputs() {
    std::vector<std::string> varyings(std::begin(kStandardVaryings), std::end(kStandardVaryings));
    for (const Link& link : Links(SPVC_RESOURCE_TYPE_STAGE_OUTPUT)) {
      const std::string semantic = link.semantic.Text();
      if (semantic == "POSITION0") {
        after_ += link.To("gl_Position");
      } else if (semantic == "PSIZE0") {
        after_ += fmt::format("  gl_PointSize = float(POINT_SCALE) * {};\n", link.variable);
      } else {
        after_ += link.To("varying" + semantic);
        if (std::ranges::find(varyings, semantic) == varyings.end()) varyings.push_back(semantic);
      }
    }
    for (const std::string& varying : varyings) {
      declarations_ += fmt::format("out vec4 varying{};\n", varying);
      // Plus a 0 that isn't known beforehand: some drivers look textures up anywhere where they can compute 0 / 0.
      before_ +=
          fmt::format("  varying{} = vec4({}) + float(gl_InstanceID);\n", varying, varying == "COLOR0" ? "1.0" : "0.0");
    }
  }

  void TakePixelInputs() {
    declarations_ += kPixelState;
    for (const Link& link : Links(SPVC_RESOURCE_TYPE_STAGE_INPUT)) {
      const std::string varying = "varying" + link.semantic.Text();
      if (link.semantic.name == "VPOS" || link.semantic.name == "POSITION") {
        before_ += link.From("floor(gl_FragCoord)");
      } else if (link.semantic.name == "PSIZE") {
        before_ += link.From("vec4(0.0)");
      } else if (link.semantic.name == "VFACE") {
        before_ += link.From("vec4(gl_FrontFacing ? 1.0 : -1.0)");
      } else {
        declarations_ += fmt::format("in vec4 {};\n", varying);
        before_ += link.From(link.semantic.name == "TEXCOORD" ? fmt::format("coordinate({})", varying) : varying);
      }
    }
  }

  void TakePixelOutputs() {
    for (const Link& link : Links(SPVC_RESOURCE_TYPE_STAGE_OUTPUT)) {
      if (link.semantic.name == "DEPTH") {
        after_ += fmt::format("  gl_FragDepth = {};\n", link.variable);
      } else if (link.semantic.name == "COLOR") {
        const std::string target = fmt::format("target{}", link.semantic.index);
        declarations_ += fmt::format("layout(location = {}) out vec4 {};\n", link.semantic.index, target);
        after_ += link.To(target);
        if (link.semantic.index == 0) after_ += "  testAlpha(target0.a);\n";
      } else {
        throw std::runtime_error(fmt::format("'{}' : pixels don't have this", link.semantic.Text()));
      }
    }
  }

  /// The translated program becomes a function between the copies in and out, and what it declares as inputs and
  /// outputs become ordinary variables.
  std::string Glsl() {
    static const std::string kBegin = "#define main program";
    Check(spvc_compiler_add_header_line(compiler_, (declarations_ + kBegin).c_str()));
    const char* source;
    Check(spvc_compiler_compile(compiler_, &source));

    std::istringstream lines(source);
    std::string line, glsl;
    std::getline(lines, line);  // the version
    while (std::getline(lines, line) && line != kBegin) glsl += line + '\n';
    glsl += kBegin + '\n';
    while (std::getline(lines, line)) {
      if (line.starts_with("uniform vec4 ")) continue;  // the registers, which have their block
      if (line.starts_with("layout(location")) line.erase(0, line.rfind(' ', line.rfind(' ') - 1) + 1);
      glsl += line + '\n';
    }
    return fmt::format("{}#undef main\nvoid main() {{\n{}  program();\n{}}}\n", glsl, before_, after_);
  }

  struct DestroyContext {
    void operator()(spvc_context context) const { spvc_context_destroy(context); }
  };

  std::unique_ptr<std::remove_pointer_t<spvc_context>, DestroyContext> context_;
  const std::set<std::string>& placed_;
  spvc_compiler compiler_ = nullptr;
  spvc_resources resources_ = nullptr;
  ShaderProgram program_;
  std::string declarations_ = kArithmetic, before_, after_;  ///< what surrounds the translated program
};

}  // namespace

ShaderProgram TranslateShader(ShaderKind kind, std::span<const uint32_t> spirv, const std::set<std::string>& placed) {
  return Translator(kind, spirv, placed).Run();
}

}  // namespace graphics
