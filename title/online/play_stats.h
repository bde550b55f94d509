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

void PlayStatsBeginRun();
/// Also saves them.
void PlayStatsEndGame();

}  // namespace title
