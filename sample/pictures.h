// The pictures of the sample game's banks.
#pragma once

#include "sample/painting.h"
#include "sample/sample.h"
#include "title/engine/sprites/pictures.h"

namespace sample {

constexpr int kScoreBank = 2, kShowBank = 4, kNameEntryBank = 8, kDemoBank = 9, kTitleBank = 10;

/// The id of a picture that only layouts of the sample show. The bank has to be loaded while they do. Each name is
/// painted once.
int32_t PictureOf(int bank, const std::string& name, const std::function<Painting()>& paint);

/// Pictures that the title knows by numbers, as those of title/engine/sprites/pictures.h. A painting can hold several
/// in cells, 16 in a row.
struct NumberedPicture {
  std::function<Painting()> paint;
  int count = 1;
  int cellWidth = 0, cellHeight = 0;
};
using Pictures = Parts<NumberedPicture>;
/// The id of all of the painting that begins with this picture.
int32_t TextureOf(int32_t picture);
/// The file of a bank that has these only.
std::string MakeNumberedBank(int number);

constexpr int32_t kPanelPicture = 0x20000;  ///< white, 64 x 64, with soft edges

/// A ball of fire that burns out, in frames of this size.
Painting PaintFire(int columns, int rows, int frameSize);

/// The picture of a character in the banks of the scores and of the name entry.
constexpr int32_t CharacterPicture(int bank, char character) { return bank << 16 | (1 + character - ' '); }

}  // namespace sample
