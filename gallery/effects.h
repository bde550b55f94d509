// Pictures of the screen effects, each over the same scene.
#pragma once

#include "gallery/scene.h"
#include "title/pipeline/screen_fx.h"

namespace gallery {

struct Effect {
  const char* name;
  title::ScreenFxDesc request;
};
extern const Effect kPlainScene;
/// Each is seen in its middle.
std::span<const Effect> Effects();

Picture Draw(const Effect& effect);

}  // namespace gallery
