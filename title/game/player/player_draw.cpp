// Draws the aircraft, and what the screen tells about it.
#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "title/engine/core/display.h"
#include "title/engine/lighting/light_keyframes.h"
#include "title/engine/lighting/light_pool.h"
#include "title/engine/lighting/shadows.h"
#include "title/engine/math/color.h"
#include "title/engine/sprites/draw2d.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/pictures.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/world/matrix_stack.h"
#include "title/game/actors/actor.h"
#include "title/game/awards/option_queries.h"
#include "title/game/player/player.h"
#include "title/game/player/player_steps.h"
#include "title/game/session/game_kind.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

constexpr int kPlayerLight = 1;

// Beside the aim marker: how many of the targets that can be aimed at are.
const Vec2 kAimedIconPlace{34, -44}, kAimedPlace{58, -46}, kOfSignPlace{78, -46}, kAimablePlace{88, -46};
constexpr int32_t kAimedSpacing = 13;
constexpr uint32_t kAllAimed = 0xFFFFFF00;
constexpr float kAimedLayer = 2;

// In place of the aim marker and the gauge where their layouts don't show them.
constexpr float kCrossArm = 16;
// 300 wide, so each hundredth of the gauge is 3 units.
const Rect kPlainGauge{790, 668, 1090, 676};
constexpr uint32_t kPlainColor = 0xFFFFFFFF, kFullColor = 0xFFFFFF00, kPlainGround = 0x80000000;

constexpr float kQuarterTurn = std::numbers::pi_v<float> / 2;

// The aircraft that are left, and the shield.
const Vec2 kPanelPlace{36, 588}, kCaptionPlace{66, 594}, kShieldPlace{126, 618};
const Vec2 kIconPlace{186, 614}, kTimesPlace{230, 624}, kStockPlace{254, 616};
constexpr float kIconSpacing = 44;
constexpr int32_t kMostIcons = 2, kStockSpacing = 27, kShieldSpacing = -22;

// What is pushed here has to be popped in reverse order: matrix, then the mode that only the local
// aircraft gets, then the lights. A missed pop would carry over to whatever is drawn next.
void DrawActor(const PlayerRecord& player) {
  const bool isLocal = player.flags & kPlayerLocal;
  // Takes the distance without its sign, because he flies toward negative z.
  const int light = LightBlendForStage(player.lightHandle, kPlayerLight, std::abs(player.travelled.z));
  LightSelectPushSet(light);
  if (isLocal) {
    for (int i = 0; i < 2; ++i) LightSelectAdd(LtetGetEntryWord(0, i));
    SdclPushMode(0);
  }
  MatrixPushLoad(player.modelMatrix);
  ActorDraw(player.actorHandle, isLocal ? 0 : 1);
  MatrixPop();
  if (isLocal) SdclPopState();
  LightSelectPop();
}

void DrawAimMarker(const PlayerRecord& player) {
  SpriteAnimDraw(player.aimSprite);
  // The cross stands in when the marker's own sprite shows nothing.
  if (!SpriteAnimIsUnseen(player.aimSprite)) return;
  const float x = player.aimScreen.x, y = player.aimScreen.y;
  // The dark cross goes first and is wider by 1 on every side, which leaves an edge around the
  // light one: bars of 36 by 4 under bars of 34 by 2.
  for (const auto& [color, width] : {std::pair{kPlainGround, 2.f}, {kPlainColor, 1.f}}) {
    const float arm = kCrossArm + width;
    Draw2DRectangle(color, {x - arm, y - width, x + arm, y + width}, kAimedLayer);
    Draw2DRectangle(color, {x - width, y - arm, x + width, y + arm}, kAimedLayer);
  }
}

void DrawAimedTargets(const PlayerRecord& player) {
  if (!PlayerControlsActive()) return;
  if (!OptIsByte2Eq2()) DrawAimMarker(player);
  // The count is shown in aim states 2 to 4, while the marker above appears in the others too.
  if (player.aimState < 2 || player.aimState > 4) return;

  const int32_t aimable = StageGetWorkU16At502(), aimed = StageGetWorkU16At504();
  // Turns yellow once every target is aimed at, and also when there are none, since 0 >= 0.
  const uint32_t color = aimed >= aimable ? kAllAimed : 0xFFFFFFFF;
  // Places are relative to the marker, so the whole group moves along with it.
  const auto element = [&](const Vec2& place, uint32_t color, uint32_t image = 0) -> Draw2DAttr {
    return {.image = image,
            .color = color,
            .position = {player.aimScreen.x + place.x, player.aimScreen.y + place.y, 0},
            .layer = kAimedLayer};
  };
  Draw2DAttr aimedDigits = element(kAimedPlace, color), aimableDigits = element(kAimablePlace, kAllAimed);
  Draw2D(element(kAimedIconPlace, color, kPictureAimed));
  Draw2DNumber(aimedDigits, aimed, nullptr, kAimedSpacing, kPictureAimedDigits.data());
  Draw2D(element(kOfSignPlace, color, kPictureAimedOf));
  Draw2DNumber(aimableDigits, aimable, nullptr, kAimedSpacing, kPictureAimedDigits.data());
}

