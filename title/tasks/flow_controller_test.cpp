/*
 * Plays whole games through the title's own loop and checks which steps they lead through and what
 * they leave in memory. A test fills in a `Plan` and constructs a `Title`, whose constructor
 * returns only when the loop has ended, so the results are complete as soon as the object exists.
 * In each pass the title notes the current step first, then presses START, then acts as the
 * player. Arrivals on the title screen count the games and end the loop. Mode table, heaps and
 * banks outlive a `Title`, which is why its destructor empties the table and the fixture plays one
 * game beforehand.
 */
#include "title/tasks/flow_controller.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <ostream>
#include <set>
#include <string>
#include <vector>

#include "runtime/console/keyboard_test_util.h"
#include "runtime/graphics/device.h"
#include "title/core/application.h"
#include "title/core/memory.h"
#include "title/online/options_record.h"
#include "title/player/pad.h"
#include "title/player/pad_tables.h"
#include "title/player/player_record.h"
#include "title/render/frame.h"
#include "title/resources/resource_bank.h"
#include "title/tasks/display_test_util.h"
#include "title/tasks/game_record.h"
#include "title/tasks/game_start.h"
#include "title/tasks/game_state.h"
#include "title/tasks/mode_controller.h"
#include "title/tasks/mode_record.h"
#include "title/tasks/score.h"
#include "title/tasks/screen_data_test_util.h"
#include "title/tasks/task_manager.h"

namespace title {
namespace {

using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::SizeIs;

// The name goes into the expectations and into failure messages, the tag into the query for living
// tasks.
constexpr std::pair<const char*, uint32_t> kTasks[] = {{"MSEL", TaskTag("MSEL")},
                                                       {"GSWT", TaskTag("GSWT")},
                                                       {"PLCT", TaskTag("PLCT")},
                                                       {"GSCT", TaskTag("GSCT")},
                                                       {"GSGO", TaskTag("GSGO")}};

/// A step of a game, and how it was there.
struct Station {
  FlowStep step;
  // Gathered over all passes of the step. Two tasks listed together need not have lived at the
  // same time.
  std::set<std::string> tasks;  ///< of the flow, that lived there
  // Overwritten in each pass, so that the last value of the step remains.
  uint32_t score = 0;           ///< at its end

  // Compares the tasks too: an expectation with an empty set demands that none of `kTasks` lived
  // in that step.
  bool operator==(const Station&) const = default;
  friend std::ostream& operator<<(std::ostream& out, const Station& station) {
    return out << "step " << station.step << " " << testing::PrintToString(station.tasks) << " " << station.score;
  }
};

// The defaults give one undisturbed game with limited credits.
struct Plan {
  int games = 1;
  bool hasFreeContinues = false;
  // `kStepNone` means no stop at all. Stations are noted only while a step is running, so it never
  // matches and the null `stop` is not called.
  FlowStep stopAt = kStepNone;  ///< in the first game, once
  void (*stop)() = nullptr;
};

/// What the title holds: the blocks of its heaps, and the banks in use.
std::string ListPossessions() {
  // Plain text, so that a failed comparison shows which block or bank is left over.
  std::string list = MemHeapDump(kHeapDevice) + MemHeapDump(kHeapUncached) + MemHeapDump(kHeapMain) + "banks";
  for (int bank = 0; bank < 49; ++bank) {
    if (ResourceBankInUse(bank)) list += " " + std::to_string(bank);
  }
  return list;
}

/// The title in its own loop, from its start to its end. The player presses START whenever he may join or continue. He
/// loses his last aircraft every two seconds, and comes to an ending after fifteen.
class Title : public GameApplication {
 public:
  // The loop runs inside the constructor, so whatever it reads has to be set before `RunLoop`. The
  // members, with their files and the display, are already there when the body starts.
  explicit Title(const Plan& plan) : plan_(plan) {
    constexpr std::pair<FlowMode, const char*> kStates[] = {{kFlowStart, "ModeStateRelay5"},
                                                            {kFlowTitle, "ModeState5"},
                                                            {kFlowPlay, "ModeState7"},
                                                            {kFlowGameOver, "ModeStatePanelPlain"}};
    // Modes that are not listed keep a null `enter`, and nothing happens in them.
    for (const auto& [mode, state] : kStates) {
      modeTable[mode].enter = Fn<void()>::At(ImageFunction::AddressOfName(state));
    }
    padLayouts[0].entries[0] = {kButtonStart, kPadButtonStart};
    PadClear();
    OptSetRecord({.options = {static_cast<u8>(plan.hasFreeContinues ? 4 : 0)}});
    RunLoop();
  }
  // The table is shared by the whole program. Without this, the modes of one title would still be
  // set for whatever runs next.
  ~Title() { std::ranges::fill(modeTable, ModeTableEntry{}); }

