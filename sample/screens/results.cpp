// The panels on which results are shown.
#include "sample/pictures.h"
#include "sample/sample.h"
#include "sample/screens/layouts.h"
#include "sample/screens/lettering.h"
#include "sample/screens/logo.h"
#include "sample/screens/panels.h"
#include "sample/stages/dusk.h"
#include "title/game/scores/pair_signs.h"

namespace sample {
namespace {

/// Digits are narrow: for two players they stand closer to each other than for one. Grades have room above them, as
/// their places for two players are too high.
struct FigureLook {
  // Pixels for each unit of text, across and down. They are separate so that a figure can be made
  // narrow without losing height.
  float scaleX, scaleY;
  // Empty rows of pixels over the figure. They add to the height of the picture and push the
  // figure down by as much.
  int above = 0;
  Light top = kWhite, bottom = kIce;
};
// Goes from each pixel back to units of text and asks DepthInText how far inside the character
// that point lies. The margin of 12 is in these units too, so it shrinks with the figure: at a
// scale of 0.32 it is 3.84 pixels wide.
Painting PaintFigure(char character, const FigureLook& look) {
  constexpr float kMargin = 12;
  constexpr Light kRim{0.01f, 0.01f, 0.03f};
  const auto& [scaleX, scaleY, above, top, bottom] = look;
  const int width = int((TextWidth({&character, 1}) + 2 * kMargin) * scaleX);
  return {width, int((kLetterHeight + 2 * kMargin) * scaleY) + above,
          [&](float pixelX, float pixelY) -> Painting::Pixel {
            // The empty rows come off before the scaling, as they are counted in pixels. With
            // above = 40 and scaleY = 0.32, row 72 gives (72 - 40) / 0.32 - 12 = 88, while row 0
            // gives -137, far above the letter and so transparent.
            const float x = pixelX / scaleX - kMargin, y = (pixelY - float(above)) / scaleY - kMargin;
            const float depth = DepthInText({&character, 1}, x, y);
            // The rim reaches over the top and bottom of the letter, where y / kLetterHeight
            // leaves the range from 0 to 1. The clamp keeps the end colours there.
            const Light light = Mix(top, bottom, std::clamp(y / kLetterHeight, 0.f, 1.f));
            // Opacity starts at -kMargin, so the rim has faded out where the picture ends and
            // isn't cut off at its border.
            return {Mix(kRim, light, Ramp(-2, 2, depth)), Ramp(-kMargin, -2, depth)};
          }};
}
int32_t Figure(char character, const FigureLook& look) {
  return PictureOf(kScoreBank, fmt::format("result {} {}", character, look.scaleX),
                   [=] { return PaintFigure(character, look); });
}
constexpr FigureLook kLargeFigure{.scaleX = 0.32f, .scaleY = 0.42f}, kSmallFigure{.scaleX = 0.185f, .scaleY = 0.3f};

/// Colons and the like: a few bars that lean like the letters.
struct Bar {
  float x, y, width, height;
};
std::function<Painting()> Marks(int width, std::initializer_list<Bar> bars) {
  // The array behind an initializer_list ends with the call, but the painting is made later, so
  // the bars are copied into a vector that the function can keep.
  const std::vector<Bar> all = bars;
  return [=]() -> Painting {
    return {width, 40, [=](float x, float y) -> Painting::Pixel {
              // A point outside all bars has a negative depth. Starting at -10 keeps it
              // transparent.
              float depth = -10;
              for (const Bar& bar : all) {
                const float left = x - bar.x;
                // The inner minimum is the distance to the nearest edge of one bar, and the
                // maximum joins the bars into one shape. For the bar {4, 9, 5, 6} the point (6,
                // 12) gives the distances 2, 3, 3 and 3, so its depth is 2.
                depth = std::max(depth, std::min({left, bar.width - left, y - bar.y, bar.y + bar.height - y}));
              }
              return {kWhite, Ramp(-1, 0.6f, depth)};
            }};
  };
}
Painting PaintSlash() {
  return {20, 40, [](float x, float y) -> Painting::Pixel {
            // Distance from a slanted line, measured across: its middle is at x = 18 in the top
            // row, 10 at half the height and 2 at the bottom.
            const float side = std::abs(x - 10 + (y - 20) * 0.4f);
            // The first ramp falls, since its bounds are reversed: full up to 1.4 from the line,
            // nothing from 2.6 on. The second one trims the ends, so the stroke is whole from y =
            // 5 to 35 and gone at 3 and 37.
            return {kWhite, Ramp(2.6f, 1.4f, side) * Ramp(3, 5, std::min(y, 40 - y))};
          }};
}
std::function<Painting()> Letters(const char* text) {
  return [=] { return PaintSign(text, 0.27f, kWhite, kIce); };
}

// What stands between the figures.
const Pictures kMarks{
    {title::kPictureTimeMarks, {Marks(14, {{4, 9, 5, 6}, {4, 25, 5, 6}})}},
    {title::kPictureTimeMarks + 1, {Marks(14, {{4, 28, 5, 6}})}},
    {title::kPictureTargetsOf, {PaintSlash}},
    {title::kPicturePercentSign, {[] { return PaintFigure('%', kSmallFigure); }}},
    {title::kPicturePercentLine, {Marks(12, {{4, 4, 3, 32}})}},
    {title::kPictureTargets, {Letters("TARGETS")}},
};

// Takes the middle of the word, where LeftCaption takes its left end.
Animation Caption(const char* word, float x, float y) { return ScreenParts(kScoreBank).Write(word, x, y, 0.4f); }

/// Opens upwards, and closes as it came.
Animation ResultPanelOf(const char* name, Animations content) {
  Animation panel = Panel(name, std::move(content), 0);
  // Pairs of a time and an offset: 40 too low at first, in place from 20 to 80, and 30 too high at
  // 95. They are set after Panel has built the animation, so that they replace its own.
  panel.y = {{0, 40}, {20, 0}, {80, 0}, {95, -30}};
  return panel;
}

Animation MakeStagePanel() {
  // All heights hang on kY, so the whole panel can be moved by this one number. The score stands
  // at 292 and the counts at 372, inside a pane from 215 to 445.
  constexpr float kY = 330, kScore = kY - 38, kCounts = kY + 42;
  return ResultPanelOf(
      "stage_result",
      {Caption("STAGE CLEAR", kMiddleX, kY - 76), Caption("SCORE", 430, kScore + 30), Node("n_score", 800, kScore),
       Node("n_label", 354, kCounts + 4), Node("n_stage_count", 632, kCounts), Node("n_slash", 664, kCounts),
       Node("n_stage_total", 746, kCounts), Node("n_bracket", 784, kCounts), Node("n_percent", 860, kCounts),
       Node("n_percent_sign", 890, kCounts), Pane(kMiddleX, kY, 620, 230)});
}

/// Where the figures of a game stand.
struct GamePlaces {
  // The two constants below are filled by position and not by name, so the order of these fields
  // must not change without them.
  float captions, captionSize;            ///< their left ends
  float score, counts, time, grades;      ///< from the left
  float scoreCaptionY, scoreY, firstRow;  ///< from the top
};
/// Under the chart.
constexpr GamePlaces kBelow{366, 0.4f, 800, 760, 598, 880, 364, 338, 406};
/// In a strip at the right: the first scene of the ending is played meanwhile.
constexpr GamePlaces kAside{884, 0.3f, 1180, 1140, 1002, 1236, 337, 355, 420};

// One arrangement serves both places: the numbers in at move the figures, and the caller brings
// the pane that fits them.
Animations MakeGamePanel(const GamePlaces& at, const Animation& pane) {
  const auto caption = [&](const char* word, float y) {
    // Write wants the middle of a word, but the captions are to be flush at the left. Half the
    // scaled width is added for that: a word 300 wide at size 0.4 has its middle 60 to the right
    // of at.captions.
    const float middle = at.captions + at.captionSize * WordWidth(word) / 2;
    return ScreenParts(kScoreBank).Write(word, middle, y, at.captionSize);
  };
  // The rows are 48 apart, so kBelow has them at 406, 454 and 502.
  const float hits = at.firstRow, chain = hits + 48, time = chain + 48;
  constexpr float kMiddle = 20;  // of a row
  return {caption("SCORE", at.scoreCaptionY),
          Node("n_score", at.score, at.scoreY),
          caption("HITS", hits + kMiddle),
          Node("n_hit_count", at.counts, hits),
          Node("n_grade_count", at.grades, hits),
          caption("CHAIN", chain + kMiddle),
          Node("n_best_chain", at.counts, chain),
          Node("n_grade_chain", at.grades, chain),
          caption("TIME", time + kMiddle),
          Node("n_time_min", at.time, time),
          Node("n_time_mark_1", at.time + 56, time),
          Node("n_time_sec", at.time + 70, time),
          Node("n_time_mark_2", at.time + 124, time),
          Node("n_time_frac", at.time + 136, time),
          Node("n_grade_time", at.grades, time),
          pane};
}

// In a game for two each player has a side of the screen: beside the chart for the figures of a game, and in the flight
// for those of a stage.
constexpr float kColumnWidth = 260, kColumnTop = 104, kColumnHeight = 244;
// The columns mirror each other: both leave 8 free at their edge of the screen.
float ColumnOf(int player) { return player ? kScreenWidth - 8 - kColumnWidth : 8; }
float SideOf(int player) { return ColumnOf(player) + kColumnWidth / 2; }
// The middle of a player's pane in the flight. With kStageWidth the panes reach from 115 to 555
// and from 715 to 1155.
float StageSideOf(int player) { return player ? 935.f : 335.f; }
constexpr float kStageWidth = 440, kStageY = 338;

Animation ColumnPane(int player) {
  return Pane(SideOf(player), kColumnTop + kColumnHeight / 2, kColumnWidth, kColumnHeight);
}
Animation LeftCaption(std::string_view word, float x, float y, float size) {
  return ScreenParts(kScoreBank).WriteFrom(word, x, y, size);
}
/// The title writes the figures at these heights.
Animations MakeColumn(int player) {
  // The captions start 6 inside the pane. Those of the figures have fixed heights, 48 apart, so
  // moving kColumnTop would shift the pane and the player's number away from them.
  const float x = ColumnOf(player) + 6;
  return {LeftCaption(player ? "2P" : "1P", x, kColumnTop + 22, 0.3f), LeftCaption("HITS", x, 223, 0.24f),
          LeftCaption("CHAIN", x, 271, 0.24f), LeftCaption("TIME", x, 319, 0.24f), ColumnPane(player)};
}
/// Marks the player's own figures.
Animation OwnSign(float x, float y) { return ScreenParts(kScoreBank).Write("YOU", x, y, 0.3f); }

/// What each of them sees of himself and of the other one.
Animations MakePairSigns() {
  const ScreenParts parts(kScoreBank);
  // Only a name, a length and its parts: unlike ResultPanelOf, it gives the sign no movement of
  // its own.
  const auto badge = [](const std::string& name, Animations content) {
    return Animation{.name = name, .end = 60, .group = std::move(content)};
  };
  Animations signs;
  // Players count from 0 in the code and from 1 in the names. FillPairTables gives the title the
  // same beginnings of names, so a change here has to be made there too.
  for (int player = 0; player < 2; ++player) {
    const std::string number = std::to_string(player + 1);
    // stageLeft is 14 inside the pane: 335 - 220 + 14 = 129 for the first player and 729 for the
    // second.
    const float side = SideOf(player), stageSide = StageSideOf(player), stageLeft = stageSide - kStageWidth / 2 + 14;
    const Animation stagePane = Pane(stageSide, kStageY, kStageWidth, 150);
    signs.push_back(
        ResultPanelOf(("stage_" + number).c_str(),
                      {LeftCaption(number + "P", stageLeft, 290, 0.3f), LeftCaption("SCORE", stageLeft, 322, 0.28f),
                       LeftCaption("TARGETS", stageLeft, 358, 0.28f), stagePane}));
    signs.push_back(
        ResultPanelOf(("stage_empty_" + number).c_str(), {Caption("NO PARTNER", stageSide, kStageY), stagePane}));
    signs.push_back(
        ResultPanelOf(("empty_" + number).c_str(),
                      {parts.Write("NO PARTNER", side, kColumnTop + kColumnHeight / 2, 0.3f), ColumnPane(player)}));
    // The whole column goes into this badge, since the panel "total_own" that belongs to it is
    // empty. The other two badges carry just the sign.
    Animations own = MakeColumn(player);
    own.insert(own.begin(), OwnSign(side, kColumnTop + 22));
    signs.push_back(badge("own_" + number, own));
    signs.push_back(badge("badge_" + number, {OwnSign(side, kColumnTop + 22)}));
    signs.push_back(badge("stage_badge_" + number, {OwnSign(stageLeft + 100, 290)}));
    for (const auto& [name, words] : {std::pair{"win_", "WINNER"}, {"lose_", "SECOND"}}) {
      signs.push_back(Panel(name + number, {parts.Write(words, side, 400, 0.5f)}, 0));
      // Two plain literals can't be added with +, so the first one becomes a std::string here. In
      // the line above, number already is one.
      signs.push_back(Panel(std::string("stage_") + name + number, {parts.Write(words, stageSide, 450, 0.5f)}, 0));
    }
  }
  signs.push_back(Panel("tie", {parts.Write("A DRAW", kMiddleX, 450, 0.6f)}, 0));
  signs.push_back(ResultPanelOf("pair_panel_2", {Caption("TOGETHER", 760, 350), Pane(890, 350, 520, 90)}));
  return signs;
}
Animations MakePairColumns() {
  Animations columns = MakeColumn(0);
  for (const Animation& part : MakeColumn(1)) columns.push_back(part);
  return columns;
}

Animation MakePlace(const char* name, const char* words) {
  const ScreenParts parts(kScoreBank);
  Animation sign =
      Panel(name, {parts.Write(words, kMiddleX, 590, 0.5f), parts.Show(Shape::Spark, kMiddleX, 616, 700, 16)}, 0);
  // Set after Panel has built the sign, so that it stands at its full size whatever scale it had
  // before.
  sign.scaleX = sign.scaleY = 1;
  return sign;
}

/// What a game for points has unlocked. It plays through once, before the ending is over.
Animation MakeAwardList() {
  // The end lies one past kClosed, so the last keys, at 360, still belong to the animation.
  constexpr float kOpen = 20, kCloses = 345, kClosed = 360;
  return {.name = "award_list",
          .end = kClosed + 1,
          .group = {Node("n_award_list", 500, 440), Pane(kMiddleX, 470, 640, 240)},
          .y = {{0, 40}, {kOpen, 0}, {kCloses, 0}, {kClosed, -30}},
          .opacity = {{0, 0}, {kOpen, 1}, {kCloses, 1}, {kClosed, 0}}};
}

Layout MakePanels() {
  Animations panels{MakeStagePanel(),
                    ResultPanelOf("total_single", MakeGamePanel(kBelow, Pane(kMiddleX, 434, 640, 232))),
                    ResultPanelOf("final_single", MakeGamePanel(kAside, Pane(1072, 441, 400, 250))),
                    ResultPanelOf("total_own", {}),  // its badge has all
                    ResultPanelOf("pair_panel_1", MakePairColumns()),
                    MakePlace("place_1", "FIRST PLACE"),
                    MakePlace("place_2", "SECOND PLACE"),
                    MakePlace("place_3", "THIRD PLACE"),
                    MakePlace("place_4", "TOP 20"),
                    MakeAwardList()};
  // The names made for two players join the same layout as those for one.
  for (const Animation& sign : MakePairSigns()) panels.push_back(sign);
  return {.animations = panels};
}
const Layouts kPanels{{title::kLayoutResults, MakePanels}};

// Where figures stand from the left of a column: score, hits, chain, the parts of the time, three grades. The counts of
// the first player begin there, and those of the second one end there.
constexpr float kGameColumn[] = {212, 142, 142, 76, 111, 124, 159, 172, 236, 236, 236};
// Differs from kGameColumn only in the two counts, 190 in place of 142. Both arrays need the same
// length, since one loop reads them together.
constexpr float kSecondGameColumn[] = {212, 190, 190, 76, 111, 124, 159, 172, 236, 236, 236};
/// The score, what was hit of how much, and the percentage. The pane has its own caption in place of the title's.
constexpr float kHidden = -4 * kScreenWidth, kStageColumn[] = {374, 218, kHidden, 290, 236, 374, 318, 394};

// Tells the title where the figures for two players stand and what their panels are called. The
// places use the same ColumnOf and StageSideOf as the panes, so figures and panes move together.
void FillPairTables() {
  using namespace title;
  for (size_t i = 0; i < std::size(kGameColumn); ++i) {
    pairFigurePlaces[i][0] = ColumnOf(0) + kGameColumn[i];
    pairFigurePlaces[i][1] = ColumnOf(1) + kSecondGameColumn[i];
  }
  for (size_t i = 0; i < std::size(kStageColumn); ++i) {
    for (int player = 0; player < 2; ++player) {
      // Counts from the left edge of the pane: the score of the first player is at 335 - 220 + 374
      // = 489, that of the second at 1089.
      stagePairPlaces[i][player] = StageSideOf(player) - kStageWidth / 2 + kStageColumn[i];
    }
  }
  AddNames(stagePairPanels, "stage_");
  AddNames(emptyStagePairPanels, "stage_empty_");
  AddNames(stagePairBadges, "stage_badge_");
  AddNames(emptyGamePairPanels, "empty_");
  AddNames(gamePairBadges, "own_");
  AddNames(finalPairBadges, "badge_");
  for (int player = 0; player < 2; ++player) {
    const std::string number = std::to_string(player + 1);
    // The second index is 0 for the winner's sign and 1 for the other one.
    stagePairBanners[player][0] = AddText("stage_win_" + number);
    stagePairBanners[player][1] = AddText("stage_lose_" + number);
    gamePairBanners[player][0] = AddText("win_" + number);
    gamePairBanners[player][1] = AddText("lose_" + number);
  }
}

struct Grade {
  char letter;
  Light top, bottom;
};
// The position in this list is the index in gradeImages, so the order from S to E is part of the
// data and not a matter of taste.
constexpr Grade kGrades[] = {{'S', kWhite, kAmber}, {'A', kWhite, kAmber}, {'B', kIce, kIce},
                             {'C', kIce, kIce},     {'D', kIce, kRed},     {'E', kIce, kRed}};

const Step kFigures{"figures", [](Folder&) {
                      using namespace title;
                      for (int i = 0; i < 10; ++i) {
                        // Each digit is drawn in two sizes, and the index in both tables is the
                        // value of the digit.
                        resultDigits[i] = Figure(char('0' + i), kLargeFigure);
                        smallResultDigits[i] = Figure(char('0' + i), kSmallFigure);
                      }
                      for (size_t i = 0; i < std::size(kGrades); ++i) {
                        const auto& [letter, top, bottom] = kGrades[i];
                        gradeImages[i] = Figure(
                            letter, {.scaleX = 0.3f, .scaleY = 0.32f, .above = 40, .top = top, .bottom = bottom});
                      }
                      AddNames(placeAnimations, "place_");
                      FillPairTables();
                    }};

}  // namespace
}  // namespace sample
