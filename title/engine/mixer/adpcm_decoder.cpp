#include "title/engine/mixer/adpcm_decoder.h"

#include <cmath>
#include <numbers>

namespace title {
namespace {

constexpr float kFullScale = 32768;
constexpr uint8_t kEndMark = 0x80;  // in a scale's first byte

}  // namespace

AdpcmPredictor MakeAdpcmPredictor(uint32_t cutoff, uint32_t rate) {
  const float angle = 2 * std::numbers::pi_v<float> * cutoff / rate;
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
    channels_[i] = {chunk.history[i].latest / kFullScale, chunk.history[i].previous / kFullScale};
  }
}

void AdpcmDecoder::DecodeBlock(const uint8_t* bytes, Channel& channel, float* samples) const {
  const float scale = (((bytes[0] << 8 | bytes[1]) & AdpcmBlock::kScaleMask) + 1) / kFullScale;
  auto [latest, previous] = channel;
  for (uint32_t i = 0; i < AdpcmBlock::kFrames; ++i) {
    const uint8_t pair = bytes[2 + i / 2];
    const int32_t code = static_cast<int8_t>(i % 2 ? pair << 4 : pair) >> 4;
    const float sample = std::fma(latestWeight_, latest, std::fma(previousWeight_, previous, code * scale));
    previous = latest;
    samples[i] = latest = sample;
  }
  channel = {latest, previous};
}

uint32_t AdpcmDecoder::Decode(SoundData& data, uint32_t frames, SampleBlock& block) {
  std::array<uint8_t, AdpcmBlock::kBytes * BlockHeader::kMaxChannels> bytes;
  const std::span blocks(bytes.data(), AdpcmBlock::kBytes * channelCount_);
  uint32_t decoded = 0;
  while (decoded < frames && data.Read(blocks)) {
    for (uint32_t i = 0; i < channelCount_; ++i) {
      const uint8_t* coded = &blocks[AdpcmBlock::kBytes * i];
      if (coded[0] & kEndMark) return decoded;
      DecodeBlock(coded, channels_[i], &block.samples[i][decoded]);
    }
    decoded += AdpcmBlock::kFrames;
  }
  return decoded;
}

}  // namespace title