  std::vector<Station> stations;
  std::vector<std::string> possessions;  ///< on the title screen, before and after each game

 private:
  void Init() override {
    graphics::UseNoRasterizer();
    InitVideoDevice();
    GameStartUp();
  }

  // The base class runs the title's pass first, so the notes below describe the state after it.
  void Update() override {
    GameApplication::Update();
    if (GameStateGetStep() != kStepNone) NoteStation();
    PressStart();
    Play();
    const bool isOnTitleScreen = FlowGetMode() == kFlowTitle;
    // Only the arrival counts, not each pass spent on the title screen.
    if (isOnTitleScreen && !wasOnTitleScreen_) {
      possessions.push_back(ListPossessions());
      // The first arrival comes before any game, so one game gives two lists and ten games give
      // eleven.
      if (std::ssize(possessions) > plan_.games) GameRecordRequestQuit();
    }
    wasOnTitleScreen_ = isOnTitleScreen;
  }

  void PressStart() {
    // Holds the key for one pass and releases it for at least the next, because a key that stays
    // down would not be a new press.
    isStartPressed_ = !isStartPressed_ && (FlowGetModeFlag() || GameStateGetStep() == kStepContinue);
    keyboard_.Press(SDL_SCANCODE_RETURN, isStartPressed_);
  }

  void Play() {
    // Counts passes of play over the whole game. A continue does not set it back, but a new game
    // does.
    if (GameStateGetStep() == kStepNewGame) playFrames_ = 0;
    if (GameStateGetStep() != kStepPlay) return;
    ++playFrames_;
    // The loss comes at passes 120, 240, 360 and so on. The points are added just before it, so
    // the score tells how many aircraft were lost.
    if (playFrames_ % (2 * 60) == 0) {
      ScoreAddPoints(0, 500);
      PlayerCurrent().stock = 0;
    }
    // Pass 900 is no multiple of 120, so the ending never falls together with a loss. By then
    // there were seven losses, the last at pass 840.
    if (playFrames_ == 15 * 60) GameStateSetFlag30Value();
  }

  void NoteStation() {
    const FlowStep step = GameStateGetStep();
    // A station begins when the step changes. Coming back to a step later, as from continue to
    // play, makes a new one.
    if (stations.empty() || stations.back().step != step) stations.push_back({step});
    for (const auto& [name, tag] : kTasks) {
      if (TaskIsAliveByTag(tag)) stations.back().tasks.insert(name);
    }
    stations.back().score = ScoreRoundedTensPlayer(0);
    // Runs after the step has been noted, so the station is there even if `stop` ends it at once.
    // `wasStopped_` holds for all games of the plan, which lets a second game run undisturbed.
    if (step == plan_.stopAt && !wasStopped_) {
      plan_.stop();
      wasStopped_ = true;
    }
  }

  void Shutdown() override {}

