// The title's texts in the player's language.
#pragma once

#include <cstdint>

namespace title {

/// Null when there is no such text, or the texts aren't loaded.
const char* StrGetById(int32_t id);

}  // namespace title
