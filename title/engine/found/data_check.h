// Wrong pointers in the data of a damaged game. Modules follow some of their tables without a look at each pointer:
// these are checked once, before the title starts. It does without what isn't there.
#pragma once

#include <cstddef>
#include <cstdint>
#include <iterator>

#include "title/engine/found/title_data.h"

namespace title {

/// `const DataCheck kCheck{[] { KeepTexts(names); }};` beside the code that follows them. It looks at those pointers
/// only: what lies beside them may be none.
class DataCheck {
 public:
  explicit DataCheck(void (*check)());
  DataCheck(const DataCheck&) = delete;
  /// All of them.
  static void Run();
};

// For these checks. Each makes a pointer null that leads to something else, and tells whether it leads anywhere.

bool DataKeep(const Ptr<const void>& place, bool isThere);

template <class T>
bool KeepRecords(const Ptr<T>& records, int count = 1) {
  constexpr uint32_t kAlignment = sizeof(T) < sizeof(u32) ? sizeof(T) : sizeof(u32);
  const bool isThere = records.Address() % kAlignment == 0 && AreThere(records, count);
  return DataKeep(reinterpret_cast<const Ptr<const void>&>(records), isThere);
}

/// Without them the count is 0.
template <class T>
void KeepCounted(s32& count, const Ptr<T>& records) {
  if (!KeepRecords(records, count)) count = 0;
}

/// A list up to the record that `isEnd` tells.
template <class T, class IsEnd>
bool KeepList(const Ptr<T>& list, IsEnd isEnd) {
  constexpr int kMost = 4096;
  int count = 1;
  while (count < kMost && KeepRecords(list, count) && !isEnd(list[count - 1])) ++count;
  return DataKeep(reinterpret_cast<const Ptr<const void>&>(list), count < kMost);
}
/// One that ends with a first word of -1.
template <class T>
bool KeepList(const Ptr<T>& list) {
  return KeepList(list, [](const T& record) { return reinterpret_cast<const s32&>(record) == -1; });
}

/// Empty when it isn't there.
void KeepText(const Ptr<const char>& text);
/// For tables whose records hold texts only.
template <class Table>
void KeepTexts(const Table& table) {
  const auto* const end = reinterpret_cast<const Ptr<const char>*>(std::end(table));
  for (auto* text = reinterpret_cast<const Ptr<const char>*>(std::begin(table)); text != end; ++text) KeepText(*text);
}

}  // namespace title
