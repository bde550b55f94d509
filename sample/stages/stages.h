// The stages that this game has.
#pragma once

#include "title/game/session/game_state.h"

namespace sample {

using title::kArchipelagoStage, title::kStormStage, title::kCanyonStage, title::kFortressStage, title::kAscentStage,
    title::kFinalStage, title::kCreditsStage, title::kLessonStage;

}  // namespace sample
