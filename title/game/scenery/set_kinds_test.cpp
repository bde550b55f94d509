/*
 * Binds sets of stage objects to a slot, with tables that the tests fill themselves, and checks
 * which models land in the grid. The tables get running numbers, so the model of a record tells
 * which cell it was taken from. Bind releases the slot, writes the rows of a set and fills the
 * grid through StageObjSlotBind; FlyOn then scrolls it by one cell and runs the update of its
 * kind. The two StageObjParts tests need no slot: they ask StageObjPartKindOf which functions
 * belong to a part's number and data.
 */
#include "title/game/scenery/set_kinds.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <map>
#include <string>
#include <utility>

#include "title/engine/core/task_manager.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/sample_game_test_util.h"
#include "title/engine/found/empty_game_test_util.h"
#include "title/game/scenery/grid.h"
#include "title/game/scenery/part_kinds.h"
#include "title/game/scenery/set_tables.h"

namespace title {
namespace {

// Far enough apart that a number tells the cell and the variant at once: with cells counted from
// 100, 105 is the near model of cell 5, 1105 its far one and 2105 its second one.
constexpr int32_t kFar = 1000, kMirrored = 2000;  ///< on top of the near model

/// The models of a table get the numbers from `first` on.
template <class Cells>
void Number(Cells& cells, int32_t first) {
  for (auto& cell : cells) {
    cell.models = {first, first + kFar};
    cell.secondModel = first + kMirrored;
    ++first;
  }
}
// Makes a table of indices in which entry i leads to cell i * step. With a step of 2, row 2 leads
// to cell 4, which is model 104 when the cells count from 100; a set-up that used the row itself
// would give 102.
template <size_t N>
void Number(const Static<u32[N]>& indices, int32_t step) {
  for (size_t i = 0; i < N; ++i) indices[i] = i * step;
}

class SetKindsTest : public EmptyGame {
 protected:
  void SetUp() override { TaskSystemInit(nullptr, nullptr); }
  // Also works for a test that left the slot unbound, because the release returns at once without
  // kSetRunning.
  void TearDown() override {
    StageObjSlotRelease(*slot_);
    FileLoaderExit();
  }
  // The old set is released first, because StageObjSlotBind resets the slot without giving
  // anything back. Whole entries are assigned, so their other fields go back to the defaults. The
  // result is the same slot each time: a later call changes what an earlier reference shows.
  StageObjSetSlot& Bind(int32_t set, int32_t columns, int32_t rows) {
    StageObjSlotRelease(*slot_);
    stageObjSets[set] = {.parameters = set, .banks = {kNoBank, kNoBank, kNoBank}};
    stageObjSetParams[set] = {.cellWidth = 10, .cellDepth = 10, .columns = columns, .rows = rows, .playerRow = 2};
    StageObjSlotBind(*slot_, set, false);
    return *slot_;
  }
  /// As if the player flew ahead by one cell.
  void FlyOn() {
    // Bind makes cells 10 deep, so this is exactly one row. The set must have a kind with an
    // update, as the pointer is called unchecked.
    slot_->scroll.z -= 10;
    StageObjWrapScroll(*slot_);
    stageObjSetKinds[slot_->kind].update(*slot_);
  }

