// How loud the channels of a stream are on each loudspeaker.
#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "title/engine/music/stream_header.h"

namespace title {

/// What a level means: tenths of a decibel, from silence to 0.
constexpr int32_t kSilentLevel = -960;
float GainOfLevel(int32_t level);

/// At first each channel has a place between left and right. Once levels were set, places have no effect.
class StreamLevels {
 public:
  static constexpr uint32_t kSpeakers = 6;  ///< front left and right, rear left and right, center, low frequency
  /// The low-frequency speaker has none.
  using BySpeaker = std::array<int32_t, kSpeakers - 1>;

  /// Of two channels the left one plays on the speakers of the left, the right one on the others, both in the center.
  void Set(const BySpeaker& levels);
  void Set(uint32_t channel, uint32_t speaker, int32_t level);

  static constexpr int32_t kLeft = -15, kRight = 15;
  /// Two channels: left and right. One: in the center.
  static constexpr int32_t kApart = -128;
  void SetPlace(uint32_t channel, int32_t place);

  /// By the audio engine's speakers, then channels.
  using Gains = std::array<float, kSpeakers * StreamHeader::kMaxChannels>;
  Gains GainsOf(const StreamHeader& stream) const;

 private:
  float GainOf(const StreamHeader& stream, uint32_t channel, uint32_t speaker) const;
  float GainByPlace(const StreamHeader& stream, uint32_t channel, uint32_t speaker) const;

  template <class T>
  using ByChannel = std::array<T, StreamHeader::kMaxChannels>;

  ByChannel<int32_t> places_{kApart, kApart};
  bool arePlacesFixed_ = false;
  std::optional<BySpeaker> bySpeaker_;
  ByChannel<std::array<std::optional<int32_t>, kSpeakers>> single_;
};

}  // namespace title
