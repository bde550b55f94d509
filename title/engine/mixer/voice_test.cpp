/*
 * These tests play short tones through a small mixer and pool and judge voices by what comes out
 * of the speakers. The fixture is the owner of its voices and counts how often one is taken from
 * it. A voice is taken, given its request, started with a sound and begun, in this order. Sound
 * moves on only when a test renders blocks, and the end of a sound shows in the voice's state
 * after a step. The later tests check who gives way when the pool is full.
 */
#include "title/engine/mixer/voice.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "sample/writers/sound_writer.h"
#include "title/engine/mixer/sound_test_util.h"
#include "title/engine/mixer/voice_pool.h"

namespace title {
namespace {

// Half a second at 48,000 frames a second.
constexpr uint32_t kFrames = 24000;

/// A tone of half a second, which can go on for ever.
const std::string& Tone(bool isLooped) {
  static const auto make = [](bool isLooped) {
    sample::Recording recording{.rate = 48000, .channels = {Samples(kFrames)}};
    // A period has 120 samples, which is 400 Hz. The tone holds 200 whole periods, so a loop joins
    // without a jump.
    for (uint32_t i = 0; i < kFrames; ++i)
      recording.channels[0][i] = 0.5f * std::sin(i * std::numbers::pi_v<float> / 60);
    if (isLooped) recording.loop = {0, kFrames};
    return sample::EncodeSound(recording);
  };
  // Each is encoded once, and the references stay valid until the program ends.
  static const std::string once = make(false), looped = make(true);
  return isLooped ? looped : once;
}

class VoiceTest : public testing::Test, public VoiceOwner {
 protected:
  VoiceTest() {
    // Only the front right speaker is opened, so the others stay silent unless a test opens them.
    request_.volume.offset = request_.speakers[kFrontRight].offset = 1;
    // The request points to the fixture's wave: a test that changes `wave_.isStreamed` changes the
    // next request too.
    request_.wave = &wave_;
  }
  void OnVoiceLost() override { ++lost_; }

  // The voice is only taken and stays idle. Null when the pool refuses the priority.
  Voice* Take(int32_t priority) {
    request_.priority = priority;
    return pool_.Take(request_, *this);
  }
  // Null when no voice gives way, and then nothing is started.
  Voice* Play(bool isLooped, int32_t priority = 0) {
    Voice* voice = Take(priority);
    if (!voice) return nullptr;
    voice->Apply(request_);
    voice->Start(ReadSound(WaveOf(Tone(isLooped), SoundBank::Coding::Adpcm, 1, 48000)));
    voice->Begin();
    return voice;
  }

  /// The loudest sample of the next 1,280 on a speaker.
  float Loudness(Speaker speaker) {
    float loudest = 0;
    for (int i = 0; i < 10; ++i) {
      mixer_.Render(block_);
      // An inactive speaker counts as silence, whatever its samples are. A speaker that is never
      // active gives exactly 0.
      if (!block_.isActive[speaker]) continue;
      for (const float sample : block_.samples[speaker]) loudest = std::max(loudest, std::abs(sample));
    }
    return loudest;
  }

