#include "title/engine/files/image_search.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <iterator>
#include <vector>

#include "runtime/app/log.h"

namespace title {
namespace {

struct Place {
  uint32_t address;
  int fitting;
};

/// The rows that fit there; 0 for less than two thirds.
int CountFitting(const TableForm& form, uint32_t address) {
  const auto fits = [&](int row) { return form.fits(HostPointer(address + row * form.rowSize), row); };
  const int allowed = form.rows / 3;
  // In a long table a few rows tell the wrong places.
  constexpr int kSamples = 16;
  if (form.rows > 4 * kSamples) {
    int samples = 0;
    for (int i = 0; i < kSamples; ++i) samples += fits(i * form.rows / kSamples);
    if (samples < kSamples / 2) return 0;
  }
  int others = 0;
  for (int row = 0; row < form.rows; ++row) {
    if (!fits(row) && ++others > allowed) return 0;
  }
  return form.rows - others;
}

/// One for each stretch of places that overlap.
std::vector<Place> FindPlaces(const TableForm& form) {
  std::vector<Place> places;
  const auto size = static_cast<uint32_t>(form.rows * form.rowSize);
  uint32_t lastEnd = 0;
  for (const AddressRange& range : kImageData) {
    for (uint32_t address = range.first; address + size <= range.last; address += 4) {
      if (const uint32_t end = guest::KnownDataEnd(address, size)) {
        address = ((end + 3) & ~3u) - 4;
        continue;
      }
      const int fitting = CountFitting(form, address);
      if (!fitting) continue;
      if (address >= lastEnd) {
        places.push_back({address, fitting});
      } else if (fitting > places.back().fitting || (form.isLast && fitting == places.back().fitting)) {
        places.back() = {address, fitting};
      }
      lastEnd = address + size;
    }
  }
  return places;
}

}  // namespace

const void* FindTable(const TableForm& form) {
  std::vector<Place> places = FindPlaces(form);
  const int most = places.empty() ? 0 : std::ranges::max(places, {}, &Place::fitting).fitting;
  std::erase_if(places, [=](const Place& place) { return place.fitting < most; });
  const size_t count = places.size();
  if (count > 1 && form.near.last) {
    const uint32_t first = ImageAddress(form.near.first), last = ImageAddress(form.near.last);
    const auto isFar = [=](const Place& place) { return place.address < first || place.address > last; };
    if (!std::ranges::all_of(places, isFar)) std::erase_if(places, isFar);
  }
  // Each source file that uses a table may have a copy of its own.
  const auto isCopy = [&](const Place& place) {
    return !std::memcmp(HostPointer(place.address), HostPointer(places[0].address), form.rows * form.rowSize);
  };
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
  const char* const text = InImage(place);
  if (!text) return {};
  const std::span<const uint8_t> image = guest::LoadedImage();
  const size_t room = reinterpret_cast<const char*>(image.data() + image.size()) - text;
  const char* const end = std::find_if(text, text + std::min(room, kLongest + 1),
                                       [](char character) { return character < ' ' || character > '~'; });
  return end < text + std::min(room, kLongest + 1) && *end == 0 ? std::string_view(text, end) : std::string_view();
}

bool IsSensible(float number) {
  const float size = std::abs(number);
  return size == 0 || (size >= 1e-6f && size <= 1e6f);
}
bool IsSensible(const Vec3& place) { return IsSensible(place.x) && IsSensible(place.y) && IsSensible(place.z); }

bool IsPictureId(uint32_t id) { return id >> 16 <= 12; }
bool IsModelId(uint32_t id) { return id >> 16 <= 48 || id >> 24 == 2; }

}  // namespace title
