// What the records of the sets are filled with: the tables that the title's data have for them. Models are kNoModel
// where there is none.
#pragma once

#include "title/game/scenery/set_slot.h"

namespace title {

/// One of several by chance.
struct StageObjPickEntry {
  s32 weight;  ///< in percent
  StageObjModelPair models;
  s32 secondModel;
  u32 collision;
};

struct StageObjCell {
  StageObjModelPair models;  ///< the far one only where the set has variants
  s32 secondModel;
  u32 collision;
};
struct StageObjLayerCell {
  StageObjModelPair models;
  s32 secondModel;
  s32 layerModel;
  u32 collision;
};
struct StageObjTwoLayerCell {
  StageObjModelPair models;
  s32 secondModel;
  s32 layerModels[2];
  u32 collision;
};
/// A cell of a set with chains of points.
struct StageObjChainCell {
  s32 model;
  s32 layerModel;
  u32 collision;
};
/// A cell of the set whose second layer fades.
struct StageObjFadedCell {
  s32 model;
  s32 secondModel;
  s32 layerModel;
  u32 collision;
};
static_assert(sizeof(StageObjPickEntry) == 20 && sizeof(StageObjCell) == 16 && sizeof(StageObjLayerCell) == 20 &&
              sizeof(StageObjTwoLayerCell) == 24 && sizeof(StageObjChainCell) == 12 && sizeof(StageObjFadedCell) == 16);

inline const Static<StageObjPickEntry[11]> refillInMode7Picks{0x82539B58};
inline const Static<StageObjPickEntry[11]> refillPicks{0x82539C40};
inline const Static<StageObjPickEntry[9]> familyModelPicks{0x8253A550};
inline const Static<StageObjPickEntry[8]> familyPicks{0x8253A610};

inline const Static<StageObjTwoLayerCell[11]> fadeSlopeCells{0x82539D28};
inline const Static<StageObjTwoLayerCell[11]> nearFar7Cells{0x82539E30};
inline const Static<StageObjChainCell[25]> chainCells{0x82539F38};
inline const Static<StageObjFadedCell[17][4]> fadeRampCells{0x8253A070};
inline const Static<StageObjLayerCell[8]> rowCycle8Cells{0x8253A4B0};
inline const Static<StageObjLayerCell[10]> playerModelFadeCells{0x8253A6B0};
inline const Static<StageObjCell[9]> fixedModelCells{0x8253A778};  ///< also of the row-indexed set
inline const Static<StageObjCell[10]> fixedKind15Cells{0x8253A808};
inline const Static<StageObjCell[4]> nearFar3Cells{0x8253A8A8};
inline const Static<StageObjCell[73]> effectsModelCells{0x8253A8E8};
inline const Static<StageObjCell[18]> cellList5Cells{0x8253AD78};
inline const Static<StageObjCell[12]> rowCycle12Cells{0x8253AE98};
inline const Static<StageObjLayerCell[13]> rowCycle13Cells{0x8253AF58};
inline const Static<StageObjCell[kGridSize]> rowTableCells{0x82540E88};  ///< by row; the title may have them elsewhere
inline const Static<StageObjCell> uniformCellA{0x8253B05C}, uniformCellB{0x8253B06C};
inline const Static<StageObjCell[24]> playerModelCells{0x8253B0E8};  ///< also of the patterned set

// Which cell stands where.
inline const Static<u32[13]> playerModelFadeRows{0x82026724};
inline const Static<u32[18]> fixedModelRows{0x82026758};
inline const Static<u32[16]> rowIndexedRows{0x820267A0};
inline const Static<u32[72]> fixedKind15Squares{0x820267E8};  ///< two of 6 x 6
inline const Static<u32[4]> nearFar3Rows{0x82026908};
inline const Static<u32[19 * 4]> effectsModelGrid{0x82026920};  ///< four columns
inline const Static<u32[25 * 5]> cellList5Grid{0x82026A50};     ///< five columns
inline const Static<u32[24 * 4]> playerModelGrid{0x82026C48};   ///< four columns

// The parts of records, by the same numbers as the cells or picks.
inline const Static<StageObjPartList[18]> cellList5Parts{0x8253DEE8};
inline const Static<StageObjPartList[10]> fixedKind15Parts{0x8253DF90};
inline const Static<StageObjPartList[73]> effectsModelParts{0x8253E028};
inline const Static<StageObjPartList[9]> familyModelParts{0x8253E288};
inline const Static<StageObjPartList[4]> nearFar3Parts{0x8253E2E8};

/// All cells of the sets that hide a change.
inline const Static<StageObjCell> transitionCell{0x8253B268};
inline const Static<StageObjPartList> transitionParts{0x8253E314};

/// What such a table says about a record.
struct StageObjContent {
  int32_t model = kNoModel;
  const StageObjModelPair* variants = nullptr;  ///< StageObjRecord::variants
  int32_t secondModel = kNoModel;
  int32_t layerModels[2] = {kNoModel, kNoModel};
  uint32_t collision = 0;
  const StageObjPartList* parts = nullptr;
};
StageObjContent ContentOf(const StageObjPickEntry& entry);
void StageObjFillRecord(StageObjRecord& record, const StageObjContent& content);

}  // namespace title
