// For tests: stands in for the loudspeakers and the clock. What engines play while it exists goes nowhere but here, and
// time passes for them only while somebody listens.
#pragma once

#include <array>
#include <chrono>
#include <cstdint>
#include <vector>

#include "runtime/audio/audio.h"

namespace audio {

class Mixer;
class Ticker;

class Listener {
 public:
  /// One, two or six loudspeakers. It is made before the engine, and outlives it.
  explicit Listener(uint32_t channels = 2);
  ~Listener();
  Listener(const Listener&) = delete;

  using Sound = std::array<std::vector<float>, kMaximumChannels>;  ///< frames at kSampleRate, by loudspeaker
  /// The next blocks, of 256 frames each.
  Sound Listen(uint32_t blocks = 1);

 private:
  friend class MasteringVoice;
  friend class Ticker;
  static Listener* Current();
  void Add(Ticker& ticker);
  void Remove(Ticker& ticker);

  const uint32_t channels_;
  Mixer* mixer_ = nullptr;  // of the engine that plays
  std::vector<Ticker*> tickers_;
  std::chrono::nanoseconds time_{0};
};

}  // namespace audio
