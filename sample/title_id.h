// By what the program knows the sample game.
#pragma once

#include <cstdint>

namespace sample {

constexpr uint32_t kTitleId = 0x534B5952;  ///< its own, so that it has saves of its own

}  // namespace sample
