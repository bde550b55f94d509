// For tests that read texts from the screen.
#pragma once

#include <cstring>

#include "sample/writers/file_writer.h"
#include "sample/writers/image_bank_writer.h"
#include "title/engine/core/display.h"
#include "title/engine/files/damage_test_util.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/passes/render_pass.h"
#include "title/engine/render/render_test_util.h"
#include "title/engine/sprites/draw2d_layers.h"
#include "title/engine/sprites/id_remap.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/text/fonts.h"
#include "title/engine/text/text.h"

namespace title {

using Lines = std::vector<std::string>;

constexpr int kTestFont = 5;
// The test font's letters are half as wide as its advance; signs take all of it.
constexpr int kWidth = kFonts[kTestFont].advance / 2, kHeight = kFonts[kTestFont].lineHeight;  // of a letter

/// Texts are drawn with fonts whose letters have a color each.
class TextTest : public RenderTest {
 protected:
  void SetUp() override {
    RenderTest::SetUp();
    RenderPassesSetup();
    for (const uint32_t capability : {kGfxCullFace, kGfxLighting, kGfxDepthTest}) GfxDisable(capability);
    GfxEnable(kGfxBlend);
    GfxMatrixMode(kGfxProjection);
    GfxLoadIdentity();
    // One unit is one pixel, and y grows downward, as text positions do.
    GfxOrtho2D(0, kScreenWidth, kScreenHeight, 0);
    GfxMatrixMode(kGfxModelView);
    DisplaySetSize(kScreenWidth, kScreenHeight);
    Draw2DLayersReset();

    std::strcpy(bankName_, "fonts");
    imageBankNames[kFontBank] = &bankName_[0];
    // The bank has to be written before it is loaded. Loading goes on in the ticks below, until
    // the state is 0.
    files_.Write("data/fonts.bin", MakeFonts());
    ImageBankLoad(kFontBank);
    while (ImageBankGetState(kFontBank)) FileLoaderTick();
    MapLetters();
    // Set before the font is chosen, which would otherwise turn on word wrap if an earlier test
    // left another variant.
    GameRecordSetVariant(0);
    TextInit();
    TextSelectFont(kTestFont);
  }
  void TearDown() override { ImageBankRelease(kFontBank); }

  /// The letters of a font that are drawn in this frame, from the top left corner on. Lines end with their last one.
  Lines ReadScreen(int font = kTestFont) {
    GfxClear(kGfxColor);
    Draw2DDrawLayers(Draw2DStage::OverScene);
    // Without this, the next call would draw these texts again.
    Draw2DLayersReset();
    const std::vector<uint32_t> pixels = Pixels(0, 0, kScreenWidth, kScreenHeight);
    const uint32_t width = LetterWidth(kFonts[font]), height = kFonts[font].lineHeight;
    Lines lines;
    // Looks at the middle of each letter, so edges that are off by a few pixels don't matter.
    for (uint32_t y = height / 2; y < kScreenHeight; y += height) {
      std::string line;
      for (uint32_t x = width / 2; x < kScreenWidth; x += width) {
        const uint32_t pixel = pixels[y * kScreenWidth + x];
        // Full blue marks a letter, so the text has to be drawn in a color that keeps it, such as
        // white. The upper four bits of red and green are column and row: 'A' has red 0x18 and
        // green 0x28, which gives 32 + 1 + 2 * 16 = 65.
        line += (pixel & 0xFF) != 0xFF ? ' ' : char(' ' + (pixel >> 20 & 0xF) + (pixel >> 12 & 0xF) * 16);
      }
      // In a blank line nothing is found, and npos + 1 is 0, which empties it.
      line.resize(line.find_last_not_of(' ') + 1);
      lines.push_back(line);
    }
    while (!lines.empty() && lines.back().empty()) lines.pop_back();
    return lines;
  }

  const GameFiles files_;

 private:
  static constexpr int kFontBank = 7;

  static int LetterWidth(const FontEntry& font) { return font.pages ? font.advance / 2 : font.advance; }

  /// In the red and the green of a letter are its column and its row.
  static std::string MakeFonts() {
    constexpr int kColumns = 16, kRows = 15;
    std::vector<sample::TextureImage> textures;
    std::vector<sample::Picture> pictures;
    for (const FontEntry& font : {kFonts[4], kFonts[5]}) {
      const int width = font.cellWidth / 2, height = font.cellHeight;
      std::string texels;
      for (int y = kRows * height - 1; y >= 0; --y) {  // the lowest row first
        for (int x = 0; x < kColumns * width; ++x) {
          // The 8 puts each value in the middle of its sixteen, so a small rounding error while
          // drawing doesn't change the upper four bits. The highest column, 15, gives 0xF8.
          texels += {char(x / width * 16 + 8), char(y / height * 16 + 8), '\xFF', '\xFF'};
        }
      }
      // Both letter images of a font show the same texture. Its number is the size of the list, so
      // this has to come before the texture is added.
      pictures.insert(pictures.end(), 2, {uint32_t(textures.size()), 0, 0, 1, 1});
      textures.push_back({{{uint32_t(kColumns * width), uint32_t(kRows * height), texels}}});
    }
    // Signs reuse the letters' textures, so a cell of theirs shows two letters side by side.
    for (const uint32_t texture : {0, 1}) pictures.push_back({texture, 0, 0, 1, 1});  // of the signs
    return sample::MakeImageBank(textures, pictures);
  }

  static void MapLetters() {
    Vector<GlyphCodeRecord> records;
    for (uint16_t letter = ' '; letter <= '~'; ++letter) records.push_back({letter, letter});
    // Some characters share the cell of a plain letter, which is why the tests read "été" as "ete"
    // and a closing quotation mark as '"'.
    records.insert(records.end(), {{'"', u'”'}, {'e', u'é'}, {0x8140, u'\u3000'}, {1, u'\u0100'}, {0, 0}});
    sample::FileWriter writer(std::endian::big);
    writer.Add(records);
    const LoadedBytes bytes(writer.Finish());
    LoadedFile file("letters", bytes.Data(), bytes.Size());
    ASSERT_TRUE(TextCodeMapBuild(file));
  }

  static inline const Static<char[8]> bankName_;
};

}  // namespace title
