// Games in which only points count, and the record of the best one.
#include <cmath>

#include "sample/pictures.h"
#include "sample/screens/layouts.h"
#include "sample/screens/lettering.h"
#include "sample/screens/logo.h"
#include "sample/screens/panels.h"
#include "sample/tables.h"
#include "sample/texts.h"
#include "title/game/saves/default_records.h"

namespace sample {
namespace {

// Paints the digits and grade letters of the record screens, places them in panels, and supplies
// the menu's texts and the first records. The picture tables hold functions, such as those that
// Digits and Grade return, so a picture is painted when its function is called and not when its
// table is built. MakeRecord lays out both panels of kPanels, so a change to it moves the figures
// in both. The step kFirstRecords stands apart from the pictures: it scales the title's default
// records and adds them as a table.
constexpr Light kNight{0.01f, 0.01f, 0.03f};

/// One digit or more, side by side in cells of this size.
std::function<Painting()> Digits(std::string digits, int width, int height) {
  // Both lambdas copy what they use, because the string and the sizes are parameters that are gone
  // by the time the painting is made.
  return [=]() -> Painting {
    constexpr float kMargin = 2;
    // Each cell keeps 2 pixels free on every side, and the rest is stretched over 112 by
    // kLetterHeight units of text. A cell 32 wide gives a scaleX of 28 / 112 = 0.25.
    const float scaleX = (float(width) - 2 * kMargin) / 112, scaleY = (float(height) - 2 * kMargin) / kLetterHeight;
    return {width * int(digits.size()), height, [=](float x, float y) -> Painting::Pixel {
              // With cells 32 wide, x = 70.5 falls in cell 2, and left becomes (70.5 - 64 - 2) /
              // 0.25 = 18. x has to stay below the width of the picture, or the index runs past
              // the last digit.
              const int cell = int(x) / width;
              const char digit = digits[size_t(cell)];
              const float left = (x - float(cell * width) - kMargin) / scaleX, top = (y - kMargin) / scaleY;
              const float depth = DepthInText({&digit, 1}, left, top);
              // Opacity is complete at depth -2, before the colour begins to leave kNight at -1.
              // That leaves a dark rim around the digit, which keeps it readable on a bright
              // ground.
              return {Mix(kNight, Mix(kWhite, kIce, top / kLetterHeight), Ramp(-1, 3, depth)), Ramp(-9, -2, depth)};
            }};
  };
}
// One strip with the ten digits in rising order, together with their number and the size of a
// cell: cells of 32 by 38 make a picture of 320 by 38.
NumberedPicture AllDigits(int width, int height) { return {Digits("0123456789", width, height), 10, width, height}; }
// The function keeps the pointer and not the letters, so the text must live as long as the
// function does. String literals do.
std::function<Painting()> Grade(const char* letter, const Light& light) {
  return [=] { return PaintSign(letter, 0.36f, kWhite, light); };
}
// A short dash. The smaller of the two distances is positive for x from 6 to 24 and y from 16 to
// 20, and the ramp softens the edge.
Painting PaintNothing() {
  return {30, 34, [](float x, float y) -> Painting::Pixel {
            return {kIce * 0.5f, Ramp(-1, 0.5f, std::min(9 - std::abs(x - 15), 2 - std::abs(y - 18)))};
          }};
}

// Unlike the strips of AllDigits, these digits are single pictures, each under its own number. The
// array may hold ten numbers at most, since '0' + 10 is no digit any more.
const std::vector<Pictures> kScoreDigits = [] {
  std::vector<Pictures> digits;
  for (size_t i = 0; i < title::kPictureScoreDigits.size(); ++i) {
    digits.push_back({int32_t(title::kPictureScoreDigits[i]), NumberedPicture{Digits({char('0' + i)}, 54, 60)}});
  }
  return digits;
}();
const Pictures kFigures{
    {title::kPictureRecordDigits[0], AllDigits(32, 38)},
    {title::kPictureStageDigits[0], AllDigits(28, 34)},
    {title::kPictureNoValue, {PaintNothing}},
    {title::kPictureGrades[0], {Grade("S", kAmber)}},
    {title::kPictureGrades[1], {Grade("A", kAmber)}},
    {title::kPictureGrades[2], {Grade("B", kIce)}},
    {title::kPictureGrades[3], {Grade("C", kIce)}},
    {title::kPictureGrades[4], {Grade("D", kRed)}},
    {title::kPictureGrades[5], {Grade("E", kRed)}},
};

/// With its left end at this place.
Animation Caption(const char* word, float x, float y, float size = 0.37f) {
  return ScreenParts(kScoreBank).WriteFrom(word, x, y, size);
}

// The title's code uses these points in this order, and its data hold their names in the opposite one.
const guest::Constant<const char*> kViewNode{0x820021A8, "n_view"}, kStageScoreNode{0x82002198, "n_stage_score"},
    kStageKillsNode{0x82002188, "n_stage_kills"}, kStageBestNode{0x82002178, "n_stage_best"};

/// Under the chart: the whole play on the left, the chosen stage on the right.
Animations MakeRecord(const char* heading, bool hasBest) {
  constexpr float kTop = 340, kRow = 46, kCaption = 116, kRight = 470, kGrade = 570, kMiddle = 470;
  constexpr float kStage = 940, kStageTop = 446, kStageRow = 38, kStageCaption = 770, kStageRight = 1070, kSmall = 0.3f;
  // The rows after the first stand 26 lower than the even spacing would put them, which leaves
  // room under the score: 340, 412, 458, 504.
  const auto row = [](int number) { return kTop + (number ? 26 : 0) + kRow * float(number); };
  Animations panel{ScreenParts(kScoreBank).Write(heading, kMiddleX, 74, 0.7f),
                   Caption("SCORE", kCaption, row(0) + 30),
                   Node("n_score", 560, row(0)),
                   Caption("HITS", kCaption, row(1) + 20),
                   Node("n_hit_count", kRight, row(1)),
                   Node("n_grade_count", kGrade, row(1) + 20),
                   Caption("CHAIN", kCaption, row(2) + 20),
                   Node("n_best_chain", kRight, row(2)),
                   Node("n_grade_chain", kGrade, row(2) + 20),
                   Caption("TIME", kCaption, row(3) + 20),
                   Node("n_time_min", 304, row(3)),
                   Node("n_time_mark_1", 362, row(3)),
                   Node("n_time_sec", 377, row(3)),
                   Node("n_time_mark_2", 434, row(3)),
                   Node("n_time_frac", 447, row(3)),
                   Node("n_grade_time", kGrade, row(3) + 20),
                   Node(+kViewNode, kStage, 388),
                   Caption("SCORE", kStageCaption, kStageTop + 18, kSmall),
                   Node(+kStageScoreNode, kStageRight, kStageTop),
                   Caption("HITS", kStageCaption, kStageTop + kStageRow + 18, kSmall),
                   Node(+kStageKillsNode, kStageRight, kStageTop + kStageRow),
                   Node(+kStageBestNode, kStageRight, kStageTop + 2 * kStageRow)};
  // The node for the best score is placed in both panels, but its caption comes only with hasBest,
  // so the panel without it shows no word beside an unused place.
  if (hasBest) panel.push_back(Caption("BEST", kStageCaption, kStageTop + 2 * kStageRow + 18, kSmall));
  // Both panes are 260 high around y = 448, so their edges line up. The left one reaches from x =
  // 100 to 660, the right one from 730 to 1150.
  panel.push_back(Pane(kMiddle - 90, 448, 560, 260));
  panel.push_back(Pane(kStage, 448, 420, 260));
  return panel;
}

const Panels kPanels{{19, [] { return MakeRecord("YOUR FLIGHT", false); }},
                     {20, [] { return MakeRecord("BEST FLIGHT", true); }}};

const Layouts kNewBest{
    {title::kLayoutNewBest, [] {
       return Layout{.animations = {Panel("new_best", {ScreenParts(kScoreBank).Write("NEW BEST", 380, 622, 0.6f)})}};
     }}};

const Pictures kHeading{{title::kPictureScoresHeading, {[] { return PaintWord("SCORES"); }}}};

/// Enemies come in flocks here: who flies well has a million points.
constexpr uint32_t kMore = 5;

const Step kFirstRecords{"first records", [](Folder&) {
                           // A copy of the defaults, so the multiplication below leaves the
                           // title's own values as they are.
                           title::RecordArea records = title::DefaultRecords();
                           for (title::RecordTable& table : records.tables) {
                             for (title::RecordEntry& entry : table.entries) {
                               // Score and kills grow by the same factor, so the points for each
                               // kill stay as the title has them.
                               entry.score = entry.score * kMore;
                               entry.kills = entry.kills * kMore;
                             }
                           }
                           AddTable(TablePlace::Records, std::span<const title::RecordArea>(&records, 1));
                         }};

// Each entry has the English words first and the German ones second. Nothing but this order tells
// them apart.
const Texts kMenu{
    {title::kTextButtonsGoOn, {"{OK} Go on", "{OK} Weiter"}},
    {title::kTextScoreAttackHelp, {"\2Only points count here.", "\2Hier zählen nur die Punkte."}},
    {title::kTextScoreAttack, {"Score attack", "Punktejagd"}},
    {title::kTextStartScoreAttackHelp,
     {"\2Fly to the end, and score all you can.", "\2Flieg bis zum Ende, und hol alle Punkte."}},
    {title::kTextBestFlightHelp, {"\2See your best flight, stage by stage.", "\2Sieh dir deinen besten Flug an."}},
    {title::kTextStartScoreAttack, {"Start", "Start"}},
    {title::kTextBestFlight, {"Best flight", "Bester Flug"}},
    {title::kTextSendsResult, {"Your result is sent to the ranking.", "Dein Ergebnis geht an die Rangliste."}},
};

}  // namespace
}  // namespace sample
