// The display on which the player chooses between two ways to go on.
#pragma once

#include "title/game/stages/stage_progress.h"

namespace title {

void ChoiceDisplaySetup(StageRecord& record);
/// Once in each update: element 0 or 1, which marks a way, and 2 or 3, which names one.
void ChoiceMarkerUpdate(StageRecord& record, int element);
void ChoiceLabelUpdate(StageRecord& record, int element);

}  // namespace title
