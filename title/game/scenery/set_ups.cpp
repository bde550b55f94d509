// Sets whose records are given by tables, which repeat.
#include <algorithm>
#include <span>
#include <utility>

#include "runtime/app/log.h"
#include "title/engine/found/found_table.h"
#include "title/engine/found/guess.h"
#include "title/engine/world/view.h"
#include "title/game/scenery/part_kinds.h"
#include "title/game/scenery/set_kinds.h"
#include "title/game/scenery/set_tables.h"

namespace title {
namespace {

// The set-ups use these values as a starting scroll, which RunCurrentSet subtracts when it places
// the set. At -1500, kPlayerModelFadeZ thus first moves the records by 1500 along +z.
const Constant<float> kPlayerModelFadeZ{0x82009924, -1500};
const Constant<float> kRowIndexedX{0x820267E4, -750}, kRowIndexedZ{0x820267E0, -2500};
const Constant<float> kRowCycle13X{0x82009910, -1000}, kRowCycle13Z{0x82026C44, -1250};
const Constant<float> kFadeRampX{0x82026720, 450};
const Constant<float> kEffectsModelSight{0x82026918, 15000};

// Layers that all records of some sets have.
constexpr int32_t kFadeRampLayer = 0x1A0020, kFixedKind15Layer = 0x200010, kNearFar3Layer = 0x220002,
                  kEffectsModelLayer = 0x230038;

// Wraps the index, so a table shorter than the grid repeats: index 11 of an 11-entry table gives
// entry 0. The index must not be negative, because the remainder would be negative too.
template <class T, size_t N>
const T& Entry(const Static<T[N]>& table, int32_t index) {
  return table[index % int32_t{N}];
}

/// `contentAt(column, row)` says what stands there.
template <class ContentAt>
void FillGrid(StageObjSetSlot& slot, const ContentAt& contentAt) {
  // Fills just the slot's own columns and rows, so both must be set before and be at most
  // kGridSize. Records beyond them keep what they had.
  ForEachRecord(slot, slot.columns, slot.rows, [&](StageObjRecord& record, int32_t column, int32_t row) {
    StageObjFillRecord(record, contentAt(column, row));
  });
}

// Takes the near model alone. With `variants` left null, the record keeps that model in whatever
// row it stands.
StageObjContent WithoutVariants(const StageObjCell& cell) {
  return {.model = cell.models.near, .secondModel = cell.secondModel, .collision = cell.collision};
}
StageObjContent WithVariants(const StageObjCell& cell) {
  StageObjContent content = WithoutVariants(cell);
  // The record keeps this pointer, so the cell has to be an entry of a lasting table and not a
  // local copy.
  content.variants = &cell.models;
  return content;
}
StageObjContent WithVariants(const StageObjLayerCell& cell) {
  return {.model = cell.models.near,
          .variants = &cell.models,
          .secondModel = cell.secondModel,
          .layerModels = {cell.layerModel, kNoModel},
          .collision = cell.collision};
}
// Unlike the other cells, this one names models for two layers. The third layer of a record has no
// counterpart in StageObjContent and isn't written by these set-ups.
StageObjContent WithVariants(const StageObjTwoLayerCell& cell) {
  return {.model = cell.models.near,
          .variants = &cell.models,
          .secondModel = cell.secondModel,
          .layerModels = {cell.layerModels[0], cell.layerModels[1]},
          .collision = cell.collision};
}

void ShowLayer(StageObjLayer& layer, int32_t columns, int32_t rows) {
  layer.columns = columns;
  layer.rows = rows;
}
// An empty list fits. A negative count, or one above 32, doesn't. The count is checked before the
// parts are read, as it gives the length of the span. A record has one set of group arrays, so two
// parts of kind kPartGroup would have to share them.
bool HasRoomFor(const StageObjPartList& list) {
  if (list.count <= 0 || list.count > kPartCount) return list.count == 0;
  if (!AreThere(list.parts, list.count)) return false;
  const std::span parts(list.parts.get(), size_t(list.count));
  return std::ranges::count(parts, kPartGroup, &StageObjPartEntry::kind) <= 1;  // StageObjRecord::groupScales
}
/// Null when a record has no room for them. The log says so once.
const StageObjPartList* SoundParts(const StageObjPartList* list) {
  // Null passes through as "no parts". A list that doesn't fit also becomes null, so the record
  // still shows its models, only without parts.
  if (!list || HasRoomFor(*list)) return list;
  static bool isReported = false;
  if (!std::exchange(isReported, true))
    rex::Log("title").warn("A stage object can't have these {} parts", +list->count);
  return nullptr;
}

// The rows of the sets that have no table of their own.

bool IsRow(const StageObjCell& cell) {
  constexpr uint32_t kCollisionMeshes = 10 << 6;
  // Accepts 0x10000 to 0xFFFFFF if IsModelId agrees. Negative numbers, kNoModel among them, fail
  // the first comparison already.
  const auto isModel = [](int32_t model) { return model > 0xFFFF && model >> 24 == 0 && IsModelId(uint32_t(model)); };
  const auto isModelOrNone = [&](int32_t model) { return model == kNoModel || isModel(model); };
  // The near model is required, while the far and the second one may be kNoModel. The collision
  // must be below 640.
  return isModel(cell.models.near) && isModelOrNone(cell.models.far) && isModelOrNone(cell.secondModel) &&
         cell.collision < kCollisionMeshes;
}

/// A cell for each row of the set. Empty if the title doesn't seem to have them.
std::span<const StageObjCell> FindRows(const StageObjSetSlot& slot) {
  // Tries three places in turn: the address in the set's own entry, the usual table, and last a
  // search. The first that passes is taken, so the order decides when several would fit.
  const size_t count = slot.rows;
  // Some may show nothing.
  const auto areAt = [count](const StageObjCell* rows) {
    // More than half of the rows must pass: 13 of 25, or 4 of 6. The caller therefore has to test
    // each row again before it uses it.
    return size_t(std::count_if(rows, rows + count, IsRow)) > count / 2;
  };
  const auto own = Ptr<const StageObjCell>::At(slot.entry->data.Address());
  const char* const what = "the rows of scenery without a table";
  // AreThere comes first, since areAt reads all the rows at that address.
  if (AreThere(own, slot.rows) && areAt(own)) return {Guess(what, own.get()), count};
  // Motions of textures should begin there, too. These are elsewhere then.
  if (areAt(rowTableCells)) return {Guess(what, rowTableCells.begin()), count};
  const FoundTable<StageObjCell> table{
      {.name = "rows of scenery", .rows = slot.rows, .fits = IsRow, .near = {0x82539B58, 0x82541018}}};
  return table.Rows();
}

/// The stage's paths begin at the player's row.
void StartPaths(StageObjSetSlot& slot, const Vec3& offset = {0, 0, 0}) {
  // Scroll and path offset start with the same value, so that paths and records begin from one
  // origin. The scroll is replaced as a whole, not added to.
  slot.pathRow = slot.playerRow;
  slot.pathOffset = offset;
  slot.scroll = offset;
}

}  // namespace

// Layers and parts keep their defaults, none. A caller that wants them has to set them in the
// result before it fills the record.
StageObjContent ContentOf(const StageObjPickEntry& entry) {
  return {.model = entry.models.near,
          .variants = &entry.models,
          .secondModel = entry.secondModel,
          .collision = entry.collision};
}

// Overwrites only what the content describes. Objects made for earlier parts stay in
// `partObjects`, so a record that has some needs StageObjRecordRelease first.
void StageObjFillRecord(StageObjRecord& record, const StageObjContent& content) {
  record.model = content.model;
  record.variants = content.variants;
  record.secondModel = content.secondModel;
  std::ranges::copy(content.layerModels, record.layerModels);
  // All three layers start at a fade of 1, also those without a model.
  std::ranges::fill(record.layerFades, 1);
  record.collision = content.collision;
  record.parts = SoundParts(content.parts);
}

void StageObjSetupFadeSlope(StageObjSetSlot& slot) {
  // The shift selects bit 0x80, which stands for the second layer, layers[1].
  slot.flags |= kSetLayerMoves << 1;
  ShowLayer(slot.layers[0], 1, 6);
  ShowLayer(slot.layers[1], 1, 6);
  StartPaths(slot);
  FillGrid(slot, [](int32_t, int32_t row) { return WithVariants(Entry(fadeSlopeCells, row)); });
}

void StageObjSetupNearFar7(StageObjSetSlot& slot) {
  slot.flags |= kSetLayerMoves << 1;
  ShowLayer(slot.layers[0], 1, 6);
  StartPaths(slot);
  FillGrid(slot, [](int32_t, int32_t row) {
    StageObjContent content = WithVariants(Entry(nearFar7Cells, row));
    // These cells name a model for the second layer too, but this set shows the first layer only.
    content.layerModels[1] = kNoModel;
    return content;
  });
}

/// The first seven rows are alike.
void StageObjSetupFadeRamp(StageObjSetSlot& slot) {
  ShowLayer(slot.layers[0], 5, 7);
  ShowLayer(slot.layers[1], 5, 7);
  slot.scroll = {kFadeRampX, 0, 0};
  FillGrid(slot, [](int32_t column, int32_t row) -> StageObjContent {
    // Rows 0 to 6 all use table row 0, row 7 uses 1 and row 22 uses 16, the last. Row 23 wraps to
    // 0 again. Across, the cells repeat after four columns, so column 5 shows cell 1.
    const StageObjFadedCell& cell = Entry(fadeRampCells, std::max(row - 6, 0))[column % 4];
    return {.model = cell.model,
            .secondModel = cell.secondModel,
            .layerModels = {kFadeRampLayer, cell.layerModel},
            .collision = cell.collision};
  });
}

void StageObjSetupPlayerModelFade(StageObjSetSlot& slot) {
  ShowLayer(slot.layers[0], 1, 9);
  StartPaths(slot, {0, 0, kPlayerModelFadeZ});
  FillGrid(slot, [](int32_t, int32_t row) {
    // Two lookups: the row gives a cell number, and that gives the cell. The order of the cells
    // repeats after 13 rows, though there are only ten different cells.
    return WithVariants(Entry(playerModelFadeCells, Entry(playerModelFadeRows, row)));
  });
}

void StageObjSetupRowCycle8(StageObjSetSlot& slot) {
  ShowLayer(slot.layers[0], 1, 3);
  StartPaths(slot);
  // Eight cells in order, one for each row: row 8 looks like row 0 again.
  FillGrid(slot, [](int32_t, int32_t row) { return WithVariants(Entry(rowCycle8Cells, row)); });
}

void StageObjSetupFixedModel(StageObjSetSlot& slot) {
  StartPaths(slot);
  FillGrid(slot, [](int32_t, int32_t row) {
    StageObjContent content = WithoutVariants(Entry(fixedModelCells, Entry(fixedModelRows, row)));
    // StageObjSetupRowIndexed reads the same cells in another order. Both drop the second model,
    // so a change to that column of the table shows in neither.
    content.secondModel = kNoModel;
    return content;
  });
}

void StageObjSetupRowIndexed(StageObjSetSlot& slot) {
  StartPaths(slot, {kRowIndexedX, 0, kRowIndexedZ});
  FillGrid(slot, [](int32_t, int32_t row) {
    // The order repeats after 16 rows here, against 18 in StageObjSetupFixedModel.
    StageObjContent content = WithoutVariants(Entry(fixedModelCells, Entry(rowIndexedRows, row)));
    content.secondModel = kNoModel;
    return content;
  });
}

/// Two kinds of squares, six by six cells each, stand like those of a chessboard.
void StageObjSetupFixedKind15(StageObjSetSlot& slot) {
  ShowLayer(slot.layers[0], 5, 5);
  FillGrid(slot, [](int32_t column, int32_t row) {
    constexpr int32_t kSide = 6;
    const int32_t square = (column / kSide + row / kSide) % 2;
    // The table holds 36 cells of one square, then 36 of the other. For column 7 and row 3,
    // `square` is 1 and the index (6 + 3) * 6 + 1 = 55. The whole pattern repeats after 12 cells
    // each way.
    const int32_t cell = Entry(fixedKind15Squares, (square * kSide + row % kSide) * kSide + column % kSide);
    StageObjContent content = WithoutVariants(Entry(fixedKind15Cells, cell));
    content.layerModels[0] = kFixedKind15Layer;
    // One number picks both the cell and its parts. The two tables have to stay equally long, or
    // the number could wrap differently in them.
    content.parts = &Entry(fixedKind15Parts, cell);
    return content;
  });
}

void StageObjSetupNearFar3(StageObjSetSlot& slot) {
  slot.flags |= kSetWithoutAlpha;
  ShowLayer(slot.layers[0], 5, 6);
  FillGrid(slot, [](int32_t, int32_t row) {
    // Four rows make up the pattern, and each of them has the same cell in all columns.
    const int32_t cell = Entry(nearFar3Rows, row);
    StageObjContent content = WithVariants(Entry(nearFar3Cells, cell));
    content.layerModels[0] = kNearFar3Layer;
    content.parts = &Entry(nearFar3Parts, cell);
    return content;
  });
}

void StageObjSetupEffectsModel(StageObjSetSlot& slot) {
  ShowLayer(slot.layers[0], 5, 5);
  FillGrid(slot, [](int32_t column, int32_t row) {
    // Column 5 of row 2 reads entry 4 * 2 + 1 = 9. Row 19 would be entry 76, which wraps to the
    // first row.
    const int32_t cell = Entry(effectsModelGrid, 4 * row + column % 4);
    StageObjContent content = WithoutVariants(Entry(effectsModelCells, cell));
    content.layerModels[0] = kEffectsModelLayer;
    content.parts = &Entry(effectsModelParts, cell);
    return content;
  });
  // Changes the range of the view, not something in the slot, so it acts on whatever else is drawn
  // with that view.
  ViewSetClipRange(1, kEffectsModelSight);
}

void StageObjSetupCellList5(StageObjSetSlot& slot) {
  FillGrid(slot, [](int32_t column, int32_t row) {
    // The column isn't wrapped here, so the set may have five columns at most: a sixth would show
    // the first cell of the next row.
    const int32_t cell = Entry(cellList5Grid, 5 * row + column);
    StageObjContent content = WithoutVariants(Entry(cellList5Cells, cell));
    content.parts = &Entry(cellList5Parts, cell);
    return content;
  });
}

void StageObjSetupRowCycle12(StageObjSetSlot& slot) {
  StartPaths(slot);
  FillGrid(slot, [](int32_t, int32_t row) { return WithVariants(Entry(rowCycle12Cells, row)); });
}

void StageObjSetupRowCycle13(StageObjSetSlot& slot) {
  ShowLayer(slot.layers[0], 1, 3);
  StartPaths(slot, {kRowCycle13X, 0, kRowCycle13Z});
  FillGrid(slot, [](int32_t, int32_t row) { return WithVariants(Entry(rowCycle13Cells, row)); });
}

void StageObjSetupPlayerModel(StageObjSetSlot& slot) {
  FillGrid(slot, [](int32_t column, int32_t row) {
    // The grid gives 24 rows of four columns, so row 24 and column 4 both start it again.
    return WithoutVariants(Entry(playerModelCells, Entry(playerModelGrid, 4 * row + column % 4)));
  });
}

void StageObjSetupUniformA(StageObjSetSlot& slot) {
  // The far model of the cell goes unused, since the records get no variants.
  FillGrid(slot, [](int32_t, int32_t) { return WithoutVariants(*uniformCellA); });
}
void StageObjSetupUniformB(StageObjSetSlot& slot) {
  FillGrid(slot, [](int32_t, int32_t) { return WithoutVariants(*uniformCellB); });
}

/// Has the cells of StageObjSetupPlayerModel, pair by pair.
void StageObjSetupPattern24(StageObjSetSlot& slot) {
  FillGrid(slot, [](int32_t column, int32_t row) {
    constexpr int32_t kPairs[][2] = {{22, 6}, {6, 14}, {14, 6}, {6, 22}, {6, 14}, {14, 6}};  // one for four rows
    // Each pair of numbers serves four rows and counts down by two per row. Row 5, column 3 takes
    // 14 from the second pair, less 2, and the odd column adds 1: cell 13. The results run from 0
    // (6 - 6) to 23 (22 + 1), so they fit the 24 cells without wrapping.
    const int32_t first = kPairs[row / 4 % std::size(kPairs)][column / 2 % 2] - row % 4 * 2;
    return WithoutVariants(Entry(playerModelCells, first + column % 2));
  });
}

void StageObjSetupRowTableSet(StageObjSetSlot& slot) {
  if (slot.rows == 0) return;
  const std::span<const StageObjCell> rows = FindRows(slot);
  FillGrid(slot, [&](int32_t, int32_t row) {
    // An empty span is tested first, as it can't be indexed. A row that fails IsRow clears its
    // records instead of passing on a doubtful model number.
    return rows.empty() || !IsRow(rows[row]) ? StageObjContent{} : WithVariants(rows[row]);
  });
}

}  // namespace title
