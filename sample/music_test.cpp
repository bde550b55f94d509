// Hears all music and speech of the game as it was built, in the files that the title finds.
#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "runtime/app/filesystem.h"
#include "sample/messages.h"
#include "title/engine/music/music_test_util.h"
#include "title/engine/sound/sound_tables.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/session/stage_table.h"
#include "title/game/stages/stage_sound.h"

namespace sample {
namespace {

// Brings decoded samples to about -1 to 1, which the limits of the tests below are meant for.
constexpr float kFullScale = 32768;
constexpr int32_t kTheme = Cue("U01C013");  // which the title asks for as if it were spoken

using Samples = std::vector<float>;

/// A file of music or speech, and what is heard of it.
struct Heard {
  title::StreamHeader header;  ///< of its first stream
  Samples left, right;

  /// With what follows the end of a loop, for so many seconds.
  Heard(std::span<const uint8_t> file, float more) {
    for (const std::string& stream : title::SplitIntoStreams(file).streams) Add(stream, more);
  }

 private:
  // Decodes one stream and mixes it into what is there already. The ASSERT_EQ needs a function
  // that returns void, so this can't stand in the constructor; if it fails, nothing of this stream
  // is added.
  void Add(const std::string& stream, float more) {
    const std::span bytes(reinterpret_cast<const uint8_t*>(stream.data()), stream.size());
    // Room for the stream and for its loop once more, which can't be longer than the stream.
    title::ByteQueue queue(uint32_t(2 * bytes.size()));
    title::StreamDecoder decoder;
    decoder.Begin(queue);
    queue.Add(bytes);
    ASSERT_EQ(decoder.ReadHeader(true), title::StreamDecoder::State::Data);
    const title::StreamHeader own = decoder.Header();
    if (left.empty()) header = own;
    uint32_t frames = own.frames;
    if (own.loop) {
      // What follows the loop is dropped and the loop's bytes come again, so the decoder runs
      // across the seam as in the game. Of 1000 bytes with a loop from 100 to 960, 40 go and 860
      // are added.
      queue.DropLast(uint32_t(bytes.size()) - own.loop->end);
      queue.Add(bytes.subspan(own.loop->start, own.loop->end - own.loop->start));
      frames += uint32_t(more * float(own.rate));
    }
    std::vector<title::StreamDecoder::Frame> decoded(frames);
    // Cut to what was really decoded, or a stream that breaks off early would seem to have its
    // full length.
    decoded.resize(decoder.Decode(decoded));
    // The longest stream sets the length; a shorter one is followed by silence.
    left.resize(std::max(left.size(), decoded.size()));
    right.resize(left.size());
    for (size_t i = 0; i < decoded.size(); ++i) {
      left[i] += decoded[i][0] / kFullScale;
      // With one channel this is channel 0 again, so both sides hear the same.
      right[i] += decoded[i][own.channels - 1] / kFullScale;
    }
  }
};

float Loudest(const Samples& samples) {
  float loudest = 0;
  for (const float sample : samples) loudest = std::max(loudest, std::abs(sample));
  return loudest;
}

class MusicOfTheGame : public testing::Test {
 protected:
  MusicOfTheGame() { title::LoadSampleGame(); }

  static std::vector<uint8_t> Read(const title::String& name) {
    return rex::filesystem::ReadFile(std::filesystem::path(GAME) / name.c_str());
  }
  static const title::SoundTables& Tables() { return title::SoundTablesGet(); }