  const Plan plan_;
  ScreenData data_;
  console::VirtualKeyboard keyboard_;
  bool isStartPressed_ = false;
  int playFrames_ = 0;
  bool wasOnTitleScreen_ = false;
  bool wasStopped_ = false;
  TestDisplay display_;
};

// Each test gets this first game anew, before it takes any count of its own.
class FlowController : public testing::Test {
 protected:
  /// A first game, to its ending, leaves memory that is kept for the next ones.
  FlowController() { Title({.hasFreeContinues = true}); }
};

TEST_F(FlowController, LeadsThroughAGameUntilNoCreditIsLeft) {
  // Each aircraft brings 500 points. Two continues are granted, so the third loss, at 1500, leads
  // to the game over.
  EXPECT_THAT(Title({}).stations, ElementsAreArray<Station>({{kStepNewGame, {}},
                                                             {kStepSelect, {"MSEL"}},
                                                             {kStepStageLoad, {"GSWT"}},
                                                             {kStepGameStart, {"GSWT", "PLCT"}},
                                                             {kStepPlay, {"PLCT"}, 500},
                                                             {kStepContinue, {"GSCT", "PLCT"}, 500},
                                                             {kStepPlay, {"PLCT"}, 1000},
                                                             {kStepContinue, {"GSCT", "PLCT"}, 1000},
                                                             {kStepPlay, {"PLCT"}, 1500},
                                                             {kStepGameOver, {"GSGO", "PLCT"}, 1500},
                                                             {kStepExit, {"PLCT"}, 1500}}));
}

TEST_F(FlowController, LeadsFromAnEndingToTheTableOfRecords) {
  const std::vector<Station> all = Title({.hasFreeContinues = true}).stations;
  // Free continues make a long row of play and continue before this. Only the end matters, and
  // seven losses of 500 give the 3500.
  const std::vector<Station> last(all.end() - 7, all.end());
  EXPECT_THAT(last, ElementsAreArray<Station>({{kStepPlay, {"PLCT"}, 3500},
                                               {kStepEnding, {"PLCT"}, 3500},
                                               {kStepStageEnd, {"PLCT"}, 3500},
                                               {kStepNameEntry, {}, 3500},
                                               {kStepRanking, {}, 3500},
                                               {kStepGameOver, {"GSGO"}, 3500},
                                               {kStepExit, {}, 3500}}));
}

TEST_F(FlowController, LeavesNothingBehind) {
  // Taken after the fixture's game, so memory that is kept on purpose is already part of the
  // count.
  const uint32_t usedBefore = MemHeapStats(kHeapMain).usedBlocks;
  const Title title({.games = 10});
  // One list before the first game and one after each of the ten. Comparing with the first also
  // finds a leak that grows slowly.
  EXPECT_THAT(title.possessions, AllOf(SizeIs(11), Each(title.possessions[0])));
  EXPECT_EQ(MemHeapStats(kHeapMain).usedBlocks, usedBefore);
}

TEST_F(FlowController, AGameHoldsTheChosenAircraftOnly) {
  // Static, because a lambda that captures nothing is needed to become the plain function pointer
  // in `Plan`.
  static std::vector<int> banks;
  const auto list = [] {
    for (int bank = 5; bank < 20; ++bank) {
      if (ResourceBankInUse(bank)) banks.push_back(bank);
    }
  };
  Title({.stopAt = kStepPlay, .stop = list});
  // By the time play begins, the stage load has dropped the banks of the other aircraft.
  EXPECT_THAT(banks, ElementsAre(5, 6));
}

TEST_F(FlowController, AGameCanBeLeftAtEveryStep) {
  // Free continues let one game pass through all of these, from the continue screen to the ending
  // and the table of records.
  for (const FlowStep step : {kStepSelect, kStepStageLoad, kStepGameStart, kStepPlay, kStepEnding, kStepContinue,
                              kStepGameOver, kStepStageEnd, kStepNameEntry, kStepRanking}) {
    SCOPED_TRACE(step);
    // The first game is left at `step`. The second runs to its end and shows that leaving did no
    // lasting harm.
    const Title title({.games = 2, .hasFreeContinues = true, .stopAt = step, .stop = GameStateSetFlag21});
    const auto left = std::ranges::find(title.stations, step, &Station::step);
    ASSERT_NE(left, title.stations.end());
    // Leaving must lead straight to the exit, with no other step between.
    EXPECT_EQ(left[1].step, kStepExit);
    EXPECT_THAT(title.possessions, Each(title.possessions[0]));
  }
}

TEST_F(FlowController, APlayerMayGoBackToTheSelection) {
  // The stop works once only. Otherwise the game would go back each time it reached play and never
  // end.
  const Title title({.stopAt = kStepPlay, .stop = [] { GameStateRequestStep(kStepReload); }});
  const auto back = std::ranges::find(title.stations, kStepReload, &Station::step);
  ASSERT_NE(back, title.stations.end());
  EXPECT_EQ(back[1].step, kStepNewGame);
  EXPECT_EQ(back[2].step, kStepSelect);
  EXPECT_THAT(title.possessions, Each(title.possessions[0]));
}

}  // namespace
}  // namespace title
