/*
 * Fetches the partner's counters one question at a time and stores them in his score record on
 * this machine. StatsExchangeStart begins the exchange in the work area of the score task; then
 * ScoreStatsExchange counts down the frames for each question, and StatsExchangeTakeAnswer may end
 * the wait early. Both move on through AskNext, which goes round the unanswered counters until all
 * have answers or the rounds are used up. StatsExchangeAnswer serves the other direction and needs
 * no exchange to be running.
 */
#include "title/game/session/stats_exchange.h"

#include <algorithm>

#include "title/engine/core/task_manager.h"
#include "title/engine/world/player_flight.h"
#include "title/game/player/player.h"
#include "title/game/scores/score_task.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"

namespace title {

const Static<s32[kSharedCounters]> counterQuestions{0x82027518};

namespace {

constexpr int32_t kAnswerFrames = 14;
constexpr int32_t kRounds = 31;
// One bit for each of the nine counters: 0x1FF.
constexpr uint32_t kAllAnswered = (1 << kSharedCounters) - 1;

struct SharedCounter {
  u32 ScoreRecord::*value;
  uint32_t limit;
};
constexpr SharedCounter kCounters[kSharedCounters] = {
    {&ScoreRecord::specialModes, kMaxEvents}, {&ScoreRecord::unaimedShots, kMaxEvents},
    {&ScoreRecord::aimedKills, kMaxKills},    {&ScoreRecord::specialKills, kMaxKills},
    {&ScoreRecord::rollKills, kMaxKills},     {&ScoreRecord::hitsTaken, kMaxEvents},
    {&ScoreRecord::losses, kMaxEvents},       {&ScoreRecord::stageWins, kMaxEvents},
    {&ScoreRecord::continues, kMaxEvents},
};

// Null as long as the score task has no work area, which the callers take as no exchange.
StatsExchange* Exchange() {
  auto* work = TaskFindWork<ScoreWork>(TaskId::Scores);
  return work ? &work->exchange : nullptr;
}

bool IsAnswered(const StatsExchange& exchange, int counter) { return exchange.answered >> counter & 1; }

/// Asks for the next counter that has no answer yet. After the last one those that were given up have another chance.
void AskNext(StatsExchange& exchange) {
  exchange.framesLeft = kAnswerFrames;
  do {
    // This continue goes to the loop's condition, which skips counters that have an answer.
    if (++exchange.counter < kSharedCounters) continue;
    exchange.counter = 0;
    // Reached when the counter wraps round. With 31 rounds, the 31st wrap ends the exchange even
    // if answers are missing.
    if (--exchange.roundsLeft == 0 || exchange.answered == kAllAnswered) exchange.state = StatsExchange::kDone;
  } while (exchange.state == StatsExchange::kAsking && IsAnswered(exchange, exchange.counter));
}

void Store(int counter, uint32_t value) {
  const auto& [place, limit] = kCounters[counter];
  // The record of the other player: index 1 for player 0, and 0 for player 1. Values above the
  // limit are cut down to it.
  PlayerGetSubRecord(1 - PlayerGetIndex()).*place = std::min(value, limit);
}

}  // namespace

void ScoreStatsExchange(StatsExchange& exchange) {
  if (exchange.state != StatsExchange::kAsking || --exchange.framesLeft > 0) return;
  // Without an answer the counter becomes 0 for now. Its bit stays clear, so a late answer can
  // still replace the 0.
  Store(exchange.counter, 0);
  AskNext(exchange);
}

void StatsExchangeStart() {
  StatsExchange* exchange = Exchange();
  if (!exchange || exchange->state != StatsExchange::kWaiting || !StageRecGetFlag28()) return;
  if (!FlowTask31AllHave(kPartnerMayNotJoin)) return;  // he still counts
  *exchange = {.state = StatsExchange::kAsking, .framesLeft = kAnswerFrames, .roundsLeft = kRounds};
}

int32_t StatsExchangeGetQuestion() {
  const StatsExchange* exchange = Exchange();
  return exchange && exchange->state == StatsExchange::kAsking ? +counterQuestions[exchange->counter] : -1;
}

uint32_t StatsExchangeAnswer(int32_t question) {
  for (int counter = 0; counter < kSharedCounters; ++counter) {
    if (counterQuestions[counter] == question) return PlayerGetSubRecord(kCurrentPlayer).*kCounters[counter].value;
  }
  return 0;
}

void StatsExchangeTakeAnswer(int32_t question, uint32_t value) {
  // A valid question also means that Exchange() isn't null, which the next line relies on.
  if (question == -1 || StatsExchangeGetQuestion() == -1) return;
  StatsExchange& exchange = *Exchange();
  // It may be late: the next question is asked already.
  const auto counter =
      int(std::find(counterQuestions.begin(), counterQuestions.end(), question) - counterQuestions.begin());
  // The first answer to a question counts; repeated ones are dropped.
  if (counter == kSharedCounters || IsAnswered(exchange, counter)) return;
  // The bit has to be set before AskNext, which would otherwise come back to this counter.
  exchange.answered |= 1 << counter;
  Store(counter, value);
  // An answer to an earlier question leaves the current one its remaining frames.
  if (counter == exchange.counter) AskNext(exchange);
}

}  // namespace title
