#include "sample/pictures.h"

#include <imgui.h>

#include "sample/data_block_writer.h"
#include "sample/dusk.h"
#include "sample/image_bank_writer.h"
#include "sample/jet.h"
#include "sample/lettering.h"
#include "sample/logo.h"
#include "sample/sample.h"
#include "sample/screen_parts.h"

namespace sample {
namespace {

constexpr float kCharacterSize = 39;  ///< three times the size that the font is drawn for

class Bank {
 public:
  void Add(const Painting& painting) { pictures_.push_back(AddTexture(painting)); }
  /// From the space to the tilde.
  void AddCharacters();
  void Replace(size_t number, const Painting& painting) { pictures_[number] = AddTexture(painting); }
  /// Gives the picture that was added last to all numbers up to this one.
  void Repeat(size_t lastNumber) { pictures_.resize(lastNumber + 1, pictures_.back()); }

  void Write(Folder& game, int number, const std::string& name) const {
    title::imageBankNames[number] = AddText(name);
    game.Write("data/" + name + ".bin", MakeImageBank(textures_, pictures_));
  }

 private:
  Picture AddTexture(const Painting& painting) {
    const auto width = uint32_t(painting.Width()), height = uint32_t(painting.Height());
    textures_.push_back({{{width, height, painting.Texels()}}});
    return {uint32_t(textures_.size() - 1), 0, 0, float(width), float(height)};
  }

  std::vector<TextureImage> textures_;
  std::vector<Picture> pictures_;
};

void Bank::AddCharacters() {
  static constexpr ImWchar kCharacters[] = {' ', '~', 0};
  ImFontAtlas atlas;
  atlas.Flags = ImFontAtlasFlags_NoMouseCursors | ImFontAtlasFlags_NoBakedLines;
  atlas.TexDesiredWidth = 512;
  ImFontConfig config;
  config.SizePixels = kCharacterSize;
  config.OversampleH = 1;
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
    pictures_.push_back({uint32_t(textures_.size()), glyph.U0 * width, glyph.V0 * height, (glyph.U1 - glyph.U0) * width,
                         (glyph.V1 - glyph.V0) * height});
  }
  textures_.push_back({{{uint32_t(width), uint32_t(height), texels}}});
}

/// White, with soft edges.
Painting PaintPanel() {
  constexpr int kSize = 64, kEdge = 8;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            return {kWhite, std::min({x, y, kSize - x, kSize - y}) / kEdge};
          }};
}

Painting PaintWipe() {
  constexpr int kSize = 16;
  return {kSize, kSize, [](float x, float) -> Painting::Pixel {
            return {kWhite, Ramp(kSize * 0.7f, kSize * 0.3f, x)};
          }};
}

Painting PaintPlain() {
  return {8, 8, [](float, float) -> Painting::Pixel { return {kWhite}; }};
}

Painting PaintFigure(char digit) {
  constexpr float kScale = 0.36f, kMargin = 2;
  const std::string_view text(&digit, 1);
  return {int(TextWidth(text) * kScale + 2 * kMargin), int(kLetterHeight * kScale + 2 * kMargin),
          [&](float x, float y) -> Painting::Pixel {
            const float depth = DepthInText(text, (x - kMargin) / kScale, (y - kMargin) / kScale) * kScale;
            return {kWhite, Ramp(-0.6f, 0.6f, depth)};
          }};
}

Bank MakeTitleBank() {
  Bank bank;
  for (const auto paint :
       {PaintDusk, PaintMist, PaintTrail, PaintLogo, PaintCutLogo, PaintGleam, PaintJet, PaintWipe, PaintPanel}) {
    bank.Add(paint());
  }
  return bank;
}

/// In all banks but the title's: a panel, and in some the characters.
Bank MakePanelBank(int number) {
  Bank bank;
  bank.Add(PaintPanel());
  if (number == kScoreBank || number == kNameEntryBank) bank.AddCharacters();
  if (number == kScoreBank) {
    for (char digit = '0'; digit <= '9'; ++digit) {
      bank.Replace(CharacterPicture(kScoreBank, digit) & 0xFFFF, PaintFigure(digit));
    }
    bank.Add(PaintPlain());
    bank.Repeat(kPlainPicture & 0xFFFF);
  }
  for (const Painting& part : ScreenParts(number).Paint()) bank.Add(part);
  return bank;
}

const Step kPictures{"pictures", [](Folder& game) {
                       const Bank title = MakeTitleBank();
                       for (int i = 0; i < title::kImageBankCount; ++i) {
                         const Bank bank = i == kTitleBank || i == kShowBank ? title : MakePanelBank(i);
                         bank.Write(game, i, "pictures" + std::to_string(i));
                       }
                       game.Write("data/draw2d.bin", MakeIndexedBlock({{"plain", kPlainPicture}}, true));
                     }};

}  // namespace
}  // namespace sample
