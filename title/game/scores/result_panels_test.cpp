/*
 * Starts result displays in a running game and judges them by the pixels they draw. The tests
 * write scores straight into the players' records, start one kind of display, run a number of
 * frames and look at fixed areas of the picture. Results of a whole game are started beside a
 * scene and end when that is told to stop, while the result of a stage ends by itself. The tests
 * for two players announce the partner's state by hand.
 */
#include "title/game/cutscenes/scene_player.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/menus/info_screen.h"
#include "title/game/player/player.h"
#include "title/game/saves/save_block.h"
#include "title/game/scores/pair_signs.h"
#include "title/game/scores/record_tables.h"
#include "title/game/scores/result_figures.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"

namespace title {
namespace {

class ResultPanels : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
    ASSERT_TRUE(RunUntil(StageRecInPlay));
  }
  // Counts bright pixels from x 380 to 1260 and y 200 to 600; a display is told from an empty
  // picture by their number, not by what it says.
  int Writing() { return LookAtTask(TaskFindById(TaskId::ResultDisplays)).Count(380, 200, 1260, 600, IsBright); }
};

TEST_F(ResultPanels, AStagesResultIsShownAndEnds) {
  // Of 10 targets, 4 kills leave the 2 icons as they are and 5 kills add one.
  const struct {
    uint32_t kills;
    int32_t icons;  ///< afterwards, of 2
  } cases[] = {{4, 2}, {5, 3}};
  for (const auto& each : cases) {
    // Clears the targets and kills of the stage, so it has to come before they are set.
    ScoreResetStage(kCurrentPlayer);
    GameStateSetLevel(2);
    PlayerCurrent().score.stageTargets = 10;
    PlayerCurrent().score.stageKills = each.kills;
    Task47KindStart(kResultElement);
    RunFrames(80);
    EXPECT_EQ(Writing(), 0) << "not at once";
    RunFrames(80);
    EXPECT_GT(Writing(), 1000);
    EXPECT_EQ(GameStateGetLevel(), each.icons);
    RunFrames(120);
    EXPECT_TRUE(Task47KindIsDone(kResultElement));
    EXPECT_EQ(Writing(), 0);
  }
}

TEST_F(ResultPanels, AGamesResultIsShownAsLongAsItsScene) {
  constexpr struct {
    ResultDisplayKind kind;
    int32_t scene;
  } kCases[] = {{kChartElement, 25}, {kEndingElement, 41}};
  for (const auto& [kind, scene] : kCases) {
    SCOPED_TRACE(scene);
    Task39Start(scene);
    Task47KindStart(kind);
    // Much longer than the 280 frames in which a stage's result is over, to show that this one
    // doesn't end by time.
    RunFrames(500);
    EXPECT_GT(Writing(), 1000);
    EXPECT_FALSE(Task47KindIsDone(kind));
    Task39RequestStop();
    RunFrames(2);
    EXPECT_TRUE(Task47KindIsDone(kind));
  }
}

