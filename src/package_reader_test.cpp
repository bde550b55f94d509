/*
 * Packs a small game folder with the sample writer, damages the package where a test needs it,
 * extracts it and compares the result with the source folder. The fixture's constructor writes the
 * source files; a test may add its own, then calls WritePackage, Patch and Extract in this order,
 * as each works on what the one before left on the disk. syncfs is replaced by a hook, through
 * which a test can look at the folder at the moment of the sync.
 */
#include "src/package_reader.h"

#include <gmock/gmock.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstring>
#include <functional>
#include <set>

#include "sample/writers/package_writer.h"
#include "src/test_files.h"

namespace {

// Shared by the whole program: a test that sets it must clear it again before the locals it
// captures are gone.
std::function<void()> onSync;

}  // namespace

/// Stands before the system's.
extern "C" int syncfs(int) noexcept {
  if (onSync) onSync();
  return 0;
}

namespace shell {
namespace {

/// Data of which no two blocks are alike.
std::string MakeData(size_t size, uint32_t seed) {
  std::string data(size, '\0');
  // Puts a rising number at every 1024 bytes, four to a block. A tail too short for a number stays
  // zero, like the last byte of 4097.
  for (size_t at = 0; at + sizeof seed <= size; at += 1024, ++seed) std::memcpy(&data[at], &seed, sizeof seed);
  return data;
}

class PackageTest : public FolderTest {
 protected:
  PackageTest() {
    WriteFile(game_ / "data/empty", "");
    WriteFile(game_ / "data/one_block", MakeData(4096, 0x1000));
    WriteFile(game_ / "data/two_blocks", MakeData(4097, 0x2000));
    WriteFile(game_ / "default.xex", "program");
    WriteFile(game_ / "text", "some text");
  }

  void WritePackage(const sample::PackageOptions& options = {}) { sample::WritePackage(game_, package_, options); }

  /// Changes the package at the place where `data` lies, `offset` bytes further on.
  void Patch(std::string_view data, size_t offset, std::string_view change) {
    std::string package = ReadFile(package_);
    const size_t found = package.find(data);
    ASSERT_NE(found, package.npos);
    // The length stays the same, so nothing moves. Hashes aren't made anew: a patched block counts
    // as failed, so tests that patch the file table can't expect failedBlocks to be 0.
    WriteFile(package_, package.replace(found + offset, change.size(), change));
  }

  Extraction Extract() { return ExtractPackage(package_, out_); }

