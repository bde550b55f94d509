// The menu from which games start.
#include "sample/pictures.h"
#include "sample/screens/logo.h"
#include "sample/screens/panels.h"
#include "sample/texts.h"

namespace sample {
namespace {

// The lambda is needed for the default size, which a plain pointer to PaintWord wouldn't carry.
const Pictures kPictures{{title::kPictureMenuHeading, {[] { return PaintWord("MENU"); }}}};

const Panels kPanels{{11, [] { return ListPane(9, 374); }}};

// English comes first, then German. In the helps and messages, lines start with \2, again after a
// line break. The escape takes up to three octal digits, so a text that begins with a digit from 0
// to 7 would be swallowed by it and needs a string of its own after the \2.
const Texts kTexts{
    {title::kTextPlay, {"Play", "Spielen"}},
    {title::kTextQuit, {"Quit", "Beenden"}},
    {title::kTextPlayHelp,
     {"\2Choose an aircraft, and fly from stage to stage.", "\2Wähle ein Flugzeug, und flieg, so weit du kommst."}},
    {title::kTextRankingsHelp, {"\2See who plays best.", "\2Sieh dir an, wer am besten spielt."}},
    {title::kTextAchievementsHelp, {"\2See what you have achieved.", "\2Sieh dir an, was du erreicht hast."}},
    {title::kTextOptionsHelp, {"\2How to fly, buttons and sound.", "\2Flughilfe, Tasten und Klang."}},
    {title::kTextQuitHelp, {"\2Leave the game for today.", "\2Genug für heute."}},
    {title::kTextNotOnline,
     {"\2You aren't connected to the network\n\2that keeps the rankings.",
      "\2Du bist nicht mit dem Netzwerk verbunden,\n\2das die Ranglisten führt."}},
    {title::kTextWantsToQuit, {"\2Do you want to quit?", "\2Möchtest du aufhören?"}},
};

}  // namespace
}  // namespace sample