TEST_F(ResultPanels, AGameThatBelongsIntoTheTableIsTold) {
  const struct {
    uint32_t score;
    bool isTold;
  } cases[] = {{500, false}, {90'000, true}};
  for (const auto& [score, isTold] : cases) {
    RecordArea records{};
    // With 1000 in each entry, 500 falls short of the whole table and 90000 beats all of it.
    for (RecordEntry& entry : records.tables[0].entries) entry.score = 1'000;
    SaveCopyRecordsIn(records);
    PlayerCurrent().score.total = score;
    Task39Start(41);
    Task47KindStart(kEndingElement);
    RunFrames(100);
    const Picture picture = LookAtTask(TaskFindById(TaskId::ResultDisplays));
    EXPECT_EQ(picture.Count(380, 565, 900, 607, IsBright) > 500, isTold) << score;
    Task39RequestStop();
    RunFrames(2);
  }
}

using ScoreAttack = SampleTitle;

// Built on SampleTitle alone, because the mode has to be chosen in the menus before play begins.
TEST_F(ScoreAttack, EndsWithWhatItHasUnlocked) {
  ASSERT_TRUE(ReachTitleScreen());
  for (const SDL_Scancode key : {kStart, SDL_SCANCODE_DOWN, SDL_SCANCODE_DOWN, kConfirm}) {
    Press(key);
    RunFrames(key == kStart || key == kConfirm ? 100 : 1);
  }
  ASSERT_TRUE(PressUntil({kConfirm}, [] { return GameStateGetStep() == kStepPlay; }));
  ASSERT_EQ(ModeScreenGetKind(), kScoreAttack);
  Task39RequestStop();
  // Asks for the stop again at each look, in case another scene follows the first.
  ASSERT_TRUE(RunUntil([] {
    Task39RequestStop();
    return StageRecInPlay();
  }));
  // Sets six bits at once; the pictures looked for after the figures show what they unlock.
  InfoScreenAddUnlocks(0x3F);
  Task39Start(41);
  Task47KindStart(kEndingElement);
  RunFrames(200);
  const TaskRecord* const results = TaskFindById(TaskId::ResultDisplays);
  const Picture figures = LookAtTask(results);
  EXPECT_GT(figures.Count(900, 320, 1260, 560, IsBright), 1000);
  RunFrames(230);
  const auto isLit = [](int red, int green, int blue) { return red + green + blue > 150; };
  EXPECT_GT(LookAtTask(results).Count(460, 400, 820, 480, isLit), 500) << "the first row of pictures";
}

/// In a game for two.
class PairResults : public ResultPanels {
 protected:
  void Join(bool plays) {
    PartnerJoin();
    // A partner who doesn't play announces nothing, which leaves the first player alone in a game
    // for two.
    PartnerTell({.isReady = true, .isAlone = !plays, .announced = plays ? kPartnerCanPlay | kPartnerPlays : 0}, {});
  }
  /// What stands on either side of the screen.
  std::pair<int, int> Sides(int top, int bottom) {
    const Picture picture = LookAtTask(TaskFindById(TaskId::ResultDisplays));
    // Both areas are 540 wide, so the counts of the two sides can be compared.
    return {picture.Count(20, top, 560, bottom, IsBright), picture.Count(720, top, 1260, bottom, IsBright)};
  }
};

TEST_F(PairResults, BothPlayersShareTheIconsOfAStage) {
  // With 10 targets for both, 5 + 3 = 8 kills earn an icon and 5 + 2 = 7 don't, although 7 would
  // be all of the first player's own targets. When he is alone, the partner's 9 kills count for
  // nothing: 7 of his own are too few and 8 are enough.
  const struct {
    bool plays;
    uint32_t kills, partners;
    int32_t icons;  ///< afterwards, of 2
  } cases[] = {{true, 5, 3, 3}, {true, 5, 2, 2}, {false, 7, 9, 2}, {false, 8, 0, 3}};
  for (const auto& each : cases) {
    SCOPED_TRACE(&each - cases);
    Join(each.plays);
    GameStateSetLevel(2);
    for (int player = 0; player < 2; ++player) {
      ScoreRecord& score = PlayerGetSubRecord(player);
      score.stageTargets = each.plays && player == 0 ? 7 : 10;  // the higher number holds for both
      score.stageKills = player ? each.partners : each.kills;
      score.stageScore = 1'000;
    }
    Task47KindStart(kResultElement);
    RunFrames(160);
    EXPECT_EQ(GameStateGetLevel(), each.icons);
    const auto [own, partners] = Sides(355, 385);
    EXPECT_GT(own, 300);
    EXPECT_EQ(partners > 300, each.plays);
    RunFrames(120);
    EXPECT_TRUE(Task47KindIsDone(kResultElement));
  }
}

TEST_F(PairResults, TellWhoHasWon) {
  Join(true);
  // Returns the pixels of the strip with the signs, so verdicts are compared as pictures and the
  // test needn't know what any sign looks like.
  const auto verdict = [&](ResultDisplayKind kind, uint32_t own, uint32_t partners) {
    PlayerGetSubRecord(0).total = own;
    PlayerGetSubRecord(1).total = partners;
    Task39Start(41);
    Task47KindStart(kind);
    RunFrames(kind == kEndingElement ? 100 : 550);
    const std::vector<uint32_t> signs = LookAtTask(TaskFindById(TaskId::ResultDisplays)).Cut(20, 380, 1260, 470);
    Task39RequestStop();
    RunFrames(2);
    EXPECT_TRUE(Task47KindIsDone(kind));
    return signs;
  };
  for (const ResultDisplayKind kind : {kChartElement, kEndingElement}) {
    const auto won = verdict(kind, 2'000, 1'000), lost = verdict(kind, 1'000, 2'000), drawn = verdict(kind, 70, 70);
    EXPECT_NE(won, lost);
    EXPECT_NE(lost, drawn);
    EXPECT_NE(drawn, won);
  }
  // What he isn't, and the partner neither, may look like anything.
  const auto won = verdict(kEndingElement, 2'000, 1'000);
  // A win of the first player has to use the two entries left as they were; if one of the changed
  // ones were read, the picture could differ.
  gamePairBanners[0][1] = +gamePairBanners[0][0];
  gamePairBanners[1][0] = +gamePairBanners[1][1];
  EXPECT_EQ(verdict(kEndingElement, 2'000, 1'000), won);
}

TEST_F(PairResults, EndWithWhatBothHaveTogether) {
  Join(true);
  RecordArea records{};
  for (RecordTable& table : records.tables) {
    // 3000 falls short of every table, but 6000 together beats the 5000 of the second one, so a
    // place can come only from the sum.
    for (RecordEntry& entry : table.entries) entry.score = &table == &records.tables[1] ? 5'000 : 1'000'000;
  }
  SaveCopyRecordsIn(records);
  for (const int player : {0, 1}) PlayerGetSubRecord(player).total = 3'000;
  Task39Start(41);
  Task47KindStart(kEndingElement);
  RunFrames(200);
  const auto [first, second] = Sides(140, 350);
  EXPECT_GT(first, 500);
  EXPECT_GT(second, 500);
  RunFrames(280);
  const Picture picture = LookAtTask(TaskFindById(TaskId::ResultDisplays));
  EXPECT_GT(picture.Count(880, 320, 1120, 385, IsBright), 300) << "the sum";
  EXPECT_GT(picture.Count(380, 565, 900, 607, IsBright), 500) << "its place in the table for two";
}

TEST(ResultFigures, TimesHaveMinutesAndSeconds) {
  // 754 seconds and 30 frames; at 60 frames a second the half second left over makes 50
  // hundredths.
  const auto [minutes, seconds, hundredths] = SplitPlayTime((12 * 60 + 34) * 60 + 30);
  EXPECT_EQ(minutes, 12);
  EXPECT_EQ(seconds, 34);
  EXPECT_EQ(hundredths, 50);
}

}  // namespace
}  // namespace title
