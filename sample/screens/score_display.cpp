// What the screen shows of the score while the player flies: his chain of hits, and the icons that he has collected.
#include <cmath>
#include <numeric>

#include "sample/pictures.h"
#include "sample/screens/badges.h"
#include "sample/screens/layouts.h"
#include "sample/screens/lettering.h"
#include "sample/screens/screen_parts.h"
#include "sample/tables.h"
#include "title/game/display/score_tables.h"
#include "title/game/scores/score_task.h"
#include "title/game/session/stats_exchange.h"

namespace sample {
namespace {

/// There at once: it opens anew with each hit.
Animation Sign(const std::string& name, const Animation& content) {
  Animation sign = Panel(name, {content}, 0);
  sign.opacity = {{0, 1}, {80, 1}, {95, 0}};
  return sign;
}

/// How many hits came in a row.
Layout MakeChainLayout() {
  const ScreenParts parts(kScoreBank);
  constexpr float kX = 1110, kY = 170, kWordY = kY + 52, kPlateY = kY + 22;
  // The plate closes when its loop ends, so the loop is short.
  Animation plate = Panel("chain_frame", {parts.Show(Shape::Shade, kX, kPlateY, 250, 130)});
  plate.labels = {{"in_s", 0}, {"in_e", 21}, {"loop_s", 20}, {"loop_e", 24}, {"out_s", 80}, {"out_e", 96}};
  Animations animations{plate, Sign("word_hits", parts.Write("HITS", kX, kWordY, 0.4f)),
                        Sign("word_good", parts.Write("GOOD", kX, kWordY, 0.5f)),
                        Sign("word_great", parts.Write("GREAT", kX, kWordY, 0.55f)),
                        Panel("chain_badge", {parts.Show(Shape::Spark, kX, kY + 100, 260, 20)})};
  for (char digit = '0'; digit <= '9'; ++digit) {
    animations.push_back(Sign(std::string("chain_") + digit, Figure(digit, kX, kY, 1.5f)));
  }
  return {.animations = animations};
}

/// What the player has collected, in a row over the chain.
Layout MakeIconLayout() {
  const int32_t star = PictureOf(kScoreBank, "star", [] { return PaintBadge(Emblem::Star, Metal::Gold); });
  Animations icons;
  for (int i = 0; i < title::kMaxIcons; ++i) {
    icons.push_back(Panel("icon_" + std::to_string(i + 1),
                          {PlacePicture(star, kBadgeSize, kBadgeSize, 1010 + 40.f * i, 105, 0.6f)}, 0));
  }
  return {.animations = icons};
}

/// The digits of the score stand on a dark band with a bright edge. They overlap a little: there the band of one fades
/// out as that of the next one comes.
int32_t ScoreFigure(char digit) {
  constexpr int kWidth = 30, kHeight = 48;
  constexpr float kSpacing = 24, kOverlap = kWidth - kSpacing, kLine = 3, kScaleX = 0.235f, kScaleY = 0.34f, kRim = 9;
  return PictureOf(kScoreBank, std::string("score ") + digit, [digit]() -> Painting {
    return {kWidth, kHeight, [digit](float x, float y) -> Painting::Pixel {
              const bool isLine = y > kHeight - kLine;
              const float share = std::min({x / kOverlap, (kWidth - x) / kOverlap, 1.f});
              const float band = (1 - std::pow(isLine ? 0.04f : 0.3f, share)) * Ramp(0, 3, y);
              const float depth = DepthInText({&digit, 1}, (x - 2) / kScaleX, (y - 5) / kScaleY);
              const Light below = isLine ? Light{1.5f, 0.42f, 0.07f} : Light{0.012f, 0.01f, 0.035f};
              const float rim = Ramp(-kRim, -2, depth);
              return {Mix(Mix(below, Light{}, rim), kWhite, Ramp(-2, 2, depth)), std::max(band, rim)};
            }};
  });
}

const Layouts kLayouts{{title::kLayoutChain, MakeChainLayout}, {title::kLayoutIcon, MakeIconLayout}};

// Before "pictures", which writes them.
const Step kFigures{"figures of the score", [](Folder&) {
                      for (int digit = 0; digit < 10; ++digit)
                        title::scoreDigits[digit] = ScoreFigure(char('0' + digit));
                    }};

const Step kWords{"words under the hits", [](Folder&) {
                    AddNamesInCode(0x82027224, {"word_hits", "word_good", "word_great"});
                  }};
const Step kScores{"scores", [](Folder&) {
                     using namespace title;
                     for (int digit = 0; digit < 10; ++digit) {
                       std::snprintf(chainDigits[digit].text, sizeof chainDigits[digit].text, "chain_%d", digit);
                     }
                     AddNames(iconAnimations, "icon_");
                     AddNames(popupAnimations, "pop_");
                     for (StageIcons& icons : stageIcons) icons = {{-1, -1, -1}};
                     std::iota(counterQuestions.begin(), counterQuestions.end(), 1);
                   }};

}  // namespace
}  // namespace sample
