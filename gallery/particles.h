// Effects made of particles, as the title draws them.
#pragma once

#include "gallery/scene.h"

namespace gallery {

/// Those that the sample game shows, each at three moments of its life.
Picture DrawParticles();

}  // namespace gallery
