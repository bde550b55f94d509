// Lets the player enter his name after a game.
#pragma once

#include "title/game/menus/name_wheel.h"
#include "title/game/scores/record_tables.h"

namespace title {

constexpr int kNameLength = 3;

extern const Static<Ptr<const char>[24]> forbiddenNames;
extern const Static<Ptr<const char>[kRecordCount]> rankAnimations;
extern const Static<u32[kWheelSize]> wheelImages;

/// Task 49, which tells the game's flow when it is done.
void Task49Create();

}  // namespace title
