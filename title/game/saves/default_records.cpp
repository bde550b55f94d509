#include "title/game/saves/default_records.h"

#include <algorithm>
#include <cstring>
#include <iterator>

#include "title/engine/files/image_search.h"

namespace title {
namespace {

bool IsEntry(const RecordEntry& entry) {
  const auto ends = [](const char(&name)[8]) { return std::ranges::find(name, '\0') != std::end(name); };
  return entry.names[0][0] && std::ranges::all_of(entry.names, ends) && entry.score >= 1 &&
         entry.score <= 2 * kMostPoints && entry.playerCount <= 2 && entry.codeCount <= kResultCodeCount &&
         std::ranges::count(entry.reserved27, 0) == std::ssize(entry.reserved27) && !entry.reserved36;
}
const FoundTable<RecordEntry> kEntries{{.name = "first records", .rows = 2 * kRecordCount, .fits = IsEntry}};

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

RecordArea DefaultRecords() {
  RecordArea records{.tables = {MakeTable(1), MakeTable(2)}};
  if (const std::span entries = kEntries.Rows(); !entries.empty()) {
    std::copy_n(entries.begin(), kRecordCount, records.tables[0].entries);
    std::copy_n(entries.begin() + kRecordCount, kRecordCount, records.tables[1].entries);
  }
  return records;
}

}  // namespace title
