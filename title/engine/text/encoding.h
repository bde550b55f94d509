// Encodings of texts. The title keeps them in UTF-8 and draws them in UTF-16, without surrogates. Texts may also hold
// Shift_JIS characters whose first byte starts none in UTF-8.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

/// JIS X 0208: 94 rows with 94 characters, in UTF-16. 0 where there is none.
extern const Static<u16[94 * 94]> jisCharacters;

/// 0 when there is no such character.
char16_t SjisToUtf16Char(uint16_t code);

/// Returns how many bytes the character takes: 0 at the text's end, -1 when it is broken.
int Utf8DecodeChar(const char* text, char16_t& character);

// Both return the length, or `size` when there was no room for the text's end.

/// Returns -1 at a broken character; the result ends there.
int StrUtf8ToUtf16(const char* text, char16_t* target, int size);
int StrUtf16ToUtf8(const char16_t* text, char* target, int size);

bool CharIsPrintable(char16_t character);

}  // namespace title
