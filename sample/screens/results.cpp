// The panels on which results are shown.
#include "sample/pictures.h"
#include "sample/sample.h"
#include "sample/screens/layouts.h"
#include "sample/screens/logo.h"
#include "sample/screens/panels.h"
#include "sample/stages/dusk.h"
#include "title/game/scores/pair_signs.h"

namespace sample {
namespace {

int32_t Sign(const std::string& text, float scale, const Light& top = kWhite, const Light& bottom = kIce) {
  return PictureOf(kScoreBank, "sign " + text + std::to_string(int(scale * 100)),
                   [=] { return PaintSign(text, scale, top, bottom); });
}

/// Colons and the like: a few bars that lean like the letters.
struct Bar {
  float x, y, width, height;
};
std::function<Painting()> Marks(int width, std::initializer_list<Bar> bars) {
  const std::vector<Bar> all = bars;
  return [=]() -> Painting {
    return {width, 40, [=](float x, float y) -> Painting::Pixel {
              float depth = -10;
              for (const Bar& bar : all) {
                const float left = x - bar.x;
                depth = std::max(depth, std::min({left, bar.width - left, y - bar.y, bar.y + bar.height - y}));
              }
              return {kWhite, Ramp(-1, 0.6f, depth)};
            }};
  };
}
Painting PaintSlash() {
  return {20, 40, [](float x, float y) -> Painting::Pixel {
            const float side = std::abs(x - 10 + (y - 20) * 0.4f);
            return {kWhite, Ramp(2.6f, 1.4f, side) * Ramp(3, 5, std::min(y, 40 - y))};
          }};
}
std::function<Painting()> Letters(const char* text) {
  return [=] { return PaintSign(text, 0.27f, kWhite, kIce); };
}

// What stands between the figures.
const Pictures kMarks{
    {0x200D9, {Marks(14, {{4, 9, 5, 6}, {4, 25, 5, 6}})}},
    {0x200DA, {Marks(14, {{4, 28, 5, 6}})}},
    {0x200DB, {PaintSlash}},
    {0x200DC, {Marks(26, {{2, 6, 7, 7}, {16, 26, 7, 7}, {5, 22, 5, 4}, {10, 17, 5, 4}, {15, 12, 5, 4}})}},
    {0x200DD, {Marks(12, {{4, 4, 3, 32}})}},
    {0x200DE, {Letters("TARGETS")}},
};

Animation Caption(const char* word, float x, float y) { return ScreenParts(kScoreBank).Write(word, x, y, 0.4f); }

/// Opens upwards, and closes as it came.
Animation ResultPanelOf(const char* name, Animations content) {
  Animation panel = Panel(name, std::move(content), 0);
  panel.y = {{0, 40}, {20, 0}, {80, 0}, {95, -30}};
  return panel;
}

Animation MakeStagePanel() {
  constexpr float kY = 330, kScore = kY - 38, kCounts = kY + 42;
  return ResultPanelOf(
      "stage_result",
      {Caption("STAGE CLEAR", kMiddleX, kY - 76), Caption("SCORE", 430, kScore + 30), Node("n_score", 800, kScore),
       Node("n_label", 362, kCounts + 4), Node("n_stage_count", 596, kCounts), Node("n_slash", 628, kCounts),
       Node("n_stage_total", 680, kCounts), Node("n_bracket", 730, kCounts), Node("n_percent", 810, kCounts),
       Node("n_percent_sign", 842, kCounts), Pane(kMiddleX, kY, 620, 230)});
}

/// Where the figures of a game stand.
struct GamePlaces {
  float captions, captionSize;            ///< their left ends
  float score, counts, time, grades;      ///< from the left
  float scoreCaptionY, scoreY, firstRow;  ///< from the top
};
/// Under the chart.
constexpr GamePlaces kBelow{366, 0.4f, 800, 760, 598, 880, 364, 338, 406};
/// In a strip at the right: the first scene of the ending is played meanwhile.
constexpr GamePlaces kAside{884, 0.3f, 1180, 1140, 1002, 1236, 337, 355, 420};

Animations MakeGamePanel(const GamePlaces& at, const Animation& pane) {
  const auto caption = [&](const char* word, float y) {
    const float middle = at.captions + at.captionSize * WordWidth(word) / 2;
    return ScreenParts(kScoreBank).Write(word, middle, y, at.captionSize);
  };
  const float hits = at.firstRow, chain = hits + 48, time = chain + 48;
  constexpr float kMiddle = 20;  // of a row
  return {caption("SCORE", at.scoreCaptionY),
          Node("n_score", at.score, at.scoreY),
          caption("HITS", hits + kMiddle),
          Node("n_hit_count", at.counts, hits),
          Node("n_grade_count", at.grades, hits + kMiddle),
          caption("CHAIN", chain + kMiddle),
          Node("n_best_chain", at.counts, chain),
          Node("n_grade_chain", at.grades, chain + kMiddle),
          caption("TIME", time + kMiddle),
          Node("n_time_min", at.time, time),
          Node("n_time_mark_1", at.time + 56, time),
          Node("n_time_sec", at.time + 70, time),
          Node("n_time_mark_2", at.time + 124, time),
          Node("n_time_frac", at.time + 136, time),
          Node("n_grade_time", at.grades, time + kMiddle),
          pane};
}

// In a game for two each player has a side of the screen.
float SideOf(int player) { return player ? 1095.f : 185.f; }
float StageSideOf(int player) { return player ? 935.f : 335.f; }

/// What each of them sees of himself and of the other one.
Animations MakePairSigns() {
  const ScreenParts parts(kScoreBank);
  const auto badge = [&](const std::string& name, const std::string& word, float x, float y) {
    return Animation{.name = name, .end = 60, .group = {parts.Write(word, x, y, 0.4f)}};
  };
  Animations signs;
  for (int player = 0; player < 2; ++player) {
    const std::string number = std::to_string(player + 1);
    const float side = SideOf(player), stageSide = StageSideOf(player);
    const Animation stagePane = Pane(stageSide, 338, 440, 150), noPartner = Caption("NO PARTNER", stageSide, 338);
    signs.push_back(ResultPanelOf(("stage_" + number).c_str(), {stagePane}));
    signs.push_back(ResultPanelOf(("stage_empty_" + number).c_str(), {noPartner, stagePane}));
    signs.push_back(ResultPanelOf(("empty_" + number).c_str(), {Caption("NO PARTNER", side, 100)}));
    signs.push_back(badge("badge_" + number, number + "P", side, 100));
    signs.push_back(badge("stage_badge_" + number, number + "P", stageSide, 230));
    for (const auto& [name, words] : {std::pair{"win_", "WINNER"}, {"lose_", "SECOND"}}) {
      signs.push_back(Panel(name + number, {parts.Write(words, side, 400, 0.5f)}, 0));
      signs.push_back(Panel(std::string("stage_") + name + number, {parts.Write(words, stageSide, 450, 0.5f)}, 0));
    }
  }
  signs.push_back(Panel("tie", {parts.Write("A DRAW", kMiddleX, 450, 0.6f)}, 0));
  signs.push_back(ResultPanelOf("pair_panel_2", {Caption("TOGETHER", 760, 350), Pane(890, 350, 520, 90)}));
  return signs;
}
Animations MakePairColumns() {
  Animations columns;
  for (int player = 0; player < 2; ++player) {
    const float x = SideOf(player) - 100;
    columns.push_back(Caption("HITS", x, 226));
    columns.push_back(Caption("CHAIN", x, 274));
    columns.push_back(Caption("TIME", x, 322));
  }
  for (int player = 0; player < 2; ++player) columns.push_back(Pane(SideOf(player), 244, 340, 220));
  return columns;
}

Animation MakePlace(const char* name, const char* words) {
  const ScreenParts parts(kScoreBank);
  Animation sign =
      Panel(name, {parts.Write(words, kMiddleX, 590, 0.5f), parts.Show(Shape::Spark, kMiddleX, 616, 700, 16)}, 0);
  sign.scaleX = sign.scaleY = 1;
  return sign;
}

/// What a game for points has unlocked. It plays through once, before the ending is over.
Animation MakeAwardList() {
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
                    ResultPanelOf("total_own", MakePairColumns()),
                    ResultPanelOf("pair_panel_1", MakePairColumns()),
                    MakePlace("place_1", "BEST GAME EVER"),
                    MakePlace("place_2", "SECOND PLACE"),
                    MakePlace("place_3", "THIRD PLACE"),
                    MakePlace("place_4", "TOP 20"),
                    MakeAwardList()};
  for (const Animation& sign : MakePairSigns()) panels.push_back(sign);
  return {.animations = panels};
}
const Layouts kPanels{{title::kLayoutResults, MakePanels}};

// Where figures stand from left to right, for either player: score, hits, chain, the parts of the time, three grades.
constexpr float kGameColumn[] = {300, 190, 190, 170, 206, 220, 256, 270, 335, 335, 335};
constexpr float kSecondGameColumn[] = {1210, 1172, 1172, 1080, 1116, 1130, 1166, 1180, 1245, 1245, 1245};
/// The score, what was hit of how much, and the percentage.
constexpr float kStageColumn[] = {478, 322, 160, 400, 346, 490, 434, 512};

void FillPairTables() {
  using namespace title;
  for (size_t i = 0; i < std::size(kGameColumn); ++i) {
    pairFigurePlaces[i][0] = kGameColumn[i];
    pairFigurePlaces[i][1] = kSecondGameColumn[i];
  }
  for (size_t i = 0; i < std::size(kStageColumn); ++i) {
    stagePairPlaces[i][0] = kStageColumn[i];
    stagePairPlaces[i][1] = kStageColumn[i] + StageSideOf(1) - StageSideOf(0);
  }
  AddNames(stagePairPanels, "stage_");
  AddNames(emptyStagePairPanels, "stage_empty_");
  AddNames(stagePairBadges, "stage_badge_");
  AddNames(emptyGamePairPanels, "empty_");
  AddNames(gamePairBadges, "badge_");
  AddNames(finalPairBadges, "badge_");
  for (int player = 0; player < 2; ++player) {
    const std::string number = std::to_string(player + 1);
    stagePairBanners[player][0] = AddText("stage_win_" + number);
    stagePairBanners[player][1] = AddText("stage_lose_" + number);
    gamePairBanners[player][0] = AddText("win_" + number);
    gamePairBanners[player][1] = AddText("lose_" + number);
  }
}

struct Grade {
  const char* letter;
  Light top, bottom;
};
constexpr Grade kGrades[] = {{"S", kWhite, kAmber}, {"A", kWhite, kAmber}, {"B", kIce, kIce},
                             {"C", kIce, kIce},     {"D", kIce, kRed},     {"E", kIce, kRed}};

const Step kFigures{"figures", [](Folder&) {
                      using namespace title;
                      for (int i = 0; i < 10; ++i) {
                        resultDigits[i] = Sign(std::to_string(i), 0.52f);
                        smallResultDigits[i] = uint32_t(CharacterPicture(kScoreBank, char('0' + i)));
                      }
                      for (size_t i = 0; i < std::size(kGrades); ++i) {
                        const auto& [letter, top, bottom] = kGrades[i];
                        gradeImages[i] = Sign(letter, 0.36f, top, bottom);
                      }
                      AddNames(placeAnimations, "place_");
                      FillPairTables();
                    }};

}  // namespace
}  // namespace sample
