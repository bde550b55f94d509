/*
 * Checks what the decoder makes of sounds against what went into them. Tests take bytes from the
 * sample writers, from sox or built by hand, wrap them with WaveOf and a coding, and compare what
 * Decode returns for each channel. Packed sounds may differ within a signal to noise ratio or a
 * tolerance, while bare samples must match exactly. Decode gets a limit of frames where a sound
 * loops or might, since it would not end by itself. The tests that run sox or ffmpeg need these
 * programs on the machine.
 */
#include "title/engine/mixer/sound_data.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "sample/writers/sound_writer.h"
#include "title/engine/mixer/sound_test_util.h"

namespace title {
namespace {

using Coding = SoundBank::Coding;

constexpr uint32_t kRate = 32000;

/// A tone that climbs from one frequency to the other.
Samples Sweep(float from, float to, uint32_t frames) {
  Samples samples;
  double angle = 0;
  for (uint32_t i = 0; i < frames; ++i) {
    samples.push_back(0.5f * static_cast<float>(std::sin(angle)));
    // The angle is summed frame by frame, so the pitch changes without a jump in the wave. From 50
    // to 2000, the step at the middle frame is that of 1025 Hz.
    angle += 2 * std::numbers::pi * (from + (to - from) * i / frames) / kRate;
  }
  return samples;
}

TEST(SoundData, FourBitsKeepTheSound) {
  constexpr uint32_t kFrames = 10000;
  const Samples low = Sweep(50, 2000, kFrames), high = Sweep(2000, 8000, kFrames);
  struct Case {
    std::vector<Samples> channels;
    double signalToNoise;
  };
  // Both channels of the pair are held to the limit of the harder sweep, 25. The low one has to
  // reach 40 only when it is alone.
  for (const auto& [recorded, signalToNoise] : {Case{{low}, 40}, Case{{high}, 25}, Case{{low, high}, 25}}) {
    const std::string bytes = sample::EncodeSound({.rate = kRate, .channels = recorded});
    // 32 frames take 18 bytes, so 10000 frames need 313 blocks or 5634 bytes a channel. The limit
    // of 5700 leaves 66 bytes a channel for all that isn't blocks.
    EXPECT_LT(bytes.size(), 0.57 * kFrames * recorded.size());
    const auto channels = Decode(WaveOf(bytes, Coding::Adpcm, static_cast<uint8_t>(recorded.size()), kRate));
    for (size_t i = 0; i < channels.size(); ++i) {
      EXPECT_EQ(channels[i].size(), kFrames);
      EXPECT_GT(SignalToNoise(recorded[i], channels[i]), signalToNoise);
    }
  }
}

// Puts the highest byte of each word first, whatever the order of the machine: 0x80000020 becomes
// 80 00 00 20.
std::string BigEndian(std::initializer_list<uint32_t> words) {
  std::string bytes;
  for (const uint32_t word : words) {
    for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(word >> shift);
  }
  return bytes;
}

// Decodes random blocks a second time in doubles, straight from the formula, and compares sample
// by sample. No encoder takes part, so an error that encoder and decoder share can't hide here.
TEST(SoundData, BlocksOfFourBitsFollowTheirFormula) {
  constexpr uint32_t kBlocks = 40, kChannels = 2;
  constexpr int16_t kLatest = 1000, kPrevious = -2000;
  std::minstd_rand random;
  for (const uint32_t cutoff : {0, 500, 4000}) {
    // The later sample is in the upper half, the one before it in the lower: 1000 and -2000 give
    // 0x03E8F830. Without the cast, the sign of the negative one would fill the upper half with
    // ones.
    const uint32_t history = kLatest << 16 | static_cast<uint16_t>(kPrevious);
    // Nine words, so the blocks begin at byte 36. The fourth word counts the frames of a channel,
    // 1280 here, and the history is given once for each of the two channels.
    std::string bytes = BigEndian(
        {0x80000020, 0x00120400 + kChannels, kRate, 32 * kBlocks, cutoff << 16 | 0x400, 0, history, history, 0});
    const size_t header = bytes.size();
    for (uint32_t i = 0; i < kBlocks * kChannels; ++i) {
      // The lower five bits belong to the scale and stay zero here, so scales run from 1 to 256.
      bytes += static_cast<char>(random() % 2 << 6 | random() % 2 << 5);  // bits that have no meaning
      for (int byte = 0; byte < 17; ++byte) bytes += static_cast<char>(random() >> 8);
    }
    const auto channels = Decode(WaveOf(bytes, Coding::Adpcm, kChannels, kRate));

    // With a cutoff of 0 the distance equals the least one, the root is 0 and the weight 1: each
    // sample then carries on the line through the two before it. At 4000 the weight is about 0.32,
    // and the past fades quickly.
    const double least = std::sqrt(2) - 1, distance = std::sqrt(2) - std::cos(2 * std::numbers::pi * cutoff / kRate);
    const double weight = (distance - std::sqrt(distance * distance - least * least)) / least;
    for (uint32_t channel = 0; channel < kChannels; ++channel) {
      ASSERT_EQ(channels[channel].size(), 32 * kBlocks);
      double latest = kLatest, previous = kPrevious, loudest = 0;
      for (uint32_t i = 0; i < 32 * kBlocks; ++i) {
        // Blocks of the channels take turns. Frame 40 of channel 1 is in block 1 * 2 + 1 = 3,
        // which starts 54 bytes behind the header, and its code is in byte 6 of that block.
        const auto* block = reinterpret_cast<const uint8_t*>(&bytes[header + 18 * (i / 32 * kChannels + channel)]);
        const int scale = (block[0] % 32 * 256 + block[1]) + 1, pair = block[2 + i % 32 / 2];
        // The upper half of a byte comes first, and codes from 8 on are negative: 0x9F holds -7,
        // then -1.
        const int code = (i % 2 ? pair % 16 : pair / 16), signedCode = code < 8 ? code : code - 16;
        // Both factors are cut down to whole 4096ths before use. Leaving out the floor would shift
        // them slightly, and the error would build up from sample to sample.
        const double sample = signedCode * scale + std::floor(8192 * weight) / 4096 * latest -
                              std::floor(4096 * weight * weight) / 4096 * previous;
        previous = latest;
        latest = sample;
        loudest = std::max(loudest, std::abs(sample));
        // Decoded samples are fractions of full scale, hence the 32768. The tolerance grows with
        // the loudest sample so far, because with a weight of 1 early rounding errors never fade.
        ASSERT_NEAR(channels[channel][i] * 32768, sample, 1e-3 * loudest + 0.01) << cutoff << ' ' << i;
      }
    }
  }
}

// The same formula as above, in 4096ths: 500 Hz at 44100 gives a weight of about 0.895, so 8192
// times it is 7334 and 4096 times its square 3283. The second is negative because it is to be
// added.
TEST(SoundData, GuessesAsFilesExpect) {
  const AdpcmPredictor predictor = MakeAdpcmPredictor(500, 44100);
  EXPECT_EQ(predictor.latest, 7334);
  EXPECT_EQ(predictor.previous, -3283);
}

TEST(SoundData, LoopsWithoutAGap) {
  // A tone that fades in for some frames, then ten of its periods again and again.
  constexpr uint32_t kPeriod = 80, kStart = 1000, kEnd = kStart + 10 * kPeriod;
  Samples tone;
  for (uint32_t i = 0; i < 5 * kEnd; ++i) {
    // The fade is over after 500 frames, well before the loop starts at 1000. Since the loop holds
    // ten whole periods, the tone simply going on is just what a loop without a gap sounds like.
    tone.push_back(0.5f * std::min(1.0f, i / 500.0f) * std::sin(2 * std::numbers::pi_v<float> * i / kPeriod));
  }
  // The first round has 1000 frames ahead of the loop, the second cuts them off so that the loop
  // starts with the sound. Even then 8000 frames are left to compare 7200 with.
  for (const uint32_t start : {kStart, 0u}) {
    const Samples expected(tone.begin() + kStart - start, tone.end());
    sample::Recording recording{.rate = kRate, .channels = {expected}, .loop = {{start, start + kEnd - kStart}}};
    for (const std::string& bytes : {sample::EncodeSound(recording), sample::EncodeEffect(recording)}) {
      const auto channels = Decode(WaveOf(bytes, Coding::Adpcm, 1, kRate), 4 * kEnd);
      ASSERT_EQ(channels[0].size(), 4 * kEnd);
      for (uint32_t i = 0; i < channels[0].size(); ++i) ASSERT_NEAR(channels[0][i], expected[i], 0.01) << i;
    }
  }
}

TEST(SoundData, BareSamplesAreThoseOfTheFile) {
  // The command runs twice, once for each side of the comparison. With -R sox uses the same random
  // numbers each time, so its dither can't make the two differ.
  const std::string wave = "sox -V1 -R -n -r 22050 -b 16 -c 2 -t wav - synth 0.3 sine 440 sine 300-3000 gain -3";
  const Samples expected = SamplesOf(wave + " | sox -V1 -t wav - -t f32 -");
  const auto channels = Decode(WaveOf(OutputOf(wave), Coding::Pcm, 2, 22050));
  // About 13230 samples are due: 0.3 seconds of two channels. A command that failed would
  // otherwise leave nothing to compare, and the test would pass.
  ASSERT_GT(expected.size(), 10000u);
  ASSERT_EQ(2 * channels[0].size(), expected.size());
  // The expected samples alternate between the channels: number 5 is frame 2 of channel 1.
  for (size_t i = 0; i < expected.size(); ++i) ASSERT_EQ(channels[i % 2][i / 2], expected[i]) << i;
}

TEST(SoundData, TablesCanHaveEmptyChunksAndFewerChannels) {
  const Samples tone = Sweep(100, 1000, 320);
  const std::string sound = sample::EncodeSound({.rate = kRate, .channels = {tone}});
  sample::UtfWriter table("chunks", {"data", "loops"});
  for (const std::string& chunk : {std::string(), sound, std::string()})
    table.Add({sample::UtfData{chunk}, uint8_t{0}});
  // The wave claims two channels but its sound has one. The other must come out silent and just as
  // long.
  const auto channels = Decode(WaveOf(table.Finish(), Coding::Adpcm, 2, kRate));
  EXPECT_EQ(channels[0].size(), tone.size());
  EXPECT_GT(SignalToNoise(tone, channels[0]), 25);
  EXPECT_EQ(channels[1], Samples(tone.size())) << "nothing was recorded for it";

  const std::string stereo = sample::EncodeSound({.rate = kRate, .channels = {tone, tone}});
  EXPECT_FALSE(ReadSound(WaveOf(stereo, Coding::Adpcm, 1, kRate))) << "more than there is room for";
}

TEST(SoundData, TheLastMarkedChunkLoops) {
  constexpr uint32_t kFrames = 320;
  const Samples first = Sweep(100, 1000, kFrames), second = Sweep(1000, 100, kFrames);
  sample::UtfWriter table("chunks", {"data", "loops"});
  for (const Samples& chunk : {first, second, first}) {
    // The first row is marked because the table is still empty when its cells are made, the second
    // because of its samples; the third isn't. So the first plays once, the second repeats, and
    // the third is never reached.
    table.Add({sample::UtfData{sample::EncodeSound({.rate = kRate, .channels = {chunk}})},
               uint8_t{table.IsEmpty() || chunk == second}});
  }
  const Samples played = Decode(WaveOf(table.Finish(), Coding::Adpcm, 1, kRate), 4 * kFrames)[0];
  ASSERT_EQ(played.size(), 4 * kFrames);
  for (uint32_t i = 0; i < 4; ++i) {
    EXPECT_GT(SignalToNoise(i ? second : first, std::span(played).subspan(i * kFrames, kFrames)), 25) << i;
  }
}

TEST(SoundData, PlaysAllThatItsCellsHold) {
  // Decode stops after this many frames. Only a sound that loops gets that far, so this length
  // stands for one without end.
  constexpr uint32_t kFrames = 320, kForEver = 4000;
  const sample::Recording tone{.rate = kRate, .channels = {Sweep(100, 1000, kFrames)}};
  const std::string section = sample::EncodeSound(tone),
                    silent = sample::EncodeSound({.rate = kRate, .channels = {{}}});
  const std::string other(50, 'x');
  std::string shorter = section, looped = sample::EncodeSound({kRate, tone.channels, {{0, kFrames}}});
  // Bytes 12 to 15 count the frames, highest byte first. 320 is 0x140, so taking 64 from the last
  // byte leaves 256, while the ten blocks stay. With a whole section behind it, 256 + 320 = 576
  // frames are due.
  shorter[15] -= 64;  // with more blocks than it counts frames
  std::fill_n(&looped[32], 4, '\0');
  // No table here has more than three cells, so the default of 3 marks none of them.
  const auto table = [](const std::vector<std::string>& cells, size_t looping = 3) {
    sample::UtfWriter table("chunks", {"data", "loops"});
    for (size_t i = 0; i < cells.size(); ++i) table.Add({sample::UtfData{cells[i]}, uint8_t{i == looping}});
    return table.Finish();
  };
  // A header of 44 bytes for one channel with two bytes a frame, then 40 bytes of samples: 20
  // frames. The last case holds three of these and expects 60.
  std::string pcm(44, '\0');
  pcm[22] = 1;
  pcm[24] = pcm[32] = 2;
  pcm[40] = 40;
  pcm += std::string(40, 'x');

  struct Case {
    const char* what;
    std::string bytes;
    uint32_t frames;
    Coding coding = Coding::Adpcm;
    bool loopsFirst = false;
  };
  // A cell without a header ends the sound: behind two sections it leaves 640 frames, in front of
  // a good one it leaves none.
  for (const Case& sound : {Case{"the last cell has no header", table({section, section, other}), 2 * kFrames},
                            Case{"none has one", table({other, section}), 0},
                            Case{"several sections", table({section + silent + section, section}), 3 * kFrames},
                            Case{"more blocks than frames", table({shorter + section}), 2 * kFrames - 64},
                            Case{"something else behind the end", table({section + other}), kFrames},
                            Case{"a loop of two sections", table({section, section + section, section}, 1), kForEver},
                            Case{"its first cell is to loop", table({section, section}), kForEver, Coding::Adpcm, true},
                            Case{"without a table", section + section, 2 * kFrames},
                            Case{"a loop that starts with the header", looped, kForEver},
                            Case{"bare samples", table({pcm + pcm, pcm + other}), 60, Coding::Pcm}}) {
    const NoSoundLog noLog;
    EXPECT_EQ(Decode(WaveOf(sound.bytes, sound.coding, 1, kRate), kForEver, sound.loopsFirst)[0].size(), sound.frames)
        << sound.what;
  }
}

TEST(SoundData, Layer2SoundsAsElsewhere) {
  // The other decoder's output has 480 frames at its start that ours leaves out, so the comparison
  // begins behind them.
  constexpr uint32_t kFrames = 12000, kDelay = 480;
  for (const uint32_t rate : {32000, 44100}) {
    const std::string command = Layer2Command(rate, "synth 0.6 sine 100-9000 synth 0.6 pinknoise mix gain -6");
    const Samples expected = SamplesOf(command + " | ffmpeg -v error -f mp3 -c:a mp2float -i - -f f32le -");
    ASSERT_GT(expected.size(), kFrames + kDelay);
    const std::string bytes = WithHeader(OutputOf(command), rate, kFrames);
    const auto channels = Decode(WaveOf(bytes, Coding::Layer2, 1, rate));
    ASSERT_EQ(channels[0].size(), kFrames);
    for (uint32_t i = 0; i < kFrames; ++i) ASSERT_NEAR(channels[0][i], expected[kDelay + i], 1e-4) << i;
  }
}

// Cuts each sound at every length and overwrites each of its words in turn. What comes out doesn't
// matter, as long as decoding ends, stays within the bytes and gives finite samples.
TEST(SoundData, DamagedSoundsEndOrAreRefused) {
  const NoSoundLog noLog;
  const sample::Recording recording{.rate = kRate, .channels = {Sweep(100, 2000, 200)}, .loop = {{64, 160}}};
  const std::string frames = OutputOf(Layer2Command(kRate, "synth 0.06 sine 500"));
  const std::string wave = OutputOf("sox -V1 -R -n -r 22050 -b 16 -t wav - synth 0.01 sine 440");
  const std::pair<std::string, Coding> sounds[]{{sample::EncodeSound(recording), Coding::Adpcm},
                                                {sample::EncodeEffect(recording), Coding::Adpcm},
                                                {WithHeader(frames, kRate, 1000), Coding::Layer2},
                                                {wave, Coding::Pcm}};
  for (const auto& [sound, coding] : sounds) {
    const auto play = [&](const std::string& bytes) {
      // A string keeps a zero behind its end, which could hide a read of one byte too many. The
      // vector has no such spare byte for a memory checker to overlook.
      const std::vector<char> exact(bytes.begin(), bytes.end());  // nothing behind it may be read
      const auto channels = Decode(WaveOf({exact.data(), exact.size()}, coding, 1, kRate), 2000);
      for (const float sample : channels[0]) ASSERT_TRUE(std::isfinite(sample));
    };
    for (size_t length = 0; length < sound.size(); ++length) play(sound.substr(0, length));
    const auto size = static_cast<uint32_t>(sound.size());
    for (size_t place = 0; place + 4 <= sound.size(); place += 4) {
      // Values at the edges of signed and unsigned numbers, and offsets at or just before the end
      // of the sound, where a check that is off by a little would fail.
      for (const uint32_t word : {0u, 1u, 0x7FFFFFFFu, 0x80000000u, 0xFFFFFFFFu, size, size - 4}) {
        // Either order of bytes is tried, since the headers of the codings differ in theirs.
        for (const uint32_t wrong : {word, __builtin_bswap32(word)}) {
          std::string damaged = sound;
          std::memcpy(&damaged[place], &wrong, 4);
          play(damaged);
        }
      }
    }
  }
}

}  // namespace
}  // namespace title
