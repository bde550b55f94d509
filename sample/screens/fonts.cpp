/*
 * Draws the pages of letters for the game's text and display faces, and writes the tables by which
 * the game finds a character's cell. A character goes through GlyphOf to DrawLetter if the
 * sample's own lettering has it, otherwise through Face to a system font; PaintPage then sets the
 * cells 16 in a row. The order of characters on a page, the codes in kGlyphCodes and the page
 * numbers from MakePages describe the same cells, so they must change together. The two public
 * functions at the end use the same path for plain ASCII sheets.
 */
#include "sample/screens/fonts.h"

#define STBTT_STATIC
#define STB_TRUETYPE_IMPLEMENTATION
#include <imstb_truetype.h>

#include <fstream>
#include <iterator>
#include <optional>
#include <span>
#include <stdexcept>
#include <string_view>

#include "sample/pictures.h"
#include "sample/sample.h"
#include "sample/screens/jis_characters.h"
#include "sample/screens/lettering.h"
#include "sample/screens/signs.h"
#include "sample/tables.h"
#include "sample/writers/file_writer.h"
#include "title/engine/core/containers.h"
#include "title/engine/text/fonts.h"

namespace sample {

// The display pictures are drawn with kCharacterHeight, while kFontTable copies the height from
// the font entries. A difference here would cut the cells at the wrong rows, so it stops the
// build.
static_assert(title::kFonts[5].cellHeight == kCharacterHeight);

namespace {

// That is 57 texels for two characters, or 28.5 for each.
constexpr int kDisplayCellWidth = 2 * kCharacterWidth + 1;  // two characters share the texel between them

// A picture has 16 characters in a row. Behind those of ASCII there is a box for all characters that a face lacks.
constexpr int kColumns = 16, kMissingRow = 14;
// Unicode's replacement character. It stands at place 14 * 16 = 224 of the ASCII page.
constexpr char16_t kMissing = 0xFFFD;
// The letters get codes in the order of kLetters: Ä is 0xA0, and ß at place 6 is 0xA6. The 64 of
// them end at 0xDF.
constexpr uint16_t kFirstLetterCode = 0xA0;
// A letter's place here sets both its code and its cell, so one can be exchanged freely, but
// inserting one shifts all that follow.
constexpr std::u16string_view kLetters =
    u"ÄÖÜäöüßÀÂÇÈÉÊËÎÏ"
    u"ÔÙÛŒÆàâçèéêëîïôù"
    u"ûœæÁÍÓÚÑáíóúñ¡¿«"
    u"»„“”‚‘’–—…°€×·•©";
// PaintPage counts whole rows only, so the letters of an unfinished last row would not appear.
static_assert(kLetters.size() == 4 * kColumns);

// An outline font read from a file, whose characters are drawn narrower and leaning.
class Face {
 public:
  /// Sizes are parts of a cell's height. `narrowness` is that of the letters against the font's own.
  Face(const std::string& name, float size, float narrowness, float lean)
      : size_(size), narrowness_(narrowness), lean_(lean) {
    const std::string path = "/usr/share/fonts/truetype/dejavu/" + name + ".ttf";
    std::ifstream file(path, std::ios::binary);
    data_.assign(std::istreambuf_iterator<char>(file), {});
    const auto* const bytes = reinterpret_cast<const unsigned char*>(data_.data());
    // A file that can't be opened leaves the data empty and so ends in the same exception as one
    // that is no font.
    if (data_.empty() || !stbtt_InitFont(&font_, bytes, 0)) throw std::runtime_error("no font " + path);
  }

