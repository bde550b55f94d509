// The stages that this game has.
#pragma once

#include "title/game/session/game_state.h"

namespace sample {

using title::kArchipelagoStage, title::kStormStage, title::kCanyonStage, title::kFortressStage, title::kAscentStage,
    title::kFinalStage, title::kCreditsStage, title::kLessonStage;

/// The same lands at another time of day. They have numbers for which the title has radio messages, or no scenery of
/// its own.
enum OtherStage : int32_t {
  kGorgeStage = 3,
  kMoonlightStage = 10,
  kFleetStage = 15,
  kSunsetStage = 25,
  kHarborStage = 30,
};

/// The player flies along a path, and has come so many metres, not frames.
constexpr bool IsBetweenWalls(int32_t stage) { return stage == kCanyonStage || stage == kGorgeStage; }

}  // namespace sample
