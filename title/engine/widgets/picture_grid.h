// A menu whose player looks through pictures in rows and columns. New ones are marked, and a notice tells him when he
// has got them all.
#pragma once

#include "title/engine/widgets/list_screen.h"

namespace title {

/// What marks a new picture, in kLayoutNewMarks, and how far below its middle.
inline const SpriteLabel kNewMark{0x820018A0, "new_award"};
inline const Constant<float> kNewMarkY{0x82001C30, 20};

class PictureGrid : public ListScreen {
 public:
  /// The first cell lies at a place of the panel.
  struct Cells {
    const char* place;
    Vec2 size;
  };

 protected:
  PictureGrid(int panel, int layer) : kind_(panel), layer_(layer) {}

  bool StepOpening() override;
  bool StepRunning() override;
  bool StepClosing() override;
  void Draw() override;

  void OnCancel(int pad) override;
  /// For OnColumn: a cursor that has come round goes on in the next row, or in the one before.
  void GoOnInRow(int direction);
  /// Starts its closing.
  virtual void Dismiss();
  /// Whether the player can choose: the menu isn't closing, and there is no notice.
  bool TakesInput() const { return !IsClosing() && noticeFrames_ < 0; }

  /// For StepOpening. It stays for some seconds, or until the player confirms it.
  void ShowNotice(int32_t text);

  Vec2 PlaceOf(const Cells& cells, int32_t row, int32_t column) const;
  void DrawPicture(uint32_t image, const Vec2& place, bool isNew);
  void DrawCursor(const Vec2& place);
  int TextLayer() const { return layer_ + 1; }

  MenuWidget panel_;

 private:
  int kind_, layer_;
  MenuWidget notice_;
  int32_t noticeText_ = kNoText, noticeFrames_ = -1;
  Sprite newMark_, cursor_;
};

/// Centers a text in a panel that has nothing else.
void DrawPanelText(const MenuWidget& panel, int32_t text, int layer);

}  // namespace title
