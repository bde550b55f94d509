// SHA-1, with the processor's own instructions where it has them.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string>

namespace shell {

using Sha1Hash = std::array<uint8_t, 20>;
using Sha1State = std::array<uint32_t, 5>;

/// Data that comes in pieces.
class Sha1 {
 public:
  void Update(std::span<const uint8_t> data);
  Sha1Hash Finish();

 private:
  Sha1State state_{0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476, 0xC3D2E1F0};
  uint64_t length_ = 0;
  std::array<uint8_t, 64> partial_;
};

Sha1Hash Sha1Digest(std::span<const uint8_t> data);

/// 40 lower-case digits.
std::string ToHex(const Sha1Hash& hash);

/// The compression step for 64-byte blocks, on any processor.
void Sha1Transform(Sha1State& state, const uint8_t* blocks, size_t count);

}  // namespace shell
