/*
 * Copies files from the game root to a cache root, which the fixture mounts on a folder inside the
 * test's game files. The copying runs on its own thread, so the tests poll the state or the byte
 * count, then look at the result through the host's file system.
 */
#include "title/engine/files/file_copy.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <fstream>
#include <iterator>
#include <thread>

#include "title/engine/files/game_files_test_util.h"

namespace title {
namespace {

class FileCopyTest : public testing::Test {
 protected:
  FileCopyTest() {
    std::filesystem::create_directories(folder_);
    console::MountRoot("cache", folder_, true);
  }
  ~FileCopyTest() override { std::filesystem::remove_all(folder_); }

  static FileCopy::State Finish(FileCopy& copy) {
    while (copy.GetState() == FileCopy::State::Copying) std::this_thread::yield();
    return copy.GetState();
  }
  std::string Read(const std::string& name) const {
    std::ifstream file(folder_ / name, std::ios::binary);
    return {std::istreambuf_iterator(file), {}};
  }

  // Declared before folder_, whose path is made from it.
  const GameFiles game_;
  const std::filesystem::path folder_ = game_.Path("copies");
};

TEST_F(FileCopyTest, MakesAnEqualFile) {
  std::string large;
  // At least 300001 bytes take three blocks of 131072, the last one partly filled. The changing
  // digits would show a block that is lost or swapped.
  for (int i = 0; large.size() < 300001; ++i) large += std::to_string(i * i);
  FileCopy copy;
  for (const std::string& bytes : {large, std::string("short"), std::string()}) {
    game_.Write("original", bytes);
    copy.Start("game:\\original", "cache:\\some\\where\\copy");
    EXPECT_EQ(Finish(copy), FileCopy::State::Done);
    EXPECT_EQ(copy.CopiedBytes(), bytes.size());
    EXPECT_TRUE(Read("some/where/copy") == bytes) << "also in place of a longer one";
  }
}

TEST_F(FileCopyTest, LeavesNothingWhenItFails) {
  game_.Write("original", "new");
  game_.Write("copies/copy", "old");
  FileCopy copy;
  // In turn: no source, a target under the game root, a folder whose name a file already has, and
  // a path without a root. The first one fails before folders are made, so cache:\some doesn't
  // appear either.
  for (const auto& [from, to] :
       {std::pair("game:\\missing", "cache:\\some\\copy"), std::pair("game:\\original", "game:\\copy"),
        std::pair("game:\\original", "cache:\\copy\\below"), std::pair("game:\\original", "copy")}) {
    copy.Start(from, to);
    EXPECT_EQ(Finish(copy), FileCopy::State::Failed) << to;
  }
  copy.Cancel();
  EXPECT_EQ(copy.GetState(), FileCopy::State::Idle);
  EXPECT_EQ(Read("copy"), "old");
  const std::filesystem::directory_iterator files(folder_);
  EXPECT_EQ(std::distance(begin(files), end(files)), 1);
}

TEST_F(FileCopyTest, LeavesNothingOnAFullDisk) {
  game_.Write("original", std::string(300000, 'a'));
  // By default this signal ends the process. Ignored, it lets the write beyond the limit fail like
  // one on a full disk.
  signal(SIGXFSZ, SIG_IGN);
  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  // Between one block and two: the first 131072 bytes fit, the second block doesn't.
  const rlimit full{200000, before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  FileCopy copy;
  copy.Start("game:\\original", "cache:\\copy");
  EXPECT_EQ(Finish(copy), FileCopy::State::Failed);
  setrlimit(RLIMIT_FSIZE, &before);
  EXPECT_GT(copy.CopiedBytes(), 0u);
  EXPECT_TRUE(std::filesystem::is_empty(folder_));
}

TEST_F(FileCopyTest, CanBeGivenUp) {
  game_.Write("original", "");
  // 1 GiB is 8192 blocks, so the copy has nearly all of its work ahead when the first block is
  // counted.
  std::filesystem::resize_file(game_.Path("original"), 1 << 30);
  FileCopy copy;
  copy.Start("game:\\original", "cache:\\copy");
  while (!copy.CopiedBytes()) std::this_thread::yield();
  copy.Cancel();
  EXPECT_TRUE(std::filesystem::is_empty(folder_));
}

}  // namespace
}  // namespace title
