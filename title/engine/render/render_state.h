// How draws meet the picture: blending, tests, culling, the viewport, and what a clear writes.
#pragma once

#include <cstdint>

namespace title {

enum GfxCompare : uint32_t {
  kGfxNever = 0x0200,
  kGfxLess,
  kGfxEqual,
  kGfxLessEqual,
  kGfxGreater,
  kGfxNotEqual,
  kGfxGreaterEqual,
  kGfxAlways,
};

enum GfxBlendFactor : uint32_t {
  kGfxZero = 0,
  kGfxOne = 1,
  kGfxSourceColor = 0x0300,
  kGfxInverseSourceColor,
  kGfxSourceAlpha,
  kGfxInverseSourceAlpha,
  kGfxDestinationAlpha,
  kGfxInverseDestinationAlpha,
  kGfxDestinationColor,
  kGfxInverseDestinationColor,
  kGfxSourceAlphaSaturate,
  kGfxConstantColor = 0x8001,
  kGfxInverseConstantColor,
  kGfxConstantAlpha,
  kGfxInverseConstantAlpha,
};

enum GfxBlendEquation : uint32_t {
  kGfxAdd = 0x8006,
  kGfxMinimum = 0x8007,
  kGfxMaximum = 0x8008,
  kGfxSubtract = 0x800A,         ///< source - destination
  kGfxReverseSubtract = 0x800B,  ///< destination - source
};

enum GfxFace : uint32_t { kGfxFront = 0x0404, kGfxBack = 0x0405, kGfxFrontAndBack = 0x0408 };
enum GfxWinding : uint32_t { kGfxClockwise = 0x0900, kGfxCounterClockwise = 0x0901 };
enum GfxFillMode : uint32_t { kGfxFillPoints = 0x1B00, kGfxFillLines = 0x1B01, kGfxFillSolid = 0x1B02 };
enum GfxShading : uint32_t { kGfxFlat = 0x1D00, kGfxSmooth = 0x1D01 };

void GfxClearColor(float red, float green, float blue, float alpha);
void GfxClearDepth(float depth);
void GfxClearStencil(uint32_t value);

void GfxColorMask(bool red, bool green, bool blue, bool alpha);
void GfxAlphaFunc(uint32_t function, float reference);
void GfxBlendFunc(uint32_t source, uint32_t destination);
void GfxBlendFuncSeparate(uint32_t colorSource, uint32_t colorDestination, uint32_t alphaSource,
                          uint32_t alphaDestination);
void GfxBlendEquation(uint32_t equation);
void GfxBlendColor(float red, float green, float blue, float alpha);

void GfxDepthFunc(uint32_t function);
void GfxDepthMask(bool write);

void GfxCullFace(uint32_t face);
void GfxFrontFace(uint32_t winding);
/// One mode serves both faces, whichever is named.
void GfxPolygonMode(uint32_t face, uint32_t mode);
void GfxPolygonOffset(float factor, float units);
void GfxShadeModel(uint32_t shading);
void GfxLineWidth(float width);

/// Counted from the top left corner.
void GfxScissor(int32_t x, int32_t y, int32_t width, int32_t height);
/// The device keeps its viewport when the new one is empty.
void GfxViewport(int32_t x, int32_t y, int32_t width, int32_t height);

// For the other modules of the renderer.

/// Kept within 0 to 1.
void GfxSetDepthRangeState(float nearDepth, float farDepth);

enum GfxPointParameter : uint32_t { kGfxPointMinimumSize = 0x8126, kGfxPointMaximumSize = 0x8127 };
void GfxSetPointSizeState(float size);
/// Negative sizes are ignored.
void GfxSetPointParameterState(uint32_t parameter, float size);
/// Whether point sprites have texture coordinates of their own on this unit.
void GfxSetCoordReplaceState(uint32_t textureUnit, bool replace);

}  // namespace title
