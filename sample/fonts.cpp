/*
 * Paints the letters of the fonts into pictures and writes the tables that tell which code a
 * character has and how the pictures are divided. PaintPage walks over a page of 16 columns and
 * lets a Face rasterize each character into its own cell. kGlyphCodes hands out the codes, kFaces
 * ties the pages to picture numbers, and kFontTable copies sizes and picture lists from
 * title::kFonts. kLetters is shared between them: a letter's place there sets both its code and
 * its cell, so the codes and the pictures have to be made from the same list.
 */
#include "sample/fonts.h"

#define STBTT_STATIC
#define STB_TRUETYPE_IMPLEMENTATION
#include <imstb_truetype.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <span>
#include <stdexcept>
#include <string_view>

#include "sample/file_writer.h"
#include "sample/jis_characters.h"
#include "sample/pictures.h"
#include "sample/sample.h"
#include "sample/signs.h"
#include "sample/tables.h"
#include "title/engine/core/containers.h"
#include "title/engine/text/fonts.h"

namespace sample {

// Letters of the display font take half the width of its cell, signs take all of it. Its letters
// are painted with the constants and its signs with the entry of kFonts, so the two must agree.
static_assert(title::kFonts[5].cellWidth == 2 * kCharacterWidth && title::kFonts[5].cellHeight == kCharacterHeight);

namespace {

// A picture has 16 characters in a row. Behind those of ASCII there is a box for all characters that a face lacks.
constexpr int kColumns = 16, kMissingRow = 14;
constexpr char16_t kMissing = 0xFFFD;
// Letter i gets the code 0xA0 + i: Ä is 0xA0, Ö is 0xA1, and the last of the 64, ©, is 0xDF.
constexpr uint16_t kFirstLetterCode = 0xA0;
constexpr std::u16string_view kLetters =
    u"ÄÖÜäöüßÀÂÇÈÉÊËÎÏ"
    u"ÔÙÛŒÆàâçèéêëîïôù"
    u"ûœæÁÍÓÚÑáíóúñ¡¿«"
    u"»„“”‚‘’–—…°€×·•©";
// PaintPage makes room for full rows only, so the letters have to fill theirs to the end.
static_assert(kLetters.size() == 4 * kColumns);

// A font file in memory together with stb_truetype's view of it. font_ points into data_, so a
// Face has to stay where it was built: a copy would still refer to the bytes of the first one.
class Face {
 public:
  /// Sizes are parts of a cell's height. `narrowness` is that of the letters against the font's own.
  Face(const std::string& name, float size, float narrowness, float lean)
      : size_(size), narrowness_(narrowness), lean_(lean) {
    const std::string path = "/usr/share/fonts/truetype/dejavu/" + name + ".ttf";
    std::ifstream file(path, std::ios::binary);
    data_.assign(std::istreambuf_iterator<char>(file), {});
    const auto* const bytes = reinterpret_cast<const unsigned char*>(data_.data());
    // A file that can't be opened leaves data_ empty. This is tested first, so that stb_truetype
    // doesn't look for a header in an empty buffer.
    if (data_.empty() || !stbtt_InitFont(&font_, bytes, 0)) throw std::runtime_error("no font " + path);
  }

  // The cell is a window into the whole page: its stride is the page's width, and the rasterizer
  // clips to the cell's own width and height, so a wide letter doesn't spill into its neighbours.
  void Draw(char16_t character, stbtt__bitmap cell) const {
    constexpr float kBaseline = 0.77f, kMiddleOfLetters = 0.36f;
    const float height = float(cell.h) * size_;
    const float scale = stbtt_ScaleForMappingEmToPixels(&font_, height);
    int advance;
    stbtt_GetCodepointHMetrics(&font_, character, &advance, nullptr);
    // Centres the advance in the cell, then goes back by what the lean adds at 0.36 of the letter
    // size. For a lean of 0.16 that is 0.0576 of the size; without it, leaning letters would sit
    // too far to the right.
    const float left = (float(cell.w) - float(advance) * scale * narrowness_) / 2 - lean_ * kMiddleOfLetters * height;

    stbtt_vertex* points;
    const std::span outline(points, stbtt_GetCodepointShape(&font_, character, &points));
    for (stbtt_vertex& point : outline) {
      // Shears by the height above the baseline. Rasterizing multiplies x by the narrowness later,
      // so the division here keeps the lean as given. Control points have to move with the ends of
      // their curves.
      const auto moved = [&](short x, short y) { return short(float(x) + float(y) * lean_ / narrowness_); };
      point.x = moved(point.x, point.y);
      point.cx = moved(point.cx, point.cy);
    }
    constexpr float kFlatness = 0.35f;
    // The font's y goes up and the picture's goes down, hence the inversion.
    stbtt_Rasterize(&cell, kFlatness, points, int(outline.size()), scale * narrowness_, scale, left,
                    float(cell.h) * kBaseline, 0, 0, true, nullptr);
    stbtt_FreeShape(&font_, points);
  }

