/*
 * Checks StreamReader against files whose every byte is known. ReadAll stands in for the decoder:
 * it steps the reader and empties its queue in small portions, and the tests compare the result
 * with the part of the file that was asked for. Other tests hold the disk's transfers back, or
 * open file after file to see that none stays open.
 */
#include "title/engine/music/stream_reader.h"

#include <gtest/gtest.h>

#include <chrono>
#include <deque>
#include <string>
#include <thread>

#include "runtime/console/transfer.h"
#include "title/engine/files/game_files_test_util.h"

namespace title {
namespace {

constexpr uint32_t kSector = StreamReader::kSectorBytes;

/// No two places of it look alike.
std::string MakeFile(uint32_t size) {
  std::string bytes(size, '\0');
  uint32_t number = 1;
  // The multiplication wraps at 32 bits. The highest byte is taken because the low bits of such a
  // sequence repeat soonest.
  for (char& byte : bytes) byte = static_cast<char>((number = number * 1664525 + 1013904223) >> 24);
  return bytes;
}

/// Takes bytes as a decoder does, until the reader has no more or there are enough.
std::string ReadAll(StreamReader& reader, size_t enough = 1 << 30) {
  std::string result;
  while (result.size() < enough) {
    reader.Step();
    const auto bytes = reader.Queue().Bytes();
    // 5000 is no multiple of a sector, so the queue is emptied at odd places.
    const size_t count = std::min<size_t>(bytes.size(), 5000);
    result.append(reinterpret_cast<const char*>(bytes.data()), count);
    reader.Queue().Skip(static_cast<uint32_t>(count));
    // The state alone isn't enough: the queue may still have bytes when the reader has ended.
    if (count == 0 && reader.Status() != StreamReader::State::Reading) break;
    if (count == 0) std::this_thread::yield();
  }
  return result;
}

TEST(StreamReader, GivesAFileOrAStretchOfItInOrder) {
  const GameFiles files;
  const std::string bytes = MakeFile(100 * kSector + 77);
  files.Write("a.bin", bytes);
  const struct {
    uint32_t firstSector, sectors;
    // The file has 100 sectors and 77 bytes. From sector 99 on there are 2125 bytes, fewer than
    // the 5 sectors asked for, and sector 101 lies behind the end. The largest numbers would
    // overflow 32 bits as bytes.
    std::string expected;
  } cases[] = {
      {0, StreamReader::kToTheEnd, bytes}, {10, 60, bytes.substr(10 * kSector, 60 * kSector)},
      {99, 5, bytes.substr(99 * kSector)}, {101, 1, ""},
      {0x7FFFFFFF, 0x7FFFFFFF, ""},
  };
  StreamReader reader;
  for (const auto& c : cases) {
    reader.Open("game:\\a.bin", c.firstSector, c.sectors);
    EXPECT_TRUE(ReadAll(reader) == c.expected) << c.firstSector;
    EXPECT_EQ(reader.Status(), StreamReader::State::Ended);
  }
  reader.Open(std::span(reinterpret_cast<const uint8_t*>(bytes.data()), 3000));
  EXPECT_TRUE(ReadAll(reader) == bytes.substr(0, 3000));
}

TEST(StreamReader, RepeatsALoopForEver) {
  const GameFiles files;
  // A read takes 53248 bytes. The small file is over after one, so SetLoop has to wake a reader
  // that has ended.
  for (const uint32_t size :
       {20000u, 300000u}) {  // one that is read to its end before the loop is known, and a long one
    const std::string bytes = MakeFile(size);
    files.Write("a.bin", bytes);
    // The first loop ends before what is queued already, so bytes have to be dropped from the
    // queue.
    for (const auto& [start, end] : {std::pair(100u, 164u), {5000u, 19999u}, {0u, size}, {size - 7000, size - 10}}) {
      StreamReader reader;
      reader.Open("game:\\a.bin");
      while (reader.Queue().Count() < 100) reader.Step();
      ASSERT_TRUE(reader.SetLoop(start, end));
      std::string expected = bytes.substr(0, end);
      while (expected.size() < 3 * size) expected += bytes.substr(start, end - start);
      const std::string read = ReadAll(reader, 3 * size);
      // ReadAll may give up to 4999 bytes more than asked for.
      EXPECT_TRUE(read.starts_with(expected.substr(0, 3 * size))) << start << " to " << end << " of " << size;
    }
    StreamReader reader;
    reader.Open("game:\\a.bin");
    while (reader.Queue().Count() < 100) reader.Step();
    // Empty, reversed, and one byte too long. After these refusals the file must be read as if
    // nothing had been asked.
    for (const auto& [start, end] : {std::pair(5u, 5u), {10u, 9u}, {0u, size + 1}})
      EXPECT_FALSE(reader.SetLoop(start, end));
    EXPECT_TRUE(ReadAll(reader) == bytes);
  }
}

TEST(StreamReader, NeverWaitsForASlowDisk) {
  const GameFiles files;
  // Shifted against the first, so that bytes of the wrong file are noticed.
  const std::string first = MakeFile(300000), second = first.substr(1234);
  files.Write("a.bin", first);
  files.Write("b.bin", second);
  console::HoldTransfers(true);
  StreamReader reader;
  reader.Open("game:\\a.bin");
  for (int i = 0; i < 5; ++i) reader.Step();
  reader.Open("game:\\b.bin");  // while the other file is read
  for (int i = 0; i < 5; ++i) reader.Step();
  EXPECT_EQ(reader.Status(), StreamReader::State::Reading);
  EXPECT_EQ(reader.Queue().Count(), 0u);
  console::HoldTransfers(false);
  EXPECT_TRUE(ReadAll(reader) == second);
}

TEST(StreamReader, FailsWithoutItsFileAndClosesAll) {
  const GameFiles files;
  files.Write("a.bin", MakeFile(300000));
  StreamReader reader;
  for (int i = 0; i < 3 * File::kMaxOpen; ++i) {
    reader.Open(i % 2 ? "game:\\missing.bin" : "game:\\a.bin");
    // Each round has one step more than the last, so the next Open meets the reader at different
    // stages.
    for (int steps = 0; steps < i; ++steps) reader.Step();
    if (i % 3 == 0) reader.Stop();
  }
  reader.Open("game:\\missing.bin");
  EXPECT_EQ(ReadAll(reader), "");
  EXPECT_EQ(reader.Status(), StreamReader::State::Failed);
  reader.Stop();
  // Stop only notes that the file is to be closed; this step does it.
  reader.Step();
  std::deque<File> open(File::kMaxOpen);
  // Succeeds for all of them only if the reader has none open.
  for (File& file : open) EXPECT_TRUE(file.Open("game:\\a.bin"));
}

}  // namespace
}  // namespace title
