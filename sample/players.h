// The aircraft that the player can choose.
#pragma once

#include "title/game/player/flight_params.h"
#include "title/game/player/player_tables.h"

namespace sample {

struct PlayerAircraft {
  int actorKind;
  const char* actor;  ///< what scenes call it
  const char* name;
  title::AircraftTraits traits;
};
constexpr float kHitSize = 0.22f;  // the aircraft has to be seen behind them
constexpr PlayerAircraft kPlayerAircraft[title::kAircraftCount] = {
    {1,
     "player_1",
     "SWALLOW",
     {.shield = 90, .response = 1.25f, .topSpeed = 0.88f, .climb = 1.08f, .bank = 1.15f, .hitSize = kHitSize}},
    {3, "player_3", "TERN", {.shield = 100, .response = 0.9f, .hitSize = kHitSize}},
    {2,
     "player_2",
     "RAVEN",
     {.shield = 120, .response = 0.55f, .topSpeed = 1.3f, .climb = 0.85f, .bank = 0.8f, .hitSize = kHitSize}}};

}  // namespace sample
