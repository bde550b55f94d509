// The marker that shows where the aircraft flies to. The special mode opens it.
#include <algorithm>
#include <cmath>

#include "title/engine/core/display.h"
#include "title/engine/core/frame_timing.h"
#include "title/engine/math/math.h"
#include "title/engine/math/rotation.h"
#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/sprites/sprite_names.h"
#include "title/engine/world/projection.h"
#include "title/game/awards/option_queries.h"
#include "title/game/player/player_steps.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

// kOpens and kCloses last one update: they start an animation and hand over to the state that
// watches it.
enum AimState : int32_t { kSetUp, kWaits, kOpens, kIsOpening, kIsOpen, kCloses, kIsClosing };

constexpr float kBox = 0.8f;       ///< the part of the screen that it stays in
constexpr float kOpenTime = 0.5f;  // seconds
constexpr float kFade = 0.1f, kFaded = 0.01f;
constexpr float kLiftScale = 0.1f;

constexpr const char *kIdleAnimation = "aim", *kOpeningAnimation = "aim_opens", *kOpenAnimation = "aim_open",
                     *kClosingAnimation = "aim_closes";
constexpr const char* kIdleAnimations[] = {"aim_1", "aim_2"};  ///< by the player, in a game for two
const SpriteNames kNames{
    kLayoutAim,
    SpriteNames::InCode,
    {kIdleAnimation, kIdleAnimations[1], kIdleAnimations[0], kOpeningAnimation, kOpenAnimation, kClosingAnimation},
    {0x820222B8, 0x82024F3C}};

// Starts from the previous position, goes along two axes of the aircraft's turn and projects the
// point that it reaches. The aim point keeps its true place; just the offset on the screen is held
// in the box.
void Place(PlayerRecord& player) {
  const Vec2 middle = Vec2{DisplayGetWidth(), DisplayGetHeight()} * 0.5f;
  const FlightParams& flight = player.flight;
  Matrix turn = Matrix::Identity();
  MatrixApplyRotateY(turn, player.attitude.y);
  MatrixApplyRotateX(turn, player.attitude.x);
  MatrixApplyRotateZ(turn, player.attitude.z);
  for (int axis = 0; axis < 3; ++axis) {
    // The second column of the turn lifts the point by a tenth of aimLift, the third moves it out
    // by aimDistance.
    player.aimPoint[axis] = player.previousPosition[axis] + turn[axis][1] * flight.aimLift * kLiftScale +
                            turn[axis][2] * flight.aimDistance;
  }
  const Vec3 point = ViewProjectPoint(player.aimPoint).point;
  // Measured from the middle: on a screen 1280 wide the marker stays within 0.8 * 640 = 512 pixels
  // to either side.
  const float sides = kBox * middle.x, heights = kBox * middle.y + flight.aimMarginY;
  player.aimOffset = {std::clamp(+point.x, -sides, sides), std::clamp(+point.y, -heights, heights)};
  // The offset counts upwards and the screen downwards, hence the minus; whole pixels only.
  player.aimScreen = {std::trunc(middle.x + player.aimOffset.x), std::trunc(middle.y - player.aimOffset.y), 0};
}

void Play(PlayerRecord& player, const char* animation, bool loops, AimState next) {
  SpriteAnimSetAnim(player.aimSprite, animation);
  SpriteAnimSetLoop(player.aimSprite, loops);
  player.aimState = next;
}

void Step(PlayerRecord& player, bool opens) {
  switch (player.aimState) {
    case kSetUp:
      Play(player, GameStateTestFlag23() ? kIdleAnimations[player.index] : kIdleAnimation, true, kWaits);
      // Goes on at once, so a wish to open is seen in the same update that sets the idle
      // animation.
      [[fallthrough]];
    case kWaits:
      if (opens) player.aimState = kOpens;
      break;
    case kOpens:
      Play(player, kOpeningAnimation, false, kIsOpening);
      break;
    case kIsOpening:
      if (SpriteAnimIsFinished(player.aimSprite)) Play(player, kOpenAnimation, true, kIsOpen);
      // Closing can thus be asked for while the marker still opens, without waiting for its
      // animation.
      [[fallthrough]];
    case kIsOpen:
      if (!opens) player.aimState = kCloses;
      break;
    case kCloses:
      Play(player, kClosingAnimation, false, kIsClosing);
      break;
    case kIsClosing:
      // The blend picks the frame here instead of time: with 30 frames and a blend of 0.5 it is
      // frame 15, and as the blend falls the animation runs towards frame 0.
      SpriteAnimSetPartFrame(player.aimSprite, kClosingAnimation,
                             static_cast<float>(FrameScale(kOpenTime)) * player.aimBlend);
      if (opens) player.aimState = kOpens;
      // Comes last, so it wins over opening: a marker that has faded is set up first and opens
      // from there.
      if (std::abs(player.aimBlend) < kFaded) player.aimState = kSetUp;
      break;
  }
}

}  // namespace

void PlayerAimUpdate(PlayerRecord& player) {
  if (!(player.flags & kPlayerLocal)) return;
  Place(player);

  const bool isSpecial = PlayerCurrent().flags & kPlayerSpecialMode, isAlwaysOpen = OptIsByte2Eq1();
  if (isSpecial) {
    const auto frames = static_cast<float>(FrameScale(kOpenTime));
    player.aimBlend = MathCosineInterp(0, 1, std::min(+player.modeTime, frames) / frames);
  } else {
    // Loses a tenth in each update: from 1 it takes 44 updates to fall below kFaded, where Step
    // ends the closing.
    player.aimBlend = isAlwaysOpen ? 1 : player.aimBlend * (1 - kFade);
  }
  // The blend has to be new by now, since closing reads it; the place is set after the animation
  // may have changed.
  Step(player, isSpecial || isAlwaysOpen);
  SpriteAnimSetPosition(player.aimSprite, player.aimScreen);
  SpriteAnimUpdate(player.aimSprite);
}

}  // namespace title
