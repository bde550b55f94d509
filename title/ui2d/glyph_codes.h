// Which glyph of the large fonts belongs to a character. Glyphs are ordered like Shift_JIS: codes below 0x8100 are a
// single byte and half as wide as the others.
#pragma once

#include <cstdint>
#include <span>

#include "title/core/loaded_file.h"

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

/// Big-endian. False, and nothing has changed, when the file doesn't hold together.
bool TextCodeMapBuild(LoadedFile& file);

uint16_t GlyphCodeOf(char16_t character);
inline bool GlyphIsHalfWidth(uint16_t code) { return code < 0x8000; }
GlyphCell GlyphCellFromCode(uint16_t code, const CodeMapFont& font);

}  // namespace title
