// The marks on what the player aims at or is to destroy, on his pursuers, and on his partner.
#include "sample/pictures.h"
#include "sample/screens/layouts.h"
#include "sample/screens/screen_parts.h"
#include "sample/stages/events.h"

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
  const int32_t picture =
      PictureOf(kScoreBank, "lock" + std::to_string(int(radius)), [=] { return PaintLock(radius, kAmber); });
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

/// The same in the middle of the screen.
Animations MakeArrow() {
  const ScreenParts parts(kScoreBank);
  Animations bars;
  for (int i = 0; i < 4; ++i) bars.push_back(parts.Show(Shape::Spark, kMiddleX, kMiddleY - 5.f * i, 10 + 12.f * i, 8));
  return bars;
}
Animation MakeMark(const std::string& name, const std::string& word) {
  return {.name = name, .end = 60, .group = {ScreenParts(kScoreBank).Write(word, kMiddleX, kMiddleY - 24, 0.3f)}};
}

/// On pursuers; and the question whether the player continues, which the title has in the same place.
Layout MakePursuerMarks() {
  const ScreenParts parts(kScoreBank);
  const Animation banner = parts.Write("CONTINUE", kMiddleX, 342, 0.7f);
  return {.width = kScreenWidth,
          .height = kScreenHeight,
          .animations = {Panel("continue", {banner}), Panel("continue_yes", {banner}), MakeMark("ally_a", "FOE"),
                         MakeMark("ally_b", "FOES"), Panel("target", MakeArrow(), 0)}};
}

/// Where a partner flies.
Layout MakePartnerMarks() {
  Animations animations;
  for (const std::string player : {"1", "2"}) {
    animations.push_back(MakeMark("mark_" + player, player + "P"));
    animations.push_back({.name = "arrow_" + player, .end = 60, .group = MakeArrow()});
  }
  return {.width = kScreenWidth, .height = kScreenHeight, .animations = animations};
}

const Layouts kLayouts{
    {title::kLayoutPursuers, MakePursuerMarks},
    {title::kLayoutLocks, MakeLevels},
    {title::kLayoutEvent, MakeTargetSigns},
    {title::kLayoutPartner, MakePartnerMarks},
};

}  // namespace
}  // namespace sample
