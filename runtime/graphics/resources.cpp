/*
 * Creates the title's graphics resources and records what is written to them, for the backend to
 * collect. The objects come from a pool on guest pages, while texels, vertices and indices come
 * from a separate heap in physical guest memory. Buffers, shaders, surfaces and textures yield
 * null where they can't be made. A buffer gathers its changes into one range of bytes; a texture
 * keeps bits for each face and level, for what was written and for what was drawn and has to be
 * read back before the title sees it.
 */
#include "runtime/graphics/resources.h"

#include <bit>
#include <memory_resource>
#include <mutex>
#include <new>

#include "runtime/graphics/texture_formats.h"
#include "runtime/guest/heap.h"
#include "runtime/guest/memory.h"
#include "runtime/guest/poison.h"

namespace graphics {

namespace {

/// Whole pages of guest memory, for a pool to divide.
class GuestPages final : public std::pmr::memory_resource {
  void* do_allocate(size_t size, size_t alignment) override {
    void* const pages =
        guest::VirtualMemory().Allocate(uint32_t(size), uint32_t(std::max<size_t>(alignment, guest::kPageSize)));
    if (!pages) throw std::bad_alloc();
    guest::AddHostPointers(pages, size);
    return pages;
  }
  void do_deallocate(void* pages, size_t size, size_t) override {
    // Taken off the list before the pages are freed, since another allocation may get them right
    // after.
    guest::RemoveHostPointers(pages, size);
    guest::VirtualMemory().Free(pages);
  }
  bool do_is_equal(const memory_resource& other) const noexcept override { return this == &other; }
};

std::pmr::memory_resource& ResourcePool() {
  static GuestPages pages;
  static auto& pool = *new std::pmr::synchronized_pool_resource(&pages);  // outlives resources that globals hold
  return pool;
}

/// Where texels, vertices and indices lie. Its pages stay mapped: games load and free such memory all the time.
class DataMemory {
 public:
  static DataMemory& Get() {
    static DataMemory& memory = *new DataMemory;  // outlives resources that globals hold
    return memory;
  }

  /// Null: out of memory.
  void* Allocate(size_t size) {
    const std::lock_guard lock(mutex_);
    constexpr size_t kWord = 4;  // what isn't whole words is copied with the rest of its last one
    // Rounds up to whole words: 5 bytes become 8.
    size = (size + kWord - 1) / kWord * kWord;
    // Compared before the cast, so that a size beyond 32 bits is refused and not cut short.
    return size < heap_.Size() ? heap_.Allocate(uint32_t(size), 64) : nullptr;
  }
  void Free(void* block) {
    const std::lock_guard lock(mutex_);
    if (block) heap_.Free(block);
  }

 private:
  static constexpr uint32_t kSize = 320 << 20;

