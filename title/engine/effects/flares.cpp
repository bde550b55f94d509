/*
 * Keeps four slots that callers fill by number. An update turns a request into a place on the
 * screen and a brightness, and a draw then lays the spot models along the line from the light
 * through the middle of the picture. A request holds for one update, so a slot that isn't asked
 * for again goes dark. The order is therefore submit, update, draw. Between FlareListClear and the
 * next FlareListInit, requests are refused and the other two do nothing.
 */
#include "title/engine/effects/flares.h"

#include <algorithm>
#include <array>
#include <numbers>

#include "title/engine/core/display.h"
#include "title/engine/math/angle.h"
#include "title/engine/math/math.h"
#include "title/engine/passes/render_queue.h"
#include "title/engine/render/global_color.h"
#include "title/engine/world/matrix_stack.h"
#include "title/engine/world/projection.h"
#include "title/engine/world/view.h"

namespace title {
namespace {

constexpr float kMargin = 100;                                    // beyond the picture's edge, in pixels
constexpr float kWidestAngle = std::numbers::pi_v<float> * 0.4f;  // from there on nothing is left of the light
constexpr float kDepth = -4;                                      // of the spots: nothing flies before them

/// On the way from the light to the middle of the picture, which is at 1.
struct Spot {
  int32_t model;
  float place;
};
constexpr Spot kSpots[] = {{0x150001, 0},     {0x150002, 0},     {0x150003, 0.25f}, {0x150004, 0.4f},
                           {0x150005, 0.55f}, {0x150006, 0.7f},  {0x150007, 0.85f}, {0x150008, 1.1f},
                           {0x150009, 1.25f}, {0x15000A, 1.4f},  {0x15000B, 1.55f}, {0x15000C, 1.7f},
                           {0x15000D, 1.85f}, {0x150020, 0},     {0x150021, 0.48f}, {0x150022, 0.92f},
                           {0x150023, 1.32f}, {0x150024, 1.62f}, {0x150025, 2.1f}};

struct Flare {
  bool isAsked, isShown;
  FlareParams params;
  float brightness;
  Vec2 place;  ///< on the screen plane
};
std::array<Flare, 4> flares;
bool isEnabled = false;

/// How much of the light is seen under an angle.
float LightAt(float angle) { return 1 - std::min(angle, kWidestAngle) / kWidestAngle; }

// Sets the brightness to 0 first, so that an early return leaves a flare that the draw skips.
void FlareEntryUpdate(Flare& flare) {
  const auto& [position, direction, intensity, size] = flare.params;
  const Vec3 place = ViewProjectPoint(position).point;
  flare.place = {place.x, place.y};
  flare.brightness = 0;
  // The view looks along negative z. Written as a negation, the test also turns away a depth that
  // is NaN.
  if (!(place.z < 0)) return;
  if (std::abs(place.x) > DisplayGetWidth() / 2 + kMargin || std::abs(place.y) > DisplayGetHeight() / 2 + kMargin) {
    return;
  }
  const Vec3 way = position - ViewGetPosition();
  float light = LightAt(VecAngleBetween(ViewGetDirection(), way));
  // The mean of both angles: a light straight ahead that shines away from the viewer still gets (1
  // + 0) / 2 = 0.5.
  if (direction) light = (light + LightAt(VecAngleBetween(*direction, -way))) / 2;
  flare.brightness = intensity * light;
}

Vec4 savedColor;

void FlareDrawElement(const Flare& flare, const Spot& spot, float alpha) {
  const float focalLength = ViewGetFocalLength();
  // The width of a pixel at the spots' depth: a focal length of 400 gives 4 / 400 = 0.01.
  const float pixel = focalLength < kMathEpsilon ? 1 : -kDepth / focalLength;
  // The middle of the picture is the origin, so a spot at 0.25 keeps 0.75 of the light's offset,
  // and one at 2.1 gets -1.1 of it, on the opposite side.
  const Vec2 place = flare.place * (1 - spot.place);
  Matrix turned = ViewGetCameraMatrix();
  // Without its translation the camera's matrix only turns the spot to face the viewer.
  for (int row = 0; row < 3; ++row) turned[row][3] = 0;
  MatrixPush();
  MatrixTranslate(ViewUnprojectPoint({place.x, place.y, kDepth}));
  MatrixMultiply(turned);
  MatrixScale({flare.params.size * pixel, flare.params.size * pixel, 1});
  MatrixSubmit();
  // The callbacks run when the queue is drawn, so alpha is captured by value.
  RenderSetPreDrawCallback([alpha] {
    savedColor = RenderGetGlobalColor();
    RenderApplyColorMul({1, 1, 1, alpha});
  });
  RenderSetPostDrawCallback([] { GfxSetGlobalColor(savedColor); });
  RenderDrawModelById(spot.model);
  MatrixPop();
}

}  // namespace

void FlareListInit() {
  flares = {};
  isEnabled = true;
}
void FlareListClear() {
  flares = {};
  isEnabled = false;
}

bool FlareSubmit(int32_t flare, const FlareParams& params) {
  if (!isEnabled || flare < 0 || flare >= std::ssize(flares)) return false;
  flares[flare].params = params;
  flares[flare].isAsked = true;
  return true;
}

void FlareListUpdate() {
  if (!isEnabled) return;
  const bool isPushed = ViewPush(kMainView);
  for (Flare& flare : flares) {
    // Takes the request and clears it in one step.
    flare.isShown = std::exchange(flare.isAsked, false);
    if (flare.isShown) FlareEntryUpdate(flare);
  }
  if (isPushed) ViewPop();
}

void FlareListDraw() {
  if (!isEnabled) return;
  const bool isPushed = ViewPush(kMainView);
  RenderSetPassMask(1 << kSceneFlares);
  for (const Flare& flare : flares) {
    if (!flare.isShown || flare.brightness <= kMathEpsilon) continue;
    for (const Spot& spot : kSpots) FlareDrawElement(flare, spot, flare.params.intensity * flare.brightness);
  }
  RenderSetPassMask(1 << kSceneMain);
  if (isPushed) ViewPop();
}

}  // namespace title
