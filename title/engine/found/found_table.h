// Tables of the title whose address isn't known. They are found by their form, when they are first asked for:
//
//   const FoundTable<FontRecord> kFonts{{.name = "fonts", .rows = 6, .fits = IsFont}, kStandIn};
//
// What isn't found is empty. Without a game the stand-in holds.
#pragma once

#include <functional>
#include <span>

#include "title/engine/found/title_data.h"

namespace title {

/// What is known of a table of any kind of rows.
struct TableForm {
  const char* name;
  int rows;
  size_t rowSize;
  std::function<bool(const void* row)> fits;
  std::function<bool(const void* row, const void* neighbour)> suits;
  std::function<int(const void* rows)> oddness;
  bool (*mayBeEmpty)(int index);
  AddressRange near;
  bool isLast;
};
/// Null when no place fits, or several do alike.
const void* FindTable(const TableForm& form);

template <class Row>
class FoundTable {
 public:
  struct Form {
    const char* name;  ///< for the log
    int rows;
    /// Most rows decide, not all: a true table may hold one that nobody thought of. So ranges may be wide. Rows of
    /// zeros don't fit.
    bool (*fits)(const Row& row);
    bool (*suits)(const Row& row, const Row& neighbour) = nullptr;  ///< what rows have in common
    bool (*mayBeEmpty)(int index) = nullptr;                        ///< for tables with rows of zeros
    AddressRange near{};                                            ///< decides between several places
    /// Of places that fit alike the least odd one counts. Of equally odd neighbours it is the first, or the last.
    int (*oddness)(std::span<const Row> rows) = nullptr;
    bool isLast = false;
  };

  FoundTable(const Form& form, std::span<const Row> standIn = {}) : form_(form), standIn_(standIn) {}

  std::span<const Row> Rows() const {
    if (!IsGameLoaded()) return standIn_;
    if (!isSought_) {
      isSought_ = true;
      TableForm form{form_.name, form_.rows, sizeof(Row), {}, {}, {}, form_.mayBeEmpty, form_.near, form_.isLast};
      form.fits = [this](const void* row) { return form_.fits(*static_cast<const Row*>(row)); };
      if (form_.suits) {
        form.suits = [this](const void* row, const void* neighbour) {
          return form_.suits(*static_cast<const Row*>(row), *static_cast<const Row*>(neighbour));
        };
      }
      if (form_.oddness) {
        form.oddness = [this](const void* rows) {
          return form_.oddness({static_cast<const Row*>(rows), static_cast<size_t>(form_.rows)});
        };
      }
      const void* const place = FindTable(form);
      if (place) rows_ = {static_cast<const Row*>(place), static_cast<size_t>(form_.rows)};
    }
    return rows_;
  }

 private:
  const Form form_;
  const std::span<const Row> standIn_;
  mutable std::span<const Row> rows_;
  mutable bool isSought_ = false;
};

}  // namespace title
