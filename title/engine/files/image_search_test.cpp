#include "title/engine/files/image_search.h"

#include <gtest/gtest.h>

#include <cstring>
#include <string>

#include "title/engine/files/found_files.h"
#include "title/engine/files/found_texts.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/files/loaded_file.h"
#include "title/title.h"

namespace title {
namespace {

struct Row {
  u32 kind;
  f32 size;
};
bool IsRow(const Row& row) { return row.kind >= 1 && row.kind <= 9 && row.size >= 10 && row.size <= 20; }

constexpr int kRows = 12;
constexpr uint32_t kFirst = 0x82010000, kSecond = 0x82590000, kKnown = 0x82537358;

void PutRows(uint32_t address, int count = kRows) {
  for (int i = 0; i < count; ++i)
    *static_cast<Row*>(HostPointer(address + i * sizeof(Row))) = {uint32_t(i % 9 + 1), 15};
}

/// With an image that has its tables where the test wants them.
class ImageSearch : public testing::Test {
 protected:
  ImageSearch() { guest::Commit(kImageInfo.imageBase, kImageInfo.imageSize); }

  static void Load() {
    const std::string image = guest::WriteImage(kImageInfo, 1, 1);
    std::string error;
    ASSERT_TRUE(guest::LoadImage({reinterpret_cast<const uint8_t*>(image.data()), image.size()}, kImageInfo, &error))
        << error;
  }
  static uint32_t Find(AddressRange near = {}, bool isLast = false) {
    const FoundTable<Row> table{{.name = "rows", .rows = kRows, .fits = IsRow, .near = near, .isLast = isLast}};
    return table.Rows().empty() ? 0 : GuestAddress(table.Rows().data());
  }
};

TEST_F(ImageSearch, FindsTheOnlyPlaceThatFits) {
  const Row standIn[] = {{7, 7}};
  const FoundTable<Row> table{{.name = "rows", .rows = kRows, .fits = IsRow}, standIn};
  EXPECT_EQ(table.Rows().data(), standIn) << "without an image";
  Load();
  EXPECT_EQ(Find(), 0u);

  PutRows(kKnown);
  EXPECT_EQ(Find(), 0u) << "it belongs to another table";
  PutRows(kFirst);
  EXPECT_EQ(Find(), kFirst);
  // Now 11 of 12 rows fit, above the least of 8.
  static_cast<Row*>(HostPointer(kFirst))[5] = {400, -1};
  EXPECT_EQ(Find(), kFirst) << "with a row that nobody thought of";
  PutRows(kSecond);
  EXPECT_EQ(Find(), kSecond) << "where more rows fit";

  PutRows(kFirst);
  EXPECT_EQ(Find(), kFirst) << "the other is a copy";
  // Still a row that fits, but the bytes no longer match those at kSecond, so the copy rule can't
  // settle it.
  static_cast<Row*>(HostPointer(kFirst))->kind = 8;
  EXPECT_EQ(Find(), 0u) << "both are as good";
  EXPECT_EQ(Find({kFirst - 64, kFirst + 64}), kFirst);
  EXPECT_EQ(Find({kFirst, kSecond}), 0u);

  // With 14 good rows a table of 12 can begin at three of them, which overlap and count as one
  // stretch.
  PutRows(kFirst, kRows + 2);
  EXPECT_EQ(Find({kFirst - 64, kFirst + 64}), kFirst);
  EXPECT_EQ(Find({kFirst - 64, kFirst + 64}, true), kFirst + 2 * sizeof(Row));

  std::memset(HostPointer(kSecond), 0, kRows * sizeof(Row));
  // The kinds start 1, 2, 3, so of the three places only the second begins with 2 and is less odd,
  // which goes before isLast.
  const auto startsWithTwo = [](std::span<const Row> rows) { return rows[0].kind == 2 ? 0 : 1; };
  const FoundTable<Row> odd{{.name = "rows", .rows = kRows, .fits = IsRow, .oddness = startsWithTwo, .isLast = true}};
  EXPECT_EQ(GuestAddress(odd.Rows().data()), kFirst + sizeof(Row)) << "between the first and the last";

  // These rows all fit as well, but begin with 7 and are odder, so FindTable drops them across
  // stretches.
  for (int i = 0; i < kRows; ++i) static_cast<Row*>(HostPointer(kSecond))[i] = {7, float(10 + i % 5)};
  const FoundTable<Row> odder{{.name = "rows", .rows = kRows, .fits = IsRow, .oddness = startsWithTwo}};
  EXPECT_EQ(GuestAddress(odder.Rows().data()), kFirst + sizeof(Row)) << "not the odder one elsewhere";
}

TEST_F(ImageSearch, FindsTextsByTheirLengths) {
  const auto make = [] { return FoundTexts("words", {"a", "seven", "for"}); };
  const auto put = [](uint32_t address, const char(&texts)[16]) { std::memcpy(HostPointer(address), texts, 16); };
  EXPECT_STREQ(make()[1], "seven") << "without an image";
  Load();
  EXPECT_STREQ(make()[1], "seven") << "nowhere";
  // Lengths 1, 5 and 3 as in the words asked for, each text at a multiple of four bytes.
  put(kFirst, "i\0\0\0eight\0\0\0far");
  EXPECT_STREQ(make()[0], "i");
  EXPECT_STREQ(make()[2], "far");
  EXPECT_EQ(make().Next(), nullptr);
  put(kSecond, "few\0eight\0\0\0I\0\0");
  EXPECT_STREQ(make()[2], "for") << "in two places";
  // "nine" has four letters instead of five, so only the place at kSecond is left.
  put(kFirst, "i\0\0\0nine\0\0\0\0far");
  EXPECT_STREQ(make()[2], "few") << "in reverse";
  put(kSecond - 16, "\0\0\0\0\0\0\0\0flames\0");
  EXPECT_STREQ(make().Next(), "flames");
}

bool StartsWithSeven(LoadedFile& file) {
  // A file too short for a number yields a blank one here, and Intact then refuses it.
  const bool holds = file.Header<u32>() == 7;
  return file.Intact() && holds;
}

TEST_F(ImageSearch, FindsFilesThatTheImageNames) {
  const GameFiles files;
  const std::string seven{7, 0, 0, 0, 1, 1, 1, 1}, eight{8, 0, 0, 0, 1, 1, 1, 1, 2, 2, 2, 2};
  files.Write("a/Seven.bin", seven);
  files.Write("a/eight.bin", eight);
  files.Write("b/unnamed.bin", seven + seven);
  files.Write("b/seven.txt", eight);

  const FoundFile wanted{"seven", StartsWithSeven, "c/seven.bin"},
      missing{"none", [](LoadedFile&) { return false; }, ""};
  EXPECT_EQ(wanted.Path(), "c/seven.bin") << "without an image";
  Load();
  std::strcpy(static_cast<char*>(HostPointer(kFirst)), "a/eight.bin");
  std::strcpy(static_cast<char*>(HostPointer(kSecond)), "xxxx.\\A\\seven.bin");
  // Matches although case and slashes differ and other characters stand in front.
  EXPECT_EQ(wanted.Path(), "a/Seven.bin");
  EXPECT_EQ(missing.Path(), "");

  EXPECT_EQ(FileNamed("game:\\A\\EIGHT.BIN"), "a/eight.bin");
  EXPECT_EQ(FileNamed("unnamed"), "b/unnamed.bin");
  // Two files are called seven; the byte 7 picks the one that begins with it.
  EXPECT_EQ(FileNamed("seven", "\7"), "a/Seven.bin");
  EXPECT_EQ(FileNamed("nine"), "");
}

}  // namespace
}  // namespace title
