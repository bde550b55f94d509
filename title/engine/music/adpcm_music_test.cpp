#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "runtime/app/log.h"
#include "sample/sound_writer.h"
#include "title/engine/mixer/sound_test_util.h"
#include "title/engine/music/music_test_util.h"
#include "title/engine/music/stream_test_util.h"

namespace title {
namespace {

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
  EXPECT_EQ(DecodeStream(file + std::string(100, '\1')).samples.size(), 2 * 608u);
}

TEST(AdpcmMusic, IsRefusedWhenItNeedsAKey) {
  std::string file = sample::EncodeSound(MakeTones(32000, 600, {440}));
  EXPECT_EQ(DecodeStream(file).state, StreamDecoder::State::Ended);
  file[18] = 4;
  file[19] = 16;
  EXPECT_EQ(DecodeStream(file).state, StreamDecoder::State::Failed);
}

void Set(std::string& file, size_t place, uint32_t number) {
  for (int i = 0; i < 4; ++i) file[place + i] = static_cast<char>(number >> (24 - 8 * i));
}

TEST(AdpcmMusic, RepeatsItsLoopOnTheSample) {
  constexpr size_t kStartFrame = 28, kEndFrame = 36, kEndByte = 40;  // places in the header
  sample::Recording recording = MakeTones(48000, 30000, {300, 700});
  recording.loop = {1000, 1000 + 480 * 32};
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
    const auto& heard = time.Heard();
    size_t begin = 0;
    while (heard[0][begin] == 0) ++begin;
    --begin;  // the tones begin with 0
    uint32_t frame = 0;
    float steepest = 0;
    for (size_t i = begin; i < heard[0].size(); ++i) {
      for (int channel = 0; channel < 2; ++channel)
        ASSERT_FLOAT_EQ(heard[channel][i], once.samples[2 * frame + channel] / 32768.f) << i << " is " << frame;
      if (i > begin) steepest = std::max(steepest, std::abs(heard[1][i] - heard[1][i - 1]));
      if (++frame == end) frame = start;
    }
    EXPECT_LT(steepest, later + earlier ? 1 : 0.05f);  // no seam
  }
}

TEST(AdpcmMusic, IsAsLoudAsItsHeaderWants) {
  constexpr size_t kHeaderBytes = 56, kLevel = 48;  // the level's place in the header
  std::string file = sample::EncodeSound(MakeTones(48000, 48000, {300}));
  const size_t dataOffset = uint8_t(file[3]) + 4u;
  file.insert(dataOffset, std::string(4, '\0') + "AINF" + std::string(kHeaderBytes - dataOffset - 8, '\0'));
  file[3] = kHeaderBytes - 4;
  for (const auto& [level, peak] : {std::pair(0, 0.5f), {-60, 0.25f}, {32767, 1.f}}) {  // the last one is damaged
    file[kLevel] = static_cast<char>(level >> 8);
    file[kLevel + 1] = static_cast<char>(level);
    HeardStream time;
    time.files.Write("a.adx", file);
    time.stream.Play("game:\\a.adx");
    time.Pass(0.2);
    EXPECT_NEAR(time.Peak(0.1), peak, peak / 50);
    time.stream.SetVolume(0);
    time.Pass(0.1);
    EXPECT_NEAR(time.Peak(0.05), peak, peak / 50);
  }
}

TEST(AdpcmMusic, SurvivesDamage) {
  sample::Recording recording = MakeTones(48000, 600, {300});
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
  play(file);
  EXPECT_EQ(time.stream.Status(), Stream::State::Playing);
}

}  // namespace
}  // namespace title
