// For the tests of music: streams that are decoded without playing them.
#pragma once

#include <fstream>
#include <iterator>
#include <string>
#include <string_view>
#include <vector>

#include "title/engine/music/stream_decoder.h"

namespace title {

inline std::string ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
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
