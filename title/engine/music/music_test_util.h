// For the tests of music: streams that are decoded without playing them.
#pragma once

#include <cmath>
#include <fstream>
#include <iterator>
#include <string>
#include <string_view>
#include <vector>

#include "sample/writers/sound_writer.h"
#include "title/engine/music/packet_file.h"
#include "title/engine/music/stream_decoder.h"

namespace title {

inline std::string ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

/// As music files have it: a tone that rises, higher for each number.
inline std::string MakeMusic(uint32_t frames, int number, uint32_t rate = 48000) {
  sample::Recording recording{.rate = rate, .channels = {std::vector<float>(frames)}};
  for (uint32_t i = 0; i < frames; ++i) {
    const float time = float(i) / float(rate);
    recording.channels[0][i] = 0.3f * std::sin(time * (500 * float(number) + 100 * time));
  }
  return sample::EncodeSound(recording);
}

struct SplitFile {
  PacketFile::State state;
  std::vector<std::string> streams;
};

/// Gives the streams what the file has for each, which they take piece by piece.
inline SplitFile SplitIntoStreams(std::span<const uint8_t> file, uint32_t wanted = PacketFile::kMaxStreams) {
  constexpr uint32_t kPiece = 5000;
  PacketFile packets;
  packets.Open(file, wanted);
  SplitFile result;
  for (bool isOver = false; !isOver;) {
    packets.Step();
    result.state = packets.Status();
    isOver = result.state != PacketFile::State::Reading;
    result.streams.resize(packets.Streams());
    for (uint32_t i = 0; i < packets.Streams(); ++i) {
      ByteQueue& queue = packets.Queue(i);
      const auto piece = queue.Bytes().first(std::min(queue.Count(), kPiece));
      result.streams[i].append(reinterpret_cast<const char*>(piece.data()), piece.size());
      queue.Skip(static_cast<uint32_t>(piece.size()));
      isOver = isOver && piece.empty();
    }
  }
  return result;
}

struct DecodedStream {
  StreamDecoder::State state;
  StreamHeader header;
  std::vector<int16_t> samples;  ///< frame by frame

  std::string_view Bytes() const { return {reinterpret_cast<const char*>(samples.data()), samples.size() * 2}; }
};

/// Of a file that comes in small pieces, as from a slow disk. No loop is followed.
inline DecodedStream DecodeStream(std::string_view file) {
  constexpr size_t kPiece = 333;
  ByteQueue queue(100000);
  StreamDecoder decoder;
  decoder.Begin(queue);
  DecodedStream result{.state = StreamDecoder::State::Header};
  while (result.state < StreamDecoder::State::Ended) {
    const size_t size = std::min({kPiece, file.size(), size_t{queue.Room()}});
    queue.Add(std::span(reinterpret_cast<const uint8_t*>(file.data()), size));
    file.remove_prefix(size);
    if (result.state == StreamDecoder::State::Header &&
        decoder.ReadHeader(file.empty()) == StreamDecoder::State::Data) {
      decoder.DropLoop();
    }
    if (file.empty()) decoder.EndInput();
    std::array<StreamDecoder::Frame, 100> frames;
    while (const uint32_t count = decoder.Decode(frames)) {
      for (uint32_t i = 0; i < count; ++i) {
        result.samples.insert(result.samples.end(), frames[i].begin(), frames[i].begin() + decoder.Header().channels);
      }
    }
    result.state = decoder.Status();
  }
  result.header = decoder.Header();
  return result;
}

}  // namespace title
