/*
 * Sends known values through the output and compares what a listener hears, frame by frame. It
 * does so with two loudspeakers, where the stereo matrix mixes the channels, and with six, where
 * each channel arrives alone. Afterwards it switches the output off and doubles the rate, and
 * reads from the context's time how many frames were rendered.
 */
#include "title/engine/sound/audio_output.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <vector>

#include "runtime/audio/listener.h"
#include "title/engine/mixer/mixer.h"
#include "title/engine/mixer/sound_context.h"

namespace title {
namespace {

/// Each speaker plays a value of its own, and the front left counts the frames besides.
struct Count : SampleSource {
  // All different, so that exchanged channels are noticed.
  static constexpr float kLevels[] = {0.0625f, 0.125f, 0.25f, 0.03125f, 0.5f, 1};
  static constexpr float kStep = 1.f / (1 << 20);

  void Render(SampleBlock& block) override {
    block.channels = std::size(kLevels);
    for (uint32_t speaker = 0; speaker < block.channels; ++speaker) {
      block.isActive[speaker] = true;
      block.samples[speaker].fill(kLevels[speaker]);
    }
    // The count is raised before it is added: the first frame carries one step, which is why the
    // comparison below uses i - first + 1.
    for (float& sample : block.samples[kFrontLeft]) sample += kStep * ++frames;
  }
  uint32_t frames = 0;
};

TEST(AudioOutput, PlaysEveryFrameOfTheContextInOrder) {
  for (const uint32_t loudspeakers : {2u, 6u}) {
    audio::Listener listener(loudspeakers);
    SoundContext context;
    AudioOutput output(context);
    const audio::Listener::Sound silence = listener.Listen(20);
    EXPECT_EQ(silence[0], std::vector<float>(20 * 256)) << "nobody plays";

    Count count;
    context.SetSource(&count);
    const uint64_t begin = context.Time();
    const audio::Listener::Sound sound = listener.Listen(100);
    const size_t first = std::ranges::find_if(sound[0], [](float s) { return s != 0; }) - sound[0].begin();
    // Up to three blocks may pass between setting the source and hearing it.
    EXPECT_LE(first, 3u * 256) << "it is late";
    EXPECT_EQ(context.Time() - begin, count.frames);

    const auto levels = Count::kLevels;
    constexpr float kSide = 0.7071f;
    const std::array<float, 6> expected =
        loudspeakers == 6 ? std::array{levels[kFrontLeft],    levels[kFrontRight],   levels[kCenter],
                                       levels[kLowFrequency], levels[kSurroundLeft], levels[kSurroundRight]}
                          : std::array{levels[kFrontLeft] + kSide * (levels[kCenter] + levels[kSurroundLeft]),
                                       levels[kFrontRight] + kSide * (levels[kCenter] + levels[kSurroundRight]),
                                       0.f,
                                       0.f,
                                       0.f,
                                       0.f};
    for (size_t i = first; i < sound[0].size(); ++i) {
      // A lost or repeated frame shifts what follows by a whole step, four times what is tolerated
      // here.
      ASSERT_NEAR(sound[0][i], expected[0] + Count::kStep * (i - first + 1), Count::kStep / 4) << i;
      for (uint32_t channel = 1; channel < loudspeakers; ++channel) {
        ASSERT_NEAR(sound[channel][i], expected[channel], 1e-6) << i;
      }
    }

    output.SetEnabled(false);
    const uint64_t end = context.Time();
    // Five blocks let what was already rendered play out. After them there is silence, and the
    // context's time has not moved.
    listener.Listen(5);
    EXPECT_EQ(listener.Listen()[0], std::vector<float>(256));
    EXPECT_EQ(context.Time(), end);
    output.SetEnabled(true);
    output.SetSampleRate(2 * audio::kSampleRate);
    listener.Listen(100);
    // At twice the rate 100 blocks use up 2 * 100 * 256 = 51200 frames, give or take three blocks.
    EXPECT_NEAR(double(context.Time() - end), 2 * 100 * 256, 3 * 256);
    // The count is destroyed before the output, whose thread could otherwise still render from it.
    context.SetSource(nullptr);
  }
}

}  // namespace
}  // namespace title
