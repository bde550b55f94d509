/*
 * Puts bytes into the game's memory and checks which of them are taken for texts. TextBehind()
 * asks about a single place, ForEachText() walks a range, and HasText() looks for a whole text.
 * Each test calls Load() before it puts its bytes.
 */
#include "title/engine/found/title_data.h"

#include <gmock/gmock.h>

#include <cstring>
#include <vector>

#include "title/engine/found/empty_game_test_util.h"

namespace title {
namespace {

constexpr uint32_t kPlace = 0x82010000, kKnown = 0x82537358;

std::string_view TextBehind(uint32_t offset) { return TextAt(Ptr<const char>::At(kPlace + offset)); }

using TitleDataTest = EmptyGame;

TEST_F(TitleDataTest, HaveTextsRightBehindNumbers) {
  Load();
  uint32_t place = kPlace;
  // The literal fills 8 bytes with its closing zero, so a float takes 12 with its text and a
  // double 16, and each number begins on a whole word.
  const auto putBehind = [&](const auto& number) {
    std::memcpy(HostPointer(place), &number, sizeof number);
    Put(place + sizeof number, "text\0\0\0");
    place += sizeof number + 8;
  };
  // 0.7f is 0x3F333333, in characters "?333", which mustn't be taken for the beginning of the text
  // behind it.
  for (const float number : {0.7f, 1 / 360.f}) putBehind(f32(number));
  for (const double number : {0.3, 0.7, 1.2}) putBehind(f64(number));
  int texts = 0;
  ForEachText({kPlace, place}, [&](std::string_view text) {
    EXPECT_EQ(text, "text");
    ++texts;
  });
  EXPECT_EQ(texts, 5);
}

TEST_F(TitleDataTest, HaveTextsFromWholeWordsOn) {
  Load();
  Put(kPlace,
      "first\0\0\0"
      "?333with a\nline\0"  // behind 0.7
      "A\0\0\0"
      "\x82\x01"
      "ABnext\0\0\0\0"  // behind an address
      "open\xFF");
  Put(kKnown, "told");
  EXPECT_EQ(TextBehind(0), "first");
  EXPECT_EQ(TextBehind(2), "");
  EXPECT_EQ(TextBehind(8), "");
  EXPECT_EQ(TextBehind(12), "with a\nline");
  EXPECT_EQ(TextBehind(32), "next");
  // "open" runs into 0xFF before any zero, so it isn't a text.
  EXPECT_EQ(TextBehind(40), "");
  EXPECT_EQ(TextBehind(0x10000000), "") << "outside";

  std::vector<std::string_view> texts;
  ForEachText({kPlace, kPlace + 0x100}, [&](std::string_view text) { texts.push_back(text); });
  EXPECT_THAT(texts, testing::ElementsAre("first", "with a\nline", "A", "next"));
  EXPECT_TRUE(HasText("next"));
  EXPECT_FALSE(HasText("line"));
  EXPECT_FALSE(HasText("told")) << "the program knows its place";
}

TEST_F(TitleDataTest, HaveJapaneseTexts) {
  Load();
  Put(kPlace,
      "\x82\x20 @"             // an address
      "\x89\xF1\x93]\0\0\0\0"  // rotation
      "\xBE\x99\x99\x9A"       // -0.3
      "\x8E\xD4\x91\xAC\x8B\x97\x97\xA3");
  EXPECT_TRUE(HasText("\x89\xF1\x93]"));
  EXPECT_TRUE(HasText("\x8E\xD4\x91\xAC\x8B\x97\x97\xA3"));
  // Only a whole text counts, neither its first four bytes nor its last four.
  EXPECT_FALSE(HasText("\x8E\xD4\x91\xAC"));
  EXPECT_FALSE(HasText("\x8B\x97\x97\xA3")) << "the end of another";
}

}  // namespace
}  // namespace title
