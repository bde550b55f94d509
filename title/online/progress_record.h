// What the player has reached, saved with the profile.
#pragma once

namespace title {

void ProgressResetLive();
bool ProgressGetFlag24();
bool ProgressGetFlagE();  ///< whether the title shows itself with sound

}  // namespace title
