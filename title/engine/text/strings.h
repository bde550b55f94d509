// The title's texts in the player's language.
#pragma once

#include <cstdint>

namespace title {

void StrTableLoadStart();
/// Whether the texts are still being loaded. To be asked in every frame until they aren't.
bool StrTableLoadPoll();

/// Null when there is no such text, or the texts aren't loaded.
const char* StrGetById(int32_t id);

/// Writes this text where the last one ended, or nothing when there is no such text. The prefix can align it: `\x02`.
void TextPrintById(int32_t id, const char* prefix = "");

}  // namespace title
