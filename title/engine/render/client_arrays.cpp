/*
 * Keeps a description of the array in each vertex slot and turns these into device streams when
 * something is drawn. Arrays in a buffer are bound as soon as they are given or enabled; arrays in
 * memory are uploaded anew for each draw, because only then is the number of vertices known. Both
 * draw calls prepare the arrays first and give up without drawing if there is no room. The
 * descriptions live in one shared state, which can be pushed, popped, or set aside during
 * recording.
 */
#include "title/engine/render/client_arrays.h"

#include <algorithm>
#include <cstring>
#include <optional>
#include <utility>
#include <vector>

#include "title/engine/render/buffers.h"
#include "title/engine/render/context.h"
#include "title/engine/render/vertex_format.h"
#include "title/engine/render/vertex_streams.h"

namespace title {

namespace {

/// 0: there are no arrays of them.
uint32_t NumberSize(uint32_t type) {
  constexpr uint32_t kOtherHalfFloat = 0x140C, kPacked = 0x6020;
  switch (type) {
    case kGfxByte:
    case kGfxUnsignedByte:
      return 1;
    case kGfxShort:
    case kGfxHalfFloat:
    case kOtherHalfFloat:
      return 2;
    case kGfxFloat:
    case kPacked:
      return 4;
    default:
      return 0;
  }
}

struct ClientArray {
  bool enabled = false;
  bool inBuffer = false;
  uint32_t size = 4;
  uint32_t type = kGfxFloat;
  uint32_t stride = 0;
  const void* pointer = nullptr;                       ///< in a buffer: the offset
  graphics::Reference<graphics::VertexBuffer> buffer;  ///< null: it has no storage

