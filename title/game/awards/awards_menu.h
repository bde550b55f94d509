// The menu of what the player has earned.
#pragma once

namespace title {

bool AwardsMenuScreenOpen();
void AwardsMenuScreenClose();
bool AwardsMenuScreenIsRunning();

}  // namespace title
