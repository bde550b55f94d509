// The menu from which games start.
#include "sample/logo.h"
#include "sample/panels.h"
#include "sample/pictures.h"
#include "sample/texts.h"

namespace sample {
namespace {

// Supplies what the main menu shows: its heading as a painted word, the pane for its list, and its
// texts in English and German, each registered under a number.
const Pictures kPictures{{0x2032B, {[] { return PaintWord("MENU"); }}}};

const Panels kPanels{{11, [] { return ListPane(9, 374); }}};

// English comes first, then German. The \2 is a single control character, repeated after each line
// break; a text beginning with a digit from 0 to 7 would be read as part of it.
const Texts kTexts{
    {312, {"Play", "Spielen"}},
    {324, {"Quit", "Beenden"}},
    {78, {"\2Choose an aircraft, and fly from stage to stage.", "\2Wähle ein Flugzeug, und flieg, so weit du kommst."}},
    {84, {"\2See who plays best.", "\2Sieh dir an, wer am besten spielt."}},
    {85, {"\2See what you have achieved.", "\2Sieh dir an, was du erreicht hast."}},
    {86, {"\2How to fly, buttons and sound.", "\2Flughilfe, Tasten und Klang."}},
    {88, {"\2Leave the game for today.", "\2Genug für heute."}},
    {770,
     {"\2You aren't connected to the network\n\2that keeps the rankings.",
      "\2Du bist nicht mit dem Netzwerk verbunden,\n\2das die Ranglisten führt."}},
    {813, {"\2Do you want to quit?", "\2Möchtest du aufhören?"}},
};

}  // namespace
}  // namespace sample
