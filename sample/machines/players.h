// The aircraft that the player can choose.
#pragma once

#include "title/game/player/flight_params.h"
#include "title/game/player/player_tables.h"

namespace sample {

struct PlayerAircraft {
  int actorKind;
  const char* actor;  ///< what scenes call it
  const char* name;
  int shield;
  title::AircraftTraits traits;
};
constexpr float kHitSize = 0.22f;  // small, so that the aircraft stays visible
constexpr PlayerAircraft kPlayerAircraft[title::kAircraftCount] = {
    {1, "player_1", "SWALLOW", 90, {1.25f, 0.88f, 1.08f, 1.15f, kHitSize}},
    {3, "player_3", "TERN", 100, {.response = 0.9f, .hitSize = kHitSize}},
    {2, "player_2", "RAVEN", 120, {0.55f, 1.3f, 0.85f, 0.8f, kHitSize}}};

}  // namespace sample
