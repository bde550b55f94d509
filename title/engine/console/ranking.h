// Reads and writes the rankings of the console's network. One request at a time.
#pragma once

#include <cstdint>
#include <vector>

#include "runtime/console/network.h"

namespace title {

// False when another request runs.

bool RankingReadFriends();
/// `start`: the first rank; 0: the rows around the player.
bool RankingRead(uint32_t rows, uint32_t start);
/// Replaces the player's score if it is a better one.
bool RankingWrite(uint32_t score, int32_t frames, int32_t aircraft);

/// `hasResult`: whether the last request came to something; only set when it is over.
bool RankingIsIdle(bool* hasResult = nullptr);
/// Gives up what runs.
void RankingClose();

struct RankingResults {
  uint32_t total = 0;  ///< players in the ranking
  std::vector<console::LeaderboardRow> rows;
  int32_t own = -1;  ///< the player's row
};
/// Null unless the last request has brought some.
const RankingResults* LiveQueryGetResult();

}  // namespace title
