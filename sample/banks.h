// The resource banks of the sample game: models, and their textures.
#pragma once

#include <vector>

#include "sample/painting.h"
#include "sample/sample.h"
#include "sample/writers/model_bank_writer.h"
#include "sample/writers/texture_writer.h"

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
/// A quarter of the size or less. For rough surfaces only: soft shades get steps.
TextureImage Compressed(TextureImage image);

/// The sea, and what stands in it.
Bank MakeScenery();
/// The land of the squares that the first stage is made of, which have sides of this length.
std::vector<Model> MakeSquares();
constexpr float kIslandsSide = 2400;

/// The skies of the stages, and behind them a square of clouds: always there.
constexpr int kSkyBank = 24, kCloudSquare = 23;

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
/// For the models of birds.cpp.
std::vector<Model> MakeBirds();
/// What is left in the air of a cruiser that has burst.
Model MakeEmbers();
/// What flies away from explosions.
std::vector<Model> MakeDebris();

}  // namespace sample
