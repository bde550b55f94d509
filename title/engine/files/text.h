// Texts of records and files: bytes that end with a zero.
#pragma once

#include <cstddef>

namespace title {

/// Copies the text with its letters A to Z turned small, and returns its length. `target` has room for it.
size_t StrCopyLower(const char* text, char* target);

}  // namespace title
