/*
 * Computes a controller's picture pixel by pixel from depths, which are positive inside a shape
 * and negative outside. The larger of two depths joins shapes. Parts are laid on one after
 * another, so triggers and shoulders must come before the body that overlaps them, and sticks,
 * cross and buttons after it. The caller's lights reach the triggers and sticks; the rest has
 * fixed ones.
 */
#include "sample/screens/controller.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

namespace sample {
namespace {

constexpr Light kBody{0.16f, 0.17f, 0.24f}, kDark{0.03f, 0.03f, 0.06f};

/// How far inside a disc or a bar a point lies.
float InDisc(float x, float y, float middleX, float middleY, float radius) {
  return radius - std::hypot(x - middleX, y - middleY);
}
float InBar(float x, float y, float middleX, float middleY, float halfWidth, float halfHeight) {
  return std::min(halfWidth - std::abs(x - middleX), halfHeight - std::abs(y - middleY));
}

}  // namespace

Painting PaintController(const ControllerLights& lights) {
  return {int(kControllerWidth), int(kControllerHeight), [=](float x, float y) -> Painting::Pixel {
            // Mirrors the picture about its middle: x = 96 and x = 304 both give 104, so one shape
            // makes a pair.
            const float side = std::abs(x - 200);
            const float body = std::max({InBar(x, y, 200, 108, 118, 56), InDisc(side, y, 104, 112, 66),
                                         InDisc(side, y, 138, 178, 44) - 0.1f * std::abs(side - 138)});
            const float trigger = InBar(side, y, 104, 36, 34, 16), shoulder = InBar(side, y, 100, 58, 44, 7);
            Painting::Pixel pixel{kControllerPart, 0};
            const auto add = [&pixel](float depth, const Light& light) {
              const float cover = Ramp(-1, 1, depth);
              // The larger cover stays, so a part's soft edge cuts no hole into what lies beneath.
              pixel = {Mix(pixel.light, light, cover), std::max(pixel.cover, cover)};
            };
            add(trigger, lights.triggers);
            add(shoulder, kControllerPart * 0.6f);
            add(body, kBody * (1.2f - 0.004f * y));
            for (const auto& [stickX, stickY, light] :
                 {std::tuple{112.f, 96.f, lights.leftStick}, std::tuple{244.f, 150.f, lights.rightStick}}) {
              // The smaller disc on top leaves a dark ring 27 - 19 = 8 wide.
              add(InDisc(x, y, stickX, stickY, 27), kDark);
              add(InDisc(x, y, stickX, stickY, 19), light);
            }
            add(std::max(InBar(x, y, 156, 150, 20, 6), InBar(x, y, 156, 150, 6, 20)), kControllerPart);
            for (const auto& [buttonX, buttonY] : {std::pair{288, 72}, {288, 120}, {264, 96}, {312, 96}}) {
              add(InDisc(x, y, float(buttonX), float(buttonY), 11), kControllerPart);
            }
            return pixel;
          }};
}

}  // namespace sample
