/*
 * Plays small synthetic waves through a real context, mixer and voice pool, and checks what comes
 * out of the speakers, which voices are free and what was logged. The fixture's Listen stands for
 * a frame of the title: it begins waiting voices, renders and then steps the set, in that order.
 * The last test does without the fixture, for it needs a pool with a single voice and moves the
 * clock by itself.
 */
#include "title/engine/mixer/instance_set.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <thread>

#include "runtime/app/log.h"
#include "sample/writers/sound_writer.h"
#include "title/engine/mixer/pan.h"
#include "title/engine/mixer/sound_context.h"
#include "title/engine/mixer/sound_test_util.h"

namespace title {
namespace {

class InstanceSetTest : public testing::Test {
 protected:
  InstanceSetTest() {
    sample::Recording recording{.rate = 48000, .channels = {Samples(480)}, .loop = {{0, 480}}};
    // One full turn of a sine in 480 samples, looped whole, makes 100 Hz without a jump. Each 10
    // ms hold a peak of about 1, so the highest sample tells the gain.
    for (uint32_t i = 0; i < 480; ++i) recording.channels[0][i] = std::sin(i * std::numbers::pi_v<float> / 240);
    bytes_ = sample::EncodeEffect(recording);
    wave_ = WaveOf(bytes_, SoundBank::Coding::Adpcm, 1, 48000);
    context_.SetSource(&mixer_);
  }

  PlayRequest Request() const {
    PlayRequest request;
    request.node = 1;
    request.wave = &wave_;
    request.volume.offset = 1;
    return request;
  }

  /// How loud each speaker is for some time, after which a frame of the title ends.
  std::array<float, kSpeakers> Listen(uint32_t milliseconds) {
    std::array<Samples, kSpeakers> samples;
    std::array<float*, kSpeakers> channels;
    for (uint32_t i = 0; i < kSpeakers; ++i) {
      // Rounded up to whole blocks of 128 frames: 20 ms are 960 frames and become 1,024, which is
      // more than two turns of the sine.
      samples[i].resize((48 * milliseconds + 127) / 128 * 128);
      channels[i] = samples[i].data();
    }
    instances_.BeginWaiting();
    context_.Render(channels, static_cast<uint32_t>(samples[0].size()));
    instances_.Step();
    std::array<float, kSpeakers> loudness;
    for (uint32_t i = 0; i < kSpeakers; ++i) loudness[i] = *std::ranges::max_element(samples[i]);
    return loudness;
  }

