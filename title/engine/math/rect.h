// Rectangles that lie straight.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

struct Rect {
  f32 left, top, right, bottom;

  // The edges aren't put in order here: a left of 5 and a right of 2 give -3.
  float Width() const { return right - left; }
  float Height() const { return bottom - top; }
  bool operator==(const Rect& b) const {
    return left == +b.left && top == +b.top && right == +b.right && bottom == +b.bottom;
  }
};
static_assert(sizeof(Rect) == 16);

}  // namespace title
