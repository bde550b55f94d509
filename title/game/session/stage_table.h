// The route of a game: which stages may be played at each of its steps.
#pragma once

#include <cstdint>

#include "title/engine/core/guest.h"

namespace title {

/// What the end of the step before leads to.
enum StageRowFlag : uint32_t {
  kBranchIsChosen = 0x1,  ///< by the player
  kBranchByFourIcons = 0x2,
  kBranchByFiveIcons = 0x4,
  kBranchIsRandom = 0x18,
  kBranchStays = 0x20,
  kRowEndSequence = 0x40,
  kRowIsExtra = 0x400,  ///< only played when the player has earned it
  kRowClosingRun = 0x1000,
};

struct StageTableRow {
  s32 key;        ///< StageRowFlag bits; -1 ends the table
  s32 stages[3];  ///< one for each branch; -1 ends the list
};
extern const Static<StageTableRow[16]> stageTable;

constexpr int32_t kNoStage = -1;

/// The stage that branch 0 or 1 leads to at a step of the route. kNoStage when there is none.
int32_t StageTableGet(int32_t step, int32_t branch = 0);
/// The place of a stage among all those of the table; their number when it isn't there.
int32_t StageTableFind(int32_t stage);

struct StageTablePlace {
  int32_t step, branch;
};
/// Where the table first names the stage that StageTableFind finds at `index`. Both 0 when there is no such stage.
StageTablePlace StageTableLocate(int32_t index);

}  // namespace title
