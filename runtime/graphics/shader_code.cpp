/*
 * Packs a ShaderProgram into one run of bytes and unpacks it again. A header of 16 bytes (mark,
 * version, total size, CRC-32 of the rest) comes before a body of numbers and texts without
 * padding or field names. WriteShaderCode and ReadShaderCode therefore have to handle the same
 * fields in the same order and widths, and a change to one needs the same change in the other.
 * Reading checks the header and the checksum first, then parses, and last looks at whether the
 * registers exist.
 */
#include "runtime/graphics/shader_code.h"

#include <zlib.h>

#include <algorithm>

#include "runtime/graphics/device.h"

namespace graphics {
namespace {

constexpr uint32_t kMagic = 0x53484452;  // "SHDR"
constexpr uint32_t kVersion = 2;

class Writer {
 public:
  void Number(size_t value, int bytes = 2) {
    // Goes from the highest byte to the lowest: Number(0x1234) appends 0x12, then 0x34. What
    // doesn't fit in `bytes` is cut off, so a count written with the default width can be 65535 at
    // most.
    for (int shift = 8 * (bytes - 1); shift >= 0; shift -= 8) data_.push_back(uint8_t(value >> shift));
  }
  void Text(std::string_view text) {
    Number(text.size(), 4);
    data_.insert(data_.end(), text.begin(), text.end());
  }
  const std::vector<uint8_t>& Data() const { return data_; }

 private:
  std::vector<uint8_t> data_;
};

/// Reads as zeros past the end, and remembers that.
class Reader {
 public:
  explicit Reader(std::span<const uint8_t> data) : rest_(data) {}

  uint32_t Number(int bytes = 2) {
    uint32_t value = 0;
    for (uint8_t byte : Take(bytes)) value = value << 8 | byte;
    return value;
  }
  std::string Text() {
    const auto text = Take(Number(4));
    return {text.begin(), text.end()};
  }
  bool AtEnd() const { return intact_ && rest_.empty(); }
  bool Intact() const { return intact_; }

 private:
  // All or nothing: a request for more than is left drops the rest too, so that nothing behind the
  // gap is read as if it were in place.
  std::span<const uint8_t> Take(size_t size) {
    if (size > rest_.size()) {
      intact_ = false;
      rest_ = {};
      return {};
    }
    const auto taken = rest_.first(size);
    rest_ = rest_.subspan(size);
    return taken;
  }

  std::span<const uint8_t> rest_;
  bool intact_ = true;
};

/// Whether the device has the registers.
bool IsPossible(const ShaderConstant& constant) {
  const unsigned registers = constant.registerSet == RegisterSet::Sampler ? kSamplers : kShaderRegisters;
  // The 16-bit operands are added as int, so large values can't wrap to a small sum.
  return constant.firstRegister + constant.registerCount <= registers;
}

uint32_t Checksum(std::span<const uint8_t> body) { return crc32(0, body.data(), uInt(body.size())); }

}  // namespace

const ShaderConstant* ShaderProgram::FindConstant(std::string_view name) const {
  const auto found = std::ranges::find(constants, name, &ShaderConstant::name);
  return found == constants.end() ? nullptr : &*found;
}

ShaderProgram::Registers ShaderProgram::ConstantRegisters() const {
  // Constants at c5 (1 register) and c80 (4) give first 5 and end 84, thus 79 registers, with the
  // gap between them. `end` stays 0 if there are only samplers.
  uint32_t first = kShaderRegisters, end = 0;
  for (const ShaderConstant& constant : constants) {
    if (constant.registerSet == RegisterSet::Sampler) continue;
    first = std::min<uint32_t>(first, constant.firstRegister);
    end = std::max<uint32_t>(end, constant.firstRegister + constant.registerCount);
  }
  return end ? Registers{first, end - first} : Registers{};
}

std::vector<uint8_t> WriteShaderCode(const ShaderProgram& program) {
  Writer body;
  body.Number(size_t(program.kind));
  body.Number(program.inputs.size());
  for (const VertexInput& input : program.inputs) {
    body.Number(size_t(input.usage));
    body.Number(input.index);
  }
  body.Number(program.constants.size());
  for (const ShaderConstant& constant : program.constants) {
    body.Text(constant.name);
    body.Number(size_t(constant.registerSet));
    body.Number(size_t(constant.type));
    body.Number(constant.firstRegister);
    body.Number(constant.registerCount);
    body.Number(constant.rows);
    body.Number(constant.columns);
    body.Number(constant.elements);
  }
  body.Text(program.glsl);

  Writer code;
  code.Number(kMagic, 4);
  code.Number(kVersion, 4);
  code.Number(kShaderCodeHeader + body.Data().size(), 4);
  code.Number(Checksum(body.Data()), 4);
  std::vector<uint8_t> bytes = code.Data();
  bytes.insert(bytes.end(), body.Data().begin(), body.Data().end());
  return bytes;
}

std::optional<ShaderProgram> ReadShaderCode(std::span<const uint8_t> code) {
  if (code.size() < kShaderCodeHeader) return {};
  const size_t size = ShaderCodeSize(code.data());
  if (size == 0 || size > code.size()) return {};
  const auto body = code.first(size).subspan(kShaderCodeHeader);
  // The checksum fills the header's last four bytes, at offset 12, and covers the body alone;
  // ShaderCodeSize has looked at the mark and the version.
  if (Reader(code.subspan(kShaderCodeHeader - 4, 4)).Number(4) != Checksum(body)) return {};

  Reader reader(body);
  ShaderProgram program;
  program.kind = ShaderKind(reader.Number());
  // Without the look at Intact, a count of 65535 with nothing behind it would add 65535 empty
  // entries.
  for (uint32_t left = reader.Number(); left > 0 && reader.Intact(); --left) {
    const auto usage = VertexUsage(reader.Number());
    program.inputs.push_back({usage, uint8_t(reader.Number())});
  }
  for (uint32_t left = reader.Number(); left > 0 && reader.Intact(); --left) {
    ShaderConstant& constant = program.constants.emplace_back();
    constant.name = reader.Text();
    constant.registerSet = RegisterSet(reader.Number());
    constant.type = ConstantType(reader.Number());
    constant.firstRegister = uint16_t(reader.Number());
    constant.registerCount = uint16_t(reader.Number());
    constant.rows = uint16_t(reader.Number());
    constant.columns = uint16_t(reader.Number());
    constant.elements = uint16_t(reader.Number());
  }
  program.glsl = reader.Text();
  // AtEnd refuses both a body that ran out and one with bytes left over.
  if (!reader.AtEnd() || !std::ranges::all_of(program.constants, IsPossible)) return {};
  return program;
}

size_t ShaderCodeSize(const uint8_t* code) {
  Reader header({code, kShaderCodeHeader});
  if (header.Number(4) != kMagic || header.Number(4) != kVersion) return 0;
  const uint32_t size = header.Number(4);
  // With a smaller size ReadShaderCode would have no body to cut out behind the header.
  return size < kShaderCodeHeader ? 0 : size;
}

}  // namespace graphics
