// The special mode, in which the player's enemies are slow; its gauge; and the shake at full throttle.
#include <algorithm>
#include <cmath>

#include "title/engine/core/frame_timing.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/input/game_input.h"
#include "title/engine/sound/sound.h"
#include "title/game/player/camera.h"
#include "title/game/player/player.h"
#include "title/game/player/player_steps.h"
#include "title/game/saves/play_stats.h"
#include "title/game/saves/profile.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/partner_session.h"
#include "title/game/weapons/weapon_slots.h"

namespace title {
namespace {

constexpr float kShakeDelay = 0.5f;  ///< seconds at full throttle
// A shake fades from 1 to below the least value in 44 frames and is then set to 0.
constexpr float kLeastShake = 0.01f, kShakeDecay = 0.9f;

constexpr float kModeTime = 16;  ///< seconds in which the gauge loses FlightParams::gaugeDrain
constexpr float kLeastTime = 1;  ///< however soon the button is released
constexpr float kFillByThrottle = 0.01f;

constexpr float kSmallRefill = 0.25f, kMediumRefill = 0.54f, kLargeRefill = 0.8f;

// Arms a delay while the throttle is below full and counts it down at full throttle. It counts in
// scaled time, so at half speed the delay takes twice as many frames. kPlayerShakeStarts lasts for
// a single update, since it is cleared on entry.
void ShakeStep(PlayerRecord& player) {
  player.flags &= ~kPlayerShakeStarts;
  if (player.throttle < 1) {
    player.throttleHoldTimer = static_cast<float>(FrameScale(kShakeDelay));
    player.flags &= ~kPlayerShakes;
  } else if (!(player.flags & kPlayerShakes)) {
    player.throttleHoldTimer -= TimeScaleGet();
    if (player.throttleHoldTimer <= 0) {
      player.shakeAmplitude = 1;
      player.shakeCounter = 0;
      player.flags |= kPlayerShakes | kPlayerShakeStarts;
      if (player.flags & kPlayerLocal) ParamTaskStartShake(CameraShake::Pulse);
    }
  }
  if (player.flags & kPlayerShakes) return;
  player.shakeAmplitude = std::abs(player.shakeAmplitude) < kLeastShake ? 0 : player.shakeAmplitude * kShakeDecay;
}

// Goes by the button being held, not by a new press, so a held button starts the mode as soon as
// the gauge is full. The refusal sounds on a press alone, or it would repeat in each frame.
void TryToStart(PlayerRecord& player) {
  if (!(player.flags & kPlayerControls) || !GameInputTestButton(0, kInputSpecial)) return;
  if (player.gauge < 1) {
    if (GameInputTestButton(0, kInputSpecialPressed)) SndPlay(kSoundSpecialModeRefused);
    return;
  }
  player.flags |= kPlayerSpecialMode;
  player.modeTime = player.shakeAmplitude = 0;
  PlayStatsCountB();
  ScoreBump76(player.index);
  SndPlay(kSoundSpecialMode);
  SndPlay(kSoundSpecialModeHeld);
}

void End(PlayerRecord& player, bool isReleased) {
  player.flags &= ~kPlayerSpecialMode;
  // The start of the mode silenced the shake but left its flag, so a shake that still runs gets
  // its strength back.
  if (player.flags & kPlayerShakes) player.shakeAmplitude = 1;
  Task4SetSalvo(player.index);
  SndPlay(isReleased ? kSoundSpecialModeReleased : kSoundSpecialModeOver);
  SndStop(kSoundSpecialModeHeld);
  PlayerGaugeAdd(player.gaugeBonus);
  // Cleared once it is paid out, or the next end of the mode would pay it again.
  player.gaugeBonus = 0;
  if (ModeIs7Kind0()) ProfileSetAwardBit(ConsoleAward::SpecialMode);
}

void GoOn(PlayerRecord& player) {
  // With a drain of 2 and 960 frames for 16 seconds, a frame takes about 0.0021, so a full gauge
  // lasts 480 frames.
  player.gauge = std::max(player.gauge - player.flight.gaugeDrain / static_cast<float>(FrameScale(kModeTime)), 0.f);
  // An empty gauge or lost control ends the mode at once; the least time protects against an early
  // release alone. If both endings fall together, the sound of the release is played.
  const bool isOver = player.gauge <= 0 || !(player.flags & kPlayerControls);
  const bool isReleased =
      !GameInputTestButton(0, kInputSpecial) && player.modeTime > static_cast<float>(FrameScale(kLeastTime));
  if (isOver || isReleased) {
    End(player, isReleased);
  } else {
    player.modeTime += 1;
  }
}

// Braking stops the filling. The throttle counts squared: full throttle adds 0.01 to a gaugeFill
// of 0.02, so the gauge gains 0.03 a second.
void FillGauge(PlayerRecord& player) {
  player.modeTime = 0;
  const float throttle = player.controlThird;
  if (throttle < 0 || !(player.flags & kPlayerControls)) return;
  const float fill = player.flight.gaugeFill + kFillByThrottle * throttle * throttle;
  player.gauge = std::min(player.gauge + fill / static_cast<float>(FrameScale(1)), 1.f);
}

// The partner's mode comes from the shared session flags, not from a button or gauge here.
void FollowPartnersMode(PlayerRecord& partner) {
  const bool isSpecial = FlowTask31AllHave(kPartnerUsesSpecialMode);
  PlayerSetFlag(partner, kPlayerSpecialMode, isSpecial);
  partner.modeTime = isSpecial ? partner.modeTime + 1 : 0;
}

}  // namespace

void PlayerModeUpdate(PlayerRecord& player) {
  // Has to come before the mode can change, so that the two flags differ during the one update in
  // which it starts or ends.
  PlayerSetFlag(player, kPlayerSpecialModeWas, player.flags & kPlayerSpecialMode);
  ShakeStep(player);
  if (!(player.flags & kPlayerLocal)) return FollowPartnersMode(player);

  if (!(player.flags & kPlayerSpecialMode)) TryToStart(player);
  // Tested anew, because TryToStart may just have set it: the world slows and the gauge drains
  // from the same update on. When GoOn ends the mode, the scale returns to 1 in the next update.
  if (player.flags & kPlayerSpecialMode) {
    TimeScaleSet(player.flight.modeRate);
    GoOn(player);
  } else {
    TimeScaleSet(1);
    FillGauge(player);
  }
  if (player.flags & kPlayerSpecialMode) FlowSetTask31Flags(kPartnerUsesSpecialMode);
  if (player.flags & kPlayerBoosts) FlowSetTask31Flags(kPartnerBoosts);
}

// Fills the current player's gauge, whichever record the caller has at hand. The sound goes by
// what fits: 0.5 added to a gauge of 0.9 counts as 0.1 and is silent.
void PlayerGaugeAdd(float amount) {
  PlayerRecord& player = PlayerCurrent();
  const float added = std::min(amount, 1 - player.gauge);
  if (added >= kSmallRefill) {
    SndPlay(added >= kLargeRefill    ? kSoundRefillLarge
            : added >= kMediumRefill ? kSoundRefillMedium
                                     : kSoundRefillSmall);
  }
  player.gauge = std::min(player.gauge + amount, 1.f);
}

}  // namespace title
