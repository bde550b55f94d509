/*
 * Checks source voices through a real mixer, mostly by comparing the front speakers' samples with
 * values worked out by hand. Tests create voices, queue samples that they own, and call Listen to
 * mix a number of blocks on their own thread, so the position after each call is exact. Listen
 * drops the silence before the first sound, which hides the resampler's delay and makes an empty
 * result mean that nothing was heard. The last test instead mixes on a separate thread while four
 * others create and destroy voices.
 */
#include "runtime/audio/source_voice.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <memory>
#include <string>
#include <thread>
#include <vector>

#include "runtime/guest/number.h"

namespace audio {
namespace {

using guest::f32;
using guest::s16;

// At the mixer's own rate and ratio 1 the step is 1, so the resampler copies samples unchanged.
constexpr WaveFormat kStereo{SampleType::Pcm16, 2, kSampleRate};

struct StereoFrame {
  float left, right;
};

/// A mixer whose blocks the test asks for one by one.
class SourceVoiceTest : public testing::Test {
 protected:
  // Runs after a test's local samples are gone. A test whose voice still plays a queued buffer
  // therefore destroys the voice itself, since fading out reads from that buffer.
  ~SourceVoiceTest() override { mixer_.DestroyVoices(); }

  SourceVoice* Create(const WaveFormat& format, VoiceCallback* callback = nullptr) {
    // The highest ratio is 2. At the mixer's rate the filter then reaches 64 frames to either
    // side, and the output lies that far behind the input.
    auto* voice = new SourceVoice(mixer_, format, 2, callback);
    EXPECT_TRUE(mixer_.Add(voice));
    return voice;
  }

  /// What the front speakers play, from the first sound on.
  std::vector<StereoFrame> Listen(int blocks) {
    std::vector<StereoFrame> result;
    while (blocks-- > 0) {
      Block block;
      mixer_.Mix(block);
      for (size_t i = 0; i < kBlockFrames; ++i) {
        // Only leading silence is dropped; once a sound has come, zeros are kept, so that ends and
        // fades can be checked.
        if (!result.empty() || block[0][i] != 0 || block[1][i] != 0) result.push_back({block[0][i], block[1][i]});
      }
    }
    return result;
  }

