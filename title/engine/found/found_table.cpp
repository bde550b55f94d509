/*
 * Finds a table by trying each whole word of the title's unknown data as its beginning.
 * ForEachPart cuts out long stretches of zeros, and FindPlaces slides a window over each part and
 * keeps the best of the places that overlap. FindTable narrows these down by fitting rows,
 * nearness, oddness and equal content, in that order, and answers only if one is left. Rows have
 * to be whole words long, since they are stepped through in words.
 */
#include "title/engine/found/found_table.h"

#include <algorithm>
#include <cstring>
#include <vector>

#include "title/engine/found/guess.h"

namespace title {
namespace {

struct Place {
  uint32_t address;
  int fitting, oddness;
};

constexpr size_t kWord = sizeof(u32);

// Two thirds, rounded up: 12 rows need 8, and 2 rows need both.
int LeastFitting(const TableForm& form) { return form.rows - form.rows / 3; }

int CountFitting(const TableForm& form, const uint8_t* table) {
  int fitting = 0;
  for (int i = 0; i < form.rows; ++i) {
    const uint8_t* const row = table + size_t(i) * form.rowSize;
    const auto isZero = [](uint8_t byte) { return byte == 0; };
    if (std::all_of(row, row + form.rowSize, isZero)) {
      // A row of zeros counts only where the form allows one at this index; fits isn't asked.
      fitting += form.mayBeEmpty && form.mayBeEmpty(i);
    } else {
      // The first row has none before it and is compared with the second.
      const uint8_t* const neighbour = i > 0 ? row - form.rowSize : row + form.rowSize;
      fitting += form.fits(row) && (!form.suits || form.suits(row, neighbour));
    }
  }
  return fitting;
}

/// For each place where a row may begin: the rows that fit there and before it, one behind the other.
std::vector<int> CountRows(const TableForm& form, std::span<const u32> words) {
  const size_t step = form.rowSize / kWord;
  std::vector<int> counts(words.size() - step + 1);
  size_t filled = 0;  // the next word that isn't 0
  for (size_t i = 0; i < counts.size(); ++i) {
    for (filled = std::max(filled, i); filled < words.size() && !words[filled];) ++filled;
    const bool fits = filled < i + step && form.fits(&words[i]);
    // A running sum with a stride of one row, so that one subtraction gives the count for a whole
    // table.
    counts[i] = fits + (i < step ? 0 : counts[i - step]);
  }
  return counts;
}

/// Calls `use` with the parts of the title's data that may hold such a table. Long stretches of zeros lie between them.
template <class Use>
void ForEachPart(size_t tableSize, Use use) {
  const auto isFilled = [](const u32& word) { return word != 0; };
  const auto margin = ptrdiff_t(tableSize / kWord);
  for (const std::span<const uint8_t> data : UnknownData()) {
    if (data.size() < tableSize) continue;
    const auto* const begin = reinterpret_cast<const u32*>(data.data());
    const u32* const end = begin + data.size() / kWord;
    for (const u32* next = std::find_if(begin, end, isFilled); next != end;) {
      // Up to one table's length of zeros stays on both sides, for a table may begin or end with
      // them. Parts are split only at gaps of more than two such lengths, so they don't overlap.
      const u32* const first = next - std::min(margin, next - begin);
      const u32* last = next;
      while (next != end && next - last <= 2 * margin) {
        last = std::find_if_not(next, end, isFilled);
        next = std::find_if(last, end, isFilled);
      }
      use(std::span(first, last + std::min(margin, end - last)));
    }
  }
}

bool IsBetter(const Place& place, const Place& before, bool isLast) {
  if (place.fitting != before.fitting) return place.fitting > before.fitting;
  // The later place comes first here, so isLast lets it replace an equal one.
  return place.oddness < before.oddness || (isLast && place.oddness == before.oddness);
}

/// One for each stretch of places that overlap.
std::vector<Place> FindPlaces(const TableForm& form) {
  std::vector<Place> places;
  uint32_t lastEnd = 0;
  const size_t size = size_t(form.rows) * form.rowSize, step = form.rowSize / kWord;
  int mostEmpty = 0;
  for (int i = 0; form.mayBeEmpty && i < form.rows; ++i) mostEmpty += form.mayBeEmpty(i);
  ForEachPart(size, [&](std::span<const u32> words) {
    const std::vector<int> counts = CountRows(form, words);
    for (size_t i = 0; i + size / kWord <= words.size(); ++i) {
      // With 12 rows of 2 words this is counts[i + 22] - counts[i - 2], the rows of this window
      // alone.
      const int filled = counts[i + size / kWord - step] - (i < step ? 0 : counts[i - step]);
      // No more rows than this can fit, so the slower count below is spared.
      if (filled + mostEmpty < LeastFitting(form)) continue;
      const bool isExact = !form.suits && !form.mayBeEmpty;
      const int fitting = isExact ? filled : CountFitting(form, reinterpret_cast<const uint8_t*>(&words[i]));
      if (fitting < LeastFitting(form)) continue;
      const Place place{GuestAddress(&words[i]), fitting, form.oddness ? form.oddness(&words[i]) : 0};
      if (place.address >= lastEnd) {
        places.push_back(place);
      } else if (IsBetter(place, places.back(), form.isLast)) {
        places.back() = place;
      }
      // Moves on even when the place was no better, so that a chain of overlapping places stays
      // one stretch.
      lastEnd = place.address + uint32_t(size);
    }
  });
  return places;
}

}  // namespace

const void* FindTable(const TableForm& form) {
  std::vector<Place> places = FindPlaces(form);
  const int most = places.empty() ? 0 : std::ranges::max(places, {}, &Place::fitting).fitting;
  std::erase_if(places, [=](const Place& place) { return place.fitting < most; });
  const size_t count = places.size();
  // Without a range near.last is 0. A range that holds none of the places is ignored.
  if (count > 1 && form.near.last) {
    const uint32_t first = DataAddress(form.near.first), last = DataAddress(form.near.last);
    const auto isFar = [=](const Place& place) { return place.address < first || place.address > last; };
    if (!std::ranges::all_of(places, isFar)) std::erase_if(places, isFar);
  }
  const int least = places.empty() ? 0 : std::ranges::min(places, {}, &Place::oddness).oddness;
  std::erase_if(places, [=](const Place& place) { return place.oddness > least; });
  // Each source file that uses a table may have a copy of its own.
  const auto isCopy = [&](const Place& place) {
    return !std::memcmp(HostPointer(place.address), HostPointer(places[0].address), form.rows * form.rowSize);
  };
  // One copy serves as well as another, but only when all that are left are equal.
  if (places.size() > 1 && std::ranges::all_of(places, isCopy)) places.erase(places.begin() + 1, places.end());
  if (places.size() != 1) {
    LogMissing(form.name, fmt::format("{} places look like it", count));
    return nullptr;
  }
  LogFound(form.name, fmt::format("0x{:08X}, where {} of {} rows fit", places[0].address, most, form.rows));
  return HostPointer(places[0].address);
}

}  // namespace title
