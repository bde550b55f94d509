// The menu of all options, and the pages that tell how to play.
#include "sample/pictures.h"
#include "sample/screens/logo.h"
#include "sample/screens/panels.h"
#include "sample/texts.h"
#include "title/game/menus/config_screens.h"

namespace sample {
namespace {

// The pages take this number and the two after it, 14 to 16. Panels are named by their numbers, so
// no other table may use these three.
constexpr int kFirstPage = 14;

// The heading is painted from a word instead of being set as text, so unlike the texts below it is
// the same in both languages.
const Pictures kPictures{{title::kPictureOptionsHeading, {[] { return PaintWord("OPTIONS"); }}}};

// All three pages are built by this one function and so offer the same nodes. A node that one page
// needs has to be added for all of them.
Animations MakePage() {
  // The text runs from 190 to 1090, which puts the middle at 640. The pane is 100 wider than the
  // text and so leaves 50 free on either side, from 140 to 1140.
  constexpr float kLeft = 190, kRight = 1090, kMiddle = (kLeft + kRight) / 2;
  // Nodes ending in `_lt` and `_rb` are the left upper and right lower corners of a text. Both
  // bodies are 900 wide and 120 high. The three notes at 540 share one place, so they are meant to
  // take turns there, and the pane, which ends at 595, still holds them.
  return {Node("n_page_title", kMiddle, 84),
          Node("n_subtitle_1", kLeft, 150),
          Node("n_text_lt", kLeft, 190),
          Node("n_text_rb", kRight, 310),
          Node("n_subtitle_2", kLeft, 340),
          Node("n_body2_lt", kLeft, 380),
          Node("n_body2_rb", kRight, 500),
          Node("n_note_centre", kMiddle, 540),
          Node("n_note_page_1", kMiddle, 540),
          Node("n_note_page_2", kMiddle, 540),
          Node("n_note_right", kRight, 150),
          Pane(kMiddle, 330, kRight - kLeft + 100, 530),
          Dimmer()};
}

// The same three numbers are handed to the title in kPagePanels below. A fourth page needs an
// entry here and a higher limit in that loop.
const Panels kPages{{kFirstPage, MakePage}, {kFirstPage + 1, MakePage}, {kFirstPage + 2, MakePage}};

// Turns a page's position into its panel number: page 0 gets 14, page 1 gets 15 and page 2 gets
// 16.
const Step kPagePanels{"pages", [](Folder&) {
                         for (int page = 0; page < 3; ++page) title::pagePanels[page] = kFirstPage + page;
                       }};

// Each key has two texts, English first and German second. Long ones are split into adjacent
// literals, which C++ joins, so only a comma separates the languages, and a comma lost or added
// would shift them. Names in braces, such as {OK}, must be spelled alike in both. The escape \2
// takes in up to three octal digits, so a text that begins with a digit from 0 to 7 needs a new
// literal after it. The help texts carry this mark, the titles and page texts don't.
const Texts kTexts{
    {title::kTextButtonsConfirmOrBack, {"{OK} Confirm    {CANCEL} Back", "{OK} Bestätigen    {CANCEL} Zurück"}},
    {title::kTextButtonsNextPage, {"{OK} Next page    {CANCEL} Back", "{OK} Nächste Seite    {CANCEL} Zurück"}},
    {title::kTextButtonsDone, {"{OK} Done", "{OK} Fertig"}},

    {title::kTextHowToFly, {"How to fly", "So fliegst du"}},
    {title::kTextControls, {"Controls", "Steuerung"}},
    {title::kTextSettings, {"Settings", "Einstellungen"}},
    {title::kTextSaveData, {"Save data", "Spielstand"}},
    {title::kTextClosingSequence, {"Closing sequence", "Abspann"}},
    {title::kTextHowToFlyHelp,
     {"\2What an aircraft can do, and what pays.", "\2Was ein Flugzeug kann, und was sich lohnt."}},
    {title::kTextControlsHelp, {"\2Choose what the buttons and sticks do.", "\2Wähle, was Tasten und Sticks tun."}},
    {title::kTextSettingsHelp,
     {"\2Sound, steering, saving and difficulty.", "\2Klang, Lenkung, Speichern und Schwierigkeit."}},
    {title::kTextSaveDataHelp, {"\2Load or save your progress.", "\2Lade oder speichere deinen Fortschritt."}},
    {title::kTextClosingSequenceHelp,
     {"\2Watch the closing sequence again.", "\2Sieh dir den Abspann noch einmal an."}},

    {title::kTextPageInTheAir, {"In the air", "In der Luft"}},
    {title::kTextPageSteeringTitle, {"Steering", "Steuern"}},
    {title::kTextPageSteering,
     {"Steer with the left stick or the arrow keys. To one side and at once to the other: the aircraft rolls out of "
      "the way.",
      "Steuere mit dem linken Stick oder den Pfeiltasten. Erst zur einen und gleich darauf zur anderen Seite: Das "
      "Flugzeug weicht mit einer Rolle aus."}},
    {title::kTextPageSpeedTitle, {"Speed", "Tempo"}},
    {title::kTextPageSpeed,
     {"{RT} accelerates, {LT} brakes. Fly fast to leave pursuers behind, and slowly to have more time to aim.",
      "{RT} beschleunigt, {LT} bremst. Flieg schnell, um Verfolger abzuhängen, und langsam, um besser zu zielen."}},
    {title::kTextPagePause, {"{START} pauses the game.", "{START} hält das Spiel an."}},

    {title::kTextPageWeapons, {"Weapons", "Waffen"}},
    {title::kTextPageGunTitle, {"Gun and missiles", "Kanone und Raketen"}},
    {title::kTextPageGun,
     {"{A} fires the gun, {B} missiles at all targets that are marked. Move the sight over a target to mark it.",
      "{A} feuert die Kanone, {B} Raketen auf alle markierten Ziele. Führe das Visier über ein Ziel, um es zu "
      "markieren."}},
    {title::kTextPageMissiles, {"Missiles come back after a while.", "Raketen kommen nach einer Weile wieder."}},
    {title::kTextPageSpecialModeTitle, {"Special mode", "Spezialmodus"}},
    {title::kTextPageSpecialMode,
     {"Hits fill a gauge. When it is full, hold {LB}: everything around you slows down, and the sight opens wide.",
      "Treffer füllen eine Anzeige. Ist sie voll, halte {LB}: Alles um dich herum wird langsam, und das Visier öffnet "
      "sich weit."}},

    {title::kTextPagePointsTitle, {"Points", "Punkte"}},
    {title::kTextPagePoints,
     {"Hits that follow each other quickly make a chain. The longer it is, the more each hit counts.\n\n"
      "After some stages you choose where to go on. Every way has its own targets and its own mission.",
      "Treffer, die schnell aufeinander folgen, bilden eine Kette. Je länger sie ist, desto mehr zählt jeder "
      "Treffer.\n\nNach manchen Abschnitten wählst du, wo es weitergeht. Jeder Weg hat eigene Ziele und einen eigenen "
      "Auftrag."}},
    {title::kTextPageLast, {"Good luck!", "Viel Glück!"}},
};

}  // namespace
}  // namespace sample
