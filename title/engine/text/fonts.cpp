#include "title/engine/text/fonts.h"

#include <algorithm>
#include <deque>
#include <vector>

#include "title/engine/found/found_table.h"

namespace title {
namespace {

constexpr CodeMapFont kNoPages{{}, 16, 16, {-1, -1, -1, -1, -1}};
constexpr FontEntry kNoFont{24, 56, 12, 28, &kNoPages};

bool IsSize(int32_t size) { return size >= 1 && size <= 256; }

bool IsFont(const FontRecord& font) {
  if (!IsSize(font.cellWidth) || !IsSize(font.cellHeight) || !IsSize(font.advance) || !IsSize(font.lineHeight)) {
    return false;
  }
  // What the other kind has there, nobody reads.
  if (!font.pages.Address()) return IsPictureId(font.image) && font.firstCharacter <= 0xFFFF;
  constexpr uint32_t kLackingPage = -1u;
  const FontPagesRecord* const pages = DataAt(font.pages);
  const u32* const image = pages ? DataAt(pages->images) : nullptr;
  return image && (IsPictureId(*image) || *image == kLackingPage) && IsSize(pages->gridColumns) &&
         IsSize(pages->gridRows);
}
/// Any letters are better than none: of several places the first one counts.
int PlaceOf(std::span<const FontRecord> fonts) { return int(GuestAddress(fonts.data()) - kDataSections[0].first); }
const FoundTable<FontRecord> kTable{
    {.name = "fonts", .rows = kFontCount, .fits = IsFont, .near = {0x82537574, 0x82537718}, .oddness = PlaceOf}};

/// The fonts of the title's data, with all that they point to.
struct TitleFonts {
  std::vector<FontEntry> fonts;
  std::deque<CodeMapFont> pages;
  std::deque<std::vector<uint32_t>> images;

  TitleFonts() {
    for (const FontRecord& font : kTable.Rows()) {
      fonts.push_back(IsFont(font)
                          ? FontEntry{font.cellWidth, font.cellHeight, font.advance, font.lineHeight, Pages(font.pages),
                                      font.image, static_cast<char16_t>(+font.firstCharacter)}
                          : kNoFont);
    }
  }

  const CodeMapFont* Pages(Ptr<const FontPagesRecord> place) {
    if (!place.Address()) return nullptr;
    const FontPagesRecord* const record = place;
    // Nothing says how many pictures there are, and some may be missing between others. Each page has less than 4,096
    // characters.
    constexpr int kMostPictures = 64;
    std::vector<uint32_t>& list = images.emplace_back();
    for (int i = 0; i < kMostPictures; ++i) {
      const u32* const image = DataAt(Ptr<const u32>::At(record->images.Address() + 4 * i));
      if (!image) break;
      list.push_back(*image);
    }
    CodeMapFont& font = pages.emplace_back(CodeMapFont{list, record->gridColumns, record->gridRows, {}});
    std::ranges::copy(record->firstTexture, font.firstTexture);
    return &font;
  }
};

}  // namespace

const FontEntry& FontGet(int font) {
  if (!IsGameLoaded()) return font >= 0 && font < kFontCount ? kFonts[font] : kNoFont;
  static const TitleFonts found;
  return font >= 0 && font < int(found.fonts.size()) ? found.fonts[size_t(font)] : kNoFont;
}

}  // namespace title
