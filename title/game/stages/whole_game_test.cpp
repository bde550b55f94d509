// The whole sample game, from START to the table of records, over both ways of its route.
#include <map>
#include <set>
#include <thread>
#include <utility>

#include "runtime/app/log.h"
#include "title/engine/core/memory.h"
#include "title/engine/files/read_ahead.h"
#include "title/engine/render/textures.h"
#include "title/game/awards/stage_unlocks.h"
#include "title/game/flow/game_pilot_test_util.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/camera_watch_test_util.h"
#include "title/game/saves/default_records.h"
#include "title/game/saves/save_block.h"
#include "title/game/session/stage_table.h"

namespace title {
namespace {

struct Game {
  std::vector<int32_t> stages;
  std::set<int32_t> steps;
  std::set<int32_t> met;            ///< kinds of entries
  std::map<int32_t, int32_t> cues;  ///< messages that were said in each stage
  int64_t bestEvents = 0;           ///< stages whose event was won as well as possible
  uint32_t score = 0, kills = 0, frames = 0;
  bool operator==(const Game&) const = default;
};

/// Kinds of entries that a new player doesn't meet on either way: those of the other land, and those that depend on his
/// icons: 8 and 35 wait for players with some, 6 also for those with few.
const std::set<int32_t> kNotMet[] = {{8, 21, 22, 23, 24, 25, 27, 29, 35}, {6, 7, 8, 13, 18, 19, 20, 35}};

/// Lines of the log that tell of something wrong.
std::vector<std::string> Complaints() {
  const std::string end = "The game has been played";
  rex::Log("test").info(end);
  std::vector<std::string> lines;
  do {  // the log is written in the background
    std::this_thread::yield();
    lines = rex::RecentLogLines();
  } while (lines.empty() || lines.back().find(end) == std::string::npos);
  std::erase_if(lines, [](const std::string& line) { return line.find("[info]") != std::string::npos; });
  return lines;
}

/// Bytes on the title's heap, and its textures.
std::pair<uint32_t, int> Holdings() {
  int textures = 0;
  for (uint32_t id = 1; id <= 1200; ++id) textures += GfxIsTexture(id);
  return {MemHeapStats(kHeapMain).usedBytes, textures};
}

class WholeGame : public SampleTitle, public testing::WithParamInterface<int> {
 protected:
  const int way_ = GetParam();

  /// Up to the moment when the player steers. It comes out the same each time.
  void Begin(uint32_t seed = 1) {
    SaveCopyRecordsIn(DefaultRecords());  // the same ones to compete with each time
    ASSERT_TRUE(ReachStep(kStepStageLoad));
    ASSERT_TRUE(RunUntil([] { return GameStateGetStep() == kStepGameStart; }));
    RandSeed(seed);
    ASSERT_TRUE(RunUntil([] {
      if (GameStateGetStep() != kStepPlay) return false;
      Task39RequestStop();
      return !StageRecInOpening();
    }));
  }

