/*
 * Checks how texts are broken into lines, placed, coloured, layered and measured, mostly by
 * reading them back from the screen. The fixture loads a font in which each cell has one colour
 * and maps letters to their own codes, so that ReadScreen can tell a letter from a single pixel.
 * ReadScreen also empties the layers and clears the screen, so one test can print and read several
 * times.
 */
#include "title/ui2d/text.h"

#include <random>

#include "sample/file_writer.h"
#include "sample/image_bank_writer.h"
#include "title/core/damage_test_util.h"
#include "title/core/file_loader.h"
#include "title/core/game_files_test_util.h"
#include "title/render/render_test_util.h"
#include "title/tasks/display.h"
#include "title/tasks/game_record.h"
#include "title/transform/draw2d_layers.h"
#include "title/transform/image_bank.h"
#include "title/ui2d/fonts.h"

namespace title {
namespace {

// Letters of this font are half as wide as its advance of 24: 12 by 28 pixels, the grid that
// ReadScreen samples.
constexpr int kFont = 4;
constexpr int kWidth = kFonts[kFont].advance / 2, kHeight = kFonts[kFont].lineHeight;  // of a letter

/// Texts are drawn with a font whose cells have a color each, which the test reads back from the screen.
class TextTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    GfxMatrixMode(kGfxProjection);
    GfxOrtho2D(0, kScreenWidth, kScreenHeight, 0);
    GfxMatrixMode(kGfxModelView);
    GfxEnable(kGfxBlend);
    DisplaySetSize(kScreenWidth, kScreenHeight);
    LoadFont();
    MapLetters();
    Draw2DLayersReset();
    GameRecordSetVariant(0);
    TextInit();
    TextSelectFont(kFont);
  }
  void TearDown() override { ImageBankRelease(7); }

  /// What can be read on the screen, from the top left corner on. Lines end with their last letter.
  std::vector<std::string> ReadScreen() {
    Draw2DDrawLayers(Draw2DStage::OverScene);
    Draw2DLayersReset();
    std::vector<std::string> lines;
    const std::vector<uint32_t> pixels = Pixels(0, 0, kScreenWidth, kScreenHeight);
    for (uint32_t y = kHeight / 2; y < kScreenHeight; y += kHeight) {
      std::string line;
      for (uint32_t x = kWidth / 2; x < kScreenWidth; x += kWidth) {
        const uint32_t pixel = pixels[y * kScreenWidth + x];
        // 'A' is in column 1, row 2, so its pixel is 0xFF1828FF: the upper half of red gives 1,
        // that of green 2, and ' ' + 1 + 32 is 'A'. Glyphs have full blue, so 0 means that nothing
        // was drawn.
        line += (pixel & 0xFF) == 0 ? ' ' : char(' ' + (pixel >> 20 & 0xF) + (pixel >> 12 & 0xF) * 16);
      }
      // For a blank line find_last_not_of gives npos, and adding 1 wraps it to 0, so the line
      // becomes empty.
      line.resize(line.find_last_not_of(' ') + 1);
      lines.push_back(line);
    }
    while (!lines.empty() && lines.back().empty()) lines.pop_back();
    GfxClear(kGfxColor);
    return lines;
  }

 private:
  void LoadFont() {
    // Half-width glyphs take half a cell. Row 14 is needed too, as unknown half-width codes are
    // shown from there.
    constexpr int kCellWidth = kFonts[kFont].cellWidth / 2, kCellHeight = kFonts[kFont].cellHeight, kRows = 15;
    std::string texels;
    for (int y = kRows * kCellHeight - 1; y >= 0; --y) {  // the lowest row first
      for (int x = 0; x < 16 * kCellWidth; ++x) {
        // The 8 puts each value in the middle of its sixteen, so a small rounding error doesn't
        // change the letter.
        texels += {char(x / kCellWidth * 16 + 8), char(y / kCellHeight * 16 + 8), '\xFF', '\xFF'};
      }
    }
    static const Static<char[8]> name;
    std::strcpy(name, "font");
    imageBankNames[7] = &name[0];
    const sample::TextureImage page{{{16 * kCellWidth, kRows * kCellHeight, texels}}};
    files_.Write("data/font.bin", sample::MakeImageBank({page}, {{0, 0, 0, 1, 1}}));
    ImageBankLoad(7);
    while (ImageBankGetState(7)) FileLoaderTick();
  }
  static void MapLetters() {
    Vector<GlyphCodeRecord> records;
    for (uint16_t letter = ' '; letter <= '~'; ++letter) records.push_back({letter, letter});
    // The curly quote and é share glyphs with plain characters, so they can be read back. The last
    // record is the end mark that TextCodeMapBuild requires.
    records.insert(records.end(), {{'"', u'”'}, {'e', u'é'}, {0x8140, u'\u3000'}, {0, 0}});
    sample::FileWriter writer(std::endian::big);
    writer.Add(records);
    const LoadedBytes bytes(writer.Finish());
    LoadedFile file("letters", bytes.Data(), bytes.Size(), std::endian::big);
    ASSERT_TRUE(TextCodeMapBuild(file));
  }

