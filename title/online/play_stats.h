// How long and how often the title was played.
#pragma once

#include <cstdint>

namespace title {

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

// By the stage's place in the table of stages.
void PlayStatsStageBegin(int32_t place);  ///< the player may continue
void PlayStatsStageEnd(int32_t place);    ///< he does
void PlayStatsStageCount(int32_t place);  ///< he doesn't
void PlayStatsStageMark(int32_t place);   ///< his shield was nearly gone

void PlayStatsBeginRun();
/// Also saves them.
void PlayStatsEndGame();

}  // namespace title
