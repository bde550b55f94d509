/*
 * Turns rendered wave files into float samples per channel and arranges how they loop.
 * ReadRecording and ReadMusic both rely on ReadWave, but treat what sounds on after the end
 * differently: the first folds it into the loop, the second appends a new beginning that contains
 * it. Encoded music is passed on as plain bytes.
 */
#include "sample/recordings.h"

#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>

namespace sample {
namespace {

// A missing file gives an empty string; ReadWave then refuses it, because the coding in its zeroed
// header isn't 1.
std::string ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

/// Of a wave file as Csound writes it.
struct WaveHeader {
  char riff[20];
  uint16_t coding, channels;
  uint32_t rate, bytesPerSecond;
  uint16_t frameBytes, bits;
  char data[4];
  uint32_t dataBytes;
};
// The file's bytes are copied straight over the struct, so padding would shift the fields.
static_assert(sizeof(WaveHeader) == 44);

Recording ReadWave(const std::string& path) {
  const std::string file = ReadFile(path);
  WaveHeader header{};
  file.copy(reinterpret_cast<char*>(&header), sizeof header);
  if (header.coding != 1 || header.bits != 16 || header.dataBytes > file.size() - sizeof header) {
    throw std::runtime_error("no recording: " + path);
  }
  std::vector<int16_t> samples(header.dataBytes / sizeof(int16_t));
  file.copy(reinterpret_cast<char*>(samples.data()), samples.size() * sizeof(int16_t), sizeof header);

  const size_t channels = header.channels, frames = samples.size() / channels;
  Recording recording{.rate = header.rate, .channels{channels, std::vector<float>(frames)}};
  // Samples of the channels alternate: in stereo, sample 5 is frame 2 of channel 1. Dividing maps
  // -32768 to -1.
  for (size_t i = 0; i < samples.size(); ++i) recording.channels[i % channels][i / channels] = samples[i] / 32768.0f;
  return recording;
}

}  // namespace

Recording ReadRecording(const std::string& name) {
  const std::string path = RECORDINGS "/" + name;
  if (!std::filesystem::exists(path + ".loop.wav")) return ReadWave(path + ".wav");

  Recording recording = ReadWave(path + ".loop.wav");
  recording.loop = {0, recording.Frames()};
  if (std::filesystem::exists(path + ".tail.wav")) {
    const Recording tail = ReadWave(path + ".tail.wav");
    for (size_t channel = 0; channel < recording.channels.size(); ++channel) {
      for (uint32_t i = 0; i < tail.Frames(); ++i) {
        // The tail wraps around, even several times: with a loop of 100 frames, frame 230 of the
        // tail is added to frame 30.
        recording.channels[channel][i % recording.Frames()] += tail.channels[channel][i];
      }
    }
  }
  return recording;
}

Recording ReadMusic(const std::string& name) {
  const std::string path = RECORDINGS "/music/" + name + "/" + name;
  if (!std::filesystem::exists(path + ".loop.wav")) return ReadWave(path + ".wav");

  Recording music = ReadWave(path + ".loop.wav");
  // Here a loop needs its tail; ReadWave throws without one.
  const Recording tail = ReadWave(path + ".tail.wav");
  for (size_t channel = 0; channel < music.channels.size(); ++channel) {
    std::vector<float>& samples = music.channels[channel];
    for (uint32_t i = 0; i < tail.Frames(); ++i) samples.push_back(samples[i] + tail.channels[channel][i]);
  }
  // With a loop of 1000 frames and a tail of 200, frames 1000 to 1199 repeat the beginning with
  // the tail on top, and playing goes on at 200.
  music.loop = {tail.Frames(), music.Frames()};
  return music;
}

std::string ReadEncodedMusic(const std::string& name) { return ReadFile(RECORDINGS "/encoded/" + name + ".snd"); }

}  // namespace sample
