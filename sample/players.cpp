// Which actors the aircraft are.
#include <numeric>

#include "sample/players.h"
#include "sample/sample.h"

namespace sample {
namespace {

const Step kPlayers{"players", [](Folder&) {
                      for (int i = 0; i < title::kAircraftCount; ++i) {
                        title::aircraftTable[i].actorKind = kPlayerAircraft[i].actorKind;
                      }
                      std::iota(title::variantTable.begin(), title::variantTable.end(), 0);
                    }};

}  // namespace
}  // namespace sample
