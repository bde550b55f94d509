/*
 * Turns blocks of 4-bit codes into float samples, where 1 stands for 32768. Begin has to come
 * first, as it sets the channel count, weights and histories that Decode works with. Decode reads
 * one block for each channel at a time, and DecodeBlock scales the codes into steps for AddSteps.
 * The histories carry over from block to block and from one Decode to the next.
 */
#include "title/engine/mixer/adpcm_decoder.h"

#include <cmath>
#include <numbers>

namespace title {
namespace {

constexpr float kFullScale = 32768;
constexpr uint8_t kEndMark = 0x80;  // in a scale's first byte

#if defined(__SANITIZE_THREAD__)  // which isn't ready yet when a program chooses among clones
#define FOR_EACH_PROCESSOR
#else
#define FOR_EACH_PROCESSOR [[gnu::target_clones("fma", "default")]]
#endif

/// Adds each step to what the two samples before it make expect. Compiled twice: where the processor can, a fused
/// multiplication and addition is one instruction, else a call.
FOR_EACH_PROCESSOR void AddSteps(const std::array<float, AdpcmBlock::kFrames>& steps, float latestWeight,
                                 float previousWeight, AdpcmHistory& history, float* samples) {
  auto [latest, previous] = history;
  for (uint32_t i = 0; i < steps.size(); ++i) {
    const float sample = std::fma(latestWeight, latest, std::fma(previousWeight, previous, steps[i]));
    previous = latest;
    samples[i] = latest = sample;
  }
  history = {latest, previous};
}

}  // namespace

AdpcmPredictor MakeAdpcmPredictor(uint32_t cutoff, uint32_t rate) {
  const float angle = 2 * std::numbers::pi_v<float> * cutoff / rate;
  // At a cutoff of 0 the distance equals the least one, so the root is 0 and the weight 1. That
  // gives 8192 and -4096, twice the latest sample less the one before: a straight line carried on.
  const float distance = std::numbers::sqrt2_v<float> - std::cos(angle), least = std::numbers::sqrt2_v<float> - 1;
  const float weight = (distance - std::sqrt((distance - least) * (distance + least))) / least;
  return {static_cast<int16_t>(2 * AdpcmPredictor::kOne * weight),
          static_cast<int16_t>(-AdpcmPredictor::kOne * weight * weight)};
}

void AdpcmDecoder::Begin(const BlockHeader& chunk) {
  const AdpcmPredictor predictor = MakeAdpcmPredictor(chunk.cutoff, chunk.rate);
  latestWeight_ = predictor.latest / AdpcmPredictor::kOne;
  previousWeight_ = predictor.previous / AdpcmPredictor::kOne;
  channelCount_ = chunk.channels;
  for (uint32_t i = 0; i < channelCount_; ++i) {
    histories_[i] = {chunk.history[i].latest / kFullScale, chunk.history[i].previous / kFullScale};
  }
}

void AdpcmDecoder::DecodeBlock(const uint8_t* bytes, AdpcmHistory& history, float* samples) const {
  // A stored 255 means 256 / 32768, so no scale is 0. The mask drops the upper three bits, the end
  // mark among them.
  const float scale = (((bytes[0] << 8 | bytes[1]) & AdpcmBlock::kScaleMask) + 1) / kFullScale;
  std::array<float, AdpcmBlock::kFrames> steps;  // from what is guessed
  for (uint32_t i = 0; i < steps.size(); i += 2) {
    const uint8_t pair = bytes[2 + i / 2];
    // The upper half comes first, and shifting a signed byte keeps the sign: 0x9F gives -7, then
    // -1.
    steps[i] = (static_cast<int8_t>(pair) >> 4) * scale;
    steps[i + 1] = (static_cast<int8_t>(pair << 4) >> 4) * scale;
  }
  AddSteps(steps, latestWeight_, previousWeight_, history, samples);
}

uint32_t AdpcmDecoder::Decode(SoundData& data, uint32_t frames, SampleBlock& block) {
  std::array<uint8_t, AdpcmBlock::kBytes * BlockHeader::kMaxChannels> bytes;
  const std::span blocks(bytes.data(), AdpcmBlock::kBytes * channelCount_);
  uint32_t decoded = 0;
  // Decodes whole blocks only: 40 frames asked for give 64 if the data lasts, so the samples need
  // room up to the next multiple of 32.
  while (decoded < frames && data.Read(blocks)) {
    for (uint32_t i = 0; i < channelCount_; ++i) {
      const uint8_t* coded = &blocks[AdpcmBlock::kBytes * i];
      if (coded[0] & kEndMark) return decoded;
      DecodeBlock(coded, histories_[i], &block.samples[i][decoded]);
    }
    decoded += AdpcmBlock::kFrames;
  }
  return decoded;
}

}  // namespace title
