/*
 * Keeps the drawing state in attribState and passes it on to the device. A setter that reaches the
 * device first opens a DeviceSection, then records the caller's values, then sends them. That
 * order matters where a Send function does the sending, because it takes no values and works from
 * the record. Clear values, shading, line width and coordinate replacement are only recorded here.
 * The record keeps the caller's own codes, so state queries can return them unchanged.
 */
#include "title/engine/render/render_state.h"

#include <algorithm>

#include "title/engine/render/context.h"
#include "title/engine/render/device_state.h"

namespace title {

using graphics::RenderState;

namespace {

const Constant<float> kColorScale{0x82001398, 255};
const Constant<double> kNearestDepth{0x82003068, 0}, kFarthestDepth{0x820033A8, 1};

/// 0xAARRGGBB. What is outside 0 to 1 wraps.
uint32_t PackColor(float red, float green, float blue, float alpha) {
  // The mask keeps a channel that is out of range from spilling into its neighbours: 0.2 gives 51,
  // or 0x33, while 2.0 gives 510, or 0x1FE, and is cut to 0xFE.
  const auto channel = [](float value) { return uint32_t(ToInt(kColorScale * value)) & 0xFF; };
  return channel(alpha) << 24 | channel(red) << 16 | channel(green) << 8 | channel(blue);
}

/// Not a number gives the nearest.
float ClampDepth(float depth) { return float(std::min(std::max(+kNearestDepth, double(depth)), +kFarthestDepth)); }

// Callers hold the DeviceSection and have updated the record. When the size is empty nothing is
// sent, so a depth range set meanwhile reaches the device with the next viewport that isn't empty.
void SendViewport() {
  const ViewportState& state = attribState.viewport;
  if (state.width <= 0 || state.height <= 0) return;
  device->SetViewport({uint32_t(state.x), uint32_t(state.y), uint32_t(state.width), uint32_t(state.height),
                       state.nearDepth, state.farDepth});
}

}  // namespace

// Recorded in two forms: the floats are what GfxGetFloats returns, and the packed form would have
// lost their precision.
void GfxClearColor(float red, float green, float blue, float alpha) {
  attribState.colorBuffer.clearColor = {red, green, blue, alpha};
  attribState.colorBuffer.packedClearColor = PackColor(red, green, blue, alpha);
}

void GfxClearDepth(float depth) { attribState.depth.clearDepth = depth; }
void GfxClearStencil(uint32_t value) { attribState.clearStencil = value; }

void GfxColorMask(bool red, bool green, bool blue, bool alpha) {
  const DeviceSection section;
  uint32_t& mask = attribState.colorBuffer.writeMask;
  // A bool times a flag is the flag or zero. GfxGetIntegers relies on red, green, blue and alpha
  // being bits 0 to 3 in this order.
  mask = red * graphics::kWriteRed | green * graphics::kWriteGreen | blue * graphics::kWriteBlue |
         alpha * graphics::kWriteAlpha;
  device->SetRenderState(RenderState::ColorWrite, mask);
}

void GfxAlphaFunc(uint32_t function, float reference) {
  const DeviceSection section;
  attribState.colorBuffer.alphaFunction = function;
  attribState.colorBuffer.alphaReference = reference;
  device->SetRenderState(RenderState::AlphaFunction, GfxCompareFuncToDevice(function));
  // The device compares on a scale of 0 to 255, so 0.2 is sent as 51. The record keeps the float.
  device->SetRenderState(RenderState::AlphaReference, ToInt(kColorScale * reference));
}

void GfxBlendFunc(uint32_t source, uint32_t destination) {
  GfxBlendFuncSeparate(source, destination, source, destination);
}

// Factors may be set while blending is off. They then leave draws alone until kGfxBlend is
// enabled, so the record has to hold them in the meantime.
void GfxBlendFuncSeparate(uint32_t colorSource, uint32_t colorDestination, uint32_t alphaSource,
                          uint32_t alphaDestination) {
  const DeviceSection section;
  attribState.colorBuffer.colorFactors = {colorSource, colorDestination};
  attribState.colorBuffer.alphaFactors = {alphaSource, alphaDestination};
  SendBlending();
}

// One equation serves both color and alpha, unlike the factors.
void GfxBlendEquation(uint32_t equation) {
  const DeviceSection section;
  attribState.colorBuffer.blendEquation = equation;
  SendBlending();
}

void GfxBlendColor(float red, float green, float blue, float alpha) {
  const DeviceSection section;
  attribState.colorBuffer.blendColor = {red, green, blue, alpha};
  device->SetRenderState(RenderState::BlendColor, PackColor(red, green, blue, alpha));
}

void GfxDepthFunc(uint32_t function) {
  const DeviceSection section;
  attribState.depth.function = function;
  device->SetRenderState(RenderState::DepthFunction, GfxCompareFuncToDevice(function));
}

void GfxDepthMask(bool write) {
  const DeviceSection section;
  attribState.depth.write = write;
  device->SetRenderState(RenderState::DepthWrite, write);
}

// What gets culled depends on this face and on the winding that counts as front, so both setters
// send through SendCullMode. A counterclockwise quad disappears either when front faces are culled
// or when clockwise becomes the front while back faces are culled.
void GfxCullFace(uint32_t face) {
  const DeviceSection section;
  attribState.polygon.cullFace = face;
  SendCullMode();
}

void GfxFrontFace(uint32_t winding) {
  const DeviceSection section;
  attribState.polygon.frontFace = winding;
  SendCullMode();
}

void GfxPolygonMode(uint32_t, uint32_t mode) {
  const DeviceSection section;
  attribState.polygon.mode = mode;
  // A mode that is neither points nor lines is drawn solid, unknown codes included.
  const auto fill = mode == kGfxFillPoints  ? graphics::FillMode::Points
                    : mode == kGfxFillLines ? graphics::FillMode::Lines
                                            : graphics::FillMode::Solid;
  device->SetRenderState(RenderState::FillMode, fill);
}

void GfxPolygonOffset(float factor, float units) {
  const DeviceSection section;
  attribState.polygon.offsetFactor = factor;
  attribState.polygon.offsetUnits = units;
  SendPolygonOffset();
}

void GfxShadeModel(uint32_t shading) { attribState.lighting.shadeModel = shading; }
void GfxLineWidth(float width) { attribState.lineWidth = width; }

void GfxScissor(int32_t x, int32_t y, int32_t width, int32_t height) {
  const DeviceSection section;
  ScissorState& state = attribState.scissor;
  // The whole struct is replaced, so the flag for the test is carried over. Without it, moving the
  // rectangle would also switch the test.
  state = {state.test, x, y, width, height};
  // The device takes corners, not a size: x 8 with width 8 becomes 8 to 16.
  device->SetScissor({x, y, x + width, y + height});
}

void GfxViewport(int32_t x, int32_t y, int32_t width, int32_t height) {
  const DeviceSection section;
  ViewportState& state = attribState.viewport;
  // The depth range lives in the same struct and must survive a change of the rectangle.
  state = {x, y, width, height, state.nearDepth, state.farDepth};
  SendViewport();
}

void GfxSetDepthRangeState(float nearDepth, float farDepth) {
  const DeviceSection section;
  // The two ends are clamped separately and not put in order, so a reversed range stays reversed.
  attribState.viewport.nearDepth = ClampDepth(nearDepth);
  attribState.viewport.farDepth = ClampDepth(farDepth);
  SendViewport();
}

void GfxSetPointSizeState(float size) {
  const DeviceSection section;
  attribState.point.size = size;
  device->SetRenderState(RenderState::PointSize, size);
}

void GfxSetPointParameterState(uint32_t parameter, float size) {
  // Returns before the section is opened, as there is nothing to send. An unknown parameter
  // changes nothing either.
  if (size < 0) return;
  const DeviceSection section;
  if (parameter == kGfxPointMinimumSize) {
    attribState.point.minimumSize = size;
    device->SetRenderState(RenderState::PointSizeMinimum, size);
  } else if (parameter == kGfxPointMaximumSize) {
    attribState.point.maximumSize = size;
    device->SetRenderState(RenderState::PointSizeMaximum, size);
  }
}

void GfxSetCoordReplaceState(uint32_t textureUnit, bool replace) {
  auto& replaced = attribState.point.replaceCoordinates;
  // A unit beyond the array is ignored.
  if (textureUnit < replaced.size()) replaced[textureUnit] = replace;
}

}  // namespace title
