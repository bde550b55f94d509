/*
 * Plays effects through the sound functions and measures what comes out of the loudspeakers. The
 * fixture writes banks, an archive and a list of names as files, points the sound tables at them,
 * and starts the sound task and the queue. Time moves only when a test lets it, mostly through
 * Frame, which runs the loader and the tasks and then lets a sixtieth of a second be heard.
 * Loudness is given in units of one test tone, so 1 is a single sound at full volume and 2 are two
 * together.
 */
#include "title/engine/sound/sound_queue.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <numbers>
#include <thread>

#include "runtime/app/log.h"
#include "sample/writers/data_block_writer.h"
#include "sample/writers/sound_archive_writer.h"
#include "sample/writers/sound_bank_writer.h"
#include "title/engine/core/display_test_util.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/sound/sound_test_util.h"

namespace title {
namespace {

// The upper half is the bank's slot: kEngine is cue 2 of slot 0, the same hum as kHum, but another
// sound to the queue.
constexpr Sound kBlip{0x10001}, kHum{0x10002}, kBend{0x10003}, kStreamed{0x10004}, kEngine{2}, kNowhere{0x10099},
    kNoBank{0x70001};
constexpr float kTone = 0.25f;

sample::Recording Tone(float seconds, bool isLooped) {
  const auto frames = static_cast<uint32_t>(seconds * audio::kSampleRate);
  sample::Recording recording{.rate = audio::kSampleRate, .channels = {std::vector<float>(frames)}};
  for (uint32_t i = 0; i < frames; ++i) {
    // One swing takes 96 samples, so 500 in a second at a rate of 48000. A tenth of a second holds
    // 50 whole swings, and the loop closes without a jump.
    recording.channels[0][i] = kTone * std::sin(i * 2 * std::numbers::pi_v<float> / 96);
  }
  if (isLooped) recording.loop = {0, frames};
  return recording;
}

class Effects : public testing::Test {
 protected:
  Effects() {
    sample::SoundBankWriter bank;
    bank.AddWave("blip", Tone(0.1f, false));
    bank.AddWave("hum", Tone(0.1f, true));
    bank.Add(1, "blip");
    bank.Add(2, "hum", {.release = 20});
    // From 0 to 1 the control raises the pitch by 1200, which is an octave: 500 swings become
    // 1000.
    bank.Add(3, "bend", {.wave = "hum", .release = 20, .curves = {{sample::CurveTarget::Pitch, {{0, 0}, {1, 1200}}}}});
    bank.AddStreamedWave("long", Tone(3, false));
    bank.Add(4, "long");
    sample::SoundArchiveWriter archive;
    archive.Add("long", sample::EncodeStreamedEffect(Tone(3, false)));
    // The queue derives this name from that of the bank in slot 1, so the two must match.
    time_.files.Write("sounds/common-streams.archive", archive.Finish());
    time_.files.Write("sounds/common.bin", bank.Finish());
    time_.files.Write("sounds/engines.bin", bank.Finish());
    // The queue reads the tables when it is made, so they are filled before SetUpQueue.
    SoundTablesGet().bankFiles[0] = "sounds/engines.bin";
    SoundTablesGet().bankFiles[1] = "sounds/common.bin";
    SoundTablesGet().soundNamesFile = "sounds/names.dat";
    time_.files.Write("sounds/names.dat", sample::MakeIndexedBlock({{"blip", kBlip}}, true));
    TaskSystemInit(nullptr, nullptr);
    SndTaskCreate();
    SetUpQueue();
  }
  ~Effects() override {
    // The volume is static and would be carried over into the next test.
    SndSetEffectsVolume(1);
    TaskDestroyAll();
  }

