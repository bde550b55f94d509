/*
 * Tests the record tables and their exchange between two machines. The merge is compared with a
 * plain set union of random games. The fixtures for own and pair records play games through
 * ScoreRankCheck and RecordTableInsert, starting from an empty save. The RecordSync fixture runs
 * the task frame by frame and feeds it transfers that this same machine has recorded before. Save,
 * players and tasks are global, so the fixtures set up anew what their tests rely on.
 */
#include "title/game/scores/record_tables.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cstdio>
#include <map>
#include <numeric>
#include <random>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "title/engine/core/task_manager.h"
#include "title/game/player/player.h"
#include "title/game/saves/save_block.h"
#include "title/game/session/game_state.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/record_sync.h"

namespace title {
namespace {

/// Games by number. Some have the same score.
using Games = std::multimap<uint32_t, std::string, std::greater<>>;

// The number becomes the name and tells games apart when scores are equal: 3 and 28 both get 4,000
// points. Number 24 gets the highest score, 25,000.
RecordEntry MakeGame(int number) {
  RecordEntry game{.score = uint32_t(number % 25 + 1) * 1000, .playerCount = 2, .codes = {1, 2, 3, 4, 255}};
  std::snprintf(game.names[0], sizeof game.names[0], "%d", number);
  return game;
}

/// The best of up to 30 games.
RecordTable PlayGames(std::mt19937& random) {
  // Sixty different numbers, of which each table takes 0 to 29. Two tables therefore often share
  // games, which the merge has to recognise.
  std::vector<int> numbers(60);
  std::iota(numbers.begin(), numbers.end(), 0);
  std::ranges::shuffle(numbers, random);
  std::vector<RecordEntry> games;
  std::transform(numbers.begin(), numbers.begin() + random() % 30, std::back_inserter(games), MakeGame);
  std::ranges::sort(games, std::greater<uint32_t>(), &RecordEntry::score);
  // Cuts a longer list to the best twenty and fills a shorter one with empty entries.
  games.resize(kRecordCount);
  RecordTable table;
  std::ranges::copy(games, table.entries);
  return table;
}

Games Read(const RecordTable& table) {
  Games games;
  for (const RecordEntry& entry : table.entries) {
    // Score 0 marks an empty entry; the games made here have at least 1,000 points.
    if (entry.score) games.emplace(entry.score, entry.names[0]);
  }
  return games;
}

std::vector<uint32_t> Scores(const Games& games) {
  std::vector<uint32_t> scores;
  for (const auto& [score, name] : games) scores.push_back(score);
  return scores;
}

TEST(RecordTables, MergeToTheBestGamesOfBoth) {
  // The fixed seed gives the same rounds on each run with the same library.
  std::mt19937 random(7);
  for (int round = 0; round < 500; ++round) {
    const RecordTable own = PlayGames(random), other = PlayGames(random);
    ASSERT_TRUE(RecordTableIsSound(own));
    // A set, so a game that stands in both tables counts once.
    std::set<std::pair<uint32_t, std::string>> all;
    for (const Games& games : {Read(own), Read(other)}) all.insert(games.begin(), games.end());
    // The set is sorted upwards; building a Games from it turns the order to best first before the
    // cut to twenty.
    std::vector<uint32_t> best = Scores({all.begin(), all.end()});
    best.resize(std::min<size_t>(best.size(), kRecordCount));

    RecordTable merged = own;
    const int32_t taken = RecordTableMerge(merged, other);
    const Games games = Read(merged);
    // Compares scores only: which of several games with the same score survives at the cut depends
    // on the player index.
    EXPECT_EQ(Scores(games), best);
    EXPECT_EQ(std::set(games.begin(), games.end()).size(), games.size()) << "no game is there twice";
    EXPECT_TRUE(RecordTableIsSound(merged));
    // The return value has to match the number of merged games that the own table didn't have.
    EXPECT_EQ(taken, std::ranges::count_if(games, [known = Read(own)](const auto& game) {
                return std::ranges::find(known, game) == known.end();
              }));
    // All games of a table are known to itself, so nothing may be taken or change.
    EXPECT_EQ(RecordTableMerge(merged, merged), 0);
    EXPECT_EQ(Read(merged), games);
  }
}

class OwnRecords : public testing::Test {
 protected:
  OwnRecords() {
    GameStateReset();
    SaveCopyRecordsIn({});
    ScoreRecordReset(0);
    PlayerSetName(0, "ME");
  }

