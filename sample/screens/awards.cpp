// The awards: their badges, their menu, and the notice of a new one.
#include <algorithm>

#include "sample/pictures.h"
#include "sample/screens/badges.h"
#include "sample/screens/layouts.h"
#include "sample/screens/logo.h"
#include "sample/screens/panels.h"
#include "sample/texts.h"
#include "title/game/awards/award_tables.h"

namespace sample {
namespace {

// Marks an award that has no counter; kTables passes it on as it is, so no real counter may have
// this number.
constexpr uint8_t kNone = 255;
struct Award {
  uint32_t option;  ///< the bonus option that it unlocks a value of
  uint8_t counter;  ///< of its progress
  uint32_t goal;
  Text condition, name;
};
// Rows of one option must stay together, in rising order of option and then of goal: MetalOf finds
// them with a binary search and gives the best metal to the last row, and bonusAwards keeps the
// last row too. The place in the table is the award's number. Braces around the texts are left
// out, so the four strings fill first condition and then name, each in English and then German.
const Award kAwards[] = {
    {0, 0, 1, "Play until a game is over.", "Spiele, bis ein Spiel zu Ende ist.", "Once Around", "Einmal rundum"},
    {0, 0, 3, "Play 3 games.", "Spiele 3 Spiele.", "Back Again", "Wieder da"},
    {0, 0, 5, "Play 5 games.", "Spiele 5 Spiele.", "Regular", "Stammgast"},
    {0, 0, 10, "Play 10 games.", "Spiele 10 Spiele.", "Old Hand", "Alter Hase"},
    {1, 1, 1, "Take off for the first time.", "Starte zum ersten Mal.", "Cleared for Take-off", "Startfreigabe"},
    {1, 1, 3, "Take off 3 times.", "Starte 3-mal.", "Island Hopper", "Inselspringer"},
    {1, 1, 5, "Take off 5 times.", "Starte 5-mal.", "Islander", "Insulaner"},
    {2, 2, 1, "Bring a game to its end.", "Spiele ein Spiel bis zum Schluss.", "Safe Landing", "Sichere Landung"},
    {2, 2, 5, "Bring 5 games to their end.", "Spiele 5 Spiele bis zum Schluss.", "Homecomer", "Heimkehrer"},
    {2, 2, 10, "Bring 10 games to their end.", "Spiele 10 Spiele bis zum Schluss.", "Always Home", "Immer daheim"},
    {3, 3, 2'000, "Fire 2,000 missiles.", "Feuere 2.000 Raketen ab.", "Fireworks", "Feuerwerk"},
    {3, 3, 5'000, "Fire 5,000 missiles.", "Feuere 5.000 Raketen ab.", "Sky on Fire", "Himmel in Flammen"},
    {4, kNone, 1, "See the best of all endings.", "Sieh das beste Ende von allen.", "Happy End", "Ende gut"},
    {5, 4, 50, "Shoot down 50 enemies with the gun.", "Schieß 50 Gegner mit der Kanone ab.", "Sharp Eye",
     "Scharfes Auge"},
    {5, 4, 200, "Shoot down 200 enemies with the gun.", "Schieß 200 Gegner mit der Kanone ab.", "Eye of the Eagle",
     "Adlerauge"},
    {6, kNone, 1, "Shoot down the courier.", "Schieß den Kurier ab.", "Not So Fast", "Nicht so schnell"},
    {7, 5, 50, "Use the special mode 50 times.", "Nutze den Spezialmodus 50-mal.", "Slow Motion", "Zeitlupe"},
    {7, 5, 100, "Use the special mode 100 times.", "Nutze den Spezialmodus 100-mal.", "Time Bender", "Zeitbieger"},
    {7, 5, 200, "Use the special mode 200 times.", "Nutze den Spezialmodus 200-mal.", "Lord of Time", "Herr der Zeit"},
    {8, 6, 10, "Hit 70 percent of the targets in 10 stages.", "Triff 70 Prozent der Ziele in 10 Abschnitten.",
     "Clean Work", "Saubere Arbeit"},
    {8, 6, 20, "Hit 70 percent of the targets in 20 stages.", "Triff 70 Prozent der Ziele in 20 Abschnitten.",
     "Perfectionist", "Perfektionist"},
    {8, 6, 50, "Hit 70 percent of the targets in 50 stages.", "Triff 70 Prozent der Ziele in 50 Abschnitten.",
     "Flawless", "Makellos"},
    {9, 7, 1'000, "Shoot down 1,000 enemies.", "Schieß 1.000 Gegner ab.", "Hunter", "Jäger"},
    {9, 7, 3'000, "Shoot down 3,000 enemies.", "Schieß 3.000 Gegner ab.", "Terror of the Skies", "Schrecken der Lüfte"},
    {9, 7, 5'000, "Shoot down 5,000 enemies.", "Schieß 5.000 Gegner ab.", "Lonely Up Here", "Einsam hier oben"},
    {9, 7, 10'000, "Shoot down 10,000 enemies.", "Schieß 10.000 Gegner ab.", "Empty Sky", "Leerer Himmel"},
    {10, kNone, 600'000, "Score 600,000 points in a game.", "Hol 600.000 Punkte in einem Spiel.", "High Flyer",
     "Überflieger"},
    {10, kNone, 800'000, "Score 800,000 points in a game.", "Hol 800.000 Punkte in einem Spiel.", "Above the Clouds",
     "Über den Wolken"},
    {10, kNone, 1'000'000, "Score 1,000,000 points in a game.", "Hol 1.000.000 Punkte in einem Spiel.", "Millionaire",
     "Millionär"},
    {10, kNone, 2'000'000, "Score 2,000,000 points in a game.", "Hol 2.000.000 Punkte in einem Spiel.", "Sky High",
     "Himmelhoch"},
    // What counts here are the stages that have been found, not a counter.
    {11, 0, 4, "Choose 4 different stages at forks.", "Wähle an Gabelungen 4 verschiedene Abschnitte.", "Pathfinder",
     "Pfadfinder"},
    {11, 0, 8, "Choose 8 different stages at forks.", "Wähle an Gabelungen 8 verschiedene Abschnitte.",
     "Every Which Way", "Alle Wege"},
    {12, 8, 1'000, "Make 1,000 hits in chains.", "Lande 1.000 Treffer in Ketten.", "One after Another",
     "Einer nach dem andern"},
    {12, 8, 3'000, "Make 3,000 hits in chains.", "Lande 3.000 Treffer in Ketten.", "Unbroken", "Ohne Ende"},
    {13, 9, 20, "Take on 20 missions.", "Nimm 20 Aufträge an.", "Eyewitness", "Augenzeuge"},
};
static_assert(std::size(kAwards) == title::kAwardCount);

/// By how much it takes among the awards of its kind.
Metal MetalOf(int award) {
  // Counts back from the end of the group. With three metals, the four awards of option 9 give -4,
  // -3, -2 and -1, plus 3, which is -1, 0, 1 and 2; the lower limit makes that 0, 0, 1 and 2. An
  // option with a single award gets the highest metal.
  const auto kind = std::ranges::equal_range(kAwards, kAwards[award].option, {}, &Award::option);
  return Metal(std::max<ptrdiff_t>(&kAwards[award] - kind.end() + kMetalCount, 0));
}

// Badges take kAwardCount picture numbers in a row from here; kTables works out awardIcons with
// the same sum.
constexpr int32_t kFirstBadge = 0x20303;
// Built by a lambda that is called on the spot, so the list can be filled in a loop and still be
// const.
const std::vector<Pictures> kBadges = [] {
  std::vector<Pictures> badges;
  for (int award = 0; award < title::kAwardCount; ++award) {
    // Holds the number by value, because the loop variable does not outlive the loop but the
    // stored function does. The option also serves as the emblem, so a new option needs a sign at
    // the same place in kSigns in badges.cpp.
    const auto paint = [award] { return PaintBadge(Emblem(kAwards[award].option), MetalOf(award)); };
    badges.push_back({kFirstBadge + award, NumberedPicture{paint}});
  }
  return badges;
}();
const std::vector<Texts> kAwardTexts = [] {
  std::vector<Texts> texts;
  for (int award = 0; award < title::kAwardCount; ++award) {
    // Both ranges of texts need kAwardCount ids in a row; award 4 uses the fifth of each.
    texts.push_back({title::Text(title::kTextAwardTasks + award), kAwards[award].condition});
    texts.push_back({title::Text(title::kTextAwardNames + award), kAwards[award].name});
  }
  return texts;
}();

const Pictures kPictures{{title::kPictureAwardsHeading, {[] { return PaintWord("AWARDS"); }}},
                         {title::kPictureLockedAward, {[] { return PaintLockedBadge(); }}}};

const Step kTables{"awards", [](Folder&) {
                     for (int i = 0; i < title::kAwardCount; ++i) {
                       const Award& award = kAwards[i];
                       title::awardThresholds[i] = award.goal;
                       title::awardCounters[i] = award.counter;
                       title::awardOptions[i] = award.option;
                       // The metal doubles as the kind of notice, in line with the kinds 0 to 2
                       // that kLayouts makes.
                       title::awardNotices[i] = uint32_t(MetalOf(i));
                       title::awardIcons[i] = uint32_t(kFirstBadge + i);
                       // Later rows overwrite earlier ones: option 9 is set to 22, 23, 24 and at
                       // last 25, its hardest award.
                       title::bonusAwards[award.option] = uint32_t(i);  // the last one of each option
                     }
                   }};

// The two condition nodes are opposite corners of a box 364 wide and 88 high, so move them
// together.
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
  // Slides down in 18 frames, rests for 172 and takes 18 to go up again. At kScale the pane is 78
  // * 0.62 = 48 high, so with its middle at -50 it lies wholly above the screen.
  constexpr float kIn = 18, kOut = 190, kEnd = 208, kY = 58, kAbove = -50, kScale = 0.62f;
  // The kind is part of the name so that the metals do not share one picture.
  const int32_t badge = PictureOf(kScoreBank, "notice badge " + std::to_string(kind),
                                  [=] { return PaintBadge(Emblem::Star, Metal(kind)); });
  const ScreenParts parts(kScoreBank);
  return {.name = "notice_" + std::to_string(kind),
          .end = kEnd,
          .group = {PlacePicture(badge, kBadgeSize, kBadgeSize, -160, 0, 1.1f), parts.Write("NEW AWARD", 42, 0, 0.44f),
                    Pane(0, 0, 420, 78)},
          .x = 1126,
          .y = {{0, kAbove}, {kIn, kY}, {kOut, kY}, {kEnd, kAbove}},
          .scaleX = kScale,
          .scaleY = kScale};
}

/// Marks what is new: in the grids at the upper right of a picture, in the menus before a row.
Animation MakeMark(const char* name, float x, float y) {
  // Must stay constexpr: the lambda below captures nothing and may use it only as a constant.
  constexpr float kSize = 30;
  const int32_t star = PictureOf(kScoreBank, "new", [] { return PaintNewMark(int(kSize)); });
  Animation mark = PlacePicture(star, kSize, kSize, x, y);
  // The first and last keys are equal and lie at the ends of the 48 frames, so the pulse can
  // repeat without a jump.
  mark.scaleX = mark.scaleY = {{0, 1}, {24, 0.7f}, {48, 1}};
  // The star sits inside a group, which leaves the outer animation's own x and y free for placing
  // the mark; the offsets given here count from there.
  return {.name = name, .end = 48, .group = {mark}};
}

const Layouts kLayouts{{title::kLayoutGridCursor, [] { return Layout{.animations = {PointingRing("cursor", 88)}}; }},
                       {title::kLayoutNewMarks,
                        [] {
                          return Layout{.animations = {MakeMark("new_award", 22, -40), MakeMark("new_badge", 0, 14)}};
                        }},
                       {title::kLayoutAwardNotice, [] {
                          // One notice for each metal; a further metal needs one here as well,
                          // since awardNotices is filled with the metal's number.
                          return Layout{.animations = {MakeNotice(0), MakeNotice(1), MakeNotice(2)}};
                        }}};

// The \2 is an octal escape that ends at the letter behind it; a digit from 0 to 7 there would be
// read as part of it. The words in braces are not translated.
const Texts kMenu{
    {title::kTextButtonsAwards, {"{OK} Bonus options    {CANCEL} Back", "{OK} Bonusoptionen    {CANCEL} Zurück"}},
    {title::kTextAwardsHelp,
     {"\2Awards, and what you may change for them.", "\2Auszeichnungen, und was du dafür ändern darfst."}},
    {title::kTextAwards, {"Awards", "Auszeichnungen"}},
    {title::kTextAwardTask, {"Task: ", "Aufgabe: "}},
    {title::kTextAwardGridHelp,
     {"\2Every award unlocks a bonus option.\n\2Choose one to get to it.",
      "\2Jede Auszeichnung schaltet eine Bonusoption frei.\n\2Wähle eine, um zu ihr zu kommen."}},
    {title::kTextSecretAward, {"Secret", "Geheim"}},
    {title::kTextAwardEarned, {"Earned", "Erhalten"}},
    {title::kTextHasAllAwards,
     {"You have earned every award there is.\nThe sky is yours!",
      "Du hast alle Auszeichnungen erhalten.\nDer Himmel gehört dir!"}},
};

}  // namespace
}  // namespace sample
