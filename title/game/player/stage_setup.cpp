// What a player's record starts a stage with: all that the stage, the aircraft and the options say.
#include <algorithm>
#include <array>

#include "title/engine/core/frame_timing.h"
#include "title/engine/effects/spawner.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/stage_place.h"
#include "title/game/actors/actor_kinds.h"
#include "title/game/awards/option_queries.h"
#include "title/game/player/camera.h"
#include "title/game/player/player.h"
#include "title/game/player/player_steps.h"
#include "title/game/saves/options_record.h"
#include "title/game/saves/progress_record.h"
#include "title/game/session/mode_record.h"

namespace title {
namespace {

/// How long he is thrown about, from the easiest difficulty on.
constexpr std::array kStaggerFactors{1.5f, 1.25f, 1.f, 0.8f, 0.6f};

constexpr float kThrottleRate = 2.5f;  ///< a second

constexpr float kAimDistance = -600, kAimMargin = 40;  ///< metres ahead; pixels
constexpr int32_t kGestureCooldown = 10;
constexpr float kGestureThreshold = 0.7f;

// Both separations fall back on these where the actor kind has no bounds; the hit radius is 2 in
// either case.
constexpr float kSeparation = 5, kHitRadius = 2;
// A sphere of radius 5 gives a height of 2.7, so the aircraft counts as flatter than it is wide.
constexpr float kHeightPart = 0.54f;  ///< of the sphere around the aircraft

constexpr float kSpecialProgress = 0.6f;
constexpr float kGaugeDrain = 2;     ///< so that a full gauge lasts 8 seconds
constexpr float kGaugeFill = 0.02f;  ///< a second

constexpr float kSpinRate = 0.05f, kEffectOffset = -2, kEffectStep = 0.5f, kEffectLevel = 8;

constexpr int32_t kEngineParam = 126;
constexpr int32_t kShownStock = 3;  ///< in a flight that the title shows by itself

// Looks up the bounds by actorKind, which therefore has to be set before.
void SetLimits(PlayerRecord& player) {
  FlightParams& flight = player.flight;
  flight.throttleRate = FrameScaleFloat(kThrottleRate);
  flight.aimDistance = kAimDistance;
  flight.aimMarginY = kAimMargin;
  flight.gestureCooldown = kGestureCooldown;
  flight.gestureThreshold = kGestureThreshold;
  flight.separationRadius = kSeparation;
  flight.separationHeight = flight.hitRadius = kHitRadius;
  if (const auto bounds = ActorKindBoundsByKind(player.actorKind)) {
    flight.separationRadius = bounds->radius;
    flight.separationHeight = kHeightPart * bounds->radius;
  }
}

void SetSpecialMode(PlayerRecord& player) {
  FlightParams& flight = player.flight;
  flight.specialProgressScale = kSpecialProgress;
  // With a drain of 0 the gauge does not run down, and the mode lasts until the button is released
  // or control is lost.
  flight.gaugeDrain = OptIsByte7Eq3() ? 0 : kGaugeDrain;
  flight.gaugeFill = kGaugeFill * OptGetByte7Factor();
  flight.modeSpinRate = kSpinRate;
  flight.modeEffectOffsetStart = kEffectOffset;
  flight.modeEffectOffsetStep = kEffectStep;
  // The offset has four steps of 0.5 from -2 up to 0, the level eight steps of 1 from 0 up to 8.
  flight.modeEffectOffsetMax = flight.modeEffectLevelStart = 0;
  flight.modeEffectLevelStep = 1;
  flight.modeEffectLevelMax = kEffectLevel;

  // Copied from the numbers above, so these lines have to stay below them.
  player.modeEffectOffset = flight.modeEffectOffsetStart;
  player.modeEffectLevel = flight.modeEffectLevelStart;
  player.modeEffectScale = 1;
}

void ResetRoll(PlayerRecord& player) {
  player.rollState = RollState::None;
  player.rollTargetRate = player.rollRate = player.rollProgress = player.rollAngle = player.latControlSaved = 0;
  player.rollOffsetX = player.rollOffsetY = player.rollRadius = 0;
  player.rollDelta = {};
  // Armed and not Reset, so a gesture can begin with the first update.
  player.gestureState = GestureState::Armed;
  player.gestureCount = player.gestureGap = 0;
}

void ResetControls(PlayerRecord& player) {
  player.targetSpeed = player.controlThird = player.idleTime = player.boostBlend = 0;
  player.latControl = player.vertControl = player.yawControl = player.bankControl = player.pitchControl = 0;
  player.limitPitchScale = 0;
  player.boostFrames = 0;
  // Starts at 1 while its neighbours start at 0.
  player.boostScale = 1;
}

}  // namespace

// Blends the numbers of two areas and then applies the aircraft's own factors. The blend has to
// write these fields afresh each time: the factors are multiplied in, and would pile up from call
// to call on old values.
void PlayerSetArea(PlayerRecord& player, int32_t from, int32_t to, float factor) {
  const AreaParams &first = AreaParamsOf(from), &second = AreaParamsOf(to);
  AreaParamsLerp(player.flight, first, second, factor);
  const AircraftTraits& aircraft = AircraftTraitsOf(player.aircraftChoice);
  player.flight.lateralResponse *= aircraft.response;
  player.flight.verticalResponse *= aircraft.response;
  player.flight.fastSpeed *= aircraft.topSpeed;
  player.flight.climbGain *= aircraft.climb;
  player.flight.bankGain *= aircraft.bank;
  // The scene is blended by the same factor, so that the look and the handling change together.
  ParamTaskBlend(first.scenePreset, second.scenePreset, factor);
}

// Needs shieldMax; a maximum of 100 with an option factor of 0.5 would give 50.
int32_t PlayerStartShield(const PlayerRecord& player) {
  return ToInt(static_cast<float>(player.shieldMax) * OptGetByte8Mapped());
}

// Expects the aircraft's choice, the status bits, and the position, attitude and move to be in the
// record already, since it reads them. The steps build on each other: the area's numbers come
// first, then the aircraft's, and then the limits, the special mode and the start values that rest
// on them.
void PlayerStageSetup(PlayerRecord& player) {
  player.name[0] = 0;
  player.continueState = ContinueState::Asked;
  player.continueTimer = FrameScale(kContinueTime);
  player.continueCursor = 0;

  player.stockSetting = OptGetByte1Mapped();
  // The setting is kept as the option gives it, but the stock made from it is at least 1.
  player.stock = player.statusBits & kStatusOut ? kShownStock : std::max<int32_t>(player.stockSetting, 1);

  // Levels beyond the table use its last factor, 0.6. A smaller factor makes the time in
  // staggerFrames shorter.
  player.staggerFactor = kStaggerFactors[std::clamp<size_t>(OptGetPlayLevel(), 0, kStaggerFactors.size() - 1)];
  player.staggerFrames = FrameScale(player.staggerFactor * kSafeTime);
  player.recoveryFrames = player.windowDamage = player.windowFrames = 0;
  player.shakeIdleFrames = player.shakeArmedFrames = 0;
  player.shakeKind = kEdgeNone;

  player.setupStageA = player.setupStageB = GameStateGetStage();
  player.areaWord = -1;
  player.areaFloatA = player.areaFloatB = player.heightShift = 0;
  // Both ends are the same stage, so there is nothing to blend yet.
  PlayerSetArea(player, player.setupStageA, player.setupStageA, 1);

  const AircraftTraits& aircraft = AircraftTraitsOf(player.aircraftChoice);
  // Set before SetLimits, which finds the bounds by this kind.
  player.actorKind = PlayerAircraftParamOf(player.aircraftChoice);
  player.modelScale = 1;
  // Set before PlayerStartShield, which takes its part of it.
  player.shieldMax = AircraftShieldOf(player.aircraftChoice);
  // Not a field of the record: where several players are set up, the last one decides.
  quietExplosionSize = aircraft.hitSize;
  player.shield = player.displayedShield = PlayerStartShield(player);
  SetLimits(player);
  SetSpecialMode(player);
  ResetRoll(player);
  ResetControls(player);

  const bool isDown = player.statusBits & kStatusDown;
  player.mode = isDown ? PlayerMode::FliesIn : PlayerMode::Waits;
  // Clears just the flags named here, so others, such as kPlayerLocal, live on into the stage.
  // Rumbling is cleared too and comes back below if the options and the flow's mode allow it.
  player.flags &= ~(kPlayerBoosts | kPlayerShakes | kPlayerSpecialMode | kPlayerShakeStarts | kPlayerHitTaken |
                    kPlayerCollided | kPlayerRumbles | kPlayerBoostRuns | kPlayerBodyHit);
  player.flags |= kPlayerShown;
  if (ProgressCopyWords().hasVibration && FlowGetMode() == kFlowPlay) player.flags |= kPlayerRumbles;

  player.controlAngles = player.drawAttitude = player.attitude;
  player.drawMove = player.move;
  // The drawn and the former places start where he is, so there is no jump between them in the
  // first frame.
  player.previousPosition = player.drawPosition = player.previousDrawPosition = player.position;

  // A player who flies in keeps his throttle and these three sounds; for others they start anew.
  // The alarm and the fall sound further down are released in both cases.
  if (!isDown) {
    player.throttle = 0;
    for (Ptr<SndRequest>* sound : {&player.engineHandle, &player.warningHandle, &player.modeLoopHandle}) {
      SndRelease(*sound);
    }
    player.warningId = kNoSound;
  }
  player.engineVolume = 1;
  player.contactSoundCooldown = player.alarmLevel = 0;
  SndRelease(player.alarmHandle);
  SndRelease(player.fallSound);
  player.soundFlags &= ~kThrottleWasHeard;
  player.engineParam = kEngineParam;
  // A full second, the value from which PlayerStageSignalStep no longer counts braking as
  // following a shock wave.
  player.shakeObjectTime = static_cast<float>(FrameScale(1));
}

}  // namespace title
