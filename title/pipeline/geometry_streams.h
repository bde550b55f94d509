// Geometry that is made anew in each frame: vertices that effects write into shared streams.
#pragma once

#include <cstdint>
#include <span>

#include "title/resources/texture_package.h"

namespace title {

struct GeomStreamHeader {
  u32 flags;  ///< GeomStreamFlag bits
  Ptr<const TextureRecord> textures[2];
};

enum GeomStreamFlag : uint32_t {
  kGeomStreamOffscreen = 0x08000000,  ///< large batches are drawn into a target of their own, then over the picture
};

/// Quads in the streams.
struct GeomStreamBatch {
  const GeomStreamHeader* header;  ///< batches that have the same one are drawn together
  uint32_t vertexProgram, fragmentProgram;
  const u16* indices = nullptr;  ///< null: the vertices follow each other
  int32_t firstVertex;
  float depth;
  int32_t count;  ///< of indices, or of vertices
};

void GeomStreamProgramsCreate();
void GeomStreamBlocksAlloc();
void GeomStreamBlocksFree();

/// The indices that are free in this frame; none without the streams.
std::span<u16> GeomStreamIndexPtr();
void GeomStreamIndexAdvance(int32_t count);

/// Batches that are drawn one after the other share their state; null: there is none.
void GeomStreamDraw(const GeomStreamBatch& batch, const GeomStreamBatch* previous, const GeomStreamBatch* next);

/// Task 41, which keeps the streams.
void VertexBufferTaskCreate(uint32_t runMode);

}  // namespace title
