// The texts of the sample game: English, and German as the language that it was written in.
#include "sample/sample.h"
#include "sample/string_table_writer.h"

namespace sample {
namespace {

struct Text {
  int id;
  const char *english, *german;
};

// Texts that name the buttons to confirm and to cancel are there twice: where these are swapped, and 39 behind that.
constexpr int kUsualButtons = 39;
constexpr Text kTexts[] = {
    {0, "B  Confirm", "B  Bestätigen"},
    {6, "B  Take off     A  Back", "B  Starten     A  Zurück"},
    {7, "Fly with B, change the music with X", "Mit B losfliegen, mit X die Musik wählen"},
    {10, "Choose a stage and confirm with B", "Wähle einen Abschnitt und bestätige mit B"},
    {kUsualButtons + 0, "A  Confirm", "A  Bestätigen"},
    {kUsualButtons + 6, "A  Take off     B  Back", "A  Starten     B  Zurück"},
    {kUsualButtons + 7, "Fly with A, change the music with X", "Mit A losfliegen, mit X die Musik wählen"},
    {kUsualButtons + 10, "Choose a stage and confirm with A", "Wähle einen Abschnitt und bestätige mit A"},
    {257, "Yes", "Ja"},
    {258, "No", "Nein"},
    {261, "OK", "OK"},
    {677, "\2Your progress is saved while you play.\n\2Please leave the console on.",
     "\2Dein Spielstand wird beim Spielen gespeichert.\n\2Bitte lass die Konsole so lange an."},
    {744, "You have signed out. Sign in again to keep your scores.",
     "Du hast dich abgemeldet. Melde dich wieder an, damit deine Punkte zählen."},
};

std::string MakeTexts(const char* Text::*language) {
  std::map<int, std::string> texts;
  for (const Text& text : kTexts) texts[text.id] = text.*language;
  return MakeStringTable(texts);
}

const Step kLanguages{"texts", [](Folder& game) {
                        game.Write("en/text/strings.dat", MakeTexts(&Text::english));
                        game.Write("text/strings.dat", MakeTexts(&Text::german));
                      }};

}  // namespace
}  // namespace sample
