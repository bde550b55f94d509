// Finds the title's data whose place in the World release isn't known. The title's code names the places of its data,
// and texts can be told from numbers.
#pragma once

#include "runtime/guest/image.h"

namespace title {

/// Copies what it finds to the rooms that the program has for it: see unplaced.h.
void FindWorldData(const PPCImageInfo& info);

}  // namespace title
