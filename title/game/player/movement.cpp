// One step of an aircraft's movement, whatever its mode, and where that puts its model.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "title/engine/math/rotation.h"
#include "title/engine/sprites/draw2d_system.h"
#include "title/engine/world/played_scene.h"
#include "title/game/player/partner.h"
#include "title/game/player/player_steps.h"
#include "title/game/scenery/stage_objects.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

constexpr float kRollSwing = 0.12f, kRollSwings = 2 * std::numbers::pi_v<float>;

constexpr float kPartnerAhead = 30;  ///< of the player, who sees him come back

constexpr float kShakeLength = 0.05f, kLeastShake = 0.01f;
constexpr int32_t kShakeFrames = 2;

/// Where the partner is who has started the game.
void JoinPartner(PlayerRecord& player, const PartnerFlight& partner) {
  PlayerTakePartnersPlace(player, partner);
  GameStateSetLevel(partner.icons);
  StageObjScrollByPlayer();
  player.mode = PlayerMode::FliesIn;
}

// Holds the aircraft until the opening is over. JoinPartner comes last because its FliesIn has to
// replace the Flies set just before.
void WaitStep(PlayerRecord& player) {
  if (Task39GetTarget()) Draw2DMulGlobalFactor(0);
  if (StageRecInOpening()) return;
  player.mode = PlayerMode::Flies;
  if (GameStateTestFlag22()) JoinPartner(player, PartnerGetFlight());
}

// Called every frame while the mode is IsLost, until there is an aircraft to go on with. A partner
// waits until his machine tells a shield above 0; the player uses up his own stock.
void NextAircraftStep(PlayerRecord& player) {
  player.boostFrames = 0;
  player.flags &= ~(kPlayerShown | kPlayerBoostRuns);
  if (!(player.flags & kPlayerLocal)) {
    // What the other machine tells may be more than this aircraft can have, so it is cut to
    // shieldMax.
    player.shield = std::min(PartnerGetFlight().shield, +player.shieldMax);
    if (player.shield <= 0) return;
    PlayerStartFollowing(player);
    // PlayerStartFollowing sets the position, so the shift has to come after it.
    player.position.z -= kPartnerAhead;
    player.mode = PlayerMode::FliesIn;
    return;
  }
  if (!ModeIs7Kind1Or3()) --player.stock;
  // Keeps the count from going below 0, since this step repeats while nothing is left. With
  // kPlayerKeepsLife it stays at 1 or more.
  player.stock = std::max<int32_t>(player.stock, player.flags & kPlayerKeepsLife ? 1 : 0);
  if (player.stock > 0 || GameStateTestFlag30()) player.shield = PlayerStartShield(player);
  if (player.shield > 0) {
    PlayerSendAircraft(player);
  } else if (player.stock > 0) {
    // Reached when there is stock but PlayerStartShield gave no shield to fly with.
    player.mode = PlayerMode::Returns;
  }
}

void ModeStep(PlayerRecord& player) {
  switch (player.mode) {
    case PlayerMode::Waits:
      WaitStep(player);
      break;
    case PlayerMode::FliesIn:
      PlayerEntryStep(player);
      break;
    case PlayerMode::Flies:
      PlayerFlyUnderControl(player);
      break;
    case PlayerMode::Staggers:  // begins here, and goes on in flight
      // The mode lasts for a single step. Back in Flies, PlayerHitUpdate goes on testing for hits,
      // and staggerFrames keeps them from doing damage.
      player.staggerPhase = StaggerPhase::Starts;
      player.modeTimer = 1;
      player.mode = PlayerMode::Flies;
      break;
    case PlayerMode::Falls:
      PlayerDestroyedStep(player);
      break;
    case PlayerMode::IsLost:
      NextAircraftStep(player);
      break;
    case PlayerMode::Returns:
      player.flags &= ~kPlayerControls;
      PlayerRecoveryStep(player);
      break;
    case PlayerMode::Follows:
      PlayerFollowParticipant(player, PartnerGetFlight());
      break;
  }
}

// Builds the matrix from the drawn place and attitude, turning about y, then x, then z. The shake
// moves the model equally along all three axes: an amplitude of 1 shifts each by 0.05.
Matrix PlaceModel(const PlayerRecord& player) {
  Matrix model = Matrix::Identity();
  const float shake = player.shakeAmplitude * kShakeLength;
  for (int axis = 0; axis < 3; ++axis) model[axis][3] = player.drawPosition[axis] + shake;
  MatrixApplyRotateY(model, player.drawAttitude.y);
  MatrixApplyRotateX(model, player.drawAttitude.x);
  MatrixApplyRotateZ(model, player.drawAttitude.z);
  if (player.rollState == RollState::Rolls) {
    const float side = player.rollAngle < 0 ? -1 : 1;
    // A full sine wave over a rollProgress from 0 to 1: no extra tilt at 0, 0.5 and 1, and the
    // most, 0.12 radians, at 0.25. The side turns it round for a roll the other way.
    MatrixApplyRotateZ(model, kRollSwing * std::sin(kRollSwings * player.rollProgress * side));
  }
  for (int row = 0; row < 3; ++row) {
    // Only the 3 by 3 part is scaled; the fourth column holds the position and must stay as it is.
    for (int column = 0; column < 3; ++column) model[row][column] *= player.modelScale;
  }
  return model;
}

// Turns the shake's sign round every kShakeFrames frames. It doesn't weaken it, and leaves an
// amplitude below kLeastShake alone.
void ShakeStep(PlayerRecord& player) {
  if (std::abs(player.shakeAmplitude) < kLeastShake) return;
  if (player.shakeCounter >= kShakeFrames) {
    player.shakeAmplitude = -player.shakeAmplitude;
    player.shakeCounter = 0;
  }
  ++player.shakeCounter;
}

}  // namespace

void PlayerMoveStep(PlayerRecord& player) {
  // Compared before ModeStep runs, so a mode set there or by PlayerHitUpdate starts with a timer
  // of 0 at the next call.
  if (player.mode != player.prevMode) player.modeTimer = 0;
  player.prevMode = player.mode;
  PlayerRollStep(player);
  ModeStep(player);
  PlayerStaggerMotionStep(player);
  player.moveDeltaLength = Length(player.moveDelta);
  player.moveLength = Length(player.move);
  // Needs the place and attitude that the steps above have settled. ShakeStep follows it, so a
  // change of sign shows one frame later.
  player.modelMatrix = PlaceModel(player);
  ShakeStep(player);
  PlayerStageSignalStep(player);
}

}  // namespace title
