// What the aircraft is heard by, and what it warns of.
#include <algorithm>
#include <cmath>

#include "title/engine/sound/sound.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/projection.h"
#include "title/game/player/player_steps.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

constexpr float kEngineLevel = 0.8f, kFailingLevel = 0.4f;
constexpr float kEngineEasing = 0.05f;
// The two slopes put the ends of the throttle at the ends of the range: -1 gives 0, 0 gives 126
// and 1 gives 129 + 126 = 255.
constexpr float kSlowPitch = 126, kFastPitch = 129;  ///< below cruise speed, and above
constexpr int32_t kHighestPitch = 255;

// Lies outside the pitches from 0 to 255, so the first comparison differs and the pitch is sent.
constexpr int32_t kNotHeard = -1;  ///< as the pitch of an engine that has just begun to play

constexpr float kPanPart = 0.01f;  ///< from the middle to one side, for each metre

constexpr float kThrottleReset = 0.1f;
constexpr float kLowShield = 0.35f, kCriticalShield = 0.15f;

enum class Engine { Off, Runs, Fails };
Engine EngineState(const PlayerRecord& player) {
  // These conditions win over the mode: a player who flies but has declined to continue has no
  // engine.
  if (Task39GetTarget() || player.continueState == ContinueState::Declined || StageRecGetFlag28()) return Engine::Off;
  switch (player.mode) {
    case PlayerMode::Flies:
    case PlayerMode::Staggers:
    case PlayerMode::Follows:
      return Engine::Runs;
    case PlayerMode::Falls:
      return Engine::Fails;
    default:
      return Engine::Off;
  }
}

void EngineStep(PlayerRecord& player, Engine engine) {
  const float level = engine == Engine::Fails ? kFailingLevel : kEngineLevel;
  const float last = player.engineVolume;
  // Moves a twentieth of the way per call, from 0 to 0.04 and then 0.078, also while the engine is
  // off. The special mode sets it to 0, so the engine fades in again afterwards.
  player.engineVolume = player.flags & kPlayerSpecialMode ? 0 : std::lerp(last, level, kEngineEasing);
  if (engine == Engine::Off) return SndRelease(player.engineHandle);
  const bool isLocal = player.flags & kPlayerLocal;
  if (!player.engineHandle) {
    player.engineHandle = SndPlayHandle(isLocal ? kSoundEngine : kSoundPartnersEngine, player.engineVolume);
    player.engineParam = kNotHeard;
  }
  if (!player.engineHandle) return;

  const float throttle = player.throttle;
  const int32_t pitch =
      std::min(ToInt((throttle < 0 ? kSlowPitch : kFastPitch) * throttle + kSlowPitch), kHighestPitch);
  // The pitch is remembered only once it was accepted, so a refused one is tried again at the next
  // call.
  if (player.engineParam != pitch && SndSetParam(player.engineHandle, pitch)) player.engineParam = pitch;
  SndSetVolume(player.engineHandle, player.engineVolume);
  if (isLocal) return;
  // A partner 50 metres to the side is panned by half, and from 100 metres on fully.
  const Vec3 place = ViewTransformPoint(player.position) * kPanPart;
  SndSetPan(player.engineHandle, std::clamp<float>(place.x, -1, 1), std::clamp<float>(place.z, -1, 1));
}

void ModeStep(PlayerRecord& player) {
  if (!(player.flags & kPlayerSpecialMode)) {
    SndRelease(player.modeLoopHandle);
  } else if (!player.modeLoopHandle) {
    player.modeLoopHandle = SndPlayNoCheck(kSoundSpecialModeLoop);
  }
}

/// Once each time that the throttle comes to one of its ends.
void ThrottleStep(PlayerRecord& player) {
  // At full throttle the flag keeps the sound from repeating until the throttle has been seen
  // below 0.1. A jump from 1 straight to -1 therefore stays silent.
  const float throttle = player.throttle;
  if (std::abs(throttle) < 1) {
    if (std::abs(throttle) < kThrottleReset) player.soundFlags &= ~kThrottleWasHeard;
  } else if (!(player.soundFlags & kThrottleWasHeard)) {
    SndPlay(throttle > 0 ? kSoundBoost : kSoundBrake);
    player.soundFlags |= kThrottleWasHeard;
  }
}

/// What warns him of a pursuer behind him.
Sound PursuerWarning(const PlayerRecord& player) {
  Vec3 position{};
  const int32_t pursuer = StageTargetQuery(&position);
  const bool fliesPast = pursuer & 1;
  const float behind = position.z - player.position.z;
  // A greater z is further behind, as the flight goes towards -z. With an odd value the pursuer
  // must be truly behind him, otherwise it may also be level or ahead by less than his separation
  // radius.
  if (pursuer == kNoPursuer || behind <= (fliesPast ? 0 : -player.flight.separationRadius)) return kNoSound;
  return pursuer < kFirstPursuer ? kSoundPursuerNear : kSoundPursuerAims;
}

void WarningStep(PlayerRecord& player, Sound warning) {
  // A change ends the old warning first. The test of the handle then starts the new one, and also
  // starts the same one again when its handle has become empty.
  if (player.warningId != warning) SndRelease(player.warningHandle);
  player.warningId = warning;
  if (warning != kNoSound && !player.warningHandle) player.warningHandle = SndPlayNoCheck(warning);
}

enum AlarmLevel : int32_t { kNoAlarm, kShieldIsLow, kShieldIsCritical };
AlarmLevel AlarmOf(const PlayerRecord& player) {
  const float shield = static_cast<float>(player.displayedShield) / static_cast<float>(player.shieldMax);
  if (shield <= kCriticalShield) return kShieldIsCritical;
  return shield <= kLowShield ? kShieldIsLow : kNoAlarm;
}

void AlarmStep(PlayerRecord& player, bool isOn) {
  const AlarmLevel level = isOn ? AlarmOf(player) : kNoAlarm;
  // A sound starts only when the level changes: at 30 of 100 once as low, at 10 once as critical.
  if (player.alarmLevel == level) return;
  player.alarmLevel = level;
  SndRelease(player.alarmHandle);
  if (level == kNoAlarm) return;
  player.alarmHandle = SndPlayNoCheck(level == kShieldIsCritical ? kSoundShieldCritical : kSoundShieldLow);
}

}  // namespace

void PlayerSoundUpdate(PlayerRecord& player) {
  const Engine engine = EngineState(player);
  EngineStep(player, engine);
  ModeStep(player);
  ThrottleStep(player);
  if (player.flags & kPlayerLocal) {
    WarningStep(player, engine == Engine::Off ? kNoSound : PursuerWarning(player));
    // A falling aircraft still has its failing engine and the pursuer's warning, but no shield
    // alarm.
    AlarmStep(player, engine == Engine::Runs);
  }
  for (s32* cooldown : {&player.contactSoundCooldown, &player.hitSoundCooldown, &player.fireVoiceCooldownA,
                        &player.fireVoiceCooldownB, &player.terrainVoiceCooldown}) {
    if (*cooldown > 0) --*cooldown;
  }
}

}  // namespace title
