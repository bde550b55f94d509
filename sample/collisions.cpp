#include "sample/collisions.h"

#include "sample/banks.h"
#include "sample/collision_writer.h"

namespace sample {
namespace {

std::string MakeLand() {
  std::vector<Model> models = MakeScenery().models;
  std::erase_if(models, [](const Model& model) { return model.name == "sea" || model.name == "sky"; });
  return MakeCollisionFile(models);
}

const Step kCollisions{"collisions", [](Folder& game) {
                         game.Write("data/collide1.bin", MakeLand());
                         game.Write("data/collide7.bin", MakeCollisionFile({MakeAircraft(kHornet).models[kBody]}));
                       }};

}  // namespace
}  // namespace sample
