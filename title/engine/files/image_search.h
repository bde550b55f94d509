// Tables of the title whose address isn't known. They are found by their form, when they are first asked for:
//
//   const FoundTable<FontRecord> kFonts{{.name = "fonts", .rows = 6, .fits = IsFont}, kStandIn};
//
// What isn't found is empty, and the log says so. While no image is loaded the stand-in holds.
#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string_view>
#include <vector>

#include "runtime/guest/image.h"
#include "title/engine/core/guest.h"
#include "title/engine/math/vector.h"

namespace title {

/// Of the original's image.
struct AddressRange {
  uint32_t first = 0, last = 0;
};

/// Where the image holds data, and no code.
constexpr AddressRange kImageData[] = {{0x82000000, 0x82130000}, {0x82510000, 0x82591A00}};

/// The parts of it in which nothing lies that the program knows, from a whole word on.
std::vector<std::span<const uint8_t>> UnknownImageData();
/// Those of a range of the image that is loaded.
std::vector<std::span<const uint8_t>> UnknownImageData(uint32_t first, uint32_t last);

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
    if (guest::LoadedImage().empty()) return standIn_;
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

// For the forms of rows.

/// Null when some of it lies outside of the image.
template <class T>
const T* InImage(Ptr<T> place, int count = 1) {
  const std::span<const uint8_t> image = guest::LoadedImage();
  const auto* const begin = static_cast<const uint8_t*>(HostPointer(place.Address()));
  const bool isInside = !image.empty() && begin >= image.data() && begin < image.data() + image.size() &&
                        sizeof(T) * count <= size_t(image.data() + image.size() - begin);
  return isInside ? place.get() : nullptr;
}
/// Whether so many records can be read there. While no image is loaded they may lie anywhere.
template <class T>
bool AreThere(Ptr<T> records, int count) {
  return records && count >= 0 && (guest::LoadedImage().empty() || InImage(records, count));
}
/// Whether a routine of the title can begin there.
constexpr bool IsCode(uint32_t address) {
  return address >= kImageData[0].last && address < kImageData[1].first && address % 4 == 0;
}
/// Empty unless it is a text of up to 255 printable characters, in the image if one is loaded.
std::string_view TextInImage(Ptr<const char> place);
/// Whether the image has exactly this text, at an address that isn't known.
bool IsTextInImage(std::string_view text);
/// 0, or between 1e-6 and 1e6.
bool IsSensible(float number);
bool IsSensible(const Vec3& place);
/// The picture may be a whole texture.
bool IsPictureId(uint32_t id);
bool IsModelId(uint32_t id);

}  // namespace title
