#include "title/player/controllers.h"
#include "title/player/player_steps.h"
#include "title/tasks/game_state.h"

namespace title {

/// Each aircraft earns 500 points, and is lost after a minute. Without a controller it is lost after two seconds.
void PlayerHitUpdate(PlayerRecord& player) {
  const int32_t lifetime = controllers[0].connected ? 60 * 60 : 2 * 60;
  if (GameStateGetStep() != kStepPlay || ++player.windowFrames % lifetime != 0) return;
  ScoreAddPoints(player.index, 500);
  player.mode = PlayerMode::IsLost;
}
void PlayerDestroyedStep(PlayerRecord& player) { player.mode = PlayerMode::IsLost; }

void PlayerAimUpdate(PlayerRecord&) {}
void PlayerHudUpdate(PlayerRecord&) {}

}  // namespace title
