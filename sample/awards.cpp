// The awards: their badges, their menu, and the notice of a new one.
#include <algorithm>
#include <array>

#include "sample/badges.h"
#include "sample/layouts.h"
#include "sample/logo.h"
#include "sample/panels.h"
#include "sample/pictures.h"
#include "sample/texts.h"
#include "title/screens/award_tables.h"

namespace sample {
namespace {

// The option that each award belongs to, by award number. Equal numbers have to stand side by
// side: MetalOf takes a group as its first place and its count.
constexpr std::array<uint32_t, title::kAwardCount> kOptions{
    0, 0, 0, 0, 1, 1, 1, 2, 2, 2, 3, 3, 4, 5, 5, 6, 7, 7, 7, 8, 8, 8, 9, 9, 9, 9, 10, 10, 10, 10, 11, 11, 12, 12, 13};
/// By how much it takes among the awards of its kind.
Metal MetalOf(int award) {
  // The last of a group gets the highest metal, and one that stands alone gets it too. Awards 4 to
  // 6 share option 1, so begin is 4 and count 3, and award 6 gets 6 - 4 + kMetalCount - 3, that is
  // kMetalCount - 1.
  const auto begin = std::ranges::find(kOptions, kOptions[award]) - kOptions.begin();
  const auto count = std::ranges::count(kOptions, kOptions[award]);
  // A group larger than kMetalCount would start below zero; its surplus first awards share the
  // lowest metal. With three metals, awards 0 and 1 both get 0.
  return Metal(std::max<ptrdiff_t>(award - begin + kMetalCount - count, 0));
}

// The badges take one number per award from here on: 35 awards end at 0x20325, short of the
// 0x20328 in kPictures.
constexpr int32_t kFirstBadge = 0x20303;
const std::vector<Pictures> kBadges = [] {
  std::vector<Pictures> badges;
  for (int award = 0; award < title::kAwardCount; ++award) {
    // The painter outlives this turn of the loop, so it keeps its own copy of the award; a
    // reference would dangle.
    badges.push_back({kFirstBadge + award,
                      NumberedPicture{[award] { return PaintBadge(Emblem(kOptions[award]), MetalOf(award)); }}});
  }
  return badges;
}();

const Pictures kPictures{{0x20328, {[] { return PaintWord("AWARDS"); }}}, {0x2027F, {PaintLockedBadge}}};

const Step kAwards{
    "awards", [](Folder&) {
      // All these tables go by award number, and so do the texts below: award 4 has threshold 1,
      // counter 1 and option 1, and text 100 asks to take off for the first time.
      constexpr uint32_t kThresholds[] = {1,       3,         5,         10, 1,     3,     5,     1,      5,
                                          10,      2'000,     5'000,     1,  50,    200,   1,     50,     100,
                                          200,     10,        20,        50, 1'000, 3'000, 5'000, 10'000, 600'000,
                                          800'000, 1'000'000, 2'000'000, 4,  8,     1'000, 3'000, 20};
      // For awards that go without a counter: 12, 15 and 26 to 29, which are the ending, the one
      // who flees and the scores.
      constexpr uint8_t kNone = 255;
      constexpr uint8_t kCounters[] = {0, 0, 0, 0, 1, 1, 1, 2, 2,     2,     3,     3,     kNone, 4, 4, kNone, 5, 5,
                                       5, 6, 6, 6, 7, 7, 7, 7, kNone, kNone, kNone, kNone, 0,     0, 8, 8,     9};
      // The copies below take their length from the source, so a missing or surplus number would
      // leave an award unset or run past the title's table. kOptions has its length in its type.
      static_assert(std::size(kThresholds) == title::kAwardCount && std::size(kCounters) == title::kAwardCount);
      std::ranges::copy(kThresholds, title::awardThresholds.begin());
      std::ranges::copy(kCounters, title::awardCounters.begin());
      std::ranges::copy(kOptions, title::awardOptions.begin());
      for (int award = 0; award < title::kAwardCount; ++award) {
        // The same number ends the name of the notice that MakeNotice builds for this metal, as in
        // "notice_0".
        title::awardNotices[award] = uint32_t(MetalOf(award));
        // Has to be the same sum as in kBadges, which lists the picture under that number.
        title::awardIcons[award] = uint32_t(kFirstBadge + award);
      }
    }};

const Panels kPanels{{23, [] {
                        return Animations{Node("n_award_cell", 216, 222),
                                          Node("n_award_name", 920, 212),
                                          Node("n_condition_lt", 740, 262),
                                          Node("n_condition_rb", 1104, 350),
                                          Node("n_state", 740, 340),
                                          Pane(640, 358, 1000, 356),
                                          Dimmer()};
                      }}};

/// Comes down in the corner that messages and menus leave free, with a badge of its metal.
Animation MakeNotice(int kind) {
  // The way down and up again: from y -50 at time 0 to 58 at 18, held until 190, and back at -50
  // at 208, where the animation ends.
  constexpr float kIn = 18, kOut = 190, kEnd = 208, kY = 58, kAbove = -50, kScale = 0.62f;
  // The kind is part of the name, so that each metal has a picture of its own.
  const int32_t badge = PictureOf(kScoreBank, "notice badge " + std::to_string(kind),
                                  [=] { return PaintBadge(Emblem::Star, Metal(kind)); });
  const ScreenParts parts(kScoreBank);
  return {.name = "notice_" + std::to_string(kind),
          .end = kEnd,
          .group = {PlacePicture(badge, kBadgeSize, kBadgeSize, -150, 0, 1.1f), parts.Write("NEW AWARD", 40, 0, 0.5f),
                    Pane(0, 0, 420, 78)},
          .x = 1126,
          .y = {{0, kAbove}, {kIn, kY}, {kOut, kY}, {kEnd, kAbove}},
          .scaleX = kScale,
          .scaleY = kScale};
}

/// Marks what is new: in the grids at the upper right of a picture, in the menus before a row.
Animation MakeMark(const char* name, float x, float y) {
  constexpr float kSize = 30;
  // Both marks ask for the star by the same name in the same bank, so it has to look the same for
  // both: its size is fixed here and no argument.
  const int32_t star = PictureOf(kScoreBank, "new", [] { return PaintNewMark(int(kSize)); });
  Animation mark = PlacePicture(star, kSize, kSize, x, y);
  // Shrinks to 0.7 at 24 and is back at full size at 48, the animation's end, so that a repeat
  // joins on without a jump.
  mark.scaleX = mark.scaleY = {{0, 1}, {24, 0.7f}, {48, 1}};
  return {.name = name, .end = 48, .group = {mark}};
}

// The last layout holds the notices for metals 0 to 2; a further metal would need its own there.
const Layouts kLayouts{{0x20013, [] { return Layout{.animations = {PointingRing("cursor", 88)}}; }},
                       {0x20016,
                        [] {
                          return Layout{.animations = {MakeMark("new_award", 22, -20), MakeMark("new_badge", 0, 14)}};
                        }},
                       {0x2001A, [] {
                          return Layout{.animations = {MakeNotice(0), MakeNotice(1), MakeNotice(2)}};
                        }}};

// English comes first, German second. The \2 is an octal escape and ends before a letter, but a
// digit from 0 to 7 right after it would become part of it.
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

// Award n has text 96 + n. The numbers in the words are written by hand and have to match
// kThresholds: award 10 has 2'000 there and "2,000" in text 106. The German text groups digits
// with a dot.
const Texts kConditions{
    {96, {"Play until a game is over.", "Spiele, bis ein Spiel zu Ende ist."}},
    {97, {"Play 3 games.", "Spiele 3 Spiele."}},
    {98, {"Play 5 games.", "Spiele 5 Spiele."}},
    {99, {"Play 10 games.", "Spiele 10 Spiele."}},
    {100, {"Take off for the first time.", "Starte zum ersten Mal."}},
    {101, {"Take off 3 times.", "Starte 3-mal."}},
    {102, {"Take off 5 times.", "Starte 5-mal."}},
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

// Award n is called by text 131 + n, right behind the 35 conditions: award 34 has its condition in
// 130 and its name in 165.
const Texts kNames{
    {131, {"Once Around", "Einmal rundum"}},
    {132, {"Back Again", "Wieder da"}},
    {133, {"Regular", "Stammgast"}},
    {134, {"Old Hand", "Alter Hase"}},
    {135, {"Cleared for Take-off", "Startfreigabe"}},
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
