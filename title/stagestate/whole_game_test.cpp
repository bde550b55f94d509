/*
 * Lets a GamePilot play whole games and prints their score, kills, stages, time and heap use. Play
 * starts a game, seeds the random numbers, skips the opening and then alternates between the pilot
 * and a frame until the flow has no step left. Try runs the games in groups of three: the first
 * makes a recording and the other two are given it. Environment variables set the number of games,
 * force losses and add output. The results are printed, not compared; a game that doesn't start or
 * doesn't end is a failure.
 */
#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "title/core/memory.h"
#include "title/tasks/game_pilot_test_util.h"
#include "title/stagestate/stage_task.h"
#include "title/stage/stage_task_work.h"
#include "title/player/game_input.h"
#include "title/tasks/sample_title_test_util.h"

namespace title {
namespace {

struct GameResult {
  std::vector<int> stages;
  uint32_t score = 0, kills = 0, frames = 0;
  bool operator==(const GameResult&) const = default;
};

class WholeGame : public SampleTitle {
 protected:
  int game_ = 0;
  GameResult Play(int way, bool mortal = false, const std::string& recording = {}, std::string* made = nullptr) {
    GameResult result;
    if (!ReachStep(kStepStageLoad) || !RunUntil([] { return GameStateGetStep() == kStepGameStart; })) {
      ADD_FAILURE() << "no game " << FlowGetMode() << " " << GameStateGetStep();
      return result;
    }
    // Seeded after loading and before play, so that each game begins with the same random numbers
    // whatever ran before it.
    RandSeed(1);
    // The pilot is made only after this loop, so the frames of the opening are neither in its
    // recording nor in the frame count.
    while (GameStateGetStep() != kStepPlay || StageRecInOpening()) {
      if (GameStateGetStep() == kStepPlay) Task39RequestStop();
      RunFrame();
    }
    GamePilot pilot(keyboard(), way, mortal, recording);
    int step = -1, phase = -1, rs = -1;
    for (result.frames = 0; GameStateGetStep() != kStepNone; ++result.frames) {
      // 60 * 60 * 12 is 43200 frames, or twelve minutes at 60 frames a second.
      if (result.frames > 60 * 60 * 12) {
        ADD_FAILURE() << "hangs in step " << GameStateGetStep();
        break;
      }
      if (GameStateGetStep() == kStepPlay) {
        if (result.stages.empty() || result.stages.back() != GameStateGetStage()) result.stages.push_back(GameStateGetStage());
        // Copied during play, so the result keeps the last numbers after the game has left this
        // step.
        result.score = PlayerGetSubRecord(0).total;
        result.kills = PlayerGetSubRecord(0).kills;
      }
      if (getenv("V") && (step != GameStateGetStep() || phase != int(stageRecord.phase) || rs != int(stageRecord.result))) {
        step = GameStateGetStep(); phase = int(stageRecord.phase); rs = int(stageRecord.result);
        std::printf("%6u step %d stage %d phase %d result %d score %u\n", result.frames, step, GameStateGetStage(), phase, rs, result.score);
      }
      if (getenv("V") && result.frames % 300 == 0 && GameStateGetStep() == kStepPlay) {
        const ScoreRecord& q = PlayerGetSubRecord(0);
        const auto* w = StageTaskGetWork();
        int shown = 0; for (auto& e : w->entries) shown += e.position.z < 0;
        std::printf("   %u: entries %zu/%d targets %u unaimed %u hits %u losses %u kills %u/%u special %u held %x gauge %.2f shield %d\n", result.frames, w->entries.size(), shown, +q.targets, +q.unaimedShots, +q.hitsTaken, +q.losses, +q.stageKills, +q.kills, +q.specialModes, GameInputGetRecord(0).held, +PlayerCurrent().gauge, +PlayerCurrent().shield);
      }
      pilot.Act();
      // Each further game loses 700 frames later: with DIE at 1000, game 2 does so from frame
      // 2400.
      const int every = getenv("EVERY") ? atoi(getenv("EVERY")) : 0, die = getenv("DIE") ? atoi(getenv("DIE")) + 700 * game_ : 0;
      if ((every && int(result.frames) % every == every - 1) || (die && int(result.frames) >= die && int(result.frames) < die + 60)) {
        PlayerCurrent().stock = 1;
        // For DIE, the stock stays at 1 for 60 frames but the player is lost just in the first of
        // them.
        if (int(result.frames) == die || every) PlayerCurrent().mode = PlayerMode::IsLost;
      }
      // Down in the first frame of eight and up in the second, which makes repeated presses
      // instead of one long one.
      if (GameStateGetStep() == kStepContinue && every && result.frames % 8 < 2) Hold(kConfirm, result.frames % 8 == 0);
      RunFrame();
      // Comes after the frame, so Act, the frame and Record make one step of the pilot.
      pilot.Record();
    }
    if (made) *made = pilot.GetRecording();
    return result;
  }
};

TEST_F(WholeGame, Try) {
  for (int i = 0; i < (getenv("N") ? atoi(getenv("N")) : 2); ++i) {
    const auto t = std::chrono::steady_clock::now();
    static std::string tape;
    game_ = i;
    // Games 0 to 2 go one way and 3 to 5 the other. Games 0 and 3 fill the tape, which outlives
    // the loop's turns because it is static.
    const GameResult r = Play(i / 3 % 2, getenv("MORTAL"), i % 3 ? tape : "", i % 3 ? nullptr : &tape);
    std::printf("game %d: score %u kills %u frames %u stages", i, r.score, r.kills, r.frames);
    for (int s : r.stages) std::printf(" %d", s);
    // The heap is read at the title screen, so that the numbers of different games can be
    // compared.
    ReachTitleScreen();
    std::printf("; %.1f s; heap", std::chrono::duration<double>(std::chrono::steady_clock::now() - t).count());
    for (int h : {0, 2, 4}) std::printf(" %zu", size_t(MemHeapStats(h).usedBytes));
    std::printf("\n");
    std::fflush(stdout);
  }
}

}  // namespace
}  // namespace title
