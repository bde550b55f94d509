#include "sample/texts.h"

#include "sample/signs.h"
#include "sample/string_table_writer.h"

namespace sample {
namespace {

const Texts kTexts{
    {0, {"{OK} Confirm", "{OK} Bestätigen"}},
    {6, {"{OK} Take off    {CANCEL} Back", "{OK} Starten    {CANCEL} Zurück"}},
    {7, {"Fly with {OK}, change the music with {Y}", "Mit {OK} losfliegen, mit {Y} die Musik wählen"}},
    {10, {"Choose and confirm with {OK}", "Wähle und bestätige mit {OK}"}},
    {257, {"Yes", "Ja"}},
    {258, {"No", "Nein"}},
    {261, {"OK", "OK"}},
    {677,
     {"\2Your progress is saved while you play.\n\2Please leave the console on.",
      "\2Dein Spielstand wird beim Spielen gespeichert.\n\2Bitte lass die Konsole so lange an."}},
    {744,
     {"You have signed out. Sign in again to keep your scores.",
      "Du hast dich abgemeldet. Melde dich wieder an, damit deine Punkte zählen."}},
};

/// How many texts are there twice: first with the buttons swapped, then as most controllers have them.
constexpr int kButtonTexts = 39;

std::string MakeTexts(std::string Text::*language) {
  std::map<int, std::string> texts;
  for (const auto& [id, text] : Texts::All()) {
    if (id >= kButtonTexts) {
      texts[id] = WithSigns(text.*language);
      continue;
    }
    texts[id] = WithSigns(text.*language, "B", "A");
    texts[id + kButtonTexts] = WithSigns(text.*language, "A", "B");
  }
  return MakeStringTable(texts);
}

const Step kLanguages{"texts", [](Folder& game) {
                        game.Write("en/text/strings.dat", MakeTexts(&Text::english));
                        game.Write("text/strings.dat", MakeTexts(&Text::german));
                      }};

}  // namespace
}  // namespace sample
