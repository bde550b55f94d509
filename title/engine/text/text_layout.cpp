// Breaks texts into lines, measures and draws them.
#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <limits>
#include <span>
#include <string_view>

#include "title/engine/sprites/draw2d.h"
#include "title/engine/text/encoding.h"
#include "title/engine/text/text_context.h"

namespace title {
namespace {

TextContext& context = textContext;

constexpr char16_t kHalfSpace = 1, kCenterLine = 2, kRightAlignLine = 3, kQuarterSpace = 4;
constexpr float kTabWidth = 4;
constexpr float kUnlimited = std::numeric_limits<float>::infinity();

constexpr int kMaxLength = 1023;
char formatBuffer[kMaxLength + 1];
// UTF-16 needs no more units than UTF-8 has bytes, so whatever fits formatBuffer fits here. Each
// Decode overwrites the text before it.
char16_t textBuffer[kMaxLength + 1];  // the last character is always 0

const char16_t* Decode(const char* text) {
  StrUtf8ToUtf16(text ? text : "", textBuffer, kMaxLength);
  return textBuffer;
}

bool IsSpace(char16_t character) { return character == ' ' || character == u'\u3000'; }

/// Closing punctuation may stick out of the box.
bool IsHangingPunct(char16_t character) {
  constexpr std::u16string_view kPunctuation = u"\u2019\u201D\u3001\u3002\uFF09\uFF0C\uFF0E\uFF1A\uFF1B\uFF3D\uFF5D";
  return kPunctuation.find(character) != kPunctuation.npos;
}

float GlyphWidth(char16_t character) {
  // DrawGlyph tells half-width characters by their image instead. Both have to agree, or a picture
  // is wider or narrower than the room it gets.
  const bool isHalf = context.font->pages && GlyphIsHalfWidth(GlyphCodeOf(character));
  return TextGetAdvance() * (isHalf ? 0.5f : 1);
}

float AdvanceOf(char16_t character) {
  switch (character) {
    case kHalfSpace:
      return TextGetAdvance() * 0.5f + context.spacing.x;
    case kQuarterSpace:
      return TextGetAdvance() * 0.25f + context.spacing.x;
    case '\t':
      return (TextGetAdvance() + context.spacing.x) * kTabWidth;
    default:
      return CharIsPrintable(character) ? GlyphWidth(character) + context.spacing.x : 0;
  }
}

float LineAdvance() { return TextGetLineHeight() + context.spacing.y; }

struct Line {
  const char16_t* end;
  float width;
};

/// The part of a text that has room on a line: at least one character if the line is empty.
Line MeasureLine(const char16_t* text, float room, bool isEmpty = true) {
  // `words` is where the line ends if it breaks at its last space, with the width before that
  // space.
  Line line{text, 0}, words{text, 0};
  for (; *line.end && *line.end != '\n'; ++line.end) {
    const char16_t character = *line.end;
    // Noted before the space is checked for room: in a box of four letters, "ABCD EF" breaks
    // behind the space and still measures four, so centering ignores it.
    if (context.wrapsWords && IsSpace(character)) words = {line.end + 1, line.width};
    const bool isGlyph = CharIsPrintable(character);
    // A glyph has to fit without the spacing behind it: with a spacing of 2, four letters need 6
    // pixels more than their widths, not 8.
    const float width = isGlyph ? GlyphWidth(character) : AdvanceOf(character);
    // Cancels the character's own width, so it fits wherever the line so far does. A second one in
    // the overhang finds the line too wide already.
    const float overhang = IsHangingPunct(character) ? width : 0;
    const bool fits = line.width + width <= room + overhang, isFirst = isEmpty && line.end == text;
    // The first glyph of an empty line is taken even if the room is zero or negative. Otherwise
    // the callers' loops would never get on.
    if (!fits && !(isFirst && isGlyph)) {
      // A word that is longer than a whole line is split. If other text stands before it on the
      // line, it moves to the next line first.
      const bool breaksWord = !context.wrapsWords || (isEmpty && words.end == text);
      if (!breaksWord) return words;
      if (!isGlyph) ++line.end;  // a gap at the end takes no room
      return line;
    }
    line.width += AdvanceOf(character);
  }
  return line;
}

TextMode ModeOf(const char16_t* line) {
  // The mark counts for one line; what is wrapped from it has no mark and goes back to the
  // context's mode.
  if (*line == kCenterLine) return kTextCentered;
  return *line == kRightAlignLine ? kTextRight : context.mode;
}

float LineBegin(TextMode mode, float width) {
  if (mode == kTextLeft) return context.pen.x;
  // Without a box this is minus the width: a centered line of four letters starts two to the left
  // of the position, a right-aligned one four.
  const float free = (context.hasBox ? context.boxWidth : 0) - width;
  return context.lineStart + free * (mode == kTextCentered ? 0.5f : 1);
}

// A line needs its full height. `top` stays when a text goes on, so lines of earlier texts in the
// box count, too.
bool BoxIsFull() { return context.hasBox && context.pen.y + TextGetLineHeight() - context.top > context.boxHeight; }

GlyphCell FindCell(const FontEntry& font, char16_t character) {
  if (font.pages) return GlyphCellFromCode(GlyphCodeOf(character), *font.pages);
  // A table of 16 columns: place 33 is column 1 of row 2. The masks keep every place within 16
  // rows.
  const int place = character - font.firstCharacter;
  return {0, place & 15, place >> 4 & 15};
}

void DrawGlyph(char16_t character) {
  const FontEntry& font = *context.font;
  const GlyphCell cell = FindCell(font, character);
  const std::span images = font.pages ? font.pages->images : std::span(&font.image, 1);
  // Nothing is drawn, but DrawLine still moves the pen, so a gap remains.
  if (cell.texture < 0 || cell.texture >= std::ssize(images)) return;
  const bool isHalf = font.pages && cell.texture < 2;
  // Halved as a float, since a cell may have an odd width: 47 pixels give letters of 23.5.
  const float width = float(font.cellWidth) * (isHalf ? 0.5f : 1), height = float(font.cellHeight);
  const float left = float(cell.column) * width, top = float(cell.row) * height;
  Draw2DInLayer({.image = images[size_t(cell.texture)],
                 .color = context.color,
                 .position = {context.pen.x, context.pen.y, 0},
                 .scale = {TextGetAdvance() / float(font.cellWidth), TextGetLineHeight() / height, 0},
                 .source = {left, top, left + width, top + height},
                 .flags = kDraw2DSourceSet},
                context.nextLayer);
}

/// Returns where the text goes on.
const char16_t* DrawLine(const char16_t* text) {
  const TextMode mode = ModeOf(text);
  // Left-aligned text shares its line with what was written before: 3 pixels into a box of 10, 7
  // are left. The other modes start from lineStart again.
  const float used = mode == kTextLeft ? context.pen.x - context.lineStart : 0;
  const Line line = MeasureLine(text, context.hasBox ? context.boxWidth - used : kUnlimited, !(used > 0));
  context.pen.x = LineBegin(mode, line.width);
  for (; text != line.end; ++text) {
    if (CharIsPrintable(*text)) DrawGlyph(*text);
    context.pen.x += AdvanceOf(*text);
  }
  return text;
}

}  // namespace

void TextDrawUtf16(const char16_t* text) {
  while (*text && !BoxIsFull()) {
    text = DrawLine(text);
    // Leaves the pen behind the last character, where the next text goes on. After a final new
    // line it is at the start of the next line instead.
    if (!*text) break;
    if (*text == '\n') ++text;
    context.pen = {context.lineStart, context.pen.y + LineAdvance()};
  }
  context.nextLayer = context.layer;
}

void TextPrintf(const char* format, ...) {
  va_list arguments;
  va_start(arguments, format);
  std::vsnprintf(formatBuffer, sizeof formatBuffer, format, arguments);
  va_end(arguments);
  TextDrawUtf16(Decode(formatBuffer));
}

float TextGetHeight(const char* text, float width) {
  float height = 0;
  const char16_t* line = Decode(text);
  do {
    line = MeasureLine(line, width > 0 ? width : kUnlimited).end;
    if (*line == '\n') ++line;
    // The spacing below the last line is included. An empty text is one line high, and a new line
    // at the end adds none, unlike in TextGetRect.
    height += LineAdvance();
  } while (*line);
  return height;
}

TextRect TextGetRect(const char* text) {
  const char16_t* line = Decode(text);
  const float room = context.hasBox ? context.boxWidth : kUnlimited;
  // The left edge is that of the first line as the box would break it, while the loop below breaks
  // at new lines alone.
  const float left = LineBegin(ModeOf(line), MeasureLine(line, room).width);
  float right = left, height = 0, begin = left;
  do {
    const auto [end, width] = MeasureLine(line, kUnlimited);
    right = std::max(right, begin + width);
    height += LineAdvance();
    begin = context.lineStart;
    line = end;
  } while (*line++);
  const int32_t x = ToInt(left), y = ToInt(context.pen.y);
  // The right edge is counted from the converted left one, so a fraction in the position doesn't
  // change the width.
  return {x, y, ToInt(float(x) + (right - left)), ToInt(float(y) + height)};
}

}  // namespace title
