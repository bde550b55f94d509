// The fonts of the title's texts.
#pragma once

#include "title/ui2d/glyph_codes.h"

namespace title {

struct FontEntry {
  int cellWidth, cellHeight;  ///< of a wide character in its picture
  int advance, lineHeight;    ///< the same on the screen
  /// Null for a small font, whose characters are all as wide. Its picture has them in order, 16 in a row.
  const CodeMapFont* pages;
  uint32_t image = 0;
  char16_t firstCharacter = 0;
};

inline constexpr uint32_t kTextFaceImages[] = {0x70000, 0x70001}, kDisplayFaceImages[] = {0x70002, 0x70003};
inline constexpr CodeMapFont kTextFace{kTextFaceImages, 16, 16, {-1, -1, -1, -1, -1}};
inline constexpr CodeMapFont kDisplayFace{kDisplayFaceImages, 16, 16, {-1, -1, -1, -1, -1}};

inline constexpr FontEntry kFonts[] = {
    {24, 56, 12, 28, nullptr, kTextFaceImages[0], ' '},
    {24, 56, 18, 42, nullptr, kTextFaceImages[0], ' '},
    {48, 56, 28, 32, &kTextFace},
    {56, 64, 42, 48, &kDisplayFace},
    {48, 56, 24, 28, &kTextFace},
    {56, 64, 28, 32, &kDisplayFace},
};

}  // namespace title
