// What drawing code switches on and off.
#pragma once

#include <cstdint>

namespace title {

enum GfxCapability : uint32_t {
  kGfxCullFace = 0x0B44,
  kGfxLighting = 0x0B50,
  kGfxColorMaterial = 0x0B57,
  kGfxFog = 0x0B60,
  kGfxDepthTest = 0x0B71,
  kGfxNormalize = 0x0BA1,
  kGfxAlphaTest = 0x0BC0,
  kGfxDither = 0x0BD0,
  kGfxBlend = 0x0BE2,
  kGfxLogicOperation = 0x0BF2,
  kGfxScissorTest = 0x0C11,
  kGfxLight0 = 0x4000,  ///< the first of eight
  kGfxPolygonOffsetFill = 0x8037,
  kGfxVertexProgram = 0x8620,
  kGfxFragmentProgram = 0x8804,
  kGfxPointSprite = 0x8861,
};

enum GfxTextureTarget : uint32_t {
  kGfxTexture2D = 0x9000,
  kGfxTexture1D = 0x9001,
  kGfxTexture3D = 0x9002,
  kGfxTextureCube = 0x9003,
  kGfxTextureSingle = 0x9004,     ///< a picture without smaller levels
  kGfxTextureCubeFace0 = 0x9005,  ///< the first of six
};

/// `capability` is a GfxCapability, or the target of the texture that the active texture unit draws with. Others are
/// ignored.
void GfxEnable(uint32_t capability);
void GfxDisable(uint32_t capability);
bool GfxIsEnabled(uint32_t capability);

// For the other modules of the renderer.

struct AttribState;
void GfxSetCapability(uint32_t capability, bool enable);
bool GfxGetCapability(const AttribState& state, uint32_t capability);

}  // namespace title
