// Sets whose records are picked by chance, and anew when they come back in front of the player.
#include <algorithm>

#include "title/engine/math/random.h"
#include "title/game/scenery/set_kinds.h"
#include "title/game/scenery/set_tables.h"
#include "title/game/session/mode_record.h"

namespace title {
namespace {

/// Null when the chances of these entries leave something over, and that is drawn.
const StageObjPickEntry* StageObjPickWeightedEntry(const StageObjPickEntry* table, int32_t first, int32_t last) {
  // The draw is compared with the running sum of the weights. With weights of 30 and 50, a draw up
  // to 30 takes the first entry, 31 to 80 the second, and anything above gives null.
  const int32_t drawn = RandIntRange(0, 100);
  int32_t sum = 0;
  for (int32_t i = first; i <= last; ++i) {
    sum += table[i].weight;
    if (drawn <= sum) return &table[i];
  }
  return nullptr;
}

template <class Fill>
void FillEntered(StageObjSetSlot& slot, const Fill& fill) {
  ForEachRecord(slot, slot.columns, slot.rows, [&](StageObjRecord& record, int32_t, int32_t) {
    if (record.hasEntered) fill(record);
  });
}

// Sets with two rare models, of which there is never more than one in the grid.

struct RareModels {
  const Static<StageObjPickEntry[11]>& picks;
  int32_t first, second;

