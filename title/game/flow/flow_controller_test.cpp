/*
 * Plays whole games on the sample title and checks the way through their steps. The fixture starts
 * at the title screen, StartGame begins a game, and PlayTo presses keys until a step comes.
 * Meanwhile NoteStation writes down each step with the tasks seen in it, and the tests compare
 * that list. Others look at what a partner is told, at leaving early, and at banks and memory
 * after the return. Each test has to bring its game to an end itself, mostly by ReturnToTitle.
 */
#include "title/game/flow/flow_controller.h"

#include <ostream>
#include <set>
#include <string>

#include "title/engine/core/memory.h"
#include "title/engine/core/pause.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/models/resource_bank.h"
#include "title/engine/sprites/image_bank.h"
#include "title/engine/sprites/sprite_banks.h"
#include "title/game/awards/awards.h"
#include "title/game/awards/stage_unlocks.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_kind.h"
#include "title/game/session/partner_session.h"
#include "title/game/session/stage_record.h"
#include "title/game/stages/stage_work.h"

namespace title {
namespace {

using testing::ElementsAreArray;

constexpr std::pair<const char*, uint32_t> kTasks[] = {{"MSEL", TaskTag("MSEL")},
                                                       {"GSWT", TaskTag("GSWT")},
                                                       {"PLCT", TaskTag("PLCT")},
                                                       {"GSCT", TaskTag("GSCT")},
                                                       {"GSGO", TaskTag("GSGO")}};

/// A step of a game, and the tasks of the flow that lived there.
struct Station {
  FlowStep step;
  std::set<std::string> tasks;

  bool operator==(const Station&) const = default;
  // Lets a failed comparison print steps and task names instead of raw bytes.
  friend std::ostream& operator<<(std::ostream& out, const Station& station) {
    return out << "step " << station.step << " " << testing::PrintToString(station.tasks);
  }
};

template <class IsInUse>
std::vector<int> ListBanks(int first, int last, IsInUse isInUse) {
  std::vector<int> banks;
  for (int bank = first; bank <= last; ++bank) {
    if (isInUse(bank)) banks.push_back(bank);
  }
  return banks;
}

/// The banks that the title holds: of models, of pictures and of sprites.
std::vector<std::vector<int>> ListBanks() {
  // Model banks are asked for by their plain number, pictures and sprites with the number in the
  // upper 16 bits: bank 3 is 0x30000.
  return {ListBanks(0, 48, ResourceBankInUse), ListBanks(0, 15, [](int bank) { return ImageGetEntry(bank << 16); }),
          ListBanks(0, kSpriteBankCount - 1, [](int bank) { return SpriteBankGetLayout(bank << 16); })};
}
uint32_t UsedMemory() {
  uint32_t used = 0;
  for (const uint32_t heap : {kHeapDevice, kHeapUncached, kHeapMain}) used += MemHeapStats(heap).usedBytes;
  return used;
}

class FlowController : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachTitleScreen());
  }

  void ReturnToTitle() {
    // NoteStation runs in every check, so the steps on the way back, such as kStepExit, get into
    // the list too.
    ASSERT_TRUE(RunUntil([this] { return NoteStation() == kStepNone && FlowGetMode() == kFlowTitle; }));
  }
  void StartGame() {
    // Each game gets a list of its own, which a test can compare as a whole.
    stations_.clear();
    ASSERT_TRUE(ReachStep(kStepNewGame));
  }
  /// Presses A, or other keys, until it comes to the step. Endings are over at once.
  void PlayTo(FlowStep wanted, std::initializer_list<SDL_Scancode> keys = {kConfirm}) {
    const auto isThere = [&] {
      // Looked at before the counts below, so that an ending can itself be the wanted step and is
      // not skipped.
      if (NoteStation() == wanted) return true;
      GameStateCountIfRequested(kStepEnding);
      GameStateCountIfRequested(kStepStageEnd);
      return false;
    };
    ASSERT_TRUE(PressUntil(keys, isThere)) << "to step " << wanted;
  }
  void WinLastStage() {
    // The stage has to be in play before the score and the route are changed.
    ASSERT_TRUE(RunUntil(StageRecInPlay));
    ScoreAddPoints(0, 1'000'000);
    // Moves the route to its last step, so that winning the present stage leads to the ending.
    GameStateSetRoute(RouteStepLast());
    StageSetFlag7();
    RunFrame();
  }

  FlowStep NoteStation() {
    const FlowStep step = GameStateGetStep();
    if (step == kStepNone) return step;
    // A step that lasts many frames gives one entry. Coming back to it after another step gives a
    // new one, as with the two continues of the first test.
    if (stations_.empty() || stations_.back().step != step) stations_.push_back({step});
    for (const auto& [name, tag] : kTasks) {
      // The names gather over the whole step, so two tasks in one entry need not have lived at the
      // same time.
      if (TaskIsAliveByTag(tag)) stations_.back().tasks.insert(name);
    }
    return step;
  }

  std::vector<Station> stations_;
};

