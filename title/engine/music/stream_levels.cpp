/*
 * Works out how loud each channel of a stream is on each speaker. GainsOf goes through all pairs,
 * and for each GainOf takes the first thing that is set: a level for this very pair, then the
 * levels by speaker, then the channel's place. Setting levels of either kind ends the effect of
 * later calls of SetPlace.
 */
#include "title/engine/music/stream_levels.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numbers>

namespace title {
namespace {

enum Speaker : uint32_t { kFrontLeft, kFrontRight, kRearLeft, kRearRight, kCenter, kLowFrequency };

/// As the audio engine counts them.
constexpr std::array<uint32_t, StreamLevels::kSpeakers> kEngineSpeakers{0, 1, 4, 5, 2, 3};

/// A sound between two speakers is as loud as on one of them.
float GainAt(int32_t place, int32_t speaker) {
  constexpr int32_t kReach = StreamLevels::kRight;
  const int32_t nearness = std::max(kReach - std::abs(place - speaker), 0);
  // Place 5 is 10 steps near the center and 5 near the right: sin 60° = 0.87 and sin 30° = 0.5,
  // whose squares add up to 1.
  return std::sin(std::numbers::pi_v<float> / 2 * static_cast<float>(nearness) / kReach);
}

}  // namespace

// -60 gives 10^-0.3, about 0.5.
float GainOfLevel(int32_t level) { return level > kSilentLevel ? std::pow(10.f, static_cast<float>(level) / 200) : 0; }

void StreamLevels::Set(const BySpeaker& levels) {
  arePlacesFixed_ = true;
  bySpeaker_ = levels;
  // Single levels go before those by speaker, so older ones would hide the new levels.
  single_ = {};
}

void StreamLevels::Set(uint32_t channel, uint32_t speaker, int32_t level) {
  arePlacesFixed_ = true;
  if (channel < single_.size() && speaker < kSpeakers) single_[channel][speaker] = level;
}

void StreamLevels::SetPlace(uint32_t channel, int32_t place) {
  if (arePlacesFixed_ || channel >= places_.size()) return;
  // kApart lies outside of the range, and clamping would make it kLeft.
  places_[channel] = place == kApart ? kApart : std::clamp(place, kLeft, kRight);
}

StreamLevels::Gains StreamLevels::GainsOf(const StreamHeader& stream) const {
  Gains gains{};
  for (uint32_t speaker = 0; speaker < kSpeakers; ++speaker) {
    for (uint32_t channel = 0; channel < stream.channels; ++channel) {
      // Rows are as long as the stream has channels, not kMaxChannels: rear left of channel 1 of 2
      // is at 4 * 2 + 1 = 9.
      gains[kEngineSpeakers[speaker] * stream.channels + channel] = GainOf(stream, channel, speaker);
    }
  }
  return gains;
}

float StreamLevels::GainOf(const StreamHeader& stream, uint32_t channel, uint32_t speaker) const {
  if (const std::optional<int32_t> level = single_[channel][speaker]) return GainOfLevel(*level);
  if (!bySpeaker_) return GainByPlace(stream, channel, speaker);
  if (speaker == kLowFrequency) return 0;
  const float gain = GainOfLevel((*bySpeaker_)[speaker]);
  if (stream.channels == 1) return gain;
  if (speaker == kCenter) return gain / 2;
  return speaker % 2 == channel ? gain : 0;
}

float StreamLevels::GainByPlace(const StreamHeader& stream, uint32_t channel, uint32_t speaker) const {
  const int32_t apart = stream.channels == 1 ? 0 : channel ? kRight : kLeft;
  // The sum may lie beyond the speakers: at 20 the right one still has sin 60°.
  const int32_t place = (places_[channel] == kApart ? apart : places_[channel]) + stream.places[channel];
  if (speaker == kFrontLeft) return GainAt(place, kLeft);
  if (speaker == kFrontRight) return GainAt(place, kRight);
  return speaker == kCenter ? GainAt(place, 0) : 0;
}

}  // namespace title
