// Flat faces in space: what the renderer draws of them, and what a ray finds that is sent after them.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "gallery/scene.h"

namespace gallery {

struct Face {
  Vec3 corner, right, down;  ///< its edges as they are seen from its front
  Vec4 color;

  Vec3 Normal() const;
};

/// Its axes lead from the center to three of its sides, whose colors are the brighter the more they face upwards.
struct Block {
  Vec3 center, axes[3];
  Vec4 color;
};
std::vector<Face> FacesOf(std::span<const Block> blocks);

class Camera {
 public:
  Camera(const Vec3& eye, const Vec3& center);
  /// The renderer looks through this camera from now on.
  void Use() const;

  struct Hit {
    const Face* face;
    float depth;  ///< along the camera's axis
  };
  enum class Side { Any, Front, Back };
  /// The nearest face at a place in the picture.
  std::optional<Hit> Find(std::span<const Face> faces, float x, float y, Side side = Side::Any) const;

 private:
  Vec3 eye_, center_, forward_, right_, up_;
};

void DrawFaces(std::span<const Face> faces);

}  // namespace gallery
