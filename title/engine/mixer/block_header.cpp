/*
 * Reads the header in front of sound data, and the mark that ends it. ReadBlockHeader takes the
 * fixed fields first, then the parts that may be absent: histories, loop and levels, each only if
 * its bytes lie within the header. The version, the channel count and the loop flag decide where
 * the later parts start, so they have to be read before them.
 */
#include "title/engine/mixer/block_header.h"

#include <algorithm>
#include <cstring>

#include "runtime/guest/number.h"

namespace title {
namespace {

constexpr uint16_t kHeaderMark = 0x8000, kEndMark = 0x8001;
constexpr uint32_t kFixedBytes = 20;     // up to the flags
constexpr uint32_t kLengthBytes = 4;     // mark and length, which the length leaves out
constexpr uint32_t kHistoryVersion = 4;  // from which on a header has histories
constexpr uint32_t kHistoryOffset = 24;
constexpr uint32_t kLoopBytes = 28;
constexpr uint32_t kLevelsBytes = 32;

template <class Number>
auto At(std::span<const uint8_t> bytes, uint32_t offset) {
  Number number;
  // Copied, because the bytes may lie at an address that doesn't suit a Number. Callers check the
  // bounds first.
  std::memcpy(&number, &bytes[offset], sizeof(number));
  return +number;
}

/// Where the loop's description starts: histories push it back.
uint32_t LoopOffset(const BlockHeader& header) {
  if (header.version != kHistoryVersion) return 20;
  // Two histories take up room even with one channel, so one or two channels both put the loop at
  // 32.
  return kHistoryOffset + 4 * std::max<uint32_t>(header.channels, 2);
}

void ReadHistory(std::span<const uint8_t> bytes, BlockHeader& header) {
  if (header.version < kHistoryVersion || bytes.size() < kHistoryOffset + 4 * std::max<size_t>(header.channels, 2))
    return;
  for (uint32_t channel = 0; channel < header.channels; ++channel) {
    const uint32_t offset = kHistoryOffset + 4 * channel;
    header.history[channel] = {At<guest::s16>(bytes, offset), At<guest::s16>(bytes, offset + 2)};
  }
}

}  // namespace

std::optional<BlockHeader> ReadBlockHeader(std::span<const uint8_t> bytes) {
  if (bytes.size() < kFixedBytes || At<guest::u16>(bytes, 0) != kHeaderMark) return {};
  const uint32_t dataOffset = At<guest::u16>(bytes, 2) + kLengthBytes;
  if (dataOffset < kFixedBytes || dataOffset > bytes.size()) return {};
  // From here on, sound data after the header can't be taken for one of its parts.
  bytes = bytes.first(dataOffset);

  BlockHeader header{.dataOffset = dataOffset,
                     .coding = bytes[4],
                     .blockBytes = bytes[5],
                     .bitsPerSample = bytes[6],
                     .channels = std::max<uint8_t>(bytes[7], 1),
                     .rate = At<guest::u32>(bytes, 8),
                     .frames = At<guest::u32>(bytes, 12),
                     .cutoff = At<guest::u16>(bytes, 16),
                     .version = bytes[18],
                     .flags = bytes[19]};
  if (header.channels > BlockHeader::kMaxChannels) return {};
  if (header.bitsPerSample && header.blockBytes >= 2) {
    // 2 bytes of a block hold no samples: 18 bytes with 4 bits a sample give 16 * 8 / 4 = 32
    // frames.
    header.framesPerBlock = (header.blockBytes - 2u) * 8 / header.bitsPerSample;
  }
  ReadHistory(bytes, header);

  const uint32_t loop = LoopOffset(header);
  if (loop + 4 > bytes.size()) return header;
  const uint16_t loopFlag = At<guest::u16>(bytes, loop + 2);
  if (loopFlag == 1 && loop + kLoopBytes <= bytes.size()) {
    header.loop = {At<guest::u32>(bytes, loop + 8), At<guest::u32>(bytes, loop + 12), At<guest::u32>(bytes, loop + 16),
                   At<guest::u32>(bytes, loop + 20)};
  }
  // Any flag but 0 moves the levels back, even one that isn't 1 and had no loop read above. With
  // the loop at 32 they start at 56, or at 36 when the flag is 0.
  const uint32_t levels = loop + (loopFlag ? 24 : 4);
  if (levels + kLevelsBytes <= bytes.size() && std::memcmp(&bytes[levels], "AINF", 4) == 0) {
    header.levels = {At<guest::s16>(bytes, levels + 24),
                     {At<guest::s16>(bytes, levels + 28), At<guest::s16>(bytes, levels + 30)}};
  }
  return header;
}

std::optional<uint32_t> ReadBlockEnd(std::span<const uint8_t> bytes) {
  if (bytes.size() < 16 || At<guest::u16>(bytes, 0) != kEndMark) return {};
  // A stored 14 makes 18 bytes in all, counted from the mark.
  return At<guest::u16>(bytes, 2) + kLengthBytes;
}

}  // namespace title
