/*
 * Translates blending, culling and polygon offset from the codes in attribState to the device's
 * values and sends them. Each Send function reads the whole group of state that its device value
 * is made of, so it serves after a change to any part of the group. Switching a capability off
 * sends a neutral value and leaves the stored settings alone.
 */
#include "title/engine/render/device_state.h"

#include <iterator>

#include "title/engine/render/context.h"
#include "title/engine/render/render_state.h"

namespace title {

using graphics::Blend;
using graphics::BlendOperation;
using graphics::Compare;
using graphics::RenderState;

namespace {

/// A code without a meaning stands for One.
Blend GfxBlendFactorToDevice(uint32_t factor) {
  // The position in the table is the distance from the first code, so the order must follow the
  // codes: kGfxSourceColor + 2 gives SourceAlpha.
  constexpr Blend kFactors[] = {
      // from kGfxSourceColor on
      Blend::SourceColor,        Blend::InverseSourceColor,      Blend::SourceAlpha,
      Blend::InverseSourceAlpha, Blend::DestinationAlpha,        Blend::InverseDestinationAlpha,
      Blend::DestinationColor,   Blend::InverseDestinationColor, Blend::SourceAlphaSaturate};
  constexpr Blend kConstantFactors[] = {
      // from kGfxConstantColor on
      Blend::ConstantColor, Blend::InverseConstantColor, Blend::ConstantAlpha, Blend::InverseConstantAlpha};
  if (factor == kGfxZero) return Blend::Zero;
  // The subtraction is unsigned: a code below kGfxSourceColor wraps to a huge number, so one
  // comparison checks both ends of the range.
  if (factor - kGfxSourceColor < std::size(kFactors)) return kFactors[factor - kGfxSourceColor];
  if (factor - kGfxConstantColor < std::size(kConstantFactors)) return kConstantFactors[factor - kGfxConstantColor];
  return Blend::One;
}

/// A code without a meaning stands for Add.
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

/// graphics::CullMode bits
uint32_t GfxCullModeToDevice(uint32_t frontFace, uint32_t cullFace, bool cull) {
  uint32_t mode = graphics::kCullNone;
  // The winding is told even when nothing is culled.
  if (frontFace != kGfxCounterClockwise) mode |= graphics::kFrontIsClockwise;
  if (cull && cullFace == kGfxFront) mode |= graphics::kCullFront;
  if (cull && cullFace == kGfxBack) mode |= graphics::kCullBack;
  return mode;
}

}  // namespace

Compare GfxCompareFuncToDevice(uint32_t function) {
  // Both enumerations must have the same order, since the distance from kGfxNever becomes the
  // device's value. The range is checked before the cast.
  return function >= kGfxNever && function <= kGfxAlways ? Compare(function - kGfxNever) : Compare::Always;
}

void SendBlending() {
  const ColorBufferState& state = attribState.colorBuffer;
  const auto half = [&state](const BlendFactors& factors) {
    // Color and alpha have factors of their own but share one equation.
    return graphics::MakeBlendHalf(GfxBlendFactorToDevice(factors.source),
                                   GfxBlendEquationToDevice(state.blendEquation),
                                   GfxBlendFactorToDevice(factors.destination));
  };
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
  // Without the offset both values are sent as 0; factor and units stay in the state for when it
  // is enabled again.
  device->SetRenderState(RenderState::SlopeDepthBias, state.offset ? state.offsetFactor : 0);
  device->SetRenderState(RenderState::DepthBias, state.offset ? state.offsetUnits : 0);
}

}  // namespace title
