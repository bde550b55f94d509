/*
 * Tests the archive reader and the gzip unpacking under it with members that the real gzip program
 * packs. Gzip makes such a member, MakeArchive puts it into an archive, and Extracted reads it
 * back with room for just the size that the archive states. The Inflate tests leave the archive
 * out and alter single bytes of a member, so that parts of the header and error codes can be
 * checked one by one.
 */
#include "title/engine/files/archive.h"

#include <gtest/gtest.h>
#include <zlib.h>

#include <vector>

#include "sample/writers/archive_writer.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/files/inflate.h"

namespace title {
namespace {

using sample::MakeArchive;

/// What the gzip program makes of it, with the file's name in the header or without.
std::string Gzip(const std::string& text, const char* options = "") {
  const GameFiles files;
  files.Write("member.txt", text);
  const std::string command = "gzip -c " + std::string(options) + " '" + files.Path("member.txt") + "'";
  std::string packed;
  FILE* pipe = popen(command.c_str(), "r");
  for (int byte; (byte = fgetc(pipe)) != EOF;) packed += static_cast<char>(byte);
  EXPECT_EQ(pclose(pipe), 0);
  return packed;
}

std::string Extracted(const Archive& archive, int32_t index) {
  const uint32_t unpacked = archive.EntryUnpackedSize(index);
  // The filler shows up in the comparison if Extract writes too little.
  std::string text(unpacked ? unpacked : archive.EntrySize(index), '?');
  return archive.Extract(text.data(), index) ? text : "not extracted";
}

std::string LongText() {
  std::string text;
  for (int i = 0; i < 5000; ++i) text += std::to_string(i * i) + (i % 7 ? " " : "\n");
  return text;
}

TEST(Archive, GivesItsMembers) {
  const std::string text = LongText();
  const auto size = static_cast<uint32_t>(text.size());
  // The fourth name differs from the first only by its capitals, so a search has to stop at index
  // 0.
  const LoadedBytes loaded(MakeArchive("FArC", {{"Plain.txt", "plain"},
                                                {"packed.txt", Gzip(text), size},
                                                {"fast.txt", Gzip(text, "-1 -n"), size},
                                                {"PLAIN.TXT", "later"},
                                                {"empty", ""}}));
  LoadedFile file("archive", loaded.Data(), loaded.Size());
  Archive archive;
  ASSERT_TRUE(archive.Parse(file));
  EXPECT_EQ(archive.FindIndex("plain.txt"), 0);
  EXPECT_EQ(archive.FindIndex("plain"), -1);
  EXPECT_EQ(Extracted(archive, 0), "plain");
  EXPECT_EQ(std::string_view(static_cast<const char*>(archive.EntryData(0)), archive.EntrySize(0)), "plain");
  EXPECT_EQ(Extracted(archive, 1), text);
  EXPECT_EQ(Extracted(archive, 2), text);
  EXPECT_EQ(Extracted(archive, 3), "later");
  // The empty member at 4 and the indices outside fail before anything is written to the
  // destination.
  for (int32_t none : {4, -1, 5}) EXPECT_FALSE(archive.Extract(loaded.Data(), none)) << none;

  const LoadedBytes plain(MakeArchive("FArc", {{"a", "first"}, {"b", "second"}}));
  LoadedFile plainFile("plain", plain.Data(), plain.Size());
  // Parsing again replaces the members of the archive before.
  ASSERT_TRUE(archive.Parse(plainFile));
  EXPECT_EQ(Extracted(archive, archive.FindIndex("B")), "second");
  const LoadedBytes other("cArF\0\0\0\x4\0\0\0\0");
  LoadedFile otherFile("other", other.Data(), other.Size());
  EXPECT_FALSE(archive.Parse(otherFile));
  EXPECT_EQ(archive.FindIndex("a"), -1);
}

TEST(Archive, SurvivesDamage) {
  for (const char* magic : {"FArc", "FArC"}) {
    Archive archive;
    ExpectSurvivesDamage(
        MakeArchive(magic, {{"a", Gzip("some text of a member"), *magic == 'C' ? 21u : 0}, {"second", "second"}}),
        [&](LoadedFile& file) { return archive.Parse(file); },
        [&](void*) {
          // Ends at the first null, behind the last member; empty ones have data that isn't null.
          for (int32_t index = 0; archive.EntryData(index); ++index) Extracted(archive, index);
        });
  }
}

std::vector<uint8_t> Bytes(const std::string& text) { return {text.begin(), text.end()}; }

TEST(Inflate, SkipsEachPartOfTheHeader) {
  // With -n the header is just 10 bytes. The flags at index 3 are cut out, so each case can put in
  // its own.
  const std::string member = Gzip("text", "-n");
  const std::string start = member.substr(0, 3), rest = member.substr(4, 6), data = member.substr(10);
  using namespace std::string_literals;
  // The lengths are 10 plus the parts. In the longest, 3 bytes of extra field, 5 of name, 8 of
  // comment and 2 of checksum make 28.
  const struct {
    char flags;
    std::string parts;
    int length;
  } cases[] = {
      {0, "", 10},
      {1, "", 10},
      {4, "\0\0"s, 12},
      {4, "\x2\0ab"s, 14},
      {2 | 4 | 8 | 16, "\x1\0xname\0comment\0cc"s, 28},
      {0x20, "", Z_DATA_ERROR},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(int{test.flags});
    const std::vector<uint8_t> bytes = Bytes(start + test.flags + rest + test.parts + data);
    EXPECT_EQ(GzipHeaderLength(bytes), test.length);
    std::vector<uint8_t> text(4);
    EXPECT_EQ(InflateMember(text, bytes), test.length < 0 ? Z_DATA_ERROR : Z_OK);
    // Any cut within the header has to be noticed, from no bytes up to one too few.
    for (int length = 0; length < test.length; ++length) {
      EXPECT_EQ(GzipHeaderLength({bytes.data(), static_cast<size_t>(length)}), Z_DATA_ERROR) << length;
    }
  }
}

TEST(Inflate, TellsWhatIsWrongWithAMember) {
  const std::string text = LongText();
  std::vector<uint8_t> member = Bytes(Gzip(text));
  std::vector<uint8_t> unpacked(text.size());
  member.back() ^= 1;  // the size in the trailer
  EXPECT_EQ(InflateMember(unpacked, member), Z_OK);
  EXPECT_EQ(InflateMember({unpacked.data(), unpacked.size() - 1}, member), Z_BUF_ERROR);
  EXPECT_EQ(InflateMember(unpacked, {member.data(), member.size() / 2}), Z_BUF_ERROR);
  // Bits 1 and 2 of the first byte behind the header hold the block's type; setting both gives 3,
  // which deflate reserves.
  member[GzipHeaderLength(member)] |= 6;  // a block of no known type
  EXPECT_EQ(InflateMember(unpacked, member), Z_DATA_ERROR);
}

}  // namespace
}  // namespace title
