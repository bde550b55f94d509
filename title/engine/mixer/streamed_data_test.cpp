/*
 * Plays streamed sounds tick by tick and compares what is heard with the same bytes decoded in one
 * go. Transfers are held while a test runs, so data from a file arrives when Step lets it. Play
 * writes a file and opens a sound in it, Step moves the reading on, and Hear renders a sixtieth of
 * a second and reports gaps. Tests call Step and Hear separately, and so choose how far the
 * reading is ahead.
 */
#include "title/engine/mixer/streamed_data.h"

#include <gtest/gtest.h>

#include <memory>

#include "runtime/console/transfer.h"
#include "sample/writers/packed_block_writer.h"
#include "sample/writers/sound_writer.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/mixer/sound_test_util.h"

namespace title {
namespace {

using Coding = SoundBank::Coding;

constexpr uint32_t kRate = 32000;

/// A tone with a growing pitch.
sample::Recording Tone(float seconds, uint32_t channels = 1) {
  sample::Recording recording{.rate = kRate, .channels = std::vector<Samples>(channels)};
  const auto frames = static_cast<uint32_t>(seconds * kRate);
  for (uint32_t channel = 0; channel < channels; ++channel) {
    for (uint32_t i = 0; i < frames; ++i) {
      // The phase grows with the square of i, so a chunk out of place shows. In channel 0 the step
      // between samples rises from 0.02 to about 0.62 radians; each further channel starts 0.1
      // higher, which tells channels apart.
      recording.channels[channel].push_back(0.5f * std::sin(i * (0.02f + 0.1f * channel + 0.3f * i / frames)));
    }
  }
  return recording;
}

// The sounds that play are locals of each test, so they go before sounds_, as StreamedSounds asks.
class StreamedData : public testing::Test {
 protected:
  StreamedData() { console::HoldTransfers(true); }
  ~StreamedData() override { console::HoldTransfers(false); }

  // Keeps the unpacked bytes beside the wave made from them, so a test can decode the wave for
  // what should be heard.
  struct Playing {
    std::string bytes;
    SoundBank::Wave wave;
    DecodedSound sound;
    std::vector<Samples> heard;
  };

  /// Begins a sound from a file of its own, as it is or packed.
  std::unique_ptr<Playing> Play(const std::string& bytes, Coding coding, uint8_t channels = 1, bool isPacked = false,
                                bool loopsFirst = false) {
    const std::string name = std::to_string(++files_);
    const std::string stored = isPacked ? sample::BlockPacker::Pack(bytes) : bytes;
    // The text in front is 16 bytes long, which is the offset below. Reading from a wrong place
    // brings in bytes that are no sound.
    game_.Write(name, "what lies before" + stored + "what lies behind");
    auto playing = std::make_unique<Playing>(Playing{.bytes = bytes});
    playing->wave = WaveOf(playing->bytes, coding, channels, kRate);
    playing->sound.Begin(sounds_.Open(playing->wave,
                                      {.path = String("game:\\") + name.c_str(),
                                       .offset = 16,
                                       .bytes = static_cast<uint32_t>(stored.size()),
                                       .unpackedBytes = isPacked ? static_cast<uint32_t>(bytes.size()) : 0},
                                      loopsFirst));
    playing->heard.resize(channels);
    return playing;
  }

  void Step() {
    // Transfers that earlier steps asked for finish first, so this step finds their data.
    console::RunHeldTransfers();
    sounds_.Step(context_);
  }

  /// A sixtieth of a second, from when it can begin. False when there was a gap.
  static bool Hear(Playing& playing) {
    // Waiting before the first frame is no gap; later it is one.
    if (playing.sound.Data()->IsWaiting() && !playing.sound.PlayedFrames()) return true;
    SampleBlock block;
    // A tick is 32000 / 60 = 533 frames, in blocks of at most kMaxFrames. A short block is right
    // at the end of the sound; elsewhere it is a gap, and its frames aren't kept.
    for (uint32_t left = kRate / 60; left && !playing.sound.IsAtEnd(); left -= block.frames) {
      block.frames = std::min(left, SampleBlock::kMaxFrames);
      const uint32_t before = playing.sound.PlayedFrames();
      playing.sound.Render(block);
      const uint32_t frames = playing.sound.PlayedFrames() - before;
      if (frames < block.frames && !playing.sound.IsAtEnd()) return false;
      for (size_t i = 0; i < playing.heard.size(); ++i) {
        const float* samples = block.samples[i].data();
        playing.heard[i].insert(playing.heard[i].end(), samples, samples + frames);
      }
    }
    return true;
  }

