#include "sample/recordings.h"

#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "title/engine/music/pcm_files.h"

namespace sample {
namespace {

Recording ReadWave(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  const std::string text{std::istreambuf_iterator<char>(file), {}};
  const std::span bytes(reinterpret_cast<const uint8_t*>(text.data()), text.size());
  title::StreamHeader header;
  if (bytes.size() < 16 || title::ReadPcmHeader(bytes, header) != title::HeaderState::Read) {
    throw std::runtime_error("no recording: " + path);
  }
  std::vector<int16_t> samples(header.frames * header.channels);
  title::DecodePcm(header.coding, header.channels, bytes.subspan(header.dataOffset, samples.size() * 2),
                   samples.data());

  Recording recording{.rate = header.rate, .channels{header.channels, std::vector<float>(header.frames)}};
  for (size_t i = 0; i < samples.size(); ++i) {
    recording.channels[i % header.channels][i / header.channels] = samples[i] / 32768.0f;
  }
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
  const Recording tail = ReadWave(path + ".tail.wav");
  for (size_t channel = 0; channel < music.channels.size(); ++channel) {
    std::vector<float>& samples = music.channels[channel];
    for (uint32_t i = 0; i < tail.Frames(); ++i) samples.push_back(samples[i] + tail.channels[channel][i]);
  }
  music.loop = {tail.Frames(), music.Frames()};
  return music;
}

}  // namespace sample
