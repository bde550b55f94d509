// The partner on another machine, whom task 31 would know. No game has one.
#pragma once

#include <cstdint>

namespace title {

/// Whether this machine and the partner's have both announced what the flags name.
constexpr bool FlowTask31AllHave(uint32_t /*flags*/) { return false; }

}  // namespace title
