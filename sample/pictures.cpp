#include "sample/pictures.h"

#include <imgui.h>

#include <algorithm>

#include "sample/image_bank_writer.h"
#include "sample/sample.h"

namespace sample {
namespace {

constexpr int kSize = 64;
constexpr float kCharacterSize = 39;  ///< three times the size that the font is drawn for

struct Bank {
  std::vector<TextureImage> textures;
  std::vector<Picture> pictures;
};

/// White, with soft edges.
void AddPanel(Bank& bank) {
  constexpr int kEdge = 8;
  std::string texels;
  for (int y = 0; y < kSize; ++y) {
    for (int x = 0; x < kSize; ++x) {
      const int distance = std::min({x, y, kSize - 1 - x, kSize - 1 - y, kEdge});
      texels += {'\xFF', '\xFF', '\xFF', static_cast<char>(distance * 255 / kEdge)};
    }
  }
  bank.pictures.push_back({uint32_t(bank.textures.size()), 0, 0, kSize, kSize});
  bank.textures.push_back({{{kSize, kSize, texels}}});
}

/// From the space to the tilde.
void AddCharacters(Bank& bank) {
  static constexpr ImWchar kCharacters[] = {' ', '~', 0};
  ImFontAtlas atlas;
  atlas.Flags = ImFontAtlasFlags_NoMouseCursors | ImFontAtlasFlags_NoBakedLines;
  atlas.TexDesiredWidth = 512;
  ImFontConfig config;
  config.SizePixels = kCharacterSize;
  config.GlyphRanges = kCharacters;
  const ImFont* font = atlas.AddFontDefault(&config);
  unsigned char* alphas;
  int width, height;
  atlas.GetTexDataAsAlpha8(&alphas, &width, &height);

  std::string texels;
  for (int y = height - 1; y >= 0; --y) {
    for (int x = 0; x < width; ++x) texels += {'\xFF', '\xFF', '\xFF', static_cast<char>(alphas[y * width + x])};
  }
  for (char character = ' '; character <= '~'; ++character) {
    const ImFontGlyph& glyph = *font->FindGlyph(character);
    bank.pictures.push_back({uint32_t(bank.textures.size()), glyph.U0 * width, glyph.V0 * height,
                             (glyph.U1 - glyph.U0) * width, (glyph.V1 - glyph.V0) * height});
  }
  bank.textures.push_back({{{uint32_t(width), uint32_t(height), texels}}});
}

const Step kPictures{"pictures", [](Folder& game) {
                       for (int i = 0; i < title::kImageBankCount; ++i) {
                         Bank bank;
                         AddPanel(bank);
                         if (i == kScoreBank || i == kNameEntryBank) AddCharacters(bank);
                         const std::string name = "pictures" + std::to_string(i);
                         title::imageBankNames[i] = AddText(name);
                         game.Write("data/" + name + ".bin", MakeImageBank(bank.textures, bank.pictures));
                       }
                     }};

}  // namespace
}  // namespace sample
