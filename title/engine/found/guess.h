// What the program takes numbers of a player's own game for, where nobody could tell their unit or meaning:
//
//   return Guess("the unit of speeds", isHigh ? kKilometresAnHour : 1);
//
// The log has a line for each guess and for all that was found or missed, under "found":
//
//   [found] [info] the unit of speeds: 0.2777778
#pragma once

#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>

#include "runtime/guest/format.h"

namespace title {

void LogFound(std::string_view what, std::string_view answer);
/// Something was looked for in vain.
void LogMissing(std::string_view what, std::string_view reason);

/// Returns the answer. `which` tells one of many things from the others. This may be asked in each frame: the log has
/// each answer once.
template <class Answer>
Answer Guess(const char* what, Answer answer, int which = -1) {
  static std::mutex mutex;
  static std::set<std::tuple<std::string_view, int, Answer>> known;
  const std::lock_guard lock(mutex);
  if (known.insert({what, which, answer}).second) {
    std::string text;
    if constexpr (std::is_enum_v<Answer>) {
      text = std::to_string(int(answer));
    } else if constexpr (std::is_pointer_v<Answer>) {
      text = fmt::format("0x{:08X}", guest::GuestAddress(answer));
    } else {
      text = fmt::format("{}", answer);
    }
    LogFound(which < 0 ? what : fmt::format("{} {}", what, which), text);
  }
  return answer;
}

}  // namespace title
