// The partner on another machine, whom task 31 would know. No game has one: every question has its fixed answer, and
// there is nobody to tell anything.
#pragma once

#include <cstdint>

namespace title {

constexpr bool FlowTask31IsActive() { return false; }
constexpr bool FlowTask31Ready() { return false; }
constexpr bool FlowTask31CheckEntry() { return false; }
constexpr bool FlowTask31CheckFlag8() { return false; }
constexpr bool FlowTestTask31Flags(uint32_t) { return false; }
constexpr bool FlowTask31AllHave(uint32_t) { return false; }
constexpr bool FlowTask31AllHaveB(uint32_t) { return false; }

}  // namespace title
