/*
 * Has the sox program write short synthetic sounds in several containers and codings, decodes
 * them, and compares the samples with sox's own conversion of the same file to raw 16-bit. The
 * other cases build or alter a header by hand, expect a refusal for codings that aren't supported,
 * or damage the beginning of a file. The sounds are made anew in a GameFiles folder for each test,
 * so sox has to be found by the shell.
 */
#include "title/engine/music/pcm_files.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <vector>

#include "title/engine/files/game_files_test_util.h"
#include "title/engine/music/music_test_util.h"

namespace title {
namespace {

/// What sox makes of it, told apart by its name's ending.
std::string RunSox(const GameFiles& files, const std::string& arguments, const std::string& name) {
  const std::string path = files.Path(name);
  // Without -D sox may add random dither, and the samples couldn't be compared bit by bit.
  EXPECT_EQ(std::system(("sox -D " + arguments + " " + path).c_str()), 0) << arguments;
  return ReadFile(path);
}

TEST(PcmFiles, SoundLikeTheyDoForSox) {
  const GameFiles files;
  for (const std::string channels : {"1", "2"}) {
    const std::string source = files.Path("source.wav");
    // What a chunk's name looks like may also stand in a comment, and chunks of odd length have a byte behind them.
    RunSox(files, "-n -r 22050 -b 16 -c " + channels + " --comment 'the data fmt SSND COMM text'",
           "source.wav synth 0.2 sine 300-4000 gain -3");
    // Options for sox stand before the bar and the name behind it; the name's ending chooses the
    // container.
    for (const std::string form : {"-b 16|a.wav", "-b 8|b.wav", "-b 16|c.aiff", "-b 8|d.aiff", "-b 16|e.au",
                                   "-b 8 -e signed|f.au", "-e mu-law|g.au"}) {
      const size_t bar = form.find('|');
      const std::string name = form.substr(bar + 1);
      const std::string file = RunSox(files, source + " " + form.substr(0, bar), name);
      // Made from the encoded file, not from the source, so that what 8 bits or mu-law lose is
      // missing on both sides.
      const std::string expected = RunSox(files, files.Path(name) + " -b 16 -e signed -L -t raw", "samples.raw");
      // The text behind the sound would turn up as extra samples if the decoder went past the
      // length in the header.
      const DecodedStream stream = DecodeStream(file + "bytes behind the sound");
      EXPECT_EQ(stream.header.rate, 22050u) << name;
      EXPECT_EQ(std::to_string(stream.header.channels), channels) << name;
      EXPECT_TRUE(stream.Bytes() == expected) << name << " with channels: " << channels;
    }
  }
}

TEST(PcmFiles, AWaveMayLackTheByteBehindAnOddChunk) {
  const GameFiles files;
  RunSox(files, "-n -r 8000 -b 16", "a.wav synth 0.01 sine 300");
  std::string wave = ReadFile(files.Path("a.wav"));
  const DecodedStream stream = DecodeStream(wave);
  ASSERT_FALSE(stream.samples.empty());
  // The later place comes first: an insertion at 12 would move the chunk that begins at 36.
  for (const size_t place : {36, 12}) {  // before each of its chunks
    // A chunk of 3 bytes, 8 + 3 = 11 in all, with no filling byte. The length is given because the
    // text has zeros in it.
    wave.insert(place, std::string("note\3\0\0\0odd", 11));
    EXPECT_EQ(DecodeStream(wave).samples, stream.samples);
  }
}

TEST(PcmFiles, HeaderOfTheTitlesOwn) {
  std::string file(48 + 8, '\0');
  file.replace(0, 4, "SPCM");
  // Numbers are big-endian here: 0x5622 is the rate of 22050 that is expected below.
  file[7] = 3, file[9] = 1, file[15] = 4, file[42] = 0x56, file[43] = 0x22;
  file.replace(48, 8, "\1\2\3\4\5\6\7\10");
  const DecodedStream stream = DecodeStream(file);
  EXPECT_EQ(stream.header.rate, 22050u);
  // The samples are big-endian too, so each pair of bytes comes out swapped.
  EXPECT_EQ(stream.Bytes(), "\2\1\4\3\6\5\10\7");
}

TEST(PcmFiles, RefusesWhatItCannotPlay) {
  const GameFiles files;
  RunSox(files, "-n -r 8000 -c 2", "a.wav synth 0.01 sine 300");
  for (const std::string form : {"-b 24|b.wav", "-e float -b 32|c.wav", "-e a-law|d.wav", "-c 3|e.wav", "-b 24|f.aiff",
                                 "-e float -b 32|g.au", "|h.flac"}) {
    const size_t bar = form.find('|');
    const std::string file = RunSox(files, files.Path("a.wav") + " " + form.substr(0, bar), form.substr(bar + 1));
    EXPECT_EQ(DecodeStream(file).state, StreamDecoder::State::Failed) << form;
  }
}

TEST(PcmFiles, SurviveDamage) {
  const GameFiles files;
  RunSox(files, "-n -r 8000 -b 16 -c 2", "a.wav synth 0.01 sine 300");
  for (const std::string name : {"b.wav", "c.aiff", "d.au"}) {
    const std::string file = RunSox(files, files.Path("a.wav"), name);
    ASSERT_GT(file.size(), 300u);
    const auto decode = [&](const std::string& bytes) {
      // Relies on the order of the enum: Ended and Failed both pass, but a decoder that still
      // waits for a header or for data doesn't.
      EXPECT_GE(DecodeStream(bytes).state, StreamDecoder::State::Ended);
    };
    for (size_t size = 0; size < 100; ++size) decode(file.substr(0, size));
    for (size_t place = 0; place < 100; ++place) {
      for (const char wrong : {'\0', '\1', '\x7F', '\xFF'}) {
        std::string bytes = file;
        bytes[place] = wrong;
        decode(bytes);
      }
    }
  }
}

}  // namespace
}  // namespace title
