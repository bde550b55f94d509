// Paces the title to the display, and tells how many frames it is behind. Times are microseconds and wrap around at 32
// bits.
#pragma once

#include <cstdint>

#include "title/engine/core/guest.h"

namespace title {

inline const Constant<float> kFrameTime{0x82019FE0, 1 / 60.f};  ///< seconds

/// What frames are timed by.
class FrameDisplay {
 public:
  virtual ~FrameDisplay() = default;
  virtual uint32_t Clock() = 0;
  /// Vertical blanks so far, sixty a second whatever the monitor does.
  virtual uint32_t Blanks() = 0;
  /// Waits while there have been no more than so many.
  virtual void WaitForBlank(uint32_t blanks) = 0;
  virtual void Present() = 0;
};

/// Tests have a display of their own; null: the renderer's.
void FrameSetDisplay(FrameDisplay* display);

void FrameTimingInit();
/// Runs once for each vertical blank.
void FrameSetVblankHook(void (*hook)());

uint32_t FrameClockNow();
uint32_t FrameClockSince(uint32_t start);
/// The time since `stamp`, which then holds the current time.
uint32_t FrameLapTime(uint32_t& stamp);

/// Shows the frame and waits until `interval` vertical blanks have passed since the last one.
void FramePresentPaced(int32_t interval);
/// Starts a frame: compares the time that the last one took with the time that it had.
void FrameMeasure();
/// Whole frames that the title is behind.
int32_t FrameGetLateSteps();
/// How many more times a late title updates its tasks in a frame. From `kStallSteps` on it skips what it has missed.
constexpr int32_t kMostCatchUpPasses = 4, kStallSteps = 5;

/// Frames per second.
float FrameGetStep();
/// Seconds to whole frames.
int32_t FrameScale(float seconds);
/// Frames to seconds.
float FrameScaleFloat(float frames);
float FrameScaleIntToFloat(int32_t frames);
/// The same in whole seconds. The engine offers it, but this game needs no such times.
int32_t FrameScaleInt(int32_t frames);

}  // namespace title
