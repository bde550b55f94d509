// Makes samples of a stream's bytes, whatever form they have.
#pragma once

#include <array>
#include <cstdint>
#include <span>

#include "title/engine/mixer/adpcm_decoder.h"
#include "title/engine/music/byte_queue.h"
#include "title/engine/music/stream_header.h"

namespace title {

class StreamDecoder {
 public:
  enum class State { Header, Data, Ended, Failed };
  using Frame = std::array<int16_t, StreamHeader::kMaxChannels>;  ///< a single channel has the first sample alone

  /// Starts afresh with the bytes that the queue gets from now on.
  void Begin(ByteQueue& input);
  /// Looks for the header, until it is complete. `areAll`: the queue gets no more bytes.
  State ReadHeader(bool areAll);
  const StreamHeader& Header() const { return header_; }
  /// The bytes of the loop won't come again.
  void DropLoop() { header_.loop.reset(); }
  /// The queue has got its last byte.
  void EndInput() { isInputEnded_ = true; }

  /// Fills the frames as far as the input allows, and returns how many. A stream that loops wants the bytes of its loop
  /// again and again.
  uint32_t Decode(std::span<Frame> frames);
  State Status() const { return state_; }

 private:
  static constexpr uint32_t kBlockFrames = AdpcmBlock::kFrames;

  struct History {
    int32_t latest, previous;
  };

  bool DecodeBlock();
  uint32_t DecodeAdpcm();
  uint32_t DecodePlain();

  ByteQueue* input_ = nullptr;
  bool isInputEnded_ = false;
  State state_ = State::Ended;
  StreamHeader header_;

  uint32_t place_ = 0;       // of the next byte, from the first of the header
  uint32_t framesLeft_ = 0;  // of a stream that doesn't loop
  AdpcmPredictor predictor_{};
  std::array<History, StreamHeader::kMaxChannels> histories_{}, loopHistories_{};

  std::array<Frame, kBlockFrames> block_;
  uint32_t blockBegin_ = 0, blockEnd_ = 0;  // frames that weren't asked for yet
};

}  // namespace title
