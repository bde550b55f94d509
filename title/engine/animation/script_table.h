// The motion scripts that the title's image names by number.
#pragma once

#include <cstdint>

namespace title {

/// Null when there is none.
const void* TableLookupPair(int32_t motion);

}  // namespace title
