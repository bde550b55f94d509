#include "title/game/scores/result_grades.h"

#include <optional>

#include "title/engine/core/frame_timing.h"
#include "title/engine/world/player_flight.h"
#include "title/game/scores/result_displays.h"
#include "title/game/scores/score.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

const Constant<float> kPercent{0x82001BA8, 100};
constexpr int32_t kLowest = kGradeCount - 1;

std::optional<int32_t> RowOf(ResultDisplayKind kind) {
  if (kind == kChartElement) return 0;
  if (kind == kLastChartElement) return 2;
  if (kind == kEndingElement) return 4;
  return {};
}

int32_t GradeCount(const u32 (&limits)[kGradeCount], uint32_t count) {
  int32_t grade = 0;
  while (grade < kLowest && count < limits[grade]) ++grade;
  return grade;
}

}  // namespace

PlayFigures Task47FillScores() {
  const int player = PlayerGetIndex();
  PlayFigures figures{.score = ScoreRoundedTensPlayer(player),
                      .stageScore = ScoreRoundedTens(player),
                      .kills = ScoreGetWord16(player),
                      .stageKills = ScoreGetWord12(player),
                      .longestChain = ScoreGetWord24(player),
                      .frames = StageRecGetPlayCount(),
                      .stageTargets = ScoreGetWord44(player)};
  if (figures.stageTargets) {
    figures.percent = uint32_t(double{float(figures.stageKills) / float(figures.stageTargets)} * float{kPercent});
  }
  return figures;
}

int32_t Task47GradeTally16(ResultDisplayKind kind, uint32_t kills) {
  const auto row = RowOf(kind);
  return row ? GradeCount(killGrades[*row], kills) : kLowest;
}

int32_t Task47GradeTally24(ResultDisplayKind kind, uint32_t longestChain) {
  const auto row = RowOf(kind);
  return row ? GradeCount(chainGrades[*row], longestChain) : kLowest;
}

int32_t Task47GradeTime(ResultDisplayKind kind, int32_t frames) {
  auto row = RowOf(kind);
  if (!row) return kLowest;
  if (kind == kEndingElement && StageRecGetWord48() != 0) *row += 2;
  int32_t grade = 0;
  while (grade < kLowest && frames >= FrameScale(float(timeGrades[*row][grade]))) ++grade;
  ScoreSetWord96(PlayerGetIndex(), grade);
  return grade;
}

}  // namespace title
