/*
 * Draws whichever shape the variant holds in a single color. RenderDrawShape switches programs and
 * texturing off first, so that neither changes the color, and std::visit then picks the Draw
 * overload for the shape. A new kind of shape needs its own overload, or the visit doesn't
 * compile.
 */
#include "title/engine/passes/shapes.h"

#include "title/engine/models/program_switches.h"
#include "title/engine/render/gfx.h"
#include "title/engine/render/global_color.h"

namespace title {
namespace {

void AddVertex(const Vec3& position) { GfxVertex3f(position.x, position.y, position.z); }

void Draw(const GroundGrid& grid) { DrawGroundGrid(grid); }
void Draw(const GroundQuad& quad) { DrawGroundQuad(quad); }
void Draw(const SphereShape& sphere) { GfxDrawSphere(sphere.radius, sphere.bands, sphere.segments); }
void Draw(const LineShape& line) {
  GfxBegin(kGfxLines);
  AddVertex(line.from);
  AddVertex(line.to);
  GfxEnd();
}
void Draw(const AxesShape& axes) {
  GfxBegin(kGfxLines);
  for (int axis = 0; axis < 3; ++axis) {
    Vec3 end{};
    // For axis 1 and a half length of 6, the line goes from (0, -6, 0) to (0, 6, 0).
    end[axis] = axes.halfLength;
    AddVertex(-end);
    AddVertex(end);
  }
  GfxEnd();
}
void Draw(const QuadShape& quad) {
  GfxBegin(kGfxQuads);
  for (const Vec3& corner : quad.corners) AddVertex(corner);
  GfxEnd();
}

}  // namespace

void RenderDrawShape(const Shape& shape, uint32_t color) {
  GfxProgramsDisable();
  GfxActiveTexture(kGfxTexture0);
  GfxDisable(kGfxTexture2D);
  GfxColorPacked(color);
  std::visit([](const auto& drawn) { Draw(drawn); }, shape);
}

}  // namespace title
