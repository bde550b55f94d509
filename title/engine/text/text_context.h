// How the next text is written.
#pragma once

#include <cstdint>

#include "title/engine/math/vector.h"
#include "title/engine/text/fonts.h"
#include "title/engine/text/text.h"

namespace title {

struct TextContext {
  const FontEntry* font;
  bool hasAnchors;  ///< coordinates may hold a code for the place that they count from
  TextMode mode;
  uint32_t color, savedColor;
  float layer, nextLayer;
  Vec2 spacing;

  Vec2 pen;              ///< the next character's top left corner
  float lineStart, top;  ///< where the first line started
  bool hasBox;
  float boxWidth, boxHeight;
  bool wrapsWords;  ///< breaks lines between words; once set, it stays
};
extern TextContext textContext;

}  // namespace title