  /// The place of a game with this score; -1: none.
  static int32_t Play(uint32_t score) {
    PlayerGetSubRecord(0).total = score;
    // Without a place nothing is inserted, in the same order of calls that a real game needs.
    if (!ScoreRankCheck()) return -1;
    RecordTableInsert();
    return ScoreGetRank(0);
  }
};

TEST_F(OwnRecords, TakeTheirPlace) {
  // Scores are rounded down to tens, so 9 becomes 0 and doesn't beat an empty entry.
  EXPECT_EQ(Play(9), -1) << "less than ten points are none";
  EXPECT_EQ(Play(5'004), 0);
  EXPECT_EQ(Play(7'000), 0);
  // 5,004 and 5,009 both count as 5,000, so this one goes behind 7,000 and the earlier 5,000.
  EXPECT_EQ(Play(5'009), 2) << "behind the same score";
  // Each goes behind the 6,000s before it, to places 1 to 17. With 7,000 and the two 5,000s the
  // table is then full: 1 + 17 + 2 = 20.
  for (int i = 0; i < 17; ++i) EXPECT_EQ(Play(6'000), i + 1);
  // Goes in before the two 5,000s and pushes the second one out.
  EXPECT_EQ(Play(5'500), 18);
  // Only equals the last entry, which isn't enough for a place.
  EXPECT_EQ(Play(5'000), -1);

  const RecordTable& table = SaveCopyRecordsOut().tables[0];
  EXPECT_TRUE(RecordTableIsSound(table));
  EXPECT_EQ(table.entries[0].score, 7'000u);
  EXPECT_EQ(table.entries[19].score, 5'000u);
  EXPECT_STREQ(table.entries[0].names[0], "ME");
  EXPECT_EQ(table.entries[0].playerCount, 1);
}

TEST_F(OwnRecords, StayInOrderWhenOthersComeMeanwhile) {
  const auto insertBehind = [](std::initializer_list<uint32_t> others) {
    // The game is ranked in an empty table, at place 0, and the save is replaced before the
    // insertion. Only a second search can find the right place.
    PlayerGetSubRecord(0).total = 5'000;
    EXPECT_TRUE(ScoreRankCheck());
    RecordArea records{};
    std::ranges::transform(others, records.tables[0].entries,
                           [](uint32_t score) { return RecordEntry{.score = score}; });
    SaveCopyRecordsIn(records);
    RecordTableInsert();
    EXPECT_TRUE(RecordTableIsSound(SaveCopyRecordsOut().tables[0]));
    SaveCopyRecordsIn({});
    return ScoreGetRank(0);
  };
  EXPECT_EQ(insertBehind({9'000, 7'000, 1'000}), 2);
  // The game goes to the front of a full table, so all the others move and the last 9 drops out.
  EXPECT_EQ(insertBehind({9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9}), 0);
  // A full table of better games: the place that was found before is withdrawn, and nothing is
  // written.
  EXPECT_EQ(insertBehind({6'000, 6'000, 6'000, 6'000, 6'000, 6'000, 6'000, 6'000, 6'000, 6'000,
                          6'000, 6'000, 6'000, 6'000, 6'000, 6'000, 6'000, 6'000, 6'000, 6'000}),
            -1);
}

class PairsRecords : public OwnRecords {
 protected:
  PairsRecords() {
    PlayerRecordsInit(0);
    PartnerJoin();
    PlayerSetName(0, "ME");
    // More than the 2,000 that the test plays, so the partner leads whenever he counts.
    PlayerGetSubRecord(1).total = 3'000;
  }
  // Keeps the partner from staying on into later tests.
  ~PairsRecords() { PartnerLeave(); }
};

TEST_F(PairsRecords, NameThePartnerWhoHasFinishedToo) {
  // Of these combinations, only the two with kPartnerMayNotJoin count as finished.
  const struct {
    uint32_t announced;
    bool hasFinished;
  } cases[] = {{kPartnerCanPlay | kPartnerPlays | kPartnerMayNotJoin, true},     // sees his ending
               {kPartnerCanPlay | kPartnerGameOver | kPartnerMayNotJoin, true},  // first, and has left it
               {kPartnerCanPlay | kPartnerPlays, false},                         // a game that he has begun since
               {kPartnerCanPlay | kPartnerGameOver, false},
               {kPartnerPlays, false},  // another game
               {0, false}};
  for (const auto& [announced, hasFinished] : cases) {
    SaveCopyRecordsIn({});
    // Set again for each case, because ranking without the partner overwrites his name with "CPU".
    PlayerSetName(1, "YOU");
    PartnerTell({.isReady = true, .announced = announced}, {});
    EXPECT_EQ(Play(2'000), 0);
    const RecordEntry& entry = SaveCopyRecordsOut().tables[1].entries[0];
    // 2,000 + 3,000 when he counts, with his name first because he has more points; otherwise only
    // the own 2,000.
    EXPECT_EQ(entry.score, hasFinished ? 5'000u : 2'000u) << announced;
    EXPECT_STREQ(entry.names[0], hasFinished ? "YOU" : "ME");
    EXPECT_STREQ(entry.names[1], hasFinished ? "ME" : "CPU");
  }
}

/// This machine, and what is played to it as the other one's messages.
class RecordSync : public testing::Test {
 protected:
  RecordSync() {
    SaveCopyRecordsIn({});
    TaskSystemInit(nullptr, nullptr);
    RecordSyncCreate();
    TaskRunFrame();
  }
  ~RecordSync() { TaskDestroyAll(); }

  static uint32_t NextMessage() {
    TaskRunFrame();
    return RecordSyncTellMessage();
  }
  /// Runs until this machine sends the message; false when it doesn't within `frames`.
  static bool WaitFor(uint32_t message, int frames) {
    while (frames-- > 0) {
      if (NextMessage() == message) return true;
    }
    return false;
  }
  /// What a machine with this table sends.
  static std::vector<uint32_t> Transfer(const RecordTable& table) {
    // The machine answers a request with the table from its own save, so its transfer can be
    // recorded and played back to it later.
    SaveCopyRecordsIn({.tables = {{}, table}});
    RecordSyncTakeMessage(kRequest);
    std::vector<uint32_t> messages;
    while (messages.empty() || messages.back() != kEnd) {
      // Requests that it sends on its own account in between aren't part of the transfer.
      if (const uint32_t message = NextMessage(); message != kRequest) messages.push_back(message);
    }
    // Empties the save again, so that a best score above 0 later shows that a table was really
    // received.
    SaveCopyRecordsIn({});
    return messages;
  }
  static void Receive(const std::vector<uint32_t>& messages) {
    for (const uint32_t message : messages) {
      RecordSyncTakeMessage(message);
      TaskRunFrame();
    }
  }
  static uint32_t BestScore() { return SaveCopyRecordsOut().tables[1].entries[0].score; }

  static constexpr uint32_t kRequest = 0x88000000, kAnnouncement = 0xEE000000, kEnd = 0xFF000000;
};

TEST_F(RecordSync, TakesOnlyWholeAndSoundTables) {
  const RecordTable table{{MakeGame(24), MakeGame(3)}};
  const std::vector<uint32_t> good = Transfer(table);
  // 800 is the size of a RecordTable in bytes, and the last 1 is kEnd.
  ASSERT_EQ(good.size(), 4 + 800 + 4 + 1u);
  std::vector<uint32_t> damaged = good;
  damaged[100] ^= 1;
  RecordTable unsound = table;
  // A name without a zero at its end. The transfer itself is whole, so only the check of the table
  // can reject it; the same goes for the score below.
  std::ranges::fill(unsound.entries[1].names[0], 'X');
  RecordTable tooGood = table;
  // 19,999,999, one more than two players can have.
  tooGood.entries[0].score = 2 * kMostPoints + 1;

  RecordSyncTakeMessage(kAnnouncement);
  ASSERT_TRUE(WaitFor(kRequest, 1));
  for (const auto& messages : {damaged, Transfer(unsound), Transfer(tooGood)}) {
    Receive(messages);
    EXPECT_EQ(BestScore(), 0u);
  }
  // None of these may keep the good transfer after them from being taken.
  for (const uint32_t beyond : {0x11032001u, 0x11FFFF01u, 0x22000401u, 0x33FFFF01u}) RecordSyncTakeMessage(beyond);
  Receive(good);
  EXPECT_EQ(BestScore(), table.entries[0].score);
}

TEST_F(RecordSync, NeedsOnlyWhatGotLost) {
  const RecordTable table{{MakeGame(24), MakeGame(3)}};
  std::vector<uint32_t> messages = Transfer(table);
  std::mt19937 random(3);
  RecordSyncTakeMessage(kAnnouncement);
  for (int attempt = 0; attempt < 5; ++attempt) {
    // An incomplete transfer has to be asked for again within 60 frames.
    ASSERT_TRUE(WaitFor(kRequest, 60)) << attempt;
    std::vector<uint32_t> rest = messages;
    // The first four attempts lose about half of the messages, the fifth none.
    if (attempt < 4) std::erase_if(rest, [&](uint32_t) { return random() % 2; });
    Receive(rest);
  }
  EXPECT_EQ(BestScore(), table.entries[0].score);
}

TEST_F(RecordSync, WaitsUntilItsMessageIsTaken) {
  const RecordTable table{{MakeGame(24), MakeGame(3)}};
  const std::vector<uint32_t> messages = Transfer(table);
  // Transfer has emptied the save, so the table has to be put back before it can be sent again.
  SaveCopyRecordsIn({.tables = {{}, table}});
  RecordSyncTakeMessage(kRequest);
  for (const uint32_t message : messages) {
    // A sender that moved on with each frame would lose two of three messages here.
    for (int i = 0; i < 3; ++i) TaskRunFrame();  // a slow machine
    ASSERT_EQ(RecordSyncTellMessage(), message);
  }
}

TEST_F(RecordSync, GivesUpAfterFiveAttempts) {
  for (int attempt = 0; attempt < 5; ++attempt) EXPECT_TRUE(WaitFor(kRequest, 120 * 60 + 2)) << attempt;
  // After five requests it has to stay silent for as long as it waited at most between them, 7,202
  // frames.
  EXPECT_FALSE(WaitFor(kRequest, 120 * 60 + 2));
  // Announcing a record of its own makes it ask again, within 36,000 frames.
  RecordSyncAnnounce();
  EXPECT_TRUE(WaitFor(kAnnouncement, 1));
  EXPECT_TRUE(WaitFor(kRequest, 600 * 60));
}

}  // namespace
}  // namespace title
