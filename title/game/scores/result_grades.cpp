/*
 * Collects the figures of a stage or game for its result display and turns them into grades from
 * 0, the best, to 5. The party is settled first, since it decides whose figures are read and which
 * limits apply. Grading picks a row by the kind of display and the party, then walks along its
 * limits; a display without a row gets the lowest grade.
 */
#include "title/game/scores/result_grades.h"

#include <algorithm>
#include <optional>

#include "title/engine/core/frame_timing.h"
#include "title/engine/world/player_flight.h"
#include "title/game/scores/result_displays.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

const Constant<float> kPercent{0x82001BA8, 100};
constexpr int32_t kLowest = kGradeCount - 1;

/// The later endings have times of their own.
std::optional<int32_t> RowOf(const ResultScores& scores, bool isTime = false) {
  // True for Alone as well as Pair, so both use the rows for two.
  const int32_t isForTwo = scores.party != ResultParty::Solo;
  if (scores.kind == kChartElement) return isForTwo;
  if (scores.kind == kLastChartElement) return 2 + isForTwo;
  // Rows 6 and 7 exist only in timeGrades; without the check of isTime they would lie past the end
  // of the other tables.
  if (scores.kind == kEndingElement) return (isTime && StageRecGetWord48() != 0 ? 6 : 4) + isForTwo;
  return {};
}

// Needs limits that fall from left to right. The last one is never compared: with 50, 40, 30, 20,
// 10 in front of it, a count of 49 gets 1 and a count of 9 gets 5.
int32_t GradeCount(const u32 (&limits)[kGradeCount], uint32_t count) {
  int32_t grade = 0;
  while (grade < kLowest && count < limits[grade]) ++grade;
  return grade;
}

PlayFigures FiguresOf(int player) {
  return {.score = ScoreRoundedTensPlayer(player),
          .stageScore = ScoreRoundedTens(player),
          .kills = ScoreGetWord16(player),
          .stageKills = ScoreGetWord12(player),
          .longestChain = ScoreGetWord24(player),
          .frames = StageRecGetPlayCount()};
}

}  // namespace

ResultParty Task47SetVariant(ResultDisplayKind kind) {
  if (!GameStateTestFlag23()) return ResultParty::Solo;
  const bool plays = kind == kPreStageElement ? FlowTask31AllHave(kPartnerCanPlay) &&
                                                    !FlowTask31AllHave(kPartnerMayNotJoin | kPartnerGameOver)
                                              : !GameStateCheckTask31Any();
  return plays ? ResultParty::Pair : ResultParty::Alone;
}

ResultScores Task47FillScores(ResultDisplayKind kind) {
  ResultScores scores{.kind = kind, .party = Task47SetVariant(kind), .player = PlayerGetIndex()};
  const bool isPair = scores.party == ResultParty::Pair;
  // Two players are measured by the same targets.
  const uint32_t targets = isPair ? std::max(ScoreGetWord44(0), ScoreGetWord44(1)) : ScoreGetWord44(scores.player);
  for (int player = 0; player < 2; ++player) {
    PlayFigures& figures = scores.figures[player];
    if (isPair || player == scores.player) figures = FiguresOf(player);
    figures.stageTargets = targets;
    // Without targets the percentage is left alone, which avoids dividing by zero. The float
    // quotient is multiplied as a double and then cut, so 29 of 100 gives 28.
    if (targets) figures.percent = uint32_t(double{float(figures.stageKills) / float(targets)} * float{kPercent});
  }
  return scores;
}

int32_t Task47GradeTally16(const ResultScores& scores, uint32_t kills) {
  const auto row = RowOf(scores);
  return row ? GradeCount(killGrades[*row], kills) : kLowest;
}

int32_t Task47GradeTally24(const ResultScores& scores, uint32_t longestChain) {
  const auto row = RowOf(scores);
  return row ? GradeCount(chainGrades[*row], longestChain) : kLowest;
}

int32_t Task47GradeTime(const ResultScores& scores, int32_t frames) {
  const auto row = RowOf(scores, true);
  if (!row) return kLowest;
  // The limits are seconds, and a time equal to one has already missed it: at 60 frames a second
  // and a limit of 60, 3599 frames get 0 and 3600 get 1.
  int32_t grade = 0;
  while (grade < kLowest && frames >= FrameScale(float(timeGrades[*row][grade]))) ++grade;
  ScoreSetWord96(scores.player, grade);
  return grade;
}

}  // namespace title
