// A sunrise behind a window with colored panes.
#include <cmath>
#include <numbers>

#include "gallery/scenes.h"
#include "gallery/shapes.h"

using namespace title;

namespace gallery {
namespace {

// Eight panes and nine bars fill 8 * 151 + 9 * 8 = 1280 pixels across, four panes and five bars 4
// * 170 + 5 * 8 = 720 down.
constexpr int kColumns = 8, kRows = 4, kPaneWidth = 151, kPaneHeight = 170, kBar = 8;
const Vec4 kLead{0.09f, 0.08f, 0.11f, 1};

constexpr int kRays = 32;
constexpr float kSunX = 640, kSunY = 470, kSunRadius = 120, kRayLength = 1000;
const Vec4 kSun{1, 0.86f, 0.48f, 1}, kBrightRay{0.98f, 0.62f, 0.38f, 1}, kDarkRay{0.86f, 0.40f, 0.36f, 1};

struct Pane {
  int left, top;
  Vec4 tint;
};
// A step to the next column moves the hue by 3/11 of the circle, a step down by 5/11, so neighbors
// differ: column 1, row 2 gives 13 % 11 = 2, or 2/11 of a turn.
Pane PaneAt(int column, int row) {
  const Vec4 white{1, 1, 1, 1};
  return {kBar + column * (kPaneWidth + kBar), kBar + row * (kPaneHeight + kBar),
          Mix(white, Rainbow((column * 3 + row * 5) % 11 / 11.f), 0.35f)};
}

// Each ray is one triangle from the sun's center, and the disc comes last to cover the point where
// they meet.
void DrawSunrise(const Vec4& tint) {
  GfxBegin(kGfxTriangles);
  for (int ray = 0; ray < kRays; ++ray) {
    const Vec4 color = Multiply(ray % 2 ? kBrightRay : kDarkRay, tint);
    GfxColor4f(color.x, color.y, color.z, 1);
    GfxVertex3f(kSunX, kSunY, 0);
    for (int side : {0, 1}) {
      const float angle = 2 * std::numbers::pi_v<float> * (ray + side) / kRays;
      GfxColor4f(color.x, color.y, color.z, 1);
      GfxVertex3f(kSunX + kRayLength * std::cos(angle), kSunY + kRayLength * std::sin(angle), 0);
    }
  }
  GfxEnd();
  DrawDisc({kSunX, kSunY}, kSunRadius, Multiply(kSun, tint));
}

void DrawScissor() {
  DrawBox(kWholePicture, kLead);
  GfxEnable(kGfxScissorTest);
  for (int row = 0; row < kRows; ++row) {
    for (int column = 0; column < kColumns; ++column) {
      const Pane pane = PaneAt(column, row);
      GfxScissor(pane.left, pane.top, kPaneWidth, kPaneHeight);
      DrawSunrise(pane.tint);
    }
  }
}

Vec4 LookAtScissor(float x, float y) {
  // Every pane is counted together with the bar before it. In the last bar x = 1275 gives column
  // 8, whose pane would begin at 1280, so Contains fails and the bar's color is returned.
  const Pane pane = PaneAt(int(x) / (kPaneWidth + kBar), int(y) / (kPaneHeight + kBar));
  if (!Box{float(pane.left), float(pane.top), kPaneWidth, kPaneHeight}.Contains(x, y)) return kLead;
  if (std::hypot(x - kSunX, y - kSunY) < kSunRadius) return Multiply(kSun, pane.tint);
  // The added turn makes the angle positive, so that int() rounds down on both sides. It shifts
  // the count by 32 rays, an even number, which keeps light and dark in place.
  const float turn = std::atan2(y - kSunY, x - kSunX) / (2 * std::numbers::pi_v<float>)+1;
  return Multiply(int(turn * kRays) % 2 ? kBrightRay : kDarkRay, pane.tint);
}

}  // namespace

const Scene kScissor{"scissor", DrawScissor, LookAtScissor};

}  // namespace gallery
