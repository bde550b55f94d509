// The gallery of badges that score attacks bring.
#include <vector>

#include "sample/pictures.h"
#include "sample/screens/badges.h"
#include "sample/screens/panels.h"
#include "sample/texts.h"
#include "title/game/awards/unlocks.h"

namespace sample {
namespace {

// Builds the gallery's screen: a heading, named nodes, and a locked badge for each of the 30
// places, with a pane and a dimmer at the end of the list.
Animations MakeGallery() {
  // The list node and the first locked badge share this point. If only one of them moved, the list
  // and the badges would no longer line up.
  constexpr float kX = 325, kY = 224;
  // Three rows of ten match the 30 titles below, so a change of the grid calls for a change of the
  // titles.
  constexpr int kRows = 3, kColumns = 10;
  Animations panel{ScreenParts(kScoreBank).Write("GALLERY", kMiddleX, 94, 0.9f), Node("n_award_list", kX, kY),
                   Node("n_text_lt", 240, 446), Node("n_text_rb", 1040, 520)};
  // One picture serves all places, so it is requested once, before the loop. It is square like the
  // badges in kItemPictures, so both kinds have the same outline.
  const int32_t locked = PictureOf(kScoreBank, "gallery lock", [] { return PaintLockedBadge(BadgeShape::Square); });
  for (int i = 0; i < kRows * kColumns; ++i) {
    // Fills row by row: i = 13 is column 3 of row 1, three steps to the right of the start and one
    // row step below it.
    const float x = kX + title::kItemStep * float(i % kColumns), y = kY + title::kItemRowStep * float(i / kColumns);
    panel.push_back(PlacePicture(locked, kBadgeSize, kBadgeSize, x, y));
  }
  panel.push_back(Pane(kMiddleX, 352, 960, 360));
  panel.push_back(Dimmer());
  return panel;
}
const Panels kPanels{{26, MakeGallery}};

// What a badge shows: its emblem and the metal it is made of.
struct Item {
  Emblem emblem;
  Metal metal;
};
// The place in this table is the item's number, which also picks the entry of
// title::kPictureItems, so rows can't be sorted or removed freely. The two empty rows, 9 and 26,
// keep the later ones in place; without the first, Missile would move from 10 to 9. An empty row
// holds the zero values of both enums. Surplus rows stop the build, but missing ones at the end
// would silently become empty rows.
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
// Pairs the picture number of each item with a function that paints its badge. The table above is
// a constant, so it is ready when this list is built at the start of the program.
const std::vector<Pictures> kItemPictures = [] {
  std::vector<Pictures> pictures;
  for (int item = 0; item < title::kItemCount; ++item) {
    // An item with picture number 0 gets no badge, whatever its row in kItems says.
    if (!title::kPictureItems[item]) continue;
    // The function keeps its own copy of the item's number. A reference would point to the loop's
    // variable, which is gone once the list is built.
    pictures.push_back({int32_t(title::kPictureItems[item]), NumberedPicture{[item] {
                          return PaintBadge(kItems[item].emblem, kItems[item].metal, BadgeShape::Square);
                        }}});
  }
  return pictures;
}();

// Each text is given in English and then in German. An octal escape takes up to three digits, so a
// text that begins with a digit from 0 to 7 directly after \2 would change the control character;
// such a text needs its string split there.
const Texts kTexts{
    {title::kTextGallery, {"Gallery", "Galerie"}},
    {title::kTextGalleryHelp,
     {"\2See what your flights have brought you.", "\2Sieh dir an, was deine Flüge gebracht haben."}},
    {title::kTextGalleryPicturesHelp,
     {"\2Finish score attacks to collect these pictures.", "\2Beende Punktejagden, um diese Bilder zu sammeln."}},
    {title::kTextHasAllPictures,
     {"The gallery is complete.\nWell flown!", "Die Galerie ist vollständig.\nGut geflogen!"}},
};

/// By their places in the gallery.
const TextRows kTitles{
    {title::kTextGalleryPictures,
     {{"Shoot down 800 enemies", "Schieß 800 Gegner ab"},
      {"Shoot down 600 enemies", "Schieß 600 Gegner ab"},
      {"Shoot down 400 enemies", "Schieß 400 Gegner ab"},
      {"Make a chain of 100 hits", "Schaff eine Kette von 100 Treffern"},
      {"Make a chain of 80 hits", "Schaff eine Kette von 80 Treffern"},
      {"Make a chain of 60 hits", "Schaff eine Kette von 60 Treffern"},
      {"Get an S for your time", "Hol dir ein S für deine Zeit"},
      {"Get an A for your time", "Hol dir ein A für deine Zeit"},
      {"Get a B for your time", "Hol dir ein B für deine Zeit"},
      {"Get EXCELLENT in six missions", "Hol dir in sechs Aufträgen ein EXCELLENT"},
      {"Win three missions, one with EXCELLENT", "Schaff drei Aufträge, einen mit EXCELLENT"},
      {"Win three missions, none with EXCELLENT", "Schaff drei Aufträge, keinen mit EXCELLENT"},
      {"Never fire a missile without a lock", "Feuere nie eine Rakete ohne Ziel ab"},
      {"Fire at most 5 missiles without a lock", "Feuere höchstens 5 Raketen ohne Ziel ab"},
      {"Fire at most 20 missiles without a lock", "Feuere höchstens 20 Raketen ohne Ziel ab"},
      {"Shoot down 50 enemies with the gun", "Schieß 50 Gegner mit der Kanone ab"},
      {"Shoot down 30 enemies with the gun", "Schieß 30 Gegner mit der Kanone ab"},
      {"Shoot down 20 enemies with the gun", "Schieß 20 Gegner mit der Kanone ab"},
      {"Hit 300 enemies in the special mode", "Triff 300 Gegner im Spezialmodus"},
      {"Hit 200 enemies in the special mode", "Triff 200 Gegner im Spezialmodus"},
      {"Hit 50 enemies in the special mode", "Triff 50 Gegner im Spezialmodus"},
      {"Hit 100 enemies while rolling", "Triff 100 Gegner mitten in der Rolle"},
      {"Hit 50 enemies while rolling", "Triff 50 Gegner mitten in der Rolle"},
      {"Hit 30 enemies while rolling", "Triff 30 Gegner mitten in der Rolle"},
      {"Lose no aircraft", "Verlier kein Flugzeug"},
      {"Lose an aircraft, but never the game", "Verlier ein Flugzeug, aber nie das Spiel"},
      {"Don't get a single scratch", "Hol dir nicht einen einzigen Kratzer"},
      {"Fire 300 missiles without a lock", "Feuere 300 Raketen ohne Ziel ab"},
      {"Get an E for your time", "Hol dir ein E für deine Zeit"},
      {"Do without the special mode", "Komm ohne den Spezialmodus aus"}}},
};

}  // namespace
}  // namespace sample
