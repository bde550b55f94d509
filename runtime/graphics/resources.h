// What the device draws with and draws to. Resources lie in guest memory, so that records can point to them; one begins
// with a single owner, who calls Release. The device and recorded commands keep what they still use.
#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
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

/// Keeps a resource alive.
template <class T>
class Reference {
 public:
  Reference() = default;
  Reference(T* resource) : resource_(resource) {
    if (resource_) resource_->AddReference();
  }
  Reference(const Reference& other) : Reference(other.resource_) {}
  Reference(Reference&& other) noexcept : resource_(std::exchange(other.resource_, nullptr)) {}
  Reference& operator=(Reference other) {
    std::swap(resource_, other.resource_);
    return *this;
  }
  ~Reference() {
    if (resource_) resource_->Release();
  }
  operator T*() const { return resource_; }
  T* operator->() const { return resource_; }

 private:
  T* resource_ = nullptr;
};

/// Takes over what a Create function returned.
template <class T>
Reference<T> Adopt(T* resource) {
  Reference<T> reference(resource);
  if (resource) resource->Release();
  return reference;
}

/// Vertices or 16-bit indices, big-endian, in guest memory that stays at its address as long as the buffer lives.
class Buffer : public Resource {
 public:
  uint32_t Size() const { return size_; }

  /// Write anywhere in the buffer until Unlock. Draws issued before still see what it held then.
  void* Lock() { return memory_; }
  /// `written`: how many bytes were, from the start on.
  void Unlock(uint32_t written = UINT32_MAX);
  /// For buffers that are written piece by piece without a lock: later draws see these bytes. No draw of the last two
  /// frames may have read them.
  void Flush(uint32_t offset, uint32_t size);

  struct Changes {
    uint32_t begin = 0, end = 0;
    bool locked = false;     ///< earlier draws keep the old bytes
    bool piecewise = false;  ///< once flushed, always so
  };
  /// What has changed since the last call.
  Changes TakeChanges();
  const void* Data() const { return memory_; }

 protected:
  Buffer(void* memory, uint32_t size) : memory_(memory), size_(size) {}
  ~Buffer() override;

 private:
  void Mark(uint32_t begin, uint32_t end);

  void* const memory_;
  const uint32_t size_;
  Changes changes_;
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

/// A flexible vertex format: these bits, the number of texture coordinates at bit 8, and from bit 16 on two bits for
/// the size of each (0: two floats, 1: three, 2: four, 3: one).
enum VertexFormat : uint32_t { kFormatPosition = 0x002, kFormatNormal = 0x010, kFormatColor = 0x040 };

class VertexDeclaration final : public Resource {
 public:
  static VertexDeclaration* Create(const VertexElement* elements);  ///< up to kVertexElementsEnd
  /// What a flexible vertex format stands for: position, normal, VertexType::Color and texture coordinates, one after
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

 private:
  explicit Shader(ShaderProgram program) : program_(std::move(program)) {}

  const ShaderProgram program_;
};

enum class Multisample : uint32_t { None = 0, Two = 1, Four = 2 };

/// Something to draw to. Surfaces don't share memory: each keeps its picture until it is drawn to again.
class Surface final : public Resource {
 public:
  static Surface* Create(uint32_t width, uint32_t height, FormatCode format, Multisample samples = Multisample::None);

  const uint32_t width, height;
  const FormatCode format;
  const Multisample samples;

 private:
  Surface(uint32_t width, uint32_t height, FormatCode format, Multisample samples)
      : width(width), height(height), format(format), samples(samples) {}
};

enum class TextureKind : uint32_t { Plane = 3, Cube = 0x12, Line = 0x14 };

struct TextureDescription {
  uint32_t width = 1, height = 1;
  uint32_t levels = 1;
  FormatCode format;
  TextureKind kind = TextureKind::Plane;

  uint32_t Faces() const { return kind == TextureKind::Cube ? 6 : 1; }
};

class Texture final : public Resource {
 public:
  static constexpr uint32_t kMaxSize = 8192, kMaxLevels = 14;

  /// Null: the size or the format is none. With `texels`, the levels lie there, packed and one after the other (of a
  /// cube: face by face); that memory has to outlive the texture.
  static Texture* Create(const TextureDescription& description, void* texels = nullptr);

  const TextureDescription& Description() const { return description_; }
  uint32_t Width(uint32_t level) const { return std::max(description_.width >> level, 1u); }
  uint32_t Height(uint32_t level) const { return std::max(description_.height >> level, 1u); }

  struct Level {
    void* texels;    ///< null: no such level, or out of memory
    uint32_t pitch;  ///< from row to row, or from one row of 4 x 4 blocks to the next
  };
  /// Texels stay at their address as long as the texture lives. They lie row by row, top row first, also where the
  /// format's code says "tiled". After a resolve this waits for its result.
  Level Lock(uint32_t level, uint32_t face = 0);
  /// `written`: later draws see the level's new texels.
  void Unlock(uint32_t level, uint32_t face = 0, bool written = true);

  /// Bits of the levels that were written since the last call.
  uint32_t TakeWrittenLevels(uint32_t face) { return std::exchange(written_[face], 0); }
  /// From now on the back end holds the level's texels.
  void MarkResolved(uint32_t level, uint32_t face) { resolved_[face] |= 1u << level; }

 private:
  Texture(const TextureDescription& description, void* texels);
  ~Texture() override;
  size_t LevelOffset(uint32_t level, uint32_t face) const;

  const TextureDescription description_;
  void* texels_;
  const bool ownsTexels_;
  std::array<uint32_t, 6> written_{}, resolved_{};
};

/// What a back end keeps for a texture.
struct TextureHost : HostObject {
  virtual void Read(Texture& texture, uint32_t level, uint32_t face, void* texels) = 0;
};

class Device;

/// Calls that a recording device took, for Device::Run.
class CommandBuffer final : public Resource {
 public:
  std::vector<std::function<void(Device&)>> calls;
};

}  // namespace graphics
