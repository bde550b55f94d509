// Counts what earns the player awards, and grants them.
#pragma once

#include <cstdint>

namespace title {

void AwardCheckScore(uint32_t score);
void AwardCounterInc3();                 ///< a missile was fired
void AwardCounterInc4();                 ///< a kill with an aimed shot
void AwardCounterInc5();                 ///< a use of the special mode
void AwardCounterInc6();                 ///< a stage was played well
void AwardCounterInc7();                 ///< a kill
void AwardCounterAdd8(uint32_t length);  ///< hits came in a row
void AwardCounterInc9();                 ///< an event was reached
void AwardCheckCount(uint32_t count);    ///< things were collected

/// The first award of each kind. Those that take more of the same follow it.
enum Award : int {
  kGamesAward = 0,
  kStagesAward = 4,  ///< AwardCounterInc1 counts towards them
  kEndingsAward = 7,
  kMissilesAward = 10,
  kBestEndingAward = 12,
  kAimedKillsAward = 13,
  kFleeingTargetAward = 15,
  kSpecialModeAward = 16,
  kGoodStagesAward = 19,
  kKillsAward = 22,
  kScoreAward = 26,
  kWaysAward = 30,  ///< stages that were found where the way forks
  kChainsAward = 32,
  kEventsAward = 34,
};

constexpr int kAnyAward = -1;
bool AwardIsSet(int award);
/// Whether the player hasn't looked at it yet.
bool AwardIsUnseen(int award = kAnyAward);
bool AwardAllSet();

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
