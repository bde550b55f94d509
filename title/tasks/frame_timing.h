// Paces the title to the display, and tells how many display periods it has missed. Times are microseconds and wrap
// around at 32 bits.
#pragma once

#include <cstdint>

namespace title {

void FrameTimingInit();
/// Runs once for each vertical blank.
void FrameSetVblankHook(void (*hook)());

uint32_t FrameClockNow();
uint32_t FrameClockSince(uint32_t start);
/// The time since `stamp`, which then holds the current time.
uint32_t FrameLapTime(uint32_t& stamp);

/// Shows the frame and waits until `interval` vertical blanks have passed since the last one.
void FramePresentPaced(int32_t interval);
void FrameMeasure();
/// The whole display periods that the title is late.
int32_t FrameGetLateSteps();

/// Frames per second, by which durations in seconds turn into update passes.
float FrameGetStep();
int32_t FrameScale(float seconds);
/// Update passes in seconds.
float FrameScaleFloat(float frames);
float FrameScaleIntToFloat(int32_t frames);
int32_t FrameScaleInt(int32_t frames);

}  // namespace title
