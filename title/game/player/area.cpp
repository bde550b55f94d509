// What follows the player through the stages: how he may fly, and the way that he covers; and what is left of a hit.
#include <cmath>

#include "title/engine/core/frame_timing.h"
#include "title/engine/math/math.h"
#include "title/engine/world/played_scene.h"
#include "title/engine/world/stage_place.h"
#include "title/game/player/player_steps.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

constexpr float kBrakePart = 0.5f;

constexpr int32_t kBlinkFrames = 6;
constexpr float kEdgeFade = 0.04f;

/// He keeps his place in the height band.
void EnterStage(PlayerRecord& player) {
  // A reference, so the lines after PlayerSetArea read the new limits. Halfway between 20 and 120,
  // at 70, he comes to 100 in a band from 0 to 200.
  const FlightParams& flight = player.flight;
  const float place = Saturate((player.position.y - flight.floor) / (flight.ceiling - flight.floor));
  const int32_t stage = GameStateGetStageSecondary();
  PlayerSetArea(player, stage, stage, 1);
  player.position.y = flight.floor + (flight.ceiling - flight.floor) * place;
  player.heightShift = player.areaFloatA = player.areaFloatB = 0;
  // Forgets the path that was followed; the autopilot looks for any path while this is negative.
  player.areaWord = -1;
}

/// The height band stays, but tells how far it would move.
void ApproachStage(PlayerRecord& player) {
  FlightParams& flight = player.flight;
  // PlayerSetArea overwrites these three, so they are copied first and put back once the shift has
  // been taken.
  const float ceiling = flight.ceiling, reference = flight.reference, floor = flight.floor;
  PlayerSetArea(player, GameStateGetStage(), GameStateGetStageSecondary(), StageRecResultTimer());
  player.heightShift = flight.reference - reference;
  flight.ceiling = ceiling;
  flight.reference = reference;
  flight.floor = floor;
}

float ProgressSpeed(const PlayerRecord& player) {
  if (Task39GetTarget() || StageTestFlag2() || !StageTestFlag1()) return 0;
  if (player.flags & kPlayerSpecialMode) return player.flight.specialProgressScale;
  // Cruising covers 1 a call, full throttle 2, and full braking 1 - 0.5 = 0.5.
  return 1 + (player.throttle < 0 ? kBrakePart : 1) * player.throttle;
}

}  // namespace

void PlayerAreaParamsUpdate(PlayerRecord& player) {
  if (StageRecStepAdvanced()) {
    EnterStage(player);
  } else if (StageRecGetFlag23() && StageRecResultHasEndSequence()) {
    ApproachStage(player);
  }
}

void PlayerProgressUpdate(PlayerRecord& player) {
  if (StageRecStepAdvanced()) {
    // The reset comes before this call's way is added, so a new stage begins with its first step
    // already counted.
    player.progressDistance = player.progress = 0;
    player.travelled = {};
  }
  player.progressSpeed = ProgressSpeed(player);
  player.progressDistance += player.progressSpeed;
  if (!Task39GetTarget()) {
    player.travelled.x += player.move.x;
    player.travelled.z += player.move.z;
  }
  player.travelled.y = player.position.y;
  // The way flown along z is negative, hence the absolute value.
  player.progress = GameStateGetStageByte() ? std::abs(player.travelled.z) : +player.progressDistance;

  const bool isCounted = StageRecGetFlag29() || player.flags & kPlayerKeepsLife;
  if (isCounted && !(player.statusBits & (kStatusDown | kStatusGameOver))) ScoreAddValuePoints(player.index);
}

void PlayerHitTimersUpdate(PlayerRecord& player) {
  // The count modulo 6 decides: 11 to 9 leave him shown, 8 to 6 hide him. Once it reaches 0 he
  // isn't hidden any more.
  if (player.recoveryFrames > 0 && --player.recoveryFrames > 0) {
    if (player.recoveryFrames % kBlinkFrames < kBlinkFrames / 2) player.flags &= ~kPlayerShown;
  }
  if (player.shakeTimer > 0) --player.shakeTimer;
  // Set after the countdown, so a new hit gets its full time, and before the kind is cleared for
  // lack of it.
  if (player.flags & kPlayerDamaged && player.lastHitKind != HitKind::None) player.shakeTimer = FrameScale(1);
  if (player.shakeTimer <= 0) player.lastHitKind = HitKind::None;

  if (player.shakeKind == kEdgeNone) return;
  // An edge that starts at 1 is gone after about 25 calls.
  player.shakeScale -= kEdgeFade;
  if (player.shakeScale > 0) return;
  player.shakeScale = 0;
  player.shakeKind = kEdgeNone;
}

}  // namespace title
