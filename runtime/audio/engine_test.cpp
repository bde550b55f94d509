/*
 * Plays through the whole engine with SDL drivers that the environment chooses: the dummy one, a
 * name that doesn't exist, and the disk driver, whose file takes the place of the loudspeakers.
 * The tests read that file or watch the time and the voice's position, to see that samples arrive
 * in order, that sound returns with the device, and that voices go on without one. Voice callbacks
 * run on the mixing thread and set atomics, on which the test's thread waits.
 */
#include <SDL.h>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <thread>
#include <vector>

#include "runtime/app/cvar.h"
#include "runtime/audio/audio.h"
#include "runtime/guest/number.h"

namespace audio {
namespace {

// A fifth of a second, and few enough that the count fits a signed 16-bit sample.
constexpr uint32_t kFrames = 9600;

struct StreamEnd : VoiceCallback {
  void OnStreamEnd() override {
    ended = true;
    ended.notify_all();
  }
  std::atomic<bool> ended{false};
};

/// Plays frames that count up from 1, and waits for their end.
void PlayCount(const char* driver) {
  // This has to come before the mastering voice is created, since that starts SDL's audio.
  setenv("SDL_AUDIODRIVER", driver, true);
  std::vector<guest::s16> samples;
  for (uint32_t i = 1; i <= kFrames; ++i)
    samples.insert(samples.end(), {static_cast<int16_t>(i), static_cast<int16_t>(i)});

  IXAudio2* engine;
  IXAudio2Voice* speakers;
  IXAudio2SourceVoice* voice;
  StreamEnd end;
  ASSERT_EQ(XAudio2Create(&engine), kOk);
  ASSERT_EQ(engine->CreateSourceVoice(&voice, {SampleType::Pcm16, 2, kSampleRate}, 1, &end), kNotReady);
  ASSERT_EQ(engine->CreateMasteringVoice(&speakers), kOk);
  EXPECT_EQ(speakers->GetVoiceDetails().inputChannels, 2u);
  ASSERT_EQ(engine->CreateSourceVoice(&voice, {SampleType::Pcm16, 2, kSampleRate}, 1, &end), kOk);
  // Two channels of two bytes make 4 bytes a frame, so 38400 in all.
  voice->SubmitSourceBuffer({samples.data(), kFrames * 4, true});
  voice->Start();
  end.ended.wait(false);
  EXPECT_EQ(voice->GetState().buffersQueued, 0u);
  EXPECT_EQ(voice->GetState().samplesPlayed, kFrames);
  engine->Release();
  SDL_Quit();
}

TEST(Engine, TimePassesWithoutADevice) {
  for (const char* driver : {"dummy", "none of this name"}) {
    const auto begin = std::chrono::steady_clock::now();
    PlayCount(driver);
    const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - begin;
    // 9600 frames at 48000 a second last 0.2 s, so at least 0.19 s must pass: without a device the
    // voice may not rush through its buffer.
    EXPECT_GE(passed.count(), 0.95 * kFrames / kSampleRate) << driver;
  }
}

std::filesystem::path TemporaryPath() {
  // The process number keeps test runs at the same time out of each other's files.
  return std::filesystem::temp_directory_path() / ("skyrend_audio_" + std::to_string(getpid()));
}

TEST(Engine, TheDeviceGetsEverySampleInOrder) {
  constexpr uint32_t kQueued = 16 * 256;
  const std::filesystem::path path = TemporaryPath();
  setenv("SDL_DISKAUDIOFILE", path.c_str(), true);
  // The mastering voice reads the setting once, when it sizes its queue: 16 blocks of 256 frames,
  // thus 4096 frames of silence before the first sample.
  ASSERT_TRUE(rex::cvar::SetFlagByName("audio_maxqframes", "16"));
  PlayCount("disk");

  std::ifstream file(path, std::ios::binary);
  float frame[2];
  uint32_t silent = 0, heard = 0;
  while (file.read(reinterpret_cast<char*>(frame), sizeof frame)) {
    if (frame[0] == 0) {
      silent += heard == 0;  // later silence only means that this machine was too slow
    } else {
      // A 16-bit sample n becomes n / 32768, which a float holds exactly. A frame that is lost,
      // repeated or out of place breaks the count.
      ASSERT_EQ(frame[0] * 32768, ++heard);
      ASSERT_EQ(frame[1], frame[0]);
    }
  }
  std::filesystem::remove(path);
  EXPECT_GE(silent, kQueued);
  // 9600 - 4096 - 512 = 4992 frames must have reached the file; the engine is released without
  // waiting for the queue to drain.
  EXPECT_GE(heard, kFrames - kQueued - 2 * 256) << "the end stays in the queue";
}

/// Plays one level, until the sound that it looks for has reached a file.
struct UntilItIsHeard : VoiceCallback {
  void OnBufferEnd(void*) override {
    // The same samples are queued again each time, so the voice doesn't run dry however long the
    // device is away.
    voice->SubmitSourceBuffer({samples.data(), static_cast<uint32_t>(samples.size() * sizeof samples[0])});
    std::ifstream file(path, std::ios::binary);
    float frame[2];
    while (!isHeard && file.read(reinterpret_cast<char*>(frame), sizeof frame)) isHeard = frame[0] == 0.5f;
    isHeard.notify_all();
  }
  std::filesystem::path path;
  IXAudio2SourceVoice* voice;
  // 16384 / 32768 is the 0.5 that is looked for. 4800 frames last a tenth of a second, which is
  // also how often the file is searched.
  std::vector<guest::s16> samples = std::vector<guest::s16>(2 * 4800, 16384);
  std::atomic<bool> isHeard{false};
};

TEST(Engine, IsHeardAgainWhenTheDeviceComesBack) {
  // A full disk is a device that goes: the driver gives up with its first write.
  UntilItIsHeard sound;
  sound.path = TemporaryPath();
  const std::filesystem::path device = sound.path.string() + "_device", next = sound.path.string() + "_next";
  // The driver knows only the link's name, so the link can get another target while the engine
  // runs.
  std::filesystem::create_symlink("/dev/full", device);
  setenv("SDL_AUDIODRIVER", "disk", true);
  setenv("SDL_DISKAUDIOFILE", device.c_str(), true);

  IXAudio2* engine;
  IXAudio2Voice* speakers;
  XAudio2Create(&engine);
  engine->CreateMasteringVoice(&speakers);
  engine->CreateSourceVoice(&sound.voice, {SampleType::Pcm16, 2, kSampleRate}, 1, &sound);
  // Called by hand to queue the first buffer; from then on each buffer's end queues the next.
  sound.OnBufferEnd(nullptr);
  sound.voice->Start();
  while (sound.voice->GetState().samplesPlayed < kSampleRate / 2) std::this_thread::yield();
  EXPECT_FALSE(sound.isHeard);

  std::filesystem::create_symlink(sound.path, next);
  // The rename replaces the old link in one step, so the driver finds one target or the other
  // whenever it opens the name.
  std::filesystem::rename(next, device);
  sound.isHeard.wait(false);
  engine->Release();
  std::filesystem::remove(device);
  std::filesystem::remove(sound.path);
}

TEST(Engine, TimePassesWhileTheDeviceStandsStill) {
  // A pipe that nobody reads has room for a sixth of a second.
  const std::filesystem::path pipe = TemporaryPath();
  ASSERT_EQ(mkfifo(pipe.c_str(), S_IRUSR | S_IWUSR), 0);
  // Opened for writing too, so that this call doesn't wait for a writer.
  const int reader = open(pipe.c_str(), O_RDWR);
  // Once the reader is closed, a write to the pipe would otherwise end the process.
  signal(SIGPIPE, SIG_IGN);
  setenv("SDL_AUDIODRIVER", "disk", true);
  setenv("SDL_DISKAUDIOFILE", pipe.c_str(), true);

  IXAudio2* engine;
  IXAudio2Voice* speakers;
  IXAudio2SourceVoice* voice;
  StreamEnd end;
  XAudio2Create(&engine);
  engine->CreateMasteringVoice(&speakers);
  engine->CreateSourceVoice(&voice, {SampleType::Pcm16, 2, kSampleRate}, 1, &end);
  const std::vector<guest::s16> second(2 * kSampleRate);
  voice->SubmitSourceBuffer({second.data(), static_cast<uint32_t>(second.size() * sizeof second[0]), true});
  voice->Start();
  end.ended.wait(false);
  // A write that waits for room in the pipe fails once no reader is left. Before Release, as
  // closing the device waits for its thread.
  close(reader);
  engine->Release();
  std::filesystem::remove(pipe);
}

}  // namespace
}  // namespace audio
