// Which actors the aircraft are.
#include <numeric>

#include "sample/sample.h"
#include "title/player/player_tables.h"

namespace sample {
namespace {

const Step kPlayers{"players", [](Folder&) {
                      constexpr int kActorKinds[title::kAircraftCount] = {1, 3, 2};
                      for (int i = 0; i < title::kAircraftCount; ++i) {
                        title::aircraftTable[i].actorKind = kActorKinds[i];
                      }
                      std::iota(title::variantTable.begin(), title::variantTable.end(), 0);
                    }};

}  // namespace
}  // namespace sample
