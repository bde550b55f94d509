/*
 * Checks both steps from a character to its cell: the table of codes, built from records written
 * here or without a usable file, and the cells of a made-up font. The font's numbers are chosen so
 * that each page has textures of its own.
 */
#include "title/engine/text/glyph_codes.h"

#include "sample/writers/file_writer.h"
#include "title/engine/core/containers.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/files/sample_game_test_util.h"
#include "title/engine/text/text.h"

namespace title {
namespace {

// Adds no end record; a test that wants one lists it.
std::string MakeFile(const Vector<GlyphCodeRecord>& records) {
  sample::FileWriter file(std::endian::big);
  file.Add(records);
  return file.Finish();
}

TEST(GlyphCodesTest, TakesCodesFromTheFile) {
  // Each record is a code, then its character. The sign 0x101 gets its own code in place of
  // 0x8343, and control character 7 stands for itself in spite of the 5. The record with character
  // 0 ends the list, so 'B' stays without a code.
  const LoadedBytes bytes(MakeFile({{'A', 'A'}, {0x815F, '\\'}, {0x8343, 0x101}, {5, 7}, {1, 0}, {'B', 'B'}}));
  LoadedFile file("codes", bytes.Data(), bytes.Size());
  ASSERT_TRUE(TextCodeMapBuild(file));
  const std::pair<char16_t, uint16_t> expected[] = {{'A', 'A'}, {'B', 0},        {'\\', '\\'}, {'~', '~'},
                                                    {7, 7},     {0x101, 0xF0C1}, {0x102, 0},   {0xFF3C, 0x815F}};
  for (const auto& [character, code] : expected) EXPECT_EQ(GlyphCodeOf(character), code) << std::hex << int(character);
}

TEST(GlyphCodesTest, AreBuiltWhenTheirFileWasCutShort) {
  LoadSampleGame();
  const GameFiles files;
  // The letters are right, but the end record is missing, which makes ConvertRecords refuse the
  // file.
  Vector<GlyphCodeRecord> records;
  for (uint16_t character = ' '; character <= '~'; ++character) records.push_back({character, character});
  files.Write("text/glyphs.dat", MakeFile(records));
  TextCodeMapLoad();
  // The loader isn't ticked here, so the table must be ready as soon as TextCodeMapLoad returns.
  EXPECT_FALSE(TextCodeMapPoll()) << "it waits for the file";
  EXPECT_EQ(GlyphCodeOf('A'), 'A');
}

TEST(GlyphCodesTest, SurvivesDamage) {
  // The reader has nothing to do, as the codes are copied out of the file.
  ExpectSurvivesDamage(MakeFile({{'A', 'A'}, {0xA0, 0xE9}, {0, 0}}), TextCodeMapBuild, [](void*) {});
}

TEST(GlyphCodesTest, FindsCells) {
  // 128 cells per texture. 0xF0C1 has the index 0xC1 - 0x40 = 129, so it lies in texture 30 + 1,
  // cell 1.
  const CodeMapFont font{{}, 16, 8, {2, 10, -1, 20, 30}};
  const struct {
    uint16_t code;
    GlyphCell cell;
  } cases[] = {
      {' ', {0, 0, 0}},     {'A', {0, 1, 2}},     {'~', {0, 14, 5}}, {0, {0, 0, 14}},
      {0x7F, {0, 0, 14}},   {0x80, {0, 0, 14}},   {0xA0, {1, 0, 0}}, {0xDF, {1, 15, 3}},
      {0x8140, {2, 0, 0}},  {0x8240, {3, 13, 3}},  // the 189th: 128 + 61
      {0x889F, {10, 0, 0}}, {0x989F, {2, 0, 0}},   // the font lacks its page
      {0xE040, {20, 0, 0}}, {0xF0C1, {31, 1, 0}},
  };
  for (const auto& [code, cell] : cases) {
    const GlyphCell found = GlyphCellFromCode(code, font);
    EXPECT_EQ(found.texture, cell.texture) << std::hex << code;
    EXPECT_EQ(found.column, cell.column) << std::hex << code;
    EXPECT_EQ(found.row, cell.row) << std::hex << code;
  }
  // The nearest codes outside the pages, and the highest of all.
  for (uint16_t code : {0x84BF, 0x889E, 0xEAA5, 0xF150, 0xFFFF}) EXPECT_LT(GlyphCellFromCode(code, font).texture, 0);
}

}  // namespace
}  // namespace title
