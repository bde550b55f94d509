// Writes texts on the screen.
#pragma once

#include <cstdint>

namespace title {

void TextInit();
void TextSelectFont(int font);
void TextSetPosition(float x, float y);
/// Sets the colour, 0xAARRGGBB, until TextPopColor.
void TextPushColor(uint32_t color);
void TextPopColor();
void TextSetColor(uint32_t color);
/// For the next text only.
void TextSetNextLayer(float layer);
void TextPrintf(const char* format, ...);

}  // namespace title
