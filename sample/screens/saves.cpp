// What the player reads while his progress is saved or loaded, and the picture that lies beside a save.
#include <zlib.h>

#include <stdexcept>
#include <string>

#include "sample/screens/logo.h"
#include "sample/texts.h"
#include "sample/writers/archive_writer.h"

namespace sample {
namespace {

// Builds a PNG of the logo from its parts, packs it into an archive beside the save, and supplies
// the messages about saving and loading. Big turns a number into four bytes, the highest first, as
// PNG wants them. Chunk uses it to frame a piece of data with its length and checksum, and MakePng
// joins the chunks into a whole picture, with the rows packed by zlib. The step kPicture runs this
// chain and writes the result, while the tables of texts don't depend on it.
std::string Big(uint32_t value) {
  const guest::u32 big = value;
  return {reinterpret_cast<const char*>(&big), sizeof big};
}

// The argument must begin with the four letters of the type. With fewer than four the subtraction
// of 4 would wrap around to a huge length.
std::string Chunk(const std::string& typeAndData) {
  const auto* bytes = reinterpret_cast<const Bytef*>(typeAndData.data());
  // The length counts the data alone, but the checksum covers the type as well. "IEND" has no
  // data: its length is 0, and its checksum is that of the four letters.
  return Big(uint32_t(typeAndData.size() - 4)) + typeAndData + Big(uint32_t(crc32(0, bytes, uInt(typeAndData.size()))));
}

std::string MakePng(const Painting& painting) {
  const int width = painting.Width(), height = painting.Height();
  const std::string texels = painting.Texels();
  std::string rows;
  // The last row of the texels becomes the top row of the PNG, which lists its rows downwards. y
  // is signed, so that the loop can end at -1.
  for (int y = height - 1; y >= 0; --y) {
    rows += '\0';  // no filter
    // Four bytes for each texel. The offset is computed in size_t from the first factor on, so a
    // large picture doesn't overflow an int.
    rows += texels.substr(size_t(y) * width * 4, size_t(width) * 4);
  }
  // Room for the worst case. compress reads size as the room it has, and writes the length it used
  // back into it.
  uLongf size = compressBound(rows.size());
  std::string packed(size, '\0');
  if (compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(rows.data()),
               rows.size()) != Z_OK) {
    throw std::runtime_error("the picture of the saves can't be packed");
  }
  // Cuts off the room that wasn't needed. Otherwise zero bytes would follow the packed rows inside
  // the IDAT chunk.
  packed.resize(size);
  // IHDR has 13 bytes of data: width, height, then five bytes for 8 bits in each channel, colour
  // with alpha, and three zeros for the usual methods without interlacing. The 5 is given because
  // a plain literal would end at its first zero. The order of the chunks is fixed: IHDR first,
  // IEND last.
  return "\x89PNG\r\n\x1A\n" +
         Chunk("IHDR" + Big(uint32_t(width)) + Big(uint32_t(height)) + std::string("\x08\x06\0\0\0", 5)) +
         Chunk("IDAT" + packed) + Chunk("IEND");
}

const Step kPicture{"saves", [](Folder& game) {
                      game.Write("save/picture.farc", MakeArchive("FArc", {{"picture.png", MakePng(PaintLogo())}}));
                    }};

// English comes first and German second in each pair. The %s in the text about missing space has
// to stay in both languages, as a number of KB is to stand there.
const Texts kTexts{
    {title::kTextSave, {"Save", "Speichern"}},
    {title::kTextLoad, {"Load", "Laden"}},
    {title::kTextStorageDevice, {"Storage device", "Speichergerät"}},
    {title::kTextSaveHelp,
     {"\2Saves your records, awards and settings now.", "\2Speichert, was du erreicht und eingestellt hast."}},
    {title::kTextLoadHelp, {"\2Loads what was saved last.", "\2Lädt, was zuletzt gespeichert wurde."}},
    {title::kTextStorageDeviceHelp,
     {"\2Choose where your progress is kept.", "\2Wähle, wo dein Fortschritt gespeichert wird."}},
    {title::kTextWantsToLoad,
     {"Load the last save? What you have reached since then is lost.",
      "Letzten Spielstand laden? Was du seitdem erreicht hast, geht verloren."}},
    {title::kTextLoading, {"\2Loading your progress ...", "\2Dein Spielstand wird geladen ..."}},
    {title::kTextSaving,
     {"\2Saving your progress ...\n\2Please don't close the game.",
      "\2Dein Spielstand wird gespeichert ...\n\2Bitte beende das Spiel nicht."}},
    {title::kTextNotSignedIn,
     {"You aren't signed in, so nothing can be saved or loaded.",
      "Du bist nicht angemeldet. Deshalb kann nichts gespeichert oder geladen werden."}},
    {title::kTextPlaysWithoutDevice,
     {"Without a storage device your progress is lost when you quit. Go on without one?",
      "Ohne Speicher geht dein Fortschritt verloren, wenn du aufhörst. Trotzdem weiter?"}},
    {title::kTextLoadsWithoutDevice,
     {"Without a storage device nothing can be loaded. Go on without one?",
      "Ohne Speicher kann nichts geladen werden. Trotzdem weiter?"}},
    {title::kTextNoDeviceChosen,
     {"You have chosen no storage device. Go on without one?", "Du hast keinen Speicher gewählt. Trotzdem weiter?"}},
    {title::kTextReplacesSave,
     {"There is a saved game already. Replace it?", "Es gibt schon einen Spielstand. Soll er ersetzt werden?"}},
    {title::kTextCreatesSave,
     {"There is no saved game yet. Create one?", "Es gibt noch keinen Spielstand. Soll einer angelegt werden?"}},
    {title::kTextNoSave, {"There is no saved game.", "Es gibt keinen Spielstand."}},
    {title::kTextSavesWithoutDevice,
     {"Without a storage device your progress isn't saved. Go on without one?",
      "Ohne Speicher wird dein Fortschritt nicht gesichert. Trotzdem weiter?"}},
    {title::kTextDeviceIsMissing,
     {"The storage device is missing or can't be written.",
      "Der Speicher fehlt, oder es kann nichts darauf geschrieben werden."}},
    {title::kTextNoSpace,
     {"There isn't enough space: %s KB more are needed.", "Der Platz reicht nicht: Es fehlen %s KB."}},
    {title::kTextCannotReplaceSave,
     {"The saved game is damaged and can't be replaced.",
      "Der Spielstand ist beschädigt und kann nicht ersetzt werden."}},
    {title::kTextCannotSave, {"Your progress couldn't be saved.", "Dein Fortschritt konnte nicht gespeichert werden."}},
    {title::kTextSaveIsDamaged,
     {"The saved game is damaged and stays as it is. To save again, turn on automatic saving in the options.",
      "Der Spielstand ist beschädigt und bleibt, wie er ist. Damit wieder gespeichert wird, schalte in den Optionen "
      "das automatische Speichern ein."}},
    {title::kTextCannotLoad,
     {"The saved game couldn't be read or written.", "Der Spielstand konnte nicht gelesen oder geschrieben werden."}},
};

// One key for several texts: their order is that of the players, so a new line in the middle would
// rename those after it.
const TextRows kPlayers{
    {title::kTextPlayers,
     {{"Player 1", "Spieler 1"}, {"Player 2", "Spieler 2"}, {"Player 3", "Spieler 3"}, {"Player 4", "Spieler 4"}}},
};

}  // namespace
}  // namespace sample
