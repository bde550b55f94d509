// The displays between the stages, which task 47 shows: the chart of the stages, and results. Each kind derives a class
// and is a row of the table in result_displays.cpp.
#pragma once

#include <cstdint>

#include "title/engine/core/containers.h"

namespace title {

void Task47Create(uint32_t runFlags);

enum ResultDisplayKind : int32_t {
  kResultElement = 0,
  kChartElement = 1,      ///< with the result of a game so far
  kLastChartElement = 2,  ///< the same, before the last stages
  kContinueElement = 3,
  kPreStageElement = 4,
  kEndingElement = 5,
};
/// Does nothing when the element is there.
void Task47KindStart(ResultDisplayKind kind);
void Task47KindStop(ResultDisplayKind kind);
/// Whether it has ended, or was never there.
bool Task47KindIsDone(ResultDisplayKind kind);

class ResultDisplay {
 public:
  virtual ~ResultDisplay() = default;
  /// False when it has ended.
  virtual bool Update() = 0;
  virtual void Draw() = 0;
};

// Results: of a stage, of the game so far, and of the whole game.
UniquePtr<ResultDisplay> Task47BindSetC(ResultDisplayKind kind);
UniquePtr<ResultDisplay> Task47BindSetD(ResultDisplayKind kind);
UniquePtr<ResultDisplay> Task47BindSetE(ResultDisplayKind kind);

/// Who plays the game whose results are shown.
enum class ResultParty {
  Solo,
  Alone,  ///< a game for two, but the partner doesn't play
  Pair,
};
ResultParty Task47SetVariant(ResultDisplayKind kind);

/// What a player has achieved.
struct PlayFigures {
  uint32_t score, stageScore;
  uint32_t kills, stageKills;
  uint32_t longestChain;
  int32_t frames;
  uint32_t stageTargets;
  uint32_t percent;  ///< of these, that he has destroyed
};

/// What a display shows: the scores as they stood when it came.
struct ResultScores {
  ResultDisplayKind kind;
  ResultParty party;
  int player;              ///< the current one
  PlayFigures figures[2];  ///< of both players; a partner who doesn't play has none

  const PlayFigures& Own() const { return figures[player]; }
};
ResultScores Task47FillScores(ResultDisplayKind kind);

// Grades from 0, the best, to 5.
int32_t Task47GradeTally16(const ResultScores& scores, uint32_t kills);
int32_t Task47GradeTally24(const ResultScores& scores, uint32_t longestChain);
/// The ranking takes this grade too.
int32_t Task47GradeTime(const ResultScores& scores, int32_t frames);

}  // namespace title
