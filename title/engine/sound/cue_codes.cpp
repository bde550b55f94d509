#include <cstring>

#include "title/engine/sound/sound.h"

namespace title {

int32_t SndCueCodeParse(const char* text) {
  return text && strnlen(text, kCueTextLength) == kCueTextLength ? CueCodeOf(text) : -1;
}

}  // namespace title
