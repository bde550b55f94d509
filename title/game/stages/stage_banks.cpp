/*
 * Holds the resource banks of one stage and remembers in loadedStage which stage they were
 * acquired for. Polling reports true while a bank isn't ready; after that it swaps the set if the
 * current stage has changed meanwhile. Releasing goes by the remembered stage, not the current
 * one.
 */
#include "title/game/stages/stage_banks.h"

#include <utility>

#include "title/engine/models/resource_bank.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/stage_place.h"
#include "title/game/scenery/stage_sets.h"

namespace title {

namespace {

constexpr int32_t kNone = -1;

int32_t loadedStage = kNone;

}  // namespace

void StageObjAcquireStageBanks() {
  loadedStage = GameStateGetStage();
  const StageObjSetEntry& set = stageObjSets[loadedStage];
  for (const int32_t bank : set.banks) {
    if (bank != kNoBank) ResourceBankAcquire(bank);
  }
  if (set.parameters >= 0) CollideStageGroupsReadAhead(set.parameters);
}

bool StageObjPollStageBanks() {
  if (loadedStage == kNone) return false;
  for (const int32_t bank : stageObjSets[loadedStage].banks) {
    if (bank != kNoBank && ResourceBankNotReady(bank)) return true;
  }
  if (loadedStage == GameStateGetStage()) return false;
  StageObjReleasePendingBanks();
  StageObjAcquireStageBanks();
  return true;
}

void StageObjReleasePendingBanks() {
  // Forgetting the stage first makes a second release do nothing, so the banks aren't given back
  // twice.
  const int32_t stage = std::exchange(loadedStage, kNone);
  if (stage == kNone) return;
  for (const int32_t bank : stageObjSets[stage].banks) {
    if (bank != kNoBank) ResourceBankUnref(bank);
  }
}
void StageObjReleaseOtherBanks() {
  if (loadedStage != GameStateGetStage()) StageObjReleasePendingBanks();
}

}  // namespace title