  GameFiles files_;
};

using Lines = std::vector<std::string>;

TEST_F(TextTest, BreaksLinesInABox) {
  // Word wrap drops the spaces at a break and splits only words longer than a line. A closing
  // quote may hang over the edge. A width of 0 still takes one letter per line. \x03 and \x02
  // indent by four and two columns here.
  const struct {
    const char* text;
    int columns, rows;
    bool wrapsWords;
    TextMode mode;
    Lines lines;
  } cases[] = {
      {"", 4, 4, true, kTextLeft, {}},
      {"AB CDE", 4, 4, false, kTextLeft, {"AB C", "DE"}},
      {"AB CDE", 4, 4, true, kTextLeft, {"AB", "CDE"}},
      {"ABCD EF", 4, 4, true, kTextLeft, {"ABCD", "EF"}},
      {"ABCD \nEF", 4, 4, true, kTextLeft, {"ABCD", "EF"}},
      {"A  B", 2, 4, true, kTextLeft, {"A", "B"}},
      {"A BCDEFGHI J", 4, 4, true, kTextLeft, {"A", "BCDE", "FGHI", "J"}},
      {"ABCDEF", 4, 1, true, kTextLeft, {"ABCD"}},
      {"AB\nCD\nEF", 4, 2, true, kTextLeft, {"AB", "CD"}},
      {"ABCD”E", 4, 4, false, kTextLeft, {"ABCD\"", "E"}},
      {"ABC", 0, 4, false, kTextLeft, {"A", "B", "C"}},
      {"ABC", -3, -3, true, kTextLeft, {}},
      {"AB\nABCD", 8, 4, false, kTextCentered, {"   AB", "  ABCD"}},
      {"ABCD EF GH", 8, 4, true, kTextCentered, {"ABCD EF", "   GH"}},
      {"AB CD", 4, 4, true, kTextRight, {"  AB", "  CD"}},
      {"AB\n\x03"
       "CD\n\x02"
       "EF",
       6,
       4,
       true,
       kTextLeft,
       {"AB", "    CD", "  EF"}},
      {"été", 4, 4, true, kTextLeft, {"ete"}},
  };
  for (const auto& [text, columns, rows, wrapsWords, mode, lines] : cases) {
    // TextContext keeps wrapsWords once it is set, so each case begins with TextInit.
    TextInit();
    GameRecordSetVariant(wrapsWords);
    TextSelectFont(kFont);
    TextSetPositionFromRect(0, 0, columns * kWidth, rows * kHeight);
    TextSetMode(mode);
    TextPrintf("%s", text);
    EXPECT_EQ(ReadScreen(), lines) << text;
    // Boxes with fewer rows cut the text off, but TextGetHeight is told only the width.
    if (rows == 4 && columns > 0) {
      EXPECT_EQ(TextGetHeight(text, float(columns * kWidth)), std::max<size_t>(lines.size(), 1) * kHeight) << text;
    }
  }
}

TEST_F(TextTest, GoesOnWhereTheLastTextEnded) {
  // The line starts at column 2: \x01 leaves one column blank, the tab moves on by eight, and the
  // newline returns to column 2.
  TextSetPosition(2 * kWidth, kHeight);
  TextPrintf(
      "A\x01"
      "B\t%d%%\n",
      50);
  TextPrintf("C\x05\x7F");
  // \x05 and \x7F moved nothing, so the pen is at column 3, row 2, and D lands at column 4, row 3.
  TextMovePosition(kWidth, kHeight);
  TextPrintf("D");
  TextSetPosition(10 * kWidth, 4 * kHeight);
  TextSetMode(kTextCentered);
  TextPrintf("ABCD\nAB");
  EXPECT_EQ(ReadScreen(), (Lines{"", "  A B        50%", "  C", "    D", "        ABCD", "         AB"}));
}

