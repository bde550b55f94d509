/*
 * Shows the pictures that the player has unlocked in a grid, and marks those he hasn't looked at
 * yet. Opening congratulates him if the collection is complete and part of it is new; closing
 * marks all as seen and saves. The marks therefore last for the whole visit, and the notice
 * doesn't return on the next one.
 */
#include "title/game/awards/gallery.h"

#include "title/engine/sprites/pictures.h"
#include "title/engine/text/texts.h"
#include "title/engine/widgets/picture_grid.h"
#include "title/game/awards/unlocks.h"
#include "title/game/saves/profile.h"

namespace title {
namespace {

constexpr int kPanel = 26;
constexpr int32_t kRows = 3, kColumns = 10;
// Item numbers are used directly as indexes into kPictureItems, so each number needs an entry,
// even the two without an item.
static_assert(std::size(kPictureItems) == kItemCount);
// Gives the item at each place. The numbers 9 and 26 are left out, the same two that the unlocks
// leave out.
constexpr int kItems[kRows][kColumns] = {{0, 1, 2, 3, 4, 5, 6, 7, 8, 18},
                                         {25, 31, 15, 22, 28, 16, 23, 29, 17, 24},
                                         {30, 14, 21, 27, 13, 20, 19, 10, 11, 12}};

class Gallery : public PictureGrid {
 public:
  Gallery() : PictureGrid(kPanel, kMenuLayer + 1) {}

 private:
  bool StepOpening() override {
    PictureGrid::StepOpening();
    rows = {.last = kRows - 1, .wraps = true};
    columns = {.last = kColumns - 1, .wraps = true};
    if (const PlayRecord& record = OptGetBlock308(); UnlockIsNew(record) && UnlockAllSet(record)) {
      ShowNotice(kTextHasAllPictures);
      ProfileSetAwardBit(ConsoleAward::Gallery);
    }
    return true;
  }

  bool StepRunning() override {
    const bool hasEnded = PictureGrid::StepRunning();
    SetHelpText(TakesInput() ? kTextGalleryPicturesHelp : kNoText);
    SetCaptionText(TakesInput() ? kTextButtonsBack : kNoText);
    return hasEnded;
  }

  bool StepClosing() override {
    // Without new items the record stays as it is and nothing is saved.
    if (PlayRecord record = OptGetBlock308(); UnlockIsNew(record)) {
      record.seenItems = record.items;
      OptSetBlock308(record);
      ProfileSaveAll(true);
    }
    return PictureGrid::StepClosing();
  }

  bool OnColumn(int direction) override {
    if (guest::kRelease == guest::Release::Original) GoOnInRow(direction);
    return PictureGrid::OnColumn(direction);
  }

  void Draw() override {
    PictureGrid::Draw();
    // Cursor, pictures and text wait until the panel is open.
    if (!panel_.IsOpen()) return;
    const Cells cells{kItemsNode, {+kItemStep, +kItemRowStep}};
    DrawCursor(PlaceOf(cells, rows.cursor, columns.cursor));
    const PlayRecord& record = OptGetBlock308();
    for (int32_t row = 0; row < kRows; ++row) {
      for (int32_t column = 0; column < kColumns; ++column) {
        const int item = kItems[row][column];
        if (UnlockIsSet(record, item)) {
          DrawPicture(kPictureItems[item], PlaceOf(cells, row, column), UnlockIsNew(record, item));
        }
      }
    }
    // Texts are numbered by place, not by item: row 1, column 2 takes text 12 after the first,
    // though its item is 15. The text appears for a locked picture too.
    DrawPanelText(panel_, kTextGalleryPictures + kColumns * rows.cursor + columns.cursor, TextLayer());
  }
};

Gallery gallery;

}  // namespace

bool GalleryScreenOpen() { return gallery.Open(); }
void GalleryScreenClose() { gallery.Close(); }
bool GalleryScreenIsRunning() { return gallery.IsRunning(); }

}  // namespace title
