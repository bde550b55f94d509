// Games in which only points count: their record, and the pictures that they bring.
#include <array>
#include <cmath>
#include <optional>

#include "sample/badges.h"
#include "sample/dusk.h"
#include "sample/layouts.h"
#include "sample/lettering.h"
#include "sample/logo.h"
#include "sample/panels.h"
#include "sample/pictures.h"
#include "sample/texts.h"
#include "title/screens/unlocks.h"

namespace sample {
namespace {

constexpr Light kNight{0.01f, 0.01f, 0.03f};

/// One digit or more, side by side in cells of this size.
std::function<Painting()> Digits(std::string digits, int width, int height) {
  // Captured by value, since the painter may run long after Digits has returned.
  return [=]() -> Painting {
    constexpr float kMargin = 2;
    // A letter box of 112 by kLetterHeight is fitted into the cell within its margins. Each
    // direction has its own scale, so the digits stretch with the cell.
    const float scaleX = (float(width) - 2 * kMargin) / 112, scaleY = (float(height) - 2 * kMargin) / kLetterHeight;
    return {width * int(digits.size()), height, [=](float x, float y) -> Painting::Pixel {
              // In cells 32 wide, x = 70 falls into cell 2, which starts at 64.
              const int cell = int(x) / width;
              const char digit = digits[size_t(cell)];
              // Goes back from pixels to the units of the letters, in which the depth below is
              // measured too.
              const float left = (x - float(cell * width) - kMargin) / scaleX, top = (y - kMargin) / scaleY;
              const float depth = DepthInText({&digit, 1}, left, top);
              // The opacity is complete at depth -2, before the colour starts to leave kNight at
              // -1. That gives the digit a dark rim.
              return {Mix(kNight, Mix(kWhite, kIce, top / kLetterHeight), Ramp(-1, 3, depth)), Ramp(-9, -2, depth)};
            }};
  };
}
// The ten cells form one strip: at 32 by 38, the picture is 320 wide.
NumberedPicture AllDigits(int width, int height) { return {Digits("0123456789", width, height), 10, width, height}; }
std::function<Painting()> Grade(const char* letter, const Light& light) {
  return [=] { return PaintSign(letter, 0.36f, kWhite, light); };
}
// A short bar around (15, 18), 18 wide and 4 high. The smaller of the two distances tells how far
// a pixel lies inside it, and the ramp softens its edge.
Painting PaintNothing() {
  return {30, 34, [](float x, float y) -> Painting::Pixel {
            return {kIce * 0.5f, Ramp(-1, 0.5f, std::min(9 - std::abs(x - 15), 2 - std::abs(y - 18)))};
          }};
}

// The large digits are ten separate pictures, and their numbers don't follow the digits: 2 is
// 0x20385, but 3 is 0x202FE. So they are listed one by one, while the two smaller sizes are strips
// with all ten digits.
const Pictures kFigures{
    {0x20383, {Digits("0", 54, 60)}}, {0x20384, {Digits("1", 54, 60)}}, {0x20385, {Digits("2", 54, 60)}},
    {0x202FE, {Digits("3", 54, 60)}}, {0x20386, {Digits("4", 54, 60)}}, {0x202FF, {Digits("5", 54, 60)}},
    {0x20300, {Digits("6", 54, 60)}}, {0x20301, {Digits("7", 54, 60)}}, {0x20387, {Digits("8", 54, 60)}},
    {0x20302, {Digits("9", 54, 60)}}, {0x200CF, AllDigits(32, 38)},     {0x201DA, AllDigits(28, 34)},
    {0x201E4, {PaintNothing}},        {0x2037B, {Grade("S", kAmber)}},  {0x2037A, {Grade("A", kAmber)}},
    {0x20379, {Grade("B", kIce)}},    {0x2037C, {Grade("C", kIce)}},    {0x2037D, {Grade("D", kRed)}},
    {0x20382, {Grade("E", kRed)}},
};

// In pixels. The views themselves are given in fractions of this size, so they needn't change with
// it.
constexpr int kViewWidth = 220, kViewHeight = 104;
using View = Light(float x, float y);  ///< from 0 to 1, from the top left corner on

Light LookAtIslands(float x, float y) {
  // The slow noise, sent through a ramp, decides where there is land at all; the faster one shapes
  // its height, which is measured up from the horizon.
  const float horizon = 0.6f, island = 0.34f * Noise(x * 5 + 3, 0.5f) * Ramp(0.25f, 0.7f, Noise(x * 2.3f, 7));
  if (y > horizon) {
    // Waves get narrower towards the horizon: x is multiplied by 30 / 0.2 = 150 there and by 30 /
    // 0.6 = 50 at the bottom. Below the horizon the divisor stays above 0.2.
    const float wave = Noise(x * 30 / (y - 0.4f), y * 60);
    // The depth below the horizon serves as the height in the sky, which makes the water a dimmed
    // mirror of it.
    return Mix(Light{0.05f, 0.16f, 0.3f}, SkyLight(x - 0.6f, y - horizon) * 0.7f, 0.5f * wave);
  }
  // Has to come before the sky, which would cover the land otherwise. The green is gone at a
  // height of 0.25, where the factor reaches 1.
  if (horizon - y < island) return Mix(Light{0.05f, 0.12f, 0.04f}, Light{0.5f, 0.25f, 0.1f}, (horizon - y) * 4);
  return SkyLight(x - 0.6f, horizon - y);
}
Light LookAtStorm(float x, float y) {
  const float clouds = Clouds(x * 5, y * 7, 4);
  // The distance from a crooked line that starts near x = 0.64 and moves 0.1 to the right on its
  // way down. The noise bends it.
  const float bolt = x - 0.64f - 0.1f * (Noise(y * 9, 3) - 0.5f) - 0.1f * y;
  // Two bells over the same distance make the bolt: a narrow one for its core and a wide, weak one
  // for its glow. The core at a distance of 0.01 has fallen as far as the glow at 0.1, to
  // exp(-0.9), about 0.41. Squaring the clouds deepens the dark between them.
  return Mix(Light{0.02f, 0.03f, 0.07f}, Light{0.5f, 0.6f, 0.9f}, clouds * clouds * (1.1f - 0.6f * y)) +
         Light{2.5f, 3, 5} * (std::exp(-bolt * bolt * 9000) + 0.12f * std::exp(-bolt * bolt * 90));
}
Light LookAtCanyon(float x, float y) {
  constexpr float kHorizon = 0.64f;
  // Each side reads another row of the noise, so the walls don't mirror each other.
  const float side = x - 0.5f, out = std::abs(side), up = kHorizon - y,
              rock = Noise(y * 9, side > 0 ? 2.f : 9.f) - 0.5f;
  // The gap between the walls, seen from its middle: half of it is 0.05 at the horizon and 0.05 +
  // 0.34 * 0.5 = 0.22 at a height of 0.5, before the rock roughens it.
  if (up > 0 && out < 0.05f + 0.34f * up + 0.07f * rock) return SkyLight(side * 0.5f, 0.1f + up);
  // Since up is negative here, the water widens downwards, to 0.05 + 1.1 * 0.36, about 0.45, on
  // either side at the lower edge.
  if (up < 0 && out < 0.05f - 1.1f * up) {
    // With up below 0, both divisors stay above 0.03. They grow downwards, which makes near waves
    // larger than far ones.
    const float wave = Noise(side * 8 / (0.03f - up), 3 / (0.05f - up));
    return Mix(Light{0.02f, 0.12f, 0.16f}, Light{0.9f, 0.5f, 0.3f}, wave * wave * (1 - 2 * out));
  }
  // The layers of both walls lead to the same point.
  const float layer = Noise(side > 0 ? 1.f : 5.f, 7 * up / (out + 0.06f)),
              haze = std::exp(-9 * std::max(out - 0.05f, 0.f));
  // The left wall gets about three times the light of the right one, as if the sun stood on the
  // right.
  const float light = (side > 0 ? 0.35f : 1.1f) * (0.3f + layer);
  // Haze is thickest where the walls meet the gap, and has nearly vanished at the sides of the
  // picture.
  return Mix(Light{0.85f, 0.27f, 0.08f} * light, Light{0.6f, 0.28f, 0.2f}, 0.6f * haze);
}
Light LookAtAscent(float x, float y) {
  // Zero along the curve y = 0.95 - 0.85 * x * x, which climbs from the lower left corner to y =
  // 0.1 on the right.
  const float trail = y - 0.95f + 0.85f * x * x;
  // The factor 0.3 + y lets the clouds gather at the bottom.
  const float clouds = Ramp(0.45f, 0.8f, Clouds(x * 4, y * 9, 4) * (0.3f + y));
  // The ramp runs backwards: the trail shows fully from x = 0.7 on and fades out towards x = 0.05,
  // where it began.
  return Mix(Mix(Light{0.01f, 0.02f, 0.09f}, Light{0.35f, 0.6f, 1.3f}, y), Light{1.8f, 1.3f, 1.1f}, clouds) +
         Light{5, 4, 3} * (std::exp(-trail * trail * 5000) * Ramp(0.95f, 0.3f, 1 - x));
}
Light LookAtFortress(float x, float y) {
  // Rounding x down to one of 13 steps gives each tower a flat top. Those far from the middle are
  // lower.
  const float step = std::floor(x * 13) / 13, tower = 0.25f + 0.4f * Noise(step * 40, 5) * (1 - std::abs(step - 0.5f));
  // Heights count from the lower edge, hence 1 - y. What lies above the towers is dimmed sky.
  if (1 - y > tower + 0.15f) return SkyLight(x - 0.7f, 0.8f - y) * 0.45f;
  // The windows form a grid of 26 by 13 cells, each filled to 40 % of its width and 35 % of its
  // height. The noise is read at the cell's number rather than at the pixel, so a window is either
  // lit or dark as a whole.
  const bool isWindow = std::fmod(x * 52, 2.f) < 0.8f && std::fmod(y * 26, 2.f) < 0.7f &&
                        Noise(std::floor(x * 26) * 7, std::floor(y * 13) * 5) > 0.55f;
  return isWindow ? Light{4, 1.5f, 0.3f} : Light{0.03f, 0.03f, 0.07f} * (1.4f - y);
}

Painting PaintView(View* look) {
  return {kViewWidth, kViewHeight, [=](float x, float y) -> Painting::Pixel {
            // The distance to the nearest edge in pixels. Up to 1 the frame covers the view, and
            // from 3 on the view stands alone.
            const float depth = std::min({x, y, kViewWidth - x, kViewHeight - y});
            return {Mix(kIce, look(x / kViewWidth, y / kViewHeight), Ramp(1, 3, depth))};
          }};
}
NumberedPicture Shown(View* look) {
  // The pointer to the view is captured; nothing is painted until the picture is asked for.
  return {[=] { return PaintView(look); }};
}
const Pictures kViews{{0x202B5, Shown(LookAtIslands)},
                      {0x202A2, Shown(LookAtStorm)},
                      {0x202A3, Shown(LookAtCanyon)},
                      {0x202A4, Shown(LookAtAscent)},
                      {0x202BE, Shown(LookAtFortress)}};

Animation Caption(const char* word, float x, float y, float size = 0.37f) {
  return ScreenParts(kScoreBank).Write(word, x, y, size);
}

/// Under the chart: the whole play on the left, the chosen stage on the right.
Animations MakeRecord(const char* heading, bool hasBest) {
  constexpr float kTop = 340, kRow = 46, kCaption = 190, kRight = 470, kGrade = 570, kMiddle = 470;
  constexpr float kStage = 940, kStageTop = 446, kStageRow = 38, kStageCaption = 840, kStageRight = 1070, kSmall = 0.3f;
  // Row 0, the score, is set apart by 26 more: the rows start at 340, 412, 458 and 504.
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
                   Node("n_view", kStage, 388),
                   Caption("SCORE", kStageCaption, kStageTop + 18, kSmall),
                   Node("n_stage_score", kStageRight, kStageTop),
                   Caption("HITS", kStageCaption, kStageTop + kStageRow + 18, kSmall),
                   Node("n_stage_kills", kStageRight, kStageTop + kStageRow),
                   Node("n_stage_best", kStageRight, kStageTop + 2 * kStageRow)};
  // The node n_stage_best is there in both panels, but its caption appears just in the one for the
  // best flight.
  if (hasBest) panel.push_back(Caption("BEST", kStageCaption, kStageTop + 2 * kStageRow + 18, kSmall));
  panel.push_back(Pane(kMiddle - 90, 448, 560, 260));
  panel.push_back(Pane(kStage, 448, 420, 260));
  return panel;
}

// Panels 19 and 20 share their arrangement and differ in the heading and that one caption.
const Panels kPanels{{19, [] { return MakeRecord("YOUR FLIGHT", false); }},
                     {20, [] { return MakeRecord("BEST FLIGHT", true); }},
                     {26, [] {
                        return Animations{ScreenParts(kScoreBank).Write("GALLERY", kMiddleX, 94, 0.9f),
                                          Node("n_item_cell", 253, 222),
                                          Node("n_text_lt", 240, 446),
                                          Node("n_text_rb", 1040, 520),
                                          Pane(kMiddleX, 352, 960, 360),
                                          Dimmer()};
                      }}};

const Layouts kNewBest{
    {0x20021, [] {
       return Layout{.animations = {Panel("new_best", {ScreenParts(kScoreBank).Write("NEW BEST", 380, 622, 0.6f)})}};
     }}};

struct Item {
  Emblem emblem;
  Metal metal;
};
// The position is the number of the item, so the empty rows 9 and 26 have to stay: without them,
// the later items would get the wrong badges. Rows missing at the end would still compile and be
// filled like the empty ones.
constexpr Item kItems[title::kItemCount] = {
    {Emblem::Explosion, Metal::Gold},
    {Emblem::Explosion, Metal::Silver},
    {Emblem::Explosion, Metal::Bronze},
    {Emblem::Chain, Metal::Gold},
    {Emblem::Chain, Metal::Silver},
    {Emblem::Chain, Metal::Bronze},
    {Emblem::Hourglass, Metal::Gold},
    {Emblem::Hourglass, Metal::Silver},
    {Emblem::Hourglass, Metal::Bronze},
    {},
    {Emblem::Missile, Metal::Bronze},
    {Emblem::Flag, Metal::Bronze},
    {Emblem::Diamond, Metal::Gold},
    {Emblem::Crown, Metal::Gold},
    {Emblem::Roll, Metal::Gold},
    {Emblem::Tick, Metal::Gold},
    {Emblem::Sight, Metal::Gold},
    {Emblem::Clock, Metal::Gold},
    {Emblem::Call, Metal::Gold},
    {Emblem::Shield, Metal::Gold},
    {Emblem::Star, Metal::Gold},
    {Emblem::Roll, Metal::Silver},
    {Emblem::Tick, Metal::Silver},
    {Emblem::Sight, Metal::Silver},
    {Emblem::Clock, Metal::Silver},
    {Emblem::Call, Metal::Silver},
    {},
    {Emblem::Roll, Metal::Bronze},
    {Emblem::Tick, Metal::Bronze},
    {Emblem::Sight, Metal::Bronze},
    {Emblem::Clock, Metal::Bronze},
    {Emblem::Call, Metal::Bronze},
};
// Made in a loop because the numbers of the pictures come from the title's own table,
// title::kItemPictures, which has the same name as this list.
const std::vector<Pictures> kItemPictures = [] {
  std::vector<Pictures> pictures;
  for (int item = 0; item < title::kItemCount; ++item) {
    // An item whose number is 0 has no picture to replace.
    if (!title::kItemPictures[item]) continue;
    // The item is captured by value, so that each painter keeps its own after the loop has moved
    // on.
    pictures.push_back({int32_t(title::kItemPictures[item]), NumberedPicture{[item] {
                          return PaintBadge(kItems[item].emblem, kItems[item].metal, BadgeShape::Square);
                        }}});
  }
  return pictures;
}();

const Pictures kHeading{{0x2032D, {[] { return PaintWord("SCORES"); }}}};

// Sentences that explain an entry, such as 215 to 217, open with \2; the entries themselves, such
// as 403 to 405, do without.
const Texts kMenu{
    {28, {"{OK} Go on", "{OK} Weiter"}},
    {80, {"\2Only points count here.", "\2Hier zählen nur die Punkte."}},
    {314, {"Score attack", "Punktejagd"}},
    {215, {"\2Fly to the end, and score all you can.", "\2Flieg bis zum Ende, und hol alle Punkte."}},
    {216, {"\2See your best flight, stage by stage.", "\2Sieh dir deinen besten Flug an."}},
    {217, {"\2See what your flights have brought you.", "\2Sieh dir an, was deine Flüge gebracht haben."}},
    {403, {"Start", "Start"}},
    {404, {"Best flight", "Bester Flug"}},
    {405, {"Gallery", "Galerie"}},
    {218, {"\2Finish score attacks to collect these pictures.", "\2Beende Punktejagden, um diese Bilder zu sammeln."}},
    {781, {"The gallery is complete.\nWell flown!", "Die Galerie ist vollständig.\nGut geflogen!"}},
    {806, {"Your result is sent to the ranking.", "Dein Ergebnis geht an die Rangliste."}},
};

/// By their places in the gallery.
const Texts kTitles{
    {406, {"800 enemies shot down", "800 Gegner abgeschossen"}},
    {407, {"600 enemies shot down", "600 Gegner abgeschossen"}},
    {408, {"400 enemies shot down", "400 Gegner abgeschossen"}},
    {409, {"A chain of 100 hits", "Eine Kette von 100 Treffern"}},
    {410, {"A chain of 80 hits", "Eine Kette von 80 Treffern"}},
    {411, {"A chain of 60 hits", "Eine Kette von 60 Treffern"}},
    {412, {"Faster than anybody", "Schneller als alle"}},
    {413, {"Very fast", "Sehr schnell"}},
    {414, {"Fast", "Schnell"}},
    {415, {"Six events won", "Sechs Ereignisse gewonnen"}},

    {416, {"Some events won", "Einige Ereignisse gewonnen"}},
    {417, {"Events seen, but not won", "Ereignisse gesehen, aber nicht gewonnen"}},
    {418, {"Every shot was aimed", "Jeder Schuss war gezielt"}},
    {419, {"Nearly every shot was aimed", "Fast jeder Schuss war gezielt"}},
    {420, {"Most shots were aimed", "Die meisten Schüsse waren gezielt"}},
    {421, {"50 enemies hit with aimed shots", "50 Gegner gezielt getroffen"}},
    {422, {"30 enemies hit with aimed shots", "30 Gegner gezielt getroffen"}},
    {423, {"20 enemies hit with aimed shots", "20 Gegner gezielt getroffen"}},
    {424, {"300 enemies in the special mode", "300 Gegner im Spezialmodus"}},
    {425, {"200 enemies in the special mode", "200 Gegner im Spezialmodus"}},

    {426, {"50 enemies in the special mode", "50 Gegner im Spezialmodus"}},
    {427, {"100 enemies while rolling", "100 Gegner mitten in der Rolle"}},
    {428, {"50 enemies while rolling", "50 Gegner mitten in der Rolle"}},
    {429, {"30 enemies while rolling", "30 Gegner mitten in der Rolle"}},
    {430, {"No aircraft lost", "Kein Flugzeug verloren"}},
    {431, {"Shot down, but never out", "Abgeschossen, aber nie am Ende"}},
    {432, {"Not a single scratch", "Nicht ein einziger Kratzer"}},
    {433, {"300 shots without aiming", "300 Schüsse ohne zu zielen"}},
    {434, {"No hurry at all", "Überhaupt keine Eile"}},
    {435, {"Without the special mode", "Ohne den Spezialmodus"}},
};

}  // namespace
}  // namespace sample
