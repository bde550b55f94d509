// Where the title's data lie in a player's own game, and what can be read there: they come from `default.xex`, and
// where the program doesn't know their places, other modules of this room look for them.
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

/// Without a game, as in most tests, the program has stand-ins for its data.
inline bool IsGameLoaded() { return !guest::LoadedImage().empty(); }

/// By the original's addresses.
struct AddressRange {
  uint32_t first = 0, last = 0;
};
/// Code lies between them.
constexpr AddressRange kDataSections[] = {{0x82000000, 0x82130000}, {0x82510000, 0x82591A00}};

/// The parts of them in which nothing lies that the program knows, from a whole word on.
std::vector<std::span<const uint8_t>> UnknownData();
/// Whether the program knows what begins there.
inline bool IsKnown(const void* place) { return guest::KnownDataEnd(GuestAddress(place), 1) != 0; }

/// Null when some of it lies outside of the title's data.
template <class T>
const T* DataAt(Ptr<T> place, int count = 1) {
  const std::span<const uint8_t> data = guest::LoadedImage();
  const auto* const begin = static_cast<const uint8_t*>(HostPointer(place.Address()));
  const bool isInside = !data.empty() && begin >= data.data() && begin < data.data() + data.size() &&
                        sizeof(T) * count <= size_t(data.data() + data.size() - begin);
  return isInside ? place.get() : nullptr;
}
/// Whether so many records can be read there. Without a game they may lie anywhere.
template <class T>
bool AreThere(Ptr<T> records, int count) {
  return records && count >= 0 && (!IsGameLoaded() || DataAt(records, count));
}

// A text is printable characters, tabs and ends of lines from a whole word on, with a zero behind them. A first word
// that begins with one of "<=>?@" is a number: 0.7 looks like "?333". So are "3333" and "ffff", the ends of 0.3 and 0.7
// in double precision.

bool IsInText(char character);
/// Empty when no text begins there. Without a game it may lie anywhere.
std::string_view TextAt(Ptr<const char> place);
/// Calls `use` for each text between two addresses. Without a game there are none.
void ForEachText(const AddressRange& range, const std::function<void(std::string_view text)>& use);
/// Whether the title has exactly this text, at a place that the program doesn't know. It may be Japanese.
bool HasText(std::string_view text);

/// Whether a routine of the title can begin there.
constexpr bool IsCode(uint32_t address) {
  return address >= kDataSections[0].last && address < kDataSections[1].first && address % 4 == 0;
}
/// 0, or between 1e-6 and 1e6.
bool IsSensible(float number);
bool IsSensible(const Vec3& place);
/// The picture may be a whole texture.
bool IsPictureId(uint32_t id);
bool IsModelId(uint32_t id);

}  // namespace title
