/*
 * zlib complements its CRC at the end, so complementing it again undoes that.
 */
#include "title/engine/files/checksum.h"

#include <zlib.h>

namespace title {

uint32_t Crc32Compute(const void* data, size_t length) {
  return ~static_cast<uint32_t>(crc32_z(0, static_cast<const Bytef*>(data), length));
}

}  // namespace title
