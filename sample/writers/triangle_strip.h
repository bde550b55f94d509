// Makes one strip of a mesh's triangles.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <span>

#include "title/engine/core/containers.h"
#include "title/engine/core/guest.h"

namespace sample {

/// A triangle that shares an edge with the one before it adds a single corner. In front of any other the strip has
/// triangles without an area.
inline title::Vector<title::u16> MakeStrip(std::span<const uint16_t> triangles) {
  title::Vector<title::u16> strip;
  for (; triangles.size() >= 3; triangles = triangles.subspan(3)) {
    std::array<uint16_t, 3> corners{triangles[0], triangles[1], triangles[2]};
    const auto turnUntil = [&corners](const auto& fits) {
      for (int turn = 0; turn < 3 && !fits(); ++turn) std::ranges::rotate(corners, corners.begin() + 1);
      return fits();
    };
    const bool isOdd = strip.size() % 2 == 1;  // every other triangle of a strip goes the other way round
    if (!strip.empty() &&
        turnUntil([&] { return corners[isOdd] == strip.end()[-2] && corners[!isOdd] == strip.back(); })) {
      strip.push_back(corners[2]);
      continue;
    }
    const std::span next = triangles.subspan(3, std::min<size_t>(triangles.size() - 3, 3));
    turnUntil([&] { return std::ranges::count(next, corners[1]) && std::ranges::count(next, corners[2]); });
    if (!strip.empty()) strip.insert(strip.end(), {strip.back(), corners[0]});
    if (isOdd) strip.push_back(corners[0]);
    strip.insert(strip.end(), corners.begin(), corners.end());
  }
  return strip;
}

}  // namespace sample
