// What lies over the flight that explains the game: captions, the controller's moves, and examples.
#pragma once

#include <cstdint>

#include "title/engine/sprites/sprite_anim.h"

namespace title {

constexpr int kDemoOverlays = 4;
using DemoOverlays = Sprite[kDemoOverlays];

/// Once for each frame of the flight, counted from 1.
void DemoOverlaysStep(DemoOverlays& sprites, int32_t frame);

}  // namespace title
