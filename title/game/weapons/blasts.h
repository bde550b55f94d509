// The blasts of what was destroyed: spheres that grow for a while, and destroy what they reach.
#pragma once

#include <cstdint>
#include <optional>

#include "title/engine/math/shapes.h"

namespace title {

/// Their task.
void SkwvCreate();

constexpr int32_t kAnyGroup = -1;

struct BlastParams {
  Vec3 center;
  int32_t group;  ///< the entries that it reaches, by their link
  int32_t player;
  float size;
  bool facesCamera;
};
/// False when there are 64.
bool SkwvSpawn(const BlastParams& params);
/// The player whose blast reaches a sphere. Nothing when none does.
std::optional<int32_t> SkwvFindHit(const Sphere& sphere, int32_t group = kAnyGroup);

}  // namespace title
