/*
 * Runs a screen that has a panel of pictures and a notice that can lie over it. A running step
 * updates panels and sprites first; then it waits for the panels to close, counts the notice down,
 * or handles input. The sign of noticeFrames_ decides between the last two: below 0 there is no
 * notice. PlaceOf turns a cell into a point for DrawPicture and DrawCursor, which use one sprite
 * again for each cell they mark.
 */
#include "title/engine/widgets/picture_grid.h"

#include "title/engine/input/pad.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"

namespace title {
namespace {

constexpr int kNoticePanel = 25, kNoticeFont = 5;
constexpr int kNoticeAbove = 3;  // layers
constexpr int32_t kNoticeFrames = 300;
constexpr uint32_t kDarkness = 0xC0000000;

const Constant<const char*> kCursor{0x820018B0, "cursor"};
const Constant<const char*> kTextTopLeft{0x8200137C, "n_text_lt"}, kTextBottomRight{0x820013B0, "n_text_rb"};

}  // namespace

bool PictureGrid::StepOpening() {
  ListScreen::StepOpening();
  for (MenuWidget* panel : {&panel_, &notice_}) panel->Init();
  panel_.SetLayer(layer_);
  panel_.Open(kind_);
  SpriteAnimCreateWithAnim(newMark_, kLayoutNewMarks, kNewMark, float(TextLayer()));
  SpriteAnimSetLoop(newMark_, true);
  SpriteAnimOpen(cursor_, kLayoutGridCursor, kCursor, float(TextLayer()));
  noticeFrames_ = -1;
  return true;
}

// Has to come after PictureGrid::StepOpening, which initializes the notice and puts its counter
// back to -1.
void PictureGrid::ShowNotice(int32_t text) {
  noticeText_ = text;
  noticeFrames_ = kNoticeFrames;
  notice_.SetLayer(layer_ + kNoticeAbove);
  notice_.Open(kNoticePanel);
  SndPlay(kSoundComplete);
}

bool PictureGrid::StepRunning() {
  panel_.Update();
  notice_.Update();
  SpriteAnimUpdate(newMark_);
  SpriteAnimUpdate(cursor_);
  if (IsClosing()) return HasClosed({&panel_, &notice_});
  if (noticeFrames_ < 0) {
    HandleInput();
    return false;
  }
  // Confirming puts the counter at 0, so the next line takes it to -1 and ends the notice in the
  // same step. Left alone it goes from 300 to -1 in 301 steps. Where Close returns false, the
  // panel is destroyed at once.
  if (PadFindDecide() >= 0) noticeFrames_ = 0;
  if (--noticeFrames_ < 0 && !notice_.Close()) notice_.Destroy();
  return false;
}

bool PictureGrid::StepClosing() {
  panel_.Destroy();
  notice_.Destroy();
  SpriteAnimDestroy(newMark_);
  SpriteAnimDestroy(cursor_);
  return ListScreen::StepClosing();
}

// The sprites are cleared at once, while StepRunning goes on updating both panels until HasClosed
// says that they are done.
void PictureGrid::Dismiss() {
  BeginClosing({&panel_, &notice_});
  SpriteAnimClear(newMark_);
  SpriteAnimClear(cursor_);
}

void PictureGrid::OnCancel(int pad) {
  ListScreen::OnCancel(pad);
  Dismiss();
}

void PictureGrid::GoOnInRow(int direction) {
  // Expects the column to have moved already: going right it has come round when it is at 0, going
  // left when it is at the last one.
  if (columns.cursor != (direction < 0 ? columns.last : 0)) return;
  const int32_t count = rows.last + 1;
  // Adding the count keeps the sum from falling below 0: from row 0 of 4 going back it is (0 - 1 +
  // 4) % 4, which is row 3.
  rows.cursor = (rows.cursor + direction + count) % count;
}

void PictureGrid::Draw() {
  panel_.Draw();
  notice_.Draw();
  if (!notice_.IsOpen()) return;
  // The layers decide what covers what: in a menu on layer 4 the darkness is on 6, the notice on 7
  // and its text on 8.
  Draw2DFullScreen(kDarkness, float(layer_ + kNoticeAbove - 1));
  DrawPanelText(notice_, noticeText_, layer_ + kNoticeAbove + 1);
}

Vec2 PictureGrid::PlaceOf(const Cells& cells, int32_t row, int32_t column) const {
  const SpriteNode* first = panel_.FindNode(cells.place);
  return Vec2{cells.size.x * float(column), cells.size.y * float(row)} + (first ? Vec2{first->x, first->y} : Vec2{});
}

void PictureGrid::DrawPicture(uint32_t image, const Vec2& place, bool isNew) {
  Draw2D({.image = image, .position = {place.x, place.y, 0}, .flags = kDraw2DAnchorCenter, .layer = TextLayer()});
  if (!isNew) return;
  SpriteAnimSetPosition(newMark_, {place.x, place.y + kNewMarkY, 0});
  SpriteAnimDraw(newMark_);
}

void PictureGrid::DrawCursor(const Vec2& place) {
  SpriteAnimSetPosition(cursor_, {place.x, place.y, 0});
  SpriteAnimDraw(cursor_);
}

void DrawPanelText(const MenuWidget& panel, int32_t text, int layer) {
  const char* words = StrGetById(text);
  const SpriteNode* topLeft = panel.FindNode(kTextTopLeft);
  const SpriteNode* bottomRight = panel.FindNode(kTextBottomRight);
  if (!words || !topLeft || !bottomRight) return;
  TextSelectFont(kNoticeFont);
  const float height = TextGetHeight(words, bottomRight->x - topLeft->x);
  // A text 40 high between 100 and 200 begins at 130 and ends at 170.
  const float top = (topLeft->y + bottomRight->y - height) / 2;
  TextSetPositionFromRect(ToInt(topLeft->x), ToInt(top), ToInt(bottomRight->x), ToInt(top + height));
  TextSetMode(kTextCentered);
  TextSetLayer(float(layer));
  TextPrintf("%s", words);
}

}  // namespace title
