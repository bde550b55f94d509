// The resource banks of the sample game.
#pragma once

#include <string>
#include <vector>

#include "sample/model_bank_writer.h"
#include "sample/painting.h"
#include "sample/texture_writer.h"

namespace sample {

struct Bank {
  std::vector<Model> models;
  std::vector<TextureImage> textures;
};

/// With smaller levels down to a single texel.
TextureImage MakeTexture(const Painting& painting);

/// The order of the models in the bank of the scenery.
enum SceneryModel { kSea, kSky, kIsland, kRock, kArch, kTower, kStation };
Bank MakeScenery();

/// The player's three, and one that attacks them.
enum Aircraft { kSwallow, kHeron, kManta, kHornet };
/// With the models in the order that MakeActorKind wants.
Bank MakeAircraft(Aircraft aircraft);

}  // namespace sample
