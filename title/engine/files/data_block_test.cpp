/*
 * Tests lookups in blocks that the sample writers build, one for each layout: an index with and
 * without a header, and both kinds of hash table. Cases feeds the same checks to all four, first
 * on sound files and then on damaged ones. Each file has to go through DataBlockFixUp in place
 * before it is searched. The DataFile tests take the path through the loader instead, calling
 * FileLoaderTick until the load is over.
 */
#include "title/engine/files/data_block.h"

#include <gtest/gtest.h>

#include <map>
#include <vector>

#include "sample/writers/data_block_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/game_files_test_util.h"

namespace title {
namespace {

using sample::DataBlockValues, sample::MakeHashedBlock, sample::MakeIndexedBlock;

// "alpha" and "amber" share a run, and '~' is the last character with one of its own: 126 - 48 =
// 78.
const DataBlockValues kSorted = {{"Zebra", 7}, {"alpha", 1}, {"amber", 2}, {"beta", -5}, {"~", 9}};
// "ab" and "ba" have the same sum: 195, and 195 % 5 is 0. "c" is 99, at home in bucket 4.
const DataBlockValues kBySum = {{"ab", 1}, {"ba", 2}, {"", 0}, {"", 0}, {"c", 3}};
// 3105 and 3135: in order they want buckets 0 and 0 of 5, too; 98 is at home in 3.
const DataBlockValues kBy31 = {{"ab", 1}, {"ba", 2}, {"", 0}, {"b", 3}, {"", 0}};

struct Case {
  const char* name;
  std::string file;
  DataBlockValues values;
};

std::vector<Case> Cases() {
  // The writer's 1 and 2 are HashBySum and HashBy31.
  return {{"index", MakeIndexedBlock(kSorted, true), kSorted},
          {"index without a header", MakeIndexedBlock(kSorted, false), kSorted},
          {"hash by sum", MakeHashedBlock(1, kBySum), kBySum},
          {"hash by 31", MakeHashedBlock(2, kBy31), kBy31}};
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
      EXPECT_STREQ(DataBlockNameOf(block, value), name.c_str());
    }
    // The empty name and the space lie below the index and 0x7F behind it; "alph" is only the
    // start of a name, and 0xE4 is negative as a signed character.
    for (const char* missing : {"", " ", "alph", "ALPHA", "zz", "\x7f", "\xe4"}) {
      EXPECT_EQ(DataBlockFind(block, missing), -1) << missing;
    }
    EXPECT_EQ(DataBlockNameOf(block, 77), nullptr);
  }
  EXPECT_EQ(DataBlockFind(nullptr, "alpha"), -1);
}

TEST(DataBlock, FindsWhatIsFarFromHomeInAFullTable) {
  // Sums 97 + 7k: all want bucket 6 of 7. Placed where the probes 0, 1 and 4 buckets on, then one by one, lead.
  const DataBlockValues buckets = {{"h", 1}, {"\x7e", 4}, {"w", 6}, {"o", 2}, {"v\x0f", 5}, {"p\x1c", 7}, {"a", 0}};
  const LoadedBytes loaded(MakeHashedBlock(1, buckets));
  LoadedFile file("full", loaded.Data(), loaded.Size());
  ASSERT_TRUE(DataBlockFixUp(file));
  // "a", "h" and "o" start at bucket 6 and lie 0, 1 and 4 on. "w" has the sum 119, starts at 0 and
  // is met in bucket 2 after 0, 1, 4, 5, 6, 0 and 1.
  for (const auto& [name, value] : buckets) {
    EXPECT_EQ(DataBlockFind(static_cast<DataBlock*>(loaded.Data()), name.c_str()), value) << name;
  }
}

TEST(DataBlock, SurvivesDamage) {
  for (const Case& test : Cases()) {
    SCOPED_TRACE(test.name);
    ExpectSurvivesDamage(test.file, DataBlockFixUp, [&](void* data) {
      const auto* block = static_cast<const DataBlock*>(data);
      // The results don't matter, only that the reads stay within the file.
      for (const auto& [name, value] : test.values) DataBlockFind(block, name.c_str());
      DataBlockNameOf(block, 77);
    });
  }
}

TEST(DataFile, LoadsABlock) {
  GameFiles files;
  files.Write("names", MakeIndexedBlock(kSorted, true));
  DataFile names;
  names.Load("names");
  EXPECT_EQ(names.GetBlock(), nullptr);
  while (names.IsLoading()) FileLoaderTick();
  EXPECT_EQ(DataBlockFind(names.GetBlock(), "beta"), -5);
  names.Load("names");
  // Freed with no tick since this load began.
  names.Free();
  EXPECT_EQ(names.GetBlock(), nullptr);
}

// The loader stops for good, so it does so in a process of its own.
TEST(DataFileDeathTest, KeepsItsBlockWhenAnotherFileIsMissing) {
  GameFiles files;
  files.Write("names", MakeIndexedBlock(kSorted, true));
  // HasFailure becomes the exit code, so a failed check inside shows as something other than 0.
  EXPECT_EXIT(
      {
        DataFile names;
        names.Load("names");
        while (names.IsLoading()) FileLoaderTick();
        EXPECT_FALSE(FileRequest().Load("missing", kHeapMain));
        EXPECT_EQ(DataBlockFind(names.GetBlock(), "beta"), -5);
        std::exit(HasFailure());
      },
      testing::ExitedWithCode(0), "missing is missing");
}

}  // namespace
}  // namespace title
