// The row of icons that counts the missiles, and the sign that stands there while they never run out.
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/world/player_flight.h"
#include "title/game/awards/option_queries.h"
#include "title/game/player/player.h"
#include "title/game/weapons/weapon_records.h"

namespace title {
namespace {

const Constant<float> kLayer{0x82000F34, 2};
constexpr int32_t kNone = -1;

bool IsUnlimited() { return PlayerIsSpecialMode() || OptIsByte3Eq2(); }

const WeaponDisplay& DisplayOf(WeaponSlot& slot) { return weaponDisplays[slot.Current().kind]; }

void StartShotEffect(WeaponSlot& slot) {
  const WeaponDisplay& display = DisplayOf(slot);
  // An effect needs a shot that isn't part of a salvo, and a weapon that has both an effect and a
  // unit icon.
  if (!slot.fires || slot.salvo || display.shotEffect == kNone || display.unitImage == kNone) return;
  const int32_t ammo = IsUnlimited() ? 0 : slot.Current().ammo;
  // With 23 missiles left this is two ten-steps and three unit-steps from the start, just behind
  // the last icon when there is a ten icon. Unlimited ammunition counts as 0, so the effect stands
  // at the start of the row.
  const float x = display.x + float(ammo / 10) * display.tenStep + float(ammo % 10) * display.unitStep;
  // The icons are anchored at their bottom left, so this raises the effect to their upper edge.
  const float y = display.y - float(ImageGetHeight(display.unitImage));
  SpriteAnimDestroy(slot.shotEffect);
  SpriteAnimSetup(slot.shotEffect, {.layout = uint32_t(display.shotEffect), .position = {x, y, 0}, .layer = kLayer});
}

void UpdateUnlimitedSign(WeaponSlot& slot) {
  if (!IsUnlimited()) return SpriteAnimDestroy(slot.unlimitedSign);
  // Runs at each update; a sign that is already active is left alone, or its opening would start
  // over every time.
  if (SpriteAnimIsActive(slot.unlimitedSign)) return;
  SpriteAnimSetup(slot.unlimitedSign, {.flags = kSpriteLoops, .layout = kLayoutUnlimited, .layer = kLayer});
  SpriteAnimPlaySegmentThen(slot.unlimitedSign, kSpriteOpening, kSpriteIdle);
}

/// Returns where the next icon stands.
float DrawIcons(int32_t image, int32_t count, float x, float y, float step) {
  // A missing icon takes up no room, so the units then start where the tens would have.
  if (image == kNone) return x;
  const float layer = kLayer;
  for (; count > 0; --count, x += step) {
    Draw2D({.image = uint32_t(image),
            .color = Draw2DScaleByte(0xFFFFFFFF),
            .position = {x, y, 0},
            .flags = kDraw2DAnchorBottomLeft,
            .layer = layer});
  }
  return x;
}

void DrawSprite(SpriteAnim* sprite) {
  SpriteAnimSetAlpha(sprite, Draw2DGetGlobalFactor());
  SpriteAnimDraw(sprite);
}

}  // namespace

void Task4HudUpdate(WeaponSlot& slot) {
  // No effect starts in an update that finds either flag set. Only one is cleared at a time, so
  // with both set two updates pass without one.
  if (slot.ammoAdded) {
    slot.ammoAdded = false;
  } else if (slot.entryChanged) {
    slot.entryChanged = false;
  } else {
    StartShotEffect(slot);
  }
  UpdateUnlimitedSign(slot);
  if (SpriteAnimIsFinished(slot.shotEffect)) SpriteAnimDestroy(slot.shotEffect);
  SpriteAnimUpdate(slot.shotEffect);
  SpriteAnimUpdate(slot.unlimitedSign);
  // Cleared last, because StartShotEffect reads it above.
  slot.salvo = false;
}

void Task4HudDraw(WeaponSlot& slot) {
  if (PlayerGetHudThreshold() > 0) return;
  const WeaponDisplay& display = DisplayOf(slot);
  if (!IsUnlimited()) {
    const int32_t ammo = slot.Current().ammo;
    const float x = DrawIcons(display.tenImage, ammo / 10, display.x, display.y, display.tenStep);
    DrawIcons(display.unitImage, ammo % 10, x, display.y, display.unitStep);
  } else if (!SpriteAnimIsActive(slot.shotEffect)) {
    // The single icon is left out while the shot effect plays in its place.
    DrawIcons(display.unitImage, 1, display.x, display.y, display.unitStep);
  }
  DrawSprite(slot.shotEffect);
  DrawSprite(slot.unlimitedSign);
}

}  // namespace title
