// Pictures of what lies around the camera or on the ground: the same view at three moments, side by side.
#pragma once

#include <functional>
#include <span>

#include "gallery/moments.h"
#include "gallery/scene.h"

namespace gallery {

struct Take {
  const char* name;
  int frames;  ///< from one picture to the next
  Vec3 eye, focus;
  std::function<Life()> begin;
};
std::span<const Take> Takes();

/// The middle of each picture, from left to right.
Picture Draw(const Take& take);

}  // namespace gallery
