// The question whether a player who has lost all his aircraft continues, and what follows if he doesn't.
#include "sample/pictures.h"
#include "sample/screens/chart.h"
#include "sample/screens/layouts.h"
#include "sample/screens/logo.h"
#include "sample/screens/screen_parts.h"

namespace sample {
namespace {

/// Turns once in a second.
Animation Turning(Animation ring) {
  // 600 degrees in 100 frames are 6 in each, the same as the third value, so 60 frames make a full
  // turn.
  ring.rotation = {{0, 0, 6}, {100, 600, 6}};
  return ring;
}

/// Darkens the game, but not the chart of the stages.
Animation ContinueVeil() {
  // Painted at an eighth of the screen's size, which is enough for so soft a picture, and enlarged
  // when placed.
  constexpr int kScale = 8;
  const int32_t picture = PictureOf(kScoreBank, "veil", []() -> Painting {
    return {kScreenWidth / kScale, kScreenHeight / kScale, [](float x, float y) -> Painting::Pixel {
              // Back in pixels of the screen. The last term slants the sides of the gap: 88 below
              // the chart's middle they are 17.6 further left.
              const float side = std::abs(x * kScale - kMiddleX + (y * kScale - kChartY) * 0.2f);
              // Negative within a gap 644 wide and 176 high around the chart. The dark begins 16
              // inside its edge and is full 24 outside.
              const float outside = std::max(side - 322, std::abs(y * kScale - kChartY) - 88);
              return {{0.03f, 0.012f, 0.04f}, 0.88f * Ramp(-16, 24, outside)};
            }};
  });
  // The 2 percent more let the veil reach a little past the edges of the screen.
  return PlacePicture(picture, kScreenWidth / kScale, kScreenHeight / kScale, kMiddleX, kMiddleY, kScale * 1.02f);
}

Layout MakeContinueLayout() {
  const ScreenParts parts(kScoreBank);
  const Animation dark = ContinueVeil();
  constexpr float kAnswers = 448, kCredits = 394, kSeconds = 545, kHeading = 92;
  // The answers have fixed heights and take only x, so a word stays in its place when one panel
  // replaces another.
  const auto yes = [&](float x) { return parts.Write("YES", x, kAnswers, 0.75f); };
  const auto no = [&](float x) { return parts.Write("NO", x, kAnswers, 0.75f); };
  const auto chosen = [&](float x) { return parts.Show(Shape::Spark, x, kAnswers + 40, 260, 20); };
  constexpr float kYes = 500, kNo = 780;
  // Each state of the question is a panel of its own with both words, the one not chosen being
  // faint, so two of them at once would overlap. Panels without parts have a name but show
  // nothing. The dial and the countdown share their middle.
  return {.animations = {
              Panel("backdrop", {dark}, 0),
              Panel("backdrop_continue", {dark}, 0),
              Panel("heading", {parts.Write("SCORE", 400, kHeading, 0.32f), parts.Write("HITS", 760, kHeading, 0.32f),
                                Node("n_caption", 1200, 650), Node("n_score", 640, 74), Node("n_score_tens", 616, 74),
                                Node("n_kills", 890, 74), Node("n_kills_tens", 866, 74),
                                parts.Show(Shape::Shade, kMiddleX, kHeading, 740, 72)}),
              Panel("yes", {yes(kYes), Faint(no(kNo)), chosen(kYes)}, 0),
              Panel("no", {Faint(yes(kYes)), no(kNo), chosen(kNo)}, 0),
              Panel("yes_continue", {yes(kYes), chosen(kYes)}),
              Panel("locked_yes", {Faint(yes(kYes)), Faint(no(kNo))}, 0),
              Panel("locked_no", {Faint(yes(kYes)), no(kNo)}, 0),
              Panel("credits", {parts.Show(Shape::Spark, kMiddleX, kCredits, 600, 14)}),
              Panel("credits_continue", {parts.Show(Shape::Spark, kMiddleX, kCredits, 600, 14)}),
              Panel("credits_none", {}),
              Panel("question", {}),
              Panel("question_continue", {}),
              Panel("no_credits", {parts.Write("NO CREDITS", kMiddleX, kCredits, 0.36f)}),
              Panel("player_1", {parts.Write("1P", 200, kHeading, 0.5f)}, 0),
              Panel("player_2", {parts.Write("2P", 200, kHeading, 0.5f)}, 0),
              Panel("dial", {Turning(parts.Show(Shape::Ring, kMiddleX, kSeconds, 112, 112))}, 0),
              Countdown("countdown", kMiddleX, kSeconds),
          }};
}

/// Two words that meet in the middle, for sprites that play the whole layout. They stand as long as their music plays.
Layout MakeFarewellLayout(std::string_view left, std::string_view right, float end) {
  const ScreenParts parts(kScoreBank);
  constexpr float kSize = 1.6f, kGap = -20, kDrift = 20;  // their pictures have margins
  const float leftWidth = kSize * WordWidth(left), rightWidth = kSize * WordWidth(right);
  // Centers the pair as a whole. With widths of 400 and 300, the middles are 140 left and 190
  // right, so the words reach from -340 to 60 and from 40 to 340.
  const float leftX = kMiddleX - (rightWidth + kGap) / 2, rightX = kMiddleX + (leftWidth + kGap) / 2;
  // Written at 0, as the tracks below set where they are.
  Animation first = parts.Write(left, 0, kMiddleY, kSize), second = parts.Write(right, 0, kMiddleY, kSize);
  // Fast until frame 45, then a slow drift of 20 until the words meet. The end must be later than
  // 85, or the keys would be out of order.
  first.x = {{10, -500}, {45, leftX - kDrift}, {end - 40, leftX}};
  second.x = {{10, kScreenWidth + 500}, {45, rightX + kDrift}, {end - 40, rightX}};
  Animation flash = parts.Show(Shape::Spark, kMiddleX, kMiddleY + 100, 1400, 40),
            dark = parts.Show(Shape::Shade, kMiddleX, kMiddleY, 1700, 860);
  // Lights up just as the words arrive, on a screen that is dark since frame 40.
  flash.opacity = {{40, 0}, {46, 1}, {120, 0.5f}};
  dark.opacity = {{0, 0}, {40, 1}};
  return {.end = end, .animations = {first, second, flash, dark}};
}

const Layouts kLayouts{
    {title::kLayoutContinue, MakeContinueLayout},
    {title::kLayoutGameCompleted, [] { return MakeFarewellLayout("THE", "END", 490); }},
    {title::kLayoutGameOver, [] { return MakeFarewellLayout("GAME", "OVER", 240); }},
};

}  // namespace
}  // namespace sample
