// Plays a recorded flight while nobody plays.
#pragma once

#include <cstdint>

namespace title {

/// Starts run number `run`, in a task of its own.
void Task16Start(uint8_t run);
/// Fades it out within so many frames.
void Task16RequestEnd(int32_t frames);

}  // namespace title
