/*
 * Makes the record tables for a new save. Tables of the title's own are looked for in its data by
 * their content, and built-in ones stand in where none are found. There is one table for games
 * alone and one for games of two.
 */
#include "title/game/saves/default_records.h"

#include <algorithm>
#include <cstring>
#include <functional>

#include "title/engine/found/found_table.h"

namespace title {
namespace {

/// The title's tables have a game at each place.
bool IsFull(const RecordTable& table) {
  // A game needs a first name and a score, and its reserved fields must be zero. That keeps other
  // data from being taken for a table.
  const auto isGame = [](const RecordEntry& entry) {
    return entry.names[0][0] && entry.score > 0 && !std::ranges::any_of(entry.reserved27, std::identity()) &&
           !entry.reserved36;
  };
  return std::ranges::all_of(table.entries, isGame) && RecordTableIsSound(table);
}
const FoundTable<RecordTable> kTables{{.name = "first records", .rows = 2, .fits = IsFull}};

constexpr const char* kNames[kRecordCount] = {"ACE", "KIT", "SKY", "LEO", "IVY", "MAX", "UMA", "SAM", "EVA", "TOM",
                                              "ZOE", "BEN", "MIA", "KAI", "ADA", "JIM", "LIV", "ROY", "AMY", "GUS"};
constexpr uint32_t kLowestScore = 10'000, kPointsPerKill = 2'000;

/// Everybody flies with the one before, and another aircraft.
RecordTable MakeTable(int players) {
  RecordTable table{};
  for (int place = 0; place < kRecordCount; ++place) {
    RecordEntry& entry = table.entries[place];
    // With 20 places the single table runs from 200,000 down to 10,000, and the one for two
    // players from 400,000 down to 20,000.
    entry.score = kLowestScore * uint32_t(players * (kRecordCount - place));
    // 200,000 points make 100 kills.
    entry.kills = entry.score / kPointsPerKill;
    entry.playerCount = uint8_t(players);
    std::ranges::fill(entry.codes, kNoResultCode);
    for (int i = 0; i < players; ++i) {
      // Adding one less than the number of places steps back by one name, round the end: the first
      // place, ACE, flies with GUS, and the second, KIT, with ACE.
      std::strcpy(entry.names[i], kNames[(place + i * (kRecordCount - 1)) % kRecordCount]);
      entry.styles[i] = uint8_t((place + i) % 3);
    }
  }
  return table;
}

}  // namespace

RecordArea DefaultRecords() {
  RecordArea records{.tables = {MakeTable(1), MakeTable(2)}};
  // Copied over the built-in tables, so without any rows those simply stay.
  std::ranges::copy(kTables.Rows(), records.tables);
  return records;
}

}  // namespace title
