// For tests that hear music, by a time of their own and from a disk that is as slow as they want it.
#pragma once

#include <algorithm>
#include <array>
#include <chrono>
#include <cmath>
#include <string>
#include <vector>

#include "runtime/audio/listener.h"
#include "runtime/audio/ticker.h"
#include "runtime/console/transfer.h"
#include "title/engine/files/game_files_test_util.h"

namespace title {

class HeardMusic {
 public:
  /// The disk gives what was asked for once in so many milliseconds.
  explicit HeardMusic(uint32_t speakers = 2, int diskTime = 1)
      : listener_(speakers), disk_(std::chrono::milliseconds(diskTime), console::RunHeldTransfers) {
    console::HoldTransfers(true);
  }
  ~HeardMusic() { console::HoldTransfers(false); }

  void Pass(double seconds) {
    const audio::Listener::Sound sound = Skip(seconds);
    for (size_t i = 0; i < sound.size(); ++i) heard_[i].insert(heard_[i].end(), sound[i].begin(), sound[i].end());
  }
  /// What is heard meanwhile isn't kept.
  audio::Listener::Sound Skip(double seconds) {
    constexpr double kBlocks = audio::kSampleRate / 256.;  // a second
    return listener_.Listen(static_cast<uint32_t>(std::ceil(seconds * kBlocks)));
  }

  const audio::Listener::Sound& Heard() const { return heard_; }
  /// The loudest sample that a speaker played lately.
  float Peak(double seconds, uint32_t speaker = 0) const {
    const auto sample =
        std::max_element(heard_[speaker].end() - static_cast<int>(seconds * audio::kSampleRate), heard_[speaker].end(),
                         [](float a, float b) { return std::abs(a) < std::abs(b); });
    return std::abs(*sample);
  }

  const GameFiles files;

 private:
  audio::Listener listener_;
  audio::Listener::Sound heard_;
  audio::Ticker disk_;
};

/// 16-bit samples, frame by frame.
inline std::string MakeWave(uint32_t channels, const std::vector<int16_t>& samples) {
  const auto size = static_cast<uint32_t>(samples.size() * 2);
  const std::array<uint32_t, 11> head{0x46464952,
                                      size + 36,
                                      0x45564157,
                                      0x20746D66,
                                      16,
                                      1 | channels << 16,
                                      audio::kSampleRate,
                                      audio::kSampleRate * channels * 2,
                                      channels * 2 | 16 << 16,
                                      0x61746164,
                                      size};
  std::string file(reinterpret_cast<const char*>(head.data()), sizeof head);
  return file.append(reinterpret_cast<const char*>(samples.data()), size);
}

inline std::string MakeWaveOf(uint32_t channels, double seconds, int16_t sample) {
  return MakeWave(channels, std::vector<int16_t>(size_t(seconds * audio::kSampleRate) * channels, sample));
}

}  // namespace title
