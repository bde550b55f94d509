// The gallery of badges that score attacks bring.
#include <vector>

#include "sample/badges.h"
#include "sample/panels.h"
#include "sample/pictures.h"
#include "sample/texts.h"
#include "title/game/awards/unlocks.h"

namespace sample {
namespace {

const Panels kPanels{{26, [] {
                        return Animations{ScreenParts(kScoreBank).Write("GALLERY", kMiddleX, 94, 0.9f),
                                          Node("n_item_cell", 253, 222),
                                          Node("n_text_lt", 240, 446),
                                          Node("n_text_rb", 1040, 520),
                                          Pane(kMiddleX, 352, 960, 360),
                                          Dimmer()};
                      }}};

struct Item {
  Emblem emblem;
  Metal metal;
};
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
const std::vector<Pictures> kItemPictures = [] {
  std::vector<Pictures> pictures;
  for (int item = 0; item < title::kItemCount; ++item) {
    if (!title::kItemPictures[item]) continue;
    pictures.push_back({int32_t(title::kItemPictures[item]), NumberedPicture{[item] {
                          return PaintBadge(kItems[item].emblem, kItems[item].metal, BadgeShape::Square);
                        }}});
  }
  return pictures;
}();

const Texts kTexts{
    {405, {"Gallery", "Galerie"}},
    {217, {"\2See what your flights have brought you.", "\2Sieh dir an, was deine Flüge gebracht haben."}},
    {218, {"\2Finish score attacks to collect these pictures.", "\2Beende Punktejagden, um diese Bilder zu sammeln."}},
    {781, {"The gallery is complete.\nWell flown!", "Die Galerie ist vollständig.\nGut geflogen!"}},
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