  Mixer mixer_{3};
  // Three voices are few enough for a test to fill the pool. It uses the mixer, so it is declared
  // after it and destroyed before it.
  VoicePool pool_{mixer_, 3};
  SoundBank::Wave wave_{};
  PlayRequest request_;
  SampleBlock block_;
  int lost_ = 0;
};

TEST_F(VoiceTest, IsHeardUntilItsSoundEnds) {
  Voice* voice = Play(false);
  ASSERT_EQ(voice->State(), Voice::Phase::Playing);
  EXPECT_NEAR(Loudness(kFrontRight), 0.5f, 0.05f);
  EXPECT_EQ(Loudness(kFrontLeft), 0);
  // Two calls of `Loudness` have rendered 2 * 1,280 frames. The position may be off by a block.
  EXPECT_NEAR(voice->Position().frames, 2560, SampleBlock::kMaxFrames);

  for (uint32_t played = 0; played <= kFrames; played += 1280) {
    EXPECT_EQ(voice->State(), Voice::Phase::Playing);
    Loudness(kFrontRight);
  }
  // 19 rounds bring the total to 2,560 + 24,320 = 26,880 frames, more than the tone has. The last
  // round still saw the voice playing after 25,600: rendering alone doesn't change the state, a
  // step does.
  voice->Step();
  EXPECT_EQ(voice->State(), Voice::Phase::Ended);
  pool_.Return(*voice);
  EXPECT_EQ(pool_.FreeCount(), 3u);
  // A voice that its owner returns isn't reported as lost.
  EXPECT_EQ(lost_, 0);

  voice = Play(false);  // and again, from its start
  EXPECT_EQ(voice->State(), Voice::Phase::Playing);
  EXPECT_GT(Loudness(kFrontRight), 0.4f);
}

TEST_F(VoiceTest, LoopsUntilItIsReleased) {
  Voice* voice = Play(true);
  // 57 rounds render 72,960 frames, so the tone starts over three times.
  for (uint32_t played = 0; played < 3 * kFrames; played += 1280) {
    voice->Step();
    ASSERT_GT(Loudness(kFrontRight), 0.4f);
  }
  voice->Release();
  Loudness(kFrontRight);
  voice->Step();
  EXPECT_EQ(voice->State(), Voice::Phase::Ended);
  EXPECT_EQ(Loudness(kFrontRight), 0);
}

TEST_F(VoiceTest, EndsAtOnceWhileItIsPaused) {
  for (void (Voice::*end)() : {&Voice::Release, &Voice::Stop}) {
    // With a release this long, a voice that had to fade out first would not have ended yet when
    // the state is checked.
    request_.envelope.release = 10000;
    Voice* voice = Play(true);
    Loudness(kFrontRight);
    voice->SetPaused(true);
    const uint32_t played = voice->Position().frames;
    EXPECT_EQ(Loudness(kFrontRight), 0);
    EXPECT_EQ(voice->Position().frames, played);
    EXPECT_EQ(voice->State(), Voice::Phase::Playing);
    (voice->*end)();
    // Nothing is rendered or stepped in between: a paused voice doesn't move on, so it can't wait
    // for its release to run out.
    EXPECT_EQ(voice->State(), Voice::Phase::Ended);
    pool_.Return(*voice);
  }
  // The comma makes sure that the voice plays before it is measured. A pause must not pass on to
  // the next sound of a voice.
  EXPECT_GT((Play(true), Loudness(kFrontRight)), 0.4f) << "the voice is still paused";
}

/// Notes how loud it is sent to.
struct NotedEffect : SampleEffect {
  void Render(const SampleBlock& sends, SampleBlock&) override {
    for (uint32_t send = 0; send < kEffectSends; ++send) {
      // Each block overwrites the last one's values. A block of 128 samples holds a whole period
      // of the tone, so its highest sample is the peak.
      loudness[send] = sends.isActive[send] ? *std::ranges::max_element(sends.samples[send]) : 0;
    }
  }
  std::array<float, kEffectSends> loudness;
};

TEST_F(VoiceTest, EachSideAndEffectHearsItsOwn) {
  sample::Recording recording{.rate = 48000, .channels = {Samples(kFrames), Samples(kFrames)}};
  for (uint32_t i = 0; i < kFrames; ++i) {
    recording.channels[0][i] = 0.4f * std::sin(i * std::numbers::pi_v<float> / 60);
    recording.channels[1][i] = recording.channels[0][i] / 2;
  }
  const std::string bytes = sample::EncodeSound(recording);
  NotedEffect effect;
  mixer_.SetEffect(&effect);
  // With the front right of the fixture, one left and two right speakers are open. The first
  // channel should reach the left one, the second, half as loud, the right ones.
  request_.speakers[kFrontLeft].offset = request_.speakers[kSurroundRight].offset = 1;
  request_.sends[kSendReverb].offset = 0.5f;
  request_.sends[kSendEcho].offset = -0.5f;
  Voice* voice = Take(0);
  voice->Apply(request_);
  voice->Start(ReadSound(WaveOf(bytes, SoundBank::Coding::Adpcm, 2, 48000)));
  voice->Begin();
  // The result is dropped, so that the start of the sound doesn't count.
  Loudness(kFrontLeft);
  EXPECT_NEAR(Loudness(kFrontLeft), 0.4f, 0.02f);
  EXPECT_NEAR(Loudness(kFrontRight), 0.2f, 0.02f);
  EXPECT_NEAR(Loudness(kSurroundRight), 0.2f, 0.02f);
  EXPECT_EQ(Loudness(kSurroundLeft), 0);
  // Half of 0.4 is 0.2. The second channel would give 0.1, and a mean of both 0.15.
  EXPECT_NEAR(effect.loudness[kSendReverb], 0.2f, 0.02f) << "of the first channel";
  // A send below zero is silent.
  EXPECT_EQ(effect.loudness[kSendEcho], 0);
  pool_.Return(*voice);
}

TEST_F(VoiceTest, GivesWayToMoreWeight) {
  struct Case {
    int32_t priority;
    int displaced;  // -1: none
  };
  // The voices have priorities 5, 2 and 3, in the order they are taken. For 6 all are lower, and
  // the last taken gives way, not the lowest. For 3 only the 2 is lower. For 2 none is lower, so
  // its equal goes. For 1 all weigh more.
  for (const auto& [priority, displaced] : {Case{6, 2}, Case{4, 2}, Case{3, 1}, Case{2, 1}, Case{1, -1}}) {
    Voice* const voices[]{Play(true, 5), Play(true, 2), Play(true, 3)};
    EXPECT_EQ(pool_.FreeCount(), 0u);
    lost_ = 0;
    Voice* const taken = Take(priority);
    EXPECT_EQ(taken, displaced < 0 ? nullptr : voices[displaced]) << priority;
    EXPECT_EQ(lost_, displaced < 0 ? 0 : 1);
    if (taken) {
      // The old sound is already over when the new owner gets the voice.
      EXPECT_EQ(taken->State(), Voice::Phase::Idle);
    }
    // The displaced voice is one of the three, so this also returns what `Take` gave, and the next
    // case finds a free pool.
    for (Voice* voice : voices) pool_.Return(*voice);
  }
}

TEST_F(VoiceTest, GivesWayToItsLikeInTurn) {
  Voice* const voices[]{Play(true, 1), Play(true, 1), Play(true, 1)};
  // A voice that is taken again moves to the end of the order, so the next call meets the one
  // after it.
  for (Voice* voice : voices) EXPECT_EQ(Take(1), voice);
}

TEST_F(VoiceTest, GivesWayToItsKind) {
  wave_.isStreamed = true;
  Voice* const streamed = Play(true, 1);
  wave_.isStreamed = false;
  Play(true, 3);
  Voice* const loaded = Play(true, 4);
  wave_.isStreamed = true;
  // The last voice taken has a lower priority as well, but it isn't streamed and so keeps its
  // sound.
  EXPECT_EQ(Take(5), streamed);
  wave_.isStreamed = false;
  EXPECT_EQ(Take(5), loaded);
}

}  // namespace
}  // namespace title