TEST_F(FlowController, LeadsThroughAGameUntilItIsOver) {
  StartGame();
  PlayTo(kStepPlay);
  LoseLastAircraft();
  PlayTo(kStepPlay);
  LoseLastAircraft();
  // The right key moves the choice away from going on, which the confirm key alone took the first
  // time.
  PlayTo(kStepGameOver, {SDL_SCANCODE_RIGHT, kConfirm});
  ReturnToTitle();
  EXPECT_THAT(stations_, ElementsAreArray<Station>({{kStepNewGame, {}},
                                                    {kStepSelect, {"MSEL"}},
                                                    {kStepStageLoad, {"GSWT"}},
                                                    {kStepGameStart, {"GSWT", "PLCT"}},
                                                    {kStepPlay, {"PLCT"}},
                                                    {kStepContinue, {"GSCT", "PLCT"}},
                                                    {kStepPlay, {"PLCT"}},
                                                    {kStepContinue, {"GSCT", "PLCT"}},
                                                    {kStepGameOver, {"GSGO", "PLCT"}},
                                                    {kStepExit, {}}}));
}

TEST_F(FlowController, LeadsFromAnEndingToTheTableOfRecords) {
  StartGame();
  PlayTo(kStepPlay);
  // Drops the steps up to here, so the expected list begins with kStepPlay.
  stations_.clear();
  WinLastStage();
  PlayTo(kStepGameOver);
  constexpr int kScoreOfAMillion = kScoreAward + 2;
  // The plus signs turn the names into plain integers, so that the list has a single type.
  for (const int award : {+kGamesAward, +kEndingsAward, kScoreOfAMillion}) EXPECT_TRUE(AwardIsSet(award)) << award;
  ReturnToTitle();
  EXPECT_THAT(stations_, ElementsAreArray<Station>({{kStepPlay, {"PLCT"}},
                                                    {kStepEnding, {"PLCT"}},
                                                    {kStepStageEnd, {"PLCT"}},
                                                    {kStepNameEntry, {}},
                                                    {kStepRanking, {}},
                                                    {kStepGameOver, {"GSGO"}},
                                                    {kStepExit, {}}}));
}

TEST_F(FlowController, TellsAPartnerHowFarTheGameIs) {
  StartGame();
  const struct {
    FlowStep step;
    uint32_t announced;
  } stations[] = {
      {kStepSelect, kPartnerBeginsGame | kPartnerSelects | kPartnerWaits},
      {kStepStageLoad, kPartnerBeginsGame | kPartnerSelects | kPartnerHasSelected},
      {kStepGameStart,
       kPartnerBeginsGame | kPartnerSelects | kPartnerHasSelected | kPartnerLoadsStage | kPartnerSetsOut},
      {kStepPlay, kPartnerBeginsGame | kPartnerSelects | kPartnerHasSelected | kPartnerSetsOut | kPartnerPlays},
      {kStepGameOver, kPartnerBeginsGame | kPartnerSelects | kPartnerHasSelected | kPartnerSetsOut | kPartnerGameOver},
  };
  uint32_t all = 0;
  // The union of all flags in the table. A flag listed for one step must therefore be absent at
  // the others, such as kPartnerWaits after the selection, while flags outside the table are not
  // compared.
  for (const auto& station : stations) all |= station.announced;
  for (const auto& [step, announced] : stations) {
    // Confirming alone would not end the game here, so the step is asked for directly.
    if (step == kStepGameOver) GameStateRequestStep(step);
    PlayTo(step);
    EXPECT_EQ(PartnerGetAnnounced() & all, announced) << "step " << step;
  }
  ReturnToTitle();
  EXPECT_EQ(PartnerGetAnnounced() & all, 0u);
}

TEST_F(FlowController, LeavesNothingBehind) {
  const auto banks = ListBanks();
  uint32_t memory = 0;
  for (int game = 0; game < 5; ++game) {
    StartGame();
    PlayTo(kStepPlay);
    WinLastStage();
    ReturnToTitle();
    ASSERT_EQ(ListBanks(), banks);
    // The first game may leave something allocated for later ones, so its end is the measure. The
    // four games after it must come back to exactly the same amount.
    if (game == 0) memory = UsedMemory();  // some of which is kept for the next games
    ASSERT_EQ(UsedMemory(), memory) << game;
  }
}

TEST_F(FlowController, AGameHoldsTheChosenAircraftOnly) {
  StartGame();
  PlayTo(kStepPlay);
  // Each aircraft has five banks from 5 on: its model, then its colors. Choice 2 with variant 1
  // gives banks 15 and 17, and the range up to 19 covers three aircraft, so a bank of another one
  // would show up in the list.
  const int aircraft = 5 + 5 * PlayerGetAircraftChoice(), colors = aircraft + 1 + PlayerGetVariantChoice();
  EXPECT_EQ(ListBanks(5, 19, ResourceBankInUse), (std::vector{aircraft, colors}));
}

