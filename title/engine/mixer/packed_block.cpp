#include "title/engine/mixer/packed_block.h"

#include <algorithm>

namespace title {
namespace {

// A block is written from its end: so is what it holds, but for the first bytes, which lie at the block's end as they
// are.
constexpr size_t kHeaderBytes = 12, kSizeOffset = 8, kPlainBytes = 256;

/// The highest bit of the last byte comes first.
class BackwardBits {
 public:
  explicit BackwardBits(std::span<const uint8_t> bytes) : bytes_(bytes) {}

  /// Up to 13 bits; zero when the bytes end before.
  uint32_t Read(uint32_t count) {
    for (; held_ < count; held_ += 8) {
      if (bytes_.empty()) {
        isDry_ = true;
        return 0;
      }
      bits_ = bits_ << 8 | bytes_.back();
      bytes_ = bytes_.first(bytes_.size() - 1);
    }
    held_ -= count;
    return bits_ >> held_ & ((1u << count) - 1);
  }
  bool IsDry() const { return isDry_; }

 private:
  std::span<const uint8_t> bytes_;
  uint32_t bits_ = 0, held_ = 0;
  bool isDry_ = false;
};

/// The fields add up, and each that is full has another behind it.
size_t ReadLength(BackwardBits& bits) {
  size_t length = 3;
  for (uint32_t width = 2;; width = width == 2 ? 3 : width == 3 ? 5 : 8) {
    const uint32_t field = bits.Read(width);
    length += field;
    if (field < (1u << width) - 1) return length;
  }
}

}  // namespace

Vector<uint8_t> UnpackBlock(std::span<const uint8_t> block, uint32_t most) {
  if (block.size() < kHeaderBytes + kPlainBytes) return {};
  uint64_t size = kPlainBytes;
  for (uint32_t i = 0; i < 4; ++i) size += uint64_t{block[kSizeOffset + i]} << 8 * i;
  if (size == kPlainBytes || size > most) return {};

  Vector<uint8_t> unpacked(size);
  std::ranges::copy(block.last(kPlainBytes), unpacked.begin());
  BackwardBits bits(block.subspan(kHeaderBytes, block.size() - kHeaderBytes - kPlainBytes));
  for (size_t place = size; place > kPlainBytes;) {
    if (bits.Read(1)) {
      const size_t distance = bits.Read(13) + 3, length = ReadLength(bits);
      if (distance > size - place || length > place - kPlainBytes) return {};
      for (const size_t end = place - length; place > end; --place)
        unpacked[place - 1] = unpacked[place - 1 + distance];
    } else {
      unpacked[--place] = static_cast<uint8_t>(bits.Read(8));
    }
    if (bits.IsDry()) return {};
  }
  return unpacked;
}

}  // namespace title
