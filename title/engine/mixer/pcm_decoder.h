// Sound with 16 bits for each sample, as a wave file has it.
#pragma once

#include <optional>
#include <span>

#include "title/engine/mixer/sound_data.h"

namespace title {

/// Of the 44 bytes in front of the samples. Nothing when there are fewer, or when they tell of no channels.
std::optional<BlockHeader> ReadWaveHeader(std::span<const uint8_t> bytes);

class PcmDecoder : public SampleDecoder {
 public:
  void Begin(const BlockHeader& chunk) override { channelCount_ = chunk.channels; }
  uint32_t Decode(SoundData& data, uint32_t frames, SampleBlock& block) override;

 private:
  uint32_t channelCount_ = 0;
};

}  // namespace title
