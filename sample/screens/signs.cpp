/*
 * Turns names of buttons in braces into characters of the title's font, and paints the page of the
 * font on which these characters are seen. Both halves work from the table kSigns: PutSigns
 * searches it by name, PaintSigns by the cell in which a sign lies. The character is the link,
 * since the title's own table leads from it to a code and from there to the cell. An unknown name
 * stops the work with an exception, while a cell without a sign stays transparent.
 */
#include "sample/screens/signs.h"

#include <algorithm>
#include <stdexcept>

#include "sample/screens/lettering.h"
#include "title/engine/text/encoding.h"
#include "title/engine/text/fonts.h"

namespace sample {
namespace {

struct Sign {
  std::string_view name;
  char16_t character;
  std::string_view letters;  ///< cut out of a disc, or of a bar if there are two
  std::string_view control;  ///< as NameKeys calls it
};
// A new sign needs a character that title::kTextSigns has too, for CellOf goes on with the entry
// it finds there.
constexpr Sign kSigns[] = {{"A", 0x100, "A", "a"},
                           {"B", 0x101, "B", "b"},
                           {"X", 0x102, "X", "x"},
                           {"Y", 0x103, "Y", "y"},
                           {"LB", 0x104, "LB", "left_shoulder"},
                           {"RB", 0x105, "RB", "right_shoulder"},
                           {"LT", 0x106, "LT", "left_trigger"},
                           {"RT", 0x107, "RT", "right_trigger"},
                           {"START", 0x108, ">", "start"},
                           {"BACK", 0x109, "<", "back"}};

title::GlyphCell CellOf(const Sign& sign) {
  const auto* known = std::ranges::find(title::kTextSigns, sign.character, &title::TextSign::character);
  return title::GlyphCellFromCode(known->code, title::kTextFace);
}

/// How much of a point a sign covers. Places are counted from its middle, in parts of the cell's width.
float CoverOf(const Sign& sign, float x, float y, float pixel) {
  constexpr float kRadius = 0.43f;
  const bool isBar = sign.letters.size() > 1;
  const float scale = isBar ? 0.0036f : 0.0052f;
  // Negative inside the shape. A disc has the radius 0.43; a bar reaches 0.48 to each side and
  // 0.31 up and down.
  const float outside =
      isBar ? std::max(std::abs(x) - kRadius - 0.05f, std::abs(y) - 0.31f) : std::hypot(x, y) - kRadius;
  // The place is turned into the units of the letters, with the middle of the word at the sign's
  // middle, and the depth is then turned back into parts of the cell's width.
  const float letters =
      scale * DepthInText(sign.letters, x / scale + TextWidth(sign.letters) / 2, y / scale + kLetterHeight / 2);
  // Covers what lies inside the shape and outside the letters, so the letters appear as holes.
  // Each edge is softened by one pixel value to either side.
  return Ramp(pixel, -pixel, outside) * Ramp(pixel, -pixel, letters);
}

std::string PutSigns(std::string_view text, std::string_view ok, std::string_view cancel, bool hasKeys) {
  std::string result;
  for (size_t place = 0; place < text.size();) {
    if (text[place] != '{') {
      result += text[place++];
      continue;
    }
    // In "{LB}" at place 0 the closing brace is at 3, which gives a name of two characters.
    const std::string_view name = text.substr(place + 1, text.find('}', place) - place - 1);
    // OK and CANCEL are exchanged for the given names before the search, so these must stand in
    // the table as well.
    const auto* sign = std::ranges::find(kSigns, name == "OK" ? ok : name == "CANCEL" ? cancel : name, &Sign::name);
    if (sign == std::end(kSigns)) throw std::logic_error("no button is called " + std::string(name));
    const char16_t character[] = {sign->character, 0};
    // The characters from 0x100 to 0x109 take two bytes each in UTF-8, and the closing zero is a
    // third.
    char bytes[4];
    title::StrUtf16ToUtf8(character, bytes, sizeof bytes);
    result += bytes;
    // {A} becomes its sign and "/{a}". These braces are left for the title, and as the loop reads
    // only the original text, it does not meet them again.
    if (hasKeys) result.append("/{").append(sign->control).append("}");
    place += name.size() + 2;
  }
  return result;
}

}  // namespace

std::string WithSigns(std::string_view text, std::string_view ok, std::string_view cancel) {
  return PutSigns(text, ok, cancel, false);
}
std::string WithSignsAndKeys(std::string_view text, std::string_view ok, std::string_view cancel) {
  return PutSigns(text, ok, cancel, true);
}

Painting PaintSigns(int cellWidth, int cellHeight) {
  // The height of the page follows from the last sign of the title's table, so no other sign may
  // lie in a lower row.
  const title::GlyphCell last =
      title::GlyphCellFromCode(title::kTextSigns[std::size(title::kTextSigns) - 1].code, title::kTextFace);
  const float width = float(cellWidth), height = float(cellHeight);
  return {title::kTextFace.gridColumns * cellWidth, (last.row + 1) * cellHeight,
          [&](float x, float y) -> Painting::Pixel {
            const int column = int(x / width), row = int(y / height);
            const auto* sign = std::ranges::find_if(kSigns, [&](const Sign& candidate) {
              const title::GlyphCell cell = CellOf(candidate);
              return cell.column == column && cell.row == row;
            });
            if (sign == std::end(kSigns)) return {kWhite, 0};
            // Both directions are divided by the width, which keeps the discs round in cells that
            // are higher than wide.
            return {kWhite, CoverOf(*sign, x / width - float(column) - 0.5f, (y - (float(row) + 0.5f) * height) / width,
                                    0.7f / width)};
          }};
}

}  // namespace sample
