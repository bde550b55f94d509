/*
 * Plays the partner's side of the exchange against the real score task, with answers that come at
 * once, late, in a later round or not at all. The fixture sets up a game that has ended for both
 * players, so a test can start the exchange directly; Talk then runs frames until no question is
 * left.
 */
#include "title/game/session/stats_exchange.h"

#include <gmock/gmock.h>

#include <map>
#include <numeric>
#include <vector>

#include "title/engine/core/task_manager.h"
#include "title/game/player/player.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"
#include "title/game/stages/stage_progress.h"

namespace title {
namespace {

using testing::Each;
using testing::ElementsAre;

class StatsExchangeTest : public testing::Test {
 protected:
  StatsExchangeTest() {
    // The questions are called 100 to 108, so the number of a question shows which counter it
    // means.
    std::iota(counterQuestions.begin(), counterQuestions.end(), 100);
    GameStateReset();
    PartnerJoin();
    stageRecord.hasEnded = true;
    Announce(kPartnerCanPlay | kPartnerMayNotJoin);
    ScoreRecordReset(0);
    ScoreRecordReset(1);
    TaskSystemInit(nullptr, nullptr);
    // The exchange lives in this task's work area, so StatsExchangeStart would do nothing without
    // it.
    ScoreTaskCreate(0);
    TaskRunFrame();
  }
  ~StatsExchangeTest() {
    TaskDestroyAll();
    stageRecord.hasEnded = false;
    PartnerLeave();
  }

  static void Announce(uint32_t announced) { PartnerTell({.isReady = true, .announced = announced}, {}); }

  /// Frames until there is no question any more. The partner answers a question when it was seen `patience` times.
  static int Talk(int patience, uint32_t value) {
    std::map<int32_t, int> seen;
    int frames = 0;
    for (int32_t question; (question = StatsExchangeGetQuestion()) != -1; ++frames) {
      // The sightings add up over the rounds, and the comparison for equality answers a question
      // once.
      if (++seen[question] == patience) StatsExchangeTakeAnswer(question, value);
      TaskRunFrame();
    }
    return frames;
  }
  static std::vector<uint32_t> PartnersCounters() {
    const ScoreRecord& score = PlayerGetSubRecord(1);
    return {score.specialModes, score.unaimedShots, score.aimedKills, score.specialKills, score.rollKills,
            score.hitsTaken,    score.losses,       score.stageWins,  score.continues};
  }
};

TEST_F(StatsExchangeTest, FetchesThePartnersCounters) {
  Announce(kPartnerCanPlay);
  StatsExchangeStart();
  EXPECT_EQ(StatsExchangeGetQuestion(), -1) << "he still counts";
  Announce(kPartnerCanPlay | kPartnerMayNotJoin);
  StatsExchangeStart();
  const int32_t first = StatsExchangeGetQuestion();
  // 99 is the name of no counter, so the answer has to leave the current question alone.
  StatsExchangeTakeAnswer(first - 1, 5);
  EXPECT_EQ(StatsExchangeGetQuestion(), first) << "nobody asks for that";
  // One question is answered in each frame, which makes nine frames for nine counters.
  EXPECT_EQ(Talk(1, 1'234), 9);
  EXPECT_THAT(PartnersCounters(), Each(1'234));

  StatsExchangeStart();
  EXPECT_EQ(StatsExchangeGetQuestion(), -1) << "once in a game";
}

TEST_F(StatsExchangeTest, AsksAgainForWhatHadNoAnswer) {
  StatsExchangeStart();
  const int32_t first = StatsExchangeGetQuestion();
  StatsExchangeTakeAnswer(first, 7);
  // Each of the eight open questions is seen 14 times in the first round and answered at its sixth
  // sighting in the second: 112 + 48 = 160 frames.
  EXPECT_EQ(Talk(20, UINT32_MAX), 8 * 14 + 8 * 6) << "the answers come in the second round";
  EXPECT_THAT(PartnersCounters(),
              ElementsAre(7, 9'999'999, 9'999, 9'999, 9'999, 9'999'999, 9'999'999, 9'999'999, 9'999'999));
}

TEST_F(StatsExchangeTest, TakesLateAnswers) {
  // Longer than the 14 frames of a question, so each answer arrives when the next one is being
  // asked.
  constexpr int kWay = 20;  // frames
  std::vector<int32_t> questions;
  StatsExchangeStart();
  for (int frame = 0; StatsExchangeGetQuestion() != -1 && frame < 1'000; ++frame) {
    questions.push_back(StatsExchangeGetQuestion());
    // Answers with 1 for the first question up to 9 for the last, so a value stored in the wrong
    // counter would show.
    if (frame >= kWay) StatsExchangeTakeAnswer(questions[frame - kWay], 1 + questions[frame - kWay] - questions[0]);
    TaskRunFrame();
  }
  EXPECT_THAT(PartnersCounters(), ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9));
}

TEST_F(StatsExchangeTest, GivesUpASilentPartner) {
  // A value from before the exchange, which the missing answer has to replace with 0.
  PlayerGetSubRecord(1).losses = 3;
  StatsExchangeStart();
  // A question is seen 31 * 14 = 434 times at most, far below the patience, so all 31 rounds of
  // nine questions run their full 14 frames.
  EXPECT_EQ(Talk(INT32_MAX, 0), 31 * 9 * 14);
  EXPECT_THAT(PartnersCounters(), Each(0));
}

}  // namespace
}  // namespace title
