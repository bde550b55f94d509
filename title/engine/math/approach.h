// How values come nearer to others: by a part of what is left.
#pragma once

namespace title {

template <class Number>
void Approach(Number& value, float target, float part) {
  value += (target - value) * part;
}

}  // namespace title
