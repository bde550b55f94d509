/*
 * Turns the separate component arrays of each part into one interleaved vertex buffer, and the
 * 16-bit indices of its groups into one index buffer. Both kinds are made by MakeBuffer, which
 * maps a new buffer, lets a callback fill it and adds its size to the statistics of its target;
 * ModelBuffersDelete takes that size off again. The lists keep a 0 for a part without a buffer, so
 * that their places match the part numbers.
 */
#include "title/engine/models/model_buffers.h"

#include <algorithm>
#include <cstring>

#include "title/engine/render/gfx.h"

namespace title {
namespace {

BufferStats vertexStats, indexStats;

// Any target but the vertex one counts as indices.
BufferStats& StatsOf(uint32_t target) { return target == kGfxArrayBuffer ? vertexStats : indexStats; }

int32_t BoundSize(uint32_t target) {
  int32_t size = 0;
  GfxGetBufferParameteriv(target, kGfxBufferSize, &size);
  return size;
}

/// 0: there is no room. `fill(memory)` writes the contents.
template <class Fill>
uint32_t MakeBuffer(uint32_t target, uint64_t size, const Fill& fill) {
  // The size comes in 64 bits so that a product too large for the renderer is noticed here and not
  // cut off.
  if (size == 0 || size > UINT32_MAX) return 0;
  u32 id;
  GfxGenBuffers(1, &id);
  GfxBindBuffer(target, id);
  GfxBufferData(target, uint32_t(size), nullptr);
  // Where mapping fails, the new buffer is deleted again and the caller gets 0; the statistics
  // stay unchanged.
  if (void* const memory = GfxMapBuffer(target)) {
    fill(static_cast<std::byte*>(memory));
    GfxUnmapBuffer(target);
    BufferStats& stats = StatsOf(target);
    // Adds the size that the renderer reports, which is also what deletion subtracts, so the two
    // cancel out.
    stats.bytes += BoundSize(target);
    stats.peak = std::max(stats.peak, stats.bytes);
  } else {
    GfxDeleteBuffers(1, &id);
    id = 0;
  }
  GfxBindBuffer(target, 0);
  return id;
}

/// Puts one component into all vertices.
template <size_t kSize>
void Spread(const std::byte* component, std::byte* vertex, uint32_t vertexSize, uint32_t count) {
  for (; count > 0; --count, component += kSize, vertex += vertexSize) std::memcpy(vertex, component, kSize);
}

void Interleave(const ModelPart& part, std::byte* vertices) {
  const uint32_t vertexSize = VertexFormatSize(part.vertexFormat);
  std::byte* place = vertices;
  for (size_t i = 0; i < std::size(part.streams); ++i) {
    // The shift binds tighter than the mask: this is the size of component i alone, or 0 if the
    // format lacks it.
    const uint32_t size = VertexFormatSize(part.vertexFormat & 1u << i);
    const auto* const stream = reinterpret_cast<const std::byte*>(part.streams[i].get());
    if (stream && size == 8) Spread<8>(stream, place, vertexSize, part.vertexCount);
    if (stream && size == 12) Spread<12>(stream, place, vertexSize, part.vertexCount);
    if (stream && size == 16) Spread<16>(stream, place, vertexSize, part.vertexCount);
    // Moves on even if the stream is null, so that later components stay at the offsets that the
    // format gives them.
    place += size;
  }
}

uint32_t MeshVertexBufferBuild(const ModelPart& part) {
  const uint64_t size = uint64_t{part.vertexCount} * VertexFormatSize(part.vertexFormat);
  return MakeBuffer(kGfxArrayBuffer, size, [&part](std::byte* vertices) {
    Interleave(part, vertices);
    // The callback runs while the buffer is still bound, so the format is given to this very
    // buffer.
    GfxBufferVertexFormat(part.vertexFormat);
  });
}

/// The only ones that are drawn.
bool HasShortIndices(const ModelGroup& group) { return group.indexType == kModelIndex16 && group.indexCount > 0; }

// The first loop lays the groups out and writes their offsets into the bank's own data, the second
// copies to those offsets. Groups of 3 and 4 indices get offsets 0 and 6 in a buffer of 14 bytes.
uint32_t MeshIndexBufferBuild(const ModelPart& part) {
  uint32_t size = 0;
  for (int i = 0; i < part.groupCount; ++i) {
    ModelGroup& group = part.groups[i];
    if (!HasShortIndices(group)) continue;
    group.indexOffset = size;
    size += group.indexCount * sizeof(u16);
  }
  return MakeBuffer(kGfxElementArrayBuffer, size, [&part](std::byte* indices) {
    for (int i = 0; i < part.groupCount; ++i) {
      const ModelGroup& group = part.groups[i];
      if (HasShortIndices(group))
        std::memcpy(indices + group.indexOffset, group.indices, group.indexCount * sizeof(u16));
    }
  });
}

template <class Build>
Vector<u32> BuildForParts(const BankModel& model, const Build& build) {
  Vector<u32> buffers;
  for (int i = 0; i < model.partCount; ++i) buffers.push_back(build(model.parts[i]));
  return buffers;
}

}  // namespace

Vector<u32> ModelVertexListBuild(const BankModel& model) { return BuildForParts(model, MeshVertexBufferBuild); }
Vector<u32> ModelIndexListBuild(const BankModel& model) { return BuildForParts(model, MeshIndexBufferBuild); }

void ModelBuffersDelete(uint32_t target, const Vector<u32>& buffers) {
  for (const u32& buffer : buffers) {
    // Skips the zeros of parts without a buffer, and buffers already deleted, whose size must not
    // be subtracted twice.
    if (!GfxIsBuffer(buffer)) continue;
    GfxBindBuffer(target, buffer);
    // The size can be asked for just while the buffer exists and is bound, hence before the
    // deletion.
    StatsOf(target).bytes -= BoundSize(target);
    GfxBindBuffer(target, 0);
    GfxDeleteBuffers(1, &buffer);
  }
}

const BufferStats& ModelBufferStats(uint32_t target) { return StatsOf(target); }

}  // namespace title