  void SetUpQueue() {
    SndQueueSetup();
    EXPECT_TRUE(SndIsLoading());
    while (SndIsLoading()) Frame();
  }
  void Frame(int count = 1) {
    while (count--) {
      // Tasks run before the time passes, so a sound asked for before Frame is already heard
      // within it.
      FileLoaderTick();
      display_.Work(1e6 / 60);
      TaskRunFrame();
      time_.Pass(1. / 60);
    }
  }
  /// In units of one tone at full volume, from both loudspeakers.
  float Heard() const { return std::max(time_.Peak(0.01, 0), time_.Peak(0.01, 1)) / kTone; }
  /// How often the sound swings in a second.
  int Pitch() const {
    const auto& left = time_.Heard()[0];
    int rises = 0;
    // Counts how often the wave rises through zero in the last tenth of a second: 50 rises make
    // 500. More than 4800 samples must have been heard before, or the index falls below zero.
    for (size_t i = left.size() - 4800; i < left.size(); ++i) rises += left[i - 1] < 0 && left[i] >= 0;
    return rises * 10;
  }

  TestDisplay display_;
  HeardTitle time_;
};

TEST_F(Effects, AreHeardInTheFrameThatAsksForThem) {
  EXPECT_TRUE(SndPlay(kBlip));
  Frame(2);
  EXPECT_NEAR(Heard(), 1, 0.05);
  // The blip lasts six frames, so it is over after ten.
  Frame(8);
  EXPECT_EQ(Heard(), 0);
  // kNowhere stands here twice, because its warning may be written only once.
  for (const Sound missing : {kNoSound, kNowhere, kNowhere, kNoBank}) {
    SndPlay(missing);
    Frame(2);
    EXPECT_EQ(Heard(), 0);
  }
  // Logged after the warnings, so once this line can be read, they are there to be counted.
  rex::Log("test").info("all are told");
  const auto told = [](std::string_view what) {
    return std::ranges::count_if(rex::RecentLogLines(), [=](const auto& line) { return line.find(what) != line.npos; });
  };
  while (!told("all are told")) std::this_thread::yield();  // the log is written in the background
  EXPECT_EQ(told("10099"), 1);
}

TEST_F(Effects, ArentLate) {
  constexpr uint32_t kBlock = 256, kMostBlocks = 1;
  for (int i = 0; i < 10; ++i) {
    SndPlay(kBlip);
    // The task runs without time passing, so the samples that follow are counted from the moment
    // of the call.
    TaskRunFrame();
    const std::vector<float> heard = time_.Skip(0.1)[0];
    const auto first = std::ranges::find_if(heard, [](float sample) { return sample != 0; }) - heard.begin();
    EXPECT_LE(first, (kMostBlocks + 1) * kBlock) << "samples that were mixed before, and the block itself";
    // Another number of frames in each round moves the next call to another place within a block:
    // a frame is 800 samples, 32 more than three blocks.
    Frame(i + 1);
  }
}

TEST_F(Effects, AreReadWhileTheyPlay) {
  SndPlay(kStreamed);
  Frame(6);
  for (int i = 6; i < 135; ++i) {
    Frame();
    ASSERT_NEAR(Heard(), 1, 0.05) << i;
  }
  Frame(20);
  EXPECT_EQ(Heard(), 0);

  SndPlay(kStreamed);
  Frame(6);
  for (int i = 0; i < 25; ++i) {
    // No frame runs here, so the sound task can't help: the queue's ticker has to read on by
    // itself.
    time_.Pass(0.1);
    ASSERT_NEAR(Heard(), 1, 0.05) << "the frame stands still";
  }
}

TEST_F(Effects, AreOneWhenSeveralAskInAFrame) {
  // Far more than the 166 that may wait, but they share one request and so one voice.
  for (int i = 0; i < 1000; ++i) SndPlayGain(kBlip, 0.5f);
  Frame(2);
  EXPECT_NEAR(Heard(), 0.5, 0.05);
}

TEST_F(Effects, BelongToWhoHoldsThem) {
  Ptr<SndRequest> hum = SndPlayHandle(kHum, 0.5f);
  ASSERT_TRUE(hum);
  EXPECT_FALSE(SndSetVolume(hum, 1)) << "it hasn't begun";
  // This also sets the gain of the held request to 0.25, until the owner sets it to 1 below.
  SndPlayGain(kHum, 0.25f);  // shares it
  Frame(2);
  EXPECT_TRUE(SndSetVolume(hum, 1));
  Frame(3);
  EXPECT_NEAR(Heard(), 1, 0.05);
  SndSetPan(hum, -1, 0);
  Frame(3);
  EXPECT_LT(time_.Peak(0.01, 1), 0.01);
  SndRelease(hum);
  EXPECT_FALSE(hum);
  Frame(4);
  EXPECT_EQ(Heard(), 0);

  hum = SndPlayHandle(kHum, 1);
  SndRelease(hum);  // before it began
  Frame(3);
  EXPECT_EQ(Heard(), 0);
}

TEST_F(Effects, PlayOnForOthersWhenTheirOwnerLetsGoBeforeTheStart) {
  Ptr<SndRequest> hum = SndPlayHandle(kHum, 1);
  // The last gain is 0.25, but the loudest of those who don't hold the sound counts: 0.5.
  for (const float gain : {0.25f, 0.5f, 0.25f}) SndPlayGain(kHum, gain);
  SndRelease(hum);
  Frame(2);
  EXPECT_NEAR(Heard(), 0.5, 0.05);
}

TEST_F(Effects, ComeFromWhereTheyAre) {
  Ptr<SndRequest> hum = SndPlayHandle(kHum, 1);
  const auto hear = [&] {
    Frame(3);
    return std::pair(time_.Peak(0.01, 0) / kTone, time_.Peak(0.01, 1) / kTone);
  };
  // Two sides at 0.707 each carry the power of one at 1, as 0.5 + 0.5 is 1.
  const float side = std::sqrt(0.5f);
  SndSetPan(hum, 0, -1);
  EXPECT_THAT(hear(), testing::Pair(testing::FloatNear(side, 0.02f), testing::FloatNear(side, 0.02f)));
  SndSetPan(hum, 0, 1);
  EXPECT_NEAR(hear().first, 0.5, 0.02) << "softer from behind";
  // At 100 to the right nothing is left for the left side; at 10 both sides are heard, the right
  // one still louder.
  SndSetPanFromPosition(hum, {100, 50, 0});
  EXPECT_LT(hear().first, 0.01);
  SndSetPanFromPosition(hum, {10, 50, 0});
  const auto [left, right] = hear();
  EXPECT_GT(left, 0.7f * right) << "it is near";
  EXPECT_LT(left, 0.95f * right);
  SndRelease(hum);
}

TEST_F(Effects, AreAsLoudAsTheTablesSay) {
  // 0.25 + 0.5 * 0.5 is the 0.5 expected below; with fixed gains the table isn't asked.
  SoundTablesGet().balances[kHum] = {.front = 0.25f, .rear = 0.5f};
  SndPlay(kHum);
  Frame(2);
  EXPECT_NEAR(Heard(), 0.5, 0.05);
  SndStop(kHum);
  SndPlayFixedGains(kHum);
  Frame(4);
  EXPECT_NEAR(Heard(), 1, 0.05);
}

TEST_F(Effects, AreHeardOnceTheirBankIsThere) {
  SndQueueShutdown();
  SndQueueSetup();
  // The bank isn't loaded yet, so this one is lost. It must not be noted as missing, or the second
  // call would stay silent.
  SndPlay(kBlip);
  TaskRunFrame();
  while (SndIsLoading()) Frame();
  SndPlay(kBlip);
  Frame(2);
  EXPECT_NEAR(Heard(), 1, 0.05);
}

TEST_F(Effects, HaveNames) {
  EXPECT_EQ(SndDataFindId("blip"), kBlip);
  EXPECT_EQ(SndDataFindId("blop"), kNoSound);
}

TEST_F(Effects, BendAsTheirOwnerTurnsTheControl) {
  Ptr<SndRequest> engine = SndPlayNoCheck(kBend);
  // Eight frames are 6400 samples, enough for Pitch to look back on.
  Frame(8);
  EXPECT_NEAR(Pitch(), 500, 10);
  EXPECT_TRUE(SndSetParam(engine, 5000)) << "as far as it goes";
  Frame(10);
  EXPECT_NEAR(Pitch(), 1000, 10);
  SndRelease(engine);
}

TEST_F(Effects, FollowTheVolumeOfAll) {
  Ptr<SndRequest> hum = SndPlayHandle(kHum, 0.5f);
  Frame(2);
  for (int i = 0; i < 5; ++i) SndSetEffectsVolume(0.5f);  // it doesn't add up
  Frame(3);
  EXPECT_NEAR(Heard(), 0.25, 0.02);
  EXPECT_FALSE(SndSetEffectFlag(true));
  SndPlay(kHum);
  Frame(3);
  EXPECT_EQ(Heard(), 0);
  SndSetEffectsVolume(1);
  SndPlayWhilePaused(kBlip);
  Frame(3);
  EXPECT_NEAR(Heard(), 1, 0.05) << "kept sounds aren't muted";
  // Lets the blip end, so that only the hums are left to measure.
  Frame(8);
  EXPECT_TRUE(SndSetEffectFlag(false));
  Frame(3);
  // Two hums play, at 0.5 and at 1, and may partly cancel each other; at least 0.5 remains.
  EXPECT_GT(Heard(), 0.4);
  SndRelease(hum);

  SndQueueShutdown();
  SndSetEffectsVolume(0.5f);  // the player's choice is known before there are sounds
  SetUpQueue();
  SndPlay(kBlip);
  Frame(2);
  EXPECT_NEAR(Heard(), 0.5, 0.05);
}

TEST_F(Effects, AreRefusedInAPauseAndStopTogether) {
  SndPlay(kHum);
  Frame(2);
  SndPause(true);
  EXPECT_FALSE(SndPlay(kBlip));
  SndPause(false);
  EXPECT_FALSE(SndPlay(kBlip)) << "until the next frame";
  Frame(2);
  EXPECT_NEAR(Heard(), 1, 0.05) << "what played goes on";
  // The same hum from the other bank, so stopping kHum by its number leaves this one playing.
  EXPECT_TRUE(SndPlay(kEngine));
  SndStop(kHum);
  Frame(4);
  EXPECT_NEAR(Heard(), 1, 0.05);
  SndPlay(kHum);
  // The hum hasn't begun, so this has to empty the line as well as the voices.
  SndStopAll();
  Frame(4);
  EXPECT_EQ(Heard(), 0);
}

TEST_F(Effects, OfMenusFindRoomAndPlayOn) {
  std::array<Ptr<SndRequest>, 64> silent;
  // Silent, but each takes one of the 64 voices that are open to all sounds.
  for (Ptr<SndRequest>& sound : silent) sound = SndPlayHandle(kHum, 0);
  Frame();
  SndPlay(kBlip);
  Frame(2);
  EXPECT_EQ(Heard(), 0) << "all voices are taken";
  // Kept sounds never share a request, so these are three, and the third finds no voice.
  for (int i = 0; i < 3; ++i) SndPlayWhilePaused(kBlip);
  Frame(2);
  EXPECT_NEAR(Heard(), 2, 0.1) << "two voices are theirs alone";
  SndStopVoices();
  // Only four of the blip's six frames have passed, so it can still be heard.
  Frame(2);
  EXPECT_NEAR(Heard(), 2, 0.1);
  for (Ptr<SndRequest>& sound : silent) SndRelease(sound);

  SndSetEffectFlag(true);
  SndStopAll();
  EXPECT_FALSE(SndSetEffectFlag(false)) << "the next game is heard";
}

TEST_F(Effects, NeverRunOut) {
  for (int round = 0; round < 20; ++round) {
    std::array<Ptr<SndRequest>, 300> held;
    for (Ptr<SndRequest>& sound : held) sound = SndPlayNoCheck(kHum);
    // 166 requests may wait, so index 165 is the last that gets one.
    EXPECT_TRUE(held[165]);
    EXPECT_FALSE(held[166]);
    Frame();
    // In every second round the owners give back requests whose voices were stopped before. A slot
    // that isn't freed either way would soon leave too few for the next round.
    if (round % 2) SndStopAll();
    for (Ptr<SndRequest>& sound : held) SndRelease(sound);
  }
  Frame(4);
  EXPECT_EQ(Heard(), 0);
  Frame(60);  // after so much noise all is softer for a while
  EXPECT_TRUE(SndPlay(kBlip));
  Frame(2);
  EXPECT_NEAR(Heard(), 1, 0.05);
}

}  // namespace
}  // namespace title
