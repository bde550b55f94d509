// The voices of the engine and the thread-safe way to them: the thread that mixes never waits for one that changes
// them.
#pragma once

#include <array>
#include <atomic>
#include <chrono>
#include <cstdint>

#include "runtime/audio/audio.h"
#include "runtime/audio/limiter.h"
#include "runtime/audio/resampler.h"

namespace audio {

class SourceVoice;

inline constexpr std::chrono::nanoseconds kBlockTime{std::nano::den * kBlockFrames / kSampleRate};

class Mixer {
 public:
  /// False when there are too many.
  bool Add(SourceVoice* voice);
  ~Mixer();

  /// The voice isn't mixed any more when this returns. What it plays fades within a block, so that nothing clicks.
  void Remove(SourceVoice* voice);
  void DestroyVoices();

  /// What the title changed before this call has reached the thread that mixes when this returns.
  void FinishBlock() const;

  void CommitChanges() { ++commits_; }
  uint64_t Commits() const { return commits_; }

  /// Fills the next block. One thread at a time does this.
  void Mix(Block& block);

 private:
  /// The last block of a voice that has gone, until it is mixed.
  struct Tail {
    Block samples{};
    Tail* next = nullptr;
  };

  std::array<std::atomic<SourceVoice*>, kMaximumVoices> voices_{};
  std::atomic<Tail*> tails_{nullptr};
  std::atomic<uint64_t> commits_{0};
  std::atomic<uint32_t> turns_{0};  // odd while a block is mixed
  Limiter limiter_;                 // of the thread that mixes
};

}  // namespace audio