  static constexpr float kMore = 0.5f;  // seconds behind the end of a loop
  /// Behind its end it sounds as it did a whole piece before.
  static void ExpectRepeats(const Heard& music, float seconds) {
    ASSERT_TRUE(music.header.loop);
    // Rounded, because a length kept as a float of seconds may come out just below the whole
    // number, and being one frame off would compare shifted waves.
    const auto period = size_t(std::lround(seconds * float(music.header.rate)));
    const size_t around = size_t(kMore * float(music.header.rate));
    ASSERT_GT(music.left.size(), period + 2 * around);
    for (size_t i = music.left.size() - around; i < music.left.size(); ++i) {
      ASSERT_NEAR(music.left[i], music.left[i - period], 0.03f) << i;
    }
  }
};

TEST_F(MusicOfTheGame, IsAllThereAndRepeatsWithoutASeam) {
  // These go with kMusic in music.cpp. A new piece without a loop has to be added here, since all
  // others must have one.
  const std::set<int> unheard{0, 18, 19}, ending{13, 14, 20, 21, 22};
  for (int number = 0; number < title::kMusicFiles; ++number) {
    SCOPED_TRACE(number);
    const Heard music(Read(Tables().musicFiles[number]), kMore);
    ASSERT_GT(music.left.size(), 0u);
    const title::SoundCue* const cue = Tables().FindCue(number);
    ASSERT_TRUE(cue);
    EXPECT_EQ(music.header.loop.has_value(), !unheard.contains(number) && !ending.contains(number));
    if (unheard.contains(number)) continue;
    for (const Samples& side : {music.left, music.right}) {
      EXPECT_GT(Loudest(side), 0.1f);
      EXPECT_LT(Loudest(side), 0.9f);
    }
    if (!music.header.loop) {
      EXPECT_NEAR(cue->seconds, float(music.left.size()) / float(music.header.rate), 0.01f);
      // A piece that stops has to fade to nearly nothing, or its end would click.
      EXPECT_LT(std::abs(music.left.back()), 0.01f);
      continue;
    }
    ExpectRepeats(music, cue->seconds);
  }
}

TEST_F(MusicOfTheGame, ChangesWithEachStage) {
  // Each land has two pieces, so ten different ones are expected: 1 to 8, 15 and 16.
  constexpr size_t kLands = 5;
  std::set<int> heard, before;
  for (const title::StageTableRow& row : title::stageTable) {
    if (row.key < 0) break;
    std::set<int> now;
    for (const int32_t stage : row.stages) {
      if (stage < 0) continue;
      now.insert(title::stageMusic[stage]);
      heard.insert({title::stageMusic[stage], title::otherStageMusic[stage]});
      // Compared with the row before only, so a piece may come back later, and stages of one row
      // may share theirs.
      EXPECT_FALSE(before.contains(title::stageMusic[stage])) << "stage " << stage;
    }
    before = now;
  }
  EXPECT_EQ(heard.size(), 2 * kLands);
  EXPECT_FALSE(heard.contains(title::kNoMusic));
}

TEST_F(MusicOfTheGame, EveryLineIsSpoken) {
  const std::vector<uint8_t> file = Read(Tables().speechFile);
  const std::span<const uint8_t> bank = file;
  // Four bytes, the lowest first: 10 02 00 00 in hexadecimal is 0x210.
  const auto word = [&](size_t place) {
    return uint32_t(bank[place] | bank[place + 1] << 8 | bank[place + 2] << 16 | bank[place + 3] << 24);
  };
  // A failed ASSERT leaves just this lambda, so the lines after it are still checked.
  const auto expectLine = [&](int32_t code, float shortest, float longest) {
    SCOPED_TRACE(title::SndCueCodeFormat(uint32_t(code)));
    const title::SoundCue* const cue = Tables().FindCue(code);
    ASSERT_TRUE(cue);
    ASSERT_GE(cue->speechEntry, 0);
    // Behind 8 bytes at the start, each entry has 8: where the line begins, then its size. Entry 3
    // has them at 32 and 36.
    const size_t entry = 8 + 8 * size_t(cue->speechEntry);
    const Heard line(bank.subspan(word(entry), word(entry + 4)), kMore);
    EXPECT_EQ(cue->isMono, line.header.channels == 1);
    EXPECT_GT(cue->seconds, shortest);
    EXPECT_LT(cue->seconds, longest);
    // The theme has a loop, so its cue tells the length of one repetition and not of all that was
    // decoded here.
    if (code == kTheme) {
      ExpectRepeats(line, cue->seconds);
    } else {
      EXPECT_NEAR(cue->seconds, float(line.left.size()) / float(line.header.rate), 0.01f);
    }
    EXPECT_GT(Loudest(line.left), 0.1f);
    EXPECT_LT(Loudest(line.left), 0.9f);
  };
  for (const Message& message : kMessages) expectLine(message.cue, 0.4f, 5);
  for (const MenuLine& line : kMenuLines) expectLine(line.cue, 0.4f, 3);
  expectLine(kTheme, 20, 30);
}

}  // namespace
}  // namespace sample
