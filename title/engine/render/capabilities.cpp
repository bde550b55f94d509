/*
 * Maps capability codes to flags in the render state, for writing and for reading. Setting one
 * stores the flag in attribState and then passes it on to the device if it is among those the
 * device is told of at once. The rest only change the stored state. Unknown codes find no flag:
 * setting them does nothing, and reading them gives false.
 */
#include "title/engine/render/capabilities.h"

#include "title/engine/render/context.h"
#include "title/engine/render/device_state.h"

namespace title {

using graphics::RenderState;

namespace {

/// Where `state` holds the capability; null when there is none of this code.
template <class State>
auto FindCapability(State& state, uint32_t capability) -> decltype(&state.normalize) {
  switch (capability) {
    case kGfxCullFace:
      return &state.polygon.cull;
    case kGfxLighting:
      return &state.lighting.enabled;
    case kGfxColorMaterial:
      return &state.lighting.colorMaterial;
    case kGfxFog:
      return &state.fog.enabled;
    case kGfxDepthTest:
      return &state.depth.test;
    case kGfxNormalize:
      return &state.normalize;
    case kGfxAlphaTest:
      return &state.colorBuffer.alphaTest;
    case kGfxDither:
      return &state.colorBuffer.dither;
    case kGfxBlend:
      return &state.colorBuffer.blend;
    case kGfxLogicOperation:
      return &state.colorBuffer.logicOperation;
    case kGfxScissorTest:
      return &state.scissor.test;
    case kGfxPolygonOffsetFill:
      return &state.polygon.offset;
    case kGfxVertexProgram:
      return &state.vertexProgram;
    case kGfxFragmentProgram:
      return &state.fragmentProgram;
    case kGfxPointSprite:
      return &state.point.sprite;
    case kGfxTexture2D:
    case kGfxTexture3D:
    case kGfxTextureCube:
    case kGfxTextureSingle:
      // All four targets share one flag per unit, so disabling one of them also switches off
      // another that was enabled. The unit is the one active now, even if `state` is a different
      // state from attribState.
      return &state.texturing[activeTextureUnit];
  }
  // The subtraction is unsigned: 0x4003 gives light 3, while codes below kGfxLight0 wrap to huge
  // numbers and fail the same test as 0x4008.
  const uint32_t light = capability - kGfxLight0;
  return light < state.lighting.lights.size() ? &state.lighting.lights[light].enabled : nullptr;
}

}  // namespace

void GfxEnable(uint32_t capability) { GfxSetCapability(capability, true); }
void GfxDisable(uint32_t capability) { GfxSetCapability(capability, false); }
bool GfxIsEnabled(uint32_t capability) { return GfxGetCapability(attribState, capability); }

void GfxSetCapability(uint32_t capability, bool enable) {
  bool* const enabled = FindCapability(attribState, capability);
  if (!enabled) return;
  const DeviceSection section;
  *enabled = enable;
  // The Send functions aren't given the new value, so the flag is stored before they are called.
  // Nothing compares it with the old one: setting a flag again sends it again.
  switch (capability) {
    case kGfxCullFace:
      return SendCullMode();
    case kGfxBlend:
      return SendBlending();
    case kGfxPolygonOffsetFill:
      return SendPolygonOffset();
    case kGfxDepthTest:
      return device->SetRenderState(RenderState::DepthTest, enable);
    case kGfxAlphaTest:
      return device->SetRenderState(RenderState::AlphaTest, enable);
    case kGfxScissorTest:
      return device->SetRenderState(RenderState::ScissorTest, enable);
    case kGfxPointSprite:
      return device->SetRenderState(RenderState::PointSprite, enable);
  }
}

bool GfxGetCapability(const AttribState& state, uint32_t capability) {
  const bool* const enabled = FindCapability(state, capability);
  return enabled && *enabled;
}

}  // namespace title