  // An enabled array whose pointer is null counts as absent and isn't uploaded.
  bool IsInMemory() const { return enabled && !inBuffer && pointer; }
  uint32_t ElementSize() const { return size * NumberSize(type); }
  uint32_t Offset() const { return uint32_t(uintptr_t(pointer)); }
};

struct ClientArrayState {
  uint32_t activeUnit = 0;
  std::array<ClientArray, kVertexSlots> arrays;
};
ClientArrayState clientState, stateBeforeRecording;

constexpr size_t kSavedLevels = 16;
// An empty entry still takes up a level, so that each pop meets the push it belongs to.
std::vector<std::optional<ClientArrayState>> savedStates;  // empty where only other groups were saved

uint32_t ActiveTexCoordSlot() { return kTexCoordSlot + clientState.activeUnit; }

void EnableArray(uint32_t slot, bool enable) {
  // Repeating the present setting doesn't touch the device. GfxPopClientAttrib has to reckon with
  // this.
  if (slot >= kVertexSlots || clientState.arrays[slot].enabled == enable) return;
  const DeviceSection section;
  // The flag has to be set before BindClientArray, which passes over disabled slots.
  clientState.arrays[slot].enabled = enable;
  if (enable) {
    // This binds only arrays in a buffer; those in memory wait for PrepareArrays.
    BindClientArray(slot);
  } else {
    device->SetStreamSource(slot, nullptr, 0, 0);
  }
}

void EnableClientState(uint32_t state, bool enable) {
  switch (state) {
    case kGfxVertexArray:
      return EnableArray(kPositionSlot, enable);
    case kGfxNormalArray:
      return EnableArray(kNormalSlot, enable);
    case kGfxColorArray:
      return EnableArray(kColorSlot, enable);
    case kGfxTexCoordArray:
      return EnableArray(ActiveTexCoordSlot(), enable);
  }
}

/// How vertices lie in an array buffer without a format of its own.
uint32_t ClientArraysFvf() {
  const auto& arrays = clientState.arrays;
  uint32_t format = 0;
  if (arrays[kPositionSlot].enabled) format |= graphics::kFormatPosition;
  if (arrays[kNormalSlot].enabled) format |= graphics::kFormatNormal;
  if (arrays[kColorSlot].enabled) format |= graphics::kFormatColor;
  for (uint32_t unit = 0; unit < kTexCoordSlots; ++unit) {
    const ClientArray& array = arrays[kTexCoordSlot + unit];
    if (!array.enabled) continue;
    constexpr uint32_t kSizeCodes[] = {3, 0, 1, 2};
    // Adding 0x100 counts the sets of coordinates, and each unit has two bits from bit 16 on for
    // its size, where two numbers are code 0. Two numbers for unit 0 and three for unit 1 give
    // 0x200 + (1 << 18) = 0x40200.
    format += 0x100 + (kSizeCodes[array.size - 1] << (16 + 2 * unit));
  }
  return format;
}

/// Arrays in memory go to the device with their first `count` vertices. False: the frame has no room for them.
bool PrepareArrays(uint64_t count) {
  // With an array buffer bound, the streams are already set and nothing is uploaded. A buffer that
  // has its own format keeps the declaration in force.
  if (GfxBoundBuffer(kGfxArrayBuffer)) {
    if (!BoundVertexFormat()) device->SetVertexFormat(ClientArraysFvf());
    return true;
  }
  for (uint32_t slot = 0; slot < kVertexSlots; ++slot) {
    const ClientArray& array = clientState.arrays[slot];
    if (!array.IsInMemory()) continue;
    // The last vertex needs only its element, not a whole stride: 4 vertices with stride 20 and
    // elements of 12 bytes take 3 * 20 + 12 = 72 bytes. A count of 0 would wrap around here, so
    // callers may pass it only if no array is in memory.
    const uint64_t size = (count - 1) * array.stride + array.ElementSize();
    if (!UploadStream(slot, array.pointer, size, array.stride)) return false;
  }
  const ClientArray& color = clientState.arrays[kColorSlot];
  device->SetVertexDeclaration(FindStreamDeclaration({.byteColors = color.enabled && color.type == kGfxUnsignedByte}));
  return true;
}

struct Indices {
  graphics::IndexBuffer* buffer = nullptr;  ///< null: there is no room, or they lie outside of their buffer
  uint32_t first = 0;
  const u16* values = nullptr;
};

Indices PrepareIndices(const void* pointer, uint32_t count) {
  const uint64_t size = uint64_t(count) * sizeof(u16);
  if (GfxBoundBuffer(kGfxElementArrayBuffer)) {
    const uint32_t offset = uint32_t(uintptr_t(pointer));
    graphics::IndexBuffer* const buffer = BoundIndices();
    // The sum has 64 bits, so a large offset can't wrap around and pass for a small one.
    if (!buffer || offset + size > buffer->Size()) return {};
    // The device counts in indices, not bytes: offset 12 is index 6.
    const uint32_t first = offset / sizeof(u16);
    return {buffer, first, static_cast<const u16*>(buffer->Data()) + first};
  }
  const IndexBlock block = GfxRingAllocIndices(uint32_t(size));
  if (!block) return {};
  std::memcpy(block.data, pointer, size);
  block.buffer->Flush(block.offset, uint32_t(size));
  // The values are read from the caller's memory, which holds the same numbers as the block.
  return {block.buffer, uint32_t(block.offset / sizeof(u16)), static_cast<const u16*>(pointer)};
}

}  // namespace

void BindClientArray(uint32_t slot) {
  const ClientArray& array = clientState.arrays[slot];
  if (!array.enabled || !array.inBuffer) return;
  // An array that lies close together gets a stream that begins at its own offset. With a larger
  // stride it is part of a whole vertex: a position of 12 bytes with stride 32 gets a stream from
  // the start of the buffer, and the vertex format says where the position lies in it.
  if (array.stride <= array.ElementSize()) {
    device->SetStreamSource(slot, array.buffer, array.Offset(), array.stride);
  } else if (slot <= kSecondBufferSlot) {
    device->SetStreamSource(slot, array.buffer, 0, array.stride);  // whole vertices, for all slots
  }
}

void SaveArraysForRecording() { stateBeforeRecording = clientState; }
// Emptying the copy lets go of the buffers that it refers to.
void RestoreArraysAfterRecording() { clientState = std::exchange(stateBeforeRecording, {}); }

bool IsArrayEnabled(uint32_t slot) { return clientState.arrays[slot].enabled; }

void GfxVertexAttribPointer(uint32_t slot, int size, uint32_t type, int stride, const void* pointer) {
  if (slot >= kVertexSlots || size < 1 || size > 4 || !NumberSize(type) || stride < 0) return;
  const DeviceSection section;
  ClientArray& array = clientState.arrays[slot];
  // Whether the array lies in a buffer is settled by what is bound now, and later bindings don't
  // change it. The array refers to the storage itself, so it doesn't follow a buffer that grows
  // into new storage.
  array = {array.enabled,  GfxBoundBuffer(kGfxArrayBuffer) != 0, uint32_t(size), type, uint32_t(stride), pointer,
           BoundVertices()};
  // This comes before the binding, which compares the stride with the element. Three floats get
  // stride 12.
  if (!stride) array.stride = array.ElementSize();
  BindClientArray(slot);
}

void GfxVertexPointer(int size, uint32_t type, int stride, const void* pointer) {
  GfxVertexAttribPointer(kPositionSlot, size, type, stride, pointer);
}
void GfxNormalPointer(uint32_t type, int stride, const void* pointer) {
  GfxVertexAttribPointer(kNormalSlot, 3, type, stride, pointer);
}
void GfxColorPointer(int size, uint32_t type, int stride, const void* pointer) {
  GfxVertexAttribPointer(kColorSlot, size, type, stride, pointer);
}
void GfxTexCoordPointer(int size, uint32_t type, int stride, const void* pointer) {
  GfxVertexAttribPointer(ActiveTexCoordSlot(), size, type, stride, pointer);
}

void GfxEnableClientState(uint32_t state) { EnableClientState(state, true); }
void GfxDisableClientState(uint32_t state) { EnableClientState(state, false); }
void GfxEnableVertexAttribArray(uint32_t slot) { EnableArray(slot, true); }
void GfxDisableVertexAttribArray(uint32_t slot) { EnableArray(slot, false); }

void GfxClientActiveTexture(uint32_t unit) {
  // The unsigned difference also rejects codes below kGfxTexture0, which wrap to large numbers.
  if (unit - kGfxTexture0 < kTexCoordSlots) clientState.activeUnit = unit - kGfxTexture0;
}

void GfxDrawVertices(uint32_t mode, uint32_t first, int count) {
  if (count <= 0) return;
  const DeviceSection section;
  // Uploads begin at vertex 0 because the device counts `first` from the start of the stream:
  // drawing 6 vertices from 10 on uploads 16.
  if (PrepareArrays(uint64_t(first) + count)) device->Draw(PrimitiveFromGl(mode, count), first, count);
}

void GfxDrawElements(uint32_t mode, int count, uint32_t type, const void* pointer) {
  if (count <= 0 || type != kGfxUnsignedShort) return;
  const DeviceSection section;
  // The indices come first, since their values tell how many vertices the arrays need.
  const Indices indices = PrepareIndices(pointer, count);
  if (!indices.buffer) return;
  const bool needsCount = std::ranges::any_of(clientState.arrays, &ClientArray::IsInMemory);
  // Indices 0, 5, 2 need vertices 0 to 5, so 6 are uploaded. The search through all indices is
  // spared if no array is in memory, and the 0 then isn't used.
  if (!PrepareArrays(needsCount ? *std::max_element(indices.values, indices.values + count) + 1 : 0)) return;
  device->SetIndices(indices.buffer);
  device->DrawIndexed(PrimitiveFromGl(mode, count), 0, indices.first, count);
}

void GfxUseBufferVertexFormat(bool use) {
  const DeviceSection section;
  if (!use) return device->SetVertexDeclaration(nullptr);
  const uint32_t format = BoundVertexFormat();
  if (!format) return;
  VertexLayout layout{.format = format, .secondBuffer = IsArrayEnabled(kSecondBufferSlot)};
  // The bits below kVertexTextureCoordinates stand for what precedes the coordinates, so the size
  // of that part is where the first set begins.
  const uint32_t firstCoordinates = VertexFormatSize(format & (kVertexTextureCoordinates - 1));
  for (uint32_t unit = 0; unit < layout.textureCoordinates.size(); ++unit) {
    const ClientArray& array = clientState.arrays[kTexCoordSlot + unit];
    // An offset inside the first vertex names a place in each vertex: with vertices of 32 bytes,
    // 24 is taken as it is. One of 32 or more can't be such a place, and the unit then reads the
    // first coordinates.
    const bool isInVertex = array.enabled && array.inBuffer && array.Offset() < VertexFormatSize(format);
    layout.textureCoordinates[unit] = isInVertex ? array.Offset() : firstCoordinates;
  }
  device->SetVertexDeclaration(FindVertexDeclaration(layout));
}

void GfxPushClientAttrib(uint32_t groups) {
  if (savedStates.size() == kSavedLevels) return;
  const DeviceSection section;
  savedStates.emplace_back();
  if (groups & kGfxClientArrays) savedStates.back() = clientState;
}

void GfxPopClientAttrib() {
  if (savedStates.empty()) return;
  const DeviceSection section;
  if (savedStates.back()) {
    const ClientArrayState& saved = *savedStates.back();
    for (uint32_t slot = 0; slot < kVertexSlots; ++slot) {
      // This has to run before the slot is overwritten. Once the flag is off, EnableArray would
      // see no change and leave the old stream on the device.
      if (!saved.arrays[slot].enabled) EnableArray(slot, false);
      clientState.arrays[slot] = saved.arrays[slot];
      BindClientArray(slot);
    }
    clientState.activeUnit = saved.activeUnit;
  }
  // The entry goes last, as `saved` refers into it.
  savedStates.pop_back();
}

}  // namespace title
