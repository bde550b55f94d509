// The sprites of the player's display, one step for each.
#include <algorithm>
#include <array>

#include "title/engine/sprites/layouts.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/game/display/hud_elements.h"
#include "title/game/player/player_steps.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"

namespace title {
namespace {

// Updates the display of one player record. For a partner it runs three steps that find their own
// elements; for the local player it first lets displayedShield follow the shield, then runs the
// steps of kSteps, each on the element with the same index, and updates each sprite right after
// its step. The steps are small state machines that live in element.state and start at 0. A change
// of state often takes effect only in the next call, unless the case falls through.
constexpr Vec3 kUnlimitedPlace{-940, -22, 0};          ///< from where the weapons show it
constexpr int32_t kShieldRises = 5, kShieldFalls = 3;  ///< in a frame

/// Lights up in the special mode.
template <uint32_t layout>
void Lamp(PlayerRecord& player, HudElement& element) {
  enum State : int32_t { kSetUp, kGoesOff, kIsOff, kGoesOn, kIsOn, kFades, kIsFading };
  constexpr SpriteSegment kOff{"off_s", "off_e"};
  const bool isOn = player.flags & kPlayerSpecialMode;
  switch (element.state) {
    case kSetUp:
      SpriteAnimSetup(element.sprite, {.flags = kSpriteLoops, .layout = layout});
      [[fallthrough]];
    case kGoesOff:
      SpriteAnimSetLoop(element.sprite, true);
      SpriteAnimPlaySegment(element.sprite, kOff);
      [[fallthrough]];
    case kIsOff:
      element.state = isOn ? kGoesOn : kIsOff;
      break;
    case kGoesOn:
      SpriteAnimSetLoop(element.sprite, true);
      SpriteAnimPlaySegmentThen(element.sprite, kSpriteOpening, kSpriteIdle);
      [[fallthrough]];
    case kIsOn:
      element.state = isOn ? kIsOn : kFades;
      break;
    case kFades:
      SpriteAnimClose(element.sprite);
      element.state = kIsFading;
      [[fallthrough]];
    case kIsFading:
      if (SpriteAnimIsFinished(element.sprite)) element.state = kGoesOff;
      // Comes last so that it wins: if the mode returns just as the fading ends, the lamp goes on
      // again without passing through off.
      if (isOn) element.state = kGoesOn;
      break;
  }
  // A layout without such labels would show all of it again and again.
  element.drawLevel = isOn || SpriteAnimSaveState(element.sprite).start ? 0 : -1;
}

/// A word that is there as long as a flag is set.
void PopUp(HudElement& element, uint32_t layout, const char* animation, bool isOn) {
  enum State : int32_t { kIsGone, kSetUp, kOpens, kIsOpening, kRests, kIsResting, kCloses, kIsClosing, kGoes };
  switch (element.state) {
    case kIsGone:
      if (isOn) element.state = kSetUp;
      break;
    case kSetUp:
      SpriteAnimSetup(element.sprite, {.layout = layout});
      SpriteAnimSetAnim(element.sprite, animation);
      [[fallthrough]];
    case kOpens:
      SpriteAnimPlaySegment(element.sprite, kSpriteOpening);
      element.state = kIsOpening;
      [[fallthrough]];
    case kIsOpening:
      if (SpriteAnimIsFinished(element.sprite)) element.state = kRests;
      // A word that loses its flag while it opens is destroyed in the next call, without its
      // closing segment.
      if (!isOn) element.state = kGoes;
      break;
    case kRests:
      SpriteAnimSetLoop(element.sprite, true);
      SpriteAnimPlaySegment(element.sprite, kSpriteIdle);
      [[fallthrough]];
    case kIsResting:
      element.state = isOn ? kIsResting : kCloses;
      break;
    case kCloses:
      SpriteAnimClose(element.sprite);
      element.state = kIsClosing;
      [[fallthrough]];
    case kIsClosing:
      if (SpriteAnimIsFinished(element.sprite)) element.state = kGoes;
      // If the flag returns while the word closes, it opens again with the sprite it has. This
      // overrides kGoes from the line above.
      if (isOn) element.state = kOpens;
      break;
    case kGoes:
      SpriteAnimDestroy(element.sprite);
      element.state = kIsGone;
      break;
  }
}
void BoostPopUp(PlayerRecord& player, HudElement& element) {
  PopUp(element, kLayoutThrottle, "boost", player.flags & kPlayerBoosts);
}
void ThrottlePopUp(PlayerRecord& player, HudElement& element) {
  PopUp(element, kLayoutThrottle, "throttle_special_on", player.flags & kPlayerSpecialMode);
}
void GaugePopUp(PlayerRecord& player, HudElement& element) {
  PopUp(element, kLayoutGauge, "gauge_special_on", player.flags & kPlayerSpecialMode);
}

void Throttle(PlayerRecord& player, HudElement& element) {
  enum State : int32_t { kSetUp, kChangesToNormal, kIsNormal, kChangesToSpecial, kIsSpecial };
  constexpr const char *kNormal = "throttle", *kSpecial = "throttle_special";
  const bool isSpecial = player.flags & kPlayerSpecialMode;
  // A throttle of -1 gives frame 0, 0 gives frame 50 and 1 gives frame 100.
  const float frame = 50 * (1 + player.throttle);
  switch (element.state) {
    case kSetUp:
      SpriteAnimSetup(element.sprite, {.layout = kLayoutThrottle});
      SpriteAnimSetLoop(element.sprite, true);
      [[fallthrough]];
    case kChangesToNormal:
      SpriteAnimSetAnim(element.sprite, kNormal);
      [[fallthrough]];
    case kIsNormal:
      // Set in each call, and through the fall-through also in the call that changes the
      // animation, so the new look starts at the current throttle.
      SpriteAnimSetPartFrame(element.sprite, kNormal, frame);
      element.state = isSpecial ? kChangesToSpecial : kIsNormal;
      break;
    case kChangesToSpecial:
      SpriteAnimSetAnim(element.sprite, kSpecial);
      [[fallthrough]];
    case kIsSpecial:
      SpriteAnimSetPartFrame(element.sprite, kSpecial, frame);
      element.state = isSpecial ? kIsSpecial : kChangesToNormal;
      break;
  }
}

void NumberBadge(PlayerRecord& player, HudElement& element) {
  if (GameStateTestFlag23()) PlayerHudNumberBadge(player, element);
}

/// Where aircraft aren't counted.
void ModeBadge(PlayerRecord&, HudElement& element) {
  // While the mode doesn't match, the state stays 0 and the question is asked again in the next
  // call. Once made, the badge isn't taken away here.
  if (element.state != 0 || !ModeIs7Kind1Or3()) return;
  SpriteAnimSetup(element.sprite,
                  {.flags = kSpriteLoops, .layout = kLayoutUnlimited, .position = kUnlimitedPlace, .layer = 2});
  SpriteAnimPlaySegmentThen(element.sprite, kSpriteOpening, kSpriteIdle);
  element.state = 1;
}

// The index of a step is also the index of its element. PlayerHudGaugePrompt must stay before the
// frame and the bar, which use the scale it writes. Each place needs a function: one left out at
// the end would be a null pointer that PlayerHudUpdate calls.
constexpr std::array<void (*)(PlayerRecord&, HudElement&), kHudElements> kSteps{
    Lamp<kLayoutThrottleLight>, Throttle,          BoostPopUp, ThrottlePopUp,        PlayerHudGaugePrompt,
    PlayerHudGaugeFrame,        PlayerHudGaugeBar, GaugePopUp, PlayerHudShieldMeter, Lamp<kLayoutShieldLight>,
    PlayerHudShieldWarning,     NumberBadge,       ModeBadge};

// The marker must come before the arrow, which takes its opacity, place and angle from it.
constexpr std::array kPartnerSteps{PartnerHudStatus, PartnerHudMarker, PartnerHudArrow};

}  // namespace

void PlayerHudUpdate(PlayerRecord& player) {
  if (!(player.flags & kPlayerLocal)) {
    for (size_t i = 0; i < kPartnerSteps.size(); ++i) {
      kPartnerSteps[i](player);
      SpriteAnimUpdate(player.partnerElements[i].sprite);
    }
    return;
  }
  // Runs before the steps, so the meter and the warning see the new value. From 100 to 0 the
  // shield shows 1 after 33 calls, and the limit makes the 34th end at 0 instead of -2.
  const int32_t shown = player.displayedShield, shield = player.shield;
  player.displayedShield =
      shown < shield ? std::min(shown + kShieldRises, shield) : std::max(shown - kShieldFalls, shield);
  for (int i = 0; i < kHudElements; ++i) {
    kSteps[i](player, player.hudElements[i]);
    SpriteAnimUpdate(player.hudElements[i].sprite);
  }
}

}  // namespace title
