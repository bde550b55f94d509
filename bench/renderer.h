// For benchmarks of what stands above the rasteriser.
#pragma once

#include "runtime/graphics/device.h"
#include "title/engine/render/gfx.h"

namespace bench {

/// The title's renderer, on a device that takes every call and draws nothing unless it is told to.
inline void StartRenderer(bool draws = false) {
  graphics::UseNoRasterizer(!draws);
  title::InitVideoDevice();
  title::GfxInitBuiltinPrograms();
}

}  // namespace bench
