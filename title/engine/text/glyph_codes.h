// Which glyph of the large fonts belongs to a character. Glyphs are ordered like Shift_JIS: codes below 0x8100 are a
// single byte and half as wide as the others.
#pragma once

#include <cstdint>
#include <span>

#include "title/engine/files/loaded_file.h"

namespace title {

struct GlyphCodeRecord {
  u16 code, character;  ///< the last record's character is 0
};

/// A place in one of a font's pictures.
struct GlyphCell {
  int texture;  ///< below 0: there is nothing to draw
  int column, row;
};

/// The pictures of a font. The first two hold half-width glyphs.
struct CodeMapFont {
  std::span<const uint32_t> images;
  int gridColumns, gridRows;  ///< of the other pictures
  int8_t firstTexture[5];     ///< of pages 2 to 6; -1: the font lacks the page
};

/// The title's own signs, buttons among them, lie at characters that its texts don't use otherwise.
struct TextSign {
  char16_t character;
  uint16_t code;
};
inline constexpr TextSign kTextSigns[] = {
    {0x84, 0xF0CF},  {0x85, 0xF0CE},  {0x86, 0xF0CD},  {0x87, 0xF0CC},  {0xA4, 0xF0A5},  {0x100, 0xF0C0},
    {0x101, 0xF0C1}, {0x102, 0xF0C2}, {0x103, 0xF0C3}, {0x104, 0xF0C4}, {0x105, 0xF0C5}, {0x106, 0xF0C6},
    {0x107, 0xF0C7}, {0x108, 0xF0C8}, {0x109, 0xF0C9}, {0x10A, 0xF0CA}, {0x10B, 0xF0CB}, {0x10C, 0xF0E0},
    {0x10D, 0xF0E1}, {0x10E, 0xF0E2}, {0x10F, 0xF0E3}, {0x110, 0xF0E4}};

/// Big-endian. False, and nothing has changed, when the file doesn't hold together.
bool TextCodeMapBuild(LoadedFile& file);

uint16_t GlyphCodeOf(char16_t character);
inline bool GlyphIsHalfWidth(uint16_t code) { return code < 0x8000; }
GlyphCell GlyphCellFromCode(uint16_t code, const CodeMapFont& font);

}  // namespace title
