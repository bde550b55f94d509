/*
 * Turns the codes that callers set into the device's values, and sends settings that depend on
 * several fields at once. The translators look at nothing but their arguments. The Send functions
 * read attribState, so new values must be in there first, and they use device, which in shared
 * mode is null unless the caller has a DeviceSection open.
 */
#include "title/render/device_state.h"

#include "title/render/context.h"
#include "title/render/render_state.h"

namespace title {

using graphics::Blend;
using graphics::BlendOperation;
using graphics::Compare;
using graphics::RenderState;

Compare GfxCompareFuncToDevice(uint32_t function) {
  // kGfxNever gives Compare(0) and the code after it Compare(1), so Compare must keep the order of
  // the codes.
  return function >= kGfxNever && function <= kGfxAlways ? Compare(function - kGfxNever) : Compare::Always;
}

Blend GfxBlendFactorToDevice(uint32_t factor) {
  switch (factor) {
    case kGfxZero:
      return Blend::Zero;
    case kGfxSourceColor:
      return Blend::SourceColor;
    case kGfxInverseSourceColor:
      return Blend::InverseSourceColor;
    case kGfxSourceAlpha:
      return Blend::SourceAlpha;
    case kGfxInverseSourceAlpha:
      return Blend::InverseSourceAlpha;
    case kGfxDestinationAlpha:
      return Blend::DestinationAlpha;
    case kGfxInverseDestinationAlpha:
      return Blend::InverseDestinationAlpha;
    case kGfxDestinationColor:
      return Blend::DestinationColor;
    case kGfxInverseDestinationColor:
      return Blend::InverseDestinationColor;
    case kGfxSourceAlphaSaturate:
      return Blend::SourceAlphaSaturate;
    case kGfxConstantColor:
      return Blend::ConstantColor;
    case kGfxInverseConstantColor:
      return Blend::InverseConstantColor;
    case kGfxConstantAlpha:
      return Blend::ConstantAlpha;
    case kGfxInverseConstantAlpha:
      return Blend::InverseConstantAlpha;
    // One has no case of its own: whatever isn't listed above ends here.
    default:
      return Blend::One;
  }
}

BlendOperation GfxBlendEquationToDevice(uint32_t equation) {
  switch (equation) {
    case kGfxSubtract:
      return BlendOperation::Subtract;
    case kGfxMinimum:
      return BlendOperation::Minimum;
    case kGfxMaximum:
      return BlendOperation::Maximum;
    case kGfxReverseSubtract:
      return BlendOperation::ReverseSubtract;
    default:
      return BlendOperation::Add;
  }
}

uint32_t GfxCullModeToDevice(uint32_t frontFace, uint32_t cullFace, bool cull) {
  uint32_t mode = graphics::kCullNone;
  // Any code but kGfxCounterClockwise counts as clockwise, with or without culling. A clockwise
  // front with kGfxBack culled adds kFrontIsClockwise and kCullBack.
  if (frontFace != kGfxCounterClockwise) mode |= graphics::kFrontIsClockwise;
  if (cull && cullFace == kGfxFront) mode |= graphics::kCullFront;
  if (cull && cullFace == kGfxBack) mode |= graphics::kCullBack;
  return mode;
}

void SendBlending() {
  const ColorBufferState& state = attribState.colorBuffer;
  const auto half = [&state](const BlendFactors& factors) {
    return graphics::MakeBlendHalf(GfxBlendFactorToDevice(factors.source),
                                   GfxBlendEquationToDevice(state.blendEquation),
                                   GfxBlendFactorToDevice(factors.destination));
  };
  // The device takes both halves, factors and equations, in one word, so a change to one of them
  // sends them all.
  device->SetRenderState(RenderState::BlendControl,
                         state.blend ? graphics::MakeBlendControl(half(state.colorFactors), half(state.alphaFactors))
                                     : graphics::kNoBlending);
}

void SendCullMode() {
  const PolygonState& state = attribState.polygon;
  device->SetRenderState(RenderState::CullMode, GfxCullModeToDevice(state.frontFace, state.cullFace, state.cull));
}

void SendPolygonOffset() {
  const PolygonState& state = attribState.polygon;
  // Off is sent as two zeros, since the device would otherwise keep the last offset.
  device->SetRenderState(RenderState::SlopeDepthBias, state.offset ? state.offsetFactor : 0);
  device->SetRenderState(RenderState::DepthBias, state.offset ? state.offsetUnits : 0);
}

}  // namespace title
