// How long and how often the title was played.
#pragma once

#include <cstdint>

#include "title/engine/core/guest.h"

namespace title {

/// Counters stay at their greatest value.
struct StageStatistics {
  u32 reserved0;
  u32 results;
  u32 reserved8;
  u32 firstContinues;  ///< of a run
  u32 continues, gameOvers;
  f32 modeUses;  ///< for each result
  u32 marks;
  u32 firstByKills[5];  ///< on average 40 kills a stage, 30, 20, 10, and fewer
  u32 cells[15];        ///< results by aircraft and icons
  f32 cellScores[15];
};
static_assert(sizeof(StageStatistics) == 172);

constexpr int kStatisticsStages = 21;

struct PlayStatistics {
  u32 longestGame, shortestGame, allGames;
  f32 averageGame;
  u32 reserved16[2];
  u32 playTime;
  u32 reserved28;
  u32 games, runs;
  u32 sessionRuns;  ///< played in a session with others
  u32 firstGames;   ///< that no continue began
  u32 reserved48[10];
  u32 sharedRuns;  ///< that a second player joined
  u32 gamesByLength[31];
  u32 endings;
  f32 firstGamesPerRun;
  u32 continues, fewestContinues;
  f32 continuesPerEnding;
  u32 reserved236[3];
  f32 rolls, modeUses;  ///< for each game
  f32 chains[5];
  StageStatistics stages[kStatisticsStages];
  u8 reserved3888[4304];
};
static_assert(sizeof(PlayStatistics) == 8192);

void PlayStatsAddPlayTime();
/// Counts a chain of hits by its length.
void PlayStatsCountBand(int32_t length);

struct StageResult {
  uint32_t score;
  uint32_t kills;
  int32_t stageRow;  ///< as GameStateGetStageRow tells it
  int32_t icons;     ///< the most that the player had
  int32_t aircraft;
};
/// Counts a stage that was played to its end.
void PlayStatsStageRecordCell(const StageResult& result);
/// Counts an ending.
void PlayStatsCountD();

/// Counts a game of a player, by its length.
void PlayStatsRecordPlay(uint32_t length, bool hasContinued);
void PlayStatsCountA();  ///< a roll
void PlayStatsCountB();  ///< a use of the special mode

// Stages are given by their places in the table of stages.
void PlayStatsStageBegin(int32_t place);  ///< the player may continue
void PlayStatsStageEnd(int32_t place);    ///< he does
void PlayStatsStageCount(int32_t place);  ///< he doesn't
void PlayStatsStageMark(int32_t place);   ///< his shield was nearly gone

void PlayStatsBeginRun();
void PlayStatsSetRunFlagA();  ///< a second player has joined the run
void PlayStatsSetRunFlagB();  ///< it is played in a session
/// Completes the statistics of the run, and saves them.
void PlayStatsEndGame();

}  // namespace title
