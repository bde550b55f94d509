// The rankings of all players.
#include "sample/pictures.h"
#include "sample/screens/logo.h"
#include "sample/screens/panels.h"
#include "sample/texts.h"

namespace sample {
namespace {

const Pictures kPictures{{title::kPictureRankingHeading, {[] { return PaintWord("RANKING"); }}}};

const Panels kPanels{{21, [] {
                        // The four columns of the table share this height, so moving them takes
                        // one change.
                        constexpr float kTop = 243;
                        // The pane covers 250 to 1030 and 182 to 622, and all nodes lie inside it.
                        // The text box, from 290 to 990 and 366 to 486, is centred on the same x
                        // of 640 and lies over the rows, so it suits a message shown in place of
                        // the list.
                        return Animations{Node("n_title", 640, 199),   Node("n_rank", 340, kTop),
                                          Node("n_name", 375, kTop),   Node("n_aircraft", 620, kTop),
                                          Node("n_score", 960, kTop),  Node("n_total", 300, 590),
                                          Node("n_text_lt", 290, 366), Node("n_text_rb", 990, 486),
                                          Pane(640, 402, 780, 440),    Dimmer()};
                      }}};

// Each text carries its own key, so the order of the lines has no meaning: the third aircraft
// stands before the second. `Players: ` ends with a space because a number is to follow it. In a
// message of two lines, \2 is repeated after the line break, in both languages; a new line added
// to such a text should begin with it too.
const Texts kTexts{
    {title::kTextButtonsCancel, {"{CANCEL} Cancel", "{CANCEL} Abbrechen"}},
    {title::kTextButtonsBack, {"{CANCEL} Back", "{CANCEL} Zurück"}},
    {title::kTextButtonsGoOnOrCard, {"{OK} Go on    {Y} Player card", "{OK} Weiter    {Y} Spielerkarte"}},
    {title::kTextButtonsBackOrCard, {"{CANCEL} Back    {Y} Player card", "{CANCEL} Zurück    {Y} Spielerkarte"}},
    {title::kTextFirstAircraft, {"Swallow", "Schwalbe"}},
    {title::kTextThirdAircraft, {"Raven", "Rabe"}},
    {title::kTextSecondAircraft, {"Tern", "Seeschwalbe"}},
    {title::kTextRankingOfFriends, {"Friends", "Freunde"}},
    {title::kTextRankingAroundPlayer, {"Around you", "Um dich herum"}},
    {title::kTextRankingOfBest, {"The best", "Die Besten"}},
    {title::kTextRankedPlayers, {"Players: ", "Spieler: "}},
    {title::kTextNoRankedPlayer, {"-", "-"}},
    {title::kTextOffersRanking, {"\2{X} Show the ranking", "\2{X} Rangliste zeigen"}},
    {title::kTextReadsRanking, {"\2Reading the ranking ...", "\2Die Rangliste wird gelesen ..."}},
    {title::kTextRankingIsEmpty,
     {"\2There is nobody in this ranking yet.", "\2In dieser Rangliste steht noch niemand."}},
    {title::kTextRankingIsOutOfReach,
     {"\2The network that keeps the rankings\n\2can't be reached now.",
      "\2Das Netzwerk, das die Ranglisten führt,\n\2ist gerade nicht erreichbar."}},
};

}  // namespace
}  // namespace sample
