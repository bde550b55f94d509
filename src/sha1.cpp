#include "src/sha1.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <bit>
#include <cstring>

#ifdef __x86_64__
#include <cpuid.h>
#include <immintrin.h>
#endif

namespace shell {
namespace {

constexpr size_t kBlockSize = 64;

uint32_t LoadBigEndian(const uint8_t* bytes) {
  uint32_t value;
  std::memcpy(&value, bytes, sizeof value);
  return __builtin_bswap32(value);
}

template <int kPhase>
uint32_t Mix(uint32_t b, uint32_t c, uint32_t d) {
  if constexpr (kPhase == 0) return d ^ (b & (c ^ d));
  if constexpr (kPhase == 2) return (b & c) | (d & (b | c));
  return b ^ c ^ d;
}

/// 20 of the 80 rounds. `words` holds the last 16 words of the message schedule.
template <int kPhase>
void Rounds(Sha1State& state, uint32_t (&words)[16]) {
  constexpr uint32_t kAdded[] = {0x5A827999, 0x6ED9EBA1, 0x8F1BBCDC, 0xCA62C1D6};
  auto [a, b, c, d, e] = state;
#pragma GCC unroll 20
  for (int i = 20 * kPhase; i < 20 * kPhase + 20; ++i) {
    uint32_t& word = words[i % 16];
    if (i >= 16) word = std::rotl(words[(i + 13) % 16] ^ words[(i + 8) % 16] ^ words[(i + 2) % 16] ^ word, 1);
    const uint32_t next = std::rotl(a, 5) + Mix<kPhase>(b, c, d) + e + kAdded[kPhase] + word;
    e = d, d = c, c = std::rotl(b, 30), b = a, a = next;
  }
  state = {a, b, c, d, e};
}

#ifdef __x86_64__
#define SHA_INSTRUCTIONS __attribute__((target("sha,sse4.1")))

/// The same 20 rounds, four at a time. The first of the four words of a vector is in its highest element.
template <int kPhase>
SHA_INSTRUCTIONS inline void VectorRounds(__m128i& abcd, __m128i& previous, __m128i (&words)[4]) {
#pragma GCC unroll 5
  for (int i = 5 * kPhase; i < 5 * kPhase + 5; ++i) {
    __m128i& word = words[i % 4];
    if (i >= 4) {
      const __m128i mixed = _mm_xor_si128(_mm_sha1msg1_epu32(word, words[(i + 1) % 4]), words[(i + 2) % 4]);
      word = _mm_sha1msg2_epu32(mixed, words[(i + 3) % 4]);
    }
    const __m128i added = i == 0 ? _mm_add_epi32(previous, word) : _mm_sha1nexte_epu32(previous, word);
    previous = abcd;
    abcd = _mm_sha1rnds4_epu32(abcd, added, kPhase);
  }
}

SHA_INSTRUCTIONS void TransformWithInstructions(Sha1State& state, const uint8_t* blocks, size_t count) {
  constexpr int kReversedWords = 0b00'01'10'11;
  const __m128i reversedBytes = _mm_set_epi64x(0x0001020304050607, 0x08090A0B0C0D0E0F);
  __m128i abcd = _mm_shuffle_epi32(_mm_loadu_si128(reinterpret_cast<const __m128i*>(state.data())), kReversedWords);
  __m128i e = _mm_set_epi32(state[4], 0, 0, 0);
  for (; count; --count, blocks += kBlockSize) {
    __m128i words[4];
    for (int i = 0; i < 4; ++i) {
      words[i] = _mm_shuffle_epi8(_mm_loadu_si128(reinterpret_cast<const __m128i*>(blocks) + i), reversedBytes);
    }
    const __m128i firstAbcd = abcd, firstE = e;
    VectorRounds<0>(abcd, e, words);
    VectorRounds<1>(abcd, e, words);
    VectorRounds<2>(abcd, e, words);
    VectorRounds<3>(abcd, e, words);
    abcd = _mm_add_epi32(abcd, firstAbcd);
    e = _mm_sha1nexte_epu32(e, firstE);
  }
  _mm_storeu_si128(reinterpret_cast<__m128i*>(state.data()), _mm_shuffle_epi32(abcd, kReversedWords));
  state[4] = _mm_extract_epi32(e, 3);
}

void Transform(Sha1State& state, const uint8_t* blocks, size_t count) {
  static const bool hasInstructions = [] {
    uint32_t a, b = 0, c, d;
    return __get_cpuid_count(7, 0, &a, &b, &c, &d) && b & bit_SHA && __builtin_cpu_supports("sse4.1");
  }();
  (hasInstructions ? TransformWithInstructions : Sha1Transform)(state, blocks, count);
}
#else
constexpr auto* Transform = Sha1Transform;
#endif

}  // namespace

void Sha1Transform(Sha1State& state, const uint8_t* blocks, size_t count) {
  for (; count; --count, blocks += kBlockSize) {
    uint32_t words[16];
    for (int i = 0; i < 16; ++i) words[i] = LoadBigEndian(blocks + 4 * i);
    Sha1State next = state;
    Rounds<0>(next, words);
    Rounds<1>(next, words);
    Rounds<2>(next, words);
    Rounds<3>(next, words);
    for (int i = 0; i < 5; ++i) state[i] += next[i];
  }
}

void Sha1::Update(std::span<const uint8_t> data) {
  if (const size_t used = length_ % kBlockSize) {
    const auto filling = data.first(std::min(data.size(), kBlockSize - used));
    std::ranges::copy(filling, partial_.begin() + used);
    if (used + filling.size() == kBlockSize) Transform(state_, partial_.data(), 1);
    length_ += filling.size();
    data = data.subspan(filling.size());
  }
  Transform(state_, data.data(), data.size() / kBlockSize);
  if (const auto rest = data.last(data.size() % kBlockSize); !rest.empty()) std::ranges::copy(rest, partial_.begin());
  length_ += data.size();
}

Sha1Hash Sha1::Finish() {
  const uint64_t bits = __builtin_bswap64(8 * length_);
  constexpr std::array<uint8_t, kBlockSize> kPadding{0x80};
  Update(std::span(kPadding).first(kBlockSize - (length_ + sizeof bits) % kBlockSize));
  Update({reinterpret_cast<const uint8_t*>(&bits), sizeof bits});

  Sha1Hash hash;
  for (size_t i = 0; i < state_.size(); ++i) {
    const uint32_t word = __builtin_bswap32(state_[i]);
    std::memcpy(&hash[4 * i], &word, sizeof word);
  }
  return hash;
}

Sha1Hash Sha1Digest(std::span<const uint8_t> data) {
  Sha1 sha1;
  sha1.Update(data);
  return sha1.Finish();
}

std::string ToHex(const Sha1Hash& hash) { return fmt::format("{:02x}", fmt::join(hash, "")); }

}  // namespace shell
