// The partner on another machine, whom task 31 would know. No game has one.
#pragma once

#include <cstdint>

#include "title/vector.h"

namespace title {

/// Whether this machine and the partner's have both announced what the flags name.
constexpr bool FlowTask31AllHave(uint32_t /*flags*/) { return false; }

/// What the partner's machine tells of his aircraft.
struct PartnerFlight {
  Vec3 travelled{}, step{};  ///< the way that he has covered in the stage, and in the last frame
  Vec3 attitude{};
  Vec3 anchor{};  ///< what follows him and wants room, from his aircraft
  float distance = 0, progress = 0;
  int32_t stage = 0, icons = 0;
  int32_t stamp = 0;  ///< the frame that this was told in
};
inline PartnerFlight FlowTask31GetFlight() { return {}; }

}  // namespace title
