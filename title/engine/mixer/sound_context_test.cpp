/*
 * Checks what SoundContext makes of a source that holds 1 on each speaker: how the downmix modes
 * fold it, and how an output stage and a render hook join in. The fixture connects the source, and
 * its Render asks for one block and keeps the last sample of six channels.
 */
#include "title/engine/mixer/sound_context.h"

#include <gtest/gtest.h>

#include <array>
#include <string>

#include "title/engine/mixer/mixer.h"

namespace title {
namespace {

/// The same on all speakers.
struct Steady : SampleSource {
  void Render(SampleBlock& block) override {
    block.channels = kSpeakers;
    for (uint32_t i = 0; i < kSpeakers; ++i) block.samples[i].fill(1);
    block.isActive = 0xFF;
  }
};

struct Doubler : OutputStage {
  void Process(SampleBlock& block) override {
    for (float& sample : block.samples[0]) sample *= 2;
  }
};

class SoundContextTest : public testing::Test {
 protected:
  SoundContextTest() { context_.SetSource(&source_); }

  /// The last samples of a block.
  std::array<float, 6> Render() {
    // The buffers start out uninitialized, so each value that a test compares has been written by
    // the context, silence included.
    std::array<std::array<float, SampleBlock::kMaxFrames>, 6> samples;
    std::array<float*, 6> channels;
    for (size_t i = 0; i < channels.size(); ++i) channels[i] = samples[i].data();
    context_.Render(channels, SampleBlock::kMaxFrames);
    std::array<float, 6> last;
    for (size_t i = 0; i < last.size(); ++i) last[i] = samples[i].back();
    return last;
  }

  Steady source_;
  SoundContext context_;
};

TEST_F(SoundContextTest, FoldsTheSpeakersIntoFewer) {
  // Mono is about 1.41 times one side of stereo: 2.91 * 1.41 = 4.10. The low channel adds 1.41 *
  // 0.6 = 0.85 to mono, about 4.97 in all, and 0.6 to each side of stereo, 3.51. The comparison
  // allows 0.2.
  constexpr float kSide = 2.91f, kMono = 4.12f, kLow = 0.6f;  // the last: of a sound that has just begun
  const struct {
    DownmixMode mode;
    float left, right, surround, low;
  } cases[] = {{DownmixMode::None, 1, 1, 1, 1},
               {DownmixMode::Mono, kMono, 0, 0, 0},
               {DownmixMode::MonoWithLow, kMono + 1.41f * kLow, 0, 0, 0},
               {DownmixMode::MonoBesideLow, kMono, 0, 0, 1},
               {DownmixMode::TwinMono, kMono, kMono, 0, 0},
               {DownmixMode::TwinMonoWithLow, kMono + 1.41f * kLow, kMono + 1.41f * kLow, 0, 0},
               {DownmixMode::TwinMonoBesideLow, kMono, kMono, 0, 1},
               {DownmixMode::Stereo, kSide, kSide, 0, 0},
               {DownmixMode::StereoWithLow, kSide + kLow, kSide + kLow, 0, 0},
               {DownmixMode::StereoBesideLow, kSide, kSide, 0, 1},
               {static_cast<DownmixMode>(10), 1, 1, 1, 1}};
  for (const auto& fold : cases) {
    context_.SetDownmix(fold.mode);
    const auto heard = Render();
    SCOPED_TRACE(static_cast<int>(fold.mode));
    EXPECT_NEAR(heard[kFrontLeft], fold.left, 0.2f);
    EXPECT_NEAR(heard[kFrontRight], fold.right, 0.2f);
    EXPECT_EQ(heard[kSurroundLeft], fold.surround);
    EXPECT_EQ(heard[kLowFrequency], fold.low);
  }
}

TEST_F(SoundContextTest, LetsOthersChangeAndFollowWhatIsHeard) {
  Doubler first, second;
  EXPECT_TRUE(context_.Insert(first));
  EXPECT_FALSE(context_.Insert(second)) << "there is one already";
  // Removing a stage that was never inserted must not push out the one that is: the 1 of the
  // source still comes out doubled.
  context_.Remove(second);
  EXPECT_EQ(Render()[0], 2);
  context_.Remove(first);
  EXPECT_EQ(Render()[0], 1);

  std::string calls;
  context_.SetRenderHook(
      [&](uint32_t phase, uint32_t frames) { calls += std::to_string(phase) + " " + std::to_string(frames) + ", "; });
  Render();
  context_.SetRenderHook(nullptr);
  Render();
  // One block is 128 frames, so one rendering gives one call before and one after it. The second
  // rendering adds nothing, as the hook has been taken away by then.
  EXPECT_EQ(calls, "0 0, 1 128, ");
}

}  // namespace
}  // namespace title
