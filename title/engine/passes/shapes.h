// Simple shapes in one color, drawn where the modelview matrix is. To show one in a scene:
//
//   RenderQueueDrawCustom({[] { RenderDrawShape(SphereShape{2, 16, 16}, 0xFFFF0000); }});
//
// They help to find out where something is; the game itself shows none.
#pragma once

#include <variant>

#include "title/engine/math/vector.h"
#include "title/engine/passes/ground.h"

namespace title {

struct SphereShape {
  float radius;
  int bands, segments;  ///< as GfxDrawSphere takes them
};
struct LineShape {
  Vec3 from, to;
};
/// Three lines that cross at the origin.
struct AxesShape {
  float halfLength;
};
struct QuadShape {
  Vec3 corners[4];
};
using Shape = std::variant<GroundGrid, GroundQuad, SphereShape, LineShape, AxesShape, QuadShape>;

/// `color` is 0xAARRGGBB. Afterwards neither programs nor a texture are on.
void RenderDrawShape(const Shape& shape, uint32_t color);

}  // namespace title
