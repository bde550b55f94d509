/*
 * Reads one small table that is built by hand, so that each test can damage a known place. Damage
 * to the layout has to make Open refuse the table, while a bad offset of a name or a cell empties
 * just that one. The last test checks that texts and data from a damaged table that still opens
 * lie inside its bytes.
 */
#include "title/engine/mixer/utf_table.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "title/engine/files/damage_test_util.h"

namespace title {
namespace {

/// Three rows of a byte, a text that all share, a number with a value for rows that aren't there, and data.
std::string MakeTable() {
  // A flag byte starts each column: 0x50 is a named byte in the rows, 0x2A a constant text, 0x64 a
  // 32-bit number in the rows with a constant besides, and 0x4B data in the rows.
  const std::string columns =
      std::string("\x50\0\0\0\1", 5) + std::string("\x2A\0\0\0\3", 5) + std::string("\x64\x12\x34\x56\x78", 5) + "\x4B";
  // A row has 1 + 4 + 8 = 13 bytes. The first row's data is 2 bytes from offset 1, "yz"; the last
  // row's offset is 4, behind the 3 bytes there are.
  const std::string rows = std::string("\x7F\0\0\0\1\0\0\0\1\0\0\0\2", 13) +
                           std::string("\xFF\xFF\xFF\xFF\xFE\0\0\0\0\0\0\0\0", 13) +
                           std::string("\0\0\0\0\0\0\0\0\4\0\0\0\0", 13);
  const std::string texts("\0a\0bird\0", 8), data = "xyz";
  // These come out as 40, 79 and 87, and the body as 90 bytes. Each is stored as a single byte
  // after zeros, so the body has to stay below 256 bytes.
  const char rowsOffset = static_cast<char>(24 + columns.size());
  const char textsOffset = static_cast<char>(rowsOffset + rows.size());
  const char dataOffset = static_cast<char>(textsOffset + texts.size());
  const char header[] = {0, 0, 0, rowsOffset, 0, 0, 0, textsOffset, 0, 0, 0, dataOffset,
                         0, 0, 0, 1,          0, 4, 0, 13,          0, 0, 0, 3};
  const std::string body = std::string(header, sizeof(header)) + columns + rows + texts + data;
  return std::string("@UTF\0\0\0", 7) + static_cast<char>(body.size()) + body;
}

std::span<const uint8_t> Bytes(const std::string& text) {
  return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

TEST(UtfTable, GivesItsCells) {
  const std::string bytes = MakeTable() + "what lies behind";
  const auto table = UtfTable::Open(Bytes(bytes));
  ASSERT_TRUE(table);
  EXPECT_EQ(table->Size(), MakeTable().size());
  EXPECT_EQ(table->Name(), "a");
  EXPECT_EQ(table->RowCount(), 3u);
  EXPECT_EQ(table->FindColumn("a"), 0u);
  EXPECT_FALSE(table->FindColumn("b"));

  EXPECT_EQ(table->Number(0, 0), 0x7Fu);
  EXPECT_EQ(table->Number(1, 0), 0xFFu);
  EXPECT_EQ(table->Number(0, 2), 1u);
  EXPECT_EQ(table->Number(1, 2), 0xFFFFFFFEu);
  EXPECT_EQ(table->Number(3, 2), 0x12345678u) << "a row beyond the last";
  EXPECT_EQ(table->Text(0, 1), "bird");
  EXPECT_EQ(table->Text(9, 1), "bird");
  EXPECT_EQ(table->Data(0, 3).size(), 2u);
  EXPECT_EQ(table->Data(0, 3)[0], 'y');
  EXPECT_TRUE(table->Data(1, 3).empty());
  EXPECT_TRUE(table->Data(2, 3).empty()) << "nothing, from behind the end";
  EXPECT_EQ(table->Number(0, 9), 0u) << "a column that isn't there";
  EXPECT_EQ(table->Text(0, 0), "") << "a number is no text";
}

TEST(UtfTable, RefusesWhatPointsOutside) {
  const std::string whole = MakeTable();
  for (size_t size = 0; size < whole.size(); ++size) EXPECT_FALSE(UtfTable::Open(Bytes(whole.substr(0, size)))) << size;
  struct Case {
    size_t place;
    char value;
    const char* what;
  };
  // Places count from the mark, 8 more than in the body. 0x7F lies beyond the 90 bytes, 64 columns
  // run out of bytes, a width of 0 can't hold 13, and 9 rows need 117 bytes where 50 are left.
  for (const Case& damage : {Case{0, 'a', "mark"}, Case{11, '\x7F', "rows"}, Case{15, '\x7F', "texts"},
                             Case{25, '\x40', "columns"}, Case{27, 0, "width of a row"}, Case{31, 9, "rows"}}) {
    std::string bytes = whole;
    bytes[damage.place] = damage.value;
    EXPECT_FALSE(UtfTable::Open(Bytes(bytes))) << damage.what;
  }
}

TEST(UtfTable, LacksOnlyTheCellsThatPointOutside) {
  std::string bytes = MakeTable();
  // Offset 127 is behind all texts and data, which empties both names, the shared text and the
  // first row's data. The second row's data gets offset 1 and size 127, and keeps the 2 bytes that
  // exist.
  for (const size_t place : {23, 36, 41, 56, 60 + 13}) bytes[place] = '\x7F';  // names, a text, and two data cells
  bytes[56 + 13] = 1;
  const auto table = UtfTable::Open(Bytes(bytes));
  ASSERT_TRUE(table);
  EXPECT_EQ(table->Name(), "");
  EXPECT_EQ(table->Number(0, 0), 0x7Fu);
  EXPECT_EQ(table->Text(0, 1), "");
  EXPECT_TRUE(table->Data(0, 3).empty());
  EXPECT_EQ(table->Data(1, 3).size(), 2u) << "as much as there is";
}

TEST(UtfTable, ReadsNothingFromOutside) {
  const std::string whole = MakeTable();
  const auto open = [&](const void* data) { return UtfTable::Open({static_cast<const uint8_t*>(data), whole.size()}); };
  ExpectSurvivesDamage(
      whole,
      [&](LoadedFile& file) {
        file.SetBigEndian();
        return UtfTable::Open(file.Bytes()).has_value();
      },
      [&](void* data) {
        const auto table = open(data);
        const char* const begin = static_cast<const char*>(data);
        const auto isInside = [&](const void* cell, size_t size) {
          const char* const first = static_cast<const char*>(cell);
          return size == 0 || (first >= begin && first + size <= begin + whole.size());
        };
        for (uint32_t row = 0; row < std::min(table->RowCount(), 4u); ++row) {
          for (uint32_t column = 0; column < table->ColumnCount(); ++column) {
            const std::string_view text = table->Text(row, column);
            // One byte more for the zero after the text, which is read to find its end.
            ASSERT_TRUE(isInside(text.data(), text.empty() ? 0 : text.size() + 1)) << row << ", " << column;
            const std::span<const uint8_t> cell = table->Data(row, column);
            ASSERT_TRUE(isInside(cell.data(), cell.size())) << row << ", " << column;
          }
        }
      });
}

}  // namespace
}  // namespace title
