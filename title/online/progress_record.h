// What the player has reached, saved with the profile.
#pragma once

#include <cstdint>

namespace title {

void ProgressResetLive();
struct ProgressSettings {
  bool hasVibration;  ///< in a game
};
ProgressSettings ProgressCopyWords();
bool ProgressGetFlag24();
int32_t ProgressGetByte25();  ///< the player who starts, 0 or 1
bool ProgressGetFlagE();      ///< whether the title shows itself with sound

}  // namespace title
