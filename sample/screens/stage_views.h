// Small pictures of the stages, by the title's numbers.
#pragma once

#include <cstdint>

namespace sample {

enum : int32_t {
  kStormView = 0x202A2,
  kCanyonView = 0x202A3,
  kAscentView = 0x202A4,
  kIslandsView = 0x202B5,
  kFortressView = 0x202BE,
};
constexpr int kViewWidth = 220, kViewHeight = 104;

}  // namespace sample
