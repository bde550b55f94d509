// Directions as levels of the speakers around the listener.
#pragma once

#include <array>
#include <cstdint>
#include <utility>

#include "title/engine/mixer/mixer.h"

namespace title {

/// The levels of two speakers for a place between them, from -1 at the first to 1 at the second. It is as loud
/// everywhere.
std::pair<float, float> PanLaw(float position);

/// To all speakers that stand around the listener. `angle`: in degrees, 0 in front, to the right from there on.
/// `focus`: 1 is heard from there alone, 0 from all sides, and what is negative from the opposite one.
std::array<float, kSpeakers> PanToSpeakers(float angle, float focus);

/// The levels of front left, front right, surround left and surround right for a direction to the right and to the
/// front. The shorter it is, the more comes from the opposite side too.
std::array<float, 4> PanGains4(float right, float front);

}  // namespace title
