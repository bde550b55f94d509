/*
 * Keeps the players' score records: points, chains of kills, counters of events and the highest
 * number of icons. Events come in through the public functions, and what is earned reaches a
 * record only while the score task exists and only for the current player. In each update the task
 * runs the chain down, shows it, limits the icons to the partner's and then applies a requested
 * change of icons. Such a request waits in a single slot until it can be met.
 */
#include "title/game/scores/score.h"

#include <algorithm>

#include "title/engine/core/task_manager.h"
#include "title/engine/core/time_scale.h"
#include "title/engine/math/vector.h"
#include "title/engine/sound/sound.h"
#include "title/engine/world/player_flight.h"
#include "title/game/awards/awards.h"
#include "title/game/awards/option_queries.h"
#include "title/game/enemies/entry_kinds.h"
#include "title/game/player/player.h"
#include "title/game/saves/play_stats.h"
#include "title/game/saves/profile.h"
#include "title/game/scores/record_tables.h"
#include "title/game/scores/score_task.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_select.h"

namespace title {
namespace {

constexpr uint32_t kMaxChain = 999, kLongChain = 50;

const Constant<float> kChainTime{0x8200237C, 120};  // frames
const Constant<float> kLongChainRate{0x820250B8, 0.5f};
const Constant<float> kChainGauge{0x82008C1C, 0.02f};
const Constant<float> kSpeedPoints{0x82008C10, 50};
const Constant<float> kFreeSpeedPoints{0x8201A114, 40};  // that aren't paid

ScoreWork* Work() { return TaskFindWork<ScoreWork>(TaskId::Scores); }

/// The record that the task shows and counts in; null while there is no task.
ScoreRecord* Counted(int player) { return Work() ? &PlayerGetSubRecord(player) : nullptr; }

/// The record of a player who earns something now: the current one.
ScoreRecord* Earning(int player) { return PlayerIsCurrent(player) ? Counted(player) : nullptr; }

// The sum is formed in 64 bits, so adding a 32-bit amount can't wrap before the cut, not even with
// a limit of UINT32_MAX.
void Add(u32& value, uint64_t amount, uint64_t limit) { value = std::min(value + amount, limit); }

// True whenever there was a record to count in, even if the counter already stood at its limit.
bool Count(int player, u32 ScoreRecord::*counter, uint32_t limit = kMaxEvents) {
  ScoreRecord* score = Earning(player);
  if (score) Add(score->*counter, 1, limit);
  return score;
}

uint32_t Read(int player, u32 ScoreRecord::*value) {
  const ScoreRecord* score = Counted(player);
  return score ? +(score->*value) : 0;
}

uint32_t WithoutLastDigit(uint32_t score) { return score / 10 * 10; }

// Pays when a chain reaches certain lengths: each 10 up to 60, each 20 from 80 to 200, each 50
// from 250 on, and 999. Lengths such as 70, 90 and 225 pay nothing. The length must be at least 1,
// since 0 would pay 5000.
uint32_t ChainBonus(uint32_t length) {
  if (length == kMaxChain) return 100'000;
  if (length >= 250) return length % 50 ? 0 : 50'000;
  if (length >= 80 && length <= 200) return length % 20 ? 0 : 15'000;
  return length % 10 || length > 60 ? 0 : 5'000;
}

/// A chain doesn't run out while the player has no chance to go on with it.
bool IsChainFrozen() {
  return PlayerControlsActive() && !StageRecResultActive() && (PlayerIsSpecialMode() || OptIsByte12Eq2());
}

void ScoreChainTick(ScoreRecord& score) {
  // Noted before the chain can be cleared below. A single kill doesn't count as a chain.
  if (score.chain >= 2) score.bestChain = std::max(+score.bestChain, +score.chain);
  // At half the rate and a time scale of 1, the 120 frames of a chain last 240. Freezing stops
  // only the countdown; a timer already at 0 still ends the chain.
  if (!IsChainFrozen()) score.chainTimer -= TimeScaleGet() * (OptIsByte12Eq1() ? +kLongChainRate : 1);
  if (score.chainTimer > 0) return;
  // A chain of 0 is left out, because this point is also passed in every frame without a chain.
  if (score.chain) PlayStatsCountBand(score.chain);
  score.chainTimer = 0;
  score.chain = 0;
}

/// Changes the number of icons as asked. What can't be done yet waits.
void ScoreMarkApply(ScoreWork* work) {
  const int32_t icons = GameStateGetLevel();
  if (work->mark == kMarkAddIcons && icons < kMaxIcons) {
    GameStateSetLevel(icons + work->markCount);
    SndPlay(icons == kMaxIcons - 1 ? kSoundIconLastAdded : kSoundIconAdded);
  } else if (work->mark == kMarkTakeIcons && icons > 0) {
    GameStateSetLevel(icons - work->markCount);
    SndPlay(icons == 4 ? kSoundIconFirstLost : kSoundIconLost);
  } else if (work->mark == kMarkLoseIcons) {
    GameStateSetLevel(0);
    if (icons) SndPlay(icons > 1 ? kSoundIconsLost : kSoundIconLost);
  } else {
    // Keeps the mark, so adding at the maximum or taking at 0 is tried again in the next update.
    return;
  }
  work->mark = kMarkNone;
}

/// Two players have as many icons as the one who has fewer. At the result of a stage each gets his own ones first.
void LimitIcons() {
  if (!FlowTask31AllHave(kPartnerMayJoin) || FlowTask31AllHave(kPartnerShowsResult)) return;
  GameStateSetLevel(std::min(GameStateGetLevel(), PartnerGetFlight().icons));
}

void ScoreTaskInit(ScoreWork* work) {
  *work = {};
  if (ModeScreenGetKind() != kStageSelect) return;
  GameStateSetLevel(0);
  // Handed on as a mark, so that ScoreMarkApply adds the icons in an update, with its sound.
  work->mark = kMarkAddIcons;
  work->markCount = StageSelectGetValue();
}

void ScoreTaskUpdate(ScoreWork* work) {
  ScoreRecord& score = PlayerGetSubRecord(-1);
  ScoreChainTick(score);
  ScoreChainDisplay(work);
  ScoreIconRow(work);
  LimitIcons();
  ScoreMarkApply(work);
  // Comes after the mark has been applied, so an icon added in this frame is counted.
  score.mostIcons = std::max(+score.mostIcons, GameStateGetLevel());
  ScorePopupsUpdate(work);
  ScoreStatsExchange(work->exchange);
}

}  // namespace

void ScoreTaskCreate(uint32_t runMode) {
  TaskSetRunFlags(TaskCreateById<ScoreWork>(TaskId::Scores, TaskClass::Game,
                                            {ScoreTaskInit, ScoreTaskUpdate, nullptr, ScoreTaskDraw}),
                  runMode);
}

void ScoreRecordReset(int player) { PlayerGetSubRecord(player) = {.player = player, .rank = -1}; }

void ScoreResetStage(int player) {
  ScoreRecord* score = Earning(player);
  if (!score) return;
  score->stageScore = score->stageTargets = score->stageTime = score->stageKills = 0;
  score->isStageLocked = false;
  score->mostIcons = GameStateGetLevel();
}

void ScoreLockStage(int player) {
  if (ScoreRecord* score = Earning(player)) score->isStageLocked = true;
}

void ScoreAddPoints(int player, uint32_t points) {
  ScoreRecord* score = Earning(player);
  if (!score) return;
  Add(score->total, points, kMostPoints);
  // Points earned after the lock still go into the total. The lock holds until ScoreResetStage.
  if (!score->isStageLocked) Add(score->stageScore, points, kMostPoints);
  AwardCheckScore(score->total);
}

void ScoreAddTablePoints(int player, int kind) {
  if (kind >= 0) ScoreAddPoints(player, StageTableGetEntry(kind).score);
}

void ScoreAddValuePoints(int player) {
  const float points = (1 + PlayerGetThrottle()) * kSpeedPoints - kFreeSpeedPoints;
  // A throttle of 0 leaves 50 - 40 = 10, which gives 2 points; a throttle of 1 leaves 60, which
  // gives 7. Anything left above 0 gives at least 1.
  if (points > 0) ScoreAddPoints(player, ToInt(points) / 10 + 1);
}

void ScoreAddTally(int player, bool fillsGauge) {
  ScoreRecord* score = Earning(player);
  if (!score) return;
  score->chainTimer = kChainTime;
  // Tested for equality, so a chain asks for the award once, at its 50th kill.
  if (++score->chain == kLongChain && ModeIs7Kind0()) ProfileSetAwardBit(ConsoleAward::LongChain);
  if (score->chain > kMaxChain) {
    score->chain = kMaxChain;
    // A kill beyond the 999th leaves the length at 999, and the empty timer makes the next tick
    // end the chain.
    score->chainTimer = 0;
  }
  ScoreAddPoints(player, ChainBonus(score->chain));
  // The first kill of a chain fills nothing; from the second on, each adds 0.02 to a gauge.
  if (!fillsGauge || score->chain < 2) return;
  if (PlayerIsSpecialMode()) {
    PlayerAddGaugeBonus(kChainGauge);
  } else {
    PlayerGaugeAdd(kChainGauge);
  }
}

void ScoreChainEnd() {
  // The chain itself is left to ScoreChainTick, which still notes its length as the best and
  // reports it before clearing it.
  if (ScoreRecord* score = Counted(-1)) score->chainTimer = 0;
}

void ScoreBump12(int player) {
  Count(player, &ScoreRecord::stageKills, kMaxKills);
  if (Count(player, &ScoreRecord::kills, kMaxKills)) AwardCounterInc7();
}
void ScoreBump64(int player) {
  if (Count(player, &ScoreRecord::aimedKills, kMaxKills)) AwardCounterInc4();
}
void ScoreBump68(int player) { Count(player, &ScoreRecord::specialKills, kMaxKills); }
void ScoreBump72(int player) { Count(player, &ScoreRecord::rollKills, kMaxKills); }
void ScoreBumpPair44(int player) {
  Count(player, &ScoreRecord::stageTargets, UINT32_MAX);
  Count(player, &ScoreRecord::targets, UINT32_MAX);
}
void ScoreBumpPair52(int player) {
  Count(player, &ScoreRecord::stageTime, UINT32_MAX);
  Count(player, &ScoreRecord::time, UINT32_MAX);
}
void ScoreBump60(int player) { Count(player, &ScoreRecord::unaimedShots); }
void ScoreBump76(int player) { Count(player, &ScoreRecord::specialModes); }
void ScoreBump80(int player) { Count(player, &ScoreRecord::hitsTaken); }
void ScoreBump84(int player) { Count(player, &ScoreRecord::losses); }
void ScoreBump88(int player) { Count(player, &ScoreRecord::stageWins); }
void ScoreBump92(int player) { Count(player, &ScoreRecord::continues); }
void ScoreBump100(int player) { Count(player, &ScoreRecord::joins); }
void ScoreSetWord96(int player, uint32_t timeGrade) {
  if (ScoreRecord* score = Earning(player)) score->timeGrade = timeGrade;
}

// False means only that the mark is out of range; without a task the request is dropped and the
// result is still true. A new mark replaces one that is waiting.
bool ScoreSetEntryMark(int32_t mark, int32_t count) {
  if (mark < kMarkNone || mark > kMarkLoseIcons) return false;
  if (ScoreWork* work = Work()) {
    work->mark = mark;
    work->markCount = count;
  }
  return true;
}

uint32_t ScoreRoundedTens(int player) { return WithoutLastDigit(Read(player, &ScoreRecord::stageScore)); }
// Reads the record directly, so the total is there even without the score task, while the stage
// score above is then 0.
uint32_t ScoreRoundedTensPlayer(int player) { return WithoutLastDigit(PlayerGetSubRecord(player).total); }
uint32_t ScoreGetRankedTens(int player) { return WithoutLastDigit(PlayerGetSubRecord(player).rankedScore); }
uint32_t ScoreGetTableKind(int player) { return PlayerGetSubRecord(player).table; }
int32_t ScoreGetRank(int player) { return PlayerGetSubRecord(player).rank; }
uint32_t ScoreGetWord120(int player) { return PlayerGetSubRecord(player).rankedKills; }
int32_t ScoreGetWord40(int player) { return PlayerGetSubRecord(player).mostIcons; }

uint32_t ScoreGetWord12(int player) { return Read(player, &ScoreRecord::stageKills); }
uint32_t ScoreGetWord16(int player) { return Read(player, &ScoreRecord::kills); }
uint32_t ScoreGetWord24(int player) { return Read(player, &ScoreRecord::bestChain); }
uint32_t ScoreGetWord44(int player) { return Read(player, &ScoreRecord::stageTargets); }

int ScoreLeaderIndex() {
  if (!GameStateTestFlag23() || !GameStateCheckTask31Gate()) return PlayerGetIndex();
  // Compared with their last digits, unlike the rounded scores: 1239 beats 1234, though both round
  // to 1230.
  const uint32_t first = PlayerGetSubRecord(0).stageScore, second = PlayerGetSubRecord(1).stageScore;
  if (!first && !second) return PlayerGetIndex();
  // Equal scores above 0 make player 0 the leader, whoever the current player is.
  return second > first;
}

}  // namespace title
