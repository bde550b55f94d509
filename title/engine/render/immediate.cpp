#include "title/engine/render/immediate.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "title/engine/render/client_arrays.h"
#include "title/engine/render/context.h"
#include "title/engine/render/programs.h"
#include "title/engine/render/vertex_streams.h"

namespace title {

namespace {

const Constant<float> kColorByteScale{0x820030B8, 0.003921569f};

constexpr int kConstantValues = 24;  // as many as there are registers for the matrices of instances
graphics::Reference<graphics::VertexBuffer> constantValues;  // four times 0, four times 1 ...

/// The values that a batch has been given for a slot.
struct BatchSlot {
  uint32_t components;  ///< of each value
  uint32_t used;
  std::array<f32, 6144> numbers;
};
std::array<BatchSlot, kVertexSlots> batch;
uint32_t givenSlots = 0;  // bits of those that the batch has values for; the others are left over from batches before
bool batchIsOpen = false;
uint32_t batchMode = kGfxPoints;

template <class... Numbers>
void SetCurrentValue(uint32_t slot, Numbers... numbers) {
  const f32 value[] = {numbers...};
  const DeviceSection section;
  if (!IsArrayEnabled(slot)) UploadStream(slot, value, sizeof value, 0);
}

template <class... Numbers>
void SetValue(uint32_t slot, Numbers... numbers) {
  if (!batchIsOpen) return SetCurrentValue(slot, numbers...);
  BatchSlot& to = batch[slot];
  if (!(givenSlots >> slot & 1)) {
    givenSlots |= 1u << slot;
    to.components = sizeof...(Numbers);
    to.used = 0;
  }
  if (to.used + to.components <= to.numbers.size()) ((to.numbers[to.used++] = numbers), ...);
}

/// Whether the batch takes some of its values from arrays.
bool ReadsArrays() {
  for (uint32_t slot = 0; slot < kVertexSlots; ++slot) {
    if (!(givenSlots >> slot & 1) && IsArrayEnabled(slot)) return true;
  }
  return false;
}

/// Vertices hold what they were given, slot after slot; for the rest there are the current values.
void DrawBatch() {
  uint32_t stride = 0;
  for (uint32_t left = givenSlots; left; left &= left - 1) {
    stride += batch[std::countr_zero(left)].components * sizeof(f32);
  }
  const BatchSlot& positions = batch[kPositionSlot];
  const uint32_t count = givenSlots >> kPositionSlot & 1 ? positions.used / positions.components : 0;
  const uint32_t size = std::max(count, 1u) * stride;
  const VertexBlock block = GfxRingAllocVertices(size);
  if (!givenSlots || !block) return;

  uint32_t offset = 0;
  for (uint32_t left = givenSlots; left; left &= left - 1) {
    const uint32_t slot = std::countr_zero(left);
    const BatchSlot& from = batch[slot];
    const uint32_t valueSize = from.components * sizeof(f32);
    const f32* value = from.numbers.data();
    const f32* const last = value + from.used - from.components;
    for (uint32_t at = offset; at < size; at += stride) {
      std::memcpy(block.data + at, value, valueSize);
      if (value != last) value += from.components;
    }
    // The last value stays the current one.
    if (slot != kPositionSlot && !IsArrayEnabled(slot))
      device->SetStreamSource(slot, block.buffer, block.offset + size - stride + offset, 0);
    offset += valueSize;
  }
  block.buffer->Flush(block.offset, size);
  if (!count) return;
  // Batches of the same kind share what is bound, and only begin at another vertex. Arrays begin with their first.
  const uint32_t first = ReadsArrays() ? 0 : block.offset / stride;
  device->SetStreamSource(kPositionSlot, block.buffer, block.offset - first * stride, stride);
  device->SetVertexDeclaration(FindStreamDeclaration({.together = givenSlots}));
  device->Draw(PrimitiveFromGl(batchMode, count), first, count);
  BindClientArray(kPositionSlot);
}

}  // namespace

void GfxImmediateInit() {
  constantValues = graphics::Adopt(graphics::VertexBuffer::Create(kConstantValues * sizeof(Vec4)));
  auto* const values = static_cast<Vec4*>(constantValues->Lock());
  for (int i = 0; i < kConstantValues; ++i) values[i] = {float(i), float(i), float(i), float(i)};
  constantValues->Unlock();
}

void GfxBegin(uint32_t mode) {
  batchIsOpen = true;
  batchMode = mode;
  givenSlots = 0;
}

void GfxEnd() {
  GfxPrepareDraw();
  const DeviceSection section;
  batchIsOpen = false;
  DrawBatch();
}

void GfxVertex3f(float x, float y, float z) { SetValue(kPositionSlot, x, y, z); }
void GfxNormal3f(float x, float y, float z) { SetValue(kNormalSlot, x, y, z); }
void GfxColor4f(float red, float green, float blue, float alpha) { SetValue(kColorSlot, red, green, blue, alpha); }
void GfxColor4ub(uint8_t red, uint8_t green, uint8_t blue, uint8_t alpha) {
  const float scale = kColorByteScale;
  GfxColor4f(red * scale, green * scale, blue * scale, alpha * scale);
}
void GfxColor4ubv(const uint8_t* color) { GfxColor4ub(color[0], color[1], color[2], color[3]); }

void GfxTexCoord2f(float s, float t) { SetValue(kTexCoordSlot, s, t); }
void GfxTexCoord2fv(const Vec2& coordinates) { GfxTexCoord2f(coordinates.x, coordinates.y); }
void GfxMultiTexCoord(uint32_t unit, float s, float t) {
  if (unit - kGfxTexture0 < kTexCoordSlots) SetValue(kTexCoordSlot + (unit - kGfxTexture0), s, t);
}
void GfxMultiTexCoord2fv(uint32_t unit, const Vec2& coordinates) {
  GfxMultiTexCoord(unit, coordinates.x, coordinates.y);
}

void GfxVertexAttrib1s(uint32_t slot, int16_t value) {
  if (slot >= kVertexSlots) return;
  if (value < 0 || value >= kConstantValues) return SetValue(slot, float(value));
  const DeviceSection section;
  if (!IsArrayEnabled(slot)) device->SetStreamSource(slot, constantValues, value * sizeof(Vec4), 0);
}

}  // namespace title