TEST_F(FlowController, AGameCanBeLeftAtEveryStep) {
  const auto banks = ListBanks();
  for (const FlowStep step : {kStepSelect, kStepStageLoad, kStepGameStart, kStepPlay, kStepEnding, kStepContinue,
                              kStepGameOver, kStepStageEnd, kStepNameEntry, kStepRanking}) {
    SCOPED_TRACE(step);
    StartGame();
    // Later steps are reached from play: the continue by losing, the game over by request, the
    // others by winning the last stage.
    if (step > kStepPlay) PlayTo(kStepPlay);
    if (step == kStepContinue) {
      LoseLastAircraft();
    } else if (step == kStepGameOver) {
      GameStateRequestStep(step);
    } else if (step > kStepPlay) {
      WinLastStage();
    }
    PlayTo(step);
    GameStateSetFlag21();
    // Stops at the first change of step, so the check below proves that kStepExit follows
    // directly, with no other step between.
    ASSERT_TRUE(RunUntil([&] { return GameStateGetStep() != step; }));
    EXPECT_EQ(GameStateGetStep(), kStepExit);
    ReturnToTitle();
    EXPECT_EQ(ListBanks(), banks);
  }
}

TEST_F(FlowController, AGameCanBeLeftInThePause) {
  StartGame();
  PlayTo(kStepPlay);
  ASSERT_TRUE(PauseRequest(PauseCommand::Pause));
  // Gives the request time to take effect before it is checked.
  RunFrames(2);
  ASSERT_TRUE(PauseIsActive());
  // The flow task runs in the pause too, or the return below would never come.
  GameStateSetFlag21();
  ReturnToTitle();
}

TEST_F(FlowController, APlayerMayGoBackToTheSelection) {
  const auto banks = ListBanks();
  StartGame();
  PlayTo(kStepPlay);
  PartnerJoin();
  GameStateRequestStep(kStepReload);
  PlayTo(kStepSelect);
  // PlayTo stops in the first frame that shows the step, when no task of the selection has been
  // seen yet. So the set is empty, unlike in the first test.
  EXPECT_EQ(stations_.back(), (Station{kStepSelect}));
  EXPECT_FALSE(GameStateTestFlag23()) << "the partner plays on alone";
  GameStateSetFlag21();
  ReturnToTitle();
  EXPECT_EQ(ListBanks(), banks);
}

TEST_F(FlowController, WhoComesAtThePartnersEndingBeginsAGameOfHisOwn) {
  StartGame();
  PlayTo(kStepSelect);
  PartnerJoin(true);
  // The partner plays already but announces that nobody may join, so this game must not take over
  // his stage.
  PartnerTell({.isReady = true, .isAlone = false, .announced = kPartnerCanPlay | kPartnerPlays | kPartnerMayNotJoin},
              {.stage = kCanyonStage});
  PartnerTellProgress({.step = 1});
  PlayTo(kStepPlay);
  // Route 0 is the start of an own game.
  EXPECT_EQ(GameStateGetRoute(), 0);
  GameStateSetFlag21();
  ReturnToTitle();
}

TEST_F(FlowController, NobodyComesIntoAGameThatBeganWithoutASelection) {
  StartGame();
  PlayTo(kStepSelect);
  PartnerJoin();
  // Unlike a usual game, the partner's announces no kPartnerSelects. The selection then leads to
  // kStepShutOut and on to the game over.
  PartnerTell({.isReady = true, .isAlone = false, .announced = kPartnerBeginsGame | kPartnerCanPlay | kPartnerPlays},
              {});
  PlayTo(kStepGameOver);
  ReturnToTitle();
  EXPECT_THAT(stations_, ElementsAreArray<Station>({{kStepNewGame, {}},
                                                    {kStepSelect, {"MSEL"}},
                                                    {kStepShutOut, {}},
                                                    {kStepGameOver, {"GSGO"}},
                                                    {kStepExit, {}}}));
}

TEST_F(FlowController, AScoreAttackBeginsAgainWithTheSameAircraft) {
  StartGame();
  PlayTo(kStepSelect);
  // Gives the selection time to take keys before the choice is moved.
  RunFrames(60);
  Press(SDL_SCANCODE_RIGHT);
  PlayTo(kStepPlay);
  const int32_t aircraft = PlayerGetAircraftChoice();
  // A choice other than the first is needed, or the last check would also pass if the reload had
  // set it back to 0.
  EXPECT_NE(aircraft, 0);
  ModeScreenSetKind(kScoreAttack);
  stations_.clear();
  GameStateRequestStep(kStepReload);
  PlayTo(kStepPlay);
  // The reload must lead back to play without the selection, which would let the player choose
  // again.
  for (const Station& station : stations_) EXPECT_NE(station.step, kStepSelect);
  EXPECT_EQ(PlayerGetAircraftChoice(), aircraft);
  GameStateSetFlag21();
  ReturnToTitle();
}

TEST_F(FlowController, AStepThatNobodyKnowsDoesNothing) {
  StartGame();
  PlayTo(kStepPlay);
  // A number that is not in the table of steps. The controller enters it with the empty calls of
  // kNoStep and stays there, until the game is left below.
  GameStateRequestStep(FlowStep{4});
  RunFrames(100);
  EXPECT_EQ(GameStateGetStep(), FlowStep{4});
  GameStateSetFlag21();
  ReturnToTitle();
}

}  // namespace
}  // namespace title
