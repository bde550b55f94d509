/*
 * Plays a menu panel through its opening, idle and closing animations and draws a highlight bar
 * over a row. `Open` and `Close` only record a request; `Update` carries it out and moves on when
 * an animation has finished, so it must run each frame. `Init` comes before everything else, and
 * the setters after it, since it resets what they set. The highlight lasts for one `Draw` and has
 * to be placed again for the next.
 */
#include "title/engine/widgets/menu_widget.h"

#include <algorithm>

#include "title/engine/found/data_check.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/text/strings.h"
#include "title/engine/text/text.h"

namespace title {
namespace {

const DataCheck kCheck{[] {
  for (const WidgetKind& kind : widgetKinds) KeepText(kind.animation);
}};

constexpr int kUsualLayer = 12, kFont = 5;

const Constant<const char*> kHighlights[] = {
    {0x8200129C, "highlight_0"}, {0x82001290, "highlight_1"}, {0x82001284, "highlight_2"}, {0x82001278, "highlight_3"}};
const Constant<const char*> kHighlightNode{0x820012A8, "n_highlight_x"};
const Constant<const char*> kTextTopLeft{0x8200137C, "n_text_lt"}, kTextBottomRight{0x820013B0, "n_text_rb"};

}  // namespace

void MenuWidget::Init() {
  state_ = State::Closed;
  layer_ = kUsualLayer;
  showsParts_ = true;
  SpriteAnimCreate(panel_);
  SpriteAnimCreateWithAnim(highlight_, kLayoutHighlight, kHighlights[0], float(layer_ + 1));
  SpriteAnimSetLoop(highlight_, true);
  SpriteAnimSetPartHidden(highlight_, nullptr, true);
  highlightAnimation_ = 0;
}

void MenuWidget::Destroy() {
  SpriteAnimDestroy(panel_);
  SpriteAnimDestroy(highlight_);
  // Counts as closed at once, without the closing animation, so nobody waits for it.
  state_ = State::Closed;
}

bool MenuWidget::Open(int kind, bool isReturn) {
  if (!IsClosed()) return false;
  kind_ = kind;
  isReturn_ = isReturn;
  state_ = State::OpenRequested;
  return true;
}

bool MenuWidget::Close() {
  // Also refuses while the panel is still opening, so a caller has to ask again or destroy it.
  if (!IsOpen()) return false;
  state_ = State::CloseRequested;
  return true;
}

void MenuWidget::ShowPanel(const SpriteSegment& segment, uint32_t flags) {
  const WidgetKind& kind = widgetKinds[kind_];
  SpriteAnimSetup(panel_, {.flags = flags, .layout = kind.layout, .layer = float(layer_)});
  SpriteAnimSetAnim(panel_, kind.animation);
  SpriteAnimPlaySegment(panel_, segment);
  // Setting the sprite up anew is followed by hiding its parts each time, so the choice holds for
  // opening, idle and closing alike.
  SpriteAnimSetPartHidden(panel_, nullptr, !showsParts_);
}

bool MenuWidget::Update() {
  // The sprites advance before the state is looked at, so an animation started below takes its
  // first step in the next call.
  SpriteAnimUpdate(panel_);
  SpriteAnimUpdate(highlight_);
  switch (state_) {
    case State::OpenRequested:
      // For a return the closing animation is played backwards, from its end to its start.
      ShowPanel(isReturn_ ? SpriteSegment{kSpriteClosing.end, kSpriteClosing.start} : kSpriteOpening);
      state_ = State::Opening;
      break;
    case State::Opening:
      if (!SpriteAnimIsFinished(panel_)) break;
      ShowPanel(kSpriteIdle, kSpriteLoops);
      state_ = State::Open;
      break;
    case State::CloseRequested:
      ShowPanel(kSpriteClosing);
      state_ = State::Closing;
      break;
    case State::Closing:
      if (!SpriteAnimIsFinished(panel_)) break;
      SpriteAnimClear(panel_);
      state_ = State::Closed;
      break;
    case State::Open:
    case State::Closed:
      break;
  }
  // Already false in the call that finishes the closing.
  return !IsClosed();
}

void MenuWidget::Draw() {
  SpriteAnimDraw(panel_);
  SpriteAnimDraw(highlight_);
  SpriteAnimSetPartHidden(highlight_, nullptr, true);
}

void MenuWidget::PlaceHighlight(int layer, int animation, float y) {
  const SpriteNode* place = IsOpen() ? FindNode(kHighlightNode) : nullptr;
  if (!place) return;
  // There are four highlights, so 7 becomes 3 and -2 becomes 0.
  animation = std::clamp(animation, 0, int(std::size(kHighlights)) - 1);
  // Set only on a change, so that placing the same bar each frame doesn't set its animation again.
  if (animation != highlightAnimation_) SpriteAnimSetAnim(highlight_, kHighlights[animation]);
  highlightAnimation_ = animation;
  // The panel gives only x; the row's y comes from the caller.
  SpriteAnimSetPosition(highlight_, {place->x, y, 0});
  SpriteAnimSetLayer(highlight_, float(layer));
  SpriteAnimSetPartHidden(highlight_, nullptr, false);
}

bool MenuWidget::Print(int32_t text, int layer, uint32_t color) const {
  // Needs both corners of the text box but not an open panel, so a caller that wants to wait for
  // the opening checks `IsOpen` itself, as `HelpLabel` does.
  const SpriteNode *topLeft = FindNode(kTextTopLeft), *bottomRight = FindNode(kTextBottomRight);
  if (!topLeft || !bottomRight) return false;
  TextSelectFont(kFont);
  TextSetColor(color);
  TextSetPositionFromRect(ToInt(topLeft->x), ToInt(topLeft->y), ToInt(bottomRight->x), ToInt(bottomRight->y));
  TextSetLayer(float(layer));
  TextPrintById(text);
  return true;
}

}  // namespace title
