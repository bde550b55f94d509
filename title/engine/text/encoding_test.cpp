/*
 * Compares the conversions with those of the system's iconv, character by character, and then
 * tries short texts at the edges of their buffers. Tests that read Shift_JIS have to fill
 * jisCharacters first.
 */
#include "title/engine/text/encoding.h"

#include <gtest/gtest.h>

#include <cstring>
#include <string>

#include "sample/screens/jis_characters.h"

namespace title {
namespace {

/// What the system's converter makes of a character. 0 when it knows none.
char16_t Convert(const char* encoding, std::string bytes) {
  // With the byte order named, iconv writes no mark ahead of the character. The result is read as
  // a char16_t in place, which needs a little-endian machine.
  const iconv_t converter = iconv_open("UTF-16LE", encoding);
  char16_t character = 0;
  char *source = bytes.data(), *target = reinterpret_cast<char*>(&character);
  size_t sourceSize = bytes.size(), targetSize = sizeof character;
  // A character that takes two units doesn't fit into the target, so it counts as unknown.
  const bool isKnown = iconv(converter, &source, &sourceSize, &target, &targetSize) == 0;
  iconv_close(converter);
  return isKnown ? character : 0;
}

TEST(EncodingTest, KnowsShiftJis) {
  sample::FillJisCharacters();
  int known = 0;
  for (int code = 0x8100; code <= 0xFFFF; ++code) {
    const char16_t expected = Convert("SHIFT_JIS", {char(code >> 8), char(code)});
    if (code >= 0xA000 && code < 0xE000) continue;  // two characters
    EXPECT_EQ(SjisToUtf16Char(uint16_t(code)), expected) << std::hex << code;
    known += expected != 0;
  }
  // If the converter knew nothing, an empty table would pass the loop above.
  EXPECT_GT(known, 6000);
}

TEST(EncodingTest, ConvertsEveryCharacterThereAndBack) {
  for (int character = 1; character <= 0xFFFF; ++character) {
    const char16_t text[] = {char16_t(character), 0};
    // One unit takes at most 3 bytes, which leaves room for the 0.
    char bytes[4];
    const int length = StrUtf16ToUtf8(text, bytes, sizeof bytes);
    const bool isSurrogate = character >= 0xD800 && character <= 0xDFFF;
    // The converter refuses surrogates, but our own functions carry them there and back like other
    // units.
    ASSERT_EQ(Convert("UTF-8", bytes), isSurrogate ? 0 : character);
    char16_t back[2];
    ASSERT_EQ(StrUtf8ToUtf16(bytes, back, 2), 1) << std::hex << character;
    ASSERT_EQ(back[0], character);
    ASSERT_EQ(length, int(std::strlen(bytes)));
  }
}

TEST(EncodingTest, ConvertsTexts) {
  sample::FillJisCharacters();
  // 0x82 starts nothing in UTF-8, so 0x82 0xA0 is read as Shift_JIS. 0xE0 could start a character
  // in both, and is taken for UTF-8 only: 0xE0 0x40 is broken.
  const struct {
    const char* text;
    int size, length;
    std::u16string result;
  } cases[] = {
      {"", 8, 0, u""},
      {"ABC", 4, 3, u"ABC"},
      {"ABC", 3, 3, u"ABC"},
      {"ABC", 2, 2, u"AB"},
      {"ABC", 0, 0, u""},
      {"\xC3\xA9t\xC3\xA9", 8, 3, u"été"},
      {"A\x82\xA0", 8, 2, u"Aあ"},
      {"A\x82", 8, -1, u"A"},
      {"A\xE3\x81", 8, -1, u"A"},
      {"A\xE0\x40Z", 8, -1, u"A"},
      {"A\xC0\x80Z", 8, -1, u"A"},
      {"A\xF0\x9F\x98\x80", 8, -1, u"A"},
      {"A\xFFZ", 8, -1, u"A"},
  };
  for (const auto& [text, size, length, result] : cases) {
    char16_t target[9];
    std::fill_n(target, 9, u'#');
    EXPECT_EQ(StrUtf8ToUtf16(text, target, size), length) << text;
    EXPECT_EQ(std::u16string(target, result.size()), result) << text;
    // A result shorter than the buffer, broken or not, is followed by a 0. One that fills it
    // leaves the next unit untouched.
    EXPECT_EQ(target[result.size()], int(result.size()) == size ? u'#' : 0) << text;
  }

  char bytes[4] = "###";
  EXPECT_EQ(StrUtf16ToUtf8(u"éé", bytes, 3), 3);
  EXPECT_EQ(std::string(bytes, 4), std::string("\xC3\xA9\xC3\0", 4)) << "cut, and without an end";
}

}  // namespace
}  // namespace title
