/*
 * Turns the counters of a score record into at most five codes. ScoreResultsEvaluate has JudgeSolo
 * or JudgePair set one bit for each code that the game has earned, then ChooseCodes picks those
 * that fit into the record. The numbers of the codes therefore matter: 0 to 31 belong to one
 * player, those from 32 on to two, and when room runs out, lower ones go first. The record's table
 * has to be set before, because it decides who judges and whether the partner's record is read.
 */
#include "title/game/scores/result_codes.h"

#include <algorithm>
#include <bitset>
#include <cstdlib>
#include <iterator>

#include "title/game/menus/info_screen.h"
#include "title/game/player/player.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

constexpr int kSoloCodes = 0, kPairCodes = 32;
// The first nine codes of either range form three groups: kills, chain and time.
constexpr int kGroupCount = 3, kGroupSize = 3;

using Results = std::bitset<kResultCodes>;

// A limit includes its own value: exactly 600 kills reach the limit of 600.
struct Limit {
  int32_t value;
  int code;
};

// Only the first limit that holds gives its code.
void AtLeast(Results& results, int32_t value, std::initializer_list<Limit> limits) {
  // The limits have to be listed from the highest down. For 650 kills, {800, 600, 400} fails at
  // 800 and stops at 600; listed upwards, 400 would always win.
  const auto limit = std::ranges::find_if(limits, [=](const Limit& candidate) { return value >= candidate.value; });
  if (limit != limits.end()) results.set(limit->code);
}
// The reverse: limits are listed from the lowest up, so 3 unaimed shots pass over 0 and stop at 5.
void AtMost(Results& results, int32_t value, std::initializer_list<Limit> limits) {
  const auto limit = std::ranges::find_if(limits, [=](const Limit& candidate) { return value <= candidate.value; });
  if (limit != limits.end()) results.set(limit->code);
}

/// How the player did in the events of the stages he has played.
void JudgeEvents(Results& results, int manyBest, int someBest, int noneBest) {
  const auto count = [steps = StageRecGetStageFlags().Reached()](uint8_t flag) {
    return std::ranges::count_if(steps, [=](const StageSteps::Step& step) { return step.flags & flag; });
  };
  const auto best = count(kStageStepEventWonBest);
  // More than five best results are enough by themselves. Below that, at least three events must
  // be won, and a single best one among the stages already gives someBest.
  if (best > 5) {
    results.set(manyBest);
  } else if (count(kStageStepEventWon) > 2) {
    results.set(best ? someBest : noneBest);
  }
}

Results JudgeSolo(const ScoreRecord& score) {
  Results results;
  AtLeast(results, score.kills, {{800, 0}, {600, 1}, {400, 2}});
  AtLeast(results, score.bestChain, {{100, 3}, {80, 4}, {60, 5}});
  // Grades 3 and 4 get no code; 5, the worst, gets one of its own below.
  AtMost(results, score.timeGrade, {{0, 6}, {1, 7}, {2, 8}});
  AtLeast(results, score.timeGrade, {{5, 11}});
  AtLeast(results, score.continues, {{10, 9}});
  AtLeast(results, score.unaimedShots, {{300, 10}});
  AtMost(results, score.specialModes, {{0, 12}});
  // A game without losses gets code 13 only; how few continues it took counts just for a player
  // who has lost: none gives 20, one gives 26.
  if (score.losses) {
    AtMost(results, score.continues, {{0, 20}, {1, 26}});
  } else {
    results.set(13);
  }
  AtLeast(results, score.rollKills, {{100, 14}, {50, 21}, {30, 27}});
  AtMost(results, score.unaimedShots, {{0, 15}, {5, 22}, {20, 28}});
  AtLeast(results, score.aimedKills, {{50, 16}, {30, 23}, {20, 29}});
  AtLeast(results, score.specialKills, {{300, 17}, {200, 24}, {50, 30}});
  JudgeEvents(results, 18, 25, 31);
  AtMost(results, score.hitsTaken, {{0, 19}});
  return results;
}

