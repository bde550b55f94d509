/*
 * Finds the glyph of a character in two steps: GlyphCodeOf looks up its code, and
 * GlyphCellFromCode turns that into a picture and a cell of a font. The table of codes is shared
 * by all callers. TextCodeMapLoad fills it from the title's file, or from jisCharacters if no file
 * was found, and TextCodeMapPoll returns true until that is done.
 */
#include "title/engine/text/glyph_codes.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <span>
#include <string_view>

#include "title/engine/files/file_loader.h"
#include "title/engine/found/found_file.h"
#include "title/engine/text/encoding.h"
#include "title/engine/text/text.h"

namespace title {
namespace {

/// Up to character 0.
std::span<const GlyphCodeRecord> ConvertRecords(LoadedFile& file) {
  // Has to come before the first record is read.
  file.SetBigEndian();
  const std::span records = file.Follow(file.Start<GlyphCodeRecord>(), file.Bytes().size() / sizeof(GlyphCodeRecord));
  const auto end = std::ranges::find_if(records, [](const GlyphCodeRecord& record) { return record.character == 0; });
  file.Require(end != records.end());
  return {records.begin(), end};
}

/// Letters and digits stand for themselves.
bool HoldsGlyphCodes(LoadedFile& file) {
  // Marks the characters below 0x80 whose code is their own number. The check of the range also
  // guards the index.
  std::array<bool, 0x80> standsForItself{};
  for (const GlyphCodeRecord& record : ConvertRecords(file)) {
    if (record.character == record.code && record.code < 0x80) standsForItself[record.code] = true;
  }
  // The ends of the three runs: digits, capitals and small letters.
  constexpr std::string_view kPlain = "09AZaz";
  return std::ranges::all_of(kPlain, [&](char character) { return standsForItself[size_t(character)]; }) &&
         file.Intact();
}
const FoundFile kFile{"the glyph codes", HoldsGlyphCodes, "text/glyphs.dat"};

// By UTF-16 unit, so that no char16_t lies outside. 0 where there is no code.
uint16_t codes[0x10000];
FileRequest request;
bool isReady = false;

// A run of codes whose cells follow each other. 0x889F has the second byte 0x9F, which is 95
// places behind 0x40; skipping 95 puts it into the page's cell 0.
struct Page {
  uint16_t first, last;
  int skipped;  ///< codes before the first one that have no cell
};
constexpr Page kPages[] = {
    {0x8140, 0x84BE, 0}, {0x889F, 0x9872, 95}, {0x989F, 0x9FFC, 95}, {0xE040, 0xEAA4, 0}, {0xF040, 0xF14F, 0}};

// Second bytes from 0x40 to 0xFC. Unlike in jisCharacters, 0x7F takes up a place here.
constexpr int kCodesPerLead = 189;

// Comes last in both builds, so that these entries win: a file that gives the backslash 0x815F
// still leaves it as itself.
void AddSigns() {
  for (char16_t control = 0; control < ' '; ++control) codes[control] = control;
  for (char16_t character : {u'\\', u'~'}) codes[character] = character;
  codes[u'\uFF3C'] = 0x815F;
}

/// What the file would say: its codes are those of Shift_JIS.
void BuildWithoutFile() {
  // Counts down, so that of several codes for a character the lowest one stays.
  for (uint16_t code = 0xFFFF; code >= 0x8140; --code) {
    if (const char16_t character = SjisToUtf16Char(code)) codes[character] = code;
  }
  // Half-width katakana, which are single bytes: 0xB1 goes to U+FF71.
  for (uint16_t code = 0xA1; code <= 0xDF; ++code) codes[0xFF61 + code - 0xA1] = code;
  for (char16_t character = ' '; character <= '~'; ++character) codes[character] = character;
  for (const auto& [character, code] : kTextSigns) codes[character] = code;
  AddSigns();
  isReady = true;
}

GlyphCell HalfWidthCell(int code) {
  // Both runs start at a multiple of 16, so the low four bits are the column. 'A', 0x41, lies in
  // column 1, row (0x41 - 0x20) >> 4 = 2.
  const auto cell = [code](int texture, int first) { return GlyphCell{texture, code & 15, (code - first) >> 4}; };
  if (code >= 0x20 && code <= 0x7E) return cell(0, 0x20);
  if (code >= 0xA0 && code <= 0xDF) return cell(1, 0xA0);
  return {0, 0, 14};  // stands for all that the font lacks
}

}  // namespace

void TextCodeMapLoad() {
  if (isReady) return;
  if (kFile.Path().empty()) return BuildWithoutFile();
  request.Load(kFile.Path(), kHeapMain, [](LoadedFile& file) {
    // The codes are copied into the table, so the file can be released right after.
    if (!TextCodeMapBuild(file)) return LoadStep::Damaged;
    isReady = true;
    request.Release();
    return LoadStep::Done;
  });
}
bool TextCodeMapPoll() { return !isReady; }

bool TextCodeMapBuild(LoadedFile& file) {
  const std::span<const GlyphCodeRecord> records = ConvertRecords(file);
  if (!file.Intact()) return false;

  std::ranges::fill(codes, 0);
  for (const GlyphCodeRecord& record : records) codes[record.character] = record.code;
  for (const auto& [character, code] : kTextSigns) {
    // Only signs that the file lists get their code; the others stay without one.
    if (codes[character]) codes[character] = code;
  }
  AddSigns();
  return true;
}

uint16_t GlyphCodeOf(char16_t character) { return codes[character]; }

GlyphCell GlyphCellFromCode(uint16_t code, const CodeMapFont& font) {
  if (code < 0x8100) return HalfWidthCell(code & 0xFF);
  const auto page = std::ranges::find_if(kPages, [=](const Page& p) { return code >= p.first && code <= p.last; });
  if (page == std::end(kPages)) return {-1};
  const int firstTexture = font.firstTexture[page - kPages];
  // A page that the font lacks shows the first cell of the page at 0x8140. If that is lacking too,
  // the texture is negative and nothing is drawn.
  if (firstTexture < 0) return {font.firstTexture[0], 0, 0};
  const int lead = (code >> 8) - (page->first >> 8), trail = (code & 0xFF) - 0x40;
  // With 16 by 8 cells, 0x8240 has the index 1 * 189 + 0 = 189: one texture on, cell 61, which is
  // column 13 in row 3.
  const int index = lead * kCodesPerLead + trail - page->skipped;
  const int cellsPerTexture = font.gridColumns * font.gridRows;
  const int cell = index % cellsPerTexture;
  return {firstTexture + index / cellsPerTexture, cell % font.gridColumns, cell / font.gridColumns};
}

}  // namespace title
