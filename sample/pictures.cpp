/*
 * Paints pictures and packs them into one file for each bank. Those with numbers are registered in
 * Pictures and have fixed places; those that layouts name come through PictureOf, which hands out
 * ids before any bank is made. TextureBehind therefore counts ahead in the order in which
 * PictureBank will add its textures, and the two must agree. All names have to be asked for before
 * the banks are written.
 */
#include "sample/pictures.h"

#include "sample/screens/fonts.h"
#include "sample/screens/layouts.h"
#include "sample/screens/lettering.h"
#include "sample/writers/data_block_writer.h"
#include "sample/writers/image_bank_writer.h"
#include "title/engine/sprites/image_bank.h"

namespace sample {
namespace {

/// White, with soft edges.
Painting PaintPanel() {
  constexpr int kSize = 64, kEdge = 8;
  return {kSize, kSize, [](float x, float y) -> Painting::Pixel {
            // The distance to the nearest edge, in eighths: full cover from 8 pixels inwards.
            // Texels cuts what is above 1.
            return {kWhite, std::min({x, y, kSize - x, kSize - y}) / kEdge};
          }};
}

Painting PaintPlain() {
  return {8, 8, [](float, float) -> Painting::Pixel { return {kWhite}; }};
}

/// White with a dark rim, to be read over anything.
Painting::Pixel Rimmed(float depth, float rim) {
  // Depth is negative outside the letters. With a rim of 9, cover begins at -9 and is full from
  // -5.4, while black turns white between -2 and 2.
  return {Mix(Light{}, kWhite, Ramp(-2, 2, depth)), Ramp(-rim, -0.6f * rim, depth)};
}

/// Digits stand 24 pixels apart, so they are narrow.
constexpr int kFigureWidth = 30, kFigureHeight = 38;
Painting PaintFigures() {
  constexpr float kScaleX = 0.235f, kScaleY = 0.34f, kMargin = 2;
  return {10 * kFigureWidth, kFigureHeight, [](float x, float y) -> Painting::Pixel {
            // Each digit is drawn alone in its own cell: x = 95 is in cell 3, whose digit begins
            // at 92.
            const int figure = int(x) / kFigureWidth;
            const char digit = char('0' + figure);
            const float left = float(figure * kFigureWidth) + kMargin;
            return Rimmed(DepthInText({&digit, 1}, (x - left) / kScaleX, (y - kMargin) / kScaleY), 9);
          }};
}

Painting PaintCaption(std::string_view text) {
  constexpr float kRim = 14;
  return PaintLetters(text, 0.3f, kRim, [](float depth, float) { return Rimmed(depth, kRim); });
}
// Keeps the pointer and paints later, so the text has to live on, as literals do.
std::function<Painting()> Caption(const char* text) {
  return [text] { return PaintCaption(text); };
}

const NumberedPicture kCharacters{PaintCharacters, '~' - ' ' + 1, kCharacterWidth, kCharacterHeight};
const NumberedPicture kFigures{PaintFigures, 10, kFigureWidth, kFigureHeight};

// The characters of the score bank fill the numbers 1 to 95, and the digits are 17 to 26 among
// them. Banks are filled from the lowest number up, so the narrow figures replace the digits of
// the first painting.
const Pictures kPictures{
    {title::kPicturePlain, {PaintPlain}},
    {CharacterPicture(kScoreBank, ' '), kCharacters},
    {CharacterPicture(kScoreBank, '0'), kFigures},
    {title::kPictureDigits[0], kFigures},
    {CharacterPicture(kNameEntryBank, ' '), kCharacters},
    {title::kPictureContinueCall, {Caption("PRESS START")}},
    {title::kPictureStartCall, {Caption("PRESS START")}},
    {title::kPictureCredits, {Caption("CREDITS")}},
    {title::kPictureFreePlay, {Caption("FREE PLAY")}},
};

// What PictureOf was asked for: the paintings, and by their banks the names of those that are shown.
std::map<std::string, Painting> paintings;
std::map<int, std::vector<std::string>> shownPictures;

/// The id of the texture that follows those of a bank's lower numbers. Each painting is a texture: first the two that
/// all banks have, then those with numbers.
int32_t TextureBehind(int bank, int32_t number) {
  // The two are those that the constructor of PictureBank adds. With three lower numbers in bank
  // 2, the id is 0x80020005.
  constexpr uint32_t kWholeTexture = 0x80000000, kCommonTextures = 2;
  const auto& all = Pictures::All();
  const auto lower = std::distance(all.lower_bound(bank << 16), all.lower_bound(number));
  return int32_t(kWholeTexture | uint32_t(bank << 16) | (kCommonTextures + uint32_t(lower)));
}

class PictureBank {
 public:
  // The panel becomes texture and picture 0, plain becomes texture 1. AddTexture already needs
  // textures_ here, so that has to be declared before the other two.
  PictureBank() : pictures_{AddTexture(PaintPanel())}, plain_(AddTexture(PaintPlain())) {}

