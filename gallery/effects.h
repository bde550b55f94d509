// Pictures of the archipelago: as it is, and with each of the screen effects.
#pragma once

#include <functional>

#include "gallery/archipelago.h"
#include "title/engine/screen_effects/screen_fx.h"

namespace gallery {

struct Effect {
  const char* name;
  title::ScreenFxDesc request;
};
extern const Effect kPlainScene;
/// Each is seen in its middle.
std::span<const Effect> Effects();

Picture Draw(const Effect& effect);
Picture Draw(const Effect& effect, const Archipelago& scene);
/// `draw` asks for the draws of a frame, as Archipelago::Draw does.
Picture Draw(const Effect& effect, const std::function<void(int frame)>& draw);

}  // namespace gallery
