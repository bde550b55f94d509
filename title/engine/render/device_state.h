// The render state in the device's terms.
#pragma once

#include <cstdint>

#include "runtime/graphics/state.h"

namespace title {

/// A code without a meaning stands for Always.
graphics::Compare GfxCompareFuncToDevice(uint32_t function);

// What depends on a capability together with other state. Called in a DeviceSection.
void SendBlending();
void SendCullMode();
void SendPolygonOffset();

}  // namespace title
