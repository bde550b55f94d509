// Effects made of particles, as the title draws them.
#pragma once

#include <span>

#include "gallery/scene.h"

namespace gallery {

/// Kinds that belong together.
struct Particles;
struct ParticlePicture {
  const char* name;
  std::span<const Particles> kinds;
};
/// All kinds that the sample game shows.
std::span<const ParticlePicture> ParticlePictures();

Picture Draw(const ParticlePicture& picture);

}  // namespace gallery
