/*
 * Plays the engine through the sound task and measures what is heard. The fixture writes a bank
 * with one looped tone, waits until it is loaded and sets up a flying local player; each frame
 * then runs the sound update, the tasks and the heard output in that order. The test compares the
 * counted pitch with the throttle and expects silence once the player has declined to continue.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "sample/writers/sound_bank_writer.h"
#include "title/engine/core/display_test_util.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/sound/sound_test_util.h"
#include "title/game/player/player.h"
#include "title/game/player/player_record.h"
#include "title/game/player/player_steps.h"

namespace title {
namespace {

/// The engine is a tone of 500 Hz at cruise speed, and half an octave lower or higher at the ends of the throttle.
class AircraftSounds : public testing::Test {
 protected:
  AircraftSounds() {
    sample::Recording tone{.rate = audio::kSampleRate, .channels = {std::vector<float>(9600)}, .loop = {{0, 9600}}};
    // A period takes 96 samples, so the loop of 9600 holds 100 whole ones and joins without a
    // jump.
    for (uint32_t i = 0; i < 9600; ++i) tone.channels[0][i] = 0.5f * std::sin(i * std::numbers::pi_v<float> / 48);
    sample::SoundBankWriter bank;
    bank.AddWave("engine", tone);
    // The curve's places are the pitches 0, 126 and 255 in thousandths, which the throttles -1, 0
    // and 1 give.
    bank.Add(kSoundEngine, "engine",
             {.curves = {{sample::CurveTarget::Pitch, {{0, -600}, {0.126f, 0}, {0.255f, 600}}}}});
    heard_.files.Write("sounds/engines.bin", bank.Finish());
    SoundTablesGet().bankFiles[0] = "sounds/engines.bin";
    TaskSystemInit(nullptr, nullptr);
    SndTaskCreate();
    SndQueueSetup();
    for (; SndIsLoading(); heard_.Pass(1. / 60)) FileLoaderTick();
    PlayerRecordsInit(0);
    player_.flags |= kPlayerLocal;
    player_.mode = PlayerMode::Flies;
    player_.displayedShield = player_.shieldMax = 100;
  }
  ~AircraftSounds() override { TaskDestroyAll(); }

  void Fly(int frames) {
    for (; frames > 0; --frames) {
      PlayerSoundUpdate(player_);
      display_.Work(1e6 / 60);
      TaskRunFrame();
      heard_.Pass(1. / 60);
    }
  }
  /// Of the last half second.
  float Pitch() const {
    const std::vector<float>& left = heard_.Heard()[0];
    int rises = 0;
    for (size_t i = left.size() - audio::kSampleRate / 2; i < left.size(); ++i)
      rises += left[i - 1] < 0 && left[i] >= 0;
    // Rises in half a second times two are hertz, so a result is exact to about 2 Hz.
    return rises * 2.f;
  }

  TestDisplay display_;
  HeardTitle heard_;
  PlayerRecord& player_ = PlayerCurrent();
};

TEST_F(AircraftSounds, TheEngineFollowsTheThrottle) {
  for (const float throttle : {-1.f, 0.f, 1.f}) {
    player_.throttle = throttle;
    Fly(60);
    EXPECT_NEAR(Pitch(), 500 * std::exp2(throttle / 2), 5) << throttle;
  }
  player_.continueState = ContinueState::Declined;
  Fly(30);
  EXPECT_EQ(heard_.Peak(0.1), 0) << "it has stopped";
}

}  // namespace
}  // namespace title
