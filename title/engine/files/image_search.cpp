/*
 * Finds tables and texts in the loaded image by what they look like. FindTable asks FindPlaces for
 * candidates: ForEachPart cuts the unknown data into parts, CountRows makes running counts that
 * rule out places cheaply, and CountFitting looks closely at the rest when the form needs it.
 * FindTable then drops places by fit, nearness, oddness and equality until one is left, or gives
 * up. The checks of texts and numbers help a form to judge its rows.
 */
#include "title/engine/files/image_search.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <iterator>
#include <string>

#include "runtime/app/log.h"

namespace title {
namespace {

struct Place {
  uint32_t address;
  int fitting, oddness;
};

constexpr size_t kWord = sizeof(u32);

// Two thirds of the rows, rounded up: 8 of 12, or 4 of 5.
int LeastFitting(const TableForm& form) { return form.rows - form.rows / 3; }

int CountFitting(const TableForm& form, const uint8_t* table) {
  int fitting = 0;
  for (int i = 0; i < form.rows; ++i) {
    const uint8_t* const row = table + size_t(i) * form.rowSize;
    const auto isZero = [](uint8_t byte) { return byte == 0; };
    if (std::all_of(row, row + form.rowSize, isZero)) {
      fitting += form.mayBeEmpty && form.mayBeEmpty(i);
    } else {
      const uint8_t* const neighbour = i > 0 ? row - form.rowSize : row + form.rowSize;
      fitting += form.fits(row) && (!form.suits || form.suits(row, neighbour));
    }
  }
  return fitting;
}

/// For each place where a row may begin: the rows that fit there and before it, one behind the other.
std::vector<int> CountRows(const TableForm& form, std::span<const u32> words) {
  const size_t step = form.rowSize / kWord;
  // Words, not rows, are the steps here, since a table may begin at any word. ForEachPart never
  // hands over less than one table, so the size can't wrap round.
  std::vector<int> counts(words.size() - step + 1);
  size_t filled = 0;  // the next word that isn't 0
  for (size_t i = 0; i < counts.size(); ++i) {
    // Only moves forward, so the words are passed once; a row with no filled word before i + step
    // is all zeros and doesn't count.
    for (filled = std::max(filled, i); filled < words.size() && !words[filled];) ++filled;
    const bool fits = filled < i + step && form.fits(&words[i]);
    counts[i] = fits + (i < step ? 0 : counts[i - step]);
  }
  return counts;
}

/// Calls `use` with the parts of the image that may hold such a table. Long stretches of zeros lie between them.
template <class Use>
void ForEachPart(size_t tableSize, Use use) {
  const auto isFilled = [](const u32& word) { return word != 0; };
  const auto margin = ptrdiff_t(tableSize / kWord);
  for (const std::span<const uint8_t> data : UnknownImageData()) {
    if (data.size() < tableSize) continue;
    const auto* const begin = reinterpret_cast<const u32*>(data.data());
    const u32* const end = begin + data.size() / kWord;
    for (const u32* next = std::find_if(begin, end, isFilled); next != end;) {
      // A table may begin or end with zeros, so up to one table's length is kept on both sides.
      const u32* const first = next - std::min(margin, next - begin);
      const u32* last = next;
      // Gaps of up to two margins are bridged, as the margins on both sides would meet; parts
      // therefore don't overlap.
      while (next != end && next - last <= 2 * margin) {
        last = std::find_if_not(next, end, isFilled);
        next = std::find_if(last, end, isFilled);
      }
      use(std::span(first, last + std::min(margin, end - last)));
    }
  }
}

// More fitting rows win, then less oddness. On a tie the earlier place stays unless the last is
// wanted.
bool IsBetter(const Place& place, const Place& before, bool isLast) {
  if (place.fitting != before.fitting) return place.fitting > before.fitting;
  return place.oddness < before.oddness || (isLast && place.oddness == before.oddness);
}

/// One for each stretch of places that overlap.
std::vector<Place> FindPlaces(const TableForm& form) {
  std::vector<Place> places;
  // The end of the latest candidate, even of one that lost, so a chain of overlapping places stays
  // one stretch. At 0 it makes the first place go in, before back() is asked for.
  uint32_t lastEnd = 0;
  const size_t size = size_t(form.rows) * form.rowSize, step = form.rowSize / kWord;
  int mostEmpty = 0;
  for (int i = 0; form.mayBeEmpty && i < form.rows; ++i) mostEmpty += form.mayBeEmpty(i);
  ForEachPart(size, [&](std::span<const u32> words) {
    const std::vector<int> counts = CountRows(form, words);
    for (size_t i = 0; i + size / kWord <= words.size(); ++i) {
      // The count at the last row less the count in front of the first gives the rows between.
      // With 12 rows of 8 bytes that is counts[i + 22] - counts[i - 2].
      const int filled = counts[i + size / kWord - step] - (i < step ? 0 : counts[i - step]);
      // Even if each row that may be empty were, the place would fall short, so the closer count
      // is spared.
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
      lastEnd = place.address + uint32_t(size);
    }
  });
  return places;
}

}  // namespace

std::vector<std::span<const uint8_t>> UnknownImageData() {
  std::vector<std::span<const uint8_t>> parts;
  for (const AddressRange& range : kImageData) {
    std::ranges::move(UnknownImageData(range.first, range.last), std::back_inserter(parts));
  }
  return parts;
}

std::vector<std::span<const uint8_t>> UnknownImageData(uint32_t first, uint32_t last) {
  std::vector<std::span<const uint8_t>> parts;
  for (const std::span<const uint8_t> data : guest::UnknownData(first, last)) {
    const size_t unaligned = -GuestAddress(data.data()) % kWord;
    if (data.size() > unaligned) parts.push_back(data.subspan(unaligned));
  }
  return parts;
}

const void* FindTable(const TableForm& form) {
  std::vector<Place> places = FindPlaces(form);
  const int most = places.empty() ? 0 : std::ranges::max(places, {}, &Place::fitting).fitting;
  std::erase_if(places, [=](const Place& place) { return place.fitting < most; });
  const size_t count = places.size();
  if (count > 1 && form.near.last) {
    const uint32_t first = ImageAddress(form.near.first), last = ImageAddress(form.near.last);
    const auto isFar = [=](const Place& place) { return place.address < first || place.address > last; };
    // A range that holds none of the places is ignored rather than emptying the list.
    if (!std::ranges::all_of(places, isFar)) std::erase_if(places, isFar);
  }
  const int least = places.empty() ? 0 : std::ranges::min(places, {}, &Place::oddness).oddness;
  std::erase_if(places, [=](const Place& place) { return place.oddness > least; });
  // Each source file that uses a table may have a copy of its own.
  const auto isCopy = [&](const Place& place) {
    return !std::memcmp(HostPointer(place.address), HostPointer(places[0].address), form.rows * form.rowSize);
  };
  // One place that differs is enough to keep them all, and the table then counts as unknown.
  if (places.size() > 1 && std::ranges::all_of(places, isCopy)) places.erase(places.begin() + 1, places.end());
  spdlog::logger& log = rex::Log("files");
  if (places.size() != 1) {
    log.warn("The image's table of {} isn't known: {} places look like it", form.name, count);
    return nullptr;
  }
  log.info("The image's table of {} lies at 0x{:08X}; {} of {} rows fit", form.name, places[0].address, most,
           form.rows);
  return HostPointer(places[0].address);
}

std::string_view TextInImage(Ptr<const char> place) {
  constexpr size_t kLongest = 255;
  if (guest::LoadedImage().empty()) return place ? place.get() : "";
  const char* const text = InImage(place);
  if (!text) return {};
  const std::span<const uint8_t> image = guest::LoadedImage();
  const size_t room = reinterpret_cast<const char*>(image.data() + image.size()) - text;
  // Looks one character further than the longest text, for its zero, but never past the image.
  const char* const end = std::find_if(text, text + std::min(room, kLongest + 1),
                                       [](char character) { return character < ' ' || character > '~'; });
  return end < text + std::min(room, kLongest + 1) && *end == 0 ? std::string_view(text, end) : std::string_view();
}

bool IsTextInImage(std::string_view text) {
  if (guest::LoadedImage().empty()) return false;
  const std::string whole = std::string(text) + '\0';
  for (const std::span<const uint8_t> data : UnknownImageData()) {
    const std::string_view bytes(reinterpret_cast<const char*>(data.data()), data.size());
    for (size_t place = bytes.find(whole); place != bytes.npos; place = bytes.find(whole, place + 1)) {
      // A text begins behind a zero or at the start of a part; otherwise "far" would be found in
      // "afar".
      if (place == 0 || bytes[place - 1] == 0) return true;
    }
  }
  return false;
}

bool IsSensible(float number) {
  const float size = std::abs(number);
  // NaN fails both comparisons and is refused, as is infinity.
  return size == 0 || (size >= 1e-6f && size <= 1e6f);
}
bool IsSensible(const Vec3& place) { return IsSensible(place.x) && IsSensible(place.y) && IsSensible(place.z); }

// The top four bits are ignored: 0xF00C0001 gives 12 and passes.
bool IsPictureId(uint32_t id) { return (id >> 16 & 0xFFF) <= 12; }
bool IsModelId(uint32_t id) { return id >> 16 <= 48 || id >> 24 == 2; }

}  // namespace title
