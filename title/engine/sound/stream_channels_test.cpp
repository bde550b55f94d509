/*
 * Runs the real sound task frame by frame and measures how loud the outcome is. The fixture writes
 * small files of one constant tone, enters them in SoundTables and sets up the queue; a ticker
 * then runs the tasks 60 times a second while Pass lets time go by. Because the tone is constant,
 * streams that play together simply add up, and a test can tell from Heard which of them play and
 * at what volume.
 */
#include "title/engine/sound/stream_channels.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <random>

#include "sample/writers/packet_writer.h"
#include "sample/writers/speech_writer.h"
#include "title/engine/core/display_test_util.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/music/music_test_util.h"
#include "title/engine/sound/sound_test_util.h"

namespace title {
namespace {

// The bytes read 'U', 1, 'C' and 13, 80 or 81. The last has no cue, so it is looked for as a file
// beside the music.
constexpr uint32_t kLine = 0x5501430D, kMonoLine = 0x55014350, kLineWithAFile = 0x55014351;
// Numbers whose files the fixture replaces; the others keep the long tone of HeardTitle.
constexpr int32_t kShort = 10, kLayers = 11, kMissing = 20, kDamaged = 21;

class SoundFrontEnd : public testing::Test {
 protected:
  static constexpr float kTone = HeardTitle::kTone;

  SoundFrontEnd() {
    constexpr auto kSample = int16_t(32768 * kTone);
    time_.files.Write("music/short.wav", MakeWaveOf(2, 0.5, kSample));
    time_.files.Write("music/U01C081.wav", MakeWaveOf(1, 1, kSample));
    time_.files.Write("music/layers.bin", sample::MakePacketFile({MakeMusic(90000, 1), MakeMusic(90000, 2)}, true));
    time_.files.Write("music/damaged.wav", "no music");
    time_.files.Write("music/speech.bin",
                      sample::MakeSpeechBank({MakeWaveOf(1, 1, kSample), MakeWaveOf(1, 1.5, kSample / 2)}));
    // Filled before SndQueueSetup, which opens the speech file named here. HeardTitle puts the
    // title's own tables back at its end.
    SoundTables& tables = SoundTablesGet();
    tables.musicFiles[kShort] = "music/short.wav";
    tables.musicFiles[kLayers] = "music/layers.bin";
    tables.musicFiles[kMissing] = "music/missing.wav";
    tables.musicFiles[kDamaged] = "music/damaged.wav";
    tables.speechFile = "music/speech.bin";
    tables.cues = {{.code = kShort, .speechEntry = -1, .seconds = 0.5f},
                   {.code = kLine, .speechEntry = 1, .seconds = 1.5f},
                   {.code = kMonoLine, .speechEntry = 0, .isMono = true, .seconds = 1}};
    TaskSystemInit(nullptr, nullptr);
    SndTaskCreate();
    SndQueueSetup();
    SndMusicSetVolume(1);
    SndSetMusicMasterVolume(1);
    SndSetCodedStreamVolume(1);
    // About six frames, in which StreamService gets on with the speech bank before a test asks for
    // a line.
    Pass(0.1);
  }
  ~SoundFrontEnd() override { TaskDestroyAll(); }

  void Pass(double seconds) { time_.Pass(seconds); }
  /// In units of one tone at full volume.
  float Heard() const { return time_.Peak(0.01) / kTone; }
  /// How loud volumes are.
  static float Loudness(float volume) { return std::pow(10.f, (340 * volume - 340) / 200); }

