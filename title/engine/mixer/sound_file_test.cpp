/*
 * Loads files through SoundFile as a game would, calling Step until it no longer says Loading.
 * Besides the bytes themselves, the tests cover which failures are final and which are tried
 * again, by taking away memory or file handles and giving them back.
 */
#include "title/engine/mixer/sound_file.h"

#include <gtest/gtest.h>

#include <array>
#include <string>
#include <vector>

#include "title/engine/core/memory.h"
#include "title/engine/files/game_files_test_util.h"

namespace title {
namespace {

// Steps without a pause, so a load that keeps failing uses up its attempts quickly and gives
// "failed".
std::string Finish(SoundFile& file) {
  while (file.Step() == SoundFile::State::Loading) {
  }
  return file.Step() == SoundFile::State::Loaded ? std::string(file.Bytes().begin(), file.Bytes().end()) : "failed";
}

TEST(SoundFile, LoadsStretches) {
  const GameFiles files;
  std::string bytes;
  while (bytes.size() < 10000) bytes += std::to_string(bytes.size()) + " ";
  files.Write("sounds", bytes);
  SoundFile file;
  struct Case {
    uint32_t offset, size;
  };
  // These begin or end inside a sector, cross from one to the next, or start right on one. The
  // last asks for more than the file has and gets what is there.
  for (const auto& [offset, size] :
       {Case{0, 10}, Case{2047, 3}, Case{2048, 2048}, Case{3000, 6000}, Case{9000, 9000}}) {
    file.Load({.path = "game:\\sounds", .offset = offset, .bytes = size});
    EXPECT_EQ(Finish(file), bytes.substr(offset, size)) << offset;
  }
  for (const FilePlace& none :
       {FilePlace{.path = "game:\\sounds", .offset = bytes.size() + 1}, {.path = "game:\\no"}}) {
    file.Load(none);
    EXPECT_EQ(file.Step(), SoundFile::State::Failed) << "others wait for the next load";
  }
  file.Load({.path = "game:\\sounds"});
  file.Load({.path = "game:\\sounds", .bytes = 5});  // in place of the other
  EXPECT_EQ(Finish(file), bytes.substr(0, 5));
}

TEST(SoundFile, WaitsForMemory) {
  const GameFiles files;
  files.Write("sounds", std::string(100000, 's'));
  SoundFile file;
  std::vector<void*> blocks;
  while (void* const block = MemHeapAlloc(kHeapMain, 50000)) blocks.push_back(block);
  file.Load({.path = "game:\\sounds"});
  // Ten attempts stay well below the limit of 30, so the load is still alive when the memory comes
  // back.
  for (int i = 0; i < 10; ++i) EXPECT_EQ(file.Step(), SoundFile::State::Loading);
  for (void* const block : blocks) MemHeapFree(kHeapMain, block);
  EXPECT_EQ(Finish(file).size(), 100000u);
}

TEST(SoundFile, IsOpenedOnceOthersAreClosed) {
  const GameFiles files;
  files.Write("sounds", "sounds");
  std::array<File, File::kMaxOpen> others;
  // Takes every handle there is, so that opening fails although the file exists.
  for (File& other : others) ASSERT_TRUE(other.Open("game:\\sounds"));
  SoundFile file;
  file.Load({.path = "game:\\sounds"});
  for (int i = 0; i < 10; ++i) EXPECT_EQ(file.Step(), SoundFile::State::Loading);
  others[0].Close();
  EXPECT_EQ(Finish(file), "sounds");
  file.Close();
  EXPECT_TRUE(others[0].Open("game:\\sounds"));
}

}  // namespace
}  // namespace title
