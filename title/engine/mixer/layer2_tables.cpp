/*
 * Supplies the constants that Layer2Decoder reads: which quantisers a band can choose from, the
 * scales, the cosines of the synthesis and its window. The quantisers are fixed at compile time
 * and found through ClassOf, while the rest is calculated once, on the first call of GetTables.
 * The cosines only cover the places that the decoder can't derive by symmetry, so the order of
 * places here and the unfolding in Synthesise have to be changed together.
 */
#include "title/engine/mixer/layer2_tables.h"

#include <cmath>
#include <numbers>

namespace title::layer2 {
namespace {

// The first half of the synthesis window, in 65,536ths.
constexpr std::array<int32_t, 257> kWindow{
    0,      -1,     -1,     -1,     -1,     -1,     -1,     -2,     -2,     -2,     -2,     -3,     -3,     -4,
    -4,     -5,     -5,     -6,     -7,     -7,     -8,     -9,     -10,    -11,    -13,    -14,    -16,    -17,
    -19,    -21,    -24,    -26,    -29,    -31,    -35,    -38,    -41,    -45,    -49,    -53,    -58,    -63,
    -68,    -73,    -79,    -85,    -91,    -97,    -104,   -111,   -117,   -125,   -132,   -139,   -147,   -154,
    -161,   -169,   -176,   -183,   -190,   -196,   -202,   -208,   213,    218,    222,    225,    227,    228,
    228,    227,    224,    221,    215,    208,    200,    189,    177,    163,    146,    127,    106,    83,
    57,     29,     -2,     -36,    -72,    -111,   -153,   -197,   -244,   -294,   -347,   -401,   -459,   -519,
    -581,   -645,   -711,   -779,   -848,   -919,   -991,   -1064,  -1137,  -1210,  -1283,  -1356,  -1428,  -1498,
    -1567,  -1634,  -1698,  -1759,  -1817,  -1870,  -1919,  -1962,  -2001,  -2032,  -2057,  -2075,  -2085,  -2087,
    -2080,  -2063,  2037,   2000,   1952,   1893,   1822,   1739,   1644,   1535,   1414,   1280,   1131,   970,
    794,    605,    402,    185,    -45,    -288,   -545,   -814,   -1095,  -1388,  -1692,  -2006,  -2330,  -2663,
    -3004,  -3351,  -3705,  -4063,  -4425,  -4788,  -5153,  -5517,  -5879,  -6237,  -6589,  -6935,  -7271,  -7597,
    -7910,  -8209,  -8491,  -8755,  -8998,  -9219,  -9416,  -9585,  -9727,  -9838,  -9916,  -9959,  -9966,  -9935,
    -9863,  -9750,  -9592,  -9389,  -9139,  -8840,  -8492,  -8092,  -7640,  -7134,  6574,   5959,   5288,   4561,
    3776,   2935,   2037,   1082,   70,     -998,   -2122,  -3300,  -4533,  -5818,  -7154,  -8540,  -9975,  -11455,
    -12980, -14548, -16155, -17799, -19478, -21189, -22929, -24694, -26482, -28289, -30112, -31947, -33791, -35640,
    -37489, -39336, -41176, -43006, -44821, -46617, -48390, -50137, -51853, -53534, -55178, -56778, -58333, -59838,
    -61289, -62684, -64019, -65290, -66494, -67629, -68692, -69679, -70590, -71420, -72169, -72835, -73415, -73908,
    -74313, -74630, -74856, -74992, 75038,
};

// Takes 0 to 511 and folds the upper half back onto the table. The sign turns over there except at
// multiples of 64: 300 reads entry 212, -16155, and gives about 0.247, while 320 reads entry 192,
// 6574, and keeps its sign.
float WindowAt(uint32_t i) {
  const bool isMirrored = i > 256;
  const int32_t value = kWindow[isMirrored ? 512 - i : i];
  return (isMirrored && i % 64 ? -value : value) / 65536.0f;
}

// The bits hold three codes at once: 3 levels make 27 combinations in 5 bits, 5 make 125 in 7, and
// 9 make 729 in 10.
constexpr Quantiser Grouped(uint32_t levels, uint32_t bits) { return {levels, bits, true}; }
// One code less than the bits allow, so the levels are odd in number and one of them is exactly
// zero: 3 bits give 7 levels, with code 3 in the middle.
constexpr Quantiser Single(uint32_t bits) { return {(1u << bits) - 1, bits, false}; }

constexpr Quantiser kThree = Grouped(3, 5), kFive = Grouped(5, 7), kNine = Grouped(9, 10);
constexpr Quantiser kLow[]{kThree,     Single(3),  Single(4),  Single(5),  Single(6),  Single(7),  Single(8), Single(9),
                           Single(10), Single(11), Single(12), Single(13), Single(14), Single(15), Single(16)};
constexpr Quantiser kLowMiddle[]{kThree,     kFive,      Single(3),  kNine,      Single(4),
                                 Single(5),  Single(6),  Single(7),  Single(8),  Single(9),
                                 Single(10), Single(11), Single(12), Single(13), Single(16)};
constexpr Quantiser kHighMiddle[]{kThree, kFive, Single(3), kNine, Single(4), Single(5), Single(16)};
constexpr Quantiser kHigh[]{kThree, kFive, Single(16)};

// An allocation of n bits picks one of 2^n - 1 quantisers, as zero means silence. So the lists
// must have 15, 15, 7 and 3 entries, or the decoder would read past their ends.
const BandClass kClasses[]{{4, kLow}, {4, kLowMiddle}, {3, kHighMiddle}, {2, kHigh}};

}  // namespace

const BandClass& ClassOf(uint32_t band) { return kClasses[band < 3 ? 0 : band < 11 ? 1 : band < 23 ? 2 : 3]; }

Tables::Tables() {
  // Three steps halve the scale: index 0 is 2, index 3 is 1 and index 6 is 0.5. The last index
  // doesn't follow this rule and mutes.
  for (uint32_t i = 0; i < scales.size(); ++i) scales[i] = std::exp2(1 - i / 3.0f);
  scales.back() = 0;
  for (uint32_t band = 0; band < kBands; ++band) {
    for (uint32_t i = 0; i < kBands; ++i) {
      // The columns stand for places 0 to 15 and 33 to 48. Place 16 is left out because its cosine
      // is zero for every band.
      const uint32_t place = i < 16 ? i : i + 17;
      matrix[band][i] = static_cast<float>(std::cos((16 + place) * (2 * band + 1) * std::numbers::pi / 64));
    }
  }
  for (uint32_t tap = 0; tap < kTaps; ++tap) {
    // Tap 15 and sample 31 give 511, the highest place that WindowAt is asked for.
    for (uint32_t i = 0; i < kBands; ++i) window[tap][i] = WindowAt(i + kBands * tap);
  }
}

const Tables& GetTables() {
  // The language has this built just once, even if several threads come here first at the same
  // time.
  static const Tables tables;
  return tables;
}

}  // namespace title::layer2
