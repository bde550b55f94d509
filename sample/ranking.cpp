// The rankings of all players.
#include "sample/logo.h"
#include "sample/panels.h"
#include "sample/pictures.h"
#include "sample/texts.h"

namespace sample {
namespace {

const Pictures kPictures{{0x2032A, {[] { return PaintWord("RANKING"); }}}};

// The column nodes share kTop and move together when it changes. The nodes n_text_lt and n_text_rb
// lie 700 apart and have their middle at x = 640, the same x as the pane and the title.
const Panels kPanels{{21, [] {
                        constexpr float kTop = 243;
                        return Animations{Node("n_title", 640, 199),   Node("n_rank", 340, kTop),
                                          Node("n_name", 375, kTop),   Node("n_aircraft", 620, kTop),
                                          Node("n_score", 960, kTop),  Node("n_total", 300, 590),
                                          Node("n_text_lt", 290, 366), Node("n_text_rb", 990, 486),
                                          Pane(640, 402, 780, 440),    Dimmer()};
                      }}};

// English comes first, then German. Names in braces such as {CANCEL} have to be spelled alike in
// both. The character \2 opens each line of a notice, so text 800 repeats it after its line break.
// It is an octal escape: a digit from 0 to 7 right behind it would become part of it.
const Texts kTexts{
    {4, {"{CANCEL} Cancel", "{CANCEL} Abbrechen"}},
    {5, {"{CANCEL} Back", "{CANCEL} Zurück"}},
    {29, {"{OK} Go on    {Y} Player card", "{OK} Weiter    {Y} Spielerkarte"}},
    {31, {"{CANCEL} Back    {Y} Player card", "{CANCEL} Zurück    {Y} Spielerkarte"}},
    {262, {"Swallow", "Schwalbe"}},
    {266, {"Raven", "Rabe"}},
    {270, {"Tern", "Seeschwalbe"}},
    {496, {"Friends", "Freunde"}},
    {497, {"Around you", "Um dich herum"}},
    {498, {"The best", "Die Besten"}},
    {499, {"Players: ", "Spieler: "}},
    {500, {"-", "-"}},
    {798, {"\2Reading the ranking ...", "\2Die Rangliste wird gelesen ..."}},
    {799, {"\2There is nobody in this ranking yet.", "\2In dieser Rangliste steht noch niemand."}},
    {800,
     {"\2The network that keeps the rankings\n\2can't be reached now.",
      "\2Das Netzwerk, das die Ranglisten führt,\n\2ist gerade nicht erreichbar."}},
};

}  // namespace
}  // namespace sample
