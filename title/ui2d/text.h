// Writes texts on the screen.
#pragma once

#include <cstdint>

namespace title {

void TextInit();
/// Loads the table of characters.
void TextCodeMapLoad();
/// Whether it is still being loaded. To be asked in every frame until it isn't.
bool TextCodeMapPoll();

void TextSelectFont(int font);
void TextSetPosition(float x, float y);
/// Sets the colour, 0xAARRGGBB, until TextPopColor.
void TextPushColor(uint32_t color);
void TextPopColor();
void TextSetColor(uint32_t color);
/// For the next text only.
void TextSetNextLayer(float layer);
/// Breaks the next text into lines within this box, in pixels.
void TextSetPositionFromRect(int32_t left, int32_t top, int32_t right, int32_t bottom);
/// Of a text that is broken into lines of this width.
float TextGetHeight(const char* text, float width);
void TextPrintf(const char* format, ...);

}  // namespace title
