/*
 * Checks how headers of compressed sound are read. The tests build whole 96-byte headers with
 * MakeHeader, then set or flip single bytes or cut the end off, and look at what ReadBlockHeader
 * and ReadBlockEnd make of them. Numbers have their high byte first.
 */
#include "title/engine/mixer/block_header.h"

#include <gtest/gtest.h>

#include <vector>

namespace title {
namespace {

// Blocks of 18 bytes at 4 bits per sample give the 32 frames that are expected below: 16 bytes of
// samples, two to the byte, and 2 others.
constexpr std::array<uint8_t, 20> kFixed{0x80, 0, 0, 0, 0, 18, 4, 2, 0, 0, 0x7D, 0, 0, 0, 0x10, 0, 0x01, 0xF4, 3, 0};

struct Form {
  uint8_t version;
  uint32_t loop;  // where its description lies
};

std::vector<uint8_t> MakeHeader(const Form& form, bool isLooped) {
  std::vector<uint8_t> bytes(kFixed.begin(), kFixed.end());
  bytes.resize(96);
  // The stored offset is 4 less than where the samples start: 92 is read as 96.
  bytes[3] = static_cast<uint8_t>(bytes.size() - 4);
  bytes[18] = form.version;
  bytes[form.loop + 3] = isLooped;
  for (int i = 0; i < 4; ++i) bytes[form.loop + 11 + 4 * i] = static_cast<uint8_t>(32 * (i + 1));
  // The description takes 24 bytes with a loop and 4 without, and the levels follow right behind
  // it.
  const uint32_t levels = form.loop + (isLooped ? 24 : 4);
  std::copy_n("AINF", 4, &bytes[levels]);
  // 0xFFC4 is -60 as a signed 16-bit number.
  bytes[levels + 24] = 0xFF, bytes[levels + 25] = 0xC4;
  return bytes;
}

TEST(BlockHeader, TellsFormLoopAndLevel) {
  for (const Form& form : {Form{3, 20}, Form{4, 32}}) {
    for (const bool isLooped : {false, true}) {
      const auto header = ReadBlockHeader(MakeHeader(form, isLooped));
      ASSERT_TRUE(header);
      EXPECT_EQ(header->dataOffset, 96u);
      EXPECT_EQ(header->channels, 2);
      EXPECT_EQ(header->rate, 32000u);
      EXPECT_EQ(header->frames, 4096u);
      EXPECT_EQ(header->framesPerBlock, 32u);
      EXPECT_EQ(header->cutoff, 500);
      ASSERT_EQ(header->loop.has_value(), isLooped);
      if (isLooped) {
        EXPECT_EQ(header->loop->startByte, 64u);
        EXPECT_EQ(header->loop->endFrame, 96u);
      }
      ASSERT_TRUE(header->levels);
      EXPECT_EQ(header->levels->level, -60);
    }
  }
}

TEST(BlockHeader, GoesOnFromTheSamplesBefore) {
  auto bytes = MakeHeader({4, 32}, false);
  // Four bytes for each channel, the latest sample first: a 1 in the high byte reads as 0x100, a 2
  // in the low one as 2.
  bytes[24] = 1, bytes[27] = 2, bytes[28] = 3, bytes[31] = 4;
  const auto header = ReadBlockHeader(bytes);
  ASSERT_TRUE(header);
  EXPECT_EQ(header->history[0].latest, 0x100);
  EXPECT_EQ(header->history[0].previous, 2);
  EXPECT_EQ(header->history[1].latest, 0x300);
  EXPECT_EQ(header->history[1].previous, 4);
}

TEST(BlockHeader, WithoutChannelsItHasOne) {
  auto bytes = MakeHeader({4, 32}, false);
  bytes[7] = 0;
  const auto header = ReadBlockHeader(bytes);
  ASSERT_TRUE(header);
  EXPECT_EQ(header->channels, 1);
}

TEST(BlockHeader, RefusesWhatIsNone) {
  const auto whole = MakeHeader({4, 32}, true);
  for (size_t size = 0; size < whole.size(); ++size)
    EXPECT_FALSE(ReadBlockHeader(std::span(whole).first(size))) << size;
  // 9 is the first count above kMaxChannels.
  for (const uint8_t channels : {9, 255}) {
    auto bytes = whole;
    bytes[7] = channels;
    EXPECT_FALSE(ReadBlockHeader(bytes)) << +channels;
  }
  for (uint32_t i = 0; i < whole.size(); ++i) {  // whatever a byte holds, nothing outside is read
    auto bytes = whole;
    bytes[i] ^= 0xFF;
    ReadBlockHeader(bytes);
  }
  EXPECT_FALSE(ReadBlockEnd(whole));
  std::vector<uint8_t> end(16);
  // As with the header's offset, the stored length is 4 short: 12 is read as 16.
  end[0] = 0x80, end[1] = 1, end[3] = 12;
  EXPECT_EQ(ReadBlockEnd(end), 16u);
}

}  // namespace
}  // namespace title
