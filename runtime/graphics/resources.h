// What the device draws with and draws to. Resources lie in guest memory, so that records can point to them; one begins
// with a single owner, who calls Release. The device and recorded commands keep what they still use.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

#include "runtime/graphics/formats.h"
#include "runtime/graphics/shader_code.h"
#include "runtime/guest/number.h"

namespace graphics {

/// What a back end keeps for a resource.
struct HostObject {
  virtual ~HostObject() = default;
};

class Resource {
 public:
  void AddReference() { ++references_; }
  void Release() {
    if (--references_ == 0) delete this;
  }
  Resource(const Resource&) = delete;

  static void* operator new(size_t size);
  static void operator delete(void* resource, size_t size);

  std::unique_ptr<HostObject> host;

 protected:
  Resource() = default;
  virtual ~Resource() = default;

 private:
  int references_ = 1;
};

/// Vertices or 16-bit indices, big-endian, in guest memory that stays at its address as long as the buffer lives.
class Buffer : public Resource {
 public:
  uint32_t Size() const { return size_; }

  /// Write anywhere in the buffer until Unlock. Draws issued before still see what it held then.
  void* Lock() { return memory_; }
  void Unlock();
  /// For buffers that are written piece by piece without a lock: later draws see these bytes. No draw of the last two
  /// frames may have read them.
  void Flush(uint32_t offset, uint32_t size);

 protected:
  Buffer(void* memory, uint32_t size) : memory_(memory), size_(size) {}
  ~Buffer() override;

 private:
  void* const memory_;
  const uint32_t size_;
};

class VertexBuffer final : public Buffer {
 public:
  static VertexBuffer* Create(uint32_t size);  ///< null: out of memory

 private:
  using Buffer::Buffer;
};

class IndexBuffer final : public Buffer {
 public:
  static IndexBuffer* Create(uint32_t size);  ///< null: out of memory

 private:
  using Buffer::Buffer;
};

/// How an element lies in a vertex: a format code of the console. Its bytes are 32-bit words, most significant byte
/// first.
enum class VertexType : uint32_t {
  Float1 = 0x2C83A4,
  Float2 = 0x2C23A5,
  Float3 = 0x2A23B9,
  Float4 = 0x1A23A6,
  Byte4 = 0x1A2086,  ///< four from 0 to 1; the first is the lowest byte of the word
  Color = 0x182886,  ///< 0xAARRGGBB
  End = 0xFFFFFFFF,
};

/// An element of a declaration, as the title's data holds it.
struct VertexElement {
  guest::u16 stream;
  guest::u16 offset;
  guest::Big<uint32_t> type;  ///< VertexType
  guest::u8 method;           ///< 0
  guest::u8 usage;            ///< VertexUsage
  guest::u8 usageIndex;
  guest::u8 reserved;
};
static_assert(sizeof(VertexElement) == 12);
constexpr VertexElement kVertexElementsEnd{0xFF, 0, uint32_t(VertexType::End), 0, 0, 0, 0};

class VertexDeclaration final : public Resource {
 public:
  static VertexDeclaration* Create(const VertexElement* elements);  ///< up to kVertexElementsEnd
  /// The declaration that a flexible vertex format stands for: position, normal, Color, texture coordinates, one after
  /// the other in stream 0.
  static VertexDeclaration* Create(uint32_t vertexFormat);

  const std::vector<VertexElement>& Elements() const { return elements_; }

 private:
  explicit VertexDeclaration(std::vector<VertexElement> elements) : elements_(std::move(elements)) {}

  const std::vector<VertexElement> elements_;
};

/// A vertex or pixel shader, made from what CompileShader returns or the title's archives hold.
class Shader final : public Resource {
 public:
  static Shader* Create(const void* code);  ///< the code carries its own size; null: it isn't shader code

  const ShaderProgram& Program() const { return program_; }
  const std::vector<uint8_t>& Code() const { return code_; }

 private:
  Shader(ShaderProgram program, std::vector<uint8_t> code) : program_(std::move(program)), code_(std::move(code)) {}

  const ShaderProgram program_;
  const std::vector<uint8_t> code_;
};

/// Something to draw to. Surfaces don't share memory: each keeps its picture until it is drawn to again.
class Surface final : public Resource {
 public:
  static Surface* Create(uint32_t width, uint32_t height, FormatCode format, uint32_t samples = 1);

  const uint32_t width, height, samples;
  const FormatCode format;

 private:
  Surface(uint32_t width, uint32_t height, FormatCode format, uint32_t samples)
      : width(width), height(height), samples(samples), format(format) {}
};

enum class TextureKind : uint32_t { Plane = 3, Cube = 0x12, Line = 0x14 };

struct TextureDescription {
  uint32_t width = 1, height = 1;
  uint32_t levels = 1;
  FormatCode format;
  TextureKind kind = TextureKind::Plane;
};

class Texture final : public Resource {
 public:
  /// Null: no such format, or larger than 8192 by 8192. With `texels`, the levels lie there, packed and one after the
  /// other (of a cube: face by face); that memory has to outlive the texture.
  static Texture* Create(const TextureDescription& description, void* texels = nullptr);

  const TextureDescription& Description() const { return description_; }
  uint32_t Width(uint32_t level) const;  ///< in texels, at least 1
  uint32_t Height(uint32_t level) const;

  struct Level {
    void* texels;    ///< null: out of memory
    uint32_t pitch;  ///< from row to row, or from one row of 4 x 4 blocks to the next
  };
  /// Texels stay at their address as long as the texture lives. They lie row by row, top row first, also where the
  /// format's code says "tiled". After a resolve this waits for its result.
  Level Lock(uint32_t level, uint32_t face = 0);
  /// `written`: later draws see the level's new texels.
  void Unlock(uint32_t level, uint32_t face = 0, bool written = true);

 private:
  Texture(const TextureDescription& description, void* texels);
  ~Texture() override;

  const TextureDescription description_;
  void* texels_;
};

/// Counts the pixels that pass the depth test between Device::Begin and Device::End.
class PixelCounter final : public Resource {
 public:
  static PixelCounter* Create();
  uint32_t Pixels();  ///< waits for the result
};

/// Commands that a recording device took, for Device::Run.
class CommandBuffer;

}  // namespace graphics
