// The fonts of the title's texts.
#pragma once

#include <span>

#include "title/engine/text/glyph_codes.h"

namespace title {

struct FontEntry {
  int cellWidth, cellHeight;  ///< of a wide character in its picture
  int advance, lineHeight;    ///< the same on the screen
  /// Null for a small font, whose characters are all as wide. Its picture has them in order, 16 in a row.
  const CodeMapFont* pages;
  uint32_t image = 0;
  char16_t firstCharacter = 0;
};

// Letters, further letters, and signs like those of the buttons.
inline constexpr uint32_t kTextFaceImages[] = {0x70000, 0x70001, 0x70004};
inline constexpr uint32_t kDisplayFaceImages[] = {0x70002, 0x70003, 0x70005};
inline constexpr CodeMapFont kTextFace{kTextFaceImages, 16, 16, {-1, -1, -1, -1, 2}};
inline constexpr CodeMapFont kDisplayFace{kDisplayFaceImages, 16, 16, {-1, -1, -1, -1, 2}};

/// Without a game.
inline constexpr FontEntry kFonts[] = {
    {24, 56, 12, 28, nullptr, kTextFaceImages[0], ' '},
    {24, 56, 18, 42, nullptr, kTextFaceImages[0], ' '},
    {48, 56, 28, 32, &kTextFace},
    {56, 64, 42, 48, &kDisplayFace},
    {48, 56, 24, 28, &kTextFace},
    {56, 64, 28, 32, &kDisplayFace},
};
constexpr int kFontCount = std::size(kFonts);

/// One that shows nothing when the game hasn't got it.
const FontEntry& FontGet(int font);

// As the title's data hold them, at an address that isn't known.

struct FontPagesRecord {
  Ptr<const u32> images;
  u16 gridColumns, gridRows;
  s8 firstTexture[5];
  u8 unused13[3];
};
struct FontRecord {
  u32 image;
  u32 unused4;
  s16 cellWidth, cellHeight, advance, lineHeight;
  u32 firstCharacter;
  u32 unused20;
  Ptr<const FontPagesRecord> pages;  ///< null for a small font
};
static_assert(sizeof(FontPagesRecord) == 16 && sizeof(FontRecord) == 28);

}  // namespace title
