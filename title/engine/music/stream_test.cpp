/*
 * Plays streams and groups of streams from files and compares what comes out of the speakers with
 * what went in. A test writes its files, starts to play, lets time pass, and then looks at the
 * state, the peak of the last moments, or all samples heard so far. Expected samples are either
 * the noise that was written to the file or the sum of the decoded streams. The first ExpectHeard
 * allows no gaps, the second ignores them.
 */
#include "title/engine/music/stream.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstddef>
#include <cstring>
#include <deque>
#include <numeric>
#include <tuple>

#include "sample/writers/packet_writer.h"
#include "title/engine/music/music_test_util.h"
#include "title/engine/music/stream_test_util.h"

namespace title {
namespace {

using State = Stream::State;

/// Samples of which no two neighbours are alike, and none is 0.
std::vector<int16_t> MakeNoise(size_t count) {
  std::vector<int16_t> samples(count);
  uint32_t number = 1;
  // The lowest bit is set, so no sample is 0 and silence can be told from sound. The first is
  // 15496 | 1 = 15497.
  for (int16_t& sample : samples) sample = static_cast<int16_t>((number = number * 1664525 + 1013904223) >> 16 | 1);
  return samples;
}

/// Whether all samples were heard without a gap, with nothing before and behind.
void ExpectHeard(const HeardMusic& time, const std::vector<int16_t>& samples, uint32_t channels) {
  const auto& heard = time.Heard();
  // As no sample of the noise is 0, the first sound is its first frame.
  const size_t begin = std::ranges::find_if(heard[0], [](float sample) { return sample != 0; }) - heard[0].begin();
  ASSERT_LE(begin + samples.size() / channels, heard[0].size());
  for (size_t i = 0; i < samples.size(); ++i) {
    // Equal only when the gain is exactly 1 and the rate isn't converted. Sample 5 of two channels
    // is frame 2 on the second speaker.
    ASSERT_FLOAT_EQ(heard[i % channels][begin + i / channels], samples[i] / 32768.f) << "frame " << i / channels;
  }
  for (size_t i = begin + samples.size() / channels; i < heard[0].size(); ++i) ASSERT_EQ(heard[0][i], 0);
}

TEST(Stream, PlaysAFileToItsEnd) {
  // 100 frames don't fill a block of 512, 8192 are just the 16 blocks that are enough to start
  // with, and 100001 are more than the ring's 32768 and end within a block.
  for (const size_t frames : {100u, 8192u, 100001u}) {
    HeardStream time;
    const auto samples = MakeNoise(2 * frames);
    const std::string file = MakeWave(2, samples);
    time.files.Write("a.wav", file);
    EXPECT_EQ(time.stream.Status(), State::Stopped);
    if (frames == 8192) {
      time.stream.Play(std::span(reinterpret_cast<const uint8_t*>(file.data()), file.size()));
    } else {
      time.stream.Play("game:\\a.wav");
    }
    EXPECT_EQ(time.stream.Status(), State::Starting);
    time.Pass(0.1);
    // 100 frames are over long before this, the others are not.
    EXPECT_EQ(time.stream.Status(), frames == 100 ? State::Ended : State::Playing);
    time.Pass(double(frames) / audio::kSampleRate);
    EXPECT_EQ(time.stream.Status(), State::Ended);
    // It may be more, as silence fills the last block: 100 frames become 512.
    EXPECT_GE(time.stream.Position(), frames);
    ExpectHeard(time, samples, 2);
  }
}

TEST(Stream, IsAsFastAsItsPitchWants) {
  HeardStream time;
  time.files.Write("a.adx", MakeMusic(24000, 1, 24000));
  // An octave lower takes twice as long, an octave higher half as long. The state is looked at 0.1
  // s before and after the expected end, so a start may be late by less than that.
  for (const auto& [cents, seconds] : {std::pair(0, 1.), {-1200, 2.}, {1200, 0.5}}) {
    time.stream.SetPitch(cents);
    time.stream.Play("game:\\a.adx");
    time.Pass(seconds - 0.1);
    EXPECT_EQ(time.stream.Status(), State::Playing) << cents;
    time.Pass(0.2);
    EXPECT_EQ(time.stream.Status(), State::Ended) << cents;
  }
}

TEST(Stream, WaitsWhileItIsPaused) {
  HeardStream time;
  const auto samples = MakeNoise(audio::kSampleRate);
  time.files.Write("a.wav", MakeWave(1, samples));
  time.stream.SetPaused(true);
  time.stream.Play("game:\\a.wav");
  // The first round pauses before anything was heard, the second in the middle. While paused, the
  // state stays as it was.
  for (const State state : {State::Starting, State::Playing}) {
    time.Pass(0.2);
    EXPECT_EQ(time.stream.Status(), state);
    EXPECT_EQ(time.Peak(0.1), 0);
    time.stream.SetPaused(false);
    time.Pass(0.2);
    EXPECT_GT(time.Peak(0.1), 0);
    time.stream.SetPaused(true);
  }
  time.stream.SetPaused(false);
  time.Pass(1);
  EXPECT_EQ(time.stream.Status(), State::Ended);
  std::vector<float> heard = time.Heard()[0];
  // Takes out the pauses and nothing else, as the noise has no 0. What is left shows that no
  // sample was lost or repeated around them.
  std::erase(heard, 0);
  ASSERT_EQ(heard.size(), samples.size());
  for (size_t i = 0; i < heard.size(); ++i) ASSERT_FLOAT_EQ(heard[i], samples[i] / 32768.f) << i;
}

TEST(Stream, HasNoGapWhileTheDiskIsSlow) {
  // A read of 53248 bytes holds 13312 frames of two channels with 16 bits, which have to last
  // longer than the disk needs for the next.
  HeardStream time(2, 217);  // each read takes 200 ms or more: one is asked for at the tick after the last
  const auto samples = MakeNoise(2 * 5 * audio::kSampleRate);
  time.files.Write("a.wav", MakeWave(2, samples));
  time.stream.Play("game:\\a.wav");
  time.Pass(6);
  EXPECT_EQ(time.stream.Status(), State::Ended);
  ExpectHeard(time, samples, 2);
}

TEST(Stream, FailsWithoutAFileThatItCanPlay) {
  HeardStream time;
  const std::string wave = MakeWaveOf(1, 0.1, 1000);
  time.files.Write("text", std::string(100000, 'a'));
  time.files.Write("empty", "");
  // One byte less than the 44 of a plain wave header.
  time.files.Write("head", wave.substr(0, 43));
  // Its header tells of more samples than there are, and the last one is cut in half. What is
  // there is played, and the stream ends instead of failing.
  time.files.Write("cut", wave.substr(0, 5001));
  for (const char* name : {"missing", "text", "empty", "head"}) {
    time.stream.Play(String("game:\\") + name);
    time.Pass(0.2);
    EXPECT_EQ(time.stream.Status(), State::Failed) << name;
  }
  time.stream.Play("game:\\cut");
  time.Pass(0.3);
  EXPECT_EQ(time.stream.Status(), State::Ended);
  EXPECT_GT(time.Peak(0.3), 0.01f);
}

TEST(Stream, NothingIsLeftOfTheOneBefore) {
  HeardStream time;
  time.files.Write("loud.wav", MakeWaveOf(2, 3, 30000));
  time.files.Write("soft.wav", MakeWaveOf(1, 3, 100));
  for (int i = 0; i < 200; ++i) {  // more than there are voices and files
    time.stream.Play(i % 3 ? "game:\\loud.wav" : "game:\\missing.wav");
    // From 0 to 6 ticks, so that a stream is replaced at different stages: before its file is
    // open, while it starts, or when it is heard.
    time.Pass(i % 7 / 60.);
    if (i % 5 == 0) time.stream.Stop();
  }
  time.stream.Play("game:\\soft.wav");
  time.Pass(0.2);
  // The loud music has a peak of 30000, so the least rest of it would show. The single channel is
  // heard on both speakers.
  EXPECT_NEAR(time.Peak(0.1), 100 / 32768.f, 1e-6f);
  EXPECT_NEAR(time.Peak(0.1, 1), 100 / 32768.f, 1e-6f);
  time.stream.Stop();
  time.Pass(0.1);
  EXPECT_EQ(time.Peak(0.05), 0);

  time.files.Write("short.wav", MakeWaveOf(1, 0.1, 100));
  time.stream.Play("game:\\loud.wav");
  time.Pass(2);
  // Has to end by its own length, although 2 s of another stream were played before.
  time.stream.Play("game:\\short.wav");
  time.Pass(0.3);
  EXPECT_EQ(time.stream.Status(), State::Ended);

  std::deque<File> files(File::kMaxOpen);
  // Possible only if the stream has closed its file, and all those of the 200 rounds.
  for (File& file : files) EXPECT_TRUE(file.Open("game:\\loud.wav"));
}

TEST(Stream, IsAsLoudAsAskedOnEachSpeaker) {
  constexpr int32_t kOff = kSilentLevel;
  constexpr float kHalf = 0.5012f, kFold = 0.7071f;  // -6 and -3 dB
  // Levels are in the order of StreamLevels, with the center last, but gains in that of the
  // engine, with the center at 2 and the rear at 4 and 5. In the second case the volume halves
  // all, so rear right, at -60 itself, has a quarter. In the third each channel gives half of the
  // center, together 1. In the fifth the left side would be 0.5 + 0.71, is limited to 1, and is
  // then halved by the volume.
  const struct {
    uint32_t speakers, channels;
    int32_t volume;
    StreamLevels::BySpeaker levels;
    std::vector<float> gains;
  } cases[] = {
      {6, 1, 0, {0, -60, kOff, kOff, kOff}, {1, kHalf, 0, 0, 0, 0}},
      {6, 1, -60, {kOff, kOff, 0, -60, 0}, {0, 0, kHalf, 0, kHalf, kHalf * kHalf}},
      {6, 2, 0, {0, -60, -60, 0, 0}, {1, kHalf, 1, 0, kHalf, 1}},
      {2, 1, 0, {kOff, kOff, kOff, kOff, 0}, {kFold, kFold}},
      {2, 2, -60, {-60, 0, 0, kOff, kOff}, {kHalf, kHalf}},
      {2, 2, kOff, {0, 0, 0, 0, 0}, {0, 0}},
  };
  for (const auto& c : cases) {
    HeardStream time(c.speakers);
    time.files.Write("a.wav", MakeWaveOf(c.channels, 1, 16384));
    time.stream.SetVolume(c.volume);
    time.stream.SetSpeakerLevels(c.levels);
    time.stream.Play("game:\\a.wav");
    time.Pass(0.5);
    for (uint32_t i = 0; i < c.speakers; ++i) {
      // The wave's peak of 16384 is half of the highest, hence the 2.
      EXPECT_NEAR(time.Peak(0.1, i), c.gains[i] / 2, 1e-3) << "case " << &c - cases << ", speaker " << i;
    }
    time.stream.SetVolume(0);  // holds at once
    time.stream.SetSpeakerLevels({kOff, 0, kOff, kOff, kOff});
    time.Pass(0.2);
    EXPECT_EQ(time.Peak(0.1, 0), 0);
    EXPECT_FLOAT_EQ(time.Peak(0.1, 1), 0.5f);
  }
}

TEST(Stream, PlaysBothSidesOnASingleSpeaker) {
  constexpr int32_t kOff = kSilentLevel;
  // Of two channels each plays on one side and keeps half, which adds up to 1. The single channel
  // has 0.5012 + 0.7071 on the left and 0.7071 on the right, and half of their sum is the gain
  // here.
  for (const auto& [channels, levels, gain] :
       {std::tuple(2, kInFront, 1.f), {1, {-60, kOff, kOff, kOff, 0}, 0.5f * 0.5012f + 0.7071f}}) {
    HeardStream time(1);
    time.files.Write("a.wav", MakeWaveOf(channels, 1, 16384));
    time.stream.SetSpeakerLevels(levels);
    time.stream.Play("game:\\a.wav");
    time.Pass(0.5);
    EXPECT_NEAR(time.Peak(0.1), gain / 2, 1e-3) << channels;
  }
}

/// What is heard of streams that play together.
std::vector<float> SumOf(const std::vector<std::string>& streams) {
  std::vector<float> sum;
  for (const std::string& stream : streams) {
    const DecodedStream decoded = DecodeStream(stream);
    // Grows to the longest stream and never shrinks. A shorter one adds nothing behind its end.
    sum.resize(std::max(sum.size(), decoded.samples.size()));
    for (size_t i = 0; i < decoded.samples.size(); ++i) sum[i] += decoded.samples[i] / 32768.f;
  }
  return sum;
}

/// Gaps don't count.
void ExpectHeard(const HeardMusic& time, std::vector<float> expected) {
  std::vector<float> heard = time.Heard()[0];
  std::erase(heard, 0);
  // Music may have samples of 0 itself, so they have to go from both sides before the two can be
  // compared.
  std::erase(expected, 0);
  ASSERT_EQ(heard.size(), expected.size());
  for (size_t i = 0; i < heard.size(); ++i) ASSERT_FLOAT_EQ(heard[i], expected[i]) << i;
}

TEST(StreamGroup, ItsStreamsStartAndStayTogether) {
  // One ends early, and two differ by a single frame. If a stream began one frame late, or went on
  // alone during a gap, the sums would differ.
  const std::vector<std::string> streams{MakeMusic(150000, 1), MakeMusic(90000, 2), MakeMusic(150001, 3)};
  for (const int diskTime : {1, 900}) {  // so slow that there are gaps
    HeardStream time(2, diskTime);
    time.files.Write("a.bin", sample::MakePacketFile(streams));
    StreamGroup group(time.player);
    group.SetSpeakerLevels(kInFront);
    group.Play("game:\\a.bin");
    time.Pass(10);
    EXPECT_EQ(group.Status(), State::Ended);
    ExpectHeard(time, SumOf(streams));
  }
}

/// After the first sound.
bool HasGap(const std::vector<float>& heard) {
  const auto begin = std::ranges::find_if(heard, [](float sample) { return sample != 0; });
  // Music may have a few zeros in a row, but not 100. When nothing was heard at all this is false,
  // so a test also has to look for sound.
  return std::search_n(begin, heard.end(), 100, 0.f) != heard.end();
}

TEST(StreamGroup, WaitsUntilThereIsEnoughOfAll) {
  std::vector<std::string> streams;
  // Ten streams share one file, so starting as soon as the first has enough would leave the others
  // without samples soon after.
  for (int i = 0; i < 10; ++i) streams.push_back(MakeMusic(100000, i));
  HeardStream time(2, 150);
  time.files.Write("a.bin", sample::MakePacketFile(streams));
  StreamGroup group(time.player);
  group.Play("game:\\a.bin");
  time.Pass(2);
  EXPECT_EQ(group.Status(), State::Playing);
  EXPECT_FALSE(HasGap(time.Heard()[0]));
  EXPECT_GT(time.Peak(0.02), 0);
  group.SetVolume(kSilentLevel);
  time.Pass(0.05);
  // The volume has to reach every stream of the group; one that was left out would still be heard.
  EXPECT_EQ(time.Peak(0.02), 0);
}

TEST(StreamGroup, KeepsStreamsOfDifferentRatesTogether) {
  for (const uint32_t rate : {8000, 44100}) {
    HeardStream time;
    // Twice as many frames as the rate last two seconds whatever the rate, and so do those of the
    // second stream. The two have to end together, shortly after the 2 s because of the time it
    // takes to start.
    time.files.Write("a.bin", sample::MakePacketFile({MakeMusic(2 * rate, 1, rate), MakeMusic(96000, 2)}));
    StreamGroup group(time.player);
    group.Play("game:\\a.bin");
    time.Pass(2);
    EXPECT_EQ(group.Status(), State::Playing);
    EXPECT_FALSE(HasGap(time.Heard()[0]));
    time.Pass(0.2);
    EXPECT_EQ(group.Status(), State::Ended);
  }
}

TEST(StreamGroup, PlaysASlowStreamToItsEnd) {
  HeardStream time;
  // The first lasts two seconds, the second is over at once. Neither may the group end with it,
  // nor may its few frames hold back the other.
  time.files.Write("a.bin", sample::MakePacketFile({MakeMusic(16000, 1, 8000), MakeMusic(100, 2)}));
  StreamGroup group(time.player);
  group.Play("game:\\a.bin");
  time.Pass(2.5);
  std::vector<float> heard = time.Heard()[0];
  std::erase(heard, 0);
  // Somewhat less than two seconds of samples, since those that are 0 were erased.
  EXPECT_GT(heard.size(), 95900u);
}

TEST(StreamGroup, BeginsAgainAtItsEnd) {
  const std::vector<std::string> streams{MakeMusic(30000, 1), MakeMusic(20000, 2)};
  std::vector<float> expected = SumOf(streams);
  const size_t pass = expected.size();
  HeardStream time;
  time.files.Write("a.bin", sample::MakePacketFile(streams, true));
  StreamGroup group(time.player);
  StreamLevels::BySpeaker levels;
  levels.fill(kSilentLevel);
  // Only the front left speaker plays, and the second one has to stay silent through all passes.
  levels[0] = 0;
  group.SetSpeakerLevels(levels);
  group.Play("game:\\a.bin");
  time.Pass(3);
  EXPECT_EQ(group.Status(), State::Playing);
  EXPECT_EQ(time.Peak(3, 1), 0);
  const std::vector<float>& heard = time.Heard()[0];
  // The music's first sample is 0 and can't be found by its sound, so the pass begins one before
  // the first that is heard.
  const size_t begin = std::ranges::find_if(heard, [](float sample) { return sample != 0; }) - heard.begin() - 1;
  // A pass is as long as the longer stream, 30000 frames. The shorter one is silent for the last
  // 10000 and must not begin again before the other does.
  for (size_t i = 0; begin + i < heard.size(); ++i) ASSERT_FLOAT_EQ(heard[begin + i], expected[i % pass]) << i;
}

TEST(StreamGroup, EndsWhenThereIsNothingToRepeat) {
  HeardStream time;
  // Going back to the beginning of a stream without a frame would never give a sample, so the
  // group has to end instead of trying on and on.
  time.files.Write("a.bin", sample::MakePacketFile({MakeMusic(0, 1)}, true));
  StreamGroup group(time.player);
  group.Play("game:\\a.bin");
  time.Pass(0.2);
  EXPECT_EQ(group.Status(), State::Ended);
}

TEST(StreamGroup, FailsWhenMemoryIsFull) {
  HeardStream time;
  time.files.Write("a.bin", sample::MakePacketFile({MakeMusic(30000, 1), MakeMusic(30000, 2)}));
  StreamGroup group(time.player);
  // Takes blocks until not even 50000 bytes are left in one piece. They have to be given back
  // before the second Play, which shows that the group can be used again after it has failed.
  std::vector<void*> blocks;
  while (void* const block = MemHeapAlloc(kHeapMain, 50000)) blocks.push_back(block);
  group.Play("game:\\a.bin");
  time.Pass(0.2);
  EXPECT_EQ(group.Status(), State::Failed);
  for (void* const block : blocks) MemHeapFree(kHeapMain, block);
  group.Play("game:\\a.bin");
  time.Pass(0.2);
  EXPECT_EQ(group.Status(), State::Playing);
}

TEST(StreamGroup, FailsWhenItsPacketsLieTooFarApart) {
  const std::string file = sample::MakePacketFile({MakeMusic(300000, 1), MakeMusic(300000, 2)});
  std::vector<std::string> packets;
  for (size_t place = PacketFileHeader::kBytes; place < file.size(); place += packets.back().size()) {
    Packet packet;
    std::memcpy(&packet, &file[place], sizeof packet);
    // The size in a packet doesn't count its first 8 bytes.
    packets.push_back(file.substr(place, packet.size + 8));
  }
  for (const int inTurns : {0, 10}) {  // then come all of the first stream, and after them all of the second
    std::vector<std::string> sorted = packets;
    const auto stream = [](const std::string& packet) { return packet[offsetof(Packet, stream)]; };
    // The sort is stable, so the packets of each stream keep their order. The last packet stays
    // where it is, and so do the first ten when they are to come in turns.
    std::ranges::stable_sort(sorted.begin() + inTurns, sorted.end() - 1, {}, stream);
    HeardStream time;
    time.files.Write("a.bin", std::accumulate(sorted.begin(), sorted.end(), file.substr(0, PacketFileHeader::kBytes)));
    StreamGroup group(time.player);
    group.Play("game:\\a.bin");
    time.Pass(inTurns ? 0.1 : 1);
    // With ten packets in turns both streams have enough to start, and the group fails only when
    // one runs on without the other. Without them it never gets that far.
    EXPECT_EQ(group.Status(), inTurns ? State::Playing : State::Failed);
    time.Pass(2);
    EXPECT_EQ(group.Status(), State::Failed);
  }
}

TEST(Stream, PlaysTheFirstOfSeveral) {
  const std::vector<std::string> streams{MakeMusic(50000, 1), MakeMusic(50000, 2)};
  HeardStream time;
  time.files.Write("a.bin", sample::MakePacketFile(streams));
  time.stream.Play("game:\\a.bin");
  time.Pass(2);
  EXPECT_EQ(time.stream.Status(), State::Ended);
  // The sum of one stream is the stream itself, so a single sample of the second would show.
  ExpectHeard(time, SumOf({streams[0]}));
}

}  // namespace
}  // namespace title
