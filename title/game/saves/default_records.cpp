#include "title/game/saves/default_records.h"

#include <algorithm>
#include <cstring>

namespace title {
namespace {

constexpr const char* kNames[kRecordCount] = {"ACE", "KIT", "SKY", "LEO", "IVY", "MAX", "UMA", "SAM", "EVA", "TOM",
                                              "ZOE", "BEN", "MIA", "KAI", "ADA", "JIM", "LIV", "ROY", "AMY", "GUS"};
constexpr uint32_t kLowestScore = 10'000, kPointsPerKill = 2'000;

/// Everybody flies with the one before, and another aircraft.
RecordTable MakeTable(int players) {
  RecordTable table{};
  for (int place = 0; place < kRecordCount; ++place) {
    RecordEntry& entry = table.entries[place];
    entry.score = kLowestScore * uint32_t(players * (kRecordCount - place));
    entry.kills = entry.score / kPointsPerKill;
    entry.playerCount = uint8_t(players);
    std::ranges::fill(entry.codes, kNoResultCode);
    for (int i = 0; i < players; ++i) {
      std::strcpy(entry.names[i], kNames[(place + i * (kRecordCount - 1)) % kRecordCount]);
      entry.styles[i] = uint8_t((place + i) % 3);
    }
  }
  return table;
}

}  // namespace

RecordArea DefaultRecords() { return {.tables = {MakeTable(1), MakeTable(2)}}; }

}  // namespace title
