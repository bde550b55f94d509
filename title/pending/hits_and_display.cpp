/*
 * Finds the player's aim point by turning a fixed offset with the attitude.
 */
#include "title/player/player_steps.h"
#include "title/transform/matrix_stack.h"

namespace title {

void PlayerAimUpdate(PlayerRecord& player) {
  // Starting from identity keeps the caller's transform out of the aim. With a zero attitude, the
  // point is previousPosition plus the lift and distance.
  MatrixPushIdentity();
  MatrixRotateY(player.attitude.y);
  MatrixRotateX(player.attitude.x);
  MatrixRotateZ(player.attitude.z);
  player.aimPoint =
      player.previousPosition + MatrixTransformVector({0, player.flight.aimLift, player.flight.aimDistance});
  MatrixPop();
}
void PlayerHudUpdate(PlayerRecord&) {}

}  // namespace title