/// Compares two players who have finished the game together.
void JudgeTeam(Results& results, const ScoreRecord& a, const ScoreRecord& b) {
  AtMost(results, a.unaimedShots + b.unaimedShots, {{4, 48}, {12, 59}, {39, 67}});
  // The greater of the two, so both players have to keep within the limit. Taking the smaller one
  // with AtLeast, as below, likewise means that both have reached it.
  AtMost(results, std::max(+a.continues, +b.continues), {{0, 46}, {1, 57}, {2, 65}});
  AtMost(results, a.hitsTaken + b.hitsTaken, {{0, 54}});
  AtLeast(results, std::min(+a.continues, +b.continues), {{7, 42}});
  AtLeast(results, std::min(+a.unaimedShots, +b.unaimedShots), {{300, 43}});
  AtMost(results, a.specialModes + b.specialModes, {{0, 45}});
  AtMost(results, std::abs(int(a.stageWins - b.stageWins)), {{2, 55}});
  AtMost(results, std::min(+a.stageWins, +b.stageWins), {{0, 56}});
  // The difference is unsigned: 290 - 300 wraps around, and only the conversion to int makes it
  // -10, so that abs gives 10.
  const int killsApart = std::abs(int(a.kills - b.kills));
  // Being close counts only from 500 kills together: 300 and 290 are 10 apart and give code 49.
  if (a.kills + b.kills >= 500) AtMost(results, killsApart, {{10, 49}, {20, 60}, {50, 68}});
  AtLeast(results, killsApart, {{500, 50}, {300, 61}, {200, 69}});
}

/// A game for two; without a partner when he hasn't finished it.
Results JudgePair(const ScoreRecord& score, const ScoreRecord* partner) {
  // Without a partner the sums are the player's own counters, held against the same limits.
  const auto sum = [&](u32 ScoreRecord::*counter) { return score.*counter + (partner ? +(partner->*counter) : 0); };
  Results results;
  AtLeast(results, sum(&ScoreRecord::kills), {{800, 32}, {600, 33}, {400, 34}});
  AtMost(results, score.timeGrade, {{0, 38}, {1, 39}, {2, 40}});
  AtLeast(results, score.timeGrade, {{5, 44}});
  AtLeast(results, sum(&ScoreRecord::rollKills), {{100, 47}, {50, 58}, {30, 66}});
  AtLeast(results, sum(&ScoreRecord::aimedKills), {{60, 51}, {40, 62}, {20, 70}});
  AtLeast(results, sum(&ScoreRecord::specialKills), {{300, 52}, {200, 63}, {100, 71}});
  JudgeEvents(results, 53, 64, 72);
  // Has to return here, because everything below reads the partner's record.
  if (!partner) {
    AtMost(results, score.joins, {{0, 41}});
    return results;
  }
  // The shorter of the two chains counts: 40 and 25 give code 36.
  AtLeast(results, std::min(+score.bestChain, +partner->bestChain), {{40, 35}, {20, 36}, {10, 37}});
  if (!GameStateWasJoined() && !GameStateTestFlag22()) JudgeTeam(results, score, *partner);
  return results;
}

/// One code of each of the first groups, then the others while there is room.
void ChooseCodes(const Results& results, int first, ScoreRecord& score) {
  // Marks all slots as empty; the count at the end relies on it.
  std::ranges::fill(score.resultCodes, kNoResultCode);
  int code = first;
  for (int group = 0; group < kGroupCount; ++group) {
    // Code runs on from group to group. The judges set at most one code in each group, so none
    // overwrites another.
    for (const int end = code + kGroupSize; code < end; ++code) {
      if (results[code]) score.resultCodes[group] = code;
    }
  }
  // Goes on with the tenth code of the range and fills slots 3 and 4; later codes are dropped.
  for (int slot = kGroupCount; code < kResultCodes && slot < kResultCodeCount; ++code) {
    if (results[code]) score.resultCodes[slot++] = code;
  }
  // Counts the filled slots, since groups can leave gaps: {none, 3, 8, none, none} counts 2.
  score.resultCodeCount =
      kResultCodeCount - std::count(score.resultCodes, score.resultCodes + kResultCodeCount, kNoResultCode);
}

}  // namespace

void ScoreResultsEvaluate(int player) {
  ScoreRecord& score = PlayerGetSubRecord(player);
  const bool isSolo = score.table == kSoloTable;
  // Takes the number from the record, because the argument may be -1.
  const ScoreRecord* partner = score.table == kPairTable ? &PlayerGetSubRecord(1 - score.player) : nullptr;
  const Results results = isSolo ? JudgeSolo(score) : JudgePair(score, partner);
  // The mask keeps only the 32 codes for one player. Without it, to_ulong would throw where
  // unsigned long has 32 bits and a pair code is set. All earned codes count here, not just the
  // five that are chosen next.
  if (ModeScreenGetKind() == kScoreAttack) InfoScreenAddUnlocks((results & Results(UINT32_MAX)).to_ulong());
  ChooseCodes(results, isSolo ? kSoloCodes : kPairCodes, score);
}
void ScoreResultsEvaluateCurrent() { ScoreResultsEvaluate(-1); }

int ScoreCopyResultCodes(int player, uint8_t* codes) {
  const ScoreRecord& score = PlayerGetSubRecord(player);
  // Copies the whole array, so the caller needs room for all 8 bytes, not for five.
  std::ranges::copy(score.resultCodes, codes);
  return score.resultCodeCount;
}

}  // namespace title
