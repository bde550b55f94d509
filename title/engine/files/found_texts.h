// Texts of the title that no address leads to. They lie in a row, so their lengths tell them:
//
//   const FoundTexts kMonths{"months", {"january", "february", "march", ...}};
//
// The stand-ins have these lengths. They hold while no image is loaded, and where it has no such row.
#pragma once

#include <cstddef>
#include <utility>
#include <vector>

namespace title {

class FoundTexts {
 public:
  FoundTexts(const char* name, std::vector<const char*> standIns) : name_(name), texts_(std::move(standIns)) {}

  const char* operator[](size_t number) const;
  /// What lies beyond the last one: the title's code names it next. Null: that isn't known.
  const char* Next() const;

 private:
  void Seek() const;

  const char* const name_;
  mutable std::vector<const char*> texts_;
  mutable const char* next_ = nullptr;
  mutable bool isSought_ = false;
};

}  // namespace title
