/*
 * Runs whole sounds through StreamDecoder in a single call and compares the frames. Each test
 * gives the Decode helper a function that begins the decoder and sets its options. Expected frames
 * come from a plain decoding that is then changed by hand, or from bytes whose samples are known
 * beforehand.
 */
#include "title/engine/music/stream_decoder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "title/engine/music/music_test_util.h"

namespace title {
namespace {

/// What `begin(decoder, queue)` has made ready.
template <class Begin>
std::vector<StreamDecoder::Frame> Decode(std::string_view bytes, Begin begin) {
  ByteQueue queue(100000);
  queue.Add(std::span(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()));
  StreamDecoder decoder;
  begin(decoder, queue);
  // Has to follow `begin`, because Begin clears this flag again.
  decoder.EndInput();
  std::vector<StreamDecoder::Frame> frames(100000);
  // Decode sees the full length first; only then is the vector cut to the frames that were made.
  frames.resize(decoder.Decode(frames));
  return frames;
}

std::string MakeTwoChannels() {
  sample::Recording recording{.channels = {2, std::vector<float>(1000)}};
  for (int i = 0; i < 1000; ++i) {
    // The two tones differ, so that swapped or wrongly mixed channels would show.
    recording.channels[0][i] = std::sin(float(i) / 50);
    recording.channels[1][i] = std::sin(float(i) / 20);
  }
  return sample::EncodeSound(recording);
}

TEST(StreamDecoder, PutsSilenceInAndLeavesFramesOut) {
  const auto begin = [](StreamDecoder& decoder, ByteQueue& queue) {
    decoder.Begin(queue);
    decoder.ReadHeader(true);
  };
  const std::string file = MakeTwoChannels();
  auto expected = Decode(file, begin);
  const auto frames = Decode(file, [&](StreamDecoder& decoder, ByteQueue& queue) {
    begin(decoder, queue);
    decoder.InsertSilence(70);
    decoder.Skip(100);
  });
  // Skipping counts frames of the sound and not the silence, so 100 are taken away before the 70
  // empty ones go in front.
  expected.erase(expected.begin(), expected.begin() + 100);
  expected.insert(expected.begin(), 70, {});
  EXPECT_EQ(frames, expected);
}

TEST(StreamDecoder, TakesAFormatInPlaceOfAHeader) {
  const StreamHeader header{.coding = StreamHeader::Coding::Big16, .channels = 2, .rate = 48000};
  uint32_t bytesTaken = 0, framesMade = 0;
  // 1000 frames of two 16-bit samples. With all bytes alike, a sample is 0x101 in either byte
  // order.
  const std::string bytes(4 * 1000, '\1');
  const auto frames = Decode(bytes, [&](StreamDecoder& decoder, ByteQueue& queue) {
    decoder.Begin(queue, header);
    decoder.SetProgress([&](uint32_t taken, uint32_t made) {
      bytesTaken += taken;
      framesMade += made;
    });
  });
  EXPECT_EQ(frames, std::vector(1000, StreamDecoder::Frame{0x101, 0x101}));
  // The steps have to add up to the whole input, with no byte told twice or left out.
  EXPECT_EQ(bytesTaken, bytes.size());
  EXPECT_EQ(framesMade, frames.size());
}

TEST(StreamDecoder, MixesTheChannels) {
  const std::string file = MakeTwoChannels();
  const auto decode = [&](bool isMixed) {
    return Decode(file, [&](StreamDecoder& decoder, ByteQueue& queue) {
      // Set before Begin, which must not undo it.
      decoder.SetDownmix(isMixed);
      decoder.Begin(queue);
      decoder.ReadHeader(true);
    });
  };
  auto expected = decode(false);
  // Clamped as in the decoder, after the sum of both channels has been scaled by 7 / 10.
  for (auto& [a, b] : expected) a = b = static_cast<int16_t>(std::clamp((a + b) * 7 / 10, -32768, 32767));
  EXPECT_EQ(decode(true), expected);
}

}  // namespace
}  // namespace title
