#include "sample/pictures.h"

#include "sample/data_block_writer.h"
#include "sample/dusk.h"
#include "sample/fonts.h"
#include "sample/image_bank_writer.h"
#include "sample/jet.h"
#include "sample/lettering.h"
#include "sample/logo.h"
#include "sample/sample.h"
#include "sample/screen_parts.h"

namespace sample {
namespace {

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
  const uint32_t texture = AddTexture(PaintCharacters()).texture;
  for (int i = 0; i <= '~' - ' '; ++i) {
    pictures_.push_back({texture, float(i % 16 * kCharacterWidth), float(i / 16 * kCharacterHeight), kCharacterWidth,
                         kCharacterHeight});
  }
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

/// Digits stand 24 pixels apart, so they are narrow.
Painting PaintFigure(char digit) {
  constexpr float kScaleX = 0.235f, kScaleY = 0.34f, kMargin = 2;
  const std::string_view text(&digit, 1);
  return {int(TextWidth(text) * kScaleX + 2 * kMargin), int(kLetterHeight * kScaleY + 2 * kMargin),
          [&](float x, float y) -> Painting::Pixel {
            return {kWhite, Ramp(-2, 2, DepthInText(text, (x - kMargin) / kScaleX, (y - kMargin) / kScaleY))};
          }};
}

/// White letters with a dark rim, to be read over anything.
Painting PaintCaption(std::string_view text) {
  constexpr float kScale = 0.3f, kRim = 14;
  return {int((TextWidth(text) + 2 * kRim) * kScale), int((kLetterHeight + 2 * kRim) * kScale),
          [=](float x, float y) -> Painting::Pixel {
            const float depth = DepthInText(text, x / kScale - kRim, y / kScale - kRim);
            return {Mix(Light{}, kWhite, Ramp(-2, 2, depth)), Ramp(-kRim, -2, depth)};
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

Bank MakeFontBank() {
  Bank bank;
  for (const Painting& picture : PaintFonts()) bank.Add(picture);
  return bank;
}

/// In all other banks: a panel, and in some the characters.
Bank MakePanelBank(int number) {
  Bank bank;
  bank.Add(PaintPanel());
  if (number == kScoreBank || number == kNameEntryBank) bank.AddCharacters();
  if (number == kScoreBank) {
    bank.Add(PaintPlain());
    bank.Repeat(kPlainPicture & 0xFFFF);
    size_t caption = kFirstCall & 0xFFFF;
    for (const char* text : {"PRESS START", "PRESS START", "CREDITS", "FREE PLAY"}) {
      bank.Replace(caption++, PaintCaption(text));
    }
    for (char digit = '0'; digit <= '9'; ++digit) {
      bank.Replace(CharacterPicture(kScoreBank, digit) & 0xFFFF, PaintFigure(digit));
      bank.Replace((kContinueFigures & 0xFFFF) + digit - '0', PaintFigure(digit));
    }
  }
  for (const Painting& part : ScreenParts(number).Paint()) bank.Add(part);
  return bank;
}

Bank MakeBank(int number, const Bank& titleBank) {
  if (number == kTitleBank || number == kShowBank) return titleBank;
  return number == kFontBank ? MakeFontBank() : MakePanelBank(number);
}

const Step kPictures{"pictures", [](Folder& game) {
                       const Bank titleBank = MakeTitleBank();
                       for (int i = 0; i < title::kImageBankCount; ++i) {
                         MakeBank(i, titleBank).Write(game, i, "pictures" + std::to_string(i));
                       }
                       game.Write("data/draw2d.bin", MakeIndexedBlock({{"plain", kPlainPicture}}, true));
                     }};

}  // namespace
}  // namespace sample
