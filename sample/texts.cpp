/*
 * Turns the texts of each language into a string table and writes it to the game's folder. The
 * step calls MakeTexts once for each file; it takes all registered texts, breaks German lines
 * where needed, puts in the signs of the buttons, and hands the result over sorted by number.
 */
#include "sample/texts.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <string>

#include "sample/screens/signs.h"
#include "sample/writers/string_table_writer.h"

namespace sample {
namespace {

const Texts kTexts{
    {title::kTextButtonsConfirm, {"{OK} Confirm", "{OK} Bestätigen"}},
    {title::kTextButtonsSelect,
     {"< > Aircraft    {OK} Take off    {CANCEL} Back", "< > Flugzeug    {OK} Starten    {CANCEL} Zurück"}},
    {title::kTextButtonsTakeOff, {"{OK} Take off    {Y} Other music", "{OK} Starten    {Y} Andere Musik"}},
    {title::kTextButtonsStageChoice, {"Choose and confirm with {OK}", "Wähle und bestätige mit {OK}"}},
    {title::kTextYes, {"Yes", "Ja"}},
    {title::kTextNo, {"No", "Nein"}},
    {title::kTextOk, {"OK", "OK"}},
    {title::kTextSavesWhilePlaying,
     {"\2Your progress is saved while you play.", "\2Dein Spielstand wird beim Spielen gespeichert."}},
    {title::kTextSignedOut,
     {"You have signed out. Sign in again to keep your scores.",
      "Du hast dich abgemeldet. Melde dich wieder an, damit deine Punkte zählen."}},
};

/// Texts whose lines have another room than those of messages: the awards, the pages that help, and the pads.
struct Room {
  int first, last;  ///< their numbers
  int columns;
  int used = 0;  ///< on the first line, by what stands before it
};
// The message room is what remains when no range fits, so its numbers are not looked at. Award
// tasks have 21 columns left on their first line, 30 on the others.
constexpr Room kMessageRoom{0, 0, 50}, kRooms[] = {{title::kTextAwardTasks, title::kTextAwardNames - 1, 30, 9},
                                                   {title::kTextPageInTheAir, title::kTextPageLast, 73},
                                                   {title::kTextTriggersHelp, title::kTextFlightStickHelp, 35}};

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
      // Jumps to the closing brace, which counts as the second letter below. Spaces within a sign
      // are thus no gaps. Each opening brace needs its closing one.
      i = text.find('}', i);
      ++column;
    }
    // Bytes of the form 10xxxxxx continue a UTF-8 character, so "ä" takes one column, not two.
    const bool isLetter = text[i] != '\2' && (text[i] & 0xC0) != 0x80;
    column += isLetter;
    // A space just past the edge waits for a letter behind it: 30 letters and a space still fit in
    // 30 columns. A word without a gap before it runs over the edge.
    if (column <= room->columns || gap == std::string::npos || gap == i) continue;
    text.replace(gap, 1, isCentered ? "\n\2" : "\n");
    // Goes back to the break, so that the letters moved to the new line are counted again.
    i = gap;
    column = 0;
    gap = std::string::npos;
  }
  return text;
}

std::string MakeTexts(std::string Text::*language) {
  std::map<int, std::string> texts;
  for (const auto& [id, text] : Texts::All()) {
    if (id >= title::kButtonTexts) {
      // Lines are broken while the signs still have their braces, which WithLines needs to measure
      // them.
      const std::string words = language == &Text::german ? WithLines(id, text.german) : text.*language;
      const bool hasKeys = (title::kTextPageInTheAir <= id && id <= title::kTextPageLast) ||
                           (title::kTextButtonY <= id && id <= title::kTextRightTrigger) ||
                           id == title::kTextOffersRanking;
      texts[id] = hasKeys ? WithSignsAndKeys(words) : WithSigns(words);
      continue;
    }
    // Numbers below kButtonTexts are stored twice, the second time kButtonTexts higher, with the
    // buttons for {OK} and {CANCEL} swapped. Their lines are not broken here, even in German.
    texts[id] = WithSignsAndKeys(text.*language, "B", "A");
    texts[id + title::kButtonTexts] = WithSignsAndKeys(text.*language, "A", "B");
  }
  return MakeStringTable(texts);
}

const Step kLanguages{"texts", [](Folder& game) {
                        // The title asks for the first of these folders only.
                        for (const std::string folder : {"en/", "fr/"}) {
                          game.Write(folder + "text/strings.dat", MakeTexts(&Text::english));
                        }
                        game.Write("text/strings.dat", MakeTexts(&Text::german));
                      }};

}  // namespace
}  // namespace sample
