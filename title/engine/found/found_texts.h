// Texts of the title whose address isn't known. They lie in a row, and are found by their lengths:
//
//   const FoundTexts kMonths{"months", {"january", "february", "march", ...}};
//
// The texts given here have these lengths. They serve without a game, and where it has no such row.
#pragma once

#include <cstddef>
#include <utility>
#include <vector>

namespace title {

class FoundTexts {
 public:
  FoundTexts(const char* name, std::vector<const char*> standIns) : name_(name), texts_(std::move(standIns)) {}

  const char* operator[](size_t number) const;
  /// The text that lies beyond the last one. Null: that isn't known.
  const char* Next() const;

 private:
  void Seek() const;

  const char* const name_;
  mutable std::vector<const char*> texts_;
  mutable const char* next_ = nullptr;
  mutable bool isSought_ = false;
};

}  // namespace title
