// The aircraft that the player can choose.
#pragma once

#include "title/game/player/player_tables.h"

namespace sample {

struct PlayerAircraft {
  int actorKind;
  const char* actor;  ///< what scenes call it
  const char* name;
};
constexpr PlayerAircraft kPlayerAircraft[title::kAircraftCount] = {
    {1, "player_1", "SWALLOW"}, {3, "player_3", "TERN"}, {2, "player_2", "RAVEN"}};

}  // namespace sample
