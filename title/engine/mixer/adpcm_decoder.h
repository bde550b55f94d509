// Sound with 4 bits for each sample: blocks of 32 codes and their scale, each sample guessed from the two before it.
#pragma once

#include <array>
#include <cstdint>

#include "title/engine/mixer/sound_data.h"

namespace title {

/// What the two samples before the next one weigh in its guess, in 4096ths.
struct AdpcmPredictor {
  static constexpr float kOne = 4096;

  int16_t latest, previous;
};
/// The lower the cutoff (Hz), the more a sound is expected to change slowly.
AdpcmPredictor MakeAdpcmPredictor(uint32_t cutoff, uint32_t rate);

/// What a code stands for: scales are stored less one, and samples are those of 16 bits.
struct AdpcmBlock {
  static constexpr uint32_t kBytes = 18;
  static constexpr uint32_t kFrames = 32;
  static constexpr uint16_t kScaleMask = 0x1FFF;
  static constexpr int32_t kLowestCode = -8, kHighestCode = 7;
};

/// The two samples before the next one.
struct AdpcmHistory {
  float latest, previous;
};

class AdpcmDecoder : public SampleDecoder {
 public:
  void Begin(const BlockHeader& chunk) override;
  uint32_t Decode(SoundData& data, uint32_t frames, SampleBlock& block) override;

 private:
  void DecodeBlock(const uint8_t* bytes, AdpcmHistory& history, float* samples) const;

  uint32_t channelCount_ = 0;
  float latestWeight_, previousWeight_;
  std::array<AdpcmHistory, BlockHeader::kMaxChannels> histories_;
};

}  // namespace title