  void Draw(char16_t character, stbtt__bitmap cell, float margin) const {
    constexpr float kBaseline = 0.77f, kMiddleOfLetters = 0.36f;
    const float height = float(cell.h) * size_;
    // Size is measured by the font's em: a cell of 64 with size 0.76 gives 48.64 pixels.
    const float scale = stbtt_ScaleForMappingEmToPixels(&font_, height);
    int advance;
    stbtt_GetCodepointHMetrics(&font_, character, &advance, nullptr);
    // Centres the character by its advance, then moves it left by as much as the lean shifts it at
    // the middle of the letters. With a lean of 0.16 and an em of 48.64 pixels that is about 2.8
    // pixels.
    const float left =
        margin + (float(cell.w) - float(advance) * scale * narrowness_) / 2 - lean_ * kMiddleOfLetters * height;

    stbtt_vertex* points;
    const std::span outline(points, stbtt_GetCodepointShape(&font_, character, &points));
    for (stbtt_vertex& point : outline) {
      // Rasterizing multiplies x by the narrowness once more, so the lean is divided by it here
      // and comes out as intended. Heights in a font grow upwards, so higher points move further
      // to the right.
      const auto moved = [&](short x, short y) { return short(float(x) + float(y) * lean_ / narrowness_); };
      point.x = moved(point.x, point.y);
      // The control points of curves must lean too, or round strokes would be bent out of shape.
      point.cx = moved(point.cx, point.cy);
    }
    constexpr float kFlatness = 0.35f;
    // The outline is flipped because its y grows upwards while the cell's rows go down. The
    // baseline lies at 0.77 of the cell's height.
    stbtt_Rasterize(&cell, kFlatness, points, int(outline.size()), scale * narrowness_, scale, left,
                    float(cell.h) * kBaseline, 0, 0, true, nullptr);
    // The library allocated the points for this call, so they may be changed above and must be
    // freed here.
    stbtt_FreeShape(&font_, points);
  }

