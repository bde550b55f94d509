// Lens flares: a row of light spots between a bright point and the middle of the picture. There can be four. Whoever
// wants one asks for it in each frame.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/math/vector.h"

namespace title {

struct FlareParams {
  Vec3 position;
  std::optional<Vec3> direction;  ///< in which it shines; without one it shines everywhere
  float intensity = 1;
  float size = 1;
};
/// False for another number than 0 to 3, and without a scene.
bool FlareSubmit(int32_t flare, const FlareParams& params);

// For the objects of the scene.

void FlareListInit();
void FlareListClear();
/// Once in each update, behind all objects.
void FlareListUpdate();
void FlareListDraw();

}  // namespace title
