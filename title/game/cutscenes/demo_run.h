// Plays a recorded flight while nobody plays.
#pragma once

#include <cstdint>

#include "title/engine/core/guest.h"

namespace title {

enum class DemoKind : uint32_t {
  Scene = 0,
  Flight = 1,
  Lesson = 2,  ///< a flight that explains the game
  Records = 3,
};
constexpr int kDemoKindCount = 3, kDemoFlightCount = 6;
/// They take turns.
inline const Static<Big<DemoKind>[kDemoKindCount]> demoKinds { 0x820058F0 };

struct DemoFlight {
  s32 stage, aircraft, variant, recording;
};
inline const Static<DemoFlight[kDemoFlightCount]> demoFlights{0x82005900};

/// Starts run number `run`, in a task of its own.
void Task16Start(uint8_t run);
/// Fades it out within so many frames.
void Task16RequestEnd(int32_t frames);

}  // namespace title
