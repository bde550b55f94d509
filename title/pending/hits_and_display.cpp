#include "title/player/player_steps.h"

namespace title {

void PlayerAimUpdate(PlayerRecord&) {}
void PlayerHudUpdate(PlayerRecord&) {}

}  // namespace title
