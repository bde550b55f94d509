/*
 * Turns characters into places in a font's pictures by way of codes ordered like Shift_JIS.
 * TextCodeMapLoad starts the load of the table that GlyphCodeOf reads by character, and
 * TextCodeMapPoll answers true until that table is built. GlyphCellFromCode doesn't use the table:
 * it works out picture, column and row from the code and the font's grid.
 */
#include "title/ui2d/glyph_codes.h"

#include <algorithm>
#include <iterator>

#include "title/core/file_loader.h"
#include "title/ui2d/text.h"

namespace title {
namespace {

constexpr const char* kFile = "text/glyphs.dat";

uint16_t codes[0x10000];
FileRequest request;
bool isReady = false;

/// The title's own signs lie at characters that its texts don't use otherwise.
struct Sign {
  char16_t character;
  uint16_t code;
};
constexpr Sign kSigns[] = {{0x84, 0xF0CF},  {0x85, 0xF0CE},  {0x86, 0xF0CD},  {0x87, 0xF0CC},  {0xA4, 0xF0A5},
                           {0x100, 0xF0C0}, {0x101, 0xF0C1}, {0x102, 0xF0C2}, {0x103, 0xF0C3}, {0x104, 0xF0C4},
                           {0x105, 0xF0C5}, {0x106, 0xF0C6}, {0x107, 0xF0C7}, {0x108, 0xF0C8}, {0x109, 0xF0C9},
                           {0x10A, 0xF0CA}, {0x10B, 0xF0CB}, {0x10C, 0xF0E0}, {0x10D, 0xF0E1}, {0x10E, 0xF0E2},
                           {0x10F, 0xF0E3}, {0x110, 0xF0E4}};

struct Page {
  uint16_t first, last;
  int skipped;  ///< codes before the first one that have no cell
};
// A page's place here is its index in CodeMapFont::firstTexture, so both have to keep the same
// order.
constexpr Page kPages[] = {
    {0x8140, 0x84BE, 0}, {0x889F, 0x9872, 95}, {0x989F, 0x9FFC, 95}, {0xE040, 0xEAA4, 0}, {0xF040, 0xF14F, 0}};

// Second bytes run from 0x40 to 0xFC; 0x7F, though unused in Shift_JIS, keeps its place.
constexpr int kCodesPerLead = 189;

// 'A', 0x41, lies in picture 0 at column 1 and row (0x41 - 0x20) >> 4 = 2.
GlyphCell HalfWidthCell(int code) {
  const auto cell = [code](int texture, int first) { return GlyphCell{texture, code & 15, (code - first) >> 4}; };
  if (code >= 0x20 && code <= 0x7E) return cell(0, 0x20);
  if (code >= 0xA0 && code <= 0xDF) return cell(1, 0xA0);
  return {0, 0, 14};  // stands for all that the font lacks
}

}  // namespace

void TextCodeMapLoad() {
  if (isReady) return;
  request.Load(kFile, kHeapMain, [](LoadedFile&) {
    LoadedFile file(kFile, request.GetData(), request.GetSize(), std::endian::big);
    if (!TextCodeMapBuild(file)) return LoadStep::Damaged;
    isReady = true;
    request.Release();
    return LoadStep::Done;
  });
}
bool TextCodeMapPoll() { return !isReady; }

bool TextCodeMapBuild(LoadedFile& file) {
  const std::span records = file.Follow(file.Start<GlyphCodeRecord>(), file.Bytes().size() / sizeof(GlyphCodeRecord));
  const auto end = std::ranges::find_if(records, [](const GlyphCodeRecord& record) { return record.character == 0; });
  // The end mark is required, and nothing is written to codes before the check below has passed.
  file.Require(end != records.end());
  if (!file.Intact()) return false;

  for (const GlyphCodeRecord& record : std::span(records.begin(), end)) codes[record.character] = record.code;
  for (const auto& [character, code] : kSigns) {
    // A sign replaces a code only where the file has given the character one.
    if (codes[character]) codes[character] = code;
  }
  for (char16_t control = 0; control < ' '; ++control) codes[control] = control;
  for (char16_t character : {u'\\', u'~'}) codes[character] = character;
  codes[u'\uFF3C'] = 0x815F;
  return true;
}

uint16_t GlyphCodeOf(char16_t character) { return codes[character]; }

GlyphCell GlyphCellFromCode(uint16_t code, const CodeMapFont& font) {
  if (code < 0x8100) return HalfWidthCell(code & 0xFF);
  const auto page = std::ranges::find_if(kPages, [=](const Page& p) { return code >= p.first && code <= p.last; });
  if (page == std::end(kPages)) return {-1};
  const int firstTexture = font.firstTexture[page - kPages];
  // A page that the font lacks shows the first cell of its first page, or nothing if that is
  // missing too.
  if (firstTexture < 0) return {font.firstTexture[0], 0, 0};
  const int lead = (code >> 8) - (page->first >> 8), trail = (code & 0xFF) - 0x40;
  // 0x8260 has lead 1 and trail 32, so its index is 189 + 32 = 221: with a 16 by 16 grid, column
  // 13 and row 13 of the page's first picture.
  const int index = lead * kCodesPerLead + trail - page->skipped;
  const int cellsPerTexture = font.gridColumns * font.gridRows;
  const int cell = index % cellsPerTexture;
  return {firstTexture + index / cellsPerTexture, cell % font.gridColumns, cell / font.gridColumns};
}

}  // namespace title
