/*
 * Starts the renderer, clears, and brings finished pictures to the display. Draws go to one back
 * buffer; at the end of a frame it is resolved into one of two textures in turn, which is then
 * swapped in, and after that frame memory and command lists move on to the next frame. The
 * display's callback runs on another thread and passes its count and times on through atomics.
 */
#include "title/engine/render/frame.h"

#include <atomic>

#include "title/engine/core/system.h"
#include "title/engine/render/command_lists.h"
#include "title/engine/render/context.h"

namespace title {

using graphics::Adopt;
using graphics::Reference;

namespace {

constexpr graphics::FormatCode kBackBufferFormat{0x18280186}, kFrontBufferFormat{0x28280106};

Reference<graphics::Surface> backBuffer;
Reference<graphics::Texture> frontBuffers[2];
int frontBuffer = 0;

uint32_t occlusionQueries[32 * 15];

std::atomic<uint32_t> verticalBlanks = 0;
std::atomic<uint32_t> blankTime = 0, blankInterval = 0;  ///< 0: none yet

/// On the display's thread.
void GfxVblankCallback(const graphics::DisplayCounters& counters) {
  const auto now = static_cast<uint32_t>(TimeGetCount());
  const uint32_t before = blankTime.exchange(now);
  // Stays 0 for the first blank and when the clock hasn't advanced or has wrapped.
  blankInterval = before && before < now ? now - before : 0;
  verticalBlanks = counters.verticalBlanks;
  // Wakes GfxWaitForVblank, so the new count is stored first.
  verticalBlanks.notify_all();
}

void GfxCreateDeviceResources() {
  backBuffer = Adopt(graphics::Surface::Create(kScreenWidth, kScreenHeight, kBackBufferFormat));
  for (auto& buffer : frontBuffers) {
    buffer = Adopt(
        graphics::Texture::Create({.width = kScreenWidth, .height = kScreenHeight, .format = kFrontBufferFormat}));
  }
  // Needs the back buffer from above, and must come before the first clear.
  TargetBackBuffer();
  device->CreateOcclusionQueries(occlusionQueries);
  FrameMemoryInit();
  GfxMatrixStacksInit();
  AttribStateInit();
  GfxImmediateInit();
  GfxCommandListsInit();
}

void Show(graphics::Texture* picture) {
  device->Resolve(graphics::kResolveTarget0, {}, picture);
  device->Swap(picture);
}

void GfxResolveAndSwap() {
  if (!GfxIsSharedMode()) device->WaitForSwaps();
  // Alternates between 0 and 1, so the picture swapped in last isn't written over.
  frontBuffer ^= 1;
  Show(frontBuffers[frontBuffer]);
  FrameMemoryNextFrame();
  GfxListsFrameEnd();
}

}  // namespace

void TargetBackBuffer() {
  device->SetRenderTarget(backBuffer);
  device->SetDepthStencil(nullptr);
}

void InitVideoDevice() {
  DeviceInit();
  GfxCreateDeviceResources();
  device->SetVerticalBlankCallback(GfxVblankCallback);
  device->Clear(graphics::kClearTarget0, {});
  Show(frontBuffers[frontBuffer]);
}

void GfxClear(uint32_t buffers) {
  const DeviceSection section;
  const uint32_t flags = (buffers & kGfxColor ? uint32_t(graphics::kClearTargets) : 0) |
                         (buffers & kGfxDepth ? uint32_t(graphics::kClearDepth) : 0) |
                         (buffers & kGfxStencil ? uint32_t(graphics::kClearStencil) : 0);
  // Without a known bit the device isn't called.
  if (!flags) return;
  device->Clear(flags,
                {attribState.colorBuffer.packedClearColor, attribState.depth.clearDepth, attribState.clearStencil});
}

void GfxPresentFrame() {
  const DeviceSection section;
  GfxResolveAndSwap();
}

uint32_t GfxGetVblankCount() { return verticalBlanks; }

std::optional<uint32_t> GfxGetVblankInterval() {
  // Read once, since the callback may change it between the test and the return.
  const uint32_t interval = blankInterval;
  if (!interval) return {};
  return interval;
}

// Returns at once when the count already differs, so a blank between GfxGetVblankCount and this
// call isn't missed.
void GfxWaitForVblank(uint32_t count) { verticalBlanks.wait(count); }

}  // namespace title
