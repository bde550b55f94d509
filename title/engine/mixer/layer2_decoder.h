// Sound in MPEG-1 Audio Layer II: one channel, without checksums.
#pragma once

#include <array>
#include <cstdint>

#include "title/engine/mixer/layer2_tables.h"
#include "title/engine/mixer/sound_data.h"

namespace title {

class Layer2Decoder : public SampleDecoder {
 public:
  static bool CanDecode(const BlockHeader& chunk);

  void Begin(const BlockHeader& chunk) override;
  uint32_t Decode(SoundData& data, uint32_t frames, SampleBlock& block) override;

 private:
  static constexpr uint32_t kRun = layer2::kBands;  // samples that are made at once
  static constexpr uint32_t kRunsInGranule = 3, kGranules = 12;

  class BitReader {
   public:
    void Begin(SoundData& data) { data_ = &data, isDry_ = false; }
    void Clear() { bits_ = 0; }
    /// Up to 32 bits; zero when the data ends before.
    uint32_t Read(uint32_t count) {
      if (bits_ < count && !Refill(count)) return 0;
      bits_ -= count;
      return static_cast<uint32_t>(cache_ >> bits_ & ((uint64_t{1} << count) - 1));
    }
    void SkipToByte() { bits_ &= ~7u; }
    bool IsDry() const { return isDry_; }

   private:
    bool Refill(uint32_t count);
    template <class Number>
    bool Take();

    SoundData* data_ = nullptr;
    uint64_t cache_ = 0;
    uint32_t bits_ = 0;
    bool isDry_ = false;
  };
  struct Band {
    const layer2::Quantiser* quantiser;  // null: silent
    std::array<uint8_t, 3> scales;       // for each third of the frame
  };

  bool FindFrame();
  bool ReadFrameHeader();
  void ReadBands();
  void ReadGranule();
  void Synthesise(const std::array<float, layer2::kBands>& bands, float* samples);

  BitReader reader_;
  std::array<Band, layer2::kCodedBands> bands_;
  uint32_t granule_, run_;  // those of the frame and of the granule that are done
  uint32_t runsToDrop_;
  std::array<std::array<float, layer2::kBands>, kRunsInGranule> granuleBands_;
  std::array<std::array<float, 64>, layer2::kTaps> history_;  // what the latest blocks left behind
  uint32_t latest_;
};

}  // namespace title
