// Where the World release holds the title's data: most of what lies together in the original lies together there, too,
// a little higher or lower. `guest::WorldAddress` tells the new place of each address.
#pragma once

#include <cstdint>

namespace title {

/// Between two stretches of the original's data that lie higher in the World release by so many bytes.
struct WorldGap {
  uint32_t end;
  int before, after;
};
WorldGap WorldGapAt(uint32_t original);

}  // namespace title