void DrawHitEdge(const PlayerRecord& player) {
  if (!(player.flags & kPlayerControls) || player.shakeKind == kEdgeNone) return;
  const float right = DisplayGetWidth(), bottom = DisplayGetHeight();
  const auto length = static_cast<float>(ImageGetWidth(kPictureHitEdge)),
             depth = static_cast<float>(ImageGetHeight(kPictureHitEdge));
  // Stretches the picture to the given length but keeps its depth, and turns it about its top left
  // corner. Its lower side has to face the border, so each edge needs its own starting corner.
  const auto draw = [&](float x, float y, float size, float turn, uint32_t mirror = 0) {
    Draw2D({.image = kPictureHitEdge,
            .color = ColorFromFloat4({1, 0, 0, player.shakeScale}),
            .position = {x, y, 0},
            .scale = {size / length, 1, 0},
            .rotation = {0, 0, turn},
            .flags = kDraw2DAnchorTopLeft | mirror});
  };
  switch (player.shakeKind) {
    case kEdgeRight:
      // Starts at the bottom and runs upward, as a quarter turn back points the picture's length
      // up. The left edge starts at the top and runs down.
      draw(right - depth, bottom, bottom, -kQuarterTurn);
      break;
    case kEdgeLeft:
      draw(depth, 0, bottom, kQuarterTurn);
      break;
    case kEdgeBelow:
      draw(0, bottom - depth, right, 0);
      break;
    case kEdgeAround:
      // All four edges lie half outside the screen, so of a depth of 64 just 32 show. The upper
      // one is mirrored, to turn its lower side to the border.
      draw(depth / 2, 0, bottom, kQuarterTurn);
      draw(right - depth / 2, bottom, bottom, -kQuarterTurn);
      draw(0, bottom - depth / 2, right, 0);
      draw(0, -depth / 2, right, 0, kDraw2DMirrorY);
      break;
  }
}

Draw2DAttr PanelElement(uint32_t image, const Vec2& place) {
  return {.image = image,
          .color = Draw2DScaleByte(0xFFFFFFFF),
          .position = {place.x, place.y, 0},
          .flags = kDraw2DAnchorTopLeft};
}

void DrawStock(const PlayerRecord& player, uint32_t icon) {
  // The aircraft that he flies isn't counted. A stock of 3 shows two icons, 4 shows one icon and
  // the number 3, and 1 or less shows nothing.
  const int32_t left = player.stock - 1;
  // In these modes one icon is drawn whatever the stock.
  if (ModeIs7Kind1Or3()) {
    Draw2D(PanelElement(icon, kIconPlace));
  } else if (left > kMostIcons) {
    Draw2D(PanelElement(icon, kIconPlace));
    Draw2D(PanelElement(kPictureAircraftTimes, kTimesPlace));
    Draw2DAttr digits = PanelElement(0, kStockPlace);
    Draw2DNumber(digits, left, nullptr, kStockSpacing, kPictureDigits.data());
  } else {
    for (int32_t i = 0; i < left; ++i) {
      Draw2D(PanelElement(icon, kIconPlace + Vec2{static_cast<float>(i) * kIconSpacing, 0}));
    }
  }
}

void DrawPlainGauge(const PlayerRecord& player) {
  Rect filled = kPlainGauge;
  // Half a gauge ends at 790 + 150 = 940. The level has to be from 0 to 1, as PlayerSetGauge keeps
  // it, or the bar would leave its ground.
  filled.right = std::lerp(+filled.left, +filled.right, +player.gauge);
  Draw2DRectangle(Draw2DScaleByte(kPlainGround), kPlainGauge, kAimedLayer);
  Draw2DRectangle(Draw2DScaleByte(player.gauge >= 1 ? kFullColor : kPlainColor), filled, kAimedLayer);
}

void DrawDisplay(const PlayerRecord& player) {
  if (OptIsByte10Eq4()) return;
  for (const HudElement& element : player.hudElements) {
    if (element.drawLevel < player.hudDrawThreshold) continue;
    // Set in every frame, so that the elements follow the display's common fading.
    SpriteAnimSetAlpha(element.sprite, Draw2DGetGlobalFactor());
    SpriteAnimDraw(element.sprite);
  }
  // What follows has no level of its own, so any threshold above 0 hides it.
  if (player.hudDrawThreshold > 0) return;
  if (SpriteAnimIsUnseen(player.hudElements[kHudGaugeBar].sprite)) DrawPlainGauge(player);

  const int32_t kind = ActorGetKind(player.actorHandle);
  // Kinds 2 and 3 become 1 and 2; every other kind uses the pictures of the first aircraft.
  const uint32_t aircraft = kind == 2 || kind == 3 ? uint32_t(kind - 1) : 0;
  Draw2D(PanelElement(kPictureAircraftPanels[aircraft], kPanelPlace));
  Draw2D(PanelElement(kPictureShieldWords + aircraft, kCaptionPlace));
  // There are pictures for four colors, so the fifth choice, 4, shares the last.
  DrawStock(player, kPictureAircraft[aircraft][std::clamp<int32_t>(player.variantChoice, 0, 3)]);
  // Shown in percent: 650 of 1000 gives 65. shieldMax must not be 0.
  const float shield = static_cast<float>(player.displayedShield) / static_cast<float>(player.shieldMax);
  Draw2DAttr digits = PanelElement(0, kShieldPlace);
  Draw2DNumber(digits, ToInt(shield * 100), nullptr, kShieldSpacing, kPictureDigits.data());
}

}  // namespace

void PlayerDrawRecord(const PlayerRecord& player) {
  if (player.flags & kPlayerShown) DrawActor(player);
  // For the partner the drawing ends with his own elements. The marker, the hit edges and the
  // panel belong to the local player, and PlayerControlsActive, which the marker asks, looks at
  // the current record and not at the one passed in.
  if (!(player.flags & kPlayerLocal)) {
    for (const HudElement& element : player.partnerElements) {
      if (element.drawLevel < player.hudDrawThreshold) continue;
      SpriteAnimSetAlpha(element.sprite, element.opacity * Draw2DGetGlobalFactor());
      SpriteAnimDraw(element.sprite);
    }
    return;
  }
  DrawAimedTargets(player);
  DrawHitEdge(player);
  DrawDisplay(player);
}

}  // namespace title
