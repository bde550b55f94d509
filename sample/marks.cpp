// The marks on what the player aims at, and on what he is to destroy.
#include "sample/events.h"
#include "sample/layouts.h"
#include "sample/pictures.h"
#include "sample/screen_parts.h"

namespace sample {
namespace {

constexpr int32_t kSize = 128;
constexpr float kMiddle = kSize / 2;

/// A ring, and a bar for each missile that is still to come.
Animation MakeLevel(int level) {
  const ScreenParts parts(kScoreBank);
  Animations content{parts.Show(Shape::Ring, kMiddle, kMiddle, 72, 72)};
  for (int i = 0; i < level; ++i) content.push_back(parts.Show(Shape::Spark, kMiddle, 106 + 7 * float(i), 56, 8));
  if (!level) content.push_back(parts.Show(Shape::Ring, kMiddle, kMiddle, 40, 40));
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
  const ScreenParts parts(kScoreBank);
  Animations content;
  for (int i = 0; i < bars; ++i) {
    content.push_back(parts.Show(Shape::Spark, kMiddle, kMiddle - 6 * float(i), width * float(i + 1) / float(bars), 8));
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
