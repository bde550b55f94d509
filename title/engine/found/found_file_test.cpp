/*
 * Checks the search for files by content and by name, on small files with texts put into the
 * title's data by hand. Each test writes its files, loads the game and puts the texts before it
 * expects a search to succeed.
 */
#include "title/engine/found/found_file.h"

#include <gtest/gtest.h>

#include "title/engine/files/game_files_test_util.h"
#include "title/engine/files/loaded_file.h"
#include "title/engine/found/empty_game_test_util.h"

namespace title {
namespace {

bool StartsWithSeven(LoadedFile& file) {
  const bool holds = file.Header<u32>() == 7;
  return file.Intact() && holds;
}

using FoundFiles = EmptyGame;

TEST_F(FoundFiles, AreNamedByTheTitle) {
  const GameFiles files;
  const std::string seven{7, 0, 0, 0, 1, 1, 1, 1}, eight{8, 0, 0, 0, 1, 1, 1, 1, 2, 2, 2, 2};
  files.Write("a/Seven.bin", seven);
  files.Write("a/eight.bin", eight);
  // The largest file that holds it, but no text names it, so it must not win.
  files.Write("b/unnamed.bin", seven + seven);
  files.Write("b/seven.txt", eight);
  for (const char* const ten : {"a/copies/ten.bin", "b/ten.bin", "c/copies/ten.bin"}) files.Write(ten, seven);

  const FoundFile wanted{"seven", StartsWithSeven, "c/seven.bin"},
      missing{"none", [](LoadedFile&) { return false; }, ""};
  EXPECT_EQ(wanted.Path(), "c/seven.bin") << "without a game";
  Load();
  Put(0x82010000, "a/eight.bin");
  Put(0x82590000, "xxxx.\\A\\seven.bin");
  EXPECT_EQ(wanted.Path(), "a/Seven.bin");
  EXPECT_EQ(missing.Path(), "");

  EXPECT_EQ(FileNamed("game:\\A\\EIGHT.BIN"), "a/eight.bin");
  EXPECT_EQ(FileNamed("unnamed"), "b/unnamed.bin");
  // b/seven.txt has the same name but starts with 8.
  EXPECT_EQ(FileNamed("seven", "\7"), "a/Seven.bin");
  EXPECT_EQ(FileNamed("nine"), "");
  EXPECT_EQ(FileNamed("ten"), "b/ten.bin") << "others may be copies";
}

TEST_F(FoundFiles, ArentTakenForOthers) {
  const GameFiles files;
  const std::string seven{7, 0, 0, 0}, eight{8, 0, 0, 0};
  files.Write("a/lines.bin", eight);
  files.Write("b/lines.bin", seven);
  files.Write("c/told.bin", seven + seven);
  Load();
  Put(0x82010000, "b/lines.bin");
  // This address lies in data that the program knows, so the larger c/told.bin drops out.
  Put(0x82537358, "c/told.bin");
  EXPECT_EQ(FileNamed("lines", StartsWithSeven), "b/lines.bin") << "another one has the same name";
  EXPECT_EQ((FoundFile{"seven", StartsWithSeven, ""}.Path()), "b/lines.bin") << "the program reads the larger one";
}

}  // namespace
}  // namespace title
