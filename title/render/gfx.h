// The renderer as the title calls it.
#pragma once

#include <cstdint>

namespace title {

enum GfxBuffer : uint32_t { kGfxDepth = 0x0100, kGfxStencil = 0x0400, kGfxColor = 0x4000 };

/// Creates the device, with a picture of 1280 by 720.
bool InitVideoDevice();
void GfxInitBuiltinPrograms();

void GfxClearColor(float red, float green, float blue, float alpha);
/// `buffers` is made of GfxBuffer bits.
void GfxClear(uint32_t buffers);
/// Ends the frame and shows it.
void GfxPresentFrame();

}  // namespace title
