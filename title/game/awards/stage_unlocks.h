// The stages that the player has reached, and may start a game with.
#pragma once

#include "title/game/saves/profile.h"

namespace title {

constexpr int32_t kRouteSteps = 15;

/// What there is at a step of the route.
struct RouteStep {
  enum Branches {
    kOne,
    kTwo,      ///< each has to be reached
    kByIcons,  ///< two: the number of icons leads to one of them
  };
  Branches branches = kOne;
  int32_t icons = 0;  ///< for the second branch
};
RouteStep RouteStepGet(int32_t step);
/// The last one there is.
int32_t RouteStepLast();

constexpr int32_t kNoCell = -1;
/// The number of a stage among all stages of the route, up to 20.
int32_t RouteCellOf(int32_t step, int32_t branch);

bool StageSelectIsLocked(const StageMasks& unlocks, int32_t step, int32_t branch);

// The icons with which a stage can be started.
int32_t StageSelectMinValue(int32_t step, int32_t branch);
int32_t StageSelectMaxValue(int32_t step, int32_t branch);

/// Lets the player choose this stage from now on, if a normal game is played.
void StageSelectUnlock(int32_t step, int32_t branch);
/// Counts the unlocked stages to which the player has to find the way.
int32_t StageSelectCountUnlocked(const StageMasks& unlocks);

}  // namespace title
