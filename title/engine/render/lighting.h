// Lights, materials and fog, as shaders get them with the next draw.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

/// Colors belong to lights and to materials.
enum GfxLightingParameter : uint32_t {
  kGfxAmbient = 0x1200,
  kGfxDiffuse = 0x1201,
  kGfxSpecular = 0x1202,
  kGfxPosition = 0x1203,  ///< w 0: a direction, taken as it is
  kGfxSpotDirection = 0x1204,
  kGfxSpotExponent = 0x1205,
  kGfxSpotCutoff = 0x1206,  ///< in degrees
  kGfxConstantAttenuation = 0x1207,
  kGfxLinearAttenuation = 0x1208,
  kGfxQuadraticAttenuation = 0x1209,
  kGfxEmission = 0x1600,
  kGfxShininess = 0x1601,
};

enum GfxFogParameter : uint32_t {
  kGfxFogIndex = 0x0B61,
  kGfxFogDensity = 0x0B62,
  kGfxFogStart = 0x0B63,
  kGfxFogEnd = 0x0B64,
  kGfxFogMode = 0x0B65,
};

enum GfxFogMode : uint32_t { kGfxFogExponential = 0x0800, kGfxFogExponentialSquared = 0x0801, kGfxFogLinear = 0x2601 };

/// `light` is kGfxLight0 or one of the seven after it. Positions and directions are turned into eye space by the
/// modelview matrix of this moment. A parameter that is one number takes the first.
void GfxLightfv(uint32_t light, uint32_t parameter, const Vec4& value);
void GfxMaterialfv(uint32_t face, uint32_t parameter, const Vec4& value);
void GfxMaterialf(uint32_t face, uint32_t parameter, float value);
void GfxFogf(uint32_t parameter, float value);
void GfxFogi(uint32_t parameter, int32_t value);

/// Writes nothing unless `face` is one face and `parameter` one of a material. The renderer offers it, but this game
/// knows what it has set.
void GfxGetMaterialfv(uint32_t face, uint32_t parameter, Vec4* value);

}  // namespace title
