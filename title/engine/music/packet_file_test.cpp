/*
 * Makes packet files from encoded tones, splits them by way of SplitIntoStreams and compares the
 * results with what went in. The second test cuts and overwrites such a file, and mostly asks that
 * splitting comes to an end, either Ended or Failed.
 */
#include "title/engine/music/packet_file.h"

#include <gtest/gtest.h>

#include <cstddef>
#include <cstring>
#include <utility>

#include "runtime/app/log.h"
#include "sample/writers/packet_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/music/music_test_util.h"

namespace title {
namespace {

using State = PacketFile::State;

SplitFile Split(std::string_view file, uint32_t wanted = PacketFile::kMaxStreams) {
  const LoadedBytes bytes(file);
  return SplitIntoStreams({static_cast<const uint8_t*>(bytes.Data()), bytes.Size()}, wanted);
}

TEST(PacketFile, GivesEachStreamItsBytes) {
  const std::vector<std::string> streams{MakeMusic(200000, 1), MakeMusic(130001, 2), MakeMusic(1, 3)};
  std::string file = sample::MakePacketFile(streams);
  EXPECT_EQ(Split(file).streams, streams);
  EXPECT_EQ(Split(file, 2).streams, std::vector(streams.begin(), streams.begin() + 2));
  // Bytes between the header and the first packet begin no packet, so they are passed over one by
  // one.
  file.insert(PacketFileHeader::kBytes, "something else");
  EXPECT_EQ(Split(file + "and behind the end").streams, streams);
  EXPECT_EQ(Split(streams[0]).streams, std::vector{streams[0]}) << "a file that is one stream";
  for (const bool repeats : {false, true}) {
    std::string part = sample::MakePacketFile({streams[1]});
    // Either of the two bytes is enough. With it, reading goes on behind the first end and finds
    // the packets a second time.
    part[offsetof(PacketFileHeader, repeats) + 1] = repeats;
    EXPECT_EQ(Split(part + part.substr(PacketFileHeader::kBytes)).streams[0], streams[1] + (repeats ? streams[1] : ""));
  }
  // Too short for a tag, so it is one stream once the reader has ended.
  EXPECT_EQ(Split("abc").streams, std::vector<std::string>{"abc"});
}

TEST(PacketFile, SurvivesDamage) {
  const std::string file = sample::MakePacketFile({MakeMusic(2000, 1), MakeMusic(1000, 2)});
  const auto pass = [](const std::string& bytes) {
    const State state = Split(bytes).state;
    EXPECT_TRUE(state == State::Ended || state == State::Failed);
  };
  // Each damaged file would log a warning.
  rex::Log("music").set_level(spdlog::level::off);
  for (size_t size = 0; size < file.size(); ++size) pass(file.substr(0, size));
  for (size_t place = 0; place + 4 <= file.size(); place += 4) {
    // 6144 is a multiple of 4 as well, so the steps stay aligned with the packets' fields.
    if (place == 400) place = PacketFileHeader::kBytes;  // nothing lies between
    for (const uint32_t wrong : {0u, 1u, 0x7FFFFFFFu, 0xFFFFFFFFu, 0x01000000u, 0x80808080u}) {
      std::string bytes = file;
      std::memcpy(&bytes[place], &wrong, 4);
      pass(bytes);
    }
  }
  // The streams are 0 and 1, so 2 is the first wrong number. 0x7F goes into the high byte of the
  // length, which then claims 32512 bytes or more.
  for (const auto& [field, wrong] : {std::pair(offsetof(Packet, stream), 2), {offsetof(Packet, bytes), 0x7F}}) {
    std::string bytes = file;
    bytes[PacketFileHeader::kBytes + field] = static_cast<char>(wrong);
    EXPECT_EQ(Split(bytes).state, State::Failed) << field;
  }
  rex::Log("music").set_level(spdlog::level::info);
}

}  // namespace
}  // namespace title
