/*
 * Writes texts with the functions of text.h and compares what arrives on the screen, read back as
 * lines of letters, with what is expected. The fixture loads fonts whose letters can be told apart
 * by color, and chooses the test font before each test. ReadScreen also empties the layers, so
 * several texts can be checked one after another. Measuring is tested against the same widths and
 * heights, and random texts check that broken input does no harm.
 */
#include "title/engine/text/text.h"

#include <random>

#include "title/engine/text/text_context.h"
#include "title/engine/text/text_test_util.h"

namespace title {
namespace {

TEST_F(TextTest, BreaksLinesInABox) {
  // Box sizes are in letters. A width of 0 still gets one letter per line, while a negative height
  // leaves no room for any line.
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
      {"ABCD\tEF", 8, 4, false, kTextCentered, {"  ABCD", "   EF"}},
      {"AB CD\tEF", 8, 4, true, kTextCentered, {"   AB", "   CD", "   EF"}},
      {"été", 4, 4, true, kTextLeft, {"ete"}},
  };
  for (const auto& [text, columns, rows, wrapsWords, mode, lines] : cases) {
    // Word wrap stays on once a font has set it, so without this the cases that break within words
    // would fail after one that doesn't.
    TextInit();
    // Has to precede TextSelectFont, which reads the variant.
    GameRecordSetVariant(wrapsWords);
    TextSelectFont(kTestFont);
    TextSetPositionFromRect(0, 0, columns * kWidth, rows * kHeight);
    TextSetMode(mode);
    TextPrintf("%s", text);
    EXPECT_EQ(ReadScreen(), lines) << text;
    // TextGetHeight knows no lower edge and takes a width of 0 or less as unlimited. It can be
    // compared where the box cuts nothing off; an empty text still counts as one line.
    if (rows == 4 && columns > 0) {
      EXPECT_EQ(TextGetHeight(text, float(columns * kWidth)), std::max<size_t>(lines.size(), 1) * kHeight) << text;
    }
  }
}

// The half space takes one column and the tab eight, so "50%" starts in column 13. C leaves the
// pen in column 3, as the two control characters have no width, and the move puts D in column 4 of
// the next row. Around column 10, "ABCD" starts in 8 and "AB" in 9.
TEST_F(TextTest, GoesOnWhereTheLastTextEnded) {
  TextSetPosition(2 * kWidth, kHeight);
  TextPrintf(
      "A\x01"
      "B\t%d%%\n",
      50);
  TextPrintf("C\x05\x7F");
  TextMovePosition(kWidth, kHeight);
  TextPrintf("D");
  TextSetPosition(10 * kWidth, 4 * kHeight);
  TextSetMode(kTextCentered);
  TextPrintf("ABCD\nAB");
  EXPECT_EQ(ReadScreen(), (Lines{"", "  A B        50%", "  C", "    D", "        ABCD", "         AB"}));
}

TEST_F(TextTest, SignsAreAsWideAsTwoLetters) {
  TextSetPosition(0, 0);
  // The sign's image is a letter image, too, so its one cell covers two letters: columns 0 and 1
  // of row 8, read as 0xA0 and 0xA1.
  TextPrintf("A\u0100B");
  EXPECT_EQ(ReadScreen(), Lines{"A\xA0\xA1"
                                "B"})
      << "the first cell of the ninth row";
}

TEST_F(TextTest, CutsOutLettersOfAnOddWidth) {
  FontEntry font = kFonts[kTestFont];
  // If half the width were rounded down, each column would be off by half a pixel, and the last
  // one by 7.5, which is in the wrong letter.
  --font.cellWidth;
  textContext.font = &font;
  TextSetPosition(0, 0);
  TextPrintf("/?O_");  // those of the last column
  EXPECT_EQ(ReadScreen(), Lines{"/?O_"});
}

TEST_F(TextTest, PlacesSmallFontsFromTheFarEdges) {
  constexpr int kLetterWidth = kFonts[0].advance;
  std::string line(kScreenWidth / kLetterWidth - 2, ' ');
  line += "AB";
  // Multiples of 0x1000 that leave the code in the upper bits alone, so the place has to stay the
  // same.
  for (const int other : {0, 0x2000, -0x3000}) {  // the number that places count from
    TextSelectFont(0);
    // The start of the last two whole columns; the row is the top one, half a screen above the
    // center.
    TextSetPosition(kTextFromRight + other - kScreenWidth % kLetterWidth - 2 * kLetterWidth,
                    kTextFromCenterY + other - kScreenHeight / 2);
    TextPrintf("AB");
    EXPECT_EQ(ReadScreen(0), Lines{line}) << other;
  }
  TextSelectFont(kTestFont);
  TextSetPosition(kTextFromRight - 80, 0);
  TextPrintf("A");
  EXPECT_EQ(ReadScreen(), Lines{}) << "a large font is placed where it is told";
}

TEST_F(TextTest, ColorsAndLayersHoldAsLongAsTheyShould) {
  const auto print = [] {
    TextSetPosition(0, 0);
    TextPrintf("?");  // in the cell with most red
  };
  TextSetLayer(5);
  TextSetNextLayer(9);
  EXPECT_EQ(TextSetColor(0xFF00FFFF), 0xFFFFFFFF);
  print();
  TextPushColor(0xFFFFFF00);
  // Back in layer 5, as layer 9 was for one text.
  print();  // below
  TextPopColor();
  Draw2DDrawLayers(Draw2DStage::OverScene);
  // The letter's color is F8 18 FF. Cyan on top takes away the red; yellow on top would have taken
  // the blue.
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
  // In the last case the first line reaches from -1 to 1 and the second from 0 to 4, which makes
  // five columns.
  for (const auto& [text, mode, left, columns, rows] : cases) {
    TextSetPosition(600, 100);
    TextSetMode(mode);
    const TextRect rect = TextGetRect(text);
    EXPECT_EQ(rect.left, 600 + left * kWidth) << text;
    EXPECT_EQ(rect.top, 100) << text;
    EXPECT_EQ(rect.right - rect.left, columns * kWidth) << text;
    EXPECT_EQ(rect.bottom - rect.top, rows * kHeight) << text;
  }
  TextSetPositionFromRect(100, 0, 100 + 8 * kWidth, 4 * kHeight);
  TextSetMode(kTextCentered);
  EXPECT_EQ(TextGetRect("ABCD").left, 100 + 2 * kWidth);
  // Eight of the ten letters fit on the first line, which leaves no free room to center it in.
  EXPECT_EQ(TextGetRect("ABCDEFGHIJ").left, 100) << "as it is drawn";
  const TextRect none = TextGetRect(nullptr);
  EXPECT_EQ(none.left, none.right);
  EXPECT_EQ(TextGetHeight(nullptr, 0), kHeight);
  TextSetSpacing(2, 3);
  EXPECT_EQ(TextGetHeight("A\nB", 0), 2 * (kHeight + 3));
}

TEST_F(TextTest, LivesWithAnyText) {
  // A fixed seed, so that a failure can be repeated.
  std::mt19937 random(1);
  const char* const pieces[] = {"a",  " ",    "\n",       "é",        "。",   "\u3000", "\x03",
                                "\t", "\xC3", "\xE3\x81", "\x82\xA0", "\xFF", "%s"};
  // Goes far beyond the 1,023 characters that the buffers hold.
  for (size_t length = 0; length <= 10'000; length += 1 + length / 50) {
    for (const size_t kinds : {1, 8, 13}) {  // the last ones are broken
      std::string text;
      while (text.size() < length) text += pieces[random() % kinds];
      // May cut a character in two, even among the whole pieces.
      text.resize(length);
      GameRecordSetVariant(random() % 2);
      TextSelectFont(int(random() % std::size(kFonts)));
      const int width = int(random() % 400) - 20;
      const TextRect rect = TextGetRect(text.c_str());
      EXPECT_LE(rect.left, rect.right);
      const float height = TextGetHeight(text.c_str(), float(width));
      // Each line takes at least one character, so there can't be more lines than characters,
      // except for the one of an empty text.
      EXPECT_LE(height, 1024 * TextGetLineHeight());
      TextSetPositionFromRect(0, 0, width, INT32_MAX);
      TextSetMode(TextMode(random() % 3));
      TextPrintf("%s", text.c_str());
      // The second text mostly starts in the middle of a line, where the first one may have no
      // room for even one character.
      TextPrintf("%s", text.c_str());
      Draw2DLayersReset();
    }
  }
}

}  // namespace
}  // namespace title
