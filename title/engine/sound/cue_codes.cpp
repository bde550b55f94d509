#include <fmt/format.h>

#include <cstring>

#include "title/engine/sound/sound.h"

namespace title {

int32_t SndCueCodeParse(const char* text) {
  constexpr size_t kLength = 7;
  if (!text || strnlen(text, kLength) < kLength) return -1;
  const auto digit = [text](int place) { return static_cast<uint8_t>(text[place] - '0'); };
  const uint8_t first = 10 * digit(1) + digit(2), second = 100 * digit(4) + 10 * digit(5) + digit(6);
  return static_cast<int32_t>(uint32_t{static_cast<uint8_t>(text[0])} << 24 | uint32_t{first} << 16 |
                              uint32_t{static_cast<uint8_t>(text[3])} << 8 | second);
}

String SndCueCodeFormat(uint32_t code) {
  const auto byte = [code](int place) { return code >> (8 * place) & 0xFF; };
  return fmt::format("{:c}{:02}{:c}{:03}", char(byte(3)), byte(2), char(byte(1)), byte(0)).c_str();
}

}  // namespace title
