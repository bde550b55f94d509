// Random numbers. Each thread draws from a sequence of its own, so the same seed always gives the same numbers.
#pragma once

#include <cstdint>

namespace title {

/// Starts another sequence. Returns a seed that goes on with the old one.
uint32_t RandSeed(uint32_t seed);
/// 0 to 32767.
int RandInt();
/// From 0 on, below 1.
float RandFloat();
/// 1 or -1.
int RandSign();
/// From a to b, both included, in either order. Equal bounds draw no number.
int RandIntRange(int a, int b);
/// From `low` to `high`, in either order. Bounds that are as good as equal draw no number.
float RandFloatRange(float low, float high);

}  // namespace title