  GameFiles game_;
  SoundContext context_;
  StreamedSounds sounds_;
  int files_ = 0;
};

TEST_F(StreamedData, SoundsLikeLoadedData) {
  constexpr float kSeconds = 6;
  // The loops below span the whole recording, a part from inside it, and 2,000 frames, which is
  // less than four ticks.
  const auto looped = [](uint32_t start, uint32_t end) {
    sample::Recording recording = Tone(3);
    recording.loop = {start, end};
    return sample::EncodeStreamedEffect(recording);
  };
  std::vector<std::unique_ptr<Playing>> all;
  all.push_back(Play(sample::EncodeStreamedEffect(Tone(4)), Coding::Adpcm));
  all.push_back(Play(looped(0, 3 * kRate), Coding::Adpcm));
  all.push_back(Play(looped(100, 2 * kRate), Coding::Adpcm));
  all.push_back(Play(looped(1000, 3000), Coding::Adpcm));
  all.push_back(Play(looped(1000, 3000), Coding::Adpcm, 1, true));
  all.push_back(Play(sample::EncodeStreamedEffect(Tone(4)), Coding::Adpcm, 1, true));
  all.push_back(Play(sample::EncodeStreamedEffect(Tone(4, 2)), Coding::Adpcm, 2));
  all.push_back(Play(MakePcmTable(Tone(4, 2)), Coding::Pcm, 2));
  const std::string frames = OutputOf(Layer2Command(kRate, "synth 4 sine 300-3000"));
  all.push_back(Play(InTable(WithHeader(frames, kRate, 4 * kRate)), Coding::Layer2));
  sample::UtfWriter withEmptyLoop("chunks", {"data", "loops"});
  for (const float seconds : {0.5f, 0.f, 1.f, 1.f}) {  // the last is one too many
    withEmptyLoop.Add({sample::UtfData{sample::EncodeSound(Tone(seconds))}, static_cast<uint8_t>(seconds == 0)});
  }
  all.push_back(Play(withEmptyLoop.Finish(), Coding::Adpcm));
  // 420 ticks of 533 frames make 223,860, while 192,000 are compared, so a sound may begin up to
  // 59 ticks late.
  for (int i = 0; i < 60 * (kSeconds + 1); ++i) {
    Step();  // which reads for one of them
    for (const auto& playing : all) EXPECT_TRUE(Hear(*playing));
  }
  for (const auto& playing : all) {
    SCOPED_TRACE(&playing - all.data());
    const auto expected = Decode(playing->wave, static_cast<uint32_t>(kSeconds * kRate));
    for (size_t i = 0; i < expected.size(); ++i) {
      // A loop runs on past the six seconds and is cut to what it is compared with. A shorter
      // sound must have ended after exactly as many frames as decoding gives.
      if (playing->heard[i].size() > kSeconds * kRate) playing->heard[i].resize(expected[i].size());
      ASSERT_EQ(playing->heard[i].size(), expected[i].size());
      EXPECT_TRUE(playing->heard[i] == expected[i]);
    }
    EXPECT_EQ(playing->sound.IsAtEnd(), expected[0].size() < kSeconds * kRate);
  }
}

// The table marks its second chunk as the loop, yet loopsFirst makes the first one repeat. 100
// ticks give up to 53,300 frames, enough for two rounds of about 16,000.
TEST_F(StreamedData, CanLoopItsFirstChunkAlone) {
  sample::UtfWriter table("chunks", {"data", "loops"});
  for (const float seconds : {0.5f, 1.f}) {
    table.Add({sample::UtfData{sample::EncodeSound(Tone(seconds))}, static_cast<uint8_t>(seconds == 1)});
  }
  const auto playing = Play(table.Finish(), Coding::Adpcm, 1, false, true);
  for (int i = 0; i < 100; ++i) {
    Step();
    EXPECT_TRUE(Hear(*playing));
  }
  const Samples chunk = Decode(WaveOf(sample::EncodeSound(Tone(0.5f)), Coding::Adpcm, 1, kRate))[0];
  ASSERT_GT(playing->heard[0].size(), 2 * chunk.size());
  for (size_t i = 0; i < 2 * chunk.size(); ++i) ASSERT_EQ(playing->heard[0][i], chunk[i % chunk.size()]) << i;
}

TEST_F(StreamedData, IsReadForTheSoundWithTheLeastTimeLeft) {
  const std::string bytes = sample::EncodeStreamedEffect(Tone(4));
  const auto other = Play(bytes, Coding::Adpcm), urgent = Play(bytes, Coding::Adpcm);
  // Both are read ahead first. No Step runs while they are heard, so 40 ticks use up 0.67 seconds
  // of one and 95 ticks 1.58 seconds of the other, which then is the urgent one.
  for (int i = 0; i < 20; ++i) Step();
  for (int i = 0; i < 40; ++i) EXPECT_TRUE(Hear(*other));
  for (int i = 0; i < 95; ++i) EXPECT_TRUE(Hear(*urgent));
  Step();
  Step();
  for (int i = 0; i < 20; ++i) EXPECT_TRUE(Hear(*urgent));
}

TEST_F(StreamedData, WaitsForASlowDisk) {
  const auto playing = Play(sample::EncodeStreamedEffect(Tone(5)), Coding::Adpcm);
  SampleBlock block;
  playing->sound.Render(block);
  EXPECT_EQ(playing->sound.PlayedFrames(), 0u);
  for (int i = 0; i < 6; ++i) Step();
  uint32_t played = 0;
  // Plays until a block brings nothing more. The count is taken before each render, so it ends as
  // the sum of all frames.
  do {
    played = playing->sound.PlayedFrames();
    playing->sound.Render(block);
  } while (playing->sound.PlayedFrames() > played);
  EXPECT_GT(played, kRate / 2);
  EXPECT_FALSE(playing->sound.IsAtEnd());
  EXPECT_EQ(block.samples[0].back(), 0);
  for (int i = 0; i < 6; ++i) Step();
  playing->sound.Render(block);
  EXPECT_EQ(playing->sound.PlayedFrames(), played + block.frames) << "it goes on where it was";
}

TEST_F(StreamedData, CanGoWhileItIsRead) {
  const std::string first = sample::EncodeStreamedEffect(Tone(0.5f)), next = sample::EncodeStreamedEffect(Tone(0.3f));
  // Drops the sound after none to four steps, so it goes at different stages of its reading.
  for (int steps = 0; steps < 5; ++steps) {
    auto playing = Play(first, Coding::Adpcm);
    for (int i = 0; i < steps; ++i) Step();
    // Gone before the next one is opened; the assignment alone would open that one first.
    playing.reset();
    playing = Play(next, Coding::Adpcm);
    for (int i = 0; i < 60; ++i) {
      Step();
      Hear(*playing);
    }
    EXPECT_TRUE(playing->heard == Decode(playing->wave)) << steps;
  }
}

TEST_F(StreamedData, EndsWhereItsFileIsDamaged) {
  const NoSoundLog noLog;
  const auto play = [&](const std::string& bytes) {
    const auto playing = Play(bytes, Coding::Adpcm);
    for (int i = 0; i < 12; ++i) {
      Step();
      if (!playing->sound.Data()->IsWaiting()) Hear(*playing);
    }
    return playing->sound.IsAtEnd();
  };
  // With its loop the undamaged sound goes on for good, so an end comes from the damage.
  sample::Recording recording = Tone(0.02f);
  recording.loop = {100, 600};
  const std::string bytes = sample::EncodeStreamedEffect(recording);
  ASSERT_FALSE(play(bytes));
  for (size_t length = 0; length < bytes.size(); ++length) EXPECT_TRUE(play(bytes.substr(0, length))) << length;
  // A changed byte may still leave a sound that plays, so the result isn't looked at: the test is
  // that nothing breaks.
  for (size_t place = 0; place < bytes.size(); place += place < 300 ? 1 : 7) {
    for (const char value : {'\0', '\x7F', '\xFF'}) {
      std::string damaged = bytes;
      damaged[place] = value;
      play(damaged);
    }
  }

  const auto missing = Play(bytes, Coding::Adpcm);
  game_.Remove(std::to_string(files_));
  for (int i = 0; i < 60; ++i) Step();
  Hear(*missing);
  EXPECT_TRUE(missing->sound.IsAtEnd());
}

}  // namespace
}  // namespace title
