/*
 * Runs the board's task in the started title and judges it by counting bright pixels where rows,
 * scores and numbers should be. The fixture loads the sprite and image banks before each test and
 * releases them after the task is gone. Tests fill the records first, since the board copies them
 * when it is created, and then let enough frames pass for the plates to open.
 */
#include "title/game/scores/record_board.h"

#include "title/engine/sprites/screen_banks.h"
#include "title/engine/world/player_flight.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/saves/save_block.h"
#include "title/game/scores/record_board_tables.h"
#include "title/game/scores/record_tables.h"

namespace title {
namespace {

constexpr ScreenBanks kBanks{.images = 8, .sprites = 6};

class RecordBoard : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachTitleScreen());
    kBanks.Load();
    ASSERT_TRUE(RunUntil([] { return !kBanks.AreLoading(); }));
  }
  void TearDown() override {
    TaskKill(TaskFindById(TaskId::RecordBoard));
    RunFrame();  // it draws from the banks until then
    kBanks.Release();
    SampleTitle::TearDown();
  }

  // Scores fall by 1000 from 90000, so the table is in order. The entries after the given count
  // stay zero, which the board treats as empty.
  void FillTable(int entries) {
    RecordArea records{};
    for (int i = 0; i < entries; ++i) {
      records.tables[0].entries[i] = {.names = {"ABC"}, .score = uint32_t(90000 - 1000 * i), .kills = 10};
    }
    SaveCopyRecordsIn(records);
  }
  Picture LookAtBoard() { return LookAtTask(TaskFindById(TaskId::RecordBoard)); }
  /// White pixels where the scores of five rows stand.
  static std::vector<int> Writing(const Picture& picture) {
    std::vector<int> rows;
    for (int row = 0; row < 5; ++row) {
      const int top = 106 + 96 * row;
      rows.push_back(picture.Count(600, top + 30, 775, top + 80, IsBright));
    }
    return rows;
  }
};

TEST_F(RecordBoard, ShowsThePlacesAroundThePlayersOwn) {
  FillTable(3);
  PlayerGetSubRecord(kCurrentPlayer).rank = 0;
  Task50Create(0);
  RunFrames(80);
  const Picture picture = LookAtBoard();
  const std::vector<int> rows = Writing(picture);
  for (int row = 0; row < 5; ++row) {
    EXPECT_EQ(rows[row] > 200, row < 3) << row;
    EXPECT_GT(picture.Count(260, 136 + 96 * row, 330, 206 + 96 * row, IsBright), 50) << "the number of place " << row;
  }
  // The 81st frame is the first that the loop runs, so the count at its end is about the board's
  // whole life.
  int frames = 81;
  while (Task50IsAlive() && frames < 1000) RunFrame(), ++frames;
  EXPECT_NEAR(frames, 300, 2);
}

TEST_F(RecordBoard, WritesPlacesPlainlyIfItsImageDoesntNameThem) {
  // Each candidate table that the board tries takes in at least one of these names, so a null here
  // rejects them all.
  std::ranges::fill(boardPlaces, nullptr);
  Task50Create(0);
  RunFrames(80);
  const Picture picture = LookAtBoard();
  for (int top = 136; top < 600; top += 96) {
    EXPECT_GT(picture.Count(250, top, 330, top + 60, IsBright), 30);
    EXPECT_EQ(picture.Count(180, top, 220, top + 60, IsBright), 0);
  }
}

TEST_F(RecordBoard, ShowsTheHitsOfAPlace) {
  RecordArea records{};
  constexpr uint32_t kKills[] = {8888, 8};
  for (int i = 0; i < 2; ++i) records.tables[0].entries[i] = {.names = {"ABC"}, .score = 90'000, .kills = kKills[i]};
  SaveCopyRecordsIn(records);
  PlayerGetSubRecord(kCurrentPlayer).rank = 0;
  Task50Create(0);
  RunFrames(80);
  const Picture picture = LookAtBoard();
  const auto writing = [&](int row) { return picture.Count(880, 136 + 96 * row, 1040, 186 + 96 * row, IsBright); };
  EXPECT_GT(writing(1), 30);
  // 8888 has the same digit four times, so it should have four times the pixels of a single 8,
  // give or take one digit.
  EXPECT_NEAR(writing(0), 4 * writing(1), writing(1));
}

TEST_F(RecordBoard, TheShowcaseClimbsToTheBest) {
  FillTable(18);
  Task50Create(2);
  RunFrames(80);
  const std::vector<int> last = Writing(LookAtBoard());
  EXPECT_GT(last[2], 200) << "place 18";
  EXPECT_EQ(last[3], 0) << "nobody yet";
  // After some 880 frames about 1920 are left: the climb is over, and the fade at 1900 hasn't
  // begun.
  RunFrames(800);
  EXPECT_GT(Writing(LookAtBoard())[4], 200) << "it has moved up the table";
  RunFrames(500);  // the second best alone
  const std::vector<int> second = Writing(LookAtBoard());
  EXPECT_GT(second[0], 200);
  EXPECT_EQ(second[1], 0);
  // About 320 frames are left now, which is within the last part.
  RunFrames(1100);
  for (const int writing : Writing(LookAtBoard())) EXPECT_GT(writing, 200) << "the first five";
  ASSERT_TRUE(RunUntil([] { return !Task50IsAlive(); }));
}

}  // namespace
}  // namespace title