  Mixer mixer_;
};

template <class Sample>
Buffer BufferOf(const std::vector<Sample>& samples) {
  // Holds a pointer into the vector, which must neither go nor reallocate while the buffer is
  // queued.
  return {samples.data(), static_cast<uint32_t>(samples.size() * sizeof(Sample))};
}

// The same level on both channels; the default 16384 is played as 16384 / 32768 = 0.5.
std::vector<s16> Steady(size_t frames, int16_t level = 16384) { return std::vector<s16>(2 * frames, level); }

TEST_F(SourceVoiceTest, MixesByVolumeAndMatrix) {
  constexpr size_t kFrames = 700;
  // One row for each output, one column for each source: the third channel goes to both speakers
  // at 0.7. The second matrix exchanges left and right.
  const float fold[] = {1, 0, 0.7f, 0.25f, 0.5f, 0, /**/ 0, 1, 0.7f, 0.25f, 0, 0.5f};
  const float swap[] = {0, 1, /**/ 1, 0};
  std::vector<f32> surround;
  std::vector<s16> music;
  std::vector<std::pair<double, double>> expected;
  for (size_t i = 0; i < kFrames; ++i) {
    double left = 0, right = 0;
    for (int channel = 0; channel < 6; ++channel) {
      const float sample = static_cast<float>(std::cos(0.01 * (channel + 1) * i) / 6);
      surround.push_back(sample);
      left += static_cast<double>(sample) * fold[channel];
      right += static_cast<double>(sample) * fold[6 + channel];
    }
    // The right channel starts at -32768, the lowest 16-bit value, which must become exactly -1.
    // The left one ends at 699 * 40 = 27960, still within range.
    const int musicLeft = i * 40, musicRight = i * 3 - 32768;
    music.push_back(static_cast<int16_t>(musicLeft));
    music.push_back(static_cast<int16_t>(musicRight));
    // Crosswise, because the music's matrix swaps its channels, and halved by its volume.
    expected.emplace_back(left + 0.5 * musicRight / 32768, right + 0.5 * musicLeft / 32768);
  }

  SourceVoice* effects = Create({SampleType::Float32, 6, kSampleRate});
  SourceVoice* stream = Create(kStereo);
  EXPECT_EQ(effects->SetOutputMatrix(6, 2, fold), kOk);
  EXPECT_EQ(stream->SetOutputMatrix(2, 2, swap), kOk);
  stream->SetVolume(0.5f);
  EXPECT_EQ(effects->SubmitSourceBuffer(BufferOf(surround)), kOk);
  EXPECT_EQ(stream->SubmitSourceBuffer(BufferOf(music)), kOk);
  effects->Start(Apply::Now);
  stream->Start(Apply::Now);

  // Four blocks are 1024 frames; less the delay of 64, they hold all 700 and some of the silence
  // after them.
  const std::vector<StereoFrame> played = Listen(4);
  ASSERT_GT(played.size(), kFrames);
  for (size_t i = 0; i < kFrames; ++i) {
    ASSERT_NEAR(played[i].left, expected[i].first, 1e-6) << i;
    ASSERT_NEAR(played[i].right, expected[i].second, 1e-6) << i;
  }
  EXPECT_EQ(played[kFrames].left, 0);
}

TEST_F(SourceVoiceTest, VolumeChangesWithoutAJump) {
  const std::vector<s16> samples = Steady(2000);
  SourceVoice* voice = Create(kStereo);
  voice->SubmitSourceBuffer(BufferOf(samples));
  voice->Start(Apply::Now);
  // Brings the voice to a steady 0.5 before the change, since a voice's first block has its gain
  // at once.
  Listen(2);
  voice->SetVolume(0);
  const std::vector<StereoFrame> fade = Listen(2);
  // The slide from 0.5 to 0 over 256 frames takes about 0.002 a frame, while a jump would be 0.5.
  for (size_t i = 1; i < fade.size(); ++i) ASSERT_NEAR(fade[i].left, fade[i - 1].left, 0.01);
  // The first frame has already taken one step: 0.5 * 255 / 256 is about 0.498.
  EXPECT_GT(fade.front().left, 0.49f);
  EXPECT_EQ(fade.back().left, 0);
  voice->DestroyVoice();  // it fades out with its samples
}

TEST_F(SourceVoiceTest, GoesWithoutAJump) {
  // Far longer than what is played, so that the fade comes from the destruction and not from the
  // buffer's end.
  const std::vector<s16> sound = Steady(100 * kBlockFrames);
  SourceVoice* voice = Create(kStereo);
  voice->SubmitSourceBuffer(BufferOf(sound));
  voice->Start(Apply::Now);
  float last = Listen(4).back().left;
  EXPECT_NEAR(last, 0.5f, 0.01f);
  // The voice is gone after this; its fading block waits in the mixer for the next Listen, and the
  // one after that finds nothing.
  voice->DestroyVoice();
  for (const StereoFrame& frame : Listen(1)) {
    EXPECT_NEAR(frame.left, last, 0.01f);
    last = frame.left;
  }
  EXPECT_NEAR(last, 0, 0.01f);
  EXPECT_TRUE(Listen(1).empty());
}

TEST_F(SourceVoiceTest, CallsBackInOrder) {
  struct Log : VoiceCallback {
    void OnBufferEnd(void* context) override { text += static_cast<const char*>(context); }
    void OnStreamEnd() override { text += '.'; }
    std::string text;
  } log;
  // Shorter than a block, so that several buffers end within one.
  const std::vector<s16> samples = Steady(100);
  SourceVoice* voice = Create(kStereo, &log);
  for (const char* name : {"a", "b", "c", "d"}) {
    Buffer buffer = BufferOf(samples);
    // The callback gets this pointer back and only reads the name through it.
    buffer.context = const_cast<char*>(name);
    buffer.endOfStream = *name == 'b';
    voice->SubmitSourceBuffer(buffer);
  }
  Listen(1);
  EXPECT_EQ(log.text, "");
  voice->Start(Apply::Now);
  // This block takes 256 frames: all of a and b, and 56 of c. So c and d still count as queued.
  Listen(1);
  EXPECT_EQ(log.text, "ab.");
  EXPECT_EQ(voice->GetState().buffersQueued, 2u);
  EXPECT_EQ(voice->GetState().samplesPlayed, kBlockFrames);
  // Only 144 frames are left for the 256 wanted. The silence that fills the block isn't counted,
  // which leaves the total at 400.
  Listen(1);
  EXPECT_EQ(log.text, "ab.cd");
  EXPECT_EQ(voice->GetState().samplesPlayed, 400u);
}

TEST_F(SourceVoiceTest, StopKeepsTheQueueAndFlushEmptiesIt) {
  // Different levels, 0.25 and 0.5, tell which buffer is heard.
  const std::vector<s16> first = Steady(1000, 8192), second = Steady(1000);
  SourceVoice* voice = Create(kStereo);
  voice->SubmitSourceBuffer(BufferOf(first));
  voice->Start(Apply::Now);
  Listen(1);
  voice->Stop(Apply::Now);
  // A stopped voice takes nothing from its buffer, so the count below stays at the one block
  // played before.
  EXPECT_TRUE(Listen(2).empty());
  EXPECT_EQ(voice->GetState().buffersQueued, 1u);
  EXPECT_EQ(voice->GetState().samplesPlayed, kBlockFrames);

  voice->FlushSourceBuffers();
  EXPECT_EQ(voice->GetState().buffersQueued, 0u);
  voice->SubmitSourceBuffer(BufferOf(second));
  voice->Start(Apply::Now);
  // Were the resampler not reset, the 64 frames it had read but not yet played would come first,
  // at 0.25.
  EXPECT_EQ(Listen(1).front().left, 0.5f) << "nothing of the old buffer is left";
  voice->DestroyVoice();  // it fades out with its samples
}

TEST_F(SourceVoiceTest, RefusesWhatItCannotPlay) {
  const std::vector<s16> samples = Steady(1);
  // Large enough for the 7 outputs that are asked for below.
  const float levels[7 * 2] = {};
  SourceVoice* voice = Create(kStereo);
  EXPECT_EQ(voice->SubmitSourceBuffer({samples.data(), 3}), kInvalidArgument);
  EXPECT_EQ(voice->SubmitSourceBuffer({samples.data(), 0}), kInvalidArgument);
  EXPECT_EQ(voice->SubmitSourceBuffer({nullptr, 4}), kInvalidArgument);
  EXPECT_EQ(voice->SetOutputMatrix(1, 2, levels), kInvalidArgument);
  EXPECT_EQ(voice->SetOutputMatrix(2, 7, levels), kInvalidArgument);
  // The voice never starts, so no buffer finishes and the queue fills up.
  for (uint32_t i = 0; i < kMaximumQueuedBuffers; ++i) EXPECT_EQ(voice->SubmitSourceBuffer(BufferOf(samples)), kOk);
  EXPECT_EQ(voice->SubmitSourceBuffer(BufferOf(samples)), kNoResources);
  EXPECT_EQ(voice->GetState().buffersQueued, kMaximumQueuedBuffers);
}

TEST_F(SourceVoiceTest, FrequencyRatioSetsTheSpeedWithinItsBounds) {
  // More than the fastest case reads in ten blocks, 5120 frames, so the buffer's end never limits
  // the count.
  const std::vector<s16> samples = Steady(48000);
  const struct {
    uint32_t rate;
    float ratio;
    uint64_t played;
  } cases[] = {
      {48000, 1, 2560},   {48000, 0.5f, 1280}, {24000, 1, 1280},
      {48000, 100, 5120}, {48000, -1, 2},      {48000, std::numeric_limits<float>::quiet_NaN(), 2},
  };
  for (const auto& c : cases) {
    SourceVoice* voice = Create({SampleType::Pcm16, 2, c.rate});
    voice->SubmitSourceBuffer(BufferOf(samples));
    voice->SetFrequencyRatio(c.ratio, Apply::Now);
    voice->Start(Apply::Now);
    Listen(10);
    // The resampler asks for whole frames, so the count can be off by a little.
    EXPECT_NEAR(voice->GetState().samplesPlayed, c.played, 2) << c.rate << " Hz, " << c.ratio;
    voice->DestroyVoice();
  }
}

TEST_F(SourceVoiceTest, ACommitStartsVoicesTogether) {
  const std::vector<s16> samples = Steady(1000, 8192);
  SourceVoice* voices[] = {Create(kStereo), Create(kStereo), Create(kStereo)};
  for (SourceVoice* voice : voices) {
    voice->SubmitSourceBuffer(BufferOf(samples));
    voice->SetFrequencyRatio(2, Apply::OnCommit);
    voice->Start(Apply::OnCommit);
  }
  // Comes after the start that waits for a commit and must win over it, so this voice stays silent
  // when the others begin.
  voices[2]->Stop(Apply::Now);
  EXPECT_TRUE(Listen(1).empty());
  mixer_.CommitChanges();
  // Two voices at 0.25 each add up to 0.5; a third would make it 0.75.
  EXPECT_NEAR(Listen(1).back().left, 0.5, 0.01) << "two of three";
  EXPECT_NEAR(voices[0]->GetState().samplesPlayed, 2 * kBlockFrames, 2);

  voices[0]->Stop(Apply::OnCommit);
  // The stop isn't committed yet, so both still sound. Their 1000 frames are all read by now, but
  // the output lies 64 frames behind and hasn't reached the end.
  EXPECT_NEAR(Listen(1).back().left, 0.5, 0.01);
  mixer_.CommitChanges();
  EXPECT_NEAR(Listen(1).front().left, 0.25, 0.01);
}

/// The sanitizers see a buffer or a voice that the mixing thread still touches.
TEST_F(SourceVoiceTest, VoicesComeAndGoWhileOthersPlay) {
  std::atomic<bool> done{false};
  // The only thread that mixes in this test, as the mixer allows just one at a time.
  std::thread mixing([&] {
    while (!done) Listen(1);
  });
  std::vector<std::thread> threads;
  for (int thread = 0; thread < 4; ++thread) {
    threads.emplace_back([&] {
      for (int round = 0; round < 200; ++round) {
        // On the heap and freed at the end of each round, right after the voice, so that a late
        // read by the mixing thread touches freed memory.
        auto samples = std::make_unique<std::vector<s16>>(Steady(300));
        SourceVoice* voice = Create(kStereo);
        voice->Start(Apply::Now);
        voice->SubmitSourceBuffer(BufferOf(*samples));
        voice->SubmitSourceBuffer(BufferOf(*samples));
        voice->SetVolume(0.5f);
        // The two remainders give all four mixtures of stopping and flushing, among them a flush
        // while the voice plays.
        if (round % 3 == 0) voice->Stop(Apply::Now);
        if (round % 2 == 0) {
          voice->FlushSourceBuffers();
          // Writes over samples that were queued a moment ago. This is a data race unless the
          // flush has waited for the mixing thread.
          samples->assign(samples->size(), 1);
          voice->SubmitSourceBuffer(BufferOf(*samples));
        }
        voice->DestroyVoice();
      }
    });
  }
  for (std::thread& thread : threads) thread.join();
  // Set only after the other threads have ended, so that blocks are mixed during all their rounds.
  done = true;
  mixing.join();
}

}  // namespace
}  // namespace audio
