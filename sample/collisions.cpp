#include "sample/collisions.h"

#include "sample/banks.h"
#include "sample/collision_writer.h"

namespace sample {
namespace {

const Step kCollisions{"collisions", [](Folder& game) {
                         game.Write("data/collide1.bin", MakeCollisionFile(MakeSquares()));
                         game.Write("data/collide7.bin", MakeCollisionFile({MakeAircraft(kHornet).models[kBody]}));
                       }};

}  // namespace
}  // namespace sample
