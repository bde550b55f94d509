// For tests that look at a whole picture of the screen.
#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "title/engine/render/render_test_util.h"

namespace title {

struct Picture {
  using Wanted = bool(int red, int green, int blue);

  std::vector<uint32_t> pixels;  ///< 0xAARRGGBB, row by row

  /// A part of it.
  std::vector<uint32_t> Cut(int left, int top, int right, int bottom) const {
    std::vector<uint32_t> part;
    for (int y = top; y < bottom; ++y) {
      const auto row = pixels.begin() + y * kScreenWidth;
      part.insert(part.end(), row + left, row + right);
    }
    return part;
  }
  /// Pixels in a part of it.
  int Count(int left, int top, int right, int bottom, Wanted wanted) const {
    return static_cast<int>(std::ranges::count_if(Cut(left, top, right, bottom), [=](uint32_t pixel) {
      return wanted(pixel >> 16 & 0xFF, pixel >> 8 & 0xFF, pixel & 0xFF);
    }));
  }
};
inline bool IsBright(int red, int green, int blue) { return std::min({red, green, blue}) > 0xC0; }

}  // namespace title
