// The choice of a stage that was reached, and of the icons to fly there with.
#include <cmath>

#include "sample/pictures.h"
#include "sample/screens/chart.h"
#include "sample/screens/layouts.h"
#include "sample/screens/screen_parts.h"
#include "sample/stages/dusk.h"
#include "sample/texts.h"

namespace sample {
namespace {

constexpr int kBank = 6, kMostIcons = 6;
constexpr float kLockX = 1070;

Painting PaintLock(bool isOpen) {
  constexpr int kSize = 56;
  return {kSize, kSize, [=](float pixelX, float pixelY) -> Painting::Pixel {
            const float x = pixelX * 2 / kSize - 1, y = pixelY * 2 / kSize - 1;
            // Depths are positive inside a part. The smaller of two depths is what the parts
            // share, the larger joins them, and a negated one cuts its part out. The body reaches
            // from -0.5 to 0.5 across and from -0.06 to 0.66 down.
            const float body = std::min(0.5f - std::abs(x), 0.36f - std::abs(y - 0.3f));
            const float hole =
                std::max(0.1f - std::hypot(x, y - 0.24f), std::min(0.05f - std::abs(x), 0.2f - std::abs(y - 0.36f)));
            // The open bow sits 0.1 further right and 0.2 higher than the closed one.
            const float bowX = isOpen ? x - 0.1f : x, bowY = y + (isOpen ? 0.3f : 0.1f);
            // Above its centre the bow is half a ring of radius 0.34. Below it the height counts
            // as 0, so only the distance to the side matters and the ring goes on as two straight
            // legs, which end at 0.2.
            const float bow = std::min(0.08f - std::abs(std::hypot(bowX, std::min(bowY, 0.f)) - 0.34f), 0.2f - bowY);
            // When open, this takes away the left leg, as only points right of the bow's middle or
            // above its centre remain. When closed, 1 is more than the bow's depth can reach and
            // so changes nothing.
            const float gap = isOpen ? std::max(x - 0.1f, -bowY) : 1;
            const float depth = std::max(std::min(body, -hole), std::min(bow, gap));
            const Light light = isOpen ? Light{0.3f, 3, 5} : Light{6, 1.6f, 0.3f};
            // The cover begins further out than the colour, which leaves a dark rim around the
            // lock.
            return {Mix(Light{0.01f, 0.01f, 0.03f}, light, Ramp(-0.02f, 0.03f, depth)), Ramp(-0.1f, -0.04f, depth)};
          }};
}
/// Marks the stages that can be chosen.
Painting PaintReached() {
  constexpr int kSize = 24;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            const float distance = std::hypot(x - kSize / 2, y - kSize / 2);
            return {Mix(Light{9, 6, 2}, Light{5, 1.2f, 0.1f}, distance / 9), Ramp(9, 6, distance)};
          }};
}

const Pictures kPictures{{title::kPictureLockedStage, {[] { return PaintLock(false); }}},
                         {title::kPictureOpenStage, {[] { return PaintLock(true); }}},
                         {title::kPictureReachedStage, {PaintReached}}};

Layout MakeLayout() {
  const ScreenParts parts(kBank);
  const auto lock = Node("n_lock", kLockX, kChartY);

  Animations stages{lock, parts.Write("CHOOSE A STAGE", 360, 74, 0.62f)};
  // The names count from 1: the first place on the chart belongs to n_stage_1.
  for (int i = 0; i < kChartStages; ++i) {
    const auto [x, y] = PlaceOnChart(i);
    stages.push_back(Node("n_stage_" + std::to_string(i + 1), x, y));
  }
  // Without a slide the map only fades, so the nodes keep to their places on the chart while it
  // opens.
  Animation map = Panel("stage_map", std::move(stages), 0);
  // Coming back plays the same frames as the opening, from 0 to 21.
  map.labels.push_back({"back_s", 0});
  map.labels.push_back({"back_e", 21});

  // Each number from 0 to 6 gets ten frames of one animation, so the title shows a number by
  // playing the stretch with its label.
  Animation count{.name = "icon_count", .end = 10 * (kMostIcons + 1)};
  for (int icons = 0; icons <= kMostIcons; ++icons) {
    const float start = 10 * float(icons);
    Animation digit = parts.Write(std::to_string(icons), 0, 0, 0.8f);
    // The digit 3 starts at 30, is fully seen from 31 to 38 and is gone at 39. Its labels, 32 and
    // 37, lie inside that time, so no neighbour shows through.
    digit.opacity = {{0, icons ? 0.f : 1.f}, {start + 1, 1}, {start + 8, 1}, {start + 9, 0}};
    // Holds the digit invisible until its start. Without this key it would fade in slowly from
    // frame 0 on, over the digits before it. The 0 is seen from the first frame and needs none.
    if (icons) digit.opacity.keys.insert(digit.opacity.keys.begin() + 1, {start, 0});
    count.group.push_back(digit);
    count.labels.push_back({"icons_" + std::to_string(icons) + "_s", start + 2});
    count.labels.push_back({"icons_" + std::to_string(icons) + "_e", start + 7});
  }

  return {
      .animations = {map, count,
                     Panel("icon_panel",
                           {lock, Node("n_icons", kMiddleX + 90, 400), parts.Write("STARS", kMiddleX - 110, 400, 0.7f),
                            parts.Show(Shape::Shade, kMiddleX, 400, 560, 120)}),
                     Panel("waiting", {Node("n_message", 1170, 668), parts.Show(Shape::Shade, 950, 688, 560, 48)})}};
}

const Layouts kLayouts{{title::kLayoutStageChoice, MakeLayout}};

// In a help text of two lines, the second one begins with \2 again.
const Texts kTexts{
    {title::kTextStageChoiceHelp,
     {"\2Start with a stage that you have reached.", "\2Beginne mit einem Abschnitt, den du erreicht hast."}},
    {title::kTextStageChoice, {"Choose a stage", "Abschnitt wählen"}},
    {title::kTextIconsHelp,
     {"\2The more stars you bring along,\n\2the more enemies wait for you.",
      "\2Je mehr Sterne du mitbringst,\n\2desto mehr Gegner warten auf dich."}},
    {title::kTextPlayAgain, {"Once again", "Noch einmal"}},
    {title::kTextOtherStage, {"Another stage", "Anderer Abschnitt"}},
    {title::kTextBackToMenu, {"Back to the menu", "Zurück zum Menü"}},
};

}  // namespace
}  // namespace sample
