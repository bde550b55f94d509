// The stages of the game, by the numbers that the title has for them.
#pragma once

namespace sample {

enum : int {
  kArchipelagoStage = 6,
  kStormStage = 8,
  kCanyonStage = 9,
  kFortressStage = 19,
  kAscentStage = 21,
  kCreditsStage = 23,  ///< what the closing sequence flies over
};

}  // namespace sample