  TestDisplay display_;
  HeardTitle time_{10};
  // Declared last and so destroyed first: its ticks use the display and the sound above.
  audio::Ticker frames_{std::chrono::microseconds(16667), [this] {
                          display_.Work(1e6 / 60);
                          TaskRunFrame();
                        }};
};

TEST_F(SoundFrontEnd, MusicIsAsLoudAsToldAtOnce) {
  SndMusicPlay(1);
  Pass(0.2);
  EXPECT_EQ(SndMusicGetNumber(), 1);
  EXPECT_NEAR(Heard(), 1, 0.01);
  // The first entry holds the music's volume, the second the master; the 2 at the end must count
  // as 1.
  for (const auto& [music, master] : {std::pair(0.7f, 1.f), {0.7f, 0.5f}, {1.f, 0.5f}, {0.f, 1.f}, {2.f, 1.f}}) {
    SndMusicSetVolume(music);
    SndSetMusicMasterVolume(master);
    Pass(0.05);
    EXPECT_NEAR(Heard(), music == 0 ? 0 : Loudness(std::min(music, 1.f) * master), 0.01);
  }
  SndMusicStop(0);
  Pass(0.05);
  EXPECT_EQ(Heard(), 0);
  EXPECT_EQ(SndMusicGetNumber(), kNoMusic);
}

TEST_F(SoundFrontEnd, MusicFadesOver) {
  SndMusicPlay(1);
  Pass(0.5);
  SndMusicCrossfade(2, {.fadeOut = 60, .fadeOutDelay = 30, .fadeIn = 60, .fadeInDelay = 60});
  EXPECT_EQ(SndMusicGetNumber(), 2);
  SndMusicSetVolume(0.5f);  // of the new music alone
  const struct {
    double time;
    float before, after;
  } parts[] = {{0.25, 1, 0}, {0.75, 0.5f, 0}, {0.5, 0, 0.25f}, {0.6, 0, 0.5f}};
  // Times add up. After 0.25 s the old music still waits; at 1 s it is halfway through its fade
  // from 0.5 s to 1.5 s. The new one fades in from 1 s to 2 s, so at 1.5 s it has half of its
  // volume of 0.5, and at 2.1 s all of it.
  for (const auto& part : parts) {
    Pass(part.time);
    const float expected = (part.before > 0 ? Loudness(part.before) : 0) + (part.after > 0 ? Loudness(part.after) : 0);
    EXPECT_NEAR(Heard(), expected, 0.03) << "part " << &part - parts;
  }

  SndMusicStop(30);
  EXPECT_EQ(SndMusicGetNumber(), kNoMusic);
  Pass(0.25);
  // 15 of 30 frames have passed, so half of the volume 0.5 is left.
  EXPECT_NEAR(Heard(), Loudness(0.25f), 0.01);
  SndMusicPlay(3);  // beside what fades out
  Pass(0.5);
  EXPECT_NEAR(Heard(), Loudness(0.5f), 0.01);
  // Number 3 plays already, so nothing may start again: a frame later it is as loud as before.
  SndMusicPlayIfNew(3);
  Pass(1 / 60.);
  EXPECT_NEAR(Heard(), Loudness(0.5f), 0.01);
  SndMusicCrossfade(kMusicFiles, {.fadeIn = 6, .fadeInDelay = 60});
  EXPECT_EQ(SndMusicGetNumber(), kMusicFiles - 1) << "the last one";
  // Half a second on, the old music is gone and the new one still waits for its 60 frames.
  Pass(0.5);
  EXPECT_EQ(Heard(), 0);
  Pass(1);
  EXPECT_NEAR(Heard(), Loudness(0.5f), 0.01);
  // Stops the old music and starts none.
  SndMusicPlay(kNoMusic);
  Pass(0.1);
  EXPECT_EQ(Heard(), 0);
}

TEST_F(SoundFrontEnd, ThePlayersVolumeHoldsAlsoForMusicThatFadesOut) {
  SndMusicPlay(1);
  Pass(0.2);
  // Ten seconds of fading: the 0.1 s until the measurement take away a mere hundredth, which the
  // tolerance covers.
  SndMusicStop(600);
  SndMusicSetVolume(0);  // of what comes next
  SndSetMusicMasterVolume(0.5f);
  Pass(0.1);
  EXPECT_NEAR(Heard(), Loudness(0.5f), 0.01);
  SndSetMusicMasterVolume(0);
  Pass(0.1);
  EXPECT_EQ(Heard(), 0);
}

TEST_F(SoundFrontEnd, SpeechAndJinglesPlayOverMusic) {
  SndSetMusicMasterVolume(0.5f);
  SndMusicPlay(1);
  Pass(0.2);
  // The factor of a mono line in each front speaker, about 0.71.
  const float music = Loudness(0.5f), front = std::pow(10.f, -30 / 200.f);
  EXPECT_NEAR(Heard(), music, 0.01);
  EXPECT_TRUE(SndStreamPlayCode(kMonoLine));
  Pass(0.2);
  EXPECT_NEAR(Heard(), music + front, 0.01);
  SndSetCodedStreamVolume(0.5f);
  EXPECT_TRUE(SndStreamPlayCode(kLine));
  EXPECT_TRUE(SndStreamPlayCode(kLineWithAFile));
  Pass(0.2);
  // The mono line, kLine with its half tone, and the line from a file, which without a cue isn't
  // treated as mono. Together with the music they fill all four channels.
  EXPECT_NEAR(Heard(), music + (front + 0.5f + 1) * Loudness(0.5f), 0.01);
  SndStreamStopMarked();
  SndStreamPlay(kShort);
  Pass(0.2);
  EXPECT_NEAR(Heard(), music * 2, 0.01);
  SndMusicSetVolume(0);
  Pass(0.1);
  EXPECT_NEAR(Heard(), music, 0.01) << "a jingle is as loud as the player wants all music";
  SndMusicSetVolume(1);
  // With the 0.3 s before, 0.7 s have passed, so the jingle of half a second is over and the music
  // is left alone.
  Pass(0.4);
  EXPECT_NEAR(Heard(), music, 0.01);

  SndSetSpeechInCenter(true);
  SndSetCodedStreamVolume(1);
  SndStreamPlayCode(kMonoLine);
  Pass(0.2);
  // Its place was chosen when the line started, so switching back doesn't move it. The single
  // center speaker is expected to be heard at the same factor as the lowered front.
  SndSetSpeechInCenter(false);
  EXPECT_NEAR(Heard(), music + front, 0.01);
  SndSetMusicMasterVolume(1);
  StreamChannelStopAll();
  Pass(0.1);
  EXPECT_EQ(Heard(), 0);
  EXPECT_EQ(SndMusicGetNumber(), kNoMusic);
}

TEST_F(SoundFrontEnd, WhatCannotPlayGivesItsChannelBack) {
  // Ten rounds of three requests: if failures kept their channels, the four would soon be used up
  // and the sounds below would be missing.
  for (int i = 0; i < 10; ++i) {
    SndMusicPlay(i % 2 ? kMissing : kDamaged);
    SndStreamPlay(i % 2 ? kDamaged : kMissing);
    SndStreamPlayCode(i % 2 ? 0x55014301 : kLine);
    Pass(0.1);
    SndStreamStopMarked();
    // The damaged file may take a channel at first; StreamService has to notice that it isn't in
    // use any more.
    EXPECT_EQ(SndMusicGetNumber(), kNoMusic);
  }
  for (int i = 0; i < 5; ++i) {
    SndStreamPlay(kShort);
    // Longer than the half second of the jingle, so each has ended before the next; five of them
    // need more than four channels unless these come back.
    Pass(0.7);
  }
  SndMusicPlay(1);
  for (int i = 0; i < 5; ++i) SndStreamPlay(2);  // for two of them no channel is left
  Pass(0.2);
  EXPECT_NEAR(Heard(), 4, 0.01);
}

/// What the title has of the machine.
struct Holdings {
  static ptrdiff_t CountIn(const char* folder) {
    return std::distance(std::filesystem::directory_iterator(folder), std::filesystem::directory_iterator());
  }
  // Opening the folder takes a descriptor itself, but does so in both counts that are compared.
  const ptrdiff_t files = CountIn("/proc/self/fd"), threads = CountIn("/proc/self/task");
  const uint32_t memory = MemHeapStats(kHeapMain).usedBytes;
};

TEST_F(SoundFrontEnd, TenMinutesOfChangesLeaveNothingBehind) {
  std::minstd_rand random;
  // From 0 to count - 1. The generator has its default seed, so each run makes the same choices.
  const auto any = [&random](int count) { return static_cast<int>(random() % count); };
  const auto play = [&](int seconds) {
    while (seconds > 0) {
      // From -1, no music at all, to the last number, so the missing, the damaged and the layered
      // file come up too.
      const int32_t music = any(kMusicFiles + 1) - 1;
      switch (any(8)) {
        case 0:
          SndMusicPlay(music);
          break;
        case 1:
          SndMusicStop(any(100));
          break;
        case 2:
          SndStreamPlay(music);
          break;
        case 3:
          SndStreamStopMarked();
          break;
        case 4:
          SndStreamPlayCode(any(2) ? kLine : kLineWithAFile);
          break;
        case 5:
          SndMusicSetVolume(float(any(11)) / 10);
          break;
        default:
          SndMusicCrossfade(music, {any(200), any(60), any(200), any(60)});
      }
      // May be 0: then the next change comes in the same moment, before a frame has run.
      const int pause = any(5);
      time_.Skip(pause);
      seconds -= pause;
    }
    StreamChannelStopAll();
    for (int i = 0; i < 4; ++i) SndStreamPlay(1);  // in all channels, so that none keeps what layers need
    time_.Skip(0.2);
    StreamChannelStopAll();
    // Time for the stopped streams to give back what they hold before it is counted.
    time_.Skip(1);
  };
  // A first minute, so that what is taken once and then kept is already in the count that the ten
  // minutes are compared with.
  play(60);
  const Holdings before;
  play(10 * 60);
  const Holdings after;
  EXPECT_EQ(after.files, before.files);
  EXPECT_EQ(after.threads, before.threads);
  EXPECT_EQ(after.memory, before.memory);
  SndMusicSetVolume(1);
  SndMusicPlay(1);
  Pass(0.2);
  EXPECT_NEAR(Heard(), 1, 0.01);
}

TEST_F(SoundFrontEnd, KnowsHowLongALineTakes) {
  EXPECT_EQ(SndCueGetLength(kLine), 90);
  EXPECT_EQ(SndCueGetLength(kShort), 30);
  EXPECT_EQ(SndCueGetLength(11), 0);
  EXPECT_EQ(SndCueCodeParse(SndCueCodeFormat(kLine).c_str()), int32_t{kLine});
}

TEST_F(SoundFrontEnd, NothingStartsInThePause) {
  SndMusicPlay(1);
  Pass(0.2);
  SndPause(true);
  SndMusicPlay(2);
  SndMusicPlayIfNew(2);
  SndStreamPlay(2);
  EXPECT_FALSE(SndStreamPlayCode(kLine));
  // SndMusicPlay turns back before it stops anything, so music 1 plays on alone.
  Pass(0.2);
  EXPECT_NEAR(Heard(), 1, 0.01);
  // The fade out of 6 frames happens in the pause as well, but music 2 doesn't start, which leaves
  // silence.
  SndMusicCrossfade(2, {.fadeOut = 6});
  Pass(0.2);
  EXPECT_EQ(Heard(), 0);
  SndPause(false);
  // The pause ends only with the sound task's next update; without these frames it would last into
  // later tests.
  Pass(0.1);
}

TEST(MusicOfTheTitle, HasNoGapWhileFilesAreLoaded) {
  const TestDisplay display;
  HeardTitle sound(217);  // each read takes 200 ms or more
  sound.files.Write("large.bin", std::string(1000000, ' '));
  TaskSystemInit(nullptr, nullptr);
  SndTaskCreate();
  SndQueueSetup();
  FileRequest requests[4];
  int loaded = 0;
  const audio::Ticker frames(std::chrono::microseconds(16667), [&] {
    TaskRunFrame();
    // A request loads again as soon as it isn't busy, so four reads keep the loader occupied;
    // loads that were accepted are counted.
    for (FileRequest& request : requests) loaded += !request.IsBusy() && request.Load("large.bin", kHeapMain);
    FileLoaderTick();
  });
  SndMusicPlay(1);
  sound.Pass(1);
  const audio::Listener::Sound heard = sound.Skip(10);
  // A gap would show as a sample other than the tone, so each one is compared exactly.
  for (const float sample : heard[0]) ASSERT_EQ(sample, HeardTitle::kTone);
  // Shows that files were really being loaded all the while.
  EXPECT_GT(loaded, 20);
  TaskDestroyAll();
}

}  // namespace
}  // namespace title
