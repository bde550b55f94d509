/*
 * Holds the earned achievements in one set behind one mutex, with a text file as its copy on disk.
 * KeepAchievementsIn fills the set from a file and makes that file the target; afterwards
 * XamWriteAchievements adds to the set and writes the whole file anew before it completes the
 * overlapped record. The describing functions join the set with a table of names that is only
 * borrowed from the caller.
 */
#include "runtime/console/achievements.h"

#include <fmt/format.h>

#include <fstream>
#include <mutex>
#include <set>
#include <sstream>
#include <string>
#include <system_error>

#include "runtime/app/filesystem.h"
#include "runtime/app/log.h"
#include "runtime/console/error.h"
#include "runtime/console/user.h"

namespace console {
namespace {

struct Earned {
  std::mutex mutex;
  std::set<Achievement> all;
  std::filesystem::path file;
  std::span<const AchievementName> names;
};

Earned& GetEarned() {
  static Earned& earned = *new Earned;  // the title's threads may outlive the statics
  return earned;
}

// The caller holds the mutex. Without a file the achievements live in memory only, which counts as
// success. After a failed write they stay in the set, so the next save tries them again.
uint32_t Save(const Earned& earned) {
  if (earned.file.empty()) return kSuccess;
  std::string text;
  for (const Achievement& achievement : earned.all) {
    text += fmt::format("{} {} {}\n", kOnlyPerson, achievement.id, int(achievement.kind));
  }
  try {
    rex::filesystem::ReplaceFile(earned.file, text);
    return kSuccess;
  } catch (const std::system_error& error) {
    rex::Log("console").warn("Achievements aren't kept: {}", error.what());
    return ErrorFromHost(error.code().value());
  }
}

// The kind indexes kKinds, so that array must keep the order of Achievement::Kind. An Extra
// numbered 1 without a name becomes "Award 1".
std::string Describe(const Achievement& achievement, std::span<const AchievementName> names) {
  for (const AchievementName& name : names) {
    if (name.kind == achievement.kind && name.id == achievement.id) return name.name;
  }
  constexpr const char* kKinds[] = {"Achievement", "Picture", "Award"};
  return fmt::format("{} {}", kKinds[static_cast<size_t>(achievement.kind)], achievement.id);
}

}  // namespace

void KeepAchievementsIn(const std::filesystem::path& file) {
  Earned& earned = GetEarned();
  std::lock_guard lock(earned.mutex);
  earned.file = file;
  // Nothing of the former file may stay in the set; if the new file can't be opened, the set is
  // left empty.
  earned.all.clear();
  rex::filesystem::RemoveUnfinished(file);
  std::ifstream lines(file);
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    Achievement achievement;
    uint32_t person;
    int kind = 0;
    // The person is read only to get past it. Lines that don't begin with two numbers are skipped.
    if (!(words >> person >> achievement.id)) continue;
    // On a line with just two numbers this fails and kind stays 0, which means Achievement.
    words >> kind;  // the first versions kept achievements only
    achievement.kind = kind == 1   ? Achievement::Kind::Picture
                       : kind == 2 ? Achievement::Kind::Extra
                                   : Achievement::Kind::Achievement;
    earned.all.insert(achievement);
  }
}

uint32_t XamWriteAchievements(std::span<const Achievement> earned, Overlapped* overlapped) {
  BeginOverlapped(overlapped);
  Earned& kept = GetEarned();
  std::lock_guard lock(kept.mutex);
  kept.all.insert(earned.begin(), earned.end());
  // Saving under the lock keeps a slower thread from putting an older set over a newer one. The
  // record is already complete when kErrorIoPending is returned.
  CompleteOverlapped(overlapped, Save(kept));
  return kErrorIoPending;
}

std::vector<Achievement> EarnedAchievements() {
  Earned& earned = GetEarned();
  std::lock_guard lock(earned.mutex);
  return {earned.all.begin(), earned.all.end()};
}

void NameAchievements(std::span<const AchievementName> names) {
  Earned& earned = GetEarned();
  std::lock_guard lock(earned.mutex);
  earned.names = names;
}

std::string DescribeAchievements() {
  Earned& earned = GetEarned();
  std::lock_guard lock(earned.mutex);
  std::string text;
  for (const Achievement& achievement : earned.all) {
    text += Describe(achievement, earned.names) + '\n';
  }
  return text.empty() ? "None earned yet" : text;
}

}  // namespace console
