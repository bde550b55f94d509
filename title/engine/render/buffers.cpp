/*
 * Keeps a fixed table of buffer objects by id and remembers which id is bound to each of four
 * targets. Calls that work on contents go from the target to the bound id and from there to the
 * object, so a buffer has to be generated and bound before it can take data. Storage is made when
 * data first comes and replaced when it is too small. The Bound functions hand it to the rest of
 * the renderer.
 */
#include "title/engine/render/buffers.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <utility>

#include "title/engine/render/context.h"
#include "title/engine/render/object_table.h"

namespace title {

using graphics::Adopt;
using graphics::IndexBuffer;
using graphics::Reference;
using graphics::VertexBuffer;

namespace {

struct BufferObject {
  bool mapped = false;
  uint32_t vertexFormat = 0;
  Reference<VertexBuffer> vertices;  ///< or pixels
  Reference<IndexBuffer> indices;

  // Indices win where both are held: growing for indices leaves older vertices in place, while
  // growing for another target drops the indices.
  graphics::Buffer* Storage() const {
    if (indices) return indices;
    return vertices;
  }

  /// False: there is no memory, and all stays as it is.
  bool Grow(uint32_t target, uint32_t size) {
    if (target == kGfxElementArrayBuffer) {
      if (IndexBuffer* made = IndexBuffer::Create(size)) return indices = Adopt(made);
      return false;
    }
    VertexBuffer* const made = VertexBuffer::Create(size);
    if (!made) return false;
    // The indices go only once the new storage exists, so that a failure changes nothing. If they
    // stayed, Storage() would go on returning them instead of the vertices.
    indices = {};
    return vertices = Adopt(made);
  }
};

constexpr uint32_t kBuffers = 5000;
ObjectTable<BufferObject, kBuffers> buffers;

struct Binding {
  uint32_t target, id;
};
std::array<Binding, 4> bindings{{
    {kGfxArrayBuffer, 0},
    {kGfxElementArrayBuffer, 0},
    {kGfxPixelPackBuffer, 0},
    {kGfxPixelUnpackBuffer, 0},
}};

Binding* FindBinding(uint32_t target) {
  const auto found = std::find_if(bindings.begin(), bindings.end(), [=](auto& it) { return it.target == target; });
  return found == bindings.end() ? nullptr : &*found;
}

BufferObject* FindBoundBuffer(uint32_t target) { return buffers.Find(GfxBoundBuffer(target)); }

}  // namespace

void GfxGenBuffers(int count, u32* ids) { buffers.Generate(count, ids); }

void GfxDeleteBuffers(int count, const u32* ids) {
  const DeviceSection section;
  for (int i = 0; i < count; ++i) {
    // This also passes over an id that comes twice in the list, as the first round has removed it.
    if (!buffers.Find(ids[i])) continue;
    buffers.Remove(ids[i]);
    // One id can be bound to several targets, and none may keep an id that the table can hand out
    // again.
    for (Binding& binding : bindings) {
      if (binding.id == ids[i]) binding.id = 0;
    }
  }
}

bool GfxIsBuffer(uint32_t id) { return buffers.Find(id); }

void GfxBindBuffer(uint32_t target, uint32_t id) {
  Binding* const binding = FindBinding(target);
  // An id in range is taken even if it was never generated; a larger one leaves the binding as it
  // was.
  if (binding && id <= kBuffers) binding->id = id;
}

uint32_t GfxBoundBuffer(uint32_t target) {
  const Binding* const binding = FindBinding(target);
  return binding ? binding->id : 0;
}

void GfxBufferData(uint32_t target, uint32_t size, const void* data) {
  BufferObject* const buffer = FindBoundBuffer(target);
  if (!buffer) return;
  const DeviceSection section;
  // With 4 bytes of storage, 2 bytes reuse it and 11 bytes replace it. The old contents aren't
  // carried over.
  if ((!buffer->Storage() || buffer->Storage()->Size() < size) && !buffer->Grow(target, size)) return;
  graphics::Buffer* const storage = buffer->Storage();
  if (!data) return;
  std::memcpy(storage->Lock(), data, size);
  storage->Unlock(size);
}

void* GfxMapBuffer(uint32_t target) {
  BufferObject* const buffer = FindBoundBuffer(target);
  // The flag is exchanged last, so a buffer without storage isn't marked as mapped.
  if (!buffer || !buffer->Storage() || std::exchange(buffer->mapped, true)) return nullptr;
  return buffer->Storage()->Lock();
}

bool GfxUnmapBuffer(uint32_t target) {
  BufferObject* const buffer = FindBoundBuffer(target);
  if (!buffer || !std::exchange(buffer->mapped, false)) return false;
  buffer->Storage()->Unlock();
  return true;
}

void GfxGetBufferParameteriv(uint32_t target, uint32_t parameter, int32_t* value) {
  const BufferObject* const buffer = FindBoundBuffer(target);
  // Without a bound buffer, the caller's value stays untouched, which differs from the 0 of a
  // buffer without storage.
  if (buffer && parameter == kGfxBufferSize) *value = buffer->Storage() ? int32_t(buffer->Storage()->Size()) : 0;
}

void GfxBufferVertexFormat(uint32_t format) {
  if (BufferObject* const buffer = FindBoundBuffer(kGfxArrayBuffer)) buffer->vertexFormat = format;
}

uint32_t BoundVertexFormat() {
  const BufferObject* const buffer = FindBoundBuffer(kGfxArrayBuffer);
  return buffer ? buffer->vertexFormat : 0;
}

VertexBuffer* BoundVertices() {
  const BufferObject* const buffer = FindBoundBuffer(kGfxArrayBuffer);
  return buffer ? buffer->vertices : nullptr;
}

IndexBuffer* BoundIndices() {
  const BufferObject* const buffer = FindBoundBuffer(kGfxElementArrayBuffer);
  return buffer ? buffer->indices : nullptr;
}

graphics::Buffer* BoundPixels() {
  const BufferObject* const buffer = FindBoundBuffer(kGfxPixelUnpackBuffer);
  return buffer ? buffer->Storage() : nullptr;
}

}  // namespace title
