#include "title/engine/mixer/instance_set.h"

#include <gtest/gtest.h>

#include "sample/sound_writer.h"
#include "title/engine/mixer/sound_context.h"
#include "title/engine/mixer/sound_test_util.h"

namespace title {
namespace {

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
  next.priority = 12;

  for (const bool isOver : {false, true}) {
    SoundContext context;
    Mixer mixer(1);
    StreamedSounds streams;
    VoicePool voices(mixer, 1);
    InstanceSet instances(voices, streams, context);
    ASSERT_TRUE(instances.Start(old));
    context.Render({}, 128 * (isOver ? 38 : 37));
    instances.Step();
    instances.Update(old);  // it stays so
    EXPECT_EQ(instances.Start(next), !isOver);
    EXPECT_EQ(instances.IsPlaying(1), isOver);
  }
}

}  // namespace
}  // namespace title
