/*
 * Hands out guest memory from one fixed range, piece behind piece, for tables and file names;
 * nothing is given back.
 */
#include "sample/tables.h"

#include <stdexcept>

#include "runtime/guest/memory.h"

namespace sample {

void* AddTable(size_t size) {
  constexpr uint32_t kFirst = 0x8258B000, kEnd = 0x82591A00;
  constexpr uint32_t kGap = 16;  // no table seems to go on in the next one
  static uint32_t next = kFirst;
  const uint32_t address = next;
  // Rounds up to a multiple of 4: 5 bytes and the gap take 24.
  next = (address + uint32_t(size) + kGap + 3) & ~3u;
  if (next > kEnd) throw std::length_error("the image has no more room for tables");
  guest::Commit(address, uint32_t(size));
  return guest::HostPointer(address);
}

std::string AddFileName(std::string_view name) {
  name.copy(static_cast<char*>(AddTable(name.size() + 1)), name.size());
  return std::string(name);
}

}  // namespace sample
