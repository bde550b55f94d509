// What the players earn: points, chains of hits, and the counters that a game is judged by. Points and counts for a
// player who isn't the current one are dropped. -1 means the current player.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

constexpr int kResultCodes = 73;     ///< that there are
constexpr int kResultCodeCount = 5;  ///< that a game can have
constexpr uint8_t kNoResultCode = 255;

// The counters go no higher.
constexpr uint32_t kMaxKills = 9'999;
constexpr uint32_t kMaxEvents = 9'999'999;

/// The table of records that a game belongs to.
enum ScoreTable : uint32_t {
  kSoloTable = 0,
  kPairTableAlone = 1,  ///< the one for two players, with a partner who isn't one
  kPairTable = 2,
};

/// The score of one player's game.
struct ScoreRecord {
  u32 reserved0;
  s32 player;
  u32 total;
  u32 stageKills, kills;
  u32 chain;  ///< hits that followed each other quickly enough, up to 999
  u32 bestChain;
  f32 chainTimer;  ///< frames left for the next hit
  u32 stageScore;
  u8 isStageLocked;  ///< the stage score stands
  u8 reserved37[3];
  s32 mostIcons;
  u32 stageTargets, targets;  ///< that came within reach
  u32 stageTime, time;        ///< frames
  u32 unaimedShots;
  u32 aimedKills;
  u32 specialKills;  ///< in special mode, or with a salvo
  u32 rollKills;     ///< while rolling
  u32 specialModes;
  u32 hitsTaken;
  u32 losses;
  u32 stageWins;
  u32 continues;
  u32 timeGrade;  ///< 0, the best, to 5
  u32 joins;
  u32 table;   ///< a ScoreTable
  s32 rank;    ///< 0 to 19; -1: none
  s32 leader;  ///< the player whose name comes first
  u32 rankedScore;
  u32 rankedKills;
  u8 resultCodes[8];  ///< the first kResultCodeCount count
  u8 resultCodeCount;
  u8 reserved133[3];
};
static_assert(sizeof(ScoreRecord) == 136);

/// Task 42, which keeps and shows the scores. `runMode` as for TaskSetRunFlags.
void ScoreTaskCreate(uint32_t runMode);
void ScoreRecordReset(int player);
void ScoreResetStage(int player);
/// From now on points don't count for the stage any more.
void ScoreLockStage(int player);

void ScoreAddPoints(int player, uint32_t points);
/// The points of a kind of stage object; none for a kind below 0.
void ScoreAddTablePoints(int player, int kind);
/// More points the faster the player flies.
void ScoreAddValuePoints(int player);
/// Adds a hit to the chain, which pays at certain lengths. `fillsGauge`: from the second hit on it also fills the
/// gauge of the special mode.
void ScoreAddTally(int player, bool fillsGauge);
/// Ends the current player's chain.
void ScoreChainEnd();

void ScoreBump12(int player);      ///< a kill
void ScoreBump64(int player);      ///< with an aimed shot
void ScoreBump68(int player);      ///< in special mode, or with a salvo
void ScoreBump72(int player);      ///< while rolling
void ScoreBumpPair44(int player);  ///< a target that came within reach
void ScoreBumpPair52(int player);  ///< a frame of play
void ScoreBump60(int player);      ///< an unaimed shot
void ScoreBump76(int player);      ///< a start of the special mode
void ScoreBump80(int player);      ///< a hit taken
void ScoreBump84(int player);      ///< an aircraft lost
void ScoreBump88(int player);      ///< a stage won against the partner
void ScoreBump92(int player);      ///< a continue
void ScoreBump100(int player);     ///< a partner who joined
void ScoreSetWord96(int player, uint32_t timeGrade);

enum ScoreMark : int32_t { kMarkNone = 0, kMarkAddIcons = 1, kMarkTakeIcons = 2, kMarkLoseIcons = 3 };
/// Changes the number of icons in the next frame; false for another mark.
bool ScoreSetEntryMark(int32_t mark, int32_t count);

// Scores are shown without their last digit.
uint32_t ScoreRoundedTens(int player);        ///< of the stage; 0 while task 42 doesn't run
uint32_t ScoreRoundedTensPlayer(int player);  ///< of the game
uint32_t ScoreGetRankedTens(int player);
uint32_t ScoreGetTableKind(int player);
int32_t ScoreGetRank(int player);
uint32_t ScoreGetWord120(int player);  ///< ranked kills
int32_t ScoreGetWord40(int player);    ///< most icons

// 0 while task 42 doesn't run.
uint32_t ScoreGetWord12(int player);  ///< kills of the stage
uint32_t ScoreGetWord16(int player);  ///< kills
uint32_t ScoreGetWord24(int player);  ///< best chain
uint32_t ScoreGetWord44(int player);  ///< targets of the stage

/// The player with the higher stage score in a game for two; else the current one.
int ScoreLeaderIndex();

}  // namespace title
