// What was remarkable about a game, in at most five codes.
#pragma once

#include <cstdint>

namespace title {

/// Fills in the codes of a player's score record.
void ScoreResultsEvaluate(int player);
void ScoreResultsEvaluateCurrent();

/// Copies the record's 8 bytes of codes and returns how many are set. So far only tests ask: the tables of records read
/// the score record itself.
int ScoreCopyResultCodes(int player, uint8_t* codes);

}  // namespace title
