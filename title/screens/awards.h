// Counts what earns the player awards, and grants them.
#pragma once

#include <cstdint>

namespace title {

void AwardCheckScore(uint32_t score);
void AwardCounterInc3();  ///< a missile was fired
void AwardCounterInc4();  ///< a kill with an aimed shot
void AwardCounterInc6();  ///< a stage was played well
void AwardCounterInc7();  ///< a kill
void AwardCounterInc9();  ///< an event was reached

/// Awards are granted once.
void AwardGrant(int award);
void AwardCounterInc0();  ///< a game is over
void AwardCounterInc1();  ///< one of two certain stages was reached
void AwardCounterInc2();  ///< a game was played to its end

// The notice that an award was granted.
void AwardNoticeUpdate();
void AwardNoticeDraw();
/// Hides it.
void AwardNoticeClear();
void AwardNoticeDestroy();

}  // namespace title
