// The renderer as the title calls it.
#pragma once

#include <cstdint>

#include "title/render/attrib_stack.h"
#include "title/render/capabilities.h"
#include "title/render/lighting.h"
#include "title/render/render_state.h"
#include "title/render/state_queries.h"

namespace title {

enum GfxBuffer : uint32_t { kGfxDepth = 0x0100, kGfxStencil = 0x0400, kGfxColor = 0x4000 };

/// Creates the device, with a picture of 1280 by 720.
bool InitVideoDevice();
void GfxInitBuiltinPrograms();

/// `buffers` is made of GfxBuffer bits.
void GfxClear(uint32_t buffers);
/// Ends the frame and shows it.
void GfxPresentFrame();

}  // namespace title
