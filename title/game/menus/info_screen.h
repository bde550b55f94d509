// Records a game in which only points count, and shows what it has come to.
#pragma once

#include <cstdint>

namespace title {

struct PlayRecord;

bool InfoScreenOpen();
void InfoScreenClose();
bool InfoScreenIsRunning();

bool InfoScreenIsWaiting();         ///< for the game to begin; so far nobody asks
bool InfoScreenIsShowingResults();  ///< and keeps them
/// Whether the game was played to its end. Closes the record of one that was not.
bool InfoScreenConfirm();

/// What a game with points has come to.
struct PlaySummary {
  int32_t aircraft, variant;
  uint32_t score, kills, longestChain;
  int32_t frames;
  int32_t grades[3] = {-1, -1, -1};
};
/// Ends the record of the play.
void InfoScreenSetValue(const PlaySummary& summary);
/// What is kept of the play, and of those before.
const PlayRecord& InfoScreenGetPlayRecord();
/// Notes a stage that was played, by its step of the route, 0 to 14.
void InfoScreenSetPairEntry(int32_t step, int32_t branch, uint32_t score, uint32_t kills);

/// Notes gallery items that the game has unlocked, a bit for each.
void InfoScreenAddUnlocks(uint32_t items);

}  // namespace title
