// The title's texts in the player's language.
#pragma once

#include <cstdint>

#include "title/engine/core/guest.h"

namespace title {

/// How a text lies: it begins at its place, has its middle there, or ends there.
inline const Constant<Format> kPlainText{0x82001374, "%s"}, kCenteredText{0x820017E4, "\x02%s"},
    kRightText{0x82001780, "\x03%s"};

void StrTableLoadStart();
/// Whether the texts are still being loaded. To be asked in every frame until they aren't.
bool StrTableLoadPoll();

/// Null when there is no such text, or the texts aren't loaded.
const char* StrGetById(int32_t id);

/// Writes this text where the last one ended, with its keys, or nothing when there is no such text.
void TextPrintById(int32_t id, const Constant<Format>& format = kPlainText);

}  // namespace title
