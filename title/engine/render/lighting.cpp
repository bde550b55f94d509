/*
 * Stores lights, materials and fog in the shared attribute state and marks what changed in
 * `changedConstants`. Nothing is sent to the device here. Some values are converted on the way in:
 * positions and spot directions to eye space, the cutoff to a cosine, and the fog's range to a
 * scale.
 */
#include "title/engine/render/lighting.h"

#include <cmath>

#include "title/engine/math/angle.h"
#include "title/engine/render/capabilities.h"
#include "title/engine/render/context.h"
#include "title/engine/render/render_state.h"

namespace title {
namespace {

const Constant<float> kShortestFog{0x82003374, 1.1920929e-07f};

/// As the title's matrices are.
Matrix ModelView() { return MatrixTranspose(matrixStacks.modelView.Top()); }

Vec4 InEyeSpace(const Vec4& position) {
  // With w 0 there is no place to transform, so the modelview matrix has no effect on it.
  if (position.w == 0) return position;
  const Vec3 place = ModelView().TransformPoint({position.x, position.y, position.z});
  return {place.x, place.y, place.z, position.w};
}

/// Null: materials have nothing of this code.
Vec4 MaterialState::*MaterialEntry(uint32_t parameter) {
  switch (parameter) {
    case kGfxAmbient:
      return &MaterialState::ambient;
    case kGfxDiffuse:
      return &MaterialState::diffuse;
    case kGfxSpecular:
      return &MaterialState::specular;
    case kGfxEmission:
      return &MaterialState::emission;
    case kGfxShininess:
      return &MaterialState::shininess;
    default:
      return nullptr;
  }
}

// Start 10 and end 60 give 1 / 50 = 0.02. A range of almost nothing gives 0 instead of a division
// by zero, and an end before the start gives a negative scale.
float FogScale(float length) { return std::abs(length) < kShortestFog ? 0 : 1 / length; }

}  // namespace

void GfxLightfv(uint32_t light, uint32_t parameter, const Vec4& value) {
  // Codes below kGfxLight0 wrap to large numbers, so the one test refuses them as well.
  const uint32_t index = light - kGfxLight0;
  if (index >= attribState.lighting.lights.size()) return;

  GfxLightRecord& record = attribState.lighting.lights[index];
  switch (parameter) {
    case kGfxAmbient:
      record.ambient = value;
      break;
    case kGfxDiffuse:
      record.diffuse = value;
      break;
    case kGfxSpecular:
      record.specular = value;
      break;
    case kGfxPosition:
      // Uses the matrix of this call: when the modelview changes later, the light stays where it
      // is until it is set again.
      record.position = InEyeSpace(value);
      break;
    case kGfxSpotDirection:
      record.spotDirection = ModelView().TransformVector({value.x, value.y, value.z});
      break;
    case kGfxSpotExponent:
      record.spotExponent = value.x;
      break;
    case kGfxSpotCutoff:
      // Stored as a cosine: 60 degrees become about 0.5, and 180 become -1.
      record.spotCutoff = float(std::cos(double(value.x * kRadiansPerDegree)));
      break;
    case kGfxConstantAttenuation:
      record.constantAttenuation = value.x;
      break;
    case kGfxLinearAttenuation:
      record.linearAttenuation = value.x;
      break;
    case kGfxQuadraticAttenuation:
      record.quadraticAttenuation = value.x;
      break;
  }
  changedConstants.lights[index] = true;
}

void GfxMaterialfv(uint32_t face, uint32_t parameter, const Vec4& value) {
  // A pointer to a member, so that one lookup serves both the front and the back material.
  const auto entry = MaterialEntry(parameter);
  if (!entry) return;
  // Shininess is one number, repeated in all four components.
  const Vec4 stored = parameter == kGfxShininess ? Vec4{value.x, value.x, value.x, value.x} : value;
  // kGfxFrontAndBack passes both this test and the next.
  if (face == kGfxFront || face == kGfxFrontAndBack) attribState.lighting.front.*entry = stored;
  if (face == kGfxBack || face == kGfxFrontAndBack) attribState.lighting.back.*entry = stored;
  changedConstants.materials = true;
}

void GfxMaterialf(uint32_t face, uint32_t parameter, float value) { GfxMaterialfv(face, parameter, {value}); }

void GfxGetMaterialfv(uint32_t face, uint32_t parameter, Vec4* value) {
  const auto entry = MaterialEntry(parameter);
  if (!entry) return;
  if (face == kGfxFront) *value = attribState.lighting.front.*entry;
  if (face == kGfxBack) *value = attribState.lighting.back.*entry;
}

void GfxFogf(uint32_t parameter, float value) {
  FogState& fog = attribState.fog;
  switch (parameter) {
    case kGfxFogMode:
      // Modes arrive as floats, also from GfxFogi; codes as small as 0x2601 survive that exactly.
      fog.mode = uint32_t(ToInt(value));
      break;
    case kGfxFogIndex:
      fog.index = value;
      break;
    case kGfxFogDensity:
      fog.density = value;
      break;
    case kGfxFogStart:
      fog.start = value;
      break;
    case kGfxFogEnd:
      fog.end = value;
      break;
  }
  // Worked out after each call, so start and end may be set in either order.
  fog.scale = FogScale(fog.end - fog.start);
  changedConstants.fog = true;
}

void GfxFogi(uint32_t parameter, int32_t value) { GfxFogf(parameter, float(value)); }

}  // namespace title
