/*
 * Collects play statistics in two places: a run's own sums in memory, and the saved statistics,
 * which are changed through SaveChangeStatistics. Beginning a run turns the saved averages back
 * into sums, the counting calls add to them, and ending the run divides them again by the number
 * of games. Games and stages go straight into the saved statistics. PlayStatsBeginRun therefore
 * has to come after the save is loaded and before the run's first game.
 */
#include "title/game/saves/play_stats.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <utility>

#include "title/engine/core/frame_timing.h"
#include "title/game/awards/awards.h"
#include "title/game/saves/save_block.h"
#include "title/game/session/game_record.h"

namespace title {
namespace {

constexpr int32_t kNoStage = -1;
constexpr float kRounding = 0.5f;
constexpr float kLengthStep = 30;  // seconds

/// A run goes from the start of play to its end. Its sums are those of all games, so that the save needs only averages.
struct Run {
  bool isFinished = false;
  uint32_t rolls = 0, modeUses = 0, chains[5] = {};
  // Since the last stage result, which takes the count and clears it.
  uint32_t stageModeUses = 0;
  bool hasContinued = false, isMarked = false;
  bool isShared = false, isInSession = false;
  uint32_t continues = 0, games = 0, endings = 0;
  uint32_t kills = 0, results = 0;
  int32_t stage = kNoStage;  ///< in which the player was asked whether he continues
};
Run run;
uint32_t lastTime = 0;

/// Stays at the greatest value.
void Add(u32& sum, uint32_t number = 1) { sum = uint32_t(std::min<uint64_t>(uint64_t{sum} + number, UINT32_MAX)); }

float PerGame(uint32_t sum, uint32_t games) { return games ? float(sum) / float(games) : 0; }
// Rounds to the nearest whole number, since the average of a sum is rarely exact: 3 games at
// 2.3333 give 7. The upper limit keeps the result within what the cast can hold.
uint32_t FromAverage(float average, uint32_t games) {
  return uint32_t(std::clamp(std::fma(float(games), average, kRounding), 0.f, 4e9f));
}

bool IsStage(int32_t place) { return place >= 0 && place < kStatisticsStages; }

void FinishRun() {
  // A run is completed once. Later calls change nothing until the next run begins.
  if (std::exchange(run.isFinished, true)) return;
  PlayStatistics& all = SaveChangeStatistics();
  all.rolls = PerGame(run.rolls, all.games);
  all.modeUses = PerGame(run.modeUses, all.games);
  for (size_t i = 0; i < std::size(run.chains); ++i) all.chains[i] = PerGame(run.chains[i], all.games);
  all.firstGamesPerRun = PerGame(all.firstGames, all.runs);
  if (run.isShared) Add(all.sharedRuns);
  if (run.isInSession) Add(all.sessionRuns);
  if (run.endings == 0) return;
  // Has to be read before the endings are added. The first ending sets the fewest continues, as
  // the zero that was there would win each comparison.
  const bool isFirst = all.endings == 0;
  Add(all.endings, run.endings);
  Add(all.continues, run.continues);
  all.fewestContinues = isFirst ? run.continues : std::min<uint32_t>(all.fewestContinues, run.continues);
  all.continuesPerEnding = PerGame(all.continues, all.endings);
}

}  // namespace

void PlayStatsBeginRun() {
  const PlayStatistics& all = SaveChangeStatistics();
  // Whatever isn't named here goes back to its default, which also clears the flags of the last
  // run. The chains are filled in afterwards for that reason.
  run = {.rolls = FromAverage(all.rolls, all.games), .modeUses = FromAverage(all.modeUses, all.games)};
  for (size_t i = 0; i < std::size(run.chains); ++i) run.chains[i] = FromAverage(all.chains[i], all.games);
}

void PlayStatsSetRunFlagA() { run.isShared = true; }
void PlayStatsSetRunFlagB() { run.isInSession = true; }

// Play time is added and saved in the other start modes too. Only the run's statistics are left
// out there.
void PlayStatsEndGame() {
  if (GameRecordGetStartMode() == kStartNormal) FinishRun();
  PlayStatsAddPlayTime();
  SaveBlockCommit();
}

void PlayStatsRecordPlay(uint32_t length, bool hasContinued) {
  if (GameRecordGetStartMode() != kStartNormal) return;
  PlayStatistics& all = SaveChangeStatistics();
  // The number of games before this one, needed as the weight of the old average below.
  const float before = float(all.games);
  Add(all.games);
  if (run.games++ == 0) Add(all.runs);
  if (!hasContinued) Add(all.firstGames);
  Add(all.allGames, length);
  // Once the sum stands at its limit it no longer gives an average, so the old average is carried
  // on with its weight.
  all.averageGame = all.allGames < UINT32_MAX ? PerGame(all.allGames, all.games)
                                              : (before * all.averageGame + float(length)) / float(all.games);
  // The first game sets the shortest length, which would otherwise stay at zero.
  all.shortestGame = all.games == 1 ? length : std::min<uint32_t>(all.shortestGame, length);
  all.longestGame = std::max<uint32_t>(all.longestGame, length);
  // Bins are 30 seconds wide and begin with their lower limit: 29 seconds go into bin 0, 30 into
  // bin 1. The last of the 31 takes everything from 900 seconds on.
  uint32_t bin = 0;
  while (bin < std::size(all.gamesByLength) - 1 && length >= uint32_t(FrameScale(kLengthStep * float(bin + 1)))) ++bin;
  Add(all.gamesByLength[bin]);
  PlayStatsAddPlayTime();
  SaveBlockCommit();
}

void PlayStatsAddPlayTime() {
  const auto now = uint32_t(GameRecordScaledClock());
  // If the clock has gone back, nothing is added, and counting goes on from its new time.
  if (now > lastTime) Add(SaveChangeStatistics().playTime, now - lastTime);
  lastTime = now;
}

void PlayStatsCountA() { ++run.rolls; }
void PlayStatsCountB() {
  ++run.modeUses;
  ++run.stageModeUses;
  AwardCounterInc5();
}
void PlayStatsCountD() { ++run.endings; }

void PlayStatsCountBand(int32_t length) {
  constexpr int32_t kLengths[] = {10, 20, 40, 70};
  // Each limit belongs to the band above it: 9 is in band 0, 10 in band 1, 69 in band 3 and 70 in
  // band 4.
  ++run.chains[std::ranges::upper_bound(kLengths, length) - kLengths];
  AwardCounterAdd8(uint32_t(length));
}

void PlayStatsStageBegin(int32_t place) {
  if (IsStage(place)) run.stage = place;
}

void PlayStatsStageEnd(int32_t place) {
  if (!IsStage(place)) return;
  // The stage may have changed while the player was asked. The continue then counts for the stage
  // in which the question began.
  const bool hasChanged = run.stage != kNoStage && run.stage != place;
  StageStatistics& stage = SaveChangeStatistics().stages[hasChanged ? run.stage : place];
  Add(stage.continues);
  ++run.continues;
  if (!run.hasContinued) {
    Add(stage.firstContinues);
    if (run.results > 0) {
      constexpr uint32_t kKills[] = {40, 30, 20, 10};
      // After such a change the newest result isn't counted as a stage, though its kills are: 120
      // kills in 2 results give 120. A single result is still divided by 1.
      const uint32_t average = run.kills / (hasChanged && run.results > 1 ? run.results - 1 : run.results);
      // Finds the first limit that the average reaches: 40 goes into bin 0, 35 into bin 1, and 9
      // into bin 4, past the last limit.
      Add(stage.firstByKills[std::ranges::lower_bound(kKills, average, std::greater()) - kKills]);
    }
  }
  run.hasContinued = true;
  // The question is answered, so a later continue doesn't look back to this stage.
  run.stage = kNoStage;
}

void PlayStatsStageCount(int32_t place) {
  if (IsStage(place)) Add(SaveChangeStatistics().stages[place].gameOvers);
}

void PlayStatsStageMark(int32_t place) {
  if (run.isMarked || !IsStage(place)) return;
  Add(SaveChangeStatistics().stages[place].marks);
  run.isMarked = true;
}

void PlayStatsStageRecordCell(const StageResult& result) {
  constexpr int kByIcons[] = {0, 1, 1, 2, 2, 3, 3, 4};
  constexpr int kAircraft = 3, kColumns = 5;
  // These numbers become indices below, so a result with any of them out of range is dropped
  // whole.
  if (!IsStage(result.stageRow) || result.icons < 0 || result.icons >= int(std::size(kByIcons)) ||
      result.aircraft < 0 || result.aircraft >= kAircraft) {
    return;
  }
  StageStatistics& stage = SaveChangeStatistics().stages[result.stageRow];
  // Only the average and its count are saved, so the old average is weighted by the old count:
  // 1000 after one result and then 2000 make 1500.
  const auto addToAverage = [](f32& average, u32& count, float value) {
    const float before = float(count);
    Add(count);
    average = (before * average + value) / float(count);
  };
  // Five columns for each aircraft: aircraft 2 with 7 icons is 5 * 2 + 4, the last cell, 14.
  const int cell = kColumns * result.aircraft + kByIcons[result.icons];
  addToAverage(stage.cellScores[cell], stage.cells[cell], float(result.score));
  addToAverage(stage.modeUses, stage.results, float(run.stageModeUses));
  run.stageModeUses = 0;
  run.kills += result.kills;
  ++run.results;
}

}  // namespace title
