#include "title/game/enemies/entry_kinds.h"

#include <algorithm>
#include <cmath>

namespace title {

const Static<StageKindEntry[37]> stageEntryKinds{0x82535D10};
const Static<Ptr<const StageDistanceFactor>[kStageCount]> stageDistanceFactors { 0x82536128 };

const StageKindEntry& StageTableGetEntry(int32_t kind) { return stageEntryKinds[std::clamp(kind, 0, 36)]; }

const StageDistanceFactor* StageListGetEntry(int32_t point) {
  const StageDistanceFactor* const factors = stageDistanceFactors[GameStateGetStage()];
  return factors ? factors + std::clamp(point, 0, kDistanceFactors - 1) : nullptr;
}

float StageStepToward(float current, float target, float share, float least, float most) {
  const float way = target - current, raw = way * share;
  float step = raw;
  if (least > 0) {
    if (std::abs(raw) < least) step = raw < 0 ? -least : least;
    step = std::min(step, way);
  }
  if (most > 0 && std::abs(raw) > most) step = raw < 0 ? -most : most;
  return current + step;
}

}  // namespace title
