/*
 * Describes the route of stages as the stage table lays it out, and keeps track of which of them a
 * game may start with. Two masks hold what was reached, with one bit for each step: the first for
 * the first branch and for steps that don't fork, the second for the other branch. Unlocking, the
 * lock check and the count must agree on this.
 */
#include "title/game/awards/stage_unlocks.h"

#include <algorithm>

#include "title/game/awards/awards.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/stage_table.h"

namespace title {
namespace {

constexpr int32_t kRouteCells = 21;
constexpr int32_t kMostIcons = 6;
/// Two stages are open as soon as the one before them is.
constexpr int32_t kSixth = 6, kLast = 14;

bool IsStep(int32_t step) { return step >= 0 && step < kRouteSteps; }

}  // namespace

RouteStep RouteStepGet(int32_t step) {
  // A step that is out of range or has no second stage counts as one that doesn't fork.
  if (!IsStep(step) || StageTableGet(step, 1) == kNoStage) return {};
  const uint32_t way = stageTable[step].key;
  if (way & kBranchByFourIcons) return {RouteStep::kByIcons, 4};
  if (way & kBranchByFiveIcons) return {RouteStep::kByIcons, 5};
  return {RouteStep::kTwo};
}

// Stops at the first gap in the table.
int32_t RouteStepLast() {
  int32_t last = 0;
  while (last + 1 < kRouteSteps && StageTableGet(last + 1) != kNoStage) ++last;
  return last;
}

int32_t RouteCellOf(int32_t step, int32_t branch) {
  const int32_t stage = StageTableGet(step, branch);
  if (stage == kNoStage) return kNoCell;
  const int32_t cell = StageTableFind(stage);
  const StageTablePlace place = StageTableLocate(cell);
  // A stage may stand at several places of the table. Only the place that the search leads back to
  // gets a number, so a repeated stage isn't numbered twice.
  return place.step == step && place.branch == branch && cell < kRouteCells ? cell : kNoCell;
}

bool StageSelectIsLocked(const StageMasks& unlocks, int32_t step, int32_t branch) {
  if (step == 0) return false;
  if (StageTableGet(step) == kNoStage) return true;
  const auto& [first, second] = unlocks.routes;
  const uint32_t reached = step == kSixth                                             ? first | second
                           : RouteStepGet(step).branches != RouteStep::kOne && branch ? second
                                                                                      : first;
  // Steps 6 and 14 look at the bit before their own. Step 6 opens with bit 5 of either mask, step
  // 14 with bit 13 of the mask chosen above.
  const int32_t bit = step == kSixth || step == kLast ? step - 1 : step;
  return !(reached & 1u << bit);
}

int32_t StageSelectMinValue(int32_t step, int32_t branch) { return branch ? RouteStepGet(step).icons : 0; }
int32_t StageSelectMaxValue(int32_t step, int32_t branch) {
  const RouteStep entry = RouteStepGet(step);
  // At a fork that needs 4 icons the first branch takes 0 to 3. Elsewhere the limit is one icon
  // for each step before, up to 6, so step 2 allows 2.
  return entry.branches == RouteStep::kByIcons && !branch ? entry.icons - 1 : std::min(step, kMostIcons);
}

void StageSelectUnlock(int32_t step, int32_t branch) {
  if (ModeScreenGetKind() != kNormalGame || !IsStep(step)) return;
  StageMasks unlocks = ProfileGetStageUnlocks();
  // The condition serves as the index 0 or 1, and a step that doesn't fork uses mask 0 whatever
  // the branch.
  unlocks.routes[RouteStepGet(step).branches != RouteStep::kOne && branch] |= 1u << step;
  ProfileSetStageUnlocks(unlocks);
  // Passes the total, so reaching a stage again adds nothing.
  AwardCheckCount(uint32_t(StageSelectCountUnlocked(unlocks)));
}

int32_t StageSelectCountUnlocked(const StageMasks& unlocks) {
  int32_t count = 0;
  for (int32_t step = 0; step < kRouteSteps; ++step) {
    // Forks decided by icons don't count. Each other fork adds up to 2, one for each mask.
    if (RouteStepGet(step).branches != RouteStep::kTwo) continue;
    for (const uint32_t reached : unlocks.routes) count += reached >> step & 1;
  }
  return count;
}

}  // namespace title