 private:
  float size_, narrowness_, lean_;
  // The font info points into these bytes instead of copying them. They must stay unchanged as
  // long as it is used, and a copied Face would still read those of its source.
  std::string data_;
  stbtt_fontinfo font_;
};

/// How much of each of its pixels a character covers, up to 255.
using Cell = std::vector<unsigned char>;

/// `margin`: how far inside the first pixel the character's room begins.
Cell DrawCell(const Face& face, char16_t character, int width, int height, float margin) {
  Cell cell(size_t(width * height));
  // A space stays the zeros that the cell starts with. The second width is the distance between
  // rows, as they follow each other without gaps.
  if (character != ' ') face.Draw(character, {width, height, width, cell.data()}, margin);
  return cell;
}

/// White characters, two of them in a wide cell of this size.
template <class Draw>
Painting PaintPage(std::u16string_view characters, int wideCell, int cellHeight, const Draw& draw) {
  // Rounded up, so that an odd pair has room for its shared texel: 57 gives 29, and 56 gives 28.
  const int cellWidth = (wideCell + 1) / 2;
  std::vector<Cell> cells;
  for (size_t i = 0; i < characters.size(); ++i) {
    // In an odd pair the second character begins at 28.5, but its cell at texel 28, so it is drawn
    // half a pixel further in.
    const bool isShifted = i % 2 == 1 && wideCell % 2 == 1;
    cells.push_back(draw(characters[i], cellWidth, isShifted ? 0.5f : 0.f));
  }
  return {kColumns * wideCell / 2, int(characters.size()) / kColumns * cellHeight,
          [&](float x, float y) -> Painting::Pixel {
            // Doubling x avoids half widths. With a wide cell of 57, x = 28.5 gives 57 / 57 =
            // column 1.
            const int column = int(2 * x) / wideCell, row = int(y) / cellHeight;
            const Cell& cell = cells[size_t(row * kColumns + column)];
            // The start of a column is rounded down: column 1 begins at 28, so x = 56.5 reads
            // pixel 28, the last of a cell 29 wide.
            const int cellX = int(x) - column * wideCell / 2;
            return {kWhite, float(cell[size_t(int(y) % cellHeight * cellWidth + cellX)]) / 255};
          }};
}

// The characters of the signs.

enum class Mark { None, Dots, Acute, Grave, Roof, Wave, Tail };
// A character as a letter of the lettering and the mark that is added to it.
struct Glyph {
  char letter;
  Mark mark = Mark::None;
};

/// Empty for characters that the lettering lacks.
std::optional<Glyph> GlyphOf(char16_t character) {
  // Both strings go in step: the character at a place has its plain letter at the same place of
  // the other.
  struct Marked {
    const char16_t* characters;
    const char* letters;
    Mark mark;
  };
  constexpr Marked kMarked[] = {{u"ÄÖÜËÏäöüëï", "AOUEIaouei", Mark::Dots},
                                {u"ÁÉÍÓÚáéíóú", "AEIOUaeiou", Mark::Acute},
                                {u"ÂÊÎÔÛâêîôû", "AEIOUaeiou", Mark::Roof},
                                {u"ÀÈÙàèù", "AEUaeu", Mark::Grave},
                                {u"Ññ", "Nn", Mark::Wave},
                                {u"Çç", "Cc", Mark::Tail}};
  if (character == u'ß') return Glyph{kSharpS};
  for (const auto& [characters, letters, mark] : kMarked) {
    const size_t place = std::u16string_view(characters).find(character);
    // For ü, place 7 of the first row gives u with dots. An i loses its own dot, which would
    // otherwise collide with the mark.
    if (place != std::u16string_view::npos) return Glyph{letters[place] == 'i' ? kDotlessI : letters[place], mark};
  }
  // Without the range check the cast would cut off the upper byte, and the ellipsis U+2026 would
  // become 0x26, an ampersand.
  const char letter = character >= ' ' && character <= '~' ? char(character) : '\0';
  if (!HasLetter(letter)) return {};
  return Glyph{letter};
}

/// How far inside a mark a point lies, from the middle of its letter's upper edge, in its units.
float DepthInMark(Mark mark, float x, float y) {
  const auto box = [&](float middle, float halfWidth, float top, float bottom) {
    return std::min({halfWidth - std::abs(x - middle), y - top, bottom - y});
  };
  // It is 0 at y = -17, near the middle of a mark's height, so slanted strokes lean about that
  // point. For the acute, the stroke's middle runs from about 12 at the top to about -10 at the
  // bottom.
  const float up = (y + 17) * 1.1f;  // for slanted strokes
  switch (mark) {
    case Mark::Dots:
      return std::max(box(-21, 11, -28, -9), box(21, 11, -28, -9));
    case Mark::Acute:
      return box(-up, 12, -28, -8);
    case Mark::Grave:
      return box(up, 12, -28, -8);
    case Mark::Roof:
      // Taking x without its sign gives two mirrored strokes that part towards the bottom, and the
      // box trims their ends.
      return std::min(box(0, 34, -28, -8), 13 - std::abs(std::abs(x) - 8 - up));
    case Mark::Wave:
      // The wave is a band of 7 on each side of a sine line around y = -18.
      return std::min(box(0, 32, -30, -6), 7 - std::abs(y + 18 - 5 * std::sin(x / 10)));
    case Mark::Tail:
      return box(4, 11, 0, 22);
    case Mark::None:
      break;
  }
  // So far outside that the larger depth in DrawLetter is the letter's own.
  return -1000;
}

/// How characters stand in their cells, in pixels.
struct Type {
  int cellHeight;
  float baseline, scaleX, scaleY;
  float thinness = 0;  ///< by how much strokes are thinner on each side, in units of the letters
};

Cell DrawLetter(const Type& type, const Glyph& glyph, int cellWidth, float margin) {
  constexpr float kLean = 0.22f, kMostWidth = 110, kHeightOfSmallOnes = 70;
  const bool isCapital = glyph.letter >= 'A' && glyph.letter <= 'Z', isBelow = glyph.mark == Mark::Tail;
  // Capitals fill the full letter height, so one with a mark above shrinks to 0.87, towards the
  // baseline, to make room.
  const float scaleY = type.scaleY * (isCapital && glyph.mark != Mark::None && !isBelow ? 0.87f : 1);
  // The height from which the mark is measured: the lower edge for a tail, the top for a capital,
  // and the top of the low letters otherwise.
  const float markY = isBelow ? kLetterHeight : isCapital ? 0 : kLetterHeight - kHeightOfSmallOnes;
  // Letters wider than 110 units are squeezed to that width. At the display scale of 0.235 this is
  // 25.85 pixels, which fits into a cell of 28.
  const float width = TextWidth({&glyph.letter, 1}), scaleX = type.scaleX * std::min(1.f, kMostWidth / width);
  Cell cell;
  for (int y = 0; y < type.cellHeight; ++y) {
    for (int x = 0; x < cellWidth; ++x) {
      // Goes back from the middle of a pixel to letter units, so that the middle of the cell,
      // after the margin, falls on half the letter's width.
      const float left = (float(x) + 0.5f - margin - float(cellWidth) / 2) / scaleX + width / 2;
      const float top = (float(y) + 0.5f - type.baseline) / scaleY + kLetterHeight;
      // The middle of a leaning letter moves to the right with height, and the mark has to follow
      // it.
      const float middle = left - (width - kLean * kLetterHeight) / 2 - (kLetterHeight - top) * kLean;
      const float depth =
          std::max(DepthInText({&glyph.letter, 1}, left, top), DepthInMark(glyph.mark, middle, top - markY));
      // Taking the thinness from the depth moves each edge inwards by that amount, and the ramp
      // softens it.
      cell.push_back(static_cast<unsigned char>(255 * Ramp(-2.2f, 2.2f, depth - type.thinness)));
    }
  }
  return cell;
}

/// Those that the lettering lacks are a font's, which lean like it.
Painting PaintLettering(std::u16string_view characters, int wideCell, const Type& type) {
  // The font is loaded for every page, even if the lettering has all its characters, so a missing
  // font file makes any page fail.
  const Face face("DejaVuSansMono-Bold", 0.76f, 0.84f, 0.16f);
  return PaintPage(characters, wideCell, type.cellHeight, [&](char16_t character, int width, float margin) {
    if (const std::optional<Glyph> glyph = GlyphOf(character)) return DrawLetter(type, *glyph, width, margin);
    return DrawCell(face, character, width, type.cellHeight, margin);
  });
}

constexpr Type kDisplayType{kCharacterHeight, 51, 0.235f, 0.45f};

std::u16string AsciiRows() {
  std::u16string rows;
  for (char16_t character = ' '; character <= '~'; ++character) rows += character;
  // The 95 characters and this space make 96, which is six full rows.
  return rows + u' ';  // fills the last row
}

std::u16string AsciiPage() {
  std::u16string page = AsciiRows();
  // Spaces fill up to place 224, where the box goes, and then the rest of its row, so the page has
  // 15 full rows.
  page.resize(kMissingRow * kColumns, ' ');
  page += kMissing;
  page.resize((kMissingRow + 1) * kColumns, ' ');
  return page;
}

// Writes pairs of a code and its Unicode character, in the game's big-endian order, and then fills
// in the JIS characters.
const Step kGlyphCodes{"glyph codes", [](Folder& game) {
                         title::Vector<title::GlyphCodeRecord> records;
                         for (uint16_t character = ' '; character <= '~'; ++character) {
                           records.push_back({character, character});
                         }
                         // The space that doesn't break lines shares the code of the plain one.
                         records.push_back({' ', u'\u00A0'});
                         for (size_t i = 0; i < kLetters.size(); ++i) {
                           records.push_back({uint16_t(kFirstLetterCode + i), kLetters[i]});
                         }
                         // These pairs hold the character first, so they are turned round.
                         for (const auto& [character, code] : title::kTextSigns) records.push_back({code, character});
                         records.push_back({0, 0});
                         FileWriter file(std::endian::big);
                         file.Add(records);
                         game.Write(AddFileName("text/glyphs.dat"), file.Finish());
                         FillJisCharacters();
                       }};

/// Each page is a whole texture, and a page is missing between letters and signs.
guest::Ptr<const title::FontPagesRecord> MakePages(const title::CodeMapFont& face) {
  constexpr uint32_t kNoPicture = 0xFFFFFFFF;
  constexpr int kLetterPictures = 2;
  std::vector<guest::u32> images;
  for (const uint32_t image : face.images) images.push_back(uint32_t(TextureOf(int32_t(image))));
  // Three images become letters, letters, none, signs. There must be at least two images for this
  // place to exist.
  images.insert(images.begin() + kLetterPictures, kNoPicture);

  auto& record = AddRecord<title::FontPagesRecord>();
  record.images = AddList(images);
  record.gridColumns = uint16_t(face.gridColumns);
  record.gridRows = uint16_t(face.gridRows);
  // Page numbers have to follow the gap: 0 and 1 stay, 2 becomes 3, and negative ones are kept as
  // they are.
  std::ranges::transform(face.firstTexture, record.firstTexture,
                         [](int8_t first) { return int8_t(first < kLetterPictures ? first : first + 1); });
  return &record;
}

const Step kFontTable{"fonts", [](Folder&) {
                        std::vector<title::FontRecord> records;
                        for (const title::FontEntry& font : title::kFonts) {
                          // Faces are told apart by address. The display face gets the odd width
                          // at which its pages are drawn instead of the entry's own.
                          const bool isDisplay = font.pages == &title::kDisplayFace;
                          title::FontRecord& record = records.emplace_back();
                          // This replaces the whole record, so the pages can be set only after it.
                          record = {.image = uint32_t(TextureOf(int32_t(font.image))),
                                    .cellWidth = int16_t(isDisplay ? kDisplayCellWidth : font.cellWidth),
                                    .cellHeight = int16_t(font.cellHeight),
                                    .advance = int16_t(font.advance),
                                    .lineHeight = int16_t(font.lineHeight),
                                    .firstCharacter = font.firstCharacter};
                          if (font.pages) record.pages = MakePages(*font.pages);
                        }
                        AddTable(TablePlace::Fonts, std::span<const title::FontRecord>(records));
                      }};

constexpr const title::FontEntry& kTextFont = title::kFonts[4];

Painting PaintText(std::u16string_view page) {
  // Text strokes are 1.5 units thinner on each side than those of the display face.
  constexpr Type kType{kTextFont.cellHeight, 44.5f, 0.205f, 0.4f, 1.5f};
  return PaintLettering(page, kTextFont.cellWidth, kType);
}
Painting PaintDisplay(std::u16string_view page) { return PaintLettering(page, kDisplayCellWidth, kDisplayType); }

// Each face has its images in the order that MakePages relies on: ASCII, letters, signs. The cell
// sizes must be those that kFontTable records.
const Pictures kFaces{
    {title::kTextFaceImages[0], {[] { return PaintText(AsciiPage()); }}},
    {title::kTextFaceImages[1], {[] { return PaintText(kLetters); }}},
    {title::kTextFaceImages[2], {[] { return PaintSigns(kTextFont.cellWidth, kTextFont.cellHeight); }}},
    {title::kDisplayFaceImages[0], {[] { return PaintDisplay(AsciiPage()); }}},
    {title::kDisplayFaceImages[1], {[] { return PaintDisplay(kLetters); }}},
    {title::kDisplayFaceImages[2], {[] { return PaintSigns(kDisplayCellWidth, kCharacterHeight); }}},
};

}  // namespace

// The pair is even here, 56, so no texel is shared and each character has exactly 28. The sheet
// measures 448 by 384.
Painting PaintCharacters() { return PaintLettering(AsciiRows(), 2 * kCharacterWidth, kDisplayType); }

Painting PaintSmallCharacters() {
  // The same 96 characters in cells of 22 by 34 make a sheet of 352 by 204.
  return PaintLettering(AsciiRows(), 2 * kSmallWidth, {kSmallHeight, 27.5f, 0.185f, 0.24f});
}

}  // namespace sample
