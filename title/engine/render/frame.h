// The picture: from the start of the device to each frame on the display.
#pragma once

#include <cstdint>
#include <optional>

namespace title {

enum GfxBuffer : uint32_t { kGfxDepth = 0x0100, kGfxStencil = 0x0400, kGfxColor = 0x4000 };

/// Creates the device, with a picture of 1280 by 720, and shows a black one. Throws std::runtime_error where there is
/// no device.
void InitVideoDevice();

/// Clears `buffers`, GfxBuffer bits, of what is drawn to.
void GfxClear(uint32_t buffers);
/// Ends the frame and shows it.
void GfxPresentFrame();

/// Around a blocking wait: until its end, another thread may draw. Calls of two threads take turns.
void GfxSharedModeBegin();
void GfxSharedModeEnd();
bool GfxIsSharedMode();

uint32_t GfxGetVblankCount();
/// Waits until the count is another than `count`.
void GfxWaitForVblank(uint32_t count);
/// Microseconds between the last two; nothing before there were two. The engine offers it, but this game only counts
/// them.
std::optional<uint32_t> GfxGetVblankInterval();

}  // namespace title
