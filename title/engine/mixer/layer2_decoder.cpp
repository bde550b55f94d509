/*
 * Turns a stream of Layer II frames into samples, 32 at a time. Decode finds a frame, reads how
 * its bands are stored, then takes twelve granules of three runs from it, and each run passes
 * through the synthesis filter: 12 x 3 x 32 makes 1,152 samples a frame. The place in the frame,
 * the unread bits and the filter's history outlast a call, so a stream can be decoded in pieces of
 * other lengths. Begin has to come before the first Decode of a stream.
 */
#include "title/engine/mixer/layer2_decoder.h"

#include <algorithm>
#include <bit>

#include "runtime/guest/number.h"

namespace title {
namespace {

constexpr uint8_t kVersion = 6;
constexpr uint32_t kRunsOfDelay = 15;  // in front of the first sample
constexpr uint32_t kSync = 0xFFF, kEndMark = 0x8001000C;
constexpr uint32_t kSearchSteps = 1 << 16;  // then there are no frames
constexpr uint32_t kMono = 3;

}  // namespace

bool Layer2Decoder::CanDecode(const BlockHeader& chunk) { return chunk.version == kVersion && chunk.channels == 1; }

template <class Number>
bool Layer2Decoder::BitReader::Take() {
  std::array<uint8_t, sizeof(Number)> bytes;
  if (!data_->Read(bytes)) return false;
  // Refill only gets here with fewer than 32 bits left, so 32 more fit into the 64 of the cache.
  // Older bits are pushed out at the top.
  cache_ = cache_ << 8 * sizeof(Number) | +std::bit_cast<Number>(bytes);
  bits_ += 8 * sizeof(Number);
  return true;
}

bool Layer2Decoder::BitReader::Refill(uint32_t count) {
  while (bits_ < count) {
    // Whole words as long as there are any, then the last bytes one by one.
    if (Take<guest::u32>() || Take<uint8_t>()) continue;
    isDry_ = true;
    bits_ = 0;
    return false;
  }
  return true;
}

void Layer2Decoder::Begin(const BlockHeader&) {
  reader_.Clear();
  // Both counters stand at their ends, as if a frame had just been used up, so the first Decode
  // looks for a new one.
  granule_ = kGranules;
  run_ = kRunsInGranule;
  runsToDrop_ = kRunsOfDelay;
  history_ = {};
  latest_ = 0;
}

/// Goes behind the next frame's header. False when no frame follows.
bool Layer2Decoder::FindFrame() {
  reader_.SkipToByte();
  uint32_t window = reader_.Read(12);
  for (uint32_t i = 0; i < kSearchSteps && !reader_.IsDry() && window != kEndMark; ++i) {
    // The window moves on by 4 bits a step, and a sync is 12 of them set. The end mark is compared
    // with all 32 bits, so it is only met once enough has been read.
    if ((window & kSync) == kSync) {
      if (ReadFrameHeader()) return true;
      reader_.SkipToByte();
      window = reader_.Read(8);
    }
    window = window << 4 | reader_.Read(4);
  }
  return false;
}

bool Layer2Decoder::ReadFrameHeader() {
  reader_.Read(12);  // layer, rates, padding
  const uint32_t mode = reader_.Read(2), extension = reader_.Read(2);
  reader_.Read(4);
  return mode == kMono && extension == 0 && !reader_.IsDry();
}

void Layer2Decoder::ReadBands() {
  for (uint32_t i = 0; i < bands_.size(); ++i) {
    // The stream holds all allocations first, then how each band shares its scales, then the
    // scales. Hence three loops that can't be merged.
    const layer2::BandClass& kind = layer2::ClassOf(i);
    const uint32_t allocation = reader_.Read(kind.allocationBits);
    bands_[i].quantiser = allocation ? &kind.quantisers[allocation - 1] : nullptr;
  }
  std::array<uint32_t, layer2::kCodedBands> sharing{};
  for (uint32_t i = 0; i < bands_.size(); ++i) {
    if (bands_[i].quantiser) sharing[i] = reader_.Read(2);
  }
  for (uint32_t i = 0; i < bands_.size(); ++i) {
    if (!bands_[i].quantiser) continue;
    auto& [first, second, third] = bands_[i].scales;
    first = static_cast<uint8_t>(reader_.Read(6));
    // 0 reads three scales, 1 uses the first one twice, 2 uses one for all, and 3 uses the second
    // one twice.
    second = sharing[i] == 0 || sharing[i] == 3 ? static_cast<uint8_t>(reader_.Read(6)) : first;
    third = sharing[i] < 2 ? static_cast<uint8_t>(reader_.Read(6)) : second;
  }
}

/// The next three samples of each band.
void Layer2Decoder::ReadGranule() {
  granuleBands_ = {};
  for (uint32_t i = 0; i < bands_.size(); ++i) {
    const layer2::Quantiser* quantiser = bands_[i].quantiser;
    if (!quantiser) continue;
    std::array<uint32_t, kRunsInGranule> codes;
    if (quantiser->isGrouped) {
      uint32_t group = reader_.Read(quantiser->bits);
      for (uint32_t& code : codes) {
        // Three codes are digits of one number, the first the lowest. With 3 levels, 14 gives 2, 1
        // and 1.
        code = group % quantiser->levels;
        group /= quantiser->levels;
      }
    } else {
      for (uint32_t& code : codes) code = reader_.Read(quantiser->bits);
    }
    // Twelve granules share three scales: 0 to 3 take the first, 4 to 7 the second, 8 to 11 the
    // third.
    const float scale = layer2::GetTables().scales[bands_[i].scales[granule_ / 4]];
    const float slope = scale * quantiser->slope, offset = scale * quantiser->offset;
    for (uint32_t run = 0; run < kRunsInGranule; ++run) granuleBands_[run][i] = codes[run] * slope + offset;
  }
}

void Layer2Decoder::Synthesise(const std::array<float, layer2::kBands>& bands, float* samples) {
  const layer2::Tables& tables = layer2::GetTables();
  // Steps backwards through the ring, so the block of so many taps ago lies at latest_ + tap and
  // the oldest is overwritten.
  latest_ = (latest_ + layer2::kTaps - 1) % layer2::kTaps;
  std::array<float, layer2::kBands> half{};
  for (uint32_t band = 0; band < layer2::kCodedBands; ++band) {
    for (uint32_t i = 0; i < half.size(); ++i) half[i] += bands[band] * tables.matrix[band][i];
  }
  std::array<float, 64>& values = history_[latest_];
  values[16] = 0;
  for (uint32_t i = 0; i < 16; ++i) {
    values[i] = half[i];
    // The cosines are odd around place 16 and even around 48, so 32 sums give all 64 values, and
    // place 16 itself is zero.
    values[32 - i] = -half[i];
    values[33 + i] = values[63 - i] = half[16 + i];
  }

  std::array<float, kRun> sum{};
  for (uint32_t tap = 0; tap < layer2::kTaps; ++tap) {
    const float* past = &history_[(latest_ + tap) % layer2::kTaps][tap % 2 * kRun];
    for (uint32_t i = 0; i < kRun; ++i) sum[i] += past[i] * tables.window[tap][i];
  }
  std::ranges::copy(sum, samples);
}

// Gives fewer frames than asked when the data ends. Samples come in runs of 32, so the block needs
// room for the count rounded up to that.
uint32_t Layer2Decoder::Decode(SoundData& data, uint32_t frames, SampleBlock& block) {
  reader_.Begin(data);
  uint32_t decoded = 0;
  while (decoded < frames) {
    if (run_ == kRunsInGranule) {
      if (granule_ == kGranules) {
        if (!FindFrame()) break;
        ReadBands();
        granule_ = 0;
      }
      ReadGranule();
      // A granule cut off by the end of the data isn't played. This also catches an end within
      // ReadBands.
      if (reader_.IsDry()) break;
      ++granule_;
      run_ = 0;
    }
    Synthesise(granuleBands_[run_++], &block.samples[0][decoded]);
    // A dropped run still fills the filter's history. As decoded stays put, the next run
    // overwrites it in the block; 15 runs are 480 samples.
    if (runsToDrop_) {
      --runsToDrop_;
    } else {
      decoded += kRun;
    }
  }
  return decoded;
}

}  // namespace title
