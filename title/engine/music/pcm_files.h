// Music that is stored as plain samples: wave, AIFF and AU files, and files with a header of the title's own.
#pragma once

#include <cstdint>
#include <span>

#include "title/engine/music/stream_header.h"

namespace title {

/// `bytes` has 16 at least.
HeaderState ReadPcmHeader(std::span<const uint8_t> bytes, StreamHeader& header);

/// Of one channel.
uint32_t PcmSampleBytes(StreamHeader::Coding coding);
/// Samples lie channel by channel in each frame, and so do the results.
void DecodePcm(StreamHeader::Coding coding, uint32_t channels, std::span<const uint8_t> bytes, int16_t* samples);

}  // namespace title
