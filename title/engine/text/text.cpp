/*
 * Keeps the state that says how and where the next text is written; the layout code reads it and
 * moves its pen. TextInit clears this state, then a font, a position and a mode are chosen in this
 * order, as each of the first two sets the mode back to left. Both ways to set a position end in
 * TextSetPosition, which turns coordinates that count from an edge into pixels.
 */
#include "title/engine/text/text.h"

#include <cmath>
#include <utility>

#include "title/engine/core/display.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/text/text_context.h"

namespace title {

TextContext textContext;

namespace {

constexpr int kLastAnchoredFont = 2, kFirstWrappedFont = 2;
constexpr float kDefaultLayer = 16;
constexpr uint32_t kWhite = 0xFFFFFFFF;

/// Coordinates that count from the center or the end are marked by a large number that is added. In a player's game it
/// may differ from the sample's, but it is a round one, too.
float FromAnchor(float place, float extent, float fromCenter, float fromEnd) {
  constexpr float kRound = 0x1000;
  // Bits 16 to 19 tell the anchors apart. They survive an offset: 0x88000 - 200 is 0x87F38, still
  // code 8.
  const auto codeOf = [](float coordinate) { return ToInt(coordinate) & 0xF0000; };
  // The remainder drops multiples of 0x1000 and leaves an offset between -2048 and 2048: 0x87F38
  // becomes -200, and so does 0x89F38.
  if (codeOf(place) == codeOf(fromCenter)) return extent * 0.5f + std::remainder(place - fromCenter, kRound);
  if (codeOf(place) == codeOf(fromEnd)) return extent + std::remainder(place - fromEnd, kRound);
  return place;
}

}  // namespace

void TextInit() {
  textContext = {};
  TextSelectFont(0);
}

void TextSelectFont(int font) {
  textContext.font = &FontGet(font);
  textContext.hasAnchors = font <= kLastAnchoredFont;
  textContext.mode = kTextLeft;
  textContext.color = kWhite;
  textContext.layer = textContext.nextLayer = kDefaultLayer;
  textContext.hasBox = false;
  // Font 2 has both anchors and word wrap. TextInit is what clears this flag again.
  if (font >= kFirstWrappedFont && GameRecordGetVariant() != 0) textContext.wrapsWords = true;
}

void TextSetPosition(float x, float y) {
  if (textContext.hasAnchors) {
    x = FromAnchor(x, DisplayGetWidth(), kTextFromCenterX, kTextFromRight);
    y = FromAnchor(y, DisplayGetHeight(), kTextFromCenterY, kTextFromBottom);
  }
  textContext.pen = {x, y};
  textContext.lineStart = x;
  textContext.top = y;
  textContext.mode = kTextLeft;
  textContext.hasBox = false;
}

void TextMovePosition(float x, float y) { TextSetPosition(textContext.pen.x + x, textContext.pen.y + y); }

void TextSetPositionFromRect(int32_t left, int32_t top, int32_t right, int32_t bottom) {
  // Has to come first, since it clears hasBox.
  TextSetPosition(float(left), float(top));
  textContext.boxWidth = float(right) - float(left);
  textContext.boxHeight = float(bottom) - float(top);
  textContext.hasBox = true;
}

void TextSetMode(TextMode mode) { textContext.mode = mode; }
void TextSetSpacing(float x, float y) { textContext.spacing = {x, y}; }

uint32_t TextSetColor(uint32_t color) { return std::exchange(textContext.color, color); }
// One color is kept, so a second push before TextPopColor replaces it.
void TextPushColor(uint32_t color) { textContext.savedColor = TextSetColor(color); }
void TextPopColor() { textContext.color = textContext.savedColor; }

void TextSetLayer(float layer) { textContext.layer = textContext.nextLayer = layer; }
void TextSetNextLayer(float layer) { textContext.nextLayer = layer; }

float TextGetAdvance() { return float(textContext.font->advance); }
float TextGetLineHeight() { return float(textContext.font->lineHeight); }

}  // namespace title
