/*
 * Converts texts between UTF-8 and single UTF-16 units. StrUtf8ToUtf16 tries UTF-8 first and turns
 * to SjisToUtf16Char, which reads jisCharacters, just for pairs that can't be UTF-8. The way back
 * writes UTF-8 alone.
 */
#include "title/engine/text/encoding.h"

#include <string>

namespace title {

const Static<u16[94 * 94]> jisCharacters{0x825108D0};

namespace {

bool IsBetween(int value, int first, int last) { return value >= first && value <= last; }

std::string EncodeUtf8(char16_t character) {
  const auto tail = [character](int shift) { return static_cast<char>(0x80 | (character >> shift & 0x3F)); };
  if (character < 0x80) return {static_cast<char>(character)};
  if (character < 0x800) return {static_cast<char>(0xC0 | character >> 6), tail(0)};
  return {static_cast<char>(0xE0 | character >> 12), tail(6), tail(0)};
}

}  // namespace

char16_t SjisToUtf16Char(uint16_t code) {
  const int lead = code >> 8, trail = code & 0xFF;
  // These 31 + 16 first bytes, with two rows each, cover the table's 94 rows, so the index below
  // stays inside it.
  if (!IsBetween(lead, 0x81, 0x9F) && !IsBetween(lead, 0xE0, 0xEF)) return 0;
  if (!IsBetween(trail, 0x40, 0xFC) || trail == 0x7F) return 0;
  constexpr int kPerLead = 2 * 94;  // two rows share a first byte
  // 0xE0 follows 0x9F without a gap, and second bytes skip 0x7F. For 0x82A0 the row is 1 and the
  // place 0xA0 - 0x41 = 95, so the index is 188 + 95 = 283.
  const int row = lead - (lead < 0xA0 ? 0x81 : 0xC1);
  return jisCharacters[row * kPerLead + trail - (trail < 0x7F ? 0x40 : 0x41)];
}

int Utf8DecodeChar(const char* text, char16_t& character) {
  const auto byte = [text](int place) { return static_cast<uint8_t>(text[place]); };
  // The 0 at the text's end is no tail, so the checks below stop before they read past it.
  const auto isTail = [&](int place) { return byte(place) >= 0x80; };
  const int lead = byte(0);
  if (lead < 0x80) {
    character = static_cast<char16_t>(lead);
    return lead ? 1 : 0;
  }
  if (IsBetween(lead, 0xC0, 0xDF) && isTail(1)) {
    character = static_cast<char16_t>((lead & 0x1F) << 6 | (byte(1) & 0x3F));
    return 2;
  }
  if (IsBetween(lead, 0xE0, 0xEF) && isTail(1) && isTail(2)) {
    character = static_cast<char16_t>((lead & 0x0F) << 12 | (byte(1) & 0x3F) << 6 | (byte(2) & 0x3F));
    return 3;
  }
  return -1;
}

int StrUtf8ToUtf16(const char* text, char16_t* target, int size) {
  for (int length = 0; length < size; ++length) {
    int bytes = Utf8DecodeChar(text, target[length]);
    if (bytes == 0) return length;
    // First bytes from 0xC0 stay with UTF-8. If the text ends behind the first byte, the second is
    // 0, for which SjisToUtf16Char returns 0.
    if (bytes < 0 && static_cast<uint8_t>(*text) <= 0xA0) {
      target[length] = SjisToUtf16Char(static_cast<uint16_t>(uint8_t(text[0]) << 8 | uint8_t(text[1])));
      bytes = 2;
    }
    // A character 0 that isn't the text's end counts as broken too, such as 0xC0 0x80.
    if (bytes < 0 || !target[length]) {
      target[length] = 0;
      return -1;
    }
    text += bytes;
  }
  return size;
}

int StrUtf16ToUtf8(const char16_t* text, char* target, int size) {
  int length = 0;
  for (; *text && length < size; ++text) {
    const std::string bytes = EncodeUtf8(*text);
    // Copies what fits, so the last character may be cut: two of 2 bytes each leave 3 bytes in a
    // target of 3.
    length += static_cast<int>(bytes.copy(target + length, static_cast<size_t>(size - length)));
  }
  if (length < size) target[length] = 0;
  return length;
}

bool CharIsPrintable(char16_t character) { return character >= 0x20 && character != 0x7F; }

}  // namespace title
