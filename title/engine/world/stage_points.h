// Points that drift with the stage: effects and wreckage take from them how they move in a frame.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"

namespace title {

enum class StagePointRule : uint32_t {
  Moves,    ///< against the player's movement, by shares of it
  Limited,  ///< the same, but never far from his speed
  Circles,  ///< at `radius`
};

struct StagePointDef {
  u32 rule;  ///< StagePointRule; others stay where they are
  f32 scaleX;
  f32 offsetY;  ///< 1: doesn't rise or fall
  f32 scaleZ;
  f32 radius;
  f32 limit;
};
static_assert(sizeof(StagePointDef) == 24);

constexpr int kStagePoints = 6, kStagePointGroups = 3;
/// The second set of each group holds in special mode.
inline const Static<StagePointDef[kStagePointGroups][2][kStagePoints]> stagePointDefs{0x82537788};

constexpr int32_t kNoOwnStage = -1;
/// Moves the points once in each update. One stage can have the last group for itself.
void BrmvCreateTask(uint32_t runMode, int32_t ownStage = kNoOwnStage);

/// How far things drift there in an update, in the stage that is played.
Vec3 StagePointGet(int point);
Vec3 StagePointGetFor(int point, int group);

}  // namespace title
