/*
 * Draws a line grid and a filled quad at height 0, centred on the origin, from the sizes that
 * callers pass in.
 */
#include "title/engine/passes/ground.h"

#include "title/engine/render/gfx.h"

namespace title {

namespace {

const Constant<float> kGridLineWidth{0x820030C4, 0.2f};

/// Calls `draw` with the place of each line but the one in the middle.
template <class Draw>
void ForEachGridLine(float size, int cells, Draw&& draw) {
  // Size 10 with 4 or 5 cells gives half = 2 and the places -5, -2.5, 2.5 and 5. With fewer than 2
  // cells nothing is drawn, and the division by zero isn't reached.
  const int half = cells / 2;
  for (int i = 0; i <= 2 * half; ++i) {
    if (i != half) draw(i * (size / (2 * half)) - size / 2);
  }
}

}  // namespace

void DrawGroundGrid(const GroundGrid& grid) {
  const float right = grid.width / 2, back = grid.depth / 2;
  GfxLineWidth(kGridLineWidth);
  GfxBegin(kGfxLines);
  ForEachGridLine(grid.width, grid.columns, [back](float x) {
    GfxVertex3f(x, 0, -back);
    GfxVertex3f(x, 0, back);
  });
  ForEachGridLine(grid.depth, grid.rows, [right](float z) {
    GfxVertex3f(-right, 0, z);
    GfxVertex3f(right, 0, z);
  });
  GfxEnd();
  GfxLineWidth(1);
}

void DrawGroundQuad(const GroundQuad& quad) {
  // The factor 0.5f keeps the half of odd whole numbers: 5 gives 2.5.
  const float right = quad.width * 0.5f, back = quad.depth * 0.5f;
  const Vec2 corners[] = {{-right, -back}, {-right, back}, {right, back}, {right, -back}};
  GfxBegin(kGfxQuads);
  for (const Vec2& corner : corners) {
    GfxNormal3f(0, 1, 0);
    GfxVertex3f(corner.x, 0, corner.y);
  }
  GfxEnd();
}

}  // namespace title
