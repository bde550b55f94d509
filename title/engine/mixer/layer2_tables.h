// The numbers behind MPEG-1 Audio Layer II, for one channel.
#pragma once

#include <array>
#include <cstdint>
#include <span>

namespace title::layer2 {

constexpr uint32_t kBands = 32;
constexpr uint32_t kCodedBands = 30;  ///< at the rates of bits that sounds have
constexpr uint32_t kTaps = 16;        ///< older blocks that a sample is made of

/// How the samples of a band are stored.
struct Quantiser {
  constexpr Quantiser(uint32_t levels, uint32_t bits, bool isGrouped)
      : levels(levels), bits(bits), isGrouped(isGrouped), slope(2.0f / levels), offset(-(levels - 1.0f) / levels) {}

  uint32_t levels;
  uint32_t bits;  ///< of one sample, or of three in one number
  bool isGrouped;
  float slope, offset;  ///< a code's value is slope x code + offset
};

/// What a band can choose from, by its allocation less one. An allocation of zero has no samples.
struct BandClass {
  uint8_t allocationBits;
  std::span<const Quantiser> quantisers;
};
const BandClass& ClassOf(uint32_t band);

struct Tables {
  Tables();

  std::array<float, 64> scales;  ///< by a scale factor's index
  /// What a band adds to those of the values that a block leaves behind from which all others follow: the first half of
  /// them, and the second.
  std::array<std::array<float, kBands>, kBands> matrix;
  /// What each of them weighs in a sample, by tap.
  std::array<std::array<float, kBands>, kTaps> window;
};
const Tables& GetTables();

}  // namespace title::layer2
