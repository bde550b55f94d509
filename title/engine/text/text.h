// Writes texts on the screen, and measures them. They are UTF-8; what is behind a broken character isn't written.
//
//   TextSelectFont(5);
//   TextSetPosition(x, y);
//   TextSetMode(kTextCentered);
//   TextPrintf("%d points\n", points);
//
// A font resets the color, the layer, the mode and the box, a position the last two of them. The next text goes on
// where the last one ended. Beside new lines and tabs, a text may hold these characters:
//
//   \x01 \x04  half and a quarter of a character's width
//   \x02 \x03  at the start of a line: centers or right-aligns it
#pragma once

#include <cstdint>

namespace title {

void TextInit();
/// Loads the table of characters.
void TextCodeMapLoad();
/// Whether it is still being loaded.
bool TextCodeMapPoll();

void TextSelectFont(int font);

// Fonts 0 to 2 can be placed from the middle or the far edge of the screen: `kTextFromRight - 200`.
constexpr float kTextFromCenterX = 0x18000, kTextFromRight = 0x88000;
constexpr float kTextFromCenterY = 0x28000, kTextFromBottom = 0x48000;

void TextSetPosition(float x, float y);
/// Moves on from where the last text ended.
void TextMovePosition(float x, float y);
/// Breaks texts into lines within this box, in pixels, and leaves out what has no room in it.
void TextSetPositionFromRect(int32_t left, int32_t top, int32_t right, int32_t bottom);

enum TextMode { kTextLeft, kTextCentered, kTextRight };
/// Without a box, lines are centered on the position or end there.
void TextSetMode(TextMode mode);
/// The room between characters and between lines.
void TextSetSpacing(float x, float y);

/// 0xAARRGGBB. Returns the last one.
uint32_t TextSetColor(uint32_t color);
/// Sets the color until TextPopColor.
void TextPushColor(uint32_t color);
void TextPopColor();

void TextSetLayer(float layer);
/// For the next text only.
void TextSetNextLayer(float layer);

/// The width of a wide character; most letters are half as wide.
float TextGetAdvance();
float TextGetLineHeight();

/// The height of a text that is broken into lines of this width.
float TextGetHeight(const char* text, float width);
struct TextRect {
  int32_t left, top, right, bottom;
};
/// What the text would cover, in whole pixels.
TextRect TextGetRect(const char* text);

/// Up to 1,023 bytes.
[[gnu::format(printf, 1, 2)]] void TextPrintf(const char* format, ...);
void TextDrawUtf16(const char16_t* text);

}  // namespace title
