/*
 * Gathers vertices given one value at a time and draws them as one batch. Between GfxBegin and
 * GfxEnd, Emit appends each value to the array of its slot; GfxEnd then has DrawBatch upload the
 * slots and draw. Outside a batch, Emit sets the slot's current value at once, as a stream with a
 * stride of 0 that gives all vertices the same value. GfxImmediateInit must run before
 * GfxVertexAttrib1s is given a small value, which is read from the buffer made there.
 */
#include "title/render/immediate.h"

#include <algorithm>
#include <cstring>

#include "title/render/client_arrays.h"
#include "title/render/context.h"
#include "title/render/programs.h"
#include "title/render/vertex_streams.h"

namespace title {

namespace {

const Constant<float> kColorByteScale{{0x820030B8, 0x820030A8}, 0.003921569f};

constexpr int kConstantValues = 12;
graphics::Reference<graphics::VertexBuffer> constantValues;  // four times 0, four times 1 ...

/// What a batch has been given for a slot.
struct BatchSlot {
  uint32_t components;  ///< of each value
  // Counts numbers, not values: 6 with three components are two values.
  uint32_t used;
  // Room for 2048 values of three components, or 1536 of four.
  std::array<f32, 6144> numbers;
  VertexBlock uploaded;  ///< if there is more than one value

  // The test also keeps a slot that was never written, whose components are 0, from dividing by
  // zero.
  uint32_t Count() const { return used ? used / components : 0; }
  uint32_t Stride() const { return components * sizeof(f32); }
};
std::array<BatchSlot, kVertexSlots> batch;
bool batchIsOpen = false;
uint32_t batchMode = kGfxPoints;

void SetCurrentValue(uint32_t slot, const f32* value, uint32_t components) {
  if (!IsArrayEnabled(slot)) UploadStream(slot, value, components * sizeof(f32), 0);
}

template <class... Numbers>
void Emit(uint32_t slot, Numbers... numbers) {
  const f32 value[] = {numbers...};
  constexpr uint32_t kComponents = sizeof...(Numbers);
  if (!batchIsOpen) {
    const DeviceSection section;
    return SetCurrentValue(slot, value, kComponents);
  }
  BatchSlot& to = batch[slot];
  // A value that doesn't fit is dropped whole while other slots go on. With 2048 positions and
  // 1536 colours, DrawBatch draws 1536 vertices.
  if (to.used + kComponents > to.numbers.size()) return;
  std::memcpy(&to.numbers[to.used], value, sizeof value);
  // Holds for all of the slot's numbers, so the calls for one slot must agree on it within a
  // batch.
  to.components = kComponents;
  to.used += kComponents;
}

/// Draws the vertices for which there is everything.
void DrawBatch() {
  uint32_t count = UINT32_MAX;
  uint32_t textureCoordinates = 0;
  for (uint32_t slot = 0; slot < kVertexSlots; ++slot) {
    BatchSlot& from = batch[slot];
    // A single value holds for the whole batch and doesn't limit the count.
    if (from.Count() == 1) SetCurrentValue(slot, from.numbers.data(), from.components);
    if (from.Count() < 2) continue;
    from.uploaded = UploadStream(slot, from.numbers.data(), from.Count() * from.Stride(), from.Stride());
    if (!from.uploaded) return;
    count = std::min(count, from.Count());
    // The highest slot in use decides: with slot 9 filled this is 2, even if slot 8 is empty.
    if (slot >= kTexCoordSlot) textureCoordinates = slot - kTexCoordSlot + 1;
  }
  if (count == UINT32_MAX) return;
  device->SetVertexDeclaration(streamDeclarations[0][textureCoordinates]);
  device->Draw(PrimitiveFromGl(batchMode), 0, count);

  for (uint32_t slot = 0; slot < kVertexSlots; ++slot) {
    const BatchSlot& from = batch[slot];
    if (from.Count() < 2 || IsArrayEnabled(slot)) continue;
    // Four colours of 16 bytes at offset 256 have their last one at 256 + 3 * 16 = 304.
    const uint32_t last = from.uploaded.offset + (from.Count() - 1) * from.Stride();
    device->SetStreamSource(slot, from.uploaded.buffer, last, 0);  // the last value is the current one
  }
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
  for (BatchSlot& slot : batch) slot.used = 0;
}

void GfxEnd() {
  GfxPrepareDraw();
  const DeviceSection section;
  batchIsOpen = false;
  DrawBatch();
}

void GfxVertex3f(float x, float y, float z) { Emit(kPositionSlot, x, y, z); }
void GfxNormal3f(float x, float y, float z) { Emit(kNormalSlot, x, y, z); }
void GfxColor4f(float red, float green, float blue, float alpha) { Emit(kColorSlot, red, green, blue, alpha); }
void GfxColor4ub(uint8_t red, uint8_t green, uint8_t blue, uint8_t alpha) {
  const float scale = kColorByteScale;
  GfxColor4f(red * scale, green * scale, blue * scale, alpha * scale);
}
void GfxColor4ubv(const uint8_t* color) { GfxColor4ub(color[0], color[1], color[2], color[3]); }

void GfxTexCoord2f(float s, float t) { Emit(kTexCoordSlot, s, t); }
void GfxTexCoord2fv(const Vec2& coordinates) { GfxTexCoord2f(coordinates.x, coordinates.y); }
void GfxMultiTexCoord(uint32_t unit, float s, float t) {
  // Below kGfxTexture0 the unsigned difference wraps to a huge number, so one comparison refuses
  // both ends.
  if (unit - kGfxTexture0 < kTexCoordSlots) Emit(kTexCoordSlot + (unit - kGfxTexture0), s, t);
}
void GfxMultiTexCoord2fv(uint32_t unit, const Vec2& coordinates) {
  GfxMultiTexCoord(unit, coordinates.x, coordinates.y);
}

void GfxVertexAttrib1s(uint32_t slot, int16_t value) {
  if (slot >= kVertexSlots) return;
  // Values from 0 to 11 need no frame memory: 3 is read at 3 * sizeof(Vec4). They set the stream
  // directly even while a batch is open, and so aren't counted among its vertices.
  if (value < 0 || value >= kConstantValues) return Emit(slot, float(value));
  const DeviceSection section;
  if (!IsArrayEnabled(slot)) device->SetStreamSource(slot, constantValues, value * sizeof(Vec4), 0);
}

}  // namespace title
