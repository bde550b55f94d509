// Unpacks what gzip packed.
#pragma once

#include <cstdint>
#include <span>

namespace title {

/// Length of the gzip header that the bytes start with; Z_DATA_ERROR when they don't, or when it doesn't end within
/// them.
int GzipHeaderLength(std::span<const uint8_t> member);

/// Z_OK when the whole member was unpacked. What it leaves of the destination is filled with zeros. The check sum
/// behind the member isn't looked at.
int InflateMember(std::span<uint8_t> destination, std::span<const uint8_t> member);

}  // namespace title
