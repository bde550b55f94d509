// Which actors the aircraft are, and how they fly.
#include <numeric>

#include "sample/machines/players.h"
#include "sample/tables.h"
#include "sample/writers/file_writer.h"
#include "title/engine/core/containers.h"

namespace sample {
namespace {

const Step kPlayers{"players", [](Folder& game) {
                      // Filled in the order of the loop, because entry i must mean the same
                      // aircraft here, in aircraftTable and in the shields.
                      title::Vector<title::AircraftTraits> traits;
                      const auto shields = AddTable<title::ShieldRecord>(TablePlace::Shields, title::kAircraftCount);
                      for (int i = 0; i < title::kAircraftCount; ++i) {
                        title::aircraftTable[i].actorKind = kPlayerAircraft[i].actorKind;
                        // Each shield carries the actor kind along with its value.
                        shields[size_t(i)] = {kPlayerAircraft[i].actorKind, kPlayerAircraft[i].shield};
                        traits.push_back(kPlayerAircraft[i].traits);
                      }
                      // Each variant stands for itself: entry 0 is 0, entry 1 is 1 and so on.
                      std::iota(title::variantTable.begin(), title::variantTable.end(), 0);
                      FileWriter file;
                      file.Add(traits);
                      // The traits go into a file of the game, unlike the tables above, which are
                      // filled in place.
                      game.Write(title::kAircraftTraitsFile, file.Finish());
                    }};

}  // namespace
}  // namespace sample
