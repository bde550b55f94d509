// The pictures of 2D drawing.
#include "sample/data_block_writer.h"
#include "sample/dusk.h"
#include "sample/image_bank_writer.h"
#include "sample/jet.h"
#include "sample/lettering.h"
#include "sample/logo.h"
#include "sample/sample.h"

namespace sample {
namespace {

/// A bank in which every picture has a texture of its own.
class Bank {
 public:
  void Add(const Painting& painting) {
    const auto width = uint32_t(painting.Width()), height = uint32_t(painting.Height());
    pictures_.push_back({uint32_t(textures_.size()), 0, 0, float(width), float(height)});
    textures_.push_back({{{width, height, painting.Texels()}}});
  }
  /// Gives this number to the picture that was added last, and to all free ones before it.
  void Repeat(size_t lastNumber) { pictures_.resize(lastNumber + 1, pictures_.back()); }

  void Write(Folder& game, int number, const std::string& name) const {
    title::imageBankNames[number] = AddText(name);
    game.Write("data/" + name + ".bin", MakeImageBank(textures_, pictures_));
  }

 private:
  std::vector<TextureImage> textures_;
  std::vector<Picture> pictures_;
};

Painting PaintPlain() {
  return {8, 8, [](float, float) -> Painting::Pixel { return {{50, 50, 50}}; }};
}

Painting PaintFigure(char digit) {
  constexpr float kScale = 0.36f, kMargin = 2;
  const std::string_view text(&digit, 1);
  return {int(TextWidth(text) * kScale + 2 * kMargin), int(kLetterHeight * kScale + 2 * kMargin),
          [&](float x, float y) -> Painting::Pixel {
            const float depth = DepthInText(text, (x - kMargin) / kScale, (y - kMargin) / kScale) * kScale;
            return {{50, 50, 50}, Ramp(-0.6f, 0.6f, depth)};
          }};
}

/// Figures for numbers, and a plain surface for bars and full-screen colors.
Bank MakeSharedBank() {
  Bank bank;
  for (char digit = '0'; digit <= '9'; ++digit) bank.Add(PaintFigure(digit));
  bank.Add(PaintPlain());
  bank.Repeat(991);
  return bank;
}

Bank MakeTitleBank() {
  Bank bank;
  for (const auto paint : {PaintDusk, PaintMist, PaintTrail, PaintLogo, PaintCutLogo, PaintGleam, PaintJet})
    bank.Add(paint());
  return bank;
}

const Step kPictures{"pictures", [](Folder& game) {
                       MakeSharedBank().Write(game, 2, "shared");
                       MakeTitleBank().Write(game, 10, "title");
                       Bank plain;
                       plain.Add(PaintPlain());
                       for (int number : {0, 1, 3, 4, 5, 6, 7, 8, 9, 11, 12}) plain.Write(game, number, "plain");
                       game.Write("data/draw2d.bin", MakeDataBlock({{"plain", 0x203DF}}));
                     }};

}  // namespace
}  // namespace sample
