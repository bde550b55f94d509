/*
 * Writes the collision files of the squares and the machines, and gives every collide set group
 * that has no list yet the list of the squares.
 */
#include "sample/stages/collisions.h"

#include "sample/machines/aircraft.h"
#include "sample/machines/machines.h"
#include "sample/stages/landscape.h"
#include "sample/writers/collision_writer.h"
#include "title/engine/world/collision.h"

namespace sample {
namespace {

constexpr int kSquares = 1, kEnemies = 7;
static_assert(kFirstSquareMesh == FirstMeshOf(kSquares) && kHornetMesh == FirstMeshOf(kEnemies));

const Step kCollisions{"collisions", [](Folder& game) {
                         const auto land = AddList<guest::u32>({kSquares, 0});
                         for (auto& groups : title::collideSetGroups) {
                           // A group that already has a list keeps it.
                           if (!groups) groups = land;
                         }
                         game.Write(CollisionFileName(kSquares),
                                    MakeLandCollisions(MakeSquares(), kIslandsSide, kIslandsSide));
                         std::vector<Model> enemies = MakeMachineMeshes();
                         // The hornet's body must come first: kHornetMesh is the first mesh of
                         // this file, and the machines follow from kFirstMachineMesh, one number
                         // higher.
                         enemies.insert(enemies.begin(), MakeAircraft(kHornet).models[kBody]);
                         game.Write(CollisionFileName(kEnemies), MakeCollisionFile(enemies));
                       }};

}  // namespace
}  // namespace sample
