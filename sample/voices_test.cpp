// Listens to a whole game: can everybody be understood who speaks while the player fights?
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <span>
#include <vector>

#include "title/engine/math/random.h"
#include "title/engine/mixer/band_filter.h"
#include "title/engine/sound/sound.h"
#include "title/game/flow/game_pilot_test_util.h"
#include "title/game/flow/sample_title_test_util.h"

namespace sample {
namespace {

/// Energies of a frame, in the band that speech needs.
struct Moment {
  double voice = 0, rest = 0;
};

class VoicesOfTheGame : public title::SampleTitle {
 protected:
  static constexpr uint32_t kLoudspeakers = 6, kCenter = 2;

  VoicesOfTheGame() : SampleTitle(kLoudspeakers) {}

  /// The next frame, with voices alone on the loudspeaker in the middle.
  Moment Hear() {
    title::SndSetSpeechInCenter(true);
    audio::Listener::Sound sound = Listen(1);
    Moment moment;
    for (uint32_t i = 0; i < kLoudspeakers; ++i) {
      band_.Filter(histories_[i], sound[i]);
      double& energy = i == kCenter ? moment.voice : moment.rest;
      for (const float sample : sound[i]) energy += sample * sample;
    }
    return moment;
  }

 private:
  const title::BandFilter band_{audio::kSampleRate, 300, 3400};
  std::array<title::BandFilter::History, kLoudspeakers> histories_{};
};

/// How many decibels a line lies above the rest. Its pauses don't count.
double Clearness(std::span<const Moment> line) {
  const double loudest = std::ranges::max(line, {}, &Moment::voice).voice;
  Moment sum;
  for (const Moment& moment : line) {
    if (moment.voice < loudest / 30) continue;
    sum.voice += moment.voice;
    sum.rest += moment.rest;
  }
  return 10 * std::log10(sum.voice / sum.rest);
}

TEST_F(VoicesOfTheGame, AreUnderstoodOverTheFight) {
  constexpr size_t kLongest = 15 * 60 * 60;
  ASSERT_TRUE(ReachFlight());
  title::RandSeed(1);
  title::GamePilot pilot(keyboard(), 0);
  std::vector<Moment> game;
  while (title::GameStateGetStep() != title::kStepNone && game.size() < kLongest && !HasFatalFailure()) {
    pilot.Act();
    game.push_back(Hear());
  }

  constexpr double kVoice = 2;  // a few effects are in the middle, too, but softer or shorter
  constexpr int kPause = 15;    // longer than any within a line, and shorter than each line
  int lines = 0;
  const auto isSilent = [](const Moment& moment, bool) { return moment.voice < kVoice; };
  for (auto start = game.begin();;) {
    start = std::ranges::find_if(start, game.end(), [](const Moment& moment) { return moment.voice >= kVoice; });
    if (start == game.end()) break;
    const auto end = std::search_n(start, game.end(), kPause, true, isSilent);
    if (end - start > kPause) {
      EXPECT_GT(Clearness({start, end}), 1) << (start - game.begin()) / 60 << " seconds after the start";
      ++lines;
    }
    start = end;
  }
  EXPECT_GT(lines, 50);
}

}  // namespace
}  // namespace sample
