/*
 * Reads 16-bit wave sound: the header at fixed places, then samples that alternate between the
 * channels, which Decode sorts into one row for each.
 */
#include "title/engine/mixer/pcm_decoder.h"

#include <algorithm>
#include <cstring>

namespace title {
namespace {

constexpr uint32_t kHeaderBytes = 44;

template <class Number>
Number At(std::span<const uint8_t> bytes, uint32_t offset) {
  Number number;  // the format and this machine agree in the order of bytes
  // Copied, because a number may lie at an address that isn't aligned for its type. The caller
  // sees to it that the bytes are there.
  std::memcpy(&number, &bytes[offset], sizeof(number));
  return number;
}

}  // namespace

std::optional<BlockHeader> ReadWaveHeader(std::span<const uint8_t> bytes) {
  if (bytes.size() < kHeaderBytes) return {};
  const uint32_t frameBytes = bytes[32], dataBytes = At<uint32_t>(bytes, 40);
  BlockHeader header{.dataOffset = kHeaderBytes,
                     .blockBytes = sizeof(int16_t),
                     .bitsPerSample = 16,
                     .channels = bytes[22],
                     .rate = At<uint32_t>(bytes, 24),
                     .frames = frameBytes ? dataBytes / frameBytes : 0};
  if (header.channels < 1 || header.channels > BlockHeader::kMaxChannels) return {};
  return header;
}

// Begin has to come first, and `frames` may not exceed kMaxFrames, for which `samples` has room.
// When the data can't be read, the block stays as it was.
uint32_t PcmDecoder::Decode(SoundData& data, uint32_t frames, SampleBlock& block) {
  std::array<int16_t, SampleBlock::kMaxFrames * BlockHeader::kMaxChannels> samples;
  const std::span taken(samples.data(), frames * channelCount_);
  if (!data.Read({reinterpret_cast<uint8_t*>(taken.data()), taken.size_bytes()})) return 0;
  for (uint32_t i = 0; i < taken.size(); ++i) {
    // With two channels, sample 5 is frame 2 of channel 1. -32768 becomes -1, and 32767 stays just
    // below 1.
    block.samples[i % channelCount_][i / channelCount_] = taken[i] / 32768.0f;
  }
  return frames;
}

}  // namespace title
