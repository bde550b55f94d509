// What scenes call the parts of an aircraft that they move.
#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>

namespace sample {

/// In the order in which the title looks for them.
enum AircraftPart : int { kSceneLeftWing, kSceneRightWing, kSceneLeftGear = 42, kSceneFlame = 60 };

/// The title finds these names by their lengths. ':' is ten.
inline constexpr std::string_view kPartNameLengths = "33334433444444444554554444337979768989878:7885766658888556885";

inline std::string NameOf(AircraftPart part) {
  return fmt::format("_{:x>{}}", int(part), kPartNameLengths[size_t(part)] - '0' - 1);
}

}  // namespace sample
