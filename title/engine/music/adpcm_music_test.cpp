/*
 * Encodes sine tones, changes bytes of the files where needed, and compares what a stream decodes
 * or plays with what was recorded. DecodeStream gives the samples of a file decoded once, while
 * HeardStream plays a file for some time and keeps the output. ExpectHeard joins the two: it
 * predicts each frame of the output from the samples decoded once and the jumps of a loop. The
 * helpers that change headers rely on the layout that the sample writers produce.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "runtime/app/log.h"
#include "sample/writers/sound_writer.h"
#include "title/engine/mixer/sound_test_util.h"
#include "title/engine/music/music_test_util.h"
#include "title/engine/music/stream_test_util.h"

namespace title {
namespace {

// Makes one channel for each frequency, at half of full scale. Every tone begins with a 0 sample,
// on which BeginOf relies.
sample::Recording MakeTones(uint32_t rate, uint32_t frames, std::initializer_list<float> frequencies) {
  sample::Recording recording{.rate = rate};
  for (const float frequency : frequencies) {
    std::vector<float>& samples = recording.channels.emplace_back(frames);
    for (uint32_t i = 0; i < frames; ++i)
      samples[i] = 0.5f * std::sin(2 * std::numbers::pi_v<float> * frequency * float(i) / float(rate));
  }
  return recording;
}

TEST(AdpcmMusic, SoundsLikeItsRecording) {
  // 40007 isn't a multiple of the 32 frames of a block, so the exact count shows that the filling
  // of the last block is cut off.
  const sample::Recording recording = MakeTones(32000, 40007, {440, 1500});
  const std::string file = sample::EncodeSound(recording);
  const DecodedStream stream = DecodeStream(file);
  EXPECT_EQ(stream.header.rate, 32000u);
  ASSERT_EQ(stream.samples.size(), 2 * 40007u);
  const auto effect = Decode(WaveOf(file, SoundBank::Coding::Adpcm, 2, 32000));
  for (int channel = 0; channel < 2; ++channel) {
    std::vector<float> samples;
    for (size_t i = channel; i < stream.samples.size(); i += 2) samples.push_back(stream.samples[i] / 32768.f);
    EXPECT_GT(SignalToNoise(recording.channels[channel], samples), 40);
    for (size_t i = 0; i < samples.size(); ++i) ASSERT_NEAR(samples[i], effect[channel][i], 0.002f);
  }
}

TEST(AdpcmMusic, BeginsInTheMiddleOfASound) {
  // At 32000 frames a second, 400 Hz has 80 frames a wave and 1600 Hz has 20, so 320 frames hold 4
  // and 16 waves and join up when repeated.
  constexpr uint32_t kStart = 1010, kFrames = 320;  // whole waves
  const sample::Recording recording = MakeTones(32000, kStart + kFrames, {400, 1600});
  const DecodedStream stream = DecodeStream(sample::SoundChunk(recording, kStart, kStart + kFrames).EncodeRepeated());
  ASSERT_EQ(stream.samples.size(), 2 * kFrames);
  for (uint32_t i = 0; i < 2 * kFrames; ++i)
    ASSERT_NEAR(stream.samples[i] / 32768.f, recording.channels[i % 2][kStart + i / 2], 0.03f) << i;
}

TEST(AdpcmMusic, EndsAtItsMark) {
  std::string file = sample::EncodeSound(MakeTones(32000, 600, {440, 1500}));
  file.replace(12, 4, 4, '\0');  // the header doesn't tell how long it is
  // 600 frames fill 18.75 blocks of 32, so without a length all 19 blocks are decoded, which gives
  // 608. The bytes behind the end mark add nothing.
  EXPECT_EQ(DecodeStream(file + std::string(100, '\1')).samples.size(), 2 * 608u);
}

TEST(AdpcmMusic, IsRefusedWhenItNeedsAKey) {
  std::string file = sample::EncodeSound(MakeTones(32000, 600, {440}));
  EXPECT_EQ(DecodeStream(file).state, StreamDecoder::State::Ended);
  file[18] = 4;
  file[19] = 16;
  EXPECT_EQ(DecodeStream(file).state, StreamDecoder::State::Failed);
}

// Stores the number with its highest byte first, so 1000 becomes 0, 0, 3, 232.
void Set(std::string& file, size_t place, uint32_t number) {
  for (int i = 0; i < 4; ++i) file[place + i] = static_cast<char>(number >> (24 - 8 * i));
}

/// The place of a sound's first frame. Its tones begin with 0.
size_t BeginOf(const std::vector<float>& heard) {
  return std::ranges::find_if(heard, [](float sample) { return sample != 0; }) - heard.begin() - 1;
}

/// From the first frame on, with a jump from `end` to `start`, as often as told.
void ExpectHeard(const HeardStream& time, const DecodedStream& once, uint32_t start, uint32_t end, int jumps = 1000) {
  const auto& heard = time.Heard();
  uint32_t frame = 0;
  for (size_t i = BeginOf(heard[0]); i < heard[0].size(); ++i) {
    for (int channel = 0; channel < 2; ++channel) {
      const float expected = frame < once.samples.size() / 2 ? once.samples[2 * frame + channel] / 32768.f : 0;
      ASSERT_FLOAT_EQ(heard[channel][i], expected) << i << " is " << frame;
    }
    // `end` itself isn't heard: with 1000 and 16360, frame 16359 is followed by 1000. Once the
    // jumps are used up, the frames run on past `end`.
    if (++frame == end && jumps-- > 0) frame = start;
  }
}

float SteepestStep(const std::vector<float>& samples) {
  float steepest = 0;
  for (size_t i = 1; i < samples.size(); ++i) steepest = std::max(steepest, std::abs(samples[i] - samples[i - 1]));
  return steepest;
}

// Places in a header.
constexpr size_t kVersion = 18, kFlags = 19, kStartFrame = 28, kStartByte = 32, kEndFrame = 36, kEndByte = 40;

TEST(AdpcmMusic, RepeatsItsLoopOnTheSample) {
  sample::Recording recording = MakeTones(48000, 30000, {300, 700});
  // 480 blocks of 32 are 15360 frames, or 96 waves of 300 Hz and 224 of 700 Hz, so the loop closes
  // without a step.
  recording.loop = {1000, 1000 + 480 * 32};
  // Frames by which the start moves later and the end earlier, so that they needn't lie at the
  // edges of blocks.
  for (const auto& [later, earlier] : {std::pair(0u, 0u), {5u, 0u}, {31u, 30u}}) {
    std::string file = sample::EncodeSound(recording);
    const DecodedStream once = DecodeStream(file);
    const uint32_t start = uint8_t(file[kStartFrame + 2]) * 256u + uint8_t(file[kStartFrame + 3]) + later;
    const uint32_t end = uint8_t(file[kEndFrame + 2]) * 256u + uint8_t(file[kEndFrame + 3]) - earlier;
    Set(file, kStartFrame, start);
    Set(file, kEndFrame, end);
    Set(file, kEndByte, 100 * later);  // the frame tells it

    HeardStream time;
    time.files.Write("a.adx", file);
    time.stream.Play("game:\\a.adx");
    time.Pass(3);
    ExpectHeard(time, once, start, end);
    // The 700 Hz tone itself climbs by at most 0.046 a frame. Moved ends break the wave, so a
    // larger step is allowed there.
    EXPECT_LT(SteepestStep(time.Heard()[1]), later + earlier ? 1 : 0.05f);  // no seam
  }
}

TEST(AdpcmMusic, GoesOnBehindItsLoop) {
  constexpr int kStart = 3200, kFrames = 250000;
  const sample::Recording recording = MakeTones(48000, kFrames, {300, 700});
  for (const int end : {4800, 130000}) {
    const std::string file =
        sample::SoundChunk(recording, 0, kFrames).Encode(sample::Recording::Loop{kStart, uint32_t(end)});
    HeardStream time(2, 217);  // the disk may still read what lies in the loop
    time.files.Write("a.adx", file);
    time.stream.Play("game:\\a.adx");
    time.Pass(3);
    EXPECT_EQ(time.stream.Status(), Stream::State::Playing);
    time.stream.SetLooping(false);
    time.Pass(8);
    EXPECT_EQ(time.stream.Status(), Stream::State::Ended);
    const std::vector<float>& heard = time.Heard()[0];
    const auto last = std::find_if(heard.rbegin(), heard.rend(), [](float sample) { return sample != 0; });
    const auto length = static_cast<int>(heard.rend() - last - BeginOf(heard));
    // The number of jumps depends on when SetLooping takes effect, so it is worked out from the
    // length: each jump adds end - kStart frames. Rounding makes up for zero samples at the ends.
    const double jumps = double(length - kFrames) / (end - kStart);
    ExpectHeard(time, DecodeStream(file), kStart, end, int(std::round(jumps)));
  }
}

/// The same sound, which nobody hears without the key.
std::string Lock(std::string file, StreamKey key) {
  constexpr size_t kHistoryBytes = 12;  // which this version has in front of the loop
  file.insert(20, kHistoryBytes, '\0');
  file[3] = static_cast<char>(file[3] + kHistoryBytes);
  file[kVersion] = 4;
  file[kFlags] = 16;
  // The field has moved by 12 bytes, and so has the sound it points to, so both its place and its
  // number grow by 12.
  Set(file, kStartByte + kHistoryBytes,
      uint8_t(file[kStartByte + kHistoryBytes + 2]) * 256u + uint8_t(file[kStartByte + kHistoryBytes + 3]) +
          kHistoryBytes);
  // Changes the 13 low bits at the start of each block, with a new key value for every block. The
  // mask 0x1F spares the top bits, so the end mark 0x80 still shows. A value of 0x1234 changes the
  // two bytes by 0x12 and 0x34.
  for (size_t block = uint8_t(file[3]) + 4u; !(file[block] & 0x80); block += AdpcmBlock::kBytes) {
    file[block] = static_cast<char>(file[block] ^ (key.value >> 8 & 0x1F));
    file[block + 1] = static_cast<char>(file[block + 1] ^ key.value);
    key.value = (key.value * key.factor + key.addend) & 0x7FFF;
  }
  return file;
}

TEST(AdpcmMusic, IsHeardWithItsKey) {
  constexpr StreamKey kKey{0x1234, 0x4321, 0x5679};
  constexpr uint32_t kStart = 3200, kEnd = 6400;
  const sample::Recording recording = MakeTones(48000, 10000, {300, 700});
  const std::string file = sample::SoundChunk(recording, 0, 10000).Encode(sample::Recording::Loop{kStart, kEnd});
  HeardStream time;
  time.files.Write("a.adx", Lock(file, kKey));
  time.stream.Play("game:\\a.adx");
  time.Pass(0.1);
  EXPECT_EQ(time.stream.Status(), Stream::State::Failed);
  time.stream.SetKey(kKey);
  time.stream.Play("game:\\a.adx");
  time.Pass(1);
  // The plain file is the measure, so the key has to fit again after each jump back into the
  // middle of the sound.
  ExpectHeard(time, DecodeStream(file), kStart, kEnd);
}

/// How a file wants to be played. `sides`: of both channels.
std::string WithLevels(std::string file, int level, std::array<int, 2> sides = {}) {
  constexpr size_t kHeaderBytes = 56;
  // The data move to byte 56, so 56 - dataOffset bytes are inserted. The four numbers end at byte
  // 36 of these, so the data have to begin at byte 20 or before.
  const size_t dataOffset = uint8_t(file[3]) + 4u;
  std::string levels = std::string(4, '\0') + "AINF" + std::string(kHeaderBytes - dataOffset - 8, '\0');
  size_t place = 28;
  for (const int number : {level, 0, sides[0], sides[1]}) {
    levels[place++] = static_cast<char>(number >> 8);
    levels[place++] = static_cast<char>(number);
  }
  file.insert(dataOffset, levels);
  file[3] = kHeaderBytes - 4;
  return file;
}

TEST(AdpcmMusic, IsAsLoudAsItsHeaderWants) {
  const std::string file = sample::EncodeSound(MakeTones(48000, 48000, {300}));
  HeardStream time;
  // Levels are tenths of a decibel: -60 halves the tone's peak of 0.5.
  for (const auto& [level, peak] : {std::pair(-60, 0.25f), {0, 0.5f}, {32767, 1.f}}) {  // the last one is damaged
    time.files.Write("a.adx", WithLevels(file, level));
    time.stream.Play("game:\\a.adx");
    time.Pass(0.2);
    EXPECT_NEAR(time.Peak(0.1), peak, peak / 50);
    time.stream.SetVolume(0);
    time.Pass(0.1);
    EXPECT_NEAR(time.Peak(0.05), peak, peak / 50);
  }
}

TEST(AdpcmMusic, ItsChannelsHavePlaces) {
  constexpr float kFar = 0.5f, kNear = 0.866f;  // a third and two thirds of the way
  HeardStream time(6);
  Stream stream(time.player);
  const auto expect = [&](const std::array<float, 6>& gains) {
    time.Pass(0.1);
    // Halved, as the tones peak at 0.5. Both channels carry the same tone, so their gains add up.
    for (uint32_t i = 0; i < 6; ++i) EXPECT_NEAR(time.Peak(0.05, i), gains[i] / 2, 0.01) << i;
  };
  time.files.Write("a.adx", WithLevels(sample::EncodeSound(MakeTones(48000, 48000, {300, 300})), 0, {5, -128}));
  stream.Play("game:\\a.adx");
  time.Pass(0.1);
  // Places run from -15 at output 0 over 0 at output 2 to 15 at output 1. The header's 5 moves the
  // first channel from -15 to -10, a third of the way to output 2; -128 doesn't move the second.
  expect({kNear, 1, kFar});
  // 10 and the 5 of the header make 15, so both channels meet at output 1.
  stream.SetPan(0, 10);
  expect({0, 2});
  // Taken as -15 before the 5 is added, or the channel's gain would be 1 instead of 0.866.
  stream.SetPan(0, -100);
  stream.SetPan(1, -10);
  expect({kNear + kNear, 0, kFar + kFar});
  // From here on the pans no longer count. Speaker 3 is heard at output 5, and -60 halves it.
  stream.SetSpeakerLevel(1, 3, -60);
  stream.SetPan(0, 0);  // too late
  expect({kNear + kNear, 0, kFar + kFar, 0, 0, 0.5f});
}

TEST(AdpcmMusic, SurvivesDamage) {
  sample::Recording recording = MakeTones(48000, 600, {300});
  // Without the loop the 600 frames would be over after 12.5 milliseconds; it keeps the whole file
  // playing until the last check.
  recording.loop = {100, 420};
  const std::string file = sample::EncodeSound(recording);
  HeardStream time;
  const auto play = [&](const std::string& bytes) {
    time.files.Write("a.adx", bytes);
    time.stream.Play("game:\\a.adx");
    time.Pass(0.1);
    EXPECT_NE(time.stream.Status(), Stream::State::Stopped);
  };
  rex::Log("music").set_level(spdlog::level::off);
  for (size_t size = 0; size < file.size(); size += size < 60 ? 1 : 7) play(file.substr(0, size));
  for (size_t place = 0; place < 66; ++place) {
    for (const char wrong : {'\0', '\1', '\x10', '\x7F', '\xFF'}) {
      std::string bytes = file;
      bytes[place] = wrong;
      play(bytes);
    }
  }
  rex::Log("music").set_level(spdlog::level::info);
  // The stream that played all the damaged files still has to play a whole one.
  play(file);
  EXPECT_EQ(time.stream.Status(), Stream::State::Playing);
}

}  // namespace
}  // namespace title
