/*
 * Opens no table: Open gives an empty optional, so callers have none to query.
 */
#include "title/engine/mixer/utf_table.h"

namespace title {

std::optional<UtfTable> UtfTable::Open(std::span<const uint8_t>) { return {}; }
uint64_t UtfTable::Number(uint32_t, uint32_t) const { return 0; }
std::span<const uint8_t> UtfTable::Data(uint32_t, uint32_t) const { return {}; }

}  // namespace title
