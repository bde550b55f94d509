// The render state in the device's terms.
#pragma once

#include <cstdint>

#include "runtime/graphics/state.h"

namespace title {

// Codes without a meaning stand for Always, One and Add.
graphics::Compare GfxCompareFuncToDevice(uint32_t function);
graphics::Blend GfxBlendFactorToDevice(uint32_t factor);
graphics::BlendOperation GfxBlendEquationToDevice(uint32_t equation);
/// graphics::CullMode bits
uint32_t GfxCullModeToDevice(uint32_t frontFace, uint32_t cullFace, bool cull);

// What depends on a capability together with other state. Called in a DeviceSection.
void SendBlending();
void SendCullMode();
void SendPolygonOffset();

}  // namespace title
