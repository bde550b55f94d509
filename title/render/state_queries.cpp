/*
 * Answers questions about the render state from the title's own copies, the matrix stacks and
 * attribState, without asking the device. The caller picks a value by its code and provides the
 * memory, which must have room for the whole answer. A code that isn't handled leaves that memory
 * as it was, so callers can't tell it from an answer.
 */
#include "title/render/state_queries.h"

#include <algorithm>
#include <cstring>

#include "title/render/buffers.h"
#include "title/render/context.h"
#include "title/render/lighting.h"
#include "title/render/matrix.h"
#include "title/render/render_state.h"

namespace title {

void GfxGetFloats(uint32_t query, f32* values) {
  if (!values) return;
  // Copies as many bytes as the answer's type has, so that type decides how much the caller needs:
  // a whole matrix, or a single number.
  const auto write = [values](const auto& answer) { std::memcpy(values, &answer, sizeof answer); };
  switch (query) {
    case kGfxModelViewMatrix:
      return write(matrixStacks.modelView.Top());
    case kGfxProjectionMatrix:
      return write(matrixStacks.projection.Top());
    case kGfxTextureMatrix:
      // Texture matrices are kept for each unit; this is the one of the unit chosen last with
      // GfxActiveTexture.
      return write(matrixStacks.texture[activeTextureUnit].Top());
    case kGfxCurrentMatrix:
      return write(CurrentMatrixStack().Top());
    case kGfxTransposedModelViewMatrix:
      return write(MatrixTranspose(matrixStacks.modelView.Top()));
    case kGfxTransposedProjectionMatrix:
      return write(MatrixTranspose(matrixStacks.projection.Top()));
    case kGfxTransposedTextureMatrix:
      return write(MatrixTranspose(matrixStacks.texture[activeTextureUnit].Top()));
    case kGfxClearColorValue:
      return write(attribState.colorBuffer.clearColor);
    case kGfxPolygonOffsetFactor:
      // The conversion fixes the type, and with it the size and byte layout, of what is copied.
      return write(f32(attribState.polygon.offsetFactor));
    case kGfxPolygonOffsetUnits:
      return write(f32(attribState.polygon.offsetUnits));
  }
}

void GfxGetIntegers(uint32_t query, int32_t* values) {
  if (!values) return;
  const auto write = [values](std::initializer_list<int32_t> answer) {
    std::copy(answer.begin(), answer.end(), values);
  };
  const ColorBufferState& state = attribState.colorBuffer;
  const ViewportState& viewport = attribState.viewport;
  switch (query) {
    case kGfxViewport:
      return write({viewport.x, viewport.y, viewport.width, viewport.height});
    case kGfxBlendSource:
      return write({int32_t(state.colorFactors.source)});
    case kGfxBlendDestination:
      return write({int32_t(state.colorFactors.destination)});
    case kGfxArrayBufferBinding:
      return write({int32_t(GfxBoundBuffer(kGfxArrayBuffer))});
    case kGfxColorWriteMask:
      // Channel 0 is the lowest bit: a mask of 5 gives 1, 0, 1, 0.
      for (int channel = 0; channel < 4; ++channel) values[channel] = state.writeMask >> channel & 1;
  }
}

// Unlike the two queries above, this one needs a pointer that isn't null. Room for a whole Vec4 is
// needed even for the shininess.
void GfxGetMaterialfv(uint32_t face, uint32_t parameter, Vec4* value) {
  // Front and back may differ, so a code for both faces has no single answer and is ignored.
  if (face != kGfxFront && face != kGfxBack) return;
  const Material& material = face == kGfxFront ? attribState.lighting.front : attribState.lighting.back;
  switch (parameter) {
    case kGfxAmbient:
      *value = material.ambient;
      break;
    case kGfxDiffuse:
      *value = material.diffuse;
      break;
    case kGfxSpecular:
      *value = material.specular;
      break;
    case kGfxEmission:
      *value = material.emission;
      break;
    case kGfxShininess:
      *value = material.shininess;
      break;
  }
}

}  // namespace title