  std::string bytes_;
  SoundBank::Wave wave_;
  SoundContext context_;
  Mixer mixer_{2};
  StreamedSounds streams_;
  VoicePool voices_{mixer_, 2};
  // Declared last because it refers to the members above, which therefore exist before it and go
  // after it.
  InstanceSet instances_{voices_, streams_, context_};
};

TEST_F(InstanceSetTest, ADirectionComesOnTopOfTheSpeakersLevels) {
  PlayRequest request = Request();
  request.panAmount.offset = 0.5f;
  request.panAngle.offset = 75;
  request.panFocus.offset = 0.8f;
  request.speakers[kCenter].offset = 0.25f;
  ASSERT_TRUE(instances_.Start(request));
  // Not looked at, since the gains are still on their way up from silence in the first block.
  Listen(20);
  const auto loudness = Listen(20), gains = PanToSpeakers(75, 0.8f);
  EXPECT_GT(loudness[kFrontRight], 0.3f);
  for (uint32_t i = 0; i < kSpeakers; ++i) {
    // The amount of 0.5 scales the gains of the direction, and the centre keeps its own 0.25
    // besides.
    EXPECT_NEAR(loudness[i], 0.5f * gains[i] + (i == kCenter ? 0.25f : 0), 0.01f) << i;
  }
}

TEST_F(InstanceSetTest, ABankTakesItsSoundsWithIt) {
  const SoundBank bank, other;
  PlayRequest request = Request();
  request.bank = &bank;
  request.speakers[kFrontLeft].offset = 1;
  ASSERT_TRUE(instances_.Start(request));
  // 30 ms are 1,440 frames, more than the 1,024 of the next Listen, so this sound still waits
  // without a voice when its bank goes.
  request.delayBeforeVoice = 30;
  ASSERT_TRUE(instances_.Start(request));
  instances_.StopBank(other);
  EXPECT_GT(Listen(20)[kFrontLeft], 0.9f);
  instances_.StopBank(bank);
  // Checked before anything is rendered: the voices come back at once, not after a step.
  EXPECT_EQ(voices_.FreeCount(), 2u);
  Listen(1);  // it fades
  EXPECT_EQ(Listen(100)[kFrontLeft], 0);
}

TEST_F(InstanceSetTest, TellsOnceOfWhatCantBeHeard) {
  std::string mute = sample::EncodeSound({.rate = 48000, .channels = {Samples(480)}});
  mute[mute[3] + 4] = '\x80';  // the end comes in place of the first block
  SoundBank::Wave waves[]{WaveOf("any", SoundBank::Coding::Adpcm, 1, 48000),
                          WaveOf(mute, SoundBank::Coding::Adpcm, 1, 48000)};
  waves[0].name = "a tattered sound";
  waves[1].name = "a mute sound";
  for (int i = 0; i < 3; ++i) {
    for (const SoundBank::Wave& wave : waves) {
      PlayRequest request = Request();
      request.wave = &wave;
      // The tattered wave fails while its data is read, so Start refuses it. The mute one starts
      // and ends without a sound within the next Listen.
      EXPECT_EQ(instances_.Start(request), &wave == &waves[1]);
      Listen(20);
      EXPECT_FALSE(instances_.IsPlaying(1, nullptr));
    }
  }
  // Logged after all others, so once this line can be seen the earlier ones can be counted.
  rex::Log("test").info("all are told");
  const auto told = [](std::string_view what) {
    const std::vector<std::string> log = rex::RecentLogLines();
    return std::ranges::count_if(log, [&](const std::string& line) { return line.find(what) != std::string::npos; });
  };
  while (!told("all are told")) std::this_thread::yield();  // the log is written in the background
  for (const SoundBank::Wave& wave : waves) EXPECT_EQ(told(wave.name), 1) << wave.name;
}

TEST(InstanceSet, ASoundGetsMoreWeightWhenItHasPlayedForAWhile) {
  const std::string silence = sample::EncodeSound({.rate = 48000, .channels = {Samples(48000)}});
  const SoundBank::Wave wave = WaveOf(silence, SoundBank::Coding::Adpcm, 1, 48000);
  PlayRequest old{.wave = &wave};
  old.node = 1;
  old.priority = 10;
  old.priorityDelay = 100;
  old.priorityStep = 5;
  PlayRequest next{.wave = &wave};
  next.node = 2;
  // Between the old sound's 10 and the 15 that it reaches, so the raise alone decides who gets the
  // only voice.
  next.priority = 12;

  for (const bool isOver : {false, true}) {
    SoundContext context;
    Mixer mixer(1);
    StreamedSounds streams;
    VoicePool voices(mixer, 1);
    InstanceSet instances(voices, streams, context);
    ASSERT_TRUE(instances.Start(old));
    // The raise is due after 100 ms, or 4,800 frames. 37 blocks are 4,736 frames, just too few,
    // and 38 are 4,864.
    context.Render({}, 128 * (isOver ? 38 : 37));
    instances.Step();
    // The request still says 10. If the update took the raise away, the new sound would win in
    // both rounds.
    instances.Update(old);  // it stays so
    EXPECT_EQ(instances.Start(next), !isOver);
    EXPECT_EQ(instances.IsPlaying(1, nullptr), isOver);
  }
}

}  // namespace
}  // namespace title