TEST_F(TextTest, PlacesSmallFontsFromTheFarEdges) {
  TextSelectFont(0);
  // Font 0 also advances by 12 and 28, so ReadScreen's grid fits. On a screen 1280 wide, x is 1280
  // - 80 - 24 = 1176, which is column 98.
  TextSetPosition(kTextFromRight - 80 - 2 * kWidth, kTextFromCenterY - 360 + kHeight);
  TextPrintf("AB");
  const Lines lines = ReadScreen();
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_EQ(lines[1], std::string(98, ' ') + "AB");
  TextSelectFont(kFont);
  TextSetPosition(kTextFromRight - 80, 0);
  TextPrintf("A");
  EXPECT_EQ(ReadScreen(), Lines{});
}

TEST_F(TextTest, ColorsAndLayersHoldAsLongAsTheyShould) {
  const auto print = [] {
    TextSetPosition(0, 0);
    TextPrintf("?");  // in the cell with most red
  };
  TextSetLayer(5);
  // Only the first '?' is on layer 9; the second falls back to 5 and is drawn under it.
  TextSetNextLayer(9);
  EXPECT_EQ(TextSetColor(0xFF00FFFF), 0xFFFFFFFF);
  print();
  TextPushColor(0xFFFFFF00);
  print();  // below
  TextPopColor();
  Draw2DDrawLayers(Draw2DStage::OverScene);
  // The cell is 0xFFF818FF, and the colour 0xFF00FFFF takes out its red. With the second text on
  // top, blue would be gone instead.
  EXPECT_EQ(Pixel(kWidth / 2, kHeight / 2), 0xFF0018FF);
  EXPECT_EQ(TextSetColor(0), 0xFF00FFFF);
}

TEST_F(TextTest, MeasuresTexts) {
  const struct {
    const char* text;
    TextMode mode;
    int left, columns, rows;
  } cases[] = {
      {"", kTextLeft, 0, 0, 1},
      {"ABCD", kTextLeft, 0, 4, 1},
      {"ABCD\n", kTextLeft, 0, 4, 2},
      {"AB\nABCD", kTextLeft, 0, 4, 2},
      {"ABCD", kTextCentered, -2, 4, 1},
      {"ABCD", kTextRight, -4, 4, 1},
      // Later lines count from the position.
      {"AB\nABCD", kTextCentered, -1, 5, 2},
  };
  for (const auto& [text, mode, left, columns, rows] : cases) {
    TextSetPosition(600, 100);
    TextSetMode(mode);
    // For the centred "AB\nABCD" the first line covers columns -1 to 1 and the second 0 to 4, five
    // together.
    const TextRect rect = TextGetRect(text);
    EXPECT_EQ(rect.left, 600 + left * kWidth) << text;
    EXPECT_EQ(rect.top, 100) << text;
    EXPECT_EQ(rect.right - rect.left, columns * kWidth) << text;
    EXPECT_EQ(rect.bottom - rect.top, rows * kHeight) << text;
  }
  TextSetSpacing(2, 3);
  // The spacing of 3 counts after the last line too: 2 * 31 = 62.
  EXPECT_EQ(TextGetHeight("A\nB", 0), 2 * (kHeight + 3));
}

TEST_F(TextTest, LivesWithAnyText) {
  std::mt19937 random(1);
  const char* const pieces[] = {"a",  " ",    "\n",       "é",        "。",   "\u3000", "\x03",
                                "\t", "\xC3", "\xE3\x81", "\x82\xA0", "\xFF", "%s"};
  for (size_t length = 0; length <= 10'000; length += 1 + length / 50) {
    // 1 gives only letters, 8 adds spaces, controls and wide characters, and 13 broken bytes as
    // well.
    for (const size_t kinds : {1, 8, 13}) {  // the last ones are broken
      std::string text;
      while (text.size() < length) text += pieces[random() % kinds];
      // Cutting to length can split a character, so even a text of whole pieces may end in a
      // broken one.
      text.resize(length);
      GameRecordSetVariant(random() % 2);
      TextSelectFont(int(random() % std::size(kFonts)));
      const int width = int(random() % 400) - 20;
      const TextRect rect = TextGetRect(text.c_str());
      EXPECT_LE(rect.left, rect.right);
      const float height = TextGetHeight(text.c_str(), float(width));
      EXPECT_LE(height, 1024 * TextGetLineHeight());
      TextSetPositionFromRect(0, 0, width, INT32_MAX);
      TextSetMode(TextMode(random() % 3));
      TextPrintf("%s", text.c_str());
      TextPrintf("%s", text.c_str());
      Draw2DLayersReset();
    }
  }
}

}  // namespace
}  // namespace title
