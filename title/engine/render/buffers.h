// Buffers for vertices, indices and pixels, named by ids. `target` is a GfxBufferTarget; with another code nothing
// happens.
#pragma once

#include <cstdint>

#include "runtime/graphics/resources.h"
#include "title/engine/core/guest.h"

namespace title {

enum GfxBufferTarget : uint32_t {
  kGfxArrayBuffer = 0x8892,         ///< vertices
  kGfxElementArrayBuffer = 0x8893,  ///< 16-bit indices
  kGfxPixelPackBuffer = 0x88EB,     ///< what is read back from textures
  kGfxPixelUnpackBuffer = 0x88EC,   ///< what textures are made from
};

/// There are 5,000 ids. Where fewer are left than asked for, all are 0.
void GfxGenBuffers(int count, u32* ids);
void GfxDeleteBuffers(int count, const u32* ids);
bool GfxIsBuffer(uint32_t id);
/// Id 0 unbinds.
void GfxBindBuffer(uint32_t target, uint32_t id);
/// 0: none.
uint32_t GfxBoundBuffer(uint32_t target);

/// Without data, the contents are open. A buffer never shrinks. If it grows, arrays in it have to be given anew.
void GfxBufferData(uint32_t target, uint32_t size, const void* data);
/// Null: there is nothing to map, or it is mapped already.
void* GfxMapBuffer(uint32_t target);
bool GfxUnmapBuffer(uint32_t target);

enum GfxBufferParameter : uint32_t { kGfxBufferSize = 0x8764 };
void GfxGetBufferParameteriv(uint32_t target, uint32_t parameter, int32_t* value);

/// Says how vertices lie in the array buffer that is bound: VertexComponent bits.
void GfxBufferVertexFormat(uint32_t format);

// For the other modules of the renderer.

uint32_t BoundVertexFormat();             ///< 0: the bound array buffer has none
graphics::VertexBuffer* BoundVertices();  ///< null: there are none
graphics::IndexBuffer* BoundIndices();    ///< null: there are none
graphics::Buffer* BoundPixels();          ///< that textures are made from; null: there are none

}  // namespace title
