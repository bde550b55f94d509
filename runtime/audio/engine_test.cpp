#include <SDL.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "runtime/app/cvar.h"
#include "runtime/audio/audio.h"
#include "runtime/guest/number.h"

namespace audio {
namespace {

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
    EXPECT_GE(passed.count(), 0.95 * kFrames / kSampleRate) << driver;
  }
}

TEST(Engine, TheDeviceGetsEverySampleInOrder) {
  constexpr uint32_t kQueued = 16 * 256;
  const std::filesystem::path path =
      std::filesystem::temp_directory_path() / ("skyrend_audio_" + std::to_string(getpid()));
  setenv("SDL_DISKAUDIOFILE", path.c_str(), true);
  ASSERT_TRUE(rex::cvar::SetFlagByName("audio_maxqframes", "16"));
  PlayCount("disk");

  std::ifstream file(path, std::ios::binary);
  float frame[2];
  uint32_t silent = 0, heard = 0;
  while (file.read(reinterpret_cast<char*>(frame), sizeof frame)) {
    if (frame[0] == 0) {
      silent += heard == 0;  // later silence only means that this machine was too slow
    } else {
      ASSERT_EQ(frame[0] * 32768, ++heard);
      ASSERT_EQ(frame[1], frame[0]);
    }
  }
  std::filesystem::remove(path);
  EXPECT_GE(silent, kQueued);
  EXPECT_GE(heard, kFrames - kQueued - 2 * 256) << "the end stays in the queue";
}

}  // namespace
}  // namespace audio
