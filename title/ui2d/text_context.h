// How the next text is written.
#pragma once

#include <cstdint>

#include "title/ui2d/fonts.h"
#include "title/ui2d/text.h"

namespace title {

struct TextContext {
  struct Point {
    float x, y;
  };

  const FontEntry* font;
  TextMode mode;
  uint32_t color, savedColor;
  float layer, nextLayer;
  Point spacing;

  Point pen;                ///< the next character's top left corner
  float lineStart, top;     ///< where the first line started
  bool hasBox, wrapsWords;  ///< once set, `wrapsWords` stays
  float boxWidth, boxHeight;
};
extern TextContext textContext;

}  // namespace title
