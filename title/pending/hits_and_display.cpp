#include "title/player/player_steps.h"
#include "title/tasks/game_state.h"
#include "title/transform/matrix_stack.h"

namespace title {

/// Each aircraft earns 500 points, and is lost after a minute.
void PlayerHitUpdate(PlayerRecord& player) {
  constexpr int32_t kLifetime = 60 * 60;
  if (GameStateGetStep() != kStepPlay || ++player.windowFrames % kLifetime != 0) return;
  ScoreAddPoints(player.index, 500);
  player.mode = PlayerMode::IsLost;
}
void PlayerDestroyedStep(PlayerRecord& player) { player.mode = PlayerMode::IsLost; }

void PlayerAimUpdate(PlayerRecord& player) {
  MatrixPushIdentity();
  MatrixRotateY(player.attitude.y);
  MatrixRotateX(player.attitude.x);
  MatrixRotateZ(player.attitude.z);
  player.aimPoint =
      player.previousPosition + MatrixTransformVector({0, player.flight.aimLift, player.flight.aimDistance});
  MatrixPop();
}

namespace title {

void PlayerAimUpdate(PlayerRecord&) {}
void PlayerHudUpdate(PlayerRecord&) {}

}  // namespace title
