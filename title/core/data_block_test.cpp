/*
 * Builds data blocks byte by byte and checks that names and values are found in them. BlockWriter
 * lays down words, entries and names; IndexedBlock puts a table by first character before them,
 * while HashedBlock takes the given order as its buckets. Cases supplies the same four blocks to
 * the lookup test and the damage test. The last test takes a block through DataFile and the file
 * loader instead.
 */
#include "title/core/data_block.h"

#include <gtest/gtest.h>

#include <map>
#include <vector>

#include "title/core/damage_test_util.h"
#include "title/core/game_files_test_util.h"

namespace title {
namespace {

using Values = std::vector<std::pair<std::string, int32_t>>;

constexpr uint32_t kMagic = 0x44484244;
// The index holds a count and an offset for each of the 79 characters from '0' to '~', then one
// such pair for the whole list: 80 * 8 = 640 bytes.
constexpr uint32_t kHeaderSize = 32, kIndexSize = 640;

/// Builds a block as its tools write it: little-endian, with offsets.
class BlockWriter {
 public:
  void Word(uint32_t word) { bytes_.append(reinterpret_cast<const char*>(&word), 4); }
  void Header(uint32_t kind, uint32_t buckets) {
    for (uint32_t word : {kMagic, kind, 0u, kHeaderSize, buckets, 0u, 0u, 0u}) Word(word);
  }
  /// Entries and, behind them, their names. Without a name an entry is empty.
  void Entries(const Values& values) {
    // Names start behind the last entry. After a header, five entries end at 32 + 5 * 8 = 72; a
    // first name "ab" takes 3 bytes with its zero, so the next one lies at 75.
    uint32_t name = static_cast<uint32_t>(bytes_.size() + 8 * values.size());
    for (const auto& [text, value] : values) {
      Word(text.empty() ? 0 : name);
      Word(value);
      if (!text.empty()) name += static_cast<uint32_t>(text.size() + 1);
    }
    // Has to keep the order of the loop above and skip the same entries, or the offsets miss their
    // names.
    for (const auto& [text, value] : values) {
      if (!text.empty()) bytes_ += text + '\0';
    }
  }
  const std::string& Bytes() const { return bytes_; }

 private:
  std::string bytes_;
};

/// The values are in the order of their first characters.
std::string IndexedBlock(const Values& values, bool header) {
  BlockWriter block;
  if (header) block.Header(0, 0);
  const uint32_t entries = (header ? kHeaderSize : 0) + kIndexSize;
  for (int character = '0'; character < 127; ++character) {
    uint32_t first = 0, count = 0;
    for (size_t i = 0; i < values.size(); ++i) {
      // Only the first match sets the offset, so names with the same first character have to be
      // neighbours. In kSorted with a header, 'a' gets count 2 and offset 672 + 8 = 680.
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

std::string HashedBlock(uint32_t kind, const Values& buckets) {
  BlockWriter block;
  block.Header(kind, static_cast<uint32_t>(buckets.size()));
  block.Entries(buckets);
  return block.Bytes();
}

const Values kSorted = {{"Zebra", 7}, {"alpha", 1}, {"amber", 2}, {"beta", -5}, {"~", 9}};
// "ab" and "ba" have the same sum: 195, and 195 % 5 is 0. "c" is 99, at home in bucket 4.
const Values kBySum = {{"ab", 1}, {"ba", 2}, {"", 0}, {"", 0}, {"c", 3}};
// 3105 and 3135: in order they want buckets 0 and 0 of 5, too; 98 is at home in 3.
const Values kBy31 = {{"ab", 1}, {"ba", 2}, {"", 0}, {"b", 3}, {"", 0}};

struct Case {
  const char* name;
  std::string file;
  Values values;
};

std::vector<Case> Cases() {
  return {{"index", IndexedBlock(kSorted, true), kSorted},
          {"index without a header", IndexedBlock(kSorted, false), kSorted},
          {"hash by sum", HashedBlock(1, kBySum), kBySum},
          {"hash by 31", HashedBlock(2, kBy31), kBy31}};
}

TEST(DataBlock, FindsValuesByNameAndNamesByValue) {
  for (const Case& test : Cases()) {
    SCOPED_TRACE(test.name);
    const LoadedBytes loaded(test.file);
    LoadedFile file(test.name, loaded.Data(), loaded.Size());
    ASSERT_TRUE(DataBlockFixUp(file));
    const auto* block = static_cast<const DataBlock*>(loaded.Data());
    for (const auto& [name, value] : test.values) {
      if (name.empty()) continue;
      EXPECT_EQ(DataBlockFind(block, name.c_str()), value) << name;
      // Works because no two names of a case share a value.
      EXPECT_STREQ(DataBlockNameOf(block, value), name.c_str());
    }
    // Among these are a prefix, another case, and characters on both sides of the index: a space
    // lies below '0', \x7f just above '~'.
    for (const char* missing : {"", " ", "alph", "ALPHA", "zz", "\x7f", "\xe4"}) {
      EXPECT_EQ(DataBlockFind(block, missing), -1) << missing;
    }
    EXPECT_EQ(DataBlockNameOf(block, 77), nullptr);
  }
  EXPECT_EQ(DataBlockFind(nullptr, "alpha"), -1);
}

// No bucket is empty, so a search meets no gap that would end it early.
TEST(DataBlock, FindsWhatIsFarFromHomeInAFullTable) {
  // Sums 97 + 7k: all want bucket 6 of 7. Placed where the probes 0, 1 and 4 buckets on, then one by one, lead.
  const Values buckets = {{"h", 1}, {"\x7e", 4}, {"w", 6}, {"o", 2}, {"v\x0f", 5}, {"p\x1c", 7}, {"a", 0}};
  const LoadedBytes loaded(HashedBlock(1, buckets));
  LoadedFile file("full", loaded.Data(), loaded.Size());
  ASSERT_TRUE(DataBlockFixUp(file));
  for (const auto& [name, value] : buckets) {
    EXPECT_EQ(DataBlockFind(static_cast<DataBlock*>(loaded.Data()), name.c_str()), value) << name;
  }
}

// The answers are dropped: what counts is that the lookups get through.
TEST(DataBlock, SurvivesDamage) {
  for (const Case& test : Cases()) {
    SCOPED_TRACE(test.name);
    ExpectSurvivesDamage(test.file, DataBlockFixUp, [&](void* data) {
      const auto* block = static_cast<const DataBlock*>(data);
      for (const auto& [name, value] : test.values) DataBlockFind(block, name.c_str());
      DataBlockNameOf(block, 77);
    });
  }
}

TEST(DataFile, LoadsABlock) {
  GameFiles files;
  files.Write("names", IndexedBlock(kSorted, true));
  DataFile names;
  names.Load("names");
  // Load only asks for the file; the block is there once the ticks below have finished loading it.
  EXPECT_EQ(names.GetBlock(), nullptr);
  while (names.IsLoading()) FileLoaderTick();
  EXPECT_EQ(DataBlockFind(names.GetBlock(), "beta"), -5);
  names.Load("names");
  // No tick has run since the second Load, so this frees a file that hasn't arrived yet.
  names.Free();
  EXPECT_EQ(names.GetBlock(), nullptr);
}

}  // namespace
}  // namespace title