  // The output lies one level deeper, so that a path leading one step up shows as a second entry
  // in `out`.
  const std::filesystem::path game_ = folder_ / "game", package_ = folder_ / "package", out_ = folder_ / "out/assets";
};

TEST_F(PackageTest, ExtractsEveryLayout) {
  WriteFile(game_ / "z", MakeData(400 * 4096, 0x10000));  // behind the first table of tables
  for (const bool singleTables : {true, false}) {
    for (const bool consecutive : {true, false}) {
      WritePackage({.singleTables = singleTables, .consecutive = consecutive});
      const Extraction result = Extract();
      EXPECT_EQ(result.error, "");
      EXPECT_EQ(result.failedBlocks, 0u);
      EXPECT_TRUE(ReadFolder(out_) == ReadFolder(game_));
      // Otherwise the next layout could pass on files left by this one.
      std::filesystem::remove_all(out_);
    }
  }
}

TEST_F(PackageTest, ExtractsBlocksBehindTheTopTable) {
  // These are 50 blocks more than the 170 * 170 = 28,900 that come before the top table.
  const std::string data = MakeData(28'950 * 4096, 0x10000);
  WriteFile(game_ / "z", data);
  WritePackage({.singleTables = false});
  EXPECT_EQ(Extract().failedBlocks, 0u);
  EXPECT_TRUE(ReadFile(out_ / "z") == data);
}

TEST_F(PackageTest, CountsDamagedBlocksAndUsesThem) {
  WritePackage();
  // Finds the file's first block by its first half; byte 100 lies between two of the numbers. The
  // second block stays whole, so one fails.
  Patch(MakeData(4097, 0x2000).substr(0, 2048), 100, "damage");
  const Extraction result = Extract();
  EXPECT_EQ(result.error, "");
  EXPECT_EQ(result.failedBlocks, 1u);
  auto expected = ReadFolder(game_);
  expected["data/two_blocks"].replace(100, 6, "damage");
  EXPECT_EQ(ReadFolder(out_), expected);
}

TEST_F(PackageTest, SecondHashTableStandsInForAnEmptyFirst) {
  WritePackage({.singleTables = false});
  std::string package = ReadFile(package_);
  // Clears the first copy of the hash table; the second lies right behind it, at 12288.
  WriteFile(package_, package.replace(8192, 4096, 4096, '\0'));
  EXPECT_EQ(Extract().failedBlocks, 0u);
  EXPECT_EQ(ReadFolder(out_), ReadFolder(game_));
}

TEST_F(PackageTest, WhatACutPackageLacksIsZero) {
  WriteFile(game_ / "z", std::string(300 * 4096, 'z'));
  WritePackage({.consecutive = false});
  std::filesystem::resize_file(package_, 8192 + 100 * 4096);
  // ReadBlocks stops at the first block of a chain that lies behind the cut and counts the rest as
  // failed, here all 300.
  EXPECT_EQ(Extract().failedBlocks, 300u);
  EXPECT_EQ(ReadFile(out_ / "z"), std::string(300 * 4096, '\0'));
  EXPECT_EQ(ReadFile(out_ / "data/two_blocks"), ReadFile(game_ / "data/two_blocks"));
}

// The size of a file and the links between its blocks may be anything in a damaged package.
TEST_F(PackageTest, ReadsNoMoreThanThePackageHolds) {
  for (const bool consecutive : {true, false}) {
    WritePackage({.consecutive = consecutive});
    // The size becomes 4,294,967,295 bytes, or 0x100000 blocks, so the bound below allows fewer
    // than 16 good ones.
    Patch("two_blocks", offsetof(FileEntry, size), "\xFF\xFF\xFF\xFF");
    const Extraction result = Extract();
    EXPECT_EQ(result.error, "");
    EXPECT_GT(result.failedBlocks, 0xFFFF0u);
    struct stat status;
    ASSERT_EQ(stat((out_ / "data/two_blocks").c_str(), &status), 0);
    EXPECT_EQ(status.st_size, 0xFFFFFFFF);
    // st_blocks counts units of 512 bytes. At most 1 MiB on the disk shows that the missing part
    // is a hole.
    EXPECT_LE(status.st_blocks * 512, 1 << 20);
    EXPECT_EQ(ReadFile(out_ / "text"), "some text");
  }
}

TEST_F(PackageTest, FilesThatShareTheirBlocksDoNotFillTheDisk) {
  constexpr int kFiles = 20;
  // Two digits each, so that no name is the beginning of another and Patch finds the right entry.
  const auto nameOf = [](int i) { return "shared" + std::to_string(10 + i); };
  for (int i = 0; i < kFiles; ++i) WriteFile(game_ / nameOf(i), "1");
  WriteFile(game_ / "z", MakeData(100 * 4096, 0x10000));
  WritePackage();
  // Changes the size's highest byte: 1 becomes 0x10000001, or 65,537 blocks for each file.
  for (int i = 0; i < kFiles; ++i) Patch(nameOf(i), offsetof(FileEntry, size), "\x10");
  EXPECT_EQ(Extract().error, "");
  uint64_t written = 0;
  for (int i = 0; i < kFiles; ++i) {
    struct stat status;
    ASSERT_EQ(stat((out_ / nameOf(i)).c_str(), &status), 0);
    written += status.st_blocks * 512;
  }
  EXPECT_LE(written, 5 * std::filesystem::file_size(package_));
}

TEST_F(PackageTest, NamesThatLeadElsewhereAreNotWritten) {
  WriteFile(game_ / "up/below", "below");
  const struct {
    std::string_view name, change;
  } cases[] = {
      {"up", ".."}, {"text", "/txt"}, {"text", "..\\t"}, {"text", "c:xt"}, {"text", std::string_view("te\0t", 4)}};
  for (const auto& [name, change] : cases) {
    SCOPED_TRACE(change);
    WritePackage();
    // The zeros make the search match a whole name field. Each change is as long as the name,
    // since the flags keep the old length.
    Patch(std::string(name) + std::string(40 - name.size(), '\0'), 0, change);
    EXPECT_EQ(Extract().error, "");
    auto expected = ReadFolder(game_);
    // Takes up/below out too: what lies in a refused directory is refused with it.
    std::erase_if(expected, [&](const auto& file) { return file.first.starts_with(name); });
    EXPECT_EQ(ReadFolder(out_), expected);
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(out_.parent_path()), {}), 1);
    std::filesystem::remove_all(out_);
  }
}

TEST_F(PackageTest, WhateverWordIsDamagedAllStaysInItsFolder) {
  WritePackage();
  const std::string whole = ReadFile(package_);
  // The header part runs from the size to just past the file table's first block and leaves the
  // magic out, which would end the extraction at once. The six entries are the directory `data`
  // and the five files.
  constexpr size_t kHeader = 0x340, kHeaderEnd = 0x384, kHashes = 8192, kTable = kHashes + 4096, kEntries = 6;
  const std::pair<size_t, size_t> parts[] = {{kHeader, kHeaderEnd},
                                             {kHashes, kHashes + 5 * sizeof(BlockEntry)},
                                             {kTable, kTable + kEntries * sizeof(FileEntry)}};
  for (const auto& [begin, end] : parts) {
    for (size_t place = begin; place < end; place += 4) {
      for (const char* word : {"\xFF\xFF\xFF\xFF", "../.", "\x7F\0\0\x01"}) {
        SCOPED_TRACE(testing::Message() << word << " at " << place);
        WriteFile(package_, std::string(whole).replace(place, 4, word, 4));
        Extract();
        std::set<std::string> beside;
        for (const auto& entry : std::filesystem::directory_iterator(folder_)) beside.insert(entry.path().filename());
        EXPECT_THAT(beside, testing::IsSubsetOf({"game", "package", "out"}));
        // Some words may leave nothing to extract, and directory_iterator throws on a missing
        // folder.
        std::filesystem::create_directories(out_);
        EXPECT_EQ(std::distance(std::filesystem::directory_iterator(out_.parent_path()), {}), 1);
        std::filesystem::remove_all(out_);
      }
    }
  }
}

TEST_F(PackageTest, FreeEntriesAreSkipped) {
  WritePackage();
  // Flags of 0 also give the name a length of 0, by which PathOf skips it.
  Patch("one_block", offsetof(FileEntry, flags), std::string_view("\0", 1));
  EXPECT_EQ(Extract().error, "");
  auto expected = ReadFolder(game_);
  expected.erase("data/one_block");
  EXPECT_EQ(ReadFolder(out_), expected);
}

TEST_F(PackageTest, DirectoriesInACircle) {
  WriteFile(game_ / "outer/inner/file", "data");
  WritePackage();
  Patch("outer", offsetof(FileEntry, parent), std::string_view("\0\x06", 2));  // inner's place in the table
  // The walk through the parents ends after 64 names, and such a path can still be made.
  EXPECT_EQ(Extract().error, "");
  EXPECT_EQ(ReadFile(out_ / "text"), "some text");
}

TEST_F(PackageTest, TheProgramGetsItsNameWhenAllIsOnTheDisk) {
  // It stands behind default.xex in the table, so it is there at the sync just because the program
  // is moved to the end.
  WriteFile(game_ / "z", "the last in the table");
  WritePackage();
  std::map<std::string, std::string> onDisk;
  onSync = [&] { onDisk = ReadFolder(out_); };
  EXPECT_EQ(Extract().error, "");
  onSync = nullptr;
  EXPECT_FALSE(onDisk.contains("default.xex"));
  auto program = onDisk.extract("default.xex.part");
  ASSERT_TRUE(program);
  program.key() = "default.xex";
  onDisk.insert(std::move(program));
  EXPECT_EQ(onDisk, ReadFolder(game_));
}

TEST_F(PackageTest, FullDiskLeavesNoProgramBehind) {
  WritePackage();
  std::filesystem::create_directories(out_);
  // Extraction opens this name for writing and so reaches /dev/full, where writes fail for lack of
  // room.
  std::filesystem::create_symlink("/dev/full", out_ / "text.part");
  EXPECT_EQ(
      Extract().error,
      "cannot write " + (out_ / "text").string() +
          ": No space left on device\n\nThe program needs a folder with room for the game, in which it may write.");
  auto expected = ReadFolder(game_);
  expected.erase("text");
  expected.erase("default.xex");
  EXPECT_EQ(ReadFolder(out_), expected);
}

TEST_F(PackageTest, RefusesOtherFiles) {
  WritePackage();
  Patch("LIVE", 0, "DEAD");
  EXPECT_EQ(Extract().error, "package is not an Xbox 360 package");
  // The right magic, but shorter than the header.
  WriteFile(package_, "LIVE");
  EXPECT_EQ(Extract().error, "package is not an Xbox 360 package");
  EXPECT_EQ(ExtractPackage(folder_ / "missing", out_).error, "missing is not an Xbox 360 package");
  EXPECT_FALSE(std::filesystem::exists(out_));
}

}  // namespace
}  // namespace shell
