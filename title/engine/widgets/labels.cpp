/*
 * Draws the headings and rows of menus, and runs the two labels around them, help and caption. A
 * label creates its sprite or panel when it opens, updates it each frame and destroys it when it
 * closes. Positions come from named places in the layouts, while text and color are read from
 * `content` at each draw, so an owner can change them while the label is open.
 */
#include "title/engine/widgets/labels.h"

#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/text/screen_captions.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"

namespace title {
namespace {

constexpr int kFont = 5;
constexpr int kHelpPanel = 9;

const Constant<const char*> kCaption{0x82001388, "caption"}, kCaptionPlace{0x8200139C, "n_caption_text"};
const Constant<const char*> kTextTopLeft{0x8200137C, "n_text_lt"};
const Constant<const char*> kHeadingPlace{0x82001788, "n_heading"}, kRowsMiddle{0x8200199C, "n_row_left"};
const Constant<float> kRowGap{0x82000F34, 2};

}  // namespace

void DrawMenuHeading(const MenuWidget& panel, uint32_t picture) {
  const SpriteNode* const place = panel.FindNode(kHeadingPlace);
  if (!place || !panel.IsOpen()) return;
  Draw2D({.image = picture, .position = *place, .flags = kDraw2DAnchorTop, .layer = kMenuTextLayer});
}

void DrawMenuRows(MenuWidget& panel, std::span<const Text> texts, int32_t cursor) {
  const SpriteNode* first = panel.FindNode(kTextTopLeft);
  const SpriteNode* middle = panel.FindNode(kRowsMiddle);
  if (!panel.IsOpen() || !first || !middle) return;
  TextSelectFont(kFont);
  TextSetLayer(kMenuTextLayer);
  const float height = TextGetLineHeight() + kRowGap;
  for (int32_t row = 0; row < int32_t(texts.size()); ++row) {
    // Rows are evenly spaced: with a height of 30, row 2 lies 60 below the first. A cursor outside
    // the texts marks no row.
    const float y = first->y + height * float(row);
    if (row == cursor) panel.PlaceHighlight(kMenuTextLayer, 0, y);
    TextSetPosition(middle->x, y);
    TextPrintById(texts[row], kCenteredText);
  }
}

bool HelpLabel::StepOpening() {
  frame_.Init();
  // `Init` resets the layer and the parts, so both are set after it and before `Open`.
  frame_.SetLayer(content.layer);
  frame_.ShowParts(content.hasFrame);
  frame_.Open(kHelpPanel);
  return true;
}

bool HelpLabel::StepRunning() {
  frame_.Update();
  // A label doesn't end by itself; its owner closes it.
  return false;
}

bool HelpLabel::StepClosing() {
  frame_.Destroy();
  return true;
}

void HelpLabel::Draw() {
  frame_.Draw();
  // With a frame, the text waits until the panel has opened. Without one there is nothing to wait
  // for.
  if (!content.hasFrame || frame_.IsOpen()) frame_.Print(content.text, content.layer + 1, content.color);
}

bool CaptionLabel::StepOpening() {
  SpriteAnimCreatePlay(frame_, kLayoutCaption, kCaption, kSpriteIdle, float(content.layer));
  SpriteAnimSetLoop(frame_, true);
  return true;
}

bool CaptionLabel::StepRunning() {
  SpriteAnimUpdate(frame_);
  return false;
}

bool CaptionLabel::StepClosing() {
  SpriteAnimDestroy(frame_);
  return true;
}

void CaptionLabel::Draw() {
  SpriteAnimDraw(frame_);
  DrawCaption(SpriteAnimFindNodePos(frame_, kCaptionPlace), content.text, float(content.layer + 1));
}

}  // namespace title
