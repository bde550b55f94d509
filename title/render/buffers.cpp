/*
 * Keeps up to 5000 buffer objects under ids from 1 on, and for each of four targets the id bound
 * to it. Data, mapping and vertex formats reach an object through its binding, so it must be
 * generated and bound first; with none bound, those calls do nothing or return null or false.
 * Storage comes with GfxBufferData, and the Bound functions lend it out as plain pointers.
 */
#include "title/render/buffers.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <utility>

#include "title/render/context.h"

namespace title {

using graphics::Adopt;
using graphics::IndexBuffer;
using graphics::Reference;
using graphics::VertexBuffer;

namespace {

struct BufferObject {
  bool inUse = false;
  bool mapped = false;
  uint32_t vertexFormat = 0;
  Reference<VertexBuffer> vertices;  ///< or pixels
  Reference<IndexBuffer> indices;

  graphics::Buffer* Storage() const {
    if (indices) return indices;
    return vertices;
  }
};

std::array<BufferObject, 5000> buffers;  // id n is at n - 1
uint32_t firstFree = 1;                  // no id before it is free

struct Binding {
  uint32_t target, id;
};
std::array<Binding, 4> bindings{{
    {kGfxArrayBuffer, 0},
    {kGfxElementArrayBuffer, 0},
    {kGfxPixelPackBuffer, 0},
    {kGfxPixelUnpackBuffer, 0},
}};

/// Null: the id isn't in use.
BufferObject* FindBuffer(uint32_t id) { return GfxIsBuffer(id) ? &buffers[id - 1] : nullptr; }

Binding* FindBinding(uint32_t target) {
  const auto found = std::find_if(bindings.begin(), bindings.end(), [=](auto& it) { return it.target == target; });
  return found == bindings.end() ? nullptr : &*found;
}

BufferObject* FindBoundBuffer(uint32_t target) { return FindBuffer(GfxBoundBuffer(target)); }

}  // namespace

void GfxGenBuffers(int count, u32* ids) {
  int taken = 0;
  // With 1 to 3 in use and 2 deleted, firstFree is 2: a call for two ids takes 2, passes over 3,
  // takes 4 and leaves firstFree at 5.
  for (; taken < count && firstFree <= buffers.size(); ++firstFree) {
    if (GfxIsBuffer(firstFree)) continue;
    buffers[firstFree - 1].inUse = true;
    ids[taken++] = firstFree;
  }
  // All or nothing: when the ids run out, those taken go back, which also lowers firstFree again,
  // and the caller gets zeros.
  if (taken == count) return;
  GfxDeleteBuffers(taken, ids);
  std::fill_n(ids, count, 0);
}

void GfxDeleteBuffers(int count, const u32* ids) {
  const DeviceSection section;
  for (int i = 0; i < count; ++i) {
    const uint32_t id = ids[i];
    BufferObject* const buffer = FindBuffer(id);
    // Also passes over an id that is listed twice, since the first time took it out of use.
    if (!buffer) continue;
    *buffer = {};
    firstFree = std::min(firstFree, id);
    // Otherwise a later buffer that gets this id would be bound without a GfxBindBuffer.
    for (Binding& binding : bindings) {
      if (binding.id == id) binding.id = 0;
    }
  }
}

// Id 0 wraps to 0xFFFFFFFF and so fails the range test before the array is read.
bool GfxIsBuffer(uint32_t id) { return id - 1 < buffers.size() && buffers[id - 1].inUse; }

void GfxBindBuffer(uint32_t target, uint32_t id) {
  Binding* const binding = FindBinding(target);
  // 0 unbinds. An id that isn't in use can be bound, but FindBuffer finds nothing for it until
  // GfxGenBuffers gives it out.
  if (binding && id <= buffers.size()) binding->id = id;
}

uint32_t GfxBoundBuffer(uint32_t target) {
  const Binding* const binding = FindBinding(target);
  return binding ? binding->id : 0;
}

void GfxBufferData(uint32_t target, uint32_t size, const void* data) {
  BufferObject* const buffer = FindBoundBuffer(target);
  if (!buffer) return;
  const DeviceSection section;
  // Storage that is large enough stays: after 100 bytes, 60 go into the same storage, and its size
  // isn't reduced.
  if (!buffer->Storage() || buffer->Storage()->Size() < size) {
    if (target == kGfxElementArrayBuffer) {
      buffer->indices = Adopt(IndexBuffer::Create(size));
    } else {
      buffer->vertices = Adopt(VertexBuffer::Create(size));
    }
  }
  graphics::Buffer* const storage = buffer->Storage();
  if (!storage || !data) return;
  std::memcpy(storage->Lock(), data, size);
  storage->Unlock(size);
}

void* GfxMapBuffer(uint32_t target) {
  BufferObject* const buffer = FindBoundBuffer(target);
  // The flag is raised last, so a buffer without storage doesn't count as mapped. A second map
  // before the unmap gets null.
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
  // Another parameter, or no buffer, leaves *value as it was.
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
