// A squadron over an archipelago, made of the sample game's models.
#pragma once

#include <numbers>
#include <optional>
#include <string>
#include <vector>

#include "gallery/scene.h"
#include "title/engine/lighting/lights.h"

namespace gallery {

struct PlacedModel {
  std::string name;  ///< in the sample game's banks
  title::Matrix place;
  Vec3 step{0, 0, 0};  ///< how far it flies in a frame
  std::optional<Vec4> tint;
};

/// Besides the sea, the sky and the sun.
struct Archipelago {
  std::vector<PlacedModel> models;
  std::vector<title::LightParams> lamps;  ///< up to two

  /// Asks for the draws of a frame, which comes so many frames after the picture of the gallery.
  void Draw(int frame) const;
};
Archipelago MakeArchipelago();

void DrawModel(const char* name, const title::Matrix& place);

/// Towards the evening sun.
constexpr Vec3 kEye{0, 170, 0}, kFocus{50, 162, -87};
constexpr float kFieldOfView = 50 * std::numbers::pi_v<float> / 180;  ///< from top to bottom
constexpr float kNearest = 2, kFarthest = 12000;

}  // namespace gallery
