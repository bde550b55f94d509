/*
 * Tests the title's file and folder calls against real files of the host. The fixture builds a
 * fresh folder for each test, with one root for reading, one for writing and a file outside both,
 * and mounts the two roots. The tests then use console paths and compare contents and error codes,
 * while host calls set up links and check what lies outside the roots.
 */
#include "runtime/console/file.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "runtime/console/clock.h"
#include "runtime/console/folder.h"
#include "runtime/console/sync.h"

namespace console {
namespace {

namespace fs = std::filesystem;

void Write(const fs::path& path, const std::string& text) {
  fs::create_directories(path.parent_path());
  std::ofstream(path, std::ios::binary) << text;
}

/// A folder with the roots "game" (for reading) and "user" in it, beside a file that belongs to neither.
class ConsoleFile : public testing::Test {
 protected:
  ConsoleFile() {
    Write(folder_ / "game/Data/Stage.BIN", "stage");
    Write(folder_ / "user/save", "saved");
    Write(folder_ / "secret", "secret");
    MountRoot("game", folder_ / "game", false);
    MountRoot("User", folder_ / "user", true);
  }
  // Each test of this process uses the same folder name, so leftovers would break the next one's
  // create_symlink. Links are removed without being followed, which matters for user/up, a link
  // back to this folder.
  ~ConsoleFile() override { fs::remove_all(folder_); }

  // Gives the content or "error N", so that one table can expect either. Files of up to 64 bytes
  // fit.
  std::string Read(const char* path) {
    const Handle file = CreateFile(path, kGenericRead, kOpenExisting);
    if (file == kInvalidHandle) return "error " + std::to_string(GetLastError());
    char text[64];
    uint32_t size = 0;
    EXPECT_TRUE(ReadFile(file, text, sizeof text, &size));
    CloseHandle(file);
    return {text, size};
  }

