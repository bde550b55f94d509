/*
 * Finds the place of a finished game in the saved tables, writes it there, and checks and merges
 * tables from another machine. ScoreRankUpdate fills the ranking fields of the score record and
 * its place; RecordTableInsert works from these fields, so it has to come later, and it looks for
 * the place again before it writes. Both read the save through FindPlace. RecordTableMerge walks
 * two tables in step and needs both to be sorted best first, which RecordTableIsSound checks.
 */
#include "title/game/scores/record_tables.h"

#include <algorithm>
#include <cstring>
#include <iterator>

#include "title/engine/world/player_flight.h"
#include "title/game/player/player.h"
#include "title/game/saves/save_block.h"
#include "title/game/scores/result_codes.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/record_sync.h"

namespace title {
namespace {

constexpr int32_t kAbsentVariant = 2;
const Constant<const char*> kAbsentName{0x82027514, "CPU"};

// The variant goes into the upper four bits: variant 2 with aircraft 1 gives 0x21.
uint8_t Style(int player) { return PlayerGetVariantChoice(player) << 4 | (PlayerGetAircraftChoice(player) & 0xF); }

/// Gives the player who doesn't take part a name for the table.
void NameAbsentPlayer(int player) {
  PlayerSetAircraftChoice(player, 0);
  PlayerSetVariantChoice(player, kAbsentVariant);
  PlayerSetName(player, kAbsentName);
}

/// Whether he has reached his ending. He may have left it already.
bool HasPartnerFinished() { return FlowTask31AllHave(kPartnerMayNotJoin); }

// Adds up both players when the partner has finished, otherwise only the current one. With 2,000
// points for player 0 and 3,000 for player 1, both finished, the game ranks with 5,000 and player
// 1 leads.
void RankPair(int player, ScoreRecord& score) {
  const bool hasPartnerFinished = HasPartnerFinished();
  score.rankedScore = score.rankedKills = 0;
  uint32_t best = 0;
  for (int i = 0; i < 2; ++i) {
    if (!PlayerIsCurrent(i) && !hasPartnerFinished) continue;
    const ScoreRecord& counted = PlayerGetSubRecord(i);
    score.rankedScore += ScoreRoundedTensPlayer(i);
    score.rankedKills += counted.kills;
    // Only a greater total takes the lead, so a tie goes to player 0, and without points the
    // leader stays as the caller set it.
    if (counted.total > best) {
      best = counted.total;
      score.leader = i;
    }
  }
  score.table = hasPartnerFinished ? kPairTable : kPairTableAlone;
  if (!hasPartnerFinished) NameAbsentPlayer(1 - player);
}

/// The place of a score in its table; -1: none.
int32_t FindPlace(const RecordArea& records, const ScoreRecord& score) {
  // Index 0 is the table for one player; both kinds of pair games share index 1.
  const auto& entries = records.tables[score.table != kSoloTable].entries;
  // Strictly less, so a new game goes behind those with the same score. Empty entries have score
  // 0, so a game of 0 points finds no place even in an empty table.
  const auto place =
      std::ranges::find_if(entries, [&](const RecordEntry& entry) { return entry.score < score.rankedScore; });
  return place == std::end(entries) ? -1 : place - entries;
}

// Names are compared only up to their zero. Two empty entries are the same game too, so a merge
// skips received empty entries when the local table has one.
bool IsSameGame(const RecordEntry& a, const RecordEntry& b) {
  const auto hasSameName = [&](int player) {
    return std::strncmp(a.names[player], b.names[player], sizeof a.names[player]) == 0;
  };
  return hasSameName(0) && hasSameName(1) && a.score == +b.score && a.codeCount == b.codeCount &&
         std::ranges::equal(a.codes, b.codes) && std::ranges::equal(a.styles, b.styles);
}

}  // namespace

int32_t ScoreRankUpdate(int player) {
  ScoreRecord& score = PlayerGetSubRecord(player);
  score.leader = player;
  if (GameStateTestFlag23()) {
    RankPair(player, score);
  } else {
    score.table = kSoloTable;
    score.rankedScore = ScoreRoundedTensPlayer(player);
    score.rankedKills = score.kills;
  }
  return score.rank = FindPlace(SaveCopyRecordsOut(), score);
}

bool ScoreRankCheck() {
  const int player = PlayerGetIndex();
  // The ranking has to come first: it sets the table, by which the evaluation chooses between the
  // codes for one player and for two.
  if (ScoreRankUpdate(player) < 0) return false;
  ScoreResultsEvaluate(player);
  return true;
}

void RecordTableInsert() {
  ScoreRecord& score = PlayerGetSubRecord(-1);
  if (score.rank < 0) return;
  RecordArea records = SaveCopyRecordsOut();
  score.rank = FindPlace(records, score);  // games of other players may have come since
  if (score.rank < 0) return;
  auto& entries = records.tables[score.table != kSoloTable].entries;
  RecordEntry& entry = entries[score.rank];
  // Moves the entries from this place on down by one, from the back because the ranges overlap;
  // the last one drops out. At place 19 nothing moves.
  std::move_backward(&entry, std::end(entries) - 1, std::end(entries));

  // Fields not named here become zero, so no name or style of the entry that stood here remains.
  entry = {.score = score.rankedScore,
           .playerCount = uint8_t(score.table == kSoloTable ? 1 : 2),
           .codeCount = score.resultCodeCount,
           .kills = score.rankedKills};
  std::copy_n(score.resultCodes, kResultCodeCount, entry.codes);
  for (int i = 0; i < entry.playerCount; ++i) {
    // The leader's name comes first: with leader 1 the order is 1, 0.
    const int player = i == 0 ? +score.leader : 1 - score.leader;
    // Copies at most 7 characters; the eighth byte is still zero from the assignment above and
    // ends the name.
    std::strncpy(entry.names[i], PlayerGetName(player), sizeof entry.names[i] - 1);
    entry.styles[i] = Style(player);
  }
  SaveCopyRecordsIn(records);
  if (score.table == kPairTableAlone) RecordSyncAnnounce();
}

// The score limit is that of two players together, 19,999,998. Empty entries pass, and equal
// scores may follow each other.
bool RecordTableIsSound(const RecordTable& table) {
  const auto isSound = [](const RecordEntry& entry) {
    const auto isCode = [](uint8_t code) { return code < kResultCodes || code == kNoResultCode; };
    const auto ends = [](const char(&name)[8]) { return std::ranges::find(name, '\0') != std::end(name); };
    return std::ranges::all_of(entry.names, ends) && entry.score <= 2 * kMostPoints && entry.playerCount <= 2 &&
           entry.codeCount <= kResultCodeCount && std::ranges::all_of(entry.codes, isCode);
  };
  return std::ranges::all_of(table.entries, isSound) &&
         std::ranges::is_sorted(table.entries, std::greater<uint32_t>(), &RecordEntry::score);
}

int32_t RecordTableMerge(RecordTable& local, const RecordTable& received) {
  // Both machines put the first player's entry before the second one's when their scores are equal.
  const bool putsReceivedFirst = PlayerGetIndex() == 1;
  RecordTable merged;
  const RecordEntry* own = local.entries;
  const RecordEntry* other = received.entries;
  int32_t taken = 0;
  for (RecordEntry& entry : merged.entries) {
    // Skips received games that are already here, so none gets in twice.
    other = std::find_if_not(other, std::end(received.entries), [&](const RecordEntry& candidate) {
      return std::ranges::any_of(local.entries, [&](const RecordEntry& known) { return IsSameGame(known, candidate); });
    });
    const bool takesOther = other != std::end(received.entries) &&
                            (other->score > own->score || (putsReceivedFirst && other->score == +own->score));
    // Each round takes one entry from one side, so twenty rounds can't read past the end of the
    // local ones. With 9,000 and 5,000 here and 7,000 received, the result is 9,000, 7,000, 5,000,
    // and one is taken.
    entry = takesOther ? *other++ : *own++;
    taken += takesOther;
  }
  // Only now, because the loop still reads the local table, and both arguments may be the same
  // table.
  local = merged;
  return taken;
}

}  // namespace title
