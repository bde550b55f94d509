// While the game starts, a jet flies through the title's name and cuts it in two.
#include <cmath>

#include "sample/dusk.h"
#include "sample/layouts.h"
#include "sample/pictures.h"
#include "title/transform/draw2d.h"

namespace sample {
namespace {

constexpr float kLast = 180;     // frame
constexpr float kArrival = 132;  // frame in which the jet is where it stays
constexpr float kX = 985, kY = 221.5f;
constexpr float kWay = 1150, kSlope = -0.183f;
constexpr float kSpeed = 2 * kWay / kArrival;  // pixels for each frame, at first

/// The jet's way, with something that is `ahead` of its engines.
Track FlightX(float ahead = 0) { return {{0, kX + ahead - kWay, kSpeed}, {kArrival, kX + ahead}}; }
Track FlightY() {
  return {{0, kY - kWay * kSlope, kSpeed * kSlope}, {kArrival, kY}, {kArrival + 24, kY - 2}, {kLast, kY}};
}

Animation Mist(float x) {
  constexpr float kDrift = 14 / 60.f;
  return {.images = {kMist}, .x = {{0, x, kDrift}, {kLast, x + kLast * kDrift, kDrift}}, .y = 60};
}

/// Shows the animation before it on one side of the jet only: where the jet has been, or on the other one.
Animation CutAtJet(bool isBehind) {
  return {.images = {kWipe}, .isMask = true, .pivotX = 8, .x = FlightX(60), .scaleX = isBehind ? 2 : -2, .scaleY = 45};
}

}  // namespace

std::vector<Layout> MakeTitleLayouts() {
  constexpr float kLogoX = 24, kLogoY = 206, kTextLeft = 300, kTextRight = 980, kTextY = 664;
  const float climb = std::atan(kSlope) * 57.29578f;
  const Animation cutLogo{.images = {kCutLogo}, .x = kLogoX, .y = kLogoY};
  Animation shine = cutLogo;
  shine.blend = title::kDraw2DBlendGlow;
  const Animation gleam{.images = {kGleam}, .isMask = true, .x = {{0, -700, 10}, {kLast, 1100, 10}}, .y = kLogoY};
  const Track textOpacity{{30, 0}, {60, 1}};
  const Animation startUp{
      .name = "start_up",
      .labels = {{"start", 0}, {"start_2", 0}, {"end", kLast + 1}},
      .group = {{.name = "n_text_left", .x = kTextLeft, .y = kTextY, .opacity = textOpacity},
                {.name = "n_text_right", .x = kTextRight, .y = kTextY, .opacity = textOpacity},
                {.images = {kTitlePanel},
                 .pivotX = 32,
                 .pivotY = 32,
                 .x = (kTextLeft + kTextRight) / 2,
                 .y = kTextY,
                 .scaleX = 30,
                 .scaleY = 1.25f,
                 .opacity = {{30, 0}, {60, 0.55f}}},
                {.images = {kJet},
                 .pivotX = 45,
                 .pivotY = 140,
                 .x = FlightX(),
                 .y = FlightY(),
                 .scaleX = 0.8f,
                 .scaleY = 0.8f},
                shine,
                gleam,
                cutLogo,
                CutAtJet(true),
                {.images = {kLogo}, .x = kLogoX, .y = kLogoY},
                CutAtJet(false),
                {.images = {kTrail}, .pivotX = 1040, .pivotY = 32, .x = FlightX(), .y = FlightY(), .rotation = climb},
                Mist(0),
                Mist(-kScreenWidth),
                {.images = {kDusk}}}};
  const Layout layout{.width = kScreenWidth, .height = kScreenHeight, .end = kLast, .animations = {startUp}};
  return {layout, layout};  // the second one is for other regions
}

}  // namespace sample
