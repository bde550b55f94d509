/*
 * Draws each shape in red, seen from above at 45 degrees, and checks that red shows near a point
 * the shape should cover, while the pixel that Pixel() reads stays black.
 */
#include "title/engine/passes/shapes.h"

#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

using ShapesTest = RenderTest;

TEST_F(ShapesTest, AreDrawnInTheirColor) {
  // The shapes must show whichever way round their corners go.
  GfxDisable(kGfxCullFace);
  GfxMatrixMode(kGfxProjection);
  GfxOrtho(-10, 10, -10, 10, -10, 10);
  GfxMatrixMode(kGfxModelView);
  GfxRotate(45, {1, 0, 0});  // from above

  // Each covers the point that is told with it.
  const std::tuple<const char*, Shape, Vec2> shapes[] = {
      {"grid", GroundGrid{16, 16, 4, 4}, {8, 0}},
      {"ground", GroundQuad{10, 10}, {4, 0}},
      {"sphere", SphereShape{5, 16, 16}, {0, 4}},
      {"line", LineShape{{-5, 0, 0}, {5, 0, 0}}, {3, 0}},
      {"axes", AxesShape{6}, {-5, 0}},
      {"quad", QuadShape{{{1, 1, 0}, {1, 5, 0}, {5, 5, 0}, {5, 1, 0}}}, {3, 2}},
  };
  for (const auto& [name, shape, point] : shapes) {
    GfxClear(kGfxColor);
    RenderDrawShape(shape, kRed);
    // Places from -10 to 10 become pixels, with y counted from the top: (8, 0) lies at 18 / 20 of
    // the width and half the height.
    const int x = int((point.x + 10) / 20 * kScreenWidth), y = int((10 - point.y) / 20 * kScreenHeight);
    // Lines are thin, so two pixels to each side are searched as well.
    const std::vector<uint32_t> around = Pixels(x - 2, y - 2, 5, 5);
    EXPECT_THAT(around, testing::Contains(kRed)) << name;
    EXPECT_EQ(Pixel(), kBlack) << name;
  }
}

}  // namespace
}  // namespace title