  /// On a slow machine up to four frames are missed between two that are drawn, for most of each stage.
  Game Play(GamePilot& pilot, bool looks = false, bool isSlow = false) {
    constexpr uint32_t kLongest = 15 * 60 * 60, kLookTime = 900, kSlowTime = 2700;
    Game game;
    uint32_t stageFrames = 0;
    size_t seen = 0;  ///< stages that were looked at
    CameraWatch camera;
    for (; GameStateGetStep() != kStepNone && game.frames < kLongest && !HasFatalFailure();
         game.frames += TaskGetPassIndex()) {
      game.steps.insert(GameStateGetStep());
      if (GameStateGetStep() == kStepPlay) {
        if (game.stages.empty() || game.stages.back() != GameStateGetStage()) {
          game.stages.push_back(GameStateGetStage());
          stageFrames = 0;
        }
        game.cues[GameStateGetStage()] = stageRecord.stageCue;
        game.bestEvents = std::ranges::count_if(StageRecGetStageFlags().Reached(), [](const StageSteps::Step& step) {
          return step.flags & kStageStepEventWonBest;
        });
        game.score = PlayerGetSubRecord(0).total;
        game.kills = PlayerGetSubRecord(0).kills;
        for (const StageWorldEntry& entry : StageTaskGetWork()->entries) {
          if (entry.flags & kEntryActive) game.met.insert(entry.kind);
        }
      }
      pilot.Act();
      if (isSlow && GameStateGetStep() == kStepPlay && PlayerControlsActive() && stageFrames < kSlowTime) {
        display_.Work(stageFrames % 5 * 16'667);
      }
      RunFrame();
      pilot.Record();
      stageFrames += TaskGetPassIndex();
      if (GameStateGetStep() == kStepPlay && !isSlow) {
        SCOPED_TRACE(testing::Message() << "frame " << stageFrames << " of stage " << GameStateGetStage());
        camera.Look();
      }
      if (looks && seen < game.stages.size() && stageFrames >= kLookTime && PlayerControlsActive()) {
        LookAtStage();
        seen = game.stages.size();
      }
    }
    EXPECT_EQ(GameStateGetStep(), kStepNone) << "it never ends";
    EXPECT_EQ(seen, looks ? game.stages.size() : 0);
    return game;
  }

  /// The land or the clouds, the aircraft in the middle, and the display at the edges.
  void LookAtStage() {
    SCOPED_TRACE(GameStateGetStage());
    const Picture picture = Redraw();
    const std::vector<uint32_t> scene = picture.Cut(200, 150, 1080, 600);
    EXPECT_GT(std::set<uint32_t>(scene.begin(), scene.end()).size(), 1000) << "a picture with few colors";

    PlayerCurrent().flags &= ~kPlayerShown;
    const Picture without = Redraw();
    PlayerCurrent().flags |= kPlayerShown;
    EXPECT_GT(Differences(picture, without, 200, 100, 1080, 620), 300) << "no aircraft";
  }
  static int Differences(const Picture& a, const Picture& b, int left, int top, int right, int bottom) {
    const std::vector<uint32_t> first = a.Cut(left, top, right, bottom), second = b.Cut(left, top, right, bottom);
    int count = 0;
    for (size_t i = 0; i < first.size(); ++i) count += first[i] != second[i];
    return count;
  }

 private:
  TestDisplay display_;
};

TEST_P(WholeGame, IsPlayedToTheRecordsAndComesOutTheSameEachTime) {
  std::string recording;
  ASSERT_TRUE(ReachTitleScreen());
  const int waits = FileWaitCount();
  {
    Begin();
    GamePilot pilot(keyboard(), way_);
    const Game game = Play(pilot, true);
    std::vector<int32_t> route;
    for (int32_t step = 0; step <= RouteStepLast(); ++step) {
      const bool isFork = RouteStepGet(step).branches == RouteStep::kTwo;
      route.push_back(StageTableGet(step, isFork ? way_ : 0));
    }
    EXPECT_EQ(game.stages, route);
    EXPECT_GT(game.bestEvents, 3);
    EXPECT_THAT(game.steps, testing::IsSupersetOf({kStepEnding, kStepStageEnd, kStepNameEntry, kStepRanking}));
    EXPECT_GT(game.kills, 600u) << "the gallery asks for up to 800";
    std::set<int32_t> missed;
    for (int32_t kind = 1; kind <= 35; ++kind) {
      if (!game.met.contains(kind)) missed.insert(kind);
    }
    EXPECT_THAT(missed, testing::IsSubsetOf(kNotMet[way_]));
    for (const auto& [stage, cues] : game.cues) EXPECT_EQ(cues, StageCueCount(stage)) << "messages of stage " << stage;
    recording = pilot.GetRecording();
  }

  std::optional<Game> first;
  std::pair<uint32_t, int> held;
  for (int i = 0; i < 2; ++i) {
    Begin();
    GamePilot pilot(keyboard(), way_, recording);
    const Game game = Play(pilot, false, i == 1);
    ASSERT_TRUE(ReachTitleScreen());
    const auto holds = Holdings();
    if (!first) {
      first = game;
      held = holds;
      EXPECT_THAT(game.steps, testing::Contains(int32_t{kStepRanking}));
    }
    EXPECT_EQ(game, *first) << "game " << i << ": " << game.score << " points, not " << first->score;
    EXPECT_EQ(holds, held) << "game " << i;
  }
  EXPECT_THAT(Complaints(), testing::IsEmpty());
  EXPECT_EQ(FileWaitCount(), waits) << "the game stood still for a file that could have been read ahead";
}

/// The gallery asks for that. It takes some luck, too.
TEST_P(WholeGame, HasSixEventsThatCanBeWonAsWellAsPossible) {
  constexpr uint32_t kTries = 8;
  ASSERT_TRUE(ReachTitleScreen());
  int64_t best = 0;
  for (uint32_t seed = 1; seed <= kTries && best < 6; ++seed) {
    Begin(seed);
    GamePilot pilot(keyboard(), way_);
    best = std::max(best, Play(pilot).bestEvents);
    ASSERT_TRUE(ReachTitleScreen());
  }
  EXPECT_EQ(best, 6);
}

INSTANTIATE_TEST_SUITE_P(Ways, WholeGame, testing::Values(0, 1));

using TitleAgain = SampleTitle;

TEST_F(TitleAgain, StartsAfterItsEnd) {
  ASSERT_TRUE(ReachFlight());
  TearDown();
  SetUp();
  EXPECT_TRUE(ReachFlight());
}

}  // namespace
}  // namespace title
