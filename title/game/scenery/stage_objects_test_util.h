// For tests with sets of stage objects of their own.
#pragma once

#include "title/engine/core/task_manager.h"
#include "title/engine/world/stage_place.h"
#include "title/game/scenery/set_slot.h"
#include "title/game/scenery/stage_objects.h"

namespace title {

/// Makes set 4, which does nothing but scroll, the set of the current stage. Its records come from cellList5Cells.
inline void StartPlainSet(const StageObjSetParams& parameters, int32_t bank = kNoBank) {
  constexpr int32_t kPlainSet = 4;
  stageObjSets[kPlainSet] = {.parameters = kPlainSet, .banks = {bank, kNoBank, kNoBank}};
  stageObjSetParams[kPlainSet] = parameters;
  GameStateSetStage(kPlainSet);
  StageObjMgrCreate(0);
}
inline StageObjSetSlot& CurrentSet() { return TaskFindWork<StageObjMgrWork>(TaskId::StageObjects)->slots[kCurrentSet]; }

}  // namespace title
