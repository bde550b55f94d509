/*
 * Draws through the view functions and checks single pixels: which side things appear on, and
 * which sphere sizes are refused.
 */
#include "title/engine/render/view_transforms.h"

#include "title/engine/render/render_test_util.h"

namespace title {
namespace {

class ViewTransformsTest : public RenderTest {};

TEST_F(ViewTransformsTest, LookAtWhatIsDrawn) {
  GfxMatrixMode(kGfxProjection);
  GfxOrtho2D(-10, 10, -10, 10);
  GfxMatrixMode(kGfxModelView);
  // From the right: what lies towards z is on the left.
  GfxLookAt({0.5f, 0, 0}, {0, 0, 0}, {0, 1, 0});
  GfxBegin(kGfxQuads);
  GfxColor4f(1, 0, 0, 1);
  // Seen from +x, side is (0, 0, -1), so z from 0 to 5 lands at -5 to 0 of the 20 units across.
  // That is 1/4 to 1/2 of the screen, with 3/8 in its middle; a mirrored view would fill 5/8.
  for (const Vec2& corner : {Vec2{5, 5}, Vec2{5, -5}, Vec2{0, -5}, Vec2{0, 5}}) GfxVertex3f(0, corner.y, corner.x);
  GfxEnd();
  EXPECT_EQ(Pixel(kScreenWidth * 3 / 8, kScreenHeight / 2), kRed);
  EXPECT_EQ(Pixel(kScreenWidth * 5 / 8, kScreenHeight / 2), kBlack);
}

TEST_F(ViewTransformsTest, DrawSpheresOfLimitedSize) {
  GfxMatrixMode(kGfxProjection);
  GfxOrtho(-2, 2, -2, 2, -2, 2);
  const auto isDrawn = [this](int bands, int segments) {
    GfxClear(kGfxColor);
    GfxDrawSphere(1, bands, segments);
    const uint32_t center = Pixel(kScreenWidth / 2, kScreenHeight / 2);
    // Radius 1 in a view from -2 to 2 begins at a quarter of the width, so 8 pixels further left
    // stays black.
    EXPECT_EQ(Pixel(kScreenWidth / 4 - 8, kScreenHeight / 2), kBlack);
    return center != kBlack;
  };
  GfxColor4f(1, 1, 1, 1);
  EXPECT_TRUE(isDrawn(32, 32));
  EXPECT_FALSE(isDrawn(33, 32));
  EXPECT_FALSE(isDrawn(65536, 65536));
  EXPECT_FALSE(isDrawn(1, 32));
}

}  // namespace
}  // namespace title
