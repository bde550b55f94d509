// The rankings of all players.
#pragma once

namespace title {

bool RankingWrapperOpen();
void RankingWrapperClose();
bool RankingWrapperIsRunning();

}  // namespace title
