/*
 * Presents each frame, waits for its vertical blanks and works out how many update steps the title
 * owes. FramePresentPaced comes before FrameMeasure, so that the measured time includes the wait.
 * Both go through one replaceable display, whose blank count FrameTimingInit takes as the starting
 * point, so a display has to be set before that call.
 */
#include "title/engine/core/frame_timing.h"

#include <algorithm>
#include <optional>

#include "title/engine/core/guest.h"
#include "title/engine/core/system.h"
#include "title/engine/math/vector.h"
#include "title/engine/render/frame.h"

namespace title {
namespace {

const Constant<float> kFramesPerSecond{0x82008BA8, 60};

constexpr int32_t kFramePeriod = 16667;

class RendererDisplay : public FrameDisplay {
 public:
  uint32_t Clock() override { return static_cast<uint32_t>(TimeGetCount()); }
  uint32_t Blanks() override { return GfxGetVblankCount(); }
  void WaitForBlank(uint32_t blanks) override { GfxWaitForVblank(blanks); }
  void Present() override { GfxPresentFrame(); }
};

RendererDisplay renderer;
FrameDisplay* display = &renderer;
void (*vblankHook)() = nullptr;

uint32_t blanks;                     ///< those of the last frame included
std::optional<uint32_t> frameStart;  ///< none before the first frame
int32_t lateness;                    ///< below a whole frame
int32_t lateSteps;

}  // namespace

void FrameSetDisplay(FrameDisplay* other) { display = other ? other : &renderer; }

void FrameTimingInit() {
  // A hook has to be set after this call, which drops the old one.
  vblankHook = nullptr;
  blanks = display->Blanks();
  frameStart.reset();
  lateness = lateSteps = 0;
}

void FrameSetVblankHook(void (*hook)()) { vblankHook = hook; }

uint32_t FrameClockNow() { return display->Clock(); }
uint32_t FrameClockSince(uint32_t start) { return FrameClockNow() - start; }
uint32_t FrameLapTime(uint32_t& stamp) {
  const uint32_t start = stamp;
  stamp = FrameClockNow();
  return stamp - start;
}

void FramePresentPaced(int32_t interval) {
  display->Present();
  // The signed difference stays right when the counter wraps: from 0xFFFFFFFF to 0 is 1. A frame
  // that already took longer than `interval` doesn't wait.
  uint32_t now;
  while (now = display->Blanks(), static_cast<int32_t>(now - blanks) < interval) display->WaitForBlank(now);
  // Blanks that a slow frame missed each get their call of the hook too.
  for (; blanks != now; ++blanks) {
    if (vblankHook) vblankHook();
  }
}

void FrameMeasure() {
  const uint32_t now = FrameClockNow();
  const uint32_t duration = frameStart ? now - *frameStart : kFramePeriod;
  frameStart = now;

  const bool hasStalled = lateSteps >= kStallSteps;
  // With no lateness before it, a frame of 41,000 is 24,333 late: one step to make up, and 7,666
  // carried into the next frame. A quick frame pays back what is carried, but never builds up
  // credit.
  const int64_t late = std::max<int64_t>(int64_t{lateness} + duration - kFramePeriod, 0);
  lateSteps = static_cast<int32_t>(late / kFramePeriod);
  // The frame after a stall drops the carried rest, so that the stall leaves no debt.
  lateness = hasStalled ? 0 : static_cast<int32_t>(late % kFramePeriod);
}

int32_t FrameGetLateSteps() { return lateSteps; }

float FrameGetStep() { return kFramesPerSecond; }
int32_t FrameScale(float seconds) { return ToInt(seconds * kFramesPerSecond); }
float FrameScaleFloat(float frames) { return frames * kFrameTime; }
float FrameScaleIntToFloat(int32_t frames) { return FrameScaleFloat(static_cast<float>(frames)); }
int32_t FrameScaleInt(int32_t frames) { return ToInt(FrameScaleIntToFloat(frames)); }

}  // namespace title