 private:
  float size_, narrowness_, lean_;
  std::string data_;
  stbtt_fontinfo font_;
};

/// White characters in cells of this size.
Painting PaintPage(const Face& face, std::u16string_view characters, int cellWidth, int cellHeight) {
  const int width = kColumns * cellWidth, height = int(characters.size()) / kColumns * cellHeight;
  std::vector<unsigned char> covers(size_t(width * height));
  for (int i = 0; i < int(characters.size()); ++i) {
    // With cells of 10 x 20 the page is 160 wide, so character 17, in row 1 and column 1, starts
    // at 20 * 160 + 10 = 3210.
    unsigned char* const corner = &covers[size_t(i / kColumns * cellHeight * width + i % kColumns * cellWidth)];
    // Spaces, also those that only pad a page, keep the zeros that the vector starts with.
    if (characters[size_t(i)] != ' ') face.Draw(characters[size_t(i)], {cellWidth, cellHeight, width, corner});
  }
  return {width, height, [&](float x, float y) -> Painting::Pixel {
            return {kWhite, float(covers[size_t(int(y) * width + int(x))]) / 255};
          }};
}

// A braced list builds the Face directly in the caller's place, without the copy that font_
// wouldn't survive.
Face LeaningFace() { return {"DejaVuSansMono-Bold", 0.76f, 0.84f, 0.16f}; }

// The 95 characters from space to tilde end within the sixth row. Spaces pad them to 224, so that
// the box opens row 14, and then to 240, because PaintPage needs whole rows.
std::u16string AsciiPage() {
  std::u16string page;
  for (char16_t character = ' '; character <= '~'; ++character) page += character;
  page.resize(kMissingRow * kColumns, ' ');
  page += kMissing;
  page.resize((kMissingRow + 1) * kColumns, ' ');
  return page;
}

const Step kGlyphCodes{"glyph codes", [](Folder& game) {
                         title::Vector<title::GlyphCodeRecord> records;
                         for (uint16_t character = ' '; character <= '~'; ++character) {
                           records.push_back({character, character});
                         }
                         // The no-break space shares the code of the plain one. Its own number,
                         // 0xA0, is already the code of Ä.
                         records.push_back({' ', u'\u00A0'});
                         for (size_t i = 0; i < kLetters.size(); ++i) {
                           records.push_back({uint16_t(kFirstLetterCode + i), kLetters[i]});
                         }
                         // The pairs hold the character first, the records the code.
                         for (const auto& [character, code] : title::kTextSigns) records.push_back({code, character});
                         records.push_back({0, 0});
                         FileWriter file(std::endian::big);
                         file.Add(records);
                         game.Write(AddFileName("text/glyphs.dat"), file.Finish());
                         FillJisCharacters();
                       }};

const Step kFontTable{"fonts", [](Folder&) {
                        const auto pages = [](const title::CodeMapFont& face) {
                          auto& record = AddRecord<title::FontPagesRecord>();
                          record.images = AddList<guest::u32>({face.images.begin(), face.images.end()});
                          record.gridColumns = uint16_t(face.gridColumns);
                          record.gridRows = uint16_t(face.gridRows);
                          std::ranges::copy(face.firstTexture, record.firstTexture);
                          return guest::Ptr<const title::FontPagesRecord>(&record);
                        };
                        std::vector<title::FontRecord> records;
                        for (const title::FontEntry& font : title::kFonts) {
                          title::FontRecord& record = records.emplace_back();
                          // This replaces the whole record, so its pages have to be set
                          // afterwards.
                          record = {.image = font.image,
                                    .cellWidth = int16_t(font.cellWidth),
                                    .cellHeight = int16_t(font.cellHeight),
                                    .advance = int16_t(font.advance),
                                    .lineHeight = int16_t(font.lineHeight),
                                    .firstCharacter = font.firstCharacter};
                          if (font.pages) record.pages = pages(*font.pages);
                        }
                        AddTable(std::span<const title::FontRecord>(records));
                      }};

const title::FontEntry &kTextFont = title::kFonts[4], &kDisplayFont = title::kFonts[5];

// Letters get half a cell, while the signs of the same font are painted with the full width.
Painting PaintText(std::u16string_view page) {
  return PaintPage({"DejaVuSansMono", 0.76f, 0.93f, 0}, page, kTextFont.cellWidth / 2, kTextFont.cellHeight);
}

const Pictures kFaces{
    {title::kTextFaceImages[0], {[] { return PaintText(AsciiPage()); }}},
    {title::kTextFaceImages[1], {[] { return PaintText(kLetters); }}},
    {title::kTextFaceImages[2], {[] { return PaintSigns(kTextFont.cellWidth, kTextFont.cellHeight); }}},
    {title::kDisplayFaceImages[0], {PaintCharacters}},
    {title::kDisplayFaceImages[1],
     {[] { return PaintPage(LeaningFace(), kLetters, kCharacterWidth, kCharacterHeight); }}},
    {title::kDisplayFaceImages[2], {[] { return PaintSigns(kDisplayFont.cellWidth, kDisplayFont.cellHeight); }}},
};

}  // namespace

Painting PaintCharacters() { return PaintPage(LeaningFace(), AsciiPage(), kCharacterWidth, kCharacterHeight); }

}  // namespace sample