  bool Contain(int32_t model) const { return model == first || model == second; }
};
constexpr RareModels kInMode7{refillInMode7Picks, 0x10007, 0x10008}, kAlways{refillPicks, 0x2F0007, 0x2F0008};

// Draws again until an entry may be used, throwing away draws that gave nothing and, if no rare
// model is allowed, the rare ones. After the last try it returns null, and the caller skips the
// record.
const StageObjPickEntry* PickAllowed(const RareModels& rare, bool isRareAllowed) {
  constexpr int kMostDraws = 1000;  // the table may have nothing but rare models
  for (int i = 0; i < kMostDraws; ++i) {
    const StageObjPickEntry* const entry = StageObjPickWeightedEntry(rare.picks, 0, 10);
    if (entry && (isRareAllowed || !rare.Contain(entry->models.near))) return entry;
  }
  return nullptr;
}

// Works in two passes. The first looks for a rare model among the records that stay; those that
// have entered are left out, because their old model is about to be replaced and must not bar a
// new rare one.
void RefillEntered(StageObjSetSlot& slot, const RareModels& rare) {
  bool hasRare = false;
  ForEachRecord(slot, slot.columns, slot.rows, [&](const StageObjRecord& record, int32_t, int32_t) {
    hasRare |= !record.hasEntered && rare.Contain(record.model);
  });
  FillEntered(slot, [&](StageObjRecord& record) {
    const StageObjPickEntry* const entry = PickAllowed(rare, !hasRare);
    if (!entry) return;
    // Kept up to date within the pass, or two records that enter together could both get a rare
    // model.
    hasRare |= rare.Contain(entry->models.near);
    StageObjFillRecord(record, ContentOf(*entry));
  });
}

// With every record marked as entered, the first pass of RefillEntered finds no rare model and the
// second one fills the whole grid.
void FillAll(StageObjSetSlot& slot, const RareModels& rare) {
  ForEachRecord(slot, slot.columns, slot.rows,
                [](StageObjRecord& record, int32_t, int32_t) { record.hasEntered = true; });
  RefillEntered(slot, rare);
}

// Lands of two parts, with a border before each. The parts keep their places when their records change.

enum class Land { FirstPart, SecondPart, Border };

/// Set 6. Its second part has the models up to 0x1D0003.
Land LandOfModel(int32_t model) {
  if (model == 0x1D0004 || model == 0x1D0005) return Land::Border;
  return model >= 0x1D0000 && model <= 0x1D0003 ? Land::SecondPart : Land::FirstPart;
}
void FillFamilyModel(StageObjRecord& record, const StageObjPickEntry* entry) {
  if (!entry) return;
  StageObjContent content = ContentOf(*entry);
  content.variants = nullptr;
  // The entry must point into familyModelPicks, because its index there also picks the parts:
  // entry 6 gets familyModelParts[6].
  content.parts = &familyModelParts[entry - familyModelPicks];
  StageObjFillRecord(record, content);
}
void PickFamilyModel(StageObjRecord& record, Land land) {
  const bool isFirst = land == Land::FirstPart;
  // Entries 6 to 8 are the first part and 0 to 3 the second. The borders, 4 and 5, are never
  // drawn; callers sort out Land::Border beforehand, as it would be taken for the second part
  // here.
  FillFamilyModel(record, StageObjPickWeightedEntry(familyModelPicks, isFirst ? 6 : 0, isFirst ? 8 : 3));
}

/// Set 7, whose models have far ones, eight numbers on.
Land LandOfVariant(int32_t model) {
  // Both numbers of a model are listed, since a record may show its far one when it is asked:
  // 0x280004 + 8 is 0x28000C.
  switch (model) {
    case 0x280004:
    case 0x28000C:
    case 0x280007:
    case 0x28000F:
      return Land::FirstPart;
    case 0x280005:
    case 0x28000D:
    case 0x280006:
    case 0x28000E:
      return Land::Border;
    default:
      return Land::SecondPart;
  }
}
void PickFamily(StageObjRecord& record, Land land) {
  const bool isFirst = land == Land::FirstPart;
  const StageObjPickEntry* const entry = StageObjPickWeightedEntry(familyPicks, isFirst ? 0 : 3, isFirst ? 1 : 6);
  if (entry) StageObjFillRecord(record, ContentOf(*entry));
}

}  // namespace

void StageObjSetupRefillInMode7(StageObjSetSlot& slot) { FillAll(slot, kInMode7); }
void StageObjSetupRefill(StageObjSetSlot& slot) { FillAll(slot, kAlways); }

void StageObjSetupFamilyRefillModels(StageObjSetSlot& slot) {
  ForEachRecord(slot, slot.columns, slot.rows, [](StageObjRecord& record, int32_t, int32_t row) {
    constexpr int32_t kCycle = 10, kFirstBorder = 0, kSecondBorder = 4;
    // Row 0 is a border, rows 1 to 3 are the first part, row 4 is the other border and rows 5 to 9
    // are the second part; row 10 starts again.
    const int32_t place = row % kCycle;
    if (place == kFirstBorder) return FillFamilyModel(record, &familyModelPicks[5]);
    if (place == kSecondBorder) return FillFamilyModel(record, &familyModelPicks[4]);
    PickFamilyModel(record, place < kSecondBorder ? Land::FirstPart : Land::SecondPart);
  });
}

/// Has eight rows.
void StageObjSetupFamilyRefill(StageObjSetSlot& slot) {
  ForEachRecord(slot, slot.columns, std::min(+slot.rows, 8), [](StageObjRecord& record, int32_t, int32_t row) {
    constexpr int32_t kFirstBorder = 2, kSecondBorder = 7;
    // The borders are entries 2 and 7 of the table, the same numbers as their rows, so the row
    // serves as the index.
    if (row == kFirstBorder || row == kSecondBorder) return StageObjFillRecord(record, ContentOf(familyPicks[row]));
    PickFamily(record, row < kFirstBorder ? Land::FirstPart : Land::SecondPart);
  });
}

void StageObjHandlerRefillInMode7(StageObjSetSlot& slot) {
  // Comes before the check of the mode, so the grid scrolls in other modes too, but nothing is
  // drawn anew there.
  const bool hasMoved = StageObjGridScroll(slot);
  if (FlowGetMode() != kFlowPlay) return;
  if (hasMoved) RefillEntered(slot, kInMode7);
  // Runs after the refill, so that new records get the model for their row as well, and also in
  // frames in which the grid hasn't moved.
  StageObjApplyKindVariants(slot, 4);
}
void StageObjHandlerRefill(StageObjSetSlot& slot) {
  if (StageObjGridScroll(slot)) RefillEntered(slot, kAlways);
}
void StageObjHandlerFamilyRefill(StageObjSetSlot& slot) {
  if (StageObjGridScroll(slot)) {
    FillEntered(slot, [](StageObjRecord& record) {
      const Land land = LandOfVariant(record.model);
      // A border comes back as it was. Any other record is drawn from its own part again, which
      // keeps the order of the lands while the grid goes round.
      if (land != Land::Border) PickFamily(record, land);
    });
  }
  StageObjApplyKindVariants(slot, 4);
}

void StageObjRefillFamilyModels(StageObjSetSlot& slot) {
  FillEntered(slot, [](StageObjRecord& record) {
    const Land land = LandOfModel(record.model);
    if (land != Land::Border) PickFamilyModel(record, land);
  });
}

}  // namespace title
