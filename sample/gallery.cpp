// The gallery of badges that score attacks bring.
#include <vector>

#include "sample/badges.h"
#include "sample/panels.h"
#include "sample/pictures.h"
#include "sample/texts.h"
#include "title/game/awards/unlocks.h"

namespace sample {
namespace {

// The nodes are told apart by their names. These are plain strings, so the compiler doesn't notice
// a misspelt one.
const Panels kPanels{{26, [] {
                        return Animations{ScreenParts(kScoreBank).Write("GALLERY", kMiddleX, 94, 0.9f),
                                          Node("n_award_list", 325, 224),
                                          Node("n_text_lt", 240, 446),
                                          Node("n_text_rb", 1040, 520),
                                          Pane(kMiddleX, 352, 960, 360),
                                          Dimmer()};
                      }}};

// The emblem and the metal that PaintBadge needs for an item's square badge.
struct Item {
  Emblem emblem;
  Metal metal;
};
// The index is the item's number, the same that title::kItemPictures uses, so entries can't be
// moved freely. An entry left empty, as at 9 and 26, holds zeros and only keeps the numbers behind
// it in place. Too few entries would compile as well and end in zeros. The titles further down
// follow the places in the gallery instead: title 9 is "Six events won", although item 9 is empty
// here.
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
// The function is called at once, while the program's globals are set up. It makes one Pictures
// object for each item that has a picture, and the vector keeps them for as long as the program
// runs.
const std::vector<Pictures> kItemPictures = [] {
  std::vector<Pictures> pictures;
  for (int item = 0; item < title::kItemCount; ++item) {
    // A picture number of 0 means that there is nothing to paint. This test decides, not whether
    // the entry in kItems is empty.
    if (!title::kItemPictures[item]) continue;
    // The item's number is copied into the function, so that each picture keeps its own after the
    // loop has moved on.
    pictures.push_back({int32_t(title::kItemPictures[item]), NumberedPicture{[item] {
                          return PaintBadge(kItems[item].emblem, kItems[item].metal, BadgeShape::Square);
                        }}});
  }
  return pictures;
}();

// English comes first, then German. The help texts start with the character of value 2, written in
// octal. Such an escape takes up to three digits, so a text that began with a digit from 0 to 7
// would be swallowed: "\2" before "30" would be read as "\230". A split string, "\2" "30", avoids
// that.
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
     {{"800 enemies shot down", "800 Gegner abgeschossen"},
      {"600 enemies shot down", "600 Gegner abgeschossen"},
      {"400 enemies shot down", "400 Gegner abgeschossen"},
      {"A chain of 100 hits", "Eine Kette von 100 Treffern"},
      {"A chain of 80 hits", "Eine Kette von 80 Treffern"},
      {"A chain of 60 hits", "Eine Kette von 60 Treffern"},
      {"Faster than anybody", "Schneller als alle"},
      {"Very fast", "Sehr schnell"},
      {"Fast", "Schnell"},
      {"Six events won", "Sechs Ereignisse gewonnen"},
      {"Some events won", "Einige Ereignisse gewonnen"},
      {"Events seen, but not won", "Ereignisse gesehen, aber nicht gewonnen"},
      {"Every shot was aimed", "Jeder Schuss war gezielt"},
      {"Nearly every shot was aimed", "Fast jeder Schuss war gezielt"},
      {"Most shots were aimed", "Die meisten Schüsse waren gezielt"},
      {"50 enemies hit with aimed shots", "50 Gegner gezielt getroffen"},
      {"30 enemies hit with aimed shots", "30 Gegner gezielt getroffen"},
      {"20 enemies hit with aimed shots", "20 Gegner gezielt getroffen"},
      {"300 enemies in the special mode", "300 Gegner im Spezialmodus"},
      {"200 enemies in the special mode", "200 Gegner im Spezialmodus"},
      {"50 enemies in the special mode", "50 Gegner im Spezialmodus"},
      {"100 enemies while rolling", "100 Gegner mitten in der Rolle"},
      {"50 enemies while rolling", "50 Gegner mitten in der Rolle"},
      {"30 enemies while rolling", "30 Gegner mitten in der Rolle"},
      {"No aircraft lost", "Kein Flugzeug verloren"},
      {"Shot down, but never out", "Abgeschossen, aber nie am Ende"},
      {"Not a single scratch", "Nicht ein einziger Kratzer"},
      {"300 shots without aiming", "300 Schüsse ohne zu zielen"},
      {"No hurry at all", "Überhaupt keine Eile"},
      {"Without the special mode", "Ohne den Spezialmodus"}}},
};

}  // namespace
}  // namespace sample
