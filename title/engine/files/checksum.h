// The checksum of the title's saves and records.
#pragma once

#include <cstddef>
#include <cstdint>

namespace title {

/// CRC-32 without its final complement; 0xFFFFFFFF for no bytes.
uint32_t Crc32Compute(const void* data, size_t length);

}  // namespace title
