// What holds for the whole run of the game.
#pragma once

#include <cstdint>

namespace title {

void GameRecordReset();
/// At the end of each frame.
void GameRecordCountFrame();
void GameRecordCountVblank();
uint32_t GameRecordGetFrames();
uint32_t GameRecordGetVblanks();
/// Seconds that the game has run.
int32_t GameRecordScaledClock();

void GameRecordRequestQuit();
bool GameRecordIsQuitRequested();

enum StartMode : int32_t { kStartQuit = -1, kStartNormal = 0 };
int32_t GameRecordGetStartMode();
/// Whether the game was started for a special purpose.
bool GameRecordIsSpecialStart();

/// What went wrong first, a GameError, and its detail.
int32_t GameRecordGetLatch();
int32_t GameRecordGetLatchB();
/// kNoError clears it.
void GameRecordSetLatch(int32_t error, int32_t detail = 0);

}  // namespace title
