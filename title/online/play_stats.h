// How long and how often the title was played.
#pragma once

#include <cstdint>

namespace title {

void PlayStatsAddPlayTime();
/// Counts a chain of hits by its length.
void PlayStatsCountBand(int32_t length);

void PlayStatsBeginRun();
/// Also saves them.
void PlayStatsEndGame();

}  // namespace title
