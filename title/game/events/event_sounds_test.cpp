// What is heard when an event is over.
#include <gtest/gtest.h>

#include "sample/writers/sound_bank_writer.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/sound/sound_test_util.h"
#include "title/game/events/event_slots.h"
#include "title/game/player/player.h"
#include "title/game/session/game_state.h"
#include "title/game/stages/stage_progress.h"

namespace title {
namespace {

/// Each of the three sounds has a loudness of its own.
constexpr struct {
  Sound sound;
  float loudness;
} kSounds[] = {{kSoundEventLost, 0.2f}, {kSoundEventWon, 0.4f}, {kSoundEventWonBest, 0.6f}};

// The stage's own tasks aren't created here: the test fills in stageRecord by hand, and the event
// task reads it.
class EventSoundsTest : public testing::Test {
 protected:
  EventSoundsTest() {
    GameStateReset();
    PlayerRecordsInit(0);
    TaskSystemInit(nullptr, nullptr);
    TimeScaleCreateTask();
    sample::SoundBankWriter bank;
    for (const auto& [sound, loudness] : kSounds) {
      const std::string name = std::to_string(uint32_t(sound));
      // A second of constant level: the peak that is heard then equals the loudness, and so tells
      // which sound it was.
      bank.AddWave(name, {.rate = audio::kSampleRate, .channels = {std::vector<float>(audio::kSampleRate, loudness)}});
      bank.Add(uint32_t(sound) & 0xFFFF, name);
    }
    // The file and its place in the table come before the sound task, and frames run until the
    // loading is over. Otherwise the first sound could come too early to be heard.
    heard_.files.Write("sounds/common.bin", bank.Finish());
    SoundTablesGet().bankFiles[1] = "sounds/common.bin";
    SndTaskCreate();
    SndQueueSetup();
    while (SndIsLoading()) Frame();
    Task8Create(0);
  }
  ~EventSoundsTest() {
    TaskDestroyAll();
    stageRecord = {};
  }
  void Frame() {
    FileLoaderTick();
    TaskRunFrame();
    heard_.Pass(1. / 60);
  }

  HeardTitle heard_;
};

/// The player flies between beams until the stage ends.
TEST_F(EventSoundsTest, TellHowItHasEnded) {
  // Untouched to the end, the event is won best after 60 frames but only won after 2800.
  constexpr int32_t kQuick = 60, kSlow = 2800;  // frames
  const struct {
    int frames;
    bool isTouched;
    Sound sound;
  } cases[] = {{kQuick, true, kSoundEventLost}, {kSlow, false, kSoundEventWon}, {kQuick, false, kSoundEventWonBest}};
  for (const auto& each : cases) {
    stageRecord = {.phase = StagePhase::Play, .isFlying = true, .eventStep = kNoStep};
    // The kind goes in the upper half of the id; a start of 0 leaves no distance to wait for.
    Task8StartEvent(kHazardEvent << 16, 0);
    for (int frame = 0; frame < each.frames; ++frame) Frame();
    EXPECT_TRUE(Task8AnySlotStateOver9());
    // Silence up to here shows that the peak below comes from the ending.
    EXPECT_EQ(heard_.Peak(0.5), 0);
    // The touch is set before the stage changes, so that it is known when the event is judged.
    PlayerSetFlag15(each.isTouched);
    stageRecord.isChangingStage = true;
    for (int frame = 0; frame < 20; ++frame) Frame();
    const auto* const known = std::ranges::find(kSounds, each.sound, [](const auto& one) { return one.sound; });
    EXPECT_NEAR(heard_.Peak(0.05), known->loudness, 0.02f) << "after " << each.frames << " frames";
    for (int frame = 0; frame < 200; ++frame) Frame();
    EXPECT_FALSE(Task8AnySlotActive());
  }
}

}  // namespace
}  // namespace title
