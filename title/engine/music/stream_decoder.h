// Makes samples of a stream's bytes, whatever form they have.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <span>
#include <utility>

#include "title/engine/mixer/adpcm_decoder.h"
#include "title/engine/music/byte_queue.h"
#include "title/engine/music/stream_header.h"

namespace title {

/// Without it some 4-bit samples are only noise. It changes their scales, block by block.
struct StreamKey {
  uint16_t value = 0, factor = 0, addend = 0;

  bool operator==(const StreamKey&) const = default;
};

class StreamDecoder {
 public:
  enum class State { Header, Data, Ended, Failed };
  using Frame = std::array<int16_t, StreamHeader::kMaxChannels>;  ///< a single channel has the first sample alone

  /// Starts afresh with the bytes that the queue gets from now on.
  void Begin(ByteQueue& input, const StreamKey& key = {});
  /// The same for bytes that have no header in front.
  void Begin(ByteQueue& input, const StreamHeader& header, const StreamKey& key = {});
  /// Looks for the header, until it is complete. `areAll`: the queue gets no more bytes.
  State ReadHeader(bool areAll);
  const StreamHeader& Header() const { return header_; }
  /// The bytes of the loop won't come again.
  void DropLoop() { header_.loop.reset(); }
  /// Off: at the next end of its loop the stream plays on, and needs the bytes behind it.
  void SetLooping(bool isLooping) { isLooping_ = isLooping; }
  /// The queue has got its last byte.
  void EndInput() { isInputEnded_ = true; }

  /// Fills the frames as far as the input allows, and returns how many. A stream that loops wants the bytes of its loop
  /// again and again.
  uint32_t Decode(std::span<Frame> frames);
  State Status() const { return state_; }

  // The engine offers these as well; this game needs none of them.

  // Adds to the frames of silence that come next, or to those of the sound that are left out.
  void InsertSilence(uint32_t frames) { silence_ += frames; }
  void Skip(uint32_t frames) { skipped_ += frames; }

  /// Both channels play a mix of the two. Only of 4-bit samples.
  void SetDownmix(bool isMixed) { isMixed_ = isMixed; }
  /// Is told of each step: how many bytes it took, and how many frames it made of them.
  using Progress = std::function<void(uint32_t bytes, uint32_t frames)>;
  void SetProgress(Progress progress) { progress_ = std::move(progress); }

 private:
  static constexpr uint32_t kBlockFrames = AdpcmBlock::kFrames;

  struct History {
    int32_t latest, previous;
  };
  /// What the next block goes on from. A loop has it again at its start.
  struct Memory {
    std::array<History, StreamHeader::kMaxChannels> histories;
    uint32_t key;
    uint32_t framesLeft;
  };

  void BeginData();
  bool DecodeBlock();
  uint32_t DecodeAdpcm();
  uint32_t DecodePlain();
  void MixChannels();
  void Take(uint32_t bytes);

  ByteQueue* input_ = nullptr;
  bool isInputEnded_ = false;
  State state_ = State::Ended;
  StreamHeader header_;
  StreamKey key_;
  bool isLooping_ = true, isMixed_ = false;
  Progress progress_;

  uint32_t place_ = 0;  // of the next byte, from the first of the header
  AdpcmPredictor predictor_{};
  Memory memory_{}, loopMemory_{};

  std::array<Frame, kBlockFrames> block_;
  uint32_t blockBegin_ = 0, blockEnd_ = 0;  // frames that weren't asked for yet
  uint32_t silence_ = 0, skipped_ = 0;      // frames that are still to come, or to be left out
};

}  // namespace title
