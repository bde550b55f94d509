/*
 * Measures the text first, then copies length + 1 bytes, so that the closing zero comes along.
 */
#include "title/engine/files/text.h"

#include <algorithm>
#include <cstring>

namespace title {

size_t StrCopyLower(const char* text, char* target) {
  const size_t length = std::strlen(text);
  std::transform(text, text + length + 1, target, [](char c) { return c >= 'A' && c <= 'Z' ? c + ('a' - 'A') : c; });
  return length;
}

}  // namespace title