  std::mutex mutex_;
  guest::Heap heap_{guest::PhysicalMemory().Allocate(kSize), kSize};
};

}  // namespace

void* Resource::operator new(size_t size) { return ResourcePool().allocate(size); }
// The pool doesn't store sizes and needs the one that was allocated.
void Resource::operator delete(void* resource, size_t size) { ResourcePool().deallocate(resource, size); }

Buffer::~Buffer() { DataMemory::Get().Free(memory_); }

void Buffer::Mark(uint32_t begin, uint32_t end) {
  // An empty range is replaced, not widened: joined with 0 to 0, a change of 64 to 80 would become
  // 0 to 80.
  if (changes_.begin == changes_.end) {
    changes_.begin = begin;
    changes_.end = end;
  } else {
    // There is one range only, so it also covers what lies between two changes: 0 to 16 and 64 to
    // 80 make 0 to 80.
    changes_.begin = std::min(changes_.begin, begin);
    changes_.end = std::max(changes_.end, end);
  }
}

void Buffer::Unlock(uint32_t written) {
  // `written` counts from the start of the buffer, wherever in it the title wrote.
  Mark(0, std::min(written, size_));
  changes_.locked = true;
}

void Buffer::Flush(uint32_t offset, uint32_t size) {
  if (offset >= size_) return;
  // The size is cut to what remains, without adding first, as the sum could overflow. In a buffer
  // of 100 bytes, 16 bytes from 96 on mark 96 to 100.
  Mark(offset, offset + std::min(size, size_ - offset));
  changes_.piecewise = true;
}

// The range and `locked` start afresh, but `piecewise` is carried over: a buffer once flushed in
// pieces stays marked so.
Buffer::Changes Buffer::TakeChanges() { return std::exchange(changes_, {.piecewise = changes_.piecewise}); }

VertexBuffer* VertexBuffer::Create(uint32_t size) {
  void* const memory = DataMemory::Get().Allocate(size);
  // The buffer owns the memory from here on and frees it in its destructor.
  return memory ? new VertexBuffer(memory, size) : nullptr;
}

IndexBuffer* IndexBuffer::Create(uint32_t size) {
  void* const memory = DataMemory::Get().Allocate(size);
  return memory ? new IndexBuffer(memory, size) : nullptr;
}

// The list has to finish with an element that has the end's stream number. That element isn't
// copied.
VertexDeclaration* VertexDeclaration::Create(const VertexElement* elements) {
  const VertexElement* end = elements;
  while (end->stream != kVertexElementsEnd.stream) ++end;
  return new VertexDeclaration({elements, end});
}

VertexDeclaration* VertexDeclaration::Create(uint32_t vertexFormat) {
  std::vector<VertexElement> elements;
  uint32_t offset = 0;
  // Elements lie in the order in which they are added, without gaps: with position, normal and
  // color they start at 0, 12 and 24, and the first texture coordinates at 28.
  const auto add = [&](VertexType type, uint32_t size, VertexUsage usage, uint32_t index) {
    elements.push_back({0, uint16_t(offset), uint32_t(type), 0, uint8_t(usage), uint8_t(index), 0});
    offset += size;
  };
  if (vertexFormat & kFormatPosition) add(VertexType::Float3, 12, VertexUsage::Position, 0);
  if (vertexFormat & kFormatNormal) add(VertexType::Float3, 12, VertexUsage::Normal, 0);
  if (vertexFormat & kFormatColor) add(VertexType::Color, 4, VertexUsage::Color, 0);
  // Bits 8 to 11 hold the number of sets, of which 8 at most are used. Each set has two bits for
  // its size from bit 16 on, so set 0 has bits 16 and 17 and set 7 has bits 30 and 31.
  for (uint32_t set = 0; set < std::min(vertexFormat >> 8 & 15, 8u); ++set) {
    switch (vertexFormat >> (16 + 2 * set) & 3) {
      case 0:
        add(VertexType::Float2, 8, VertexUsage::TexCoord, set);
        break;
      case 1:
        add(VertexType::Float3, 12, VertexUsage::TexCoord, set);
        break;
      case 2:
        add(VertexType::Float4, 16, VertexUsage::TexCoord, set);
        break;
      case 3:
        add(VertexType::Float1, 4, VertexUsage::TexCoord, set);
        break;
    }
  }
  return new VertexDeclaration(std::move(elements));
}

Shader* Shader::Create(const void* code) {
  const auto* const bytes = static_cast<const uint8_t*>(code);
  // The length is worked out from the code itself, as the title passes only a pointer.
  std::optional<ShaderProgram> program = ReadShaderCode({bytes, ShaderCodeSize(bytes)});
  return program ? new Shader(std::move(*program)) : nullptr;
}

Surface* Surface::Create(uint32_t width, uint32_t height, FormatCode format, Multisample samples) {
  const bool possible = width && height && width <= Texture::kMaxSize && height <= Texture::kMaxSize;
  return possible ? new Surface(width, height, format, samples) : nullptr;
}

Texture* Texture::Create(const TextureDescription& description, void* texels) {
  const uint32_t size = std::max(description.width, description.height);
  // The longer side limits the levels: 256 texels allow 9, down to a single texel. The search for
  // the format matters to later code, which dereferences its result without asking.
  const bool possible = description.width && description.height && size <= kMaxSize && description.levels &&
                        description.levels <= uint32_t(std::bit_width(size)) &&
                        FindTextureFormat(description.format.Number());
  return possible ? new Texture(description, texels) : nullptr;
}

Texture::Texture(const TextureDescription& description, void* texels)
    : description_(description), texels_(texels), ownsTexels_(!texels) {
  // Texels that the caller brings count as written in each level of each face, so the first use
  // uploads them: 3 levels give the bits 0b111. They stay the caller's to free.
  if (texels) written_.fill((1u << description.levels) - 1);
}

Texture::~Texture() {
  if (ownsTexels_ && texels_) DataMemory::Get().Free(texels_);
}

/// With level 0 of the face behind the last, this is the size of all.
size_t Texture::LevelOffset(uint32_t level, uint32_t face) const {
  size_t faceSize = 0, offset = 0;
  // The loop goes on past the wanted level because the size of a whole face is needed too: level 1
  // of face 2 lies two faces and one level 0 from the start.
  for (uint32_t i = 0; i < description_.levels; ++i) {
    if (i == level) offset = faceSize;
    faceSize += LayOutLevel(*FindTextureFormat(description_.format.Number()), Width(i), Height(i)).Size();
  }
  return face * faceSize + offset;
}

Texture::Level Texture::Lock(uint32_t level, uint32_t face) {
  if (level >= description_.levels || face >= description_.Faces()) return {};
  // Memory is taken at the first lock, for all faces and levels at once. A texture that is only
  // drawn to needs none until then.
  if (!texels_) texels_ = DataMemory::Get().Allocate(LevelOffset(0, description_.Faces()));
  if (!texels_) return {};
  void* const texels = static_cast<uint8_t*>(texels_) + LevelOffset(level, face);
  // The newest picture of this level is in the host, so it is fetched before the title gets the
  // memory. With the bit cleared, the next lock doesn't fetch it again.
  if (resolved_[face] >> level & 1) {
    resolved_[face] &= ~(1u << level);
    static_cast<TextureHost&>(*host).Read(*this, level, face, texels);
  }
  return {texels, LayOutLevel(*FindTextureFormat(description_.format.Number()), Width(level), 1).pitch};
}

void Texture::Unlock(uint32_t level, uint32_t face, bool written) {
  // A lock that was only for reading leaves no mark, so nothing is uploaded for it.
  if (written) written_[face] |= 1u << level;
}

}  // namespace graphics
