// The header in front of compressed sound, the same for effects and for music.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>

namespace title {

struct BlockHeader {
  static constexpr uint32_t kMaxChannels = 8;

  /// Of the samples before a channel's first one, what its decoder goes on from.
  struct History {
    int16_t latest = 0, previous = 0;
  };
  struct Loop {
    uint32_t startFrame, startByte;  ///< bytes count from the header's first
    uint32_t endFrame, endByte;
  };
  /// How loud the sound is played, in tenths of a decibel, and how far to the right each channel.
  struct Levels {
    int16_t level;
    std::array<int16_t, 2> sides;
  };

  uint32_t dataOffset;  ///< of the first sample's byte, from the header's first
  uint8_t coding;
  uint8_t blockBytes;  ///< of one channel
  uint8_t bitsPerSample;
  uint8_t channels;  ///< 1 to kMaxChannels
  uint32_t rate;
  uint32_t frames;
  uint32_t framesPerBlock;  ///< 0 when the header doesn't tell
  uint16_t cutoff;          ///< Hz
  uint8_t version;
  uint8_t flags;
  std::array<History, kMaxChannels> history;
  std::optional<Loop> loop;
  std::optional<Levels> levels;
};

/// Nothing when the bytes don't start with a whole, sensible header.
std::optional<BlockHeader> ReadBlockHeader(std::span<const uint8_t> bytes);

/// The length of the mark that ends a run of blocks; nothing when there is none.
std::optional<uint32_t> ReadBlockEnd(std::span<const uint8_t> bytes);

}  // namespace title
