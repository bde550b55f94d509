// The skies of the lands, with clouds that pass over the player and throw shadows.
#include "sample/banks.h"
#include "sample/painting.h"
#include "sample/stages/cloud_sea.h"
#include "sample/stages/stages.h"
#include "sample/writers/mesh_builder.h"
#include "title/game/scenery/motion_tables.h"

namespace sample {
namespace {

constexpr int kBank = kSkyBank, kSkies = kCloudSquare;
constexpr float kHorizon = 9800;

/// A dome, seen from inside. It goes on below the horizon, for flights where there is no land.
Model MakeSky(int number) {
  MeshBuilder dome(0);
  constexpr int kRowsBelow = 4, kRows = 20 + kRowsBelow, kColumns = 48;
  const auto point = [](int row, int column) -> Vec3 {
    const float part = float(row - kRowsBelow) / (kRows - kRowsBelow);
    const float height = part < 0 ? 4.4f * part - 0.08f : part * part * 1.08f - 0.08f;  // finer at the horizon
    const float up = height * kCircle / 4;
    const float turn = kCircle * float(column) / kColumns, across = kHorizon * std::cos(up);
    return {across * std::cos(turn), kHorizon * std::sin(up), across * std::sin(turn)};
  };
  for (int row = 0; row < kRows; ++row) {
    for (int column = 0; column < kColumns; ++column) {
      const Vec3 corners[] = {point(row, column), point(row, column + 1), point(row + 1, column + 1),
                              point(row + 1, column)};
      dome.AddFace(std::span(corners).first(row + 1 < kRows ? 4 : 3), -corners[0]);
    }
  }
  return {"sky" + std::to_string(number), {MakeMaterial("sky", 0)}, {dome.Finish()}};
}

/// Repeats along both axes.
float RepeatedClouds(float x, float y, int octaves, int periodX, int periodY) {
  const float inPeriod = std::fmod(y, float(periodY));
  const auto clouds = [=](float y) { return Clouds(x, y, octaves, periodX); };
  return Mix(clouds(inPeriod), clouds(inPeriod - float(periodY)), Ramp(0.7f, 1, inPeriod / float(periodY)));
}

/// Red: how dense the heaps are; green: the veils above them; blue: how much light the heaps get.
Painting PaintClouds() {
  constexpr int kSize = 512, kPeriod = 8;
  constexpr float kTowardsLight = 0.12f;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float u = x / kSize * kPeriod, v = y / kSize * kPeriod;
            const auto heaps = [u](float v) { return Ramp(0.42f, 0.8f, RepeatedClouds(u, v, 6, kPeriod, kPeriod)); };
            const float veils = Ramp(0.4f, 0.9f, RepeatedClouds(u, 3 * v, 5, kPeriod, 3 * kPeriod));
            return {Light{heaps(v), veils, std::clamp(0.5f + 1.5f * (heaps(v) - heaps(v + kTowardsLight)), 0.f, 1.f)}};
          }};
}

Bank MakeSkies() {
  Bank bank{.textures = {MakeTexture(PaintClouds()), MakeTexture(PaintCloudSea())}};
  for (int i = 0; i < kSkies; ++i) bank.models.push_back(MakeSky(i));
  bank.models.push_back(MakeCloudSquare("cloud square", 1));
  return bank;
}

/// Red: how dark they are.
Painting PaintCloudShadows() {
  constexpr int kSize = 128, kPeriod = 8;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float clouds = RepeatedClouds(x / kSize * kPeriod, y / kSize * kPeriod, 4, kPeriod, kPeriod);
            return {Light{0.45f * Ramp(0.48f, 0.66f, clouds), 0, 0}};
          }};
}

/// The title finds the shadows' texture by a model that has it.
Bank MakeCommonModels() {
  constexpr int kFlares = 1, kCloudShadows = 19, kLens = 20, kSearchlight = 29, kMistBank = 31, kFlareRings = 32,
                kEmbers = 39, kBeacon = 40, kDebris = 48;
  Bank bank{std::vector<Model>(kDebris), {MakeTexture(PaintCloudShadows())}};
  bank.models[kCloudShadows].materials = {MakeMaterial("basic", 0)};
  bank.models[kLens] = MakeLens();
  std::ranges::copy(MakeFlares(), bank.models.begin() + kFlares);
  std::ranges::copy(MakeFlareRings(), bank.models.begin() + kFlareRings);
  std::ranges::copy(MakeSearchlight(), bank.models.begin() + kSearchlight);
  std::ranges::copy(MakeBeacon(), bank.models.begin() + kBeacon);
  bank.models[kMistBank] = MakeMistBank();
  bank.models[kEmbers] = MakeEmbers();
  std::ranges::copy(MakeDebris(), std::back_inserter(bank.models));
  for (Model& model : bank.models) model.name = "common" + std::to_string(&model - bank.models.data());
  return bank;
}

const Banks kBanks{{kBank, {"skies", MakeSkies}}, {21, {"common", MakeCommonModels}}};

const Step kMotions{
    "model motions", [](Folder&) {
      using namespace title;
      for (ModelMotion& motion : modelMotions) motion = {.model = -1, .fastest = 1};
      for (int i = 0; i < kSkies; ++i) {
        ModelMotion& motion = modelMotions[i];
        motion = {.model = kBank << 16 | i, .flags = kMotionFollowsPlayer, .fastest = 1.8f};
        motion.textures[0] = {
            .followsSpeed = 1, .left = {-0.0001f, -0.0002f}, .straight = {0, -0.0003f}, .right = {0.0001f, -0.0002f}};
      }
      // There is no second texture: that it moves tells the sky of lightning.
      modelMotions[kStormStage].textures[1] = {.left = {1, 0}, .straight = {1, 0}, .right = {1, 0}};
    }};

}  // namespace
}  // namespace sample
