/*
 * Puts rows into the data of an empty game and checks which place the search settles on. The steps
 * build on each other: they change what earlier ones left at kFirst and kSecond, so their order
 * matters.
 */
#include "title/engine/found/found_table.h"

#include <gtest/gtest.h>

#include <cstring>

#include "title/engine/found/empty_game_test_util.h"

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
  for (int i = 0; i < count; ++i) {
    *static_cast<Row*>(HostPointer(address + i * sizeof(Row))) = {uint32_t(i % 9 + 1), 15};
  }
}

class FoundTables : public EmptyGame {
 protected:
  // Makes a new table for each search, as a table searches only once. 0 means that none was found.
  static uint32_t Find(AddressRange near = {}, bool isLast = false) {
    const FoundTable<Row> table{{.name = "rows", .rows = kRows, .fits = IsRow, .near = near, .isLast = isLast}};
    return table.Rows().empty() ? 0 : GuestAddress(table.Rows().data());
  }
};

TEST_F(FoundTables, LieAtTheOnlyPlaceThatFits) {
  const Row standIn[] = {{7, 7}};
  const FoundTable<Row> table{{.name = "rows", .rows = kRows, .fits = IsRow}, standIn};
  EXPECT_EQ(table.Rows().data(), standIn) << "without a game";
  Load();
  EXPECT_EQ(Find(), 0u);

  PutRows(kKnown);
  EXPECT_EQ(Find(), 0u) << "it belongs to another table";
  PutRows(kFirst);
  EXPECT_EQ(Find(), kFirst);
  // 11 of 12 rows still fit, and 8 would do.
  static_cast<Row*>(HostPointer(kFirst))[5] = {400, -1};
  EXPECT_EQ(Find(), kFirst) << "with a row that nobody thought of";
  PutRows(kSecond);
  EXPECT_EQ(Find(), kSecond) << "where more rows fit";

  PutRows(kFirst);
  EXPECT_EQ(Find(), kFirst) << "the other is a copy";
  // The row still fits, but the two places are no longer equal byte for byte.
  static_cast<Row*>(HostPointer(kFirst))->kind = 8;
  EXPECT_EQ(Find(), 0u) << "both are as good";
  EXPECT_EQ(Find({kFirst - 64, kFirst + 64}), kFirst);
  // Both ends of the range belong to it, so both places are near.
  EXPECT_EQ(Find({kFirst, kSecond}), 0u);

  // Among 14 rows a table of 12 can begin at row 0, 1 or 2.
  PutRows(kFirst, kRows + 2);
  EXPECT_EQ(Find({kFirst - 64, kFirst + 64}), kFirst);
  EXPECT_EQ(Find({kFirst - 64, kFirst + 64}, true), kFirst + 2 * sizeof(Row));

  std::memset(HostPointer(kSecond), 0, kRows * sizeof(Row));
  const auto startsWithTwo = [](std::span<const Row> rows) { return rows[0].kind == 2 ? 0 : 1; };
  // These beginnings have the kinds 1, 2 and 3. The second is the least odd, and isLast only
  // breaks ties.
  const FoundTable<Row> odd{{.name = "rows", .rows = kRows, .fits = IsRow, .oddness = startsWithTwo, .isLast = true}};
  EXPECT_EQ(GuestAddress(odd.Rows().data()), kFirst + sizeof(Row)) << "between the first and the last";

  // All 12 rows fit here too, but they begin with kind 7, which makes the oddness 1 against 0.
  for (int i = 0; i < kRows; ++i) static_cast<Row*>(HostPointer(kSecond))[i] = {7, float(10 + i % 5)};
  const FoundTable<Row> odder{{.name = "rows", .rows = kRows, .fits = IsRow, .oddness = startsWithTwo}};
  EXPECT_EQ(GuestAddress(odder.Rows().data()), kFirst + sizeof(Row)) << "not the odder one elsewhere";
}

}  // namespace
}  // namespace title
