// Asks the partner's machine for his counters at the end of a game for two: each machine raises only its own player's.
// Whoever connects the machines starts it, takes its question after each frame, and hands over the answers.
#pragma once

#include "title/engine/core/guest.h"

namespace title {

constexpr int kSharedCounters = 9;
/// What the questions are called between the machines.
extern const Static<s32[kSharedCounters]> counterQuestions;

/// A part of the work area of task 42.
struct StatsExchange {
  enum State : int32_t { kWaiting, kAsking, kDone };
  s32 state;
  s32 counter;     ///< that is asked for
  s32 framesLeft;  ///< for its answer
  s32 roundsLeft;
  u32 answered;  ///< a bit for each counter
};
/// In each frame.
void ScoreStatsExchange(StatsExchange& exchange);

// For the console's network.

/// Works once in a game, after both players have reached an ending: then nothing is counted any more.
void StatsExchangeStart();
int32_t StatsExchangeGetQuestion();  ///< -1: none
void StatsExchangeTakeAnswer(int32_t question, uint32_t value);
/// What the partner's machine has asked for; 0 when nobody knows the question.
uint32_t StatsExchangeAnswer(int32_t question);

}  // namespace title
