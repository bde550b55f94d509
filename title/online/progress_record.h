// What the player has reached, saved with the profile.
#pragma once

namespace title {

void ProgressResetLive();
bool ProgressGetFlag24();

}  // namespace title
