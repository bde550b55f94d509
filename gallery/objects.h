// The objects of the scene that aren't effects themselves: bursts, splashes, and models that shine.
#pragma once

#include "gallery/scene.h"

namespace gallery {

Picture DrawBursts();
Picture DrawObjects();  ///< the others

}  // namespace gallery
