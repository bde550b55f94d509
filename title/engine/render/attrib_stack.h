// Saves groups of the render state and brings them back.
#pragma once

#include <cstdint>

namespace title {

enum GfxAttribGroup : uint32_t {
  kGfxPointGroup = 0x00002,
  kGfxLineGroup = 0x00004,
  kGfxPolygonGroup = 0x00008,
  kGfxLightingGroup = 0x00040,
  kGfxFogGroup = 0x00080,
  kGfxDepthGroup = 0x00100,
  kGfxStencilGroup = 0x00400,
  kGfxViewportGroup = 0x00800,
  kGfxTransformGroup = 0x01000,
  kGfxEnableGroup = 0x02000,  ///< all that GfxEnable switches on, except texturing and programs
  kGfxColorBufferGroup = 0x04000,
  kGfxScissorGroup = 0x80000,
  kGfxAllGroups = 0xFFFFFFFF,
};

/// `groups` is made of GfxAttribGroup bits. Sixteen levels can be saved; what is beyond is ignored.
void GfxPushAttrib(uint32_t groups);
void GfxPopAttrib();

}  // namespace title
