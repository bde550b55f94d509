// The model manager: shows animated models, those that a stage places and those that others create.
#pragma once

#include <cstdint>

#include "title/engine/animation/model_records.h"
#include "title/engine/world/stage_place.h"

namespace title {

/// For each stage the banks whose models it shows, up to a 0. A model's bank is in its highest byte.
inline const Static<Ptr<const u32>[kStageCount]> stageModelBanks { 0x820221C0 };
/// Null: no stage places any.
inline const Static<Ptr<const PlacementDesc>> modelPlacements{0x820222B8};

/// Task 14. Screens that show something else than the stage leave out what is placed there.
void ModelManagerCreateTask(uint32_t runMode, bool placesModels = true);

}  // namespace title
