// What it costs when as many sounds play as can at a time, and each has all that a sound can have.
#include <array>
#include <cmath>
#include <cstring>
#include <deque>
#include <string>
#include <vector>

#include "bench/ratio.h"
#include "sample/writers/sound_bank_writer.h"
#include "title/engine/mixer/layer2_tables.h"
#include "title/engine/mixer/sound_library.h"
#include "title/engine/mixer/sound_player.h"

namespace {

using namespace title;
using Coding = SoundBank::Coding;

// 11,520 frames are 0.36 s at this rate, and ten whole Layer II frames of 1,152.
constexpr uint32_t kRate = 32000, kFrames = 11520;

// A quiet sine: 0.0625 radians per frame is about 318 Hz at this rate.
std::string Tone4Bit() {
  sample::Recording recording{.rate = kRate, .channels = {std::vector<float>(kFrames)}};
  for (uint32_t i = 0; i < kFrames; ++i) recording.channels[0][i] = 0.01f * std::sin(i * 0.0625f);
  return sample::EncodeSound(recording);
}

// The same tone as 16-bit samples after a header of 44 bytes. Only channels, rate, bytes per frame
// and data size are filled in, at the offsets a WAVE file has them; the other header bytes, tags
// included, stay zero.
std::string TonePcm() {
  constexpr uint32_t kHeaderBytes = 44, kBytes = 2 * kFrames;
  std::string file(kHeaderBytes + kBytes, '\0');
  file[22] = 1;
  file[32] = 2;
  std::memcpy(&file[24], &kRate, 4);
  std::memcpy(&file[40], &kBytes, 4);
  for (uint32_t i = 0; i < kFrames; ++i) {
    const auto sample = static_cast<int16_t>(300 * std::sin(i * 0.0625f));
    std::memcpy(&file[kHeaderBytes + 2 * i], &sample, 2);
  }
  return file;
}

/// Frames of which every band has something to say, though nothing sensible.
class Layer2Noise {
 public:
  static std::string Make() {
    Layer2Noise noise;
    // These fields come to 208 bits, or 26 whole bytes, so the first frame starts on a byte.
    noise.Put(0x80000016, 32);
    noise.Put(1, 32);
    noise.Put(kRate, 32);
    noise.Put(kFrames, 32);
    noise.Put(0x0600, 32);
    noise.Put(0, 32);
    noise.Put(0, 16);
    // Runs from 0 to 10 inclusive, which is one frame more than the 11,520 samples need.
    for (uint32_t frame = 0; frame <= kFrames / 1152; ++frame) noise.PutFrame();
    // The length is given because the text contains a zero byte, at which it would otherwise end.
    return noise.bytes_ + std::string{"\x80\x01\0\x0C", 4} + std::string(12, '\0');
  }

 private:
  // Appends the lowest `count` bits of the value, highest first, and starts a new byte after every
  // eight. Put(2, 2) writes 1, then 0; higher bits of the value are dropped.
  void Put(uint32_t value, uint32_t count) {
    while (count--) {
      if (bits_++ % 8 == 0) bytes_ += '\0';
      bytes_.back() = static_cast<char>(bytes_.back() << 1 | (value >> count & 1));
    }
  }
  // Writes the parts in the order of a Layer II frame: header, allocations, scale selection, scale
  // factors, then twelve granules of samples. Each band gets the same allocation, so none is left
  // out.
  void PutFrame() {
    constexpr uint32_t kAllocation = 3, kScale = 40;
    Put(0xFFFD78C0, 32);
    for (uint32_t i = 0; i < layer2::kCodedBands; ++i) Put(kAllocation, layer2::ClassOf(i).allocationBits);
    // Selection 2 means one scale factor for the whole frame, which is why a single one follows
    // for each band.
    for (uint32_t i = 0; i < layer2::kCodedBands; ++i) Put(2, 2);
    for (uint32_t i = 0; i < layer2::kCodedBands; ++i) Put(kScale, 6);
    for (int granule = 0; granule < 12; ++granule) {
      for (uint32_t i = 0; i < layer2::kCodedBands; ++i) {
        const layer2::Quantiser& quantiser = layer2::ClassOf(i).quantisers[kAllocation - 1];
        // A grouped quantiser packs three samples into one code, so the loop runs once; otherwise
        // it runs three times.
        for (int sample = quantiser.isGrouped ? 2 : 0; sample < 3; ++sample) Put(granule % 5, quantiser.bits);
      }
    }
    while (bits_ % 8) Put(0, 1);
  }