  const Static<StageObjSetSlot> slot_;
};

TEST_F(SetKindsTest, EachFillsItsGridFromItsTable) {
  Number(fadeSlopeCells, 100);
  Number(nearFar7Cells, 100);
  Number(rowCycle8Cells, 100);
  Number(playerModelFadeCells, 100);
  Number(fixedModelCells, 100);
  Number(fixedKind15Cells, 100);
  Number(nearFar3Cells, 100);
  Number(effectsModelCells, 100);
  Number(cellList5Cells, 100);
  Number(rowCycle12Cells, 100);
  Number(rowCycle13Cells, 100);
  Number(playerModelCells, 100);
  Number(rowTableCells, 22 << 16);
  for (int group = 0; group < 17; ++group) {
    // Group and index make one number: entry 2 of group 5 is 100 + 4 * 5 + 2 = 122, which set 23
    // has in its first record.
    for (int i = 0; i < 4; ++i) fadeRampCells[group][i] = {.model = 100 + 4 * group + i};
  }
  uniformCellA->models.near = 100;
  uniformCellB->models.near = 101;
  Number(playerModelFadeRows, 2);
  Number(fixedModelRows, 1);
  Number(rowIndexedRows, 2);
  Number(fixedKind15Squares, 1);
  Number(nearFar3Rows, 1);
  Number(effectsModelGrid, 1);
  Number(cellList5Grid, 1);
  Number(playerModelGrid, 1);

  struct Place {
    int32_t column, row, model;
  };
  // The places lie where a pattern moves on or starts again. In set 4 the model is 100 + column +
  // 5 * row, so column 6 of row 2 has 116. In set 14 row 10 has 110 and row 11 is back at 100.
  const struct {
    int32_t set;
    std::vector<Place> places;
  } cases[] = {
      {4, {{0, 0, 100}, {6, 0, 106}, {0, 1, 105}, {6, 2, 116}}},
      {5, {{0, 0, 100}, {3, 8, 108}, {0, 9, 100}}},
      {8, {{0, 7, 107}, {5, 8, 100}}},
      {9, {{5, 0, 105}, {6, 0, 106}, {0, 1, 106}, {0, 6, 106}, {6, 6, 100}}},
      {10, {{0, 3, 103}, {9, 4, 100}}},
      {11, {{0, 0, 100}, {5, 6, 101}, {0, 7, 104}, {2, 8, 110}}},
      {13, {{3, 0, 103}, {4, 0, 100}, {1, 1, 105}}},
      {14, {{0, 10, 110}, {0, 11, 100}}},
      {15, {{4, 10, 110}, {0, 11, 100}}},
      {17, {{0, 2, 104}, {0, 5, 100}}},
      {18, {{0, 2, 104}}},
      {19, {{0, 11, 111}, {0, 12, 100}}},
      {20, {{0, 12, 112}, {0, 13, 100}}},
      {21, {{3, 1, 107}, {4, 1, 104}}},
      {22, {{0, 3, 22 << 16 | 3}, {9, 3, 22 << 16 | 3}}},
      {23, {{0, 0, 122}, {1, 0, 123}, {2, 0, 106}, {3, 0, 107}, {4, 0, 122}, {0, 5, 104}, {2, 13, 120}}},
      {24, {{0, 0, 100}, {9, 13, 100}}},
      {27, {{0, 0, 101}, {9, 13, 101}}},
  };
  for (const auto& [set, places] : cases) {
    const StageObjSetSlot& slot = Bind(set, 10, 14);
    for (const auto& [column, row, model] : places) {
      EXPECT_EQ(slot.records[column][row].model, model) << "set " << set << ", column " << column << ", row " << row;
    }
    // The places above are samples; this goes over the whole grid. It works for all these sets
    // because their tables are numbered from 100 or higher.
    ForEachRecord(slot, 10, 14, [set = set](const StageObjRecord& record, int32_t column, int32_t row) {
      EXPECT_GE(record.model, 100) << "set " << set << ", column " << column << ", row " << row;
    });
    // Compares the upper 16 bits alone, so the lower ones may differ from set to set.
    EXPECT_EQ(slot.motionModel >> 16, 0x18) << "the sky of set " << set;
  }
}

TEST_F(SetKindsTest, SetsThatTheTitleFillsAlikeAreAlike) {
  constexpr uint32_t kStorm = 0x82130010, kClouds = 0x82130020, kOther = 0x82130030;
  stageObjSets[8].setUp = kStorm;
  stageObjSets[kSecondTransition].setUp = kClouds;
  // The address of the set-up counts before the data: set 26 becomes like 8 although it has
  // playerModelCells. With an unknown address the data decide, as for 32 to 34. Set 0 stays itself
  // when its data match no other kind or its address is 0, and set 9 keeps its own kind even with
  // the address of set 8.
  const struct {
    int32_t set;
    uint32_t setUp;
    const void* cells;
    int32_t like;
  } cases[] = {{0, kStorm, nullptr, 8},
               {26, kStorm, playerModelCells, 8},
               {31, kClouds, nullptr, kSecondTransition},
               {32, kOther, playerModelCells, 23},
               {33, kOther, &uniformCellA, 24},
               {34, kOther, &uniformCellB, 27},
               {0, kOther, rowCycle8Cells, 0},
               {0, 0, &uniformCellA, 0},
               {9, kStorm, nullptr, 9}};
  for (const auto& [set, setUp, cells, like] : cases) {
    stageObjSets[set].data = cells;
    stageObjSets[set].setUp = setUp;
    EXPECT_EQ(StageObjSetLike(set), like) << "set " << set << ", " << std::hex << setUp;
  }
}

TEST_F(SetKindsTest, RowsOfSceneryAreFoundWhereTheTitleHasThem) {
  Load();
  constexpr int32_t kModel = 22 << 16;
  // The same rows are put at three addresses in turn, and the set has to find them at each, with
  // tables of two lengths.
  for (const uint32_t address : {GuestAddress(&rowTableCells[0]), 0x82010000u, 0x82590000u}) {
    for (const int32_t rows : {10, 17}) {
      const std::span table(static_cast<StageObjCell*>(HostPointer(address)), size_t(rows));
      // Number writes nothing but the models, so the other fields have to be emptied here.
      std::ranges::fill(table, StageObjCell{});
      Number(table, kModel);
      // A gap inside the table: row 3 must come out as kNoModel, and the rows behind it must still
      // be found.
      table[3].models.near = kNoModel;
      const StageObjSetSlot& slot = Bind(22, 2, rows);
      for (int32_t row = 0; row < rows; ++row) {
        EXPECT_EQ(slot.records[1][row].model, table[row].models.near) << std::hex << address << ", row " << row;
      }
      // Leaves no rows behind, so the next address is the only one that has some, and the last
      // check finds none at all.
      std::ranges::fill(table, StageObjCell{});
    }
  }
  EXPECT_EQ(Bind(22, 2, 10).records[1][0].model, kNoModel) << "without rows";
}

TEST_F(SetKindsTest, SetsWithoutALayoutHaveNoCells) {
  // The first number behind the table and the largest one. Bind is of no use here, since it points
  // a set to a row that it has just written.
  for (const int32_t layout : {kStageObjSetCount, INT32_MAX}) {
    StageObjSlotRelease(*slot_);
    stageObjSets[4] = {.parameters = layout, .banks = {kNoBank, kNoBank, kNoBank}};
    StageObjSlotBind(*slot_, 4, false);
    EXPECT_EQ(slot_->columns, 0) << layout;
    EXPECT_EQ(slot_->rows, 0) << layout;
  }
}

TEST_F(SetKindsTest, RecordsHaveNoMorePartsThanTheyHaveRoomFor) {
  // One entry more than a record has room for, so that even the largest count tested covers real
  // entries.
  StageObjPartEntry parts[kPartCount + 1];
  std::ranges::fill(parts, StageObjPartEntry{.kind = kPartMist});
  cellList5Grid[0] = 0;
  // Binds a grid of a single record, whose cell is entry 0 of the parts table. A list that is
  // turned down leaves the record's parts null.
  const auto areTaken = [&](int32_t count) {
    cellList5Parts[0] = {count, parts};
    return Bind(4, 1, 1).records[0][0].parts != nullptr;
  };
  for (const int32_t count : {-1, 0, 1, kPartCount, kPartCount + 1}) {
    EXPECT_EQ(areTaken(count), count >= 0 && count <= kPartCount) << count;
  }
  // Entries 0 and 2 are groups now, so a count of 2 takes in one group and a count of 3 takes in
  // both.
  parts[0].kind = parts[2].kind = kPartGroup;
  EXPECT_TRUE(areTaken(2));
  EXPECT_FALSE(areTaken(3)) << "the lights of two groups";
}

TEST(StageObjParts, AreNotShownWhenTheirDataLieElsewhere) {
  LoadSampleGame();
  constexpr uint32_t kNowhere = 0x43960000;  // 300.f, as behind the end of a list
  const int32_t size = sizeof(StageObjGroupLight);
  const std::span<const uint8_t> image = guest::LoadedImage();
  // One light fits exactly between this address and the end of the image, so a count of 2 reaches
  // beyond it.
  const uint32_t last = GuestAddress(image.data() + image.size() - size);
  const struct {
    uint32_t data;
    int32_t count;
    bool isShown;
  } cases[] = {{last, 1, true}, {last, 2, false}, {last, 0, false}, {0, 1, false}, {kNowhere, 1, false}};
  for (const auto& [data, count, isShown] : cases) {
    const StageObjPartEntry part{kPartGroup, count, Ptr<const void>::At(data)};
    EXPECT_EQ(StageObjPartKindOf(part).draw != nullptr, isShown) << data << ", " << count;
  }
}

TEST(StageObjParts, AreKnownByTheOrderOfTheirRoutines) {
  constexpr uint32_t kCode = 0x82130000, kNothing = kCode + 4;
  // In the order in which the code has those that create objects.
  constexpr StageObjPartNumber kKinds[] = {kPartSmokes, kPartFires, kPartCloud, kPartNearModel, kPartModel, kPartMist};
  constexpr int32_t kNumbers[] = {9, 3, 13, 1, 5, 12}, kGroups = 0, kFadedModels = 7, kOther = 8;
  const Static<Vec3[4]> data;
  const auto kindOf = [&](int32_t number) { return &StageObjPartKindOf({number, 1, data.begin()}); };
  std::map<StageObjPartNumber, const StageObjPartKind*> kinds;
  // Asked for before the test writes any routines. These pointers are what the renumbered parts
  // are compared with below.
  for (const StageObjPartNumber kind : {kPartGroup, kPartFadedModel}) kinds[kind] = kindOf(kind);
  for (const StageObjPartNumber kind : kKinds) kinds[kind] = kindOf(kind);

  // The routine of kinds that create nothing.
  for (const uint32_t idle : {0u, kCode + 0x80, kCode + 0x380, kCode + 0x3000}) {
    std::ranges::fill(partRoutines, PartRoutines{idle, kCode + 8, kNothing});
    // The addresses rise in the order of kNumbers, so number 9 has the first routine and must be
    // taken for kPartSmokes, number 3 the second for kPartFires, and so on.
    for (int i = 0; i < 6; ++i) partRoutines[kNumbers[i]].create = kCode + 0x100 * (i + 1);
    partRoutines[kGroups] = {kCode + 0x1000, kCode + 0x1010, kCode + 0x1020};
    // Shares its first two routines with the kinds that create nothing, and can be told from them
    // by the third alone.
    partRoutines[kFadedModels] = {idle, kCode + 8, kCode + 0x2000};
    for (int i = 0; i < 6; ++i) {
      EXPECT_EQ(kindOf(kNumbers[i]), kinds[kKinds[i]]) << "number " << kNumbers[i] << ", " << std::hex << idle;
    }
    EXPECT_EQ(kindOf(kGroups), kinds[kPartGroup]);
    EXPECT_EQ(kindOf(kFadedModels), kinds[kPartFadedModel]);
    const StageObjPartKind& other = *kindOf(kOther);
    EXPECT_TRUE(!other.create && !other.update && !other.draw) << "one more kind, " << std::hex << idle;
  }
}

TEST_F(SetKindsTest, FarRowsShowTheirFarModels) {
  Number(fadeSlopeCells, 100);
  Number(nearFar7Cells, 100);
  Number(rowCycle12Cells, 100);
  for (const auto& [set, nearRows] : {std::pair{14, 7}, {15, 7}, {19, 3}}) {
    StageObjSetSlot& slot = Bind(set, 2, 10);
    // Twelve cells are more than the ten rows, so what stands in a row goes once around the grid
    // and changes between near and far on its way.
    for (int i = 0; i < 12; ++i) {
      FlyOn();
      for (int row = 0; row < 10; ++row) {
        EXPECT_EQ(slot.records[1][row].model >= 100 + kFar, row >= nearRows) << "set " << set << ", row " << row;
      }
    }
  }
}

TEST_F(SetKindsTest, ARareModelStandsThereOnlyOnce) {
  const struct {
    int32_t set, rareModel;
    const Static<StageObjPickEntry[11]>& picks;
  } cases[] = {{12, 0x10007, refillInMode7Picks}, {16, 0x2F0007, refillPicks}};
  for (const auto& [set, rareModel, picks] : cases) {
    // Eleven weights of 9 make 99, so nearly every draw finds an entry. Near and far model are
    // equal, so the row of a record doesn't change its number.
    for (int i = 0; i < 11; ++i) picks[i] = {.weight = 9, .models = {100 + i, 100 + i}};
    for (const int i : {3, 4}) picks[i].models = {rareModel + i - 3, rareModel + i - 3};
    const StageObjSetSlot& slot = Bind(set, 10, 10);
    int withRare = 0, others = 0;
    for (int flight = 0; flight < 50; ++flight) {
      int rare = 0;
      ForEachRecord(slot, 10, 10, [&, rareModel = rareModel](const StageObjRecord& record, int32_t, int32_t) {
        rare += record.model == rareModel || record.model == rareModel + 1;
        others += record.model >= 100 && record.model <= 110;
      });
      ASSERT_LE(rare, 1) << "set " << set;
      withRare += rare;
      if (set == 12) {  // it changes only while a game is played
        Bind(set, 10, 10);
      } else {
        FlyOn();
      }
    }
    // Two of eleven entries are rare and a full grid takes a hundred draws, so a grid without a
    // rare model is the exception.
    EXPECT_GT(withRare, 25);
    // Each of the hundred records had a model of the table in each of the fifty rounds, so none
    // was left empty.
    EXPECT_EQ(others + withRare, 50 * 100);
  }
}

TEST_F(SetKindsTest, LandsKeepTheOrderOfTheirParts) {
  // The part that each model belongs to: capital letters are borders.
  std::map<int32_t, char> parts;
  const auto pick = [&parts](StageObjPickEntry& entry, int32_t weight, int32_t model, char part) {
    entry = {.weight = weight, .models = {model, model}};
    parts[model] = part;
  };
  // The weights of a part add up to more than 100, here 4 * 26 = 104, so each draw finds an entry
  // and no record keeps its old model for lack of one. Borders have weight 0, because they are
  // placed by their row and not drawn.
  for (int i = 0; i < 4; ++i) pick(familyModelPicks[i], 26, 0x1D0000 + i, 'b');
  pick(familyModelPicks[4], 0, 0x1D0004, 'B');
  pick(familyModelPicks[5], 0, 0x1D0005, 'A');
  for (int i = 6; i < 9; ++i) pick(familyModelPicks[i], 34, 0x1D0000 + i, 'a');
  for (const int i : {0, 1}) pick(familyPicks[i], 51, i ? 0x280007 : 0x280004, 'a');
  pick(familyPicks[2], 0, 0x280005, 'B');
  for (int i = 3; i < 7; ++i) pick(familyPicks[i], 26, 0x280000 + (i - 3) % 4, 'b');
  pick(familyPicks[7], 0, 0x280006, 'A');

  const std::pair<int32_t, std::string> cases[] = {{6, "AaaaBbbbbb"}, {7, "aaBbbbbA"}};
  for (auto [set, order] : cases) {
    StageObjSetSlot& slot = Bind(set, 5, int32_t(order.size()));
    std::map<int32_t, int> seen;
    for (int flight = 0; flight < 60; ++flight) {
      for (int column = 0; column < 5; ++column) {
        std::string row;
        for (size_t i = 0; i < order.size(); ++i) {
          const int32_t model = slot.records[column][i].model;
          // A model that isn't in the tables adds a zero character, which makes the row differ
          // from the order.
          row += parts[model];
          ++seen[model];
        }
        ASSERT_EQ(row, order) << "set " << set << " after " << flight << " cells";
      }
      FlyOn();
      // The front row has gone to the back: "aaBbbbbA" becomes "aBbbbbAa".
      std::ranges::rotate(order, order.begin() + 1);
    }
    // Set 6 has three and four models in its parts and set 7 has two and four, each with two
    // borders; all of them must have come up.
    EXPECT_EQ(seen.size(), set == 6 ? 9u : 8u);
  }
}

}  // namespace
}  // namespace title
