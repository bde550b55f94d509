/*
 * Keeps two arrows and a flash, and sets them up again just when something about them has changed,
 * so that their animations run on although they are placed in every frame. The lit states and a
 * press are stored first and take effect at the next placement, which uses the press up.
 * PlaceArrows puts one picture, mirrored for the left, around a value; PlaceArrowsAt gives each
 * side an animation of its own at a given point, and plays the flash for a press.
 */
#include "title/engine/widgets/sprite_group.h"

#include "title/engine/sprites/layouts.h"
#include "title/engine/text/text.h"

namespace title {
namespace {

const Constant<float> kGap{0x820012E0, 12}, kRise{0x82000F34, 2};
const Constant<float> kDimmed{0x820012D8, 0.3f};

// Around a value:
const Constant<const char*> kIdle{0x820012CC, "arrow_idle"}, kPressed{0x820012BC, "arrow_press"};

// At two places of their own, by side:
const Constant<const char*> kNames[] = {{0x820012E4, "arrow_left"}, {0x820012F8, "arrow_right"}};
const SpriteSegment kDimmedSegment{SpriteLabel{0x82001338, "off_s"}, SpriteLabel{0x82001324, "off_e"}};
const SpriteSegment kLitSegment{SpriteLabel{0x8200130C, "on_s"}, SpriteLabel{0x82001330, "on_e"}};
const SpriteSegment kFlashSegment{SpriteLabel{0x8200131C, "flash_s"}, SpriteLabel{0x82001314, "flash_e"}};

}  // namespace

void SpriteGroup::Create(bool isLit) {
  for (Arrow& arrow : arrows_) SpriteAnimCreate(arrow.sprite);
  SpriteAnimCreate(flash_);
  SetArrows(isLit, isLit);
  pressed_ = 0;
}

void SpriteGroup::Destroy() {
  for (Arrow& arrow : arrows_) SpriteAnimDestroy(arrow.sprite);
  SpriteAnimDestroy(flash_);
}

void SpriteGroup::Clear() {
  for (Arrow& arrow : arrows_) SpriteAnimClear(arrow.sprite);
  SpriteAnimClear(flash_);
  // A press that hasn't been shown is dropped, so it can't turn up when the arrows come back.
  pressed_ = 0;
}

void SpriteGroup::SetArrows(bool left, bool right) {
  arrows_[kLeft].isLit = left;
  arrows_[kRight].isLit = right;
}

void SpriteGroup::PlaceArrows(Alignment alignment, int layer, float x, float y, float width) {
  // From here on x is the middle of the value. One that starts at 200 and is 100 wide has its
  // middle at 250, and with a gap of 12 its arrows stand at 188 and 312.
  const float half = width * 0.5f;
  if (alignment == kStartsThere) x += half;
  if (alignment == kEndsThere) x -= half;
  const bool hasMoved = !(center_ == Vec2{x, y});
  center_ = {x, y};
  for (const Side side : {kLeft, kRight}) {
    auto& [sprite, isLit, wasLit] = arrows_[side];
    // An arrow that isn't active yet appears idle first, even if there was a press.
    const bool isPressed = IsPressed(side) && SpriteAnimIsActive(sprite);
    // Leaves an arrow alone that already shows the right thing; setting it up in every frame would
    // begin its animation again and again. A pressed one keeps its animation until it is no longer
    // active or something changes, and then becomes idle.
    if (SpriteAnimIsActive(sprite) && !isPressed && !hasMoved && isLit == wasLit) continue;
    wasLit = isLit;
    const float direction = side == kLeft ? -1 : 1;
    // The scale of -1 mirrors the picture for the left side.
    SpriteAnimSetup(sprite, {.layout = kLayoutArrows,
                             .position = {x + direction * (half + kGap), y + kRise, 0},
                             .scale = {direction, 1, 1},
                             .opacity = isLit ? 1 : +kDimmed,
                             .layer = float(layer + 1)});
    SpriteAnimSetAnim(sprite, isPressed ? kPressed : kIdle);
  }
  // A press counts for one placement; left in place, it would start the animation anew in every
  // frame.
  pressed_ = 0;
}

void SpriteGroup::PlaceArrowsForText(Alignment alignment, int layer, const char* text, float x, float y) {
  const TextRect rect = TextGetRect(text);
  // The width depends on the font, so that has to be selected before.
  PlaceArrows(alignment, layer, x, y, float(rect.right - rect.left));
}

void SpriteGroup::PlaceArrowsAt(int layer, const Vec2& left, const Vec2& right) {
  for (const Side side : {kLeft, kRight}) {
    const Vec2& place = side == kLeft ? left : right;
    const SpriteDesc description{
        .layout = kLayoutArrows, .position = {place.x, place.y + kRise, 0}, .layer = float(layer)};
    auto& [sprite, isLit, wasLit] = arrows_[side];
    // The looping segment is chosen anew when the arrow is lit or dimmed, and otherwise goes on
    // undisturbed.
    if (!SpriteAnimIsActive(sprite) || isLit != wasLit) {
      wasLit = isLit;
      SpriteAnimSetup(sprite, description);
      SpriteAnimSetAnim(sprite, kNames[side]);
      SpriteAnimPlaySegment(sprite, isLit ? kLitSegment : kDimmedSegment);
      SpriteAnimSetLoop(sprite, true);
    }
    // One flash is enough for both sides, since pressed_ can't be below and above 0 at once.
    if (IsPressed(side)) {
      SpriteAnimSetup(flash_, description);
      SpriteAnimSetAnim(flash_, kNames[side]);
      SpriteAnimPlaySegment(flash_, kFlashSegment);
    }
  }
  pressed_ = 0;
}

void SpriteGroup::Update() {
  for (Arrow& arrow : arrows_) SpriteAnimUpdate(arrow.sprite);
  SpriteAnimUpdate(flash_);
}

void SpriteGroup::Draw() {
  for (Arrow& arrow : arrows_) SpriteAnimDraw(arrow.sprite);
  SpriteAnimDraw(flash_);
}

}  // namespace title
