// For tests of sounds: what one is as samples, and what other programs make of it.
#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <cstdio>
#include <cstring>
#include <string>
#include <vector>

#include "runtime/app/log.h"
#include "sample/writers/sound_writer.h"
#include "title/engine/mixer/sound_data.h"

namespace title {

using Samples = std::vector<float>;

/// While it lives, nobody is told of damaged sounds.
class NoSoundLog {
 public:
  NoSoundLog() { rex::Log("sound").set_level(spdlog::level::off); }
  ~NoSoundLog() { rex::Log("sound").set_level(level_); }

 private:
  const spdlog::level::level_enum level_ = rex::Log("sound").level();
};

inline SoundBank::Wave WaveOf(std::string_view bytes, SoundBank::Coding coding, uint8_t channels, uint32_t rate) {
  return {.name = "test",
          .bytes = {reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()},
          .coding = coding,
          .channels = channels,
          .rate = rate};
}

/// The sound's channels, up to `frames` of them. The size of the blocks changes all the time, as pitch makes it do.
inline std::vector<Samples> Decode(const SoundBank::Wave& wave, uint32_t frames = 1 << 20, bool loopsFirst = false) {
  std::vector<Samples> channels(wave.channels);
  DecodedSound sound;
  sound.Begin(ReadSound(wave, loopsFirst));
  SampleBlock block;
  for (uint32_t i = 0; !sound.IsAtEnd() && sound.PlayedFrames() < frames; ++i) {
    const uint32_t before = sound.PlayedFrames();
    block.frames = std::min(frames - before, 1 + i * 37 % SampleBlock::kMaxFrames);
    sound.Render(block);
    for (uint32_t channel = 0; channel < wave.channels; ++channel) {
      const float* samples = block.samples[channel].data();
      channels[channel].insert(channels[channel].end(), samples, samples + (sound.PlayedFrames() - before));
    }
  }
  return channels;
}

/// The sound as the only one of a table.
inline std::string InTable(const std::string& chunk) {
  sample::UtfWriter table("chunks", {"data"});
  table.Add({sample::UtfData{chunk}});
  return table.Finish();
}

/// A table with samples as they are.
inline std::string MakePcmTable(const sample::Recording& recording) {
  const auto channels = static_cast<uint32_t>(recording.channels.size());
  std::string chunk(44, '\0');
  const auto set = [&chunk](size_t place, uint32_t number) { std::memcpy(&chunk[place], &number, sizeof number); };
  set(22, channels);
  set(24, recording.rate);
  set(32, 2 * channels);
  set(40, 2 * channels * recording.Frames());
  for (uint32_t i = 0; i < recording.Frames(); ++i) {
    for (const auto& samples : recording.channels) {
      const auto sample = static_cast<int16_t>(samples[i] * 32767);
      chunk.append(reinterpret_cast<const char*>(&sample), sizeof sample);
    }
  }
  return InTable(chunk);
}

/// How far the noise lies below the signal, in decibels.
inline double SignalToNoise(std::span<const float> expected, std::span<const float> samples) {
  EXPECT_LE(expected.size(), samples.size());
  double signal = 0, noise = 0;
  for (size_t i = 0; i < std::min(expected.size(), samples.size()); ++i) {
    signal += expected[i] * expected[i];
    noise += (expected[i] - samples[i]) * (expected[i] - samples[i]);
  }
  return 10 * std::log10(signal / noise);
}

/// What the command writes.
inline std::string OutputOf(const std::string& command) {
  std::string output;
  FILE* pipe = popen(command.c_str(), "r");
  char bytes[4096];
  for (size_t count; (count = fread(bytes, 1, sizeof(bytes), pipe)) > 0;) output.append(bytes, count);
  EXPECT_EQ(pclose(pipe), 0) << command;
  return output;
}
inline Samples SamplesOf(const std::string& command) {
  const std::string bytes = OutputOf(command);
  Samples samples(bytes.size() / sizeof(float));
  std::memcpy(samples.data(), bytes.data(), samples.size() * sizeof(float));
  return samples;
}

/// A command that writes sound in Layer II.
inline std::string Layer2Command(uint32_t rate, const std::string& sound) {
  const std::string hertz = std::to_string(rate);
  return "sox -V1 -R -n -r " + hertz + " -b 16 -e signed -c 1 -t raw - " + sound +
         " | twolame --quiet --raw-input --samplerate " + hertz + " --channels 1 -m mono -b 96 - -";
}

/// A header as compressed sounds have it, then the frames, and the mark of their end.
inline std::string WithHeader(const std::string& frames, uint32_t rate, uint32_t count) {
  std::string bytes{"\x80\0\0\x16\0\0\0\x01", 8};
  for (const uint32_t word : {rate, count}) {
    for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(word >> shift);
  }
  bytes += std::string{"\0\0\x06\0\0\0\0\0\0\0", 10};
  return bytes + frames + std::string{"\x80\x01\0\x0C", 4} + std::string(12, '\0');
}

}  // namespace title
