// The twenty best games of one player and of two, as the save keeps them.
#pragma once

#include "title/game/scores/score.h"

namespace title {

constexpr uint32_t kMostPoints = 9'999'999;  ///< of a player in a game

struct RecordEntry {
  char names[2][8];  ///< end with a zero; the second one is empty for one player
  u32 score;
  u8 playerCount;
  u8 codeCount;
  u8 codes[kResultCodeCount];
  u8 reserved27[3];
  u8 styles[2];  ///< variant and aircraft, four bits each
  u32 kills;
  u32 reserved36;
};
static_assert(sizeof(RecordEntry) == 40);

constexpr int kRecordCount = 20;

/// Best first. Entries without a game are all zero.
struct RecordTable {
  RecordEntry entries[kRecordCount];
};
static_assert(sizeof(RecordTable) == 800);

struct RecordArea {
  u32 checksum;  ///< of the tables; whoever writes the save sets it
  RecordTable tables[2];
};
static_assert(sizeof(RecordArea) == 1604);

/// Finds the place of a player's game in its table; -1: none.
int32_t ScoreRankUpdate(int player);
/// The same for the current player. A game that has a place also gets its result codes. Whether it has one.
bool ScoreRankCheck();
/// Writes the current player's game into its table, at the place that was found.
void RecordTableInsert();

/// Whether a table that came from another machine can be one.
bool RecordTableIsSound(const RecordTable& table);
/// Merges such a table into this one. Returns how many new entries came from there.
int32_t RecordTableMerge(RecordTable& local, const RecordTable& received);

}  // namespace title
