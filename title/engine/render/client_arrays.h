// Draws vertices from arrays: one for each of 16 slots, in the title's memory or, if an array buffer is bound when the
// array is given, in that buffer. Numbers are big-endian, as records hold them.
//
// Once a buffer has a vertex format and GfxUseBufferVertexFormat is on, vertices are read by that format, and arrays
// only say where the texture coordinates of each unit begin.
#pragma once

#include <cstdint>

#include "title/engine/render/codes.h"

namespace title {

enum GfxPrimitive : uint32_t {
  kGfxPoints = 0,
  kGfxLines = 1,
  kGfxLineStrip = 3,
  kGfxTriangles = 4,
  kGfxTriangleStrip = 5,
  kGfxTriangleFan = 6,
  kGfxQuads = 7,
  kGfxPolygon = 9,
};

/// Slots as GfxEnableClientState names them.
enum GfxClientState : uint32_t {
  kGfxVertexArray = 0x8074,
  kGfxNormalArray = 0x8075,
  kGfxColorArray = 0x8076,
  kGfxTexCoordArray = 0x8078,  ///< of the unit that GfxClientActiveTexture has selected
};

/// For arrays and indices in a buffer.
inline const void* BufferOffset(uint32_t offset) { return reinterpret_cast<const void*>(uintptr_t(offset)); }

/// `size` counts the numbers of an element, `type` is a GfxType. Stride 0: the elements lie close together. Four
/// unsigned bytes are a word 0xAABBGGRR. An array that can't be is ignored.
void GfxVertexPointer(int size, uint32_t type, int stride, const void* pointer);
void GfxNormalPointer(uint32_t type, int stride, const void* pointer);
void GfxColorPointer(int size, uint32_t type, int stride, const void* pointer);
void GfxTexCoordPointer(int size, uint32_t type, int stride, const void* pointer);
void GfxVertexAttribPointer(uint32_t slot, int size, uint32_t type, int stride, const void* pointer);

void GfxEnableClientState(uint32_t state);
void GfxDisableClientState(uint32_t state);
void GfxEnableVertexAttribArray(uint32_t slot);
void GfxDisableVertexAttribArray(uint32_t slot);
/// One of eight units, from kGfxTexture0 on.
void GfxClientActiveTexture(uint32_t unit);

/// Before each of the draws: GfxPrepareDraw. `mode` is a GfxPrimitive.
void GfxDrawVertices(uint32_t mode, uint32_t first, int count);
/// `type` has to be kGfxUnsignedShort. The indices lie in the element array buffer if one is bound.
void GfxDrawElements(uint32_t mode, int count, uint32_t type, const void* indices);
void GfxUseBufferVertexFormat(bool use);

enum GfxClientAttribGroup : uint32_t { kGfxClientArrays = 0x0002 };
/// Saves the arrays and brings them back. Sixteen levels can be saved; what is beyond is ignored.
void GfxPushClientAttrib(uint32_t groups);
void GfxPopClientAttrib();

// For the other modules of the renderer.

bool IsArrayEnabled(uint32_t slot);
/// The device reads the slot's array again if it is enabled and lies in a buffer.
void BindClientArray(uint32_t slot);
/// What is set in between goes to a list: the device still has the arrays from before.
void SaveArraysForRecording();
void RestoreArraysAfterRecording();

}  // namespace title
