/*
 * Turns the first bytes of a stream into a StreamHeader. The first 16 bits choose the way: 0x8000
 * leads to ReadBlocks, anything else to ReadPcmHeader, and what either has read passes the same
 * check of channels and rate. While bytes are missing the answer is Incomplete, so the caller can
 * ask again with more of them.
 */
#include "title/engine/music/stream_header.h"

#include <algorithm>
#include <limits>

#include "runtime/guest/number.h"
#include "title/engine/mixer/adpcm_decoder.h"
#include "title/engine/music/pcm_files.h"

namespace title {
namespace {

constexpr uint32_t kBlockFrames = AdpcmBlock::kFrames, kBlockBytes = AdpcmBlock::kBytes;
constexpr uint32_t kMaxCoding = 4;   // of those that are stored as such blocks
constexpr uint32_t kKeyVersion = 4;  // from here on a header's flags tell whether there is a key
constexpr uint32_t kPossibleKey = 8, kNeededKey = 16;
constexpr int32_t kMaxLevel = 200;  // more than any music wants
constexpr int32_t kNoSide = -128;

// High byte first. It doesn't look at the size: the 16 bytes that ReadStreamHeader asks for cover
// places 0 and 2.
uint32_t At16(std::span<const uint8_t> bytes, uint32_t place) { return bytes[place] << 8 | bytes[place + 1]; }

/// In whole blocks; nothing for a loop that makes no sense. The last frame tells where it ends, as the header's byte
/// for that may be wrong.
std::optional<StreamHeader::Loop> MakeLoop(const BlockHeader::Loop& loop, uint32_t dataOffset, uint32_t bytes) {
  // Otherwise the unsigned subtraction below would wrap.
  if (loop.startByte < dataOffset) return {};
  const uint64_t start = (loop.startByte - dataOffset) / bytes;
  // Rounded up, so that the block with the last frame is whole: with 32 frames in a block, an end
  // at frame 100 gives 4 blocks, and 128 - 100 = 28 frames behind the loop.
  const uint64_t end = (uint64_t{loop.endFrame} + kBlockFrames - 1) / kBlockFrames;
  const uint64_t startFrame = start * kBlockFrames, endFrame = end * kBlockFrames, endByte = dataOffset + end * bytes;
  if (endByte > std::numeric_limits<uint32_t>::max()) return {};
  StreamHeader::Loop result{uint32_t(dataOffset + start * bytes), uint32_t(endByte), 0,
                            uint32_t(endFrame - loop.endFrame)};
  // A start frame before the block wraps to a huge number and fails this test too. The loop then
  // begins with the block's first frame.
  if (loop.startFrame - startFrame < kBlockFrames) result.framesBefore = uint32_t(loop.startFrame - startFrame);
  // Without a frame between start and end there is nothing to repeat.
  if (startFrame + result.framesBefore >= loop.endFrame) return {};
  return result;
}

StreamHeader::Key KeyOf(const BlockHeader& header) {
  // Flags of an older version aren't looked at. From version 4 on, 0 to 7 means none, 8 to 15
  // possible, 16 and more needed.
  if (header.version < kKeyVersion || header.flags < kPossibleKey) return StreamHeader::Key::None;
  return header.flags < kNeededKey ? StreamHeader::Key::Possible : StreamHeader::Key::Needed;
}

HeaderState ReadBlocks(std::span<const uint8_t> bytes, StreamHeader& header) {
  // The number at byte 2 counts from byte 4 on: 284 there means that 288 bytes are needed.
  if (At16(bytes, 2) + 4 > bytes.size()) return HeaderState::Incomplete;
  const auto blocks = ReadBlockHeader(bytes);
  if (!blocks || blocks->coding > kMaxCoding || blocks->blockBytes != kBlockBytes ||
      blocks->framesPerBlock != kBlockFrames || blocks->channels > StreamHeader::kMaxChannels) {
    return HeaderState::Refused;
  }
  // Sets the whole header, so level, places and loop fall back to their defaults when the blocks
  // have none.
  header = {.coding = StreamHeader::Coding::Adpcm,
            .dataOffset = blocks->dataOffset,
            .channels = blocks->channels,
            .rate = blocks->rate,
            .frames = blocks->frames,
            .key = KeyOf(*blocks),
            .cutoff = blocks->cutoff,
            .history = {blocks->history[0], blocks->history[1]}};
  if (blocks->levels) {
    header.level = std::min<int32_t>(blocks->levels->level, kMaxLevel);
    std::ranges::transform(blocks->levels->sides, header.places.begin(),
                           [](int32_t side) { return side == kNoSide ? 0 : side; });
  }
  if (blocks->loop) header.loop = MakeLoop(*blocks->loop, header.dataOffset, kBlockBytes * header.channels);
  return HeaderState::Read;
}

}  // namespace

HeaderState ReadStreamHeader(std::span<const uint8_t> bytes, bool areAll, StreamHeader& header) {
  constexpr uint32_t kShortest = 16;
  HeaderState state = HeaderState::Incomplete;
  if (bytes.size() >= kShortest) {
    state = At16(bytes, 0) == 0x8000 ? ReadBlocks(bytes, header) : ReadPcmHeader(bytes, header);
  }
  if (state == HeaderState::Read &&
      (header.channels < 1 || header.channels > StreamHeader::kMaxChannels || !header.rate))
    return HeaderState::Refused;
  return state == HeaderState::Incomplete && areAll ? HeaderState::Refused : state;
}

}  // namespace title
