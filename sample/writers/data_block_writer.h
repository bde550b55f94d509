// Makes data blocks: files that give names a number each.
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace sample {

using DataBlockValues = std::vector<std::pair<std::string, int32_t>>;

/// Builds a block as its tools write it: little-endian, with offsets.
class DataBlockWriter {
 public:
  static constexpr uint32_t kHeaderSize = 32, kIndexSize = 640;

  void Word(uint32_t word) { bytes_.append(reinterpret_cast<const char*>(&word), 4); }
  void Header(uint32_t kind, uint32_t buckets) {
    for (uint32_t word : {0x44484244u, kind, 0u, kHeaderSize, buckets, 0u, 0u, 0u}) Word(word);
  }
  /// Entries and, behind them, their names. Without a name an entry is empty.
  void Entries(const DataBlockValues& values) {
    uint32_t name = static_cast<uint32_t>(bytes_.size() + 8 * values.size());
    for (const auto& [text, value] : values) {
      Word(text.empty() ? 0 : name);
      Word(value);
      if (!text.empty()) name += static_cast<uint32_t>(text.size() + 1);
    }
    for (const auto& [text, value] : values) {
      if (!text.empty()) bytes_ += text + '\0';
    }
  }
  const std::string& Bytes() const { return bytes_; }

 private:
  std::string bytes_;
};

/// The values are in the order of their first characters.
inline std::string MakeIndexedBlock(const DataBlockValues& values, bool header) {
  DataBlockWriter block;
  if (header) block.Header(0, 0);
  const uint32_t entries = (header ? block.kHeaderSize : 0) + block.kIndexSize;
  for (int character = '0'; character < 127; ++character) {
    uint32_t first = 0, count = 0;
    for (size_t i = 0; i < values.size(); ++i) {
      if (values[i].first[0] == character && count++ == 0) first = entries + 8 * static_cast<uint32_t>(i);
    }
    block.Word(count);
    block.Word(first);
  }
  block.Word(static_cast<uint32_t>(values.size()));
  block.Word(entries);
  block.Entries(values);
  return block.Bytes();
}

inline std::string MakeHashedBlock(uint32_t kind, const DataBlockValues& buckets) {
  DataBlockWriter block;
  block.Header(kind, static_cast<uint32_t>(buckets.size()));
  block.Entries(buckets);
  return block.Bytes();
}

}  // namespace sample
