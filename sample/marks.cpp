// The marks on what the player aims at, and on what he is to destroy.
#include "sample/events.h"
#include "sample/layouts.h"
#include "sample/pictures.h"
#include "sample/screen_parts.h"

namespace sample {
namespace {

constexpr int32_t kSize = 128;
constexpr float kMiddle = kSize / 2;

/// Four hooks point inwards.
Painting PaintLock(float radius, const Light& light) {
  return {kSize, kSize, [=](float left, float top) -> Painting::Pixel {
            const float x = std::abs(left - kMiddle), y = std::abs(top - kMiddle), distance = std::hypot(x, y);
            const float ring = 1.8f - std::abs(distance - radius);
            const float hooks = std::min(1.8f - std::min(x, y), 5 - std::abs(distance - radius + 5));
            return Rimmed(light, std::max(ring, hooks));
          }};
}
Animation Lock(float radius) {
  const int32_t picture = PictureOf(kScoreBank, "lock" + std::to_string(int(radius)),
                                    [=] { return PaintLock(radius, kAmber); });
  return PlacePicture(picture, kSize, kSize, kMiddle, kMiddle);
}

/// Of light, with a dark rim.
Animation Stripe(float y, float width) {
  constexpr int kWidth = 64, kHeight = 12;
  const int32_t picture = PictureOf(kScoreBank, "stripe", []() -> Painting {
    return {kWidth, kHeight, [](float x, float y) -> Painting::Pixel {
              return Rimmed(kAmber, std::min(kWidth / 2 - 4 - std::abs(x - kWidth / 2), 2 - std::abs(y - kHeight / 2)));
            }};
  });
  Animation stripe = PlacePicture(picture, kWidth, kHeight, kMiddle, y);
  stripe.scaleX = width / kWidth;
  return stripe;
}

/// A ring, and a bar for each missile that is still to come.
Animation MakeLevel(int level) {
  Animations content{Lock(32)};
  for (int i = 0; i < level; ++i) content.push_back(Stripe(106 + 7 * float(i), 56));
  if (!level) content.push_back(Lock(18));
  Animation panel = Panel("level_" + std::to_string(level), content, 0);
  panel.labels.push_back({"rest_s", 20});
  panel.labels.push_back({"rest_e", 81});
  return panel;
}

Layout MakeLevels() {
  return {.width = kSize, .height = kSize, .animations = {MakeLevel(0), MakeLevel(1), MakeLevel(2), MakeLevel(3)}};
}

/// Bars above each other, the lowest one the shortest.
Animation MakeSign(const char* name, int bars, float width) {
  Animations content;
  for (int i = 0; i < bars; ++i) {
    content.push_back(Stripe(kMiddle - 7 * float(i), width * float(i + 1) / float(bars)));
  }
  return {.name = name, .end = 60, .group = content};
}

/// On those that are to be protected.
Animation MakeFriendSign() {
  return {.name = "boss_a", .end = 60, .group = {ScreenParts(kScoreBank).Write("FRIEND", kMiddle, kMiddle, 0.2f)}};
}

Layout MakeTargetSigns() {
  Layout layout{.width = kSize,
                .height = kSize,
                .animations = {MakeSign("target", 3, 48), MakeSign("range_a", 1, 48), MakeSign("range_b", 2, 64),
                               MakeFriendSign(), MakeSign("boss_b", 1, 80)}};
  for (const Animation& banner : MakeEventBanners()) layout.animations.push_back(banner);
  return layout;
}

const Layouts kLayouts{
    {0x20008, MakeLevels},
    {0x2000E, MakeTargetSigns},
};

}  // namespace
}  // namespace sample
