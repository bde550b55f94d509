/*
 * Writes two collision files, one of the land's squares and one of the enemies, from the same
 * meshes that are made for the models.
 */
#include "sample/collisions.h"

#include "sample/aircraft.h"
#include "sample/collision_writer.h"
#include "sample/machines.h"

namespace sample {
namespace {

const Step kCollisions{"collisions", [](Folder& game) {
                         game.Write("data/collide1.bin", MakeCollisionFile(MakeSquares()));
                         std::vector<Model> enemies = MakeMachineMeshes();
                         // The hornet goes in front and takes place 0, which moves each machine up
                         // by one. Its id 0x1C0 is 7 * 64, as 0x40 is 1 * 64 for the squares in
                         // file 1.
                         enemies.insert(enemies.begin(), MakeAircraft(kHornet).models[kBody]);
                         game.Write("data/collide7.bin", MakeCollisionFile(enemies));
                       }};

}  // namespace
}  // namespace sample
