// The awards: their badges, their menu, and the notice of a new one.
#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "sample/layouts.h"
#include "sample/logo.h"
#include "sample/panels.h"
#include "sample/pictures.h"
#include "sample/texts.h"
#include "title/screens/award_tables.h"

namespace sample {
namespace {

constexpr Light kNight{0.012f, 0.014f, 0.045f};
/// The metals of the badges, from the first award of a kind to the last.
constexpr Light kMetals[] = {{2.2f, 0.75f, 0.22f}, {2.6f, 2.9f, 3.5f}, {6, 3.2f, 0.5f}};

// Signs are drawn between -1 and 1: each says how far inside it a point lies.

float Line(float x, float y, float fromX, float fromY, float toX, float toY) {
  constexpr float kHalfWidth = 0.1f;
  const float alongX = toX - fromX, alongY = toY - fromY;
  const float part =
      std::clamp(((x - fromX) * alongX + (y - fromY) * alongY) / (alongX * alongX + alongY * alongY), 0.f, 1.f);
  return kHalfWidth - std::hypot(x - fromX - alongX * part, y - fromY - alongY * part);
}
float Ring(float x, float y, float radius) { return 0.08f - std::abs(std::hypot(x, y) - radius); }
float Star(float x, float y, int points, float inner) {
  const float turn = std::atan2(x, -y) / (2 * std::numbers::pi_v<float>)*float(points);
  const float fromPoint = 2 * std::abs(turn - std::round(turn));
  return 0.75f - (0.75f - inner) * fromPoint - std::hypot(x, y);
}

using Sign = float(float x, float y);
/// One for each option that awards unlock values of.
constexpr Sign* kSigns[title::kBonusOptionCount] = {
    // An hourglass.
    [](float x, float y) { return std::min(0.12f + 0.7f * std::abs(y) - std::abs(x), 0.62f - std::abs(y)); },
    // A flag.
    [](float x, float y) {
      return std::max(Line(x, y, -0.4f, -0.6f, -0.4f, 0.65f),
                      std::min({x + 0.4f, 0.5f - x, 0.32f - 0.35f * (x + 0.4f) - std::abs(y + 0.3f)}));
    },
    [](float x, float y) { return Star(x, y, 5, 0.32f); },
    // A missile.
    [](float x, float y) {
      const float body = std::min({0.17f - std::abs(x), 0.65f - y, (y + 0.75f) * 0.6f - std::abs(x)});
      return std::max(body, std::min({y - 0.1f - std::abs(x) * 0.6f, 0.65f - y, 0.45f - std::abs(x)}));
    },
    // A crown.
    [](float x, float y) {
      const float tip = std::abs(std::remainder(x, 0.55f)) / 0.275f;
      return std::min({0.45f - y, y + 0.5f - 0.5f * tip, 0.6f - std::abs(x)});
    },
    // A sight.
    [](float x, float y) {
      const float far = std::max(std::abs(x), std::abs(y)), near = std::min(std::abs(x), std::abs(y));
      return std::max(Ring(x, y, 0.45f), std::min({0.08f - near, far - 0.25f, 0.72f - far}));
    },
    // Two arrowheads.
    [](float x, float y) {
      const float place = x + std::abs(y) * 0.8f;
      return std::min(0.13f - std::min(std::abs(place), std::abs(place - 0.5f)), 0.55f - std::abs(y));
    },
    // A clock.
    [](float x, float y) {
      return std::max({Ring(x, y, 0.58f), Line(x, y, 0, 0, 0, -0.35f), Line(x, y, 0, 0, 0.25f, 0.12f)});
    },
    // A tick.
    [](float x, float y) {
      return std::max(Line(x, y, -0.5f, 0, -0.15f, 0.4f), Line(x, y, -0.15f, 0.4f, 0.5f, -0.45f));
    },
    // An explosion.
    [](float x, float y) { return Star(x, y, 9, 0.38f); },
    // A diamond.
    [](float x, float y) {
      return std::min({0.62f - std::abs(x) - std::max(0.f, y) * 0.95f, y + 0.45f, 0.95f + y - std::abs(x)});
    },
    // A fork in the way.
    [](float x, float y) {
      return std::max(Line(x, y, 0, 0.6f, 0, 0.1f), Line(std::abs(x), y, 0, 0.1f, 0.42f, -0.5f));
    },
    // Links of a chain.
    [](float x, float y) { return std::max(Ring(x - 0.25f, y, 0.36f), Ring(x + 0.25f, y, 0.36f)); },
    // A call.
    [](float x, float y) {
      return std::max(std::min(0.2f - std::abs(x) - 0.12f * (y + 0.6f), std::min(y + 0.65f, 0.2f - y)),
                      0.14f - std::hypot(x, y - 0.5f));
    },
};

constexpr int kBadgeSize = 60;
Painting PaintBadge(Sign* sign, const Light& metal) {
  return {
      kBadgeSize, kBadgeSize, [=](float pixelX, float pixelY) -> Painting::Pixel {
        constexpr float kPixel = 2.f / kBadgeSize;
        const float x = pixelX * kPixel - 1, y = pixelY * kPixel - 1, distance = std::hypot(x, y);
        const float shine = 0.55f + 0.45f * std::sin(3 * std::atan2(y, x) + 1.2f) - 0.25f * y;
        const float rim = Ramp(0.09f, 0.05f, std::abs(distance - 0.87f));
        const float inside = Ramp(-kPixel / 2, kPixel / 2, sign(x * 1.5f, y * 1.5f));
        const Light back = Mix(kNight, metal * 0.12f, 0.5f - 0.5f * y);
        return {Mix(Mix(back, metal * (0.8f - 0.4f * y), inside), metal * shine, rim), Ramp(0.97f, 0.93f, distance)};
      }};
}
/// An award that nobody has earned yet.
Painting PaintLocked() {
  return {kBadgeSize, kBadgeSize, [](float pixelX, float pixelY) -> Painting::Pixel {
            const float x = pixelX * 2 / kBadgeSize - 1, y = pixelY * 2 / kBadgeSize - 1, distance = std::hypot(x, y);
            const float body = std::min(0.26f - std::abs(x), 0.2f - std::abs(y - 0.14f));
            const float bow = std::min(0.05f - std::abs(std::hypot(x, y + 0.06f) - 0.17f), -y);
            const float lock = Ramp(-0.02f, 0.02f, std::max(body, bow));
            const float rim = Ramp(0.06f, 0.02f, std::abs(distance - 0.89f));
            return {Mix(kNight, Light{0.10f, 0.12f, 0.24f}, std::max(lock, rim)), 0.85f * Ramp(0.97f, 0.93f, distance)};
          }};
}

constexpr std::array<uint32_t, title::kAwardCount> kOptions{
    0, 0, 0, 0, 1, 1, 1, 2, 2, 2, 3, 3, 4, 5, 5, 6, 7, 7, 7, 8, 8, 8, 9, 9, 9, 9, 10, 10, 10, 10, 11, 11, 12, 12, 13};
/// By how much it takes among the awards of its kind.
int MetalOf(int award) {
  const auto begin = std::ranges::find(kOptions, kOptions[award]) - kOptions.begin();
  const auto count = std::ranges::count(kOptions, kOptions[award]);
  return int(std::max<ptrdiff_t>(award - begin + ptrdiff_t(std::size(kMetals)) - count, 0));
}

constexpr int32_t kFirstBadge = 0x20303;
const std::vector<Pictures> kBadges = [] {
  std::vector<Pictures> badges;
  for (int award = 0; award < title::kAwardCount; ++award) {
    badges.push_back({kFirstBadge + award, NumberedPicture{[award] {
                        return PaintBadge(kSigns[kOptions[award]], kMetals[MetalOf(award)]);
                      }}});
  }
  return badges;
}();

const Pictures kPictures{{0x20328, {[] { return PaintWord("AWARDS"); }}}, {0x2027F, {PaintLocked}}};

const Step kAwards{
    "awards", [](Folder&) {
      constexpr uint32_t kThresholds[] = {1,       3,         5,         10, 1,     3,     5,     1,      5,
                                          10,      2'000,     5'000,     1,  50,    200,   1,     50,     100,
                                          200,     10,        20,        50, 1'000, 3'000, 5'000, 10'000, 600'000,
                                          800'000, 1'000'000, 2'000'000, 4,  8,     1'000, 3'000, 20};
      constexpr uint8_t kNone = 255;
      constexpr uint8_t kCounters[] = {0, 0, 0, 0, 1, 1, 1, 2, 2,     2,     3,     3,     kNone, 4, 4, kNone, 5, 5,
                                       5, 6, 6, 6, 7, 7, 7, 7, kNone, kNone, kNone, kNone, 0,     0, 8, 8,     9};
      static_assert(std::size(kThresholds) == title::kAwardCount && std::size(kCounters) == title::kAwardCount);
      std::ranges::copy(kThresholds, title::awardThresholds.begin());
      std::ranges::copy(kCounters, title::awardCounters.begin());
      std::ranges::copy(kOptions, title::awardOptions.begin());
      for (int award = 0; award < title::kAwardCount; ++award) {
        title::awardNotices[award] = uint32_t(MetalOf(award));
        title::awardIcons[award] = uint32_t(kFirstBadge + award);
      }
    }};

const Panels kPanels{{23, [] {
                        return Animations{Node("n_award_cell", 216, 222),
                                          Node("n_award_name", 920, 212),
                                          Node("n_condition_lt", 740, 262),
                                          Node("n_condition_rb", 1104, 420),
                                          Node("n_state", 740, 430),
                                          Pane(640, 358, 1000, 356),
                                          Dimmer()};
                      }}};

/// Comes up from below, where nothing else is shown, with a badge of its metal.
Animation MakeNotice(int kind) {
  constexpr float kIn = 18, kOut = 190, kEnd = 208, kY = 598, kBelow = 790;
  const int32_t badge = PictureOf(kScoreBank, "notice badge " + std::to_string(kind),
                                  [=] { return PaintBadge(kSigns[2], kMetals[kind]); });
  const ScreenParts parts(kScoreBank);
  return {.name = "notice_" + std::to_string(kind),
          .end = kEnd,
          .group = {PlacePicture(badge, kBadgeSize, kBadgeSize, -150, 0, 1.1f), parts.Write("NEW AWARD", 40, 0, 0.5f),
                    Pane(0, 0, 420, 78)},
          .x = 640,
          .y = {{0, kBelow}, {kIn, kY}, {kOut, kY}, {kEnd, kBelow}}};
}

/// Marks what is new: in the grids at the upper right of a picture, in the menus before a row.
Animation MakeMark(const char* name, float x, float y) {
  constexpr float kSize = 30;
  const int32_t star = PictureOf(kScoreBank, "new", []() -> Painting {
    return {int(kSize), int(kSize), [](float x, float y) -> Painting::Pixel {
              const float depth = Star((x * 2 / kSize - 1) * 0.85f, (y * 2 / kSize - 1) * 0.85f, 8, 0.3f);
              return {Mix(Light{4, 0.8f, 0.1f}, Light{9, 6, 2}, Ramp(0.1f, 0.4f, depth)), Ramp(-0.04f, 0.04f, depth)};
            }};
  });
  Animation mark = PlacePicture(star, kSize, kSize, x, y);
  mark.scaleX = mark.scaleY = {{0, 1}, {24, 0.7f}, {48, 1}};
  return {.name = name, .end = 48, .group = {mark}};
}

Layout MakeCursor() {
  const ScreenParts parts(kScoreBank);
  Animation ring = parts.Show(Shape::Ring, 0, 0, 88, 88);
  ring.rotation = {{0, 0}, {10, 60, 6}, {70, 420, 6}};
  return {.animations = {{.name = "cursor",
                          .labels = {{"in_s", 0}, {"in_e", 11}, {"loop_s", 10}, {"loop_e", 71}},
                          .group = {ring},
                          .opacity = {{0, 0}, {10, 1}}}}};
}

const Layouts kLayouts{{0x20013, MakeCursor},
                       {0x20016,
                        [] {
                          return Layout{.animations = {MakeMark("new_award", 22, -20), MakeMark("new_badge", 0, 14)}};
                        }},
                       {0x2001A, [] {
                          return Layout{.animations = {MakeNotice(0), MakeNotice(1), MakeNotice(2)}};
                        }}};

const Texts kMenu{
    {8, {"{OK} Bonus options    {CANCEL} Back", "{OK} Bonusoptionen    {CANCEL} Zurück"}},
    {79, {"\2Awards, and what you may change for them.", "\2Auszeichnungen, und was du dafür ändern darfst."}},
    {313, {"Awards", "Auszeichnungen"}},
    {94, {"Task: ", "Aufgabe: "}},
    {95,
     {"\2Every award unlocks a bonus option.\n\2Choose one to get to it.",
      "\2Jede Auszeichnung schaltet eine Bonusoption frei.\n\2Wähle eine, um zu ihr zu kommen."}},
    {399, {"Secret", "Geheim"}},
    {400, {"Earned", "Erhalten"}},
    {779,
     {"You have earned every award there is.\nThe sky is yours!",
      "Du hast alle Auszeichnungen erhalten.\nDer Himmel gehört dir!"}},
};

const Texts kConditions{
    {96, {"Play until a game is over.", "Spiele, bis ein Spiel zu Ende ist."}},
    {97, {"Play 3 games.", "Spiele 3 Spiele."}},
    {98, {"Play 5 games.", "Spiele 5 Spiele."}},
    {99, {"Play 10 games.", "Spiele 10 Spiele."}},
    {100, {"Set out over the islands.", "Brich über die Inseln auf."}},
    {101, {"Set out over the islands 3 times.", "Brich 3-mal über die Inseln auf."}},
    {102, {"Set out over the islands 5 times.", "Brich 5-mal über die Inseln auf."}},
    {103, {"Bring a game to its end.", "Spiele ein Spiel bis zum Schluss."}},
    {104, {"Bring 5 games to their end.", "Spiele 5 Spiele bis zum Schluss."}},
    {105, {"Bring 10 games to their end.", "Spiele 10 Spiele bis zum Schluss."}},
    {106, {"Fire 2,000 missiles.", "Feuere 2.000 Raketen ab."}},
    {107, {"Fire 5,000 missiles.", "Feuere 5.000 Raketen ab."}},
    {108, {"See the best of all endings.", "Sieh das beste Ende von allen."}},
    {109, {"Shoot down 50 enemies that you have aimed at.", "Schieß 50 Gegner ab, auf die du gezielt hast."}},
    {110, {"Shoot down 200 enemies that you have aimed at.", "Schieß 200 Gegner ab, auf die du gezielt hast."}},
    {111, {"Catch one who flees.", "Hol jemanden ein, der flieht."}},
    {112, {"Use the special mode 50 times.", "Nutze den Spezialmodus 50-mal."}},
    {113, {"Use the special mode 100 times.", "Nutze den Spezialmodus 100-mal."}},
    {114, {"Use the special mode 200 times.", "Nutze den Spezialmodus 200-mal."}},
    {115, {"Fly 10 stages with hardly a miss.", "Flieg 10 Abschnitte fast ohne Fehler."}},
    {116, {"Fly 20 stages with hardly a miss.", "Flieg 20 Abschnitte fast ohne Fehler."}},
    {117, {"Fly 50 stages with hardly a miss.", "Flieg 50 Abschnitte fast ohne Fehler."}},
    {118, {"Shoot down 1,000 enemies.", "Schieß 1.000 Gegner ab."}},
    {119, {"Shoot down 3,000 enemies.", "Schieß 3.000 Gegner ab."}},
    {120, {"Shoot down 5,000 enemies.", "Schieß 5.000 Gegner ab."}},
    {121, {"Shoot down 10,000 enemies.", "Schieß 10.000 Gegner ab."}},
    {122, {"Score 600,000 points in a game.", "Hol 600.000 Punkte in einem Spiel."}},
    {123, {"Score 800,000 points in a game.", "Hol 800.000 Punkte in einem Spiel."}},
    {124, {"Score 1,000,000 points in a game.", "Hol 1.000.000 Punkte in einem Spiel."}},
    {125, {"Score 2,000,000 points in a game.", "Hol 2.000.000 Punkte in einem Spiel."}},
    {126, {"Find 4 stages where the way forks.", "Finde 4 Abschnitte, wo der Weg sich teilt."}},
    {127, {"Find 8 stages where the way forks.", "Finde 8 Abschnitte, wo der Weg sich teilt."}},
    {128, {"Make 1,000 hits in chains.", "Lande 1.000 Treffer in Ketten."}},
    {129, {"Make 3,000 hits in chains.", "Lande 3.000 Treffer in Ketten."}},
    {130, {"Live through 20 special events.", "Erlebe 20 besondere Ereignisse."}},
};

const Texts kNames{
    {131, {"First Flight", "Erster Flug"}},
    {132, {"Back Again", "Wieder da"}},
    {133, {"Regular", "Stammgast"}},
    {134, {"Old Hand", "Alter Hase"}},
    {135, {"Day Tripper", "Tagesausflug"}},
    {136, {"Island Hopper", "Inselspringer"}},
    {137, {"Islander", "Insulaner"}},
    {138, {"Safe Landing", "Sichere Landung"}},
    {139, {"Homecomer", "Heimkehrer"}},
    {140, {"Always Home", "Immer daheim"}},
    {141, {"Fireworks", "Feuerwerk"}},
    {142, {"Sky on Fire", "Himmel in Flammen"}},
    {143, {"Happy End", "Ende gut"}},
    {144, {"Sharp Eye", "Scharfes Auge"}},
    {145, {"Eye of the Eagle", "Adlerauge"}},
    {146, {"Not So Fast", "Nicht so schnell"}},
    {147, {"Slow Motion", "Zeitlupe"}},
    {148, {"Time Bender", "Zeitbieger"}},
    {149, {"Lord of Time", "Herr der Zeit"}},
    {150, {"Clean Work", "Saubere Arbeit"}},
    {151, {"Perfectionist", "Perfektionist"}},
    {152, {"Flawless", "Makellos"}},
    {153, {"Hunter", "Jäger"}},
    {154, {"Terror of the Skies", "Schrecken der Lüfte"}},
    {155, {"Lonely Up Here", "Einsam hier oben"}},
    {156, {"Empty Sky", "Leerer Himmel"}},
    {157, {"High Flyer", "Überflieger"}},
    {158, {"Above the Clouds", "Über den Wolken"}},
    {159, {"Millionaire", "Millionär"}},
    {160, {"Sky High", "Himmelhoch"}},
    {161, {"Pathfinder", "Pfadfinder"}},
    {162, {"Every Which Way", "Alle Wege"}},
    {163, {"One after Another", "Einer nach dem andern"}},
    {164, {"Unbroken", "Ohne Ende"}},
    {165, {"Eyewitness", "Augenzeuge"}},
};

}  // namespace
}  // namespace sample
