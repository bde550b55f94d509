// Says that the game is over, with music and a sound. Its last picture stays until the task is killed.
#pragma once

namespace title {

/// Tells the game's flow when the banner has played.
void GsgoCreateTask();

}  // namespace title
