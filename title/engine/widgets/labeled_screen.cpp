/*
 * Shows a message or question box and takes the player's answer. `Show` or `Ask` fills the box
 * before it opens; `StepOpening` then measures the text and picks a panel, `StepRunning` reads the
 * pads until a decision closes that panel, and `StepClosing` destroys it. `box_.answer` follows
 * the cursor all the while, and `hasDecided_` makes it final.
 */
#include "title/engine/widgets/labeled_screen.h"

#include "title/engine/input/pad.h"
#include "title/engine/sound/sound.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/text/text.h"

namespace title {
namespace {

constexpr int kFont = 5;
constexpr int kLayer = 15;
constexpr int kPanels[] = {1, 4, 7};  // by size; the ones with a choice follow them

const Constant<const char*> kAnyPanel{0x82001144, "msg_window"};
const Constant<const char*> kTextTopLeft{0x8200137C, "n_text_lt"}, kTextBottomRight{0x820013B0, "n_text_rb"};
const Constant<float> kSmallHeight{0x820013FC, 80}, kMediumHeight{0x820013F8, 170};

/// All panels have the same room from left to right. It is known once one is drawn.
float MeasureWidth() {
  Sprite panel;
  SpriteAnimCreateWithAnim(panel, kLayoutPanels, kAnyPanel, 3);
  // The parts stay invisible, yet the panel is updated and drawn because its places are known only
  // after that.
  SpriteAnimSetPartHidden(panel, nullptr, true);
  SpriteAnimUpdate(panel);
  SpriteAnimDraw(panel);
  const SpriteNode* left = SpriteAnimFindNodePos(panel, kTextTopLeft);
  const SpriteNode* right = SpriteAnimFindNodePos(panel, kTextBottomRight);
  return left && right ? right->x - left->x : 0;
}

}  // namespace

void LabeledScreen::Show(const char* text, Size size) {
  box_.text = text;
  box_.hasChoice = false;
  box_.answer = 0;
  size_ = size;
  hasDecided_ = false;
}

void LabeledScreen::Ask(const char* text, Answer preselected, Size size) {
  Show(text, size);
  box_.hasChoice = true;
  box_.answer = preselected;
}

int LabeledScreen::ChooseSize() const {
  if (size_ != Size::OfText) return int(size_) - int(Size::Small);
  return box_.height > kMediumHeight ? 2 : box_.height > kSmallHeight ? 1 : 0;
}

bool LabeledScreen::StepOpening() {
  box_.width = MeasureWidth();
  // The height depends on both the font and the width at which lines break, so these come first.
  TextSelectFont(kFont);
  box_.height = TextGetHeight(box_.text, box_.width);
  box_.panel.Init();
  box_.panel.SetLayer(kLayer);
  // A medium question, for example, opens panel 4 + 1 = 5.
  box_.panel.Open(kPanels[ChooseSize()] + box_.hasChoice);
  return true;
}

bool LabeledScreen::StepRunning() {
  const auto play = [](Sound sound) {
    if (guest::kRelease == guest::Release::World) SndPlayWhilePaused(sound);
  };
  box_.panel.Update();
  // A decision only starts the closing animation; the step ends once the panel has played it.
  if (hasDecided_) return box_.panel.IsClosed();
  if (!box_.panel.IsOpen()) return false;
  // A cursor move uses up the frame, so a decision made at the same time isn't taken.
  if (box_.hasChoice && PadCursorStep(box_.answer, kNo, false)) {
    play(kSoundCursor);
  } else if (PadFindDecide() >= 0) {
    play(box_.hasChoice && box_.answer == kNo ? kSoundCancel : kSoundDecide);
    hasDecided_ = true;
    box_.panel.Close();
  }
  return false;
}

bool LabeledScreen::StepClosing() {
  box_.panel.Destroy();
  return true;
}

}  // namespace title
