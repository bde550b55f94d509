// The achievements that the player has earned, at whichever controller. The title knows them by their numbers.
#pragma once

#include <compare>
#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <vector>

#include "runtime/console/overlapped.h"

namespace console {

struct Achievement {
  enum class Kind { Achievement, Picture, Extra };
  uint32_t id;
  Kind kind = Kind::Achievement;  ///< each has numbers of its own
  auto operator<=>(const Achievement&) const = default;
};

/// Reads what was earned before; from now on the file is kept up to date.
void KeepAchievementsIn(const std::filesystem::path& file);

/// kErrorIoPending: the record is complete when they are written. What was earned before may be earned again.
uint32_t XamWriteAchievements(std::span<const Achievement> earned, Overlapped* overlapped);

/// What achievements are called. The title's own files don't name them, so whoever knows what they are for does.
struct AchievementName {
  Achievement::Kind kind;
  uint32_t id;
  const char* name;
};
/// The names have to stay where they are.
void NameAchievements(std::span<const AchievementName> names);

std::vector<Achievement> EarnedAchievements();  ///< by number
/// A line for each, or that there is none.
std::string DescribeAchievements();

}  // namespace console
