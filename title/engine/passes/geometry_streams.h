// Geometry that is made anew in each frame: quads whose vertices effects write into shared streams.
//
//   if (const auto vertices = GeomStreamReserve(4)) {
//     std::ranges::copy(corners, vertices->positions);
//     ...
//     RenderQueueDrawObject({.header = &smoke, .firstVertex = vertices->first, .count = 4}, layer);
//   }
#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "title/engine/math/vector.h"
#include "title/engine/render/texture_package.h"

namespace title {

struct GeomStreamHeader {
  u32 flags;  ///< GeomStreamFlag bits; the lowest 25 are a signed number, by which the quads come nearer in depth
  Ptr<const TextureRecord> textures[2];
};

enum GeomStreamFlag : uint32_t {
  kGeomStreamTangents = 0x80000000,   ///< only together with kGeomStreamNormals
  kGeomStreamRefracts = 0x40000000,   ///< shows the picture behind it; the second texture coordinates shift that
  kGeomStreamNormals = 0x10000000,    ///< lit quads have them
  kGeomStreamOffscreen = 0x08000000,  ///< large batches are drawn into a target of their own, then over the picture
  kGeomStreamBlendMode = 0x06000000,
  kGeomStreamAdds = 0x02000000,  ///< a blend mode; every other one mixes
};

/// Quads in the streams.
struct GeomStreamBatch {
  const GeomStreamHeader* header;  ///< batches that have the same one are drawn together
  const u16* indices = nullptr;    ///< null: the vertices follow each other
  int32_t firstVertex;
  float depth;
  int32_t count;  ///< of indices, or of vertices
};

/// Vertices to be written, in camera space.
struct StreamRecord {
  int32_t first;  ///< in the streams
  Vec3* positions;
  Vec4* colors;
  Vec2* textureCoordinates[2];
  Vec3* normals;
  Vec3* tangents;
};

void GeomStreamProgramsCreate();
/// The color of quads that only show the light on them. The title's own program adds it, the built-in one multiplies by
/// it.
Vec3 GeomStreamLitColor();
void GeomStreamBlocksAlloc();
void GeomStreamBlocksFree();
/// Task 41. There are no streams without it.
void VertexBufferTaskCreate(uint32_t runMode);

/// Room for this frame. Nothing when there isn't enough, or no stream.
std::optional<StreamRecord> GeomStreamReserve(int32_t count);

/// The indices that are free in this frame; none without the streams.
std::span<u16> GeomStreamIndexPtr();
void GeomStreamIndexAdvance(int32_t count);

/// Batches that are drawn one after the other share their state; null: there is none.
void GeomStreamDraw(const GeomStreamBatch& batch, const GeomStreamBatch* previous, const GeomStreamBatch* next);

}  // namespace title
