/*
 * Copies state from the renderer's own records into the caller's array, without asking the device.
 * Each query writes only as many values as its answer has, so the array must be large enough for
 * the code that is asked: sixteen for a matrix, four for a color, a viewport or the write mask,
 * otherwise one.
 */
#include "title/engine/render/state_queries.h"

#include <algorithm>

#include "title/engine/render/buffers.h"
#include "title/engine/render/context.h"
#include "title/engine/render/matrix.h"

namespace title {

void GfxGetFloats(uint32_t query, f32* values) {
  if (!values) return;
  // Copies from the first element on and relies on the four rows lying one after another. A
  // transposed temporary lives until the call is over.
  const auto write = [values](const Matrix& matrix) { std::copy_n(matrix[0], 16, values); };
  switch (query) {
    case kGfxModelViewMatrix:
      return write(matrixStacks.modelView.Top());
    case kGfxProjectionMatrix:
      return write(matrixStacks.projection.Top());
    case kGfxTextureMatrix:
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
      std::copy_n(&attribState.colorBuffer.clearColor.x, 4, values);
      break;
    case kGfxPolygonOffsetFactor:
      *values = attribState.polygon.offsetFactor;
      break;
    case kGfxPolygonOffsetUnits:
      *values = attribState.polygon.offsetUnits;
      break;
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
      // These are the recorded numbers, so an empty viewport is reported even though the device
      // never received it.
      return write({viewport.x, viewport.y, viewport.width, viewport.height});
    case kGfxBlendSource:
      return write({int32_t(state.colorFactors.source)});
    case kGfxBlendDestination:
      return write({int32_t(state.colorFactors.destination)});
    case kGfxArrayBufferBinding:
      return write({int32_t(GfxBoundBuffer(kGfxArrayBuffer))});
    case kGfxColorWriteMask:
      // Bit 0 is red and bit 3 is alpha: a mask of red and blue, 0b0101, gives 1, 0, 1, 0.
      for (int channel = 0; channel < 4; ++channel) values[channel] = state.writeMask >> channel & 1;
  }
}

}  // namespace title
