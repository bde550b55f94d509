// What the screen shows of the score while the player flies: his chain of hits, and the icons that he has collected.
#include <numeric>

#include "sample/layouts.h"
#include "sample/pictures.h"
#include "sample/screen_parts.h"
#include "title/game/display/score_tables.h"
#include "title/game/scores/score_task.h"
#include "title/game/session/stats_exchange.h"

namespace sample {
namespace {

/// How many hits came in a row.
Layout MakeChainLayout() {
  const ScreenParts parts(kScoreBank);
  constexpr float kX = 1110, kY = 170;
  Animations animations{Panel("chain_frame", {parts.Show(Shape::Shade, kX, kY, 210, 90)}),
                        Panel("chain_hits", {parts.Write("HITS", kX, kY + 62, 0.4f)}),
                        Panel("chain_good", {parts.Write("GOOD", kX, kY + 62, 0.5f)}),
                        Panel("chain_great", {parts.Write("GREAT", kX, kY + 62, 0.6f)}),
                        Panel("chain_badge", {parts.Show(Shape::Spark, kX, kY + 100, 260, 20)})};
  for (char digit = '0'; digit <= '9'; ++digit) {
    animations.push_back(Panel(std::string("chain_") + digit, {Figure(digit, kX, kY, 1.5f)}, 0));
  }
  return {.animations = animations};
}

/// What the player has collected, in a row over the chain.
Layout MakeIconLayout() {
  const ScreenParts parts(kScoreBank);
  Animations icons;
  for (int i = 0; i < title::kMaxIcons; ++i) {
    icons.push_back(Panel("icon_" + std::to_string(i + 1), {parts.Show(Shape::Ring, 1010 + 40.f * i, 90, 36, 36)}, 0));
  }
  return {.animations = icons};
}

const Layouts kLayouts{{0x20028, MakeChainLayout}, {0x2002B, MakeIconLayout}};

const Step kScores{"scores", [](Folder&) {
                     using namespace title;
                     for (int digit = 0; digit < 10; ++digit) {
                       std::snprintf(chainDigits[digit].text, sizeof chainDigits[digit].text, "chain_%d", digit);
                       scoreDigits[digit] = CharacterPicture(kScoreBank, char('0' + digit));
                     }
                     AddNames(iconAnimations, "icon_");
                     AddNames(popupAnimations, "pop_");
                     for (StageIcons& icons : stageIcons) icons = {{-1, -1, -1}};
                     std::iota(counterQuestions.begin(), counterQuestions.end(), 1);
                   }};

}  // namespace
}  // namespace sample
