// Turns the names of spoken lines, like S00C001, into numbers and back.
#include <fmt/format.h>

#include <cstring>

#include "title/engine/sound/sound.h"

namespace title {

int32_t SndCueCodeParse(const char* text) {
  return text && strnlen(text, kCueTextLength) == kCueTextLength ? CueCodeOf(text) : -1;
}

String SndCueCodeFormat(uint32_t code) {
  const auto byte = [code](int place) { return code >> (8 * place) & 0xFF; };
  return fmt::format("{:c}{:02}{:c}{:03}", char(byte(3)), byte(2), char(byte(1)), byte(0)).c_str();
}

}  // namespace title