  const fs::path folder_ = fs::temp_directory_path() / ("console_file_test" + std::to_string(getpid()));
};

// Double separators and "." count for nothing, and ".." goes up one step but not above the root:
// data\..\data ends one folder deep, while data\..\..\secret would end above the root and gives 3.
// An unknown root or a second colon gives 3 too, a missing name 2 and a folder 5.
TEST_F(ConsoleFile, PathsKnowNoCaseAndStayInTheirRoot) {
  fs::create_symlink(folder_ / "secret", folder_ / "game/linked");
  const struct {
    const char* path;
    const char* result;
  } cases[] = {
      {"game:\\Data\\Stage.BIN", "stage"},
      {"GAME:\\data\\stage.bin", "stage"},
      {"game:data/stage.bin", "stage"},
      {"game:\\\\.\\data\\..\\data\\stage.bin", "stage"},
      {"game:\\linked", "secret"},  // the user's own doing
      {"game:\\missing", "error 2"},
      {"game:\\data", "error 5"},
      {"game:\\", "error 5"},
      {"game:\\..\\secret", "error 3"},
      {"game:\\data\\..\\..\\secret", "error 3"},
      {"game:/../user/save", "error 3"},
      {"game:\\user:\\save", "error 3"},
      {"game:\\data\\stage.bin:stream", "error 3"},
      {"other:\\secret", "error 3"},
      {"/etc/hostname", "error 3"},
      {"..\\secret", "error 3"},
      {"", "error 3"},
  };
  for (const auto& [path, result] : cases) EXPECT_EQ(Read(path), result) << path;
}

TEST_F(ConsoleFile, WritingStaysInWritableRoots) {
  fs::create_symlink(folder_ / "secret", folder_ / "user/linked");
  fs::create_symlink(folder_ / "created", folder_ / "user/dangling");
  fs::create_symlink(folder_, folder_ / "user/up");
  // Each of these lies in the root for reading, is a root itself or leads out of its root through
  // a link. kOpenAlways may create a file too, so it is refused even when only reading is asked
  // for.
  for (const char* path : {"game:\\data\\stage.bin", "game:\\new", "user:\\linked", "user:\\dangling",
                           "user:\\up\\secret", "user:\\up\\created", "user:\\"}) {
    EXPECT_EQ(CreateFile(path, kGenericWrite, kCreateAlways), kInvalidHandle) << path;
    EXPECT_EQ(GetLastError(), kErrorAccessDenied) << path;
    EXPECT_EQ(CreateFile(path, kGenericRead, kOpenAlways), kInvalidHandle) << path;
  }
  // Following the dangling link would have made this file outside the root.
  EXPECT_FALSE(fs::exists(folder_ / "created"));

  const Handle file = CreateFile("user:\\SAVE", kGenericWrite, kTruncateExisting);
  uint32_t written = 0;
  // Three bytes over "saved" would leave "newed" if the file weren't truncated first.
  EXPECT_TRUE(WriteFile(file, "new", 3, &written));
  EXPECT_EQ(written, 3u);
  CloseHandle(file);
  EXPECT_EQ(Read("user:\\save"), "new");
  EXPECT_EQ(CreateFile("user:\\save", kGenericWrite, kCreateNew), kInvalidHandle);
  EXPECT_EQ(GetLastError(), kErrorFileExists);
}

TEST_F(ConsoleFile, FoldersChangeWhereTheTitleMayWrite) {
  fs::create_symlink(folder_, folder_ / "user/up");
  EXPECT_TRUE(CreateDirectory("user:\\new"));
  EXPECT_FALSE(CreateDirectory("user:\\new"));
  // The host's name has another case than the move's target, so the move has to find this file and
  // replace it.
  Write(folder_ / "user/new/Moved", "older");
  EXPECT_TRUE(MoveFile("user:\\SAVE", "user:\\new\\moved"));
  EXPECT_EQ(Read("user:\\new\\moved"), "saved");
  EXPECT_EQ(Read("user:\\save"), "error 2");

  EXPECT_FALSE(MoveFile("user:\\save", "user:\\new\\moved"));
  EXPECT_EQ(GetLastError(), kErrorFileNotFound);
  for (const char* path : {"game:\\data\\stage.bin", "game:\\new", "user:\\up\\secret"}) {
    EXPECT_FALSE(CreateDirectory(path)) << path;
    EXPECT_FALSE(MoveFile("user:\\new\\moved", path)) << path;
    // A move also takes the file away from where it was, so its source must be writable as well.
    EXPECT_FALSE(MoveFile(path, "user:\\new\\moved")) << path;
    EXPECT_FALSE(DeleteFile(path)) << path;
    EXPECT_EQ(GetLastError(), kErrorAccessDenied) << path;
  }
  EXPECT_EQ(Read("user:\\new\\moved"), "saved");
  EXPECT_TRUE(DeleteFile("user:\\new\\moved"));
  EXPECT_EQ(Read("user:\\new\\moved"), "error 2");
}

TEST_F(ConsoleFile, OverlappedReadsEndByThemselves) {
  const Handle file = CreateFile("game:\\data\\stage.bin", kGenericRead, kOpenExisting);
  const Handle event = CreateEvent(false, true);
  char text[2048] = {};
  uint32_t size = 0;
  // From offset 2 the five bytes of "stage" leave three, so a read that asks for 2048 succeeds
  // with "age".
  Overlapped overlapped{.offset = 2, .event = event};
  EXPECT_FALSE(ReadFile(file, text, sizeof text, &size, &overlapped));
  EXPECT_EQ(GetLastError(), kErrorIoPending);
  EXPECT_EQ(WaitForSingleObject(event), kWaitObject0);
  EXPECT_TRUE(GetOverlappedResult(file, &overlapped, &size, false));
  EXPECT_EQ(std::string(text, size), "age");

  // Offset 5 is just behind the last byte, so nothing is left to read.
  overlapped = {.offset = 5};
  ReadFile(file, text, sizeof text, nullptr, &overlapped);
  EXPECT_FALSE(GetOverlappedResult(file, &overlapped, &size, true));
  EXPECT_EQ(GetLastError(), kErrorHandleEof);
  EXPECT_EQ(size, 0u);
  CloseHandle(event);
  CloseHandle(file);
  EXPECT_FALSE(GetOverlappedResult(file, &overlapped, &size, true));
  EXPECT_EQ(GetLastError(), kErrorInvalidHandle);
}

// The buffers and records go right after the file is closed, with reads in every state.
TEST_F(ConsoleFile, ClosingEndsRunningReads) {
  constexpr uint32_t kSize = 3 << 20;
  Write(folder_ / "game/large", std::string(kSize, 'x'));
  int whole = 0;
  for (int turn = 0; turn < 12; ++turn) {
    const Handle file = CreateFile("game:\\large", kGenericRead, kOpenExisting);
    struct Read {
      Overlapped overlapped;
      std::vector<char> buffer = std::vector<char>(kSize);
    };
    // Sized once, so the records and buffers stay where they are while the reads use them.
    std::vector<Read> reads(4);
    for (Read& read : reads) ReadFile(file, read.buffer.data(), kSize, nullptr, &read.overlapped);
    // Turns 0, 3, 6 and 9 close at once; the other eight first wait for read 1 or 2. Thus at least
    // eight reads must be whole at the end.
    if (turn % 3) GetOverlappedResult(file, &reads[turn % 3].overlapped, nullptr, true);
    CloseHandle(file);
    for (const Read& read : reads) {
      // A read still running here would write to memory that is freed at the end of the turn.
      ASSERT_TRUE(HasOverlappedIoCompleted(read.overlapped));
      if (read.overlapped.status == kSuccess) {
        ++whole;
        ASSERT_EQ(read.buffer, std::vector<char>(kSize, 'x'));
      } else {
        ASSERT_EQ(read.overlapped.status, kErrorOperationAborted);
      }
    }
  }
  EXPECT_GE(whole, 8);
}

TEST_F(ConsoleFile, InformationByHandleAndPath) {
  const Handle file = CreateFile("game:\\data\\stage.bin", kGenericRead, kOpenExisting);
  FileInformation byHandle, byPath;
  EXPECT_TRUE(GetFileInformationByHandle(file, &byHandle));
  EXPECT_TRUE(GetFileAttributesEx("game:\\data\\stage.bin", &byPath));
  EXPECT_EQ(byHandle.size, 5u);
  EXPECT_EQ(byPath.size, 5u);
  EXPECT_EQ(byPath.attributes, kAttributeNormal);
  EXPECT_EQ(byPath.lastWriteTime, byHandle.lastWriteTime);
  const uint64_t now = KeQuerySystemTime();
  // Times count in steps of 100 ns: 60 s are 600,000,000 of them.
  constexpr uint64_t kMinute = 600'000'000;
  EXPECT_LE(byPath.lastWriteTime, now);
  EXPECT_GT(byPath.lastWriteTime + kMinute, now);
  CloseHandle(file);

  EXPECT_TRUE(GetFileAttributesEx("game:\\DATA", &byPath));
  EXPECT_EQ(byPath.attributes, kAttributeDirectory);
  EXPECT_FALSE(GetFileAttributesEx("game:\\data\\other.bin", &byPath));
  EXPECT_EQ(GetLastError(), kErrorFileNotFound);
}

}  // namespace
}  // namespace console
