/*
 * Evaluates hand-made score records and compares each of the five slots as well as the count, so
 * that a right code in the wrong slot fails too.
 */
#include "title/game/scores/result_codes.h"

#include <gmock/gmock.h>

#include <array>
#include <span>

#include "title/game/player/player.h"

namespace title {
namespace {

constexpr uint8_t kNone = kNoResultCode;

struct Case {
  const char* name;
  ScoreRecord score, partner;
  std::array<uint8_t, kResultCodeCount> codes;
  int count;
};

// Counters that a case doesn't name are zero, and zero can earn codes: the first case gets 12 for
// no special modes and 13 for no losses. Its 0 unaimed shots would also give 15, but the slots are
// full by then.
const Case kCases[] = {
    {"the first codes find a place", {.kills = 650, .bestChain = 30, .timeGrade = 3}, {}, {1, kNone, kNone, 12, 13}, 3},
    {"each group has its place",
     {.kills = 399,
      .bestChain = 100,
      .unaimedShots = 21,
      .specialModes = 1,
      .hitsTaken = 1,
      .losses = 1,
      .continues = 2,
      .timeGrade = 2},
     {},
     {kNone, 3, 8, kNone, kNone},
     2},
    {"alone in a game for two",
     {.kills = 800, .rollKills = 30, .timeGrade = 5, .joins = 1, .table = kPairTableAlone},
     {.kills = 800},
     {32, kNone, kNone, 44, 66},
     3},
    {"as a team",
     {.kills = 300,
      .bestChain = 40,
      .unaimedShots = 40,
      .specialModes = 1,
      .hitsTaken = 1,
      .losses = 1,
      .stageWins = 9,
      .continues = 8,
      .timeGrade = 1,
      .table = kPairTable},
     {.kills = 290, .bestChain = 25, .stageWins = 1, .continues = 7},
     {34, 36, 39, 42, 49},
     5},
};

TEST(ResultCodes, TellWhatWasRemarkable) {
  for (const Case& game : kCases) {
    // The case's record has player 0, so the evaluation finds the partner in record 1 - 0 = 1.
    PlayerGetSubRecord(0) = game.score;
    PlayerGetSubRecord(1) = game.partner;
    ScoreResultsEvaluate(0);
    // Room for the record's whole array, of which only the first five are compared.
    uint8_t codes[8];
    EXPECT_EQ(ScoreCopyResultCodes(0, codes), game.count) << game.name;
    EXPECT_THAT(std::span(codes).first(kResultCodeCount), testing::ElementsAreArray(game.codes)) << game.name;
  }
}

}  // namespace
}  // namespace title