  void Add(int32_t number, const NumberedPicture& picture) {
    const Picture whole = AddTexture(picture.paint());
    if (!picture.cellWidth) Place(number) = whole;
    for (int i = 0; picture.cellWidth && i < picture.count; ++i) {
      const float width = float(picture.cellWidth), height = float(picture.cellHeight);
      // Cell 17 is the second one in the second row.
      Place(number + i) = {whole.texture, float(i % 16) * width, float(i / 16) * height, width, height};
    }
  }
  Picture AddTexture(const Painting& painting) {
    const auto width = uint32_t(painting.Width()), height = uint32_t(painting.Height());
    textures_.push_back(WithoutNeedlessAlpha({{{width, height, painting.Texels()}}}));
    return {uint32_t(textures_.size() - 1), 0, 0, float(width), float(height)};
  }
  std::string Make() const { return MakeImageBank(textures_, pictures_); }

 private:
  /// Numbers that nobody uses are plain.
  Picture& Place(int32_t number) {
    // The gap up to the number is filled as well: if picture 20 follows picture 0, then 1 to 19
    // are plain.
    if (number >= std::ssize(pictures_)) pictures_.resize(size_t(number) + 1, plain_);
    return pictures_[size_t(number)];
  }

  std::vector<TextureImage> textures_;
  std::vector<Picture> pictures_;
  Picture plain_;
};

PictureBank MakeNumberedPictures(int number) {
  PictureBank bank;
  for (const auto& [picture, source] : Pictures::All()) {
    if (picture >> 16 == number) bank.Add(picture & 0xFFFF, source);
  }
  return bank;
}

PictureBank MakeBank(int number) {
  PictureBank bank = MakeNumberedPictures(number);
  // Behind those with numbers and in the order of asking, as PictureOf has counted them.
  for (const std::string& name : shownPictures[number]) bank.AddTexture(paintings.at(name));
  return bank;
}

const Step kPictureStep{"pictures", [](Folder& game) {
                          WriteSprites(game);  // first: its layouts ask for pictures
                          for (int i = 0; i < title::kImageBankCount; ++i) {
                            const std::string name = "pictures" + std::to_string(i);
                            title::imageBankNames[i] = AddText(name);
                            game.Write("data/" + name + ".bin", MakeBank(i).Make());
                          }
                          game.Write("data/draw2d.bin", MakeIndexedBlock({{"plain", title::kPicturePlain}}, false));
                        }};

}  // namespace

std::string MakeNumberedBank(int number) { return MakeNumberedPictures(number).Make(); }

int32_t PictureOf(int bank, const std::string& name, const std::function<Painting()>& paint) {
  // The name alone decides: if it is known, `paint` isn't called, even for another bank. Each bank
  // that shows the painting gets a texture of its own.
  if (!paintings.contains(name)) paintings.emplace(name, paint());
  std::vector<std::string>& shown = shownPictures[bank];
  const auto place = std::ranges::find(shown, name) - shown.begin();
  if (place == std::ssize(shown)) shown.push_back(name);
  // The first number of the next bank is above all of this one, so the count covers every numbered
  // painting here, and the named ones follow. A name that is asked for again gets the same id.
  return TextureBehind(bank, (bank + 1) << 16) + int32_t(place);
}

int32_t TextureOf(int32_t picture) { return TextureBehind(picture >> 16, picture); }

}  // namespace sample
