// The menu of what the player has earned.
#pragma once

namespace title {

bool AwardsMenuScreenIsRunning();

}  // namespace title
