/*
 * Holds the counters, the quit request and the first error of the whole run in one static record.
 * GameRecordReset has to come before the counting, since the clock adds up laps from the stamp
 * taken there.
 */
#include "title/game/session/game_record.h"

#include "title/engine/core/frame_timing.h"
#include "title/engine/sprites/id_remap.h"
#include "title/game/session/mode_record.h"

namespace title {
namespace {

struct {
  uint64_t clockTotal;  ///< microseconds
  uint32_t clockStamp;
  uint32_t frames, vblanks;
  int32_t startMode;  ///< set from outside, with a debugger
  bool quitRequested;
  int32_t error, errorDetail;
} game;

}  // namespace

void GameRecordReset() {
  // Fields that aren't named become zero, startMode among them, which is kStartNormal.
  game = {.clockStamp = FrameClockNow()};
  GameRecordSetVariant(0);
}

void GameRecordCountFrame() {
  ++game.frames;
  game.clockTotal += FrameLapTime(game.clockStamp);
}
void GameRecordCountVblank() { ++game.vblanks; }
uint32_t GameRecordGetFrames() { return game.frames; }
uint32_t GameRecordGetVblanks() { return game.vblanks; }
int32_t GameRecordScaledClock() { return static_cast<int32_t>(game.clockTotal / 1'000'000); }

void GameRecordRequestQuit() { game.quitRequested = true; }
bool GameRecordIsQuitRequested() { return game.quitRequested; }

int32_t GameRecordGetStartMode() { return game.startMode; }
bool GameRecordIsSpecialStart() { return game.startMode != kStartNormal || FlowGetMode() == kFlowSpecialStart; }

int32_t GameRecordGetLatch() { return game.error; }
int32_t GameRecordGetLatchB() { return game.errorDetail; }
void GameRecordSetLatch(int32_t error, int32_t detail) {
  // The first error stays until it is cleared: after error 5 with detail 1, a call with 7 changes
  // nothing, while 0 passes and replaces both.
  if (error != 0 && game.error != 0) return;
  game.error = error;
  game.errorDetail = detail;
}

}  // namespace title
