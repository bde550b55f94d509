// Compiled shader code, as the compiler returns it, the program archive holds it and the device takes it: a GLSL
// program with the table of its constants. The bytes are the same on every machine and carry their own size.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace graphics {

enum class ShaderKind : uint8_t { Vertex, Pixel };

enum class RegisterSet : uint8_t { Float4 = 2, Sampler = 3 };

enum class ConstantType : uint8_t { Float, Sampler2D, Sampler3D, SamplerCube };

struct ShaderConstant {
  std::string name;
  RegisterSet registerSet = RegisterSet::Float4;
  ConstantType type = ConstantType::Float;
  uint16_t firstRegister = 0;  ///< of a sampler: its unit
  uint16_t registerCount = 1;
  uint16_t rows = 1, columns = 1;
  uint16_t elements = 1;  ///< above 1 in an array

  bool operator==(const ShaderConstant&) const = default;
};

/// What an element of a vertex declaration is for; the codes are those of the declarations.
enum class VertexUsage : uint8_t {
  Position,
  BlendWeight,
  BlendIndices,
  Normal,
  PointSize,
  TexCoord,
  Tangent,
  Binormal,
  Color = 10,
  Fog,
  Depth,
};

struct VertexInput {
  VertexUsage usage = VertexUsage::Position;
  uint8_t index = 0;

  bool operator==(const VertexInput&) const = default;
};

constexpr unsigned kShaderRegisters = 256;

/// How a program meets OpenGL:
/// - Its constants are one uniform block, at binding 0 of a vertex and 1 of a pixel program. The block holds the
///   registers that ConstantRegisters tells, 16 bytes each; with none there is no block.
/// - `inputs[n]` feeds the vertex attribute n, whatever its size; a missing one reads as (0, 0, 0, 1).
/// - A sampler's texture unit is its register.
/// - Any vertex program links with any pixel program that reads colors and texture coordinates.
/// - Positions are the console's: the top row is the first, depth goes from 0 to 1 (`glClipControl`).
struct ShaderProgram {
  ShaderKind kind = ShaderKind::Vertex;
  std::vector<VertexInput> inputs;
  std::vector<ShaderConstant> constants;  ///< those that it uses: first registers, in their order, then samplers
  /// GLSL 4.50 without its version line, which the device puts before it. Between them a vertex program that gives
  /// points their size needs "#define POINT_SCALE", pixels for each of the title's. A pixel program may get what it
  /// shall do besides: "#define ALPHA_TEST" drops what fails the test that the uniforms at kAlphaFunction and
  /// kAlphaReference describe, "#define POINT_SPRITE" reads the place within the point as every texture coordinate.
  std::string glsl;

  const ShaderConstant* FindConstant(std::string_view name) const;
  struct Registers {
    uint32_t first = 0, count = 0;
  };
  Registers ConstantRegisters() const;  ///< from the first to the last that it uses
};

constexpr int kAlphaFunction = 0;   ///< int, the console's compare function: 0 never, 1 less ... 7 always
constexpr int kAlphaReference = 1;  ///< float, 0 to 255

std::vector<uint8_t> WriteShaderCode(const ShaderProgram& program);

/// Takes the program at the start of `code`; nothing if it is damaged or cut short.
std::optional<ShaderProgram> ReadShaderCode(std::span<const uint8_t> code);

/// The size that the code itself names: 0 if it isn't shader code. `code` holds at least kShaderCodeHeader bytes.
constexpr size_t kShaderCodeHeader = 16;
size_t ShaderCodeSize(const uint8_t* code);

}  // namespace graphics