  std::string bytes_;
  uint32_t bits_ = 0;
};

/// As many players as the title has, with loops that change all the time.
class Choir {
 public:
  // Packs the tone into a chunk table and a bank with envelope, filter, reverb, echo and a pitch
  // curve, then starts 66 players on its one cue.
  Choir(std::string tone, Coding coding) {
    sample::UtfWriter chunks("chunks", {"data", "loops"});
    chunks.Add({sample::UtfData{std::move(tone)}, uint8_t{1}});
    sample::SoundBankWriter writer;
    writer.AddCodedWave("tone", {.bytes = chunks.Finish(), .rate = kRate, .coding = coding});
    writer.Add(kCue, "tone",
               {.attack = 200,
                .decay = 2000,
                .sustain = 0.5f,
                .release = 50,
                .lowest = 100,
                .highest = 8000,
                .reverb = 0.3f,
                .echo = 0.3f,
                .curves = {{CurveTarget::Pitch, {{0, -300}, {1, 300}}}}});
    const std::string bank = writer.Finish();
    bank_.Load({reinterpret_cast<const uint8_t*>(bank.data()), bank.size()});
    for (int i = 0; i < 66; ++i) players_.emplace_back(library_).Select(bank_, kCue);
    for (SoundPlayer& player : players_) player.Start();
  }

  /// A sixtieth of a second, in which one of them begins anew.
  void Sing() {
    // One player in turn is selected and started again, so each comes round every 66 calls.
    ++frame_;
    SoundPlayer& next = players_[frame_ % players_.size()];
    next.Select(bank_, kCue);
    next.Start();
    for (size_t i = 0; i < players_.size(); ++i) {
      // Runs from 0 to 0.99 over 100 calls, with each player 5 steps ahead of the one before. In
      // frame 20 player 3 has 0.35 and so a volume of 0.825.
      const float part = (frame_ + 5 * i) % 100 / 100.0f;
      std::array<float, kSpeakers> levels;
      levels.fill(part);
      players_[i].SetVolume(1 - part / 2);
      players_[i].SetLevels(levels);
      players_[i].SetControl(part);
      players_[i].Update();
    }
    library_.Step();

    constexpr uint32_t kFrameLength = 800;
    std::array<std::array<float, SampleBlock::kMaxFrames>, 6> samples;
    std::array<float*, 6> channels;
    for (size_t i = 0; i < channels.size(); ++i) channels[i] = samples[i].data();
    // Renders whole blocks only and carries the rest over. If a block had 256 frames, the first
    // 800 would give three blocks and leave 32 for the next call.
    for (ahead_ += kFrameLength; ahead_ >= SampleBlock::kMaxFrames; ahead_ -= SampleBlock::kMaxFrames) {
      context_.Render(channels, SampleBlock::kMaxFrames);
    }
  }

 private:
  static constexpr uint32_t kCue = 1;

  SoundBank bank_;
  // The order matters: the library takes the context and the players take the library, so each is
  // built after what it uses and destroyed before it.
  SoundContext context_;
  SoundLibrary library_{context_};
  std::deque<SoundPlayer> players_;
  uint32_t frame_ = 0, ahead_ = 0;
};

// Shared by the three benchmarks and declared before them, as globals of one source file are
// initialised from top to bottom.
const auto kPart = bench::PartOfAFrame(0.05);
const bench::Ratio k4Bit{"66 sounds with all they can have, to 5 % of a core", 1,
                         [] {
                           // The choir is built at the first call, during the search for the
                           // length of a turn, so encoding the tone does not count in the rounds.
                           static Choir choir(Tone4Bit(), Coding::Adpcm);
                           choir.Sing();
                         },
                         kPart};
const bench::Ratio kPcm{"66 sounds with 16 bits, to 5 % of a core", 1,
                        [] {
                          static Choir choir(TonePcm(), Coding::Pcm);
                          choir.Sing();
                        },
                        kPart};
const bench::Ratio kLayer2{"66 sounds in Layer II, to 5 % of a core", 1,
                           [] {
                             static Choir choir(Layer2Noise::Make(), Coding::Layer2);
                             choir.Sing();
                           },
                           kPart};

}  // namespace
