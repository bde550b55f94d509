/*
 * Flies the player's aircraft through a record that all steps share. PlayerStageSetup must fill it
 * first; PlayerMoveStep then runs the step for the current mode and builds the model matrix from
 * the position and attitude that step left. Under control, the input is smoothed, turned into a
 * speed and a move, and limited in height.
 */
#include <algorithm>
#include <cmath>

#include "title/core/math.h"
#include "title/module/rotation.h"
#include "title/player/player.h"
#include "title/player/player_steps.h"
#include "title/tasks/game_state.h"

namespace title {
namespace {

// Covers a share of the remaining distance: from 0 towards 1 with a part of 0.25, the value
// becomes 0.25, then 0.4375. A part of 1 arrives at once.
void Approach(f32& value, float target, float part) { value += (target - value) * part; }

/// The next aircraft flies in, as long as there is one.
void LoseAircraft(PlayerRecord& player) {
  // A stock of 3 gives two more aircraft, since the loss that brings it to 0 returns before the
  // shield and mode are reset. The mode then stays IsLost and this runs again each step, so the
  // test keeps the stock from going negative.
  if (player.stock > 0) --player.stock;
  if (player.stock <= 0) return;
  player.shield = player.shieldMax;
  player.mode = PlayerMode::FliesIn;
}

}  // namespace

void PlayerStageSetup(PlayerRecord& player) {
  const AreaParams& area = AreaParamsOf(GameStateGetStage());
  // Both ends are the same area, so the blend yields that area's own values. It comes first so
  // that the fixed values below win.
  AreaParamsLerp(player.flight, area, area, 1);
  player.flight.separationRadius = player.flight.separationHeight = 8;
  player.flight.hitRadius = 4;
  player.flight.throttleRate = 0.03f;
  player.flight.gaugeDrain = 1;
  player.flight.gaugeFill = 0.1f;
  player.actorKind = PlayerAircraftParamOf(player.aircraftChoice);
  player.modelScale = 1;
  player.stock = 3;
  player.shield = player.shieldMax = player.displayedShield = 100;
  // An aircraft that waits switches to Flies in its first move step and is under control from the
  // second.
  player.mode = player.statusBits & kStatusDown ? PlayerMode::FliesIn : PlayerMode::Waits;
  player.modeTimer = player.windowFrames = 0;
  player.continueState = ContinueState::Asked;
  player.latControl = player.vertControl = player.throttle = player.boostBlend = 0;
  player.bankControl = player.pitchControl = player.yawControl = 0;
  // Clears just these two flags; others, such as kPlayerShown, survive the setup.
  player.flags &= ~(kPlayerBoosts | kPlayerSpecialMode);
}

void PlayerFlyUnderControl(PlayerRecord& player) {
  const FlightParams& flight = player.flight;
  const FlightInput input =
      PlayerProcessInput(player, {player.controlLateral, player.controlVertical, player.controlThird});
  // The bank follows the smoothed control, not the input, so it lags behind. With full input and a
  // response of 0.5, the control goes 0.5, 0.75 while the bank goes 0.25, 0.5.
  Approach(player.latControl, input.lateral, flight.lateralResponse);
  Approach(player.vertControl, input.vertical, flight.verticalResponse);
  Approach(player.bankControl, player.latControl, flight.lateralResponse);
  Approach(player.pitchControl, player.vertControl, flight.verticalResponse);

  // The sign of the throttle picks the slow or fast end, and its size says how far to go there.
  // Cruise 10, slow 6 and throttle -0.5 give 8.
  const float further = player.throttle < 0 ? +flight.slowSpeed : +flight.fastSpeed;
  player.targetSpeed = std::lerp(+flight.cruiseSpeed, further, std::abs(player.throttle));
  const float pitch = flight.pitchGain * player.pitchControl;
  const float height = player.position.y + std::sin(pitch) * player.targetSpeed * flight.climbGain;
  // The vertical move is what remains after the height is clamped: at 98 under a ceiling of 100, a
  // climb of 5 becomes 2. Only this part is added to the position; x and z stay in the move for
  // other steps to read.
  player.move = {player.targetSpeed * player.bankControl,
                 std::clamp(height, +flight.floor, +flight.ceiling) - player.position.y, -player.targetSpeed};
  player.position.y += player.move.y;
  player.attitude = {pitch, -flight.yawGain * player.bankControl, -flight.bankGain * player.bankControl};
  player.drawPosition = player.position;
  player.drawAttitude = player.attitude;
}

void PlayerMoveStep(PlayerRecord& player) {
  // Compares before the switch, so a mode chosen inside it resets the timer at the start of the
  // next step.
  if (player.mode != player.prevMode) player.modeTimer = 0;
  player.prevMode = player.mode;
  switch (player.mode) {
    case PlayerMode::Waits:
    case PlayerMode::Staggers:
      player.mode = PlayerMode::Flies;
      break;
    case PlayerMode::FliesIn:
      PlayerEntryStep(player);
      break;
    case PlayerMode::Flies:
      PlayerFlyUnderControl(player);
      break;
    case PlayerMode::Falls:
      PlayerDestroyedStep(player);
      break;
    case PlayerMode::IsLost:
      LoseAircraft(player);
      break;
    case PlayerMode::Returns:
      PlayerRecoveryStep(player);
      break;
  }
  player.modelMatrix = Matrix::Identity();
  // The position goes into the fourth column, and the turns follow in the order Y, X, Z, as in
  // PlayerAimUpdate.
  for (int axis = 0; axis < 3; ++axis) player.modelMatrix[axis][3] = player.drawPosition[axis];
  MatrixApplyRotateY(player.modelMatrix, player.drawAttitude.y);
  MatrixApplyRotateX(player.modelMatrix, player.drawAttitude.x);
  MatrixApplyRotateZ(player.modelMatrix, player.drawAttitude.z);
  PlayerStageSignalStep(player);
}

bool PlayerCollideMove(PlayerRecord&, const Vec3&, Vec3&, const Vec3*, float) { return false; }

}  // namespace title
