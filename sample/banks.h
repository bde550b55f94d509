// The resource banks of the sample game: models, and their textures.
#pragma once

#include <string>
#include <vector>

#include "sample/model_bank_writer.h"
#include "sample/painting.h"
#include "sample/sample.h"
#include "sample/texture_writer.h"

namespace sample {

struct Bank {
  std::vector<Model> models;
  std::vector<TextureImage> textures;
};

/// The title finds models by their names, which are unique, or as 0xBBBBMMMM by the numbers of bank and model.
struct NamedBank {
  const char* name;
  std::function<Bank()> make;
};
using Banks = Parts<NamedBank>;

/// With smaller levels down to a single texel.
TextureImage MakeTexture(const Painting& painting);

/// The sea, and what stands in it.
Bank MakeScenery();
/// The land of the squares that the first stage is made of.
std::vector<Model> MakeSquares();

/// The sun's light in the lens.
std::vector<Model> MakeFlares();
std::vector<Model> MakeFlareRings();
/// The turning light of an alarm.
std::vector<Model> MakeBeacon();
/// Hangs over the water.
Model MakeMistBank();
/// A ring of one metre that bends the picture behind it.
Model MakeLens();
/// A beam along -z, which always turns its flat side to the camera, and what blinds those that it meets.
std::vector<Model> MakeSearchlight();
/// What flies away from explosions.
std::vector<Model> MakePieces();

/// The player's three, and two that attack them.
enum Aircraft { kSwallow, kHeron, kManta, kHornet, kShrike };
/// In the order that MakeActorKind wants.
enum AircraftModel { kBody, kWing, kGun, kFlames };
enum AircraftMaterial { kMetal, kGlass, kFire };
constexpr float kWingJoint = 2;  ///< how far the wings' joints are from the middle
Bank MakeAircraft(Aircraft aircraft);

struct Engine {
  title::Vec3 nozzle;
  float radius;
};
/// One or two.
std::vector<Engine> EnginesOf(Aircraft aircraft);
/// From the joint of the left wing. The right wing is the same one, turned over.
title::Vec3 WingTipOf(Aircraft aircraft);
/// How the mount is tilted, in degrees: missiles leave along its y.
float MountPitchOf(Aircraft aircraft);

}  // namespace sample
