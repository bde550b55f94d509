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

Bank MakeScenery();

/// The player's three, and one that attacks them.
enum Aircraft { kSwallow, kHeron, kManta, kHornet };
/// In the order that MakeActorKind wants.
enum AircraftModel { kBody, kWing, kGun, kFlames };
enum AircraftMaterial { kMetal, kGlass, kFire };
constexpr float kWingJoint = 2;  ///< how far the wings' joints are from the middle
Bank MakeAircraft(Aircraft aircraft);

}  // namespace sample
