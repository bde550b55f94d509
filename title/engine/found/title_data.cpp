/*
 * Tells texts, numbers and addresses apart in the title's raw data. A text begins at a whole word
 * and ends with a zero, and IsNumber() keeps out floats whose bytes happen to be printable.
 * ForEachText() and HasText() go through the data and give nothing without a game, while TextAt()
 * then takes the pointer as it is.
 */
#include "title/engine/found/title_data.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace title {
namespace {

constexpr size_t kWord = sizeof(u32);

/// A float, or the second half of a double such as 0.1.
bool IsNumber(const char* word) {
  const std::string_view bytes(word, kWord);
  const char exponent = *word & 0x7F;  // without the sign
  // As the first byte of a float, these cover sizes from 0.0078125 to just under 8: 1.5 is 3F C0
  // 00 00 and begins with '?'.
  return (exponent >= '<' && exponent <= '@') || bytes == "3333" || bytes == "ffff" || bytes == "\x99\x99\x99\x9A" ||
         bytes == "\xCC\xCC\xCC\xCD";
}
bool IsAddress(const char* word) {
  const uint32_t address = *reinterpret_cast<const u32*>(word);
  return address >= kDataSections[0].first && address < kDataSections[1].last;
}

}  // namespace

std::vector<std::span<const uint8_t>> UnknownData() {
  std::vector<std::span<const uint8_t>> parts;
  for (const AddressRange& section : kDataSections) {
    for (const std::span<const uint8_t> data : guest::UnknownData(section.first, section.last)) {
      // The bytes up to the next whole word: 2 for an address that ends in 6.
      const size_t unaligned = -GuestAddress(data.data()) % kWord;
      if (data.size() > unaligned) parts.push_back(data.subspan(unaligned));
    }
  }
  return parts;
}

bool IsInText(char character) {
  return (character >= ' ' && character <= '~') || character == '\t' || character == '\n' || character == '\r';
}

std::string_view TextAt(Ptr<const char> place) {
  if (!IsGameLoaded()) return place ? place.get() : "";
  const char* const text = DataAt(place);
  if (!text || place.Address() % kWord || IsNumber(text)) return {};
  const std::span<const uint8_t> data = guest::LoadedImage();
  const auto* const dataEnd = reinterpret_cast<const char*>(data.data() + data.size());
  const char* const end = std::find_if_not(text, dataEnd, IsInText);
  return end != dataEnd && *end == 0 ? std::string_view(text, end) : std::string_view();
}

void ForEachText(const AddressRange& range, const std::function<void(std::string_view text)>& use) {
  if (!IsGameLoaded()) return;
  const char* const end = static_cast<const char*>(HostPointer(range.last));
  for (const char* next = static_cast<const char*>(HostPointer(range.first)); next < end;) {
    const char* text = std::find_if(next, end, IsInText);
    next = std::find_if_not(text, end, IsInText);
    if (next == end || *next != 0) continue;
    // A run may begin within other data: one from 0x82000006 on is taken from 0x82000008.
    text += -GuestAddress(text) % kWord;
    while (text < next && IsNumber(text)) text += kWord;
    if (text < next) use({text, next});
  }
}

bool HasText(std::string_view text) {
  if (!IsGameLoaded() || text.empty()) return false;
  const bool isJapanese = !std::ranges::all_of(text, IsInText);
  const auto isPart = [=](char byte) { return IsInText(byte) || (isJapanese && uint8_t(byte) >= 0x80); };
  // The zero belongs to it, so that "far" isn't found in "farm".
  const std::string whole = std::string(text) + '\0';
  for (const AddressRange& section : kDataSections) {
    const std::string_view data(static_cast<const char*>(HostPointer(section.first)), section.last - section.first);
    // Begins one word in, because the word before a match is read below.
    for (size_t place = kWord; (place = data.find(whole, place)) != data.npos; ++place) {
      const char* const start = &data[place];
      if (place % kWord || IsKnown(start)) continue;
      const char* const before = start - kWord;
      // "moon" within "halfmoon" is refused, as "half" stands before it. Beside Japanese text the
      // first byte of an address, 0x82, would pass for a character, so addresses are ruled out as
      // well.
      const bool endsLongerText = std::all_of(before, start, isPart) && !IsNumber(before) && !IsAddress(before);
      if (!endsLongerText) return true;
    }
  }
  return false;
}

bool IsSensible(float number) {
  const float size = std::abs(number);
  // NaN fails each of these comparisons and is refused, as is infinity.
  return size == 0 || (size >= 1e-6f && size <= 1e6f);
}
bool IsSensible(const Vec3& place) { return IsSensible(place.x) && IsSensible(place.y) && IsSensible(place.z); }

// The top four bits don't matter: 0x800C0001 passes, 0x000D0000 doesn't.
bool IsPictureId(uint32_t id) { return (id >> 16 & 0xFFF) <= 12; }
bool IsModelId(uint32_t id) { return id >> 16 <= 48 || id >> 24 == 2; }

}  // namespace title
