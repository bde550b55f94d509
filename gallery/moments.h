// Pictures of what comes and goes before the camera, each thing at three moments of its life.
#pragma once

#include <functional>
#include <span>

#include "gallery/scene.h"
#include "title/engine/world/display_object.h"

namespace gallery {

/// Called in each frame of a life, from 0 on.
using Life = std::function<void(int age)>;

struct Shown {
  float size;  ///< metres that its cell is high
  int frames;  ///< up to the last picture
  /// Begins it at a place where x leads to the right, y up, and z to the camera.
  std::function<Life(const title::Matrix& place)> begin;
};

constexpr int kMostShown = 24;
/// In three columns, one below the other.
Picture DrawMoments(std::span<const Shown> shown);

/// Nothing of the objects is left for the next picture.
void ClearScene();

}  // namespace gallery
