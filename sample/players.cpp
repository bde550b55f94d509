// Which actors the aircraft are, and what tells them apart.
#include <numeric>

#include "sample/players.h"
#include "sample/sample.h"
#include "title/game/player/flight_params.h"

namespace sample {
namespace {

// Many places look like it, so that the title looks near this one only.
const guest::Static<title::AircraftShieldEntry[title::kAircraftCount]> kShields{0x82024BB0};

const Step kPlayers{"players", [](Folder&) {
                      std::vector<title::AircraftShieldEntry> shields;
                      for (int i = 0; i < title::kAircraftCount; ++i) {
                        const title::AircraftTraits& aircraft = title::AircraftStandIn(i);
                        title::aircraftTable[i] = {.actorKind = kPlayerAircraft[i].actorKind,
                                                   .mark = title::AircraftEntry::kHasTraits,
                                                   .response = aircraft.response,
                                                   .topSpeed = aircraft.topSpeed,
                                                   .climb = aircraft.climb,
                                                   .bank = aircraft.bank};
                        shields.push_back({kPlayerAircraft[i].actorKind, aircraft.shield});
                      }
                      std::ranges::copy(shields, kShields.begin());
                      std::iota(title::variantTable.begin(), title::variantTable.end(), 0);
                    }};

}  // namespace
}  // namespace sample
