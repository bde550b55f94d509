#include "sample/texts.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <string>

#include "sample/signs.h"
#include "sample/string_table_writer.h"

namespace sample {
namespace {

const Texts kTexts{
    {0, {"{OK} Confirm", "{OK} Bestätigen"}},
    {6, {"< > Aircraft    {OK} Take off    {CANCEL} Back", "< > Flugzeug    {OK} Starten    {CANCEL} Zurück"}},
    {7, {"{OK} Take off    {Y} Other music", "{OK} Starten    {Y} Andere Musik"}},
    {10, {"Choose and confirm with {OK}", "Wähle und bestätige mit {OK}"}},
    {257, {"Yes", "Ja"}},
    {258, {"No", "Nein"}},
    {261, {"OK", "OK"}},
    {677, {"\2Your progress is saved while you play.", "\2Dein Spielstand wird beim Spielen gespeichert."}},
    {744,
     {"You have signed out. Sign in again to keep your scores.",
      "Du hast dich abgemeldet. Melde dich wieder an, damit deine Punkte zählen."}},
};

/// How many texts are there twice: first with the buttons swapped, then as most controllers have them.
constexpr int kButtonTexts = 39;

/// Texts whose lines have another room than those of messages: the awards, the pages that help, and the pads.
struct Room {
  int first, last;  ///< their numbers
  int columns;
  int used = 0;  ///< on the first line, by what stands before it
};
constexpr int kFirstPageText = 502, kLastPageText = 517;
constexpr int kFirstButtonName = 627, kLastButtonName = 635;
constexpr Room kMessageRoom{0, 0, 50},
    kRooms[] = {{96, 130, 30, 9}, {kFirstPageText, kLastPageText, 73}, {651, 654, 35}};

/// In German the title breaks lines anywhere. This breaks them between words.
std::string WithLines(int id, std::string text) {
  const auto* room =
      std::ranges::find_if(kRooms, [=](const Room& room) { return room.first <= id && id <= room.last; });
  if (room == std::end(kRooms)) room = &kMessageRoom;
  const bool isCentered = text.starts_with('\2');
  int column = room->used;
  size_t gap = std::string::npos;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\n') {
      column = 0;
      gap = std::string::npos;
      continue;
    }
    if (text[i] == ' ') gap = i;
    if (text[i] == '{') {  // a sign, as wide as two letters
      i = text.find('}', i);
      ++column;
    }
    const bool isLetter = text[i] != '\2' && (text[i] & 0xC0) != 0x80;
    column += isLetter;
    if (column <= room->columns || gap == std::string::npos || gap == i) continue;
    text.replace(gap, 1, isCentered ? "\n\2" : "\n");
    i = gap;
    column = 0;
    gap = std::string::npos;
  }
  return text;
}

std::string MakeTexts(std::string Text::*language) {
  std::map<int, std::string> texts;
  for (const auto& [id, text] : Texts::All()) {
    if (id >= kButtonTexts) {
      const std::string words = language == &Text::german ? WithLines(id, text.german) : text.*language;
      const bool hasKeys =
          (kFirstPageText <= id && id <= kLastPageText) || (kFirstButtonName <= id && id <= kLastButtonName);
      texts[id] = hasKeys ? WithSignsAndKeys(words) : WithSigns(words);
      continue;
    }
    texts[id] = WithSignsAndKeys(text.*language, "B", "A");
    texts[id + kButtonTexts] = WithSignsAndKeys(text.*language, "A", "B");
  }
  return MakeStringTable(texts);
}

const Step kLanguages{"texts", [](Folder& game) {
                        game.Write("en/text/strings.dat", MakeTexts(&Text::english));
                        game.Write("text/strings.dat", MakeTexts(&Text::german));
                      }};

}  // namespace
}  // namespace sample
