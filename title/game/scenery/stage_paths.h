// The ways through the stages that the player flies through. They run along -z.
#pragma once

#include "title/engine/core/guest.h"
#include "title/engine/world/stage_place.h"

namespace title {

struct StagePaths {
  s32 count;
  Ptr<const s32> motions;
};
static_assert(sizeof(StagePaths) == 8);

extern const Static<StagePaths[kStageCount]> stagePaths;

}  // namespace title
