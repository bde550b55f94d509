// The first bytes of a stream: what its samples are, and where they begin.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>

#include "title/engine/mixer/block_header.h"

namespace title {

struct StreamHeader {
  static constexpr uint32_t kMaxChannels = 2;

  enum class Coding {
    Adpcm,  ///< blocks of 32 samples with 4 bits
    Big16,
    Little16,
    Split16,  ///< two channels: both low bytes, then both high bytes
    Unsigned8,
    Signed8,
    MuLaw,
  };
  /// Places are those of whole blocks, in bytes from the first of the header.
  struct Loop {
    uint32_t start, end;
    uint32_t framesBefore, framesAfter;  ///< of the first and the last block that don't belong to the loop
  };

  Coding coding;
  uint32_t dataOffset;
  uint32_t channels;
  uint32_t rate;
  uint32_t frames;                             ///< 0: as many as there are
  int32_t level = 0;                           ///< how loud it wants to be played, in tenths of a decibel
  std::array<int32_t, kMaxChannels> places{};  ///< how far to the right of its place it wants each channel
  std::optional<Loop> loop;

  // Of 4-bit samples.
  enum class Key { None, Possible, Needed } key = Key::None;
  uint32_t cutoff = 0;
  std::array<BlockHeader::History, kMaxChannels> history{};
};

enum class HeaderState { Read, Incomplete, Refused };

/// A header that needs more bytes is refused when these are all there are.
HeaderState ReadStreamHeader(std::span<const uint8_t> bytes, bool areAll, StreamHeader& header);

}  // namespace title
