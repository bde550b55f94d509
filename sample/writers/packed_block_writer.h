// Packs sounds as the title unpacks them.
#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace sample {

/// The block is written from its end, and so are the bytes in it: a copy takes what lies behind it.
class BlockPacker {
 public:
  /// Empty for bytes that are too few to be packed.
  static std::string Pack(std::string_view bytes) {
    if (bytes.size() <= kPlainBytes) return {};
    BlockPacker packer;
    packer.Encode({bytes.rbegin(), bytes.rend() - kPlainBytes});
    std::string block(8, '\0');
    for (int shift = 0; shift < 32; shift += 8) block += static_cast<char>((bytes.size() - kPlainBytes) >> shift);
    block.append(packer.packed_.rbegin(), packer.packed_.rend());
    return block.append(bytes.substr(0, kPlainBytes));
  }

 private:
  static constexpr size_t kPlainBytes = 256, kShortest = 3, kFarthest = 8191 + kShortest;

  void Encode(const std::string& bytes) {
    std::map<std::string_view, std::vector<size_t>> places;  // of three bytes
    const std::string_view all = bytes;
    for (size_t place = 0; place < all.size();) {
      const auto [length, distance] = FindCopy(all, place, places[all.substr(place, kShortest)]);
      if (length) {
        Write(1, 1);
        Write(static_cast<uint32_t>(distance - kShortest), 13);
        WriteLength(static_cast<uint32_t>(length - kShortest));
      } else {
        Write(0, 1);
        Write(static_cast<uint8_t>(all[place]), 8);
      }
      for (const size_t end = place + std::max<size_t>(length, 1); place < end; ++place) {
        places[all.substr(place, kShortest)].push_back(place);
      }
    }
    while (bits_) Write(0, 1);
  }

  struct Copy {
    size_t length, distance;
  };
  static Copy FindCopy(std::string_view all, size_t place, const std::vector<size_t>& places) {
    constexpr int kMostTries = 64;
    Copy best{};
    int tries = 0;
    for (auto from = places.rbegin(); from != places.rend() && place - *from <= kFarthest && ++tries < kMostTries;
         ++from) {
      if (place - *from < kShortest) continue;
      size_t length = 0;
      while (place + length < all.size() && all[*from + length] == all[place + length]) ++length;
      if (length >= kShortest && length > best.length) best = {length, place - *from};
    }
    return best;
  }

  /// In fields of growing width: each that is full has another behind it.
  void WriteLength(uint32_t length) {
    for (uint32_t width = 2;; width = width == 2 ? 3 : width == 3 ? 5 : 8) {
      const uint32_t full = (1u << width) - 1, field = std::min(length, full);
      Write(field, width);
      if (field < full) return;
      length -= field;
    }
  }

  void Write(uint32_t number, uint32_t width) {
    while (width--) {
      if (!bits_) packed_ += '\0';
      packed_.back() = static_cast<char>(packed_.back() << 1 | (number >> width & 1));
      bits_ = (bits_ + 1) % 8;
    }
  }

  std::string packed_;
  uint32_t bits_ = 0;  // in the last byte
};

}  // namespace sample
