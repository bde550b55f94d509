// For tests of the player: he plays on pad 0 with the sample game's data, and tasks run.
#pragma once

#include "title/engine/core/task_manager.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/input/game_input.h"
#include "title/engine/input/input_snapshot.h"
#include "title/engine/input/pad_test_util.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/stage_place.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player.h"
#include "title/game/player/player_steps.h"
#include "title/game/session/game_state_record.h"
#include "title/game/stages/stage_progress.h"

namespace title {

// The constructor brings the shared game state into play on stage 0, and the destructor destroys
// the tasks and clears that state, so that a test starts without leftovers of the one before.
class PlayerTest : public PadTest {
 protected:
  PlayerTest() {
    LoadSampleGame();
    padLayouts[0] = {{{kButtonA, kPadButtonGun},
                      {kButtonB, kPadButtonMissile},
                      {kButtonX, kPadButtonSpecial},
                      {kButtonStart, kPadButtonStart}}};
    PadClear();
    GameInputInit();
    TaskSystemInit(
        +[](void*) {
          // The snapshot comes first, since the game input is updated from the pad's state of this
          // frame.
          InputSnapshotFrame();
          GameInputUpdate();
        },
        nullptr);
    // Both steps are the same, so no change of step is pending when a test begins.
    gameState = {.step = kStepPlay, .requestedStep = kStepPlay};
    StagePlaceReset(0);
    CollideMeshRemoveOwned();
    stageRecord.phase = StagePhase::Play;
    stageRecord.isFlying = true;
    PlayerRecordsInit(0);
    PlayersStartGame();
  }
  ~PlayerTest() {
    TaskDestroyAll();
    FileLoaderExit();  // the next test's files are others
    gameState = {};
    stageRecord = {};
  }

  void RunFrames(int count) {
    for (; count > 0; --count) {
      Poll();
      display_.Work(1e6 / 60);
      TaskRunFrame();
    }
  }
  void Hold(SDL_GameControllerButton button, bool down = true) { controller_.Press(button, down); }
  /// Pushes the throttle's trigger, from 0 to 1.
  void Accelerate(float part) {
    // Maps 0 to -32768 and 1 to 32767, the ends of int16_t; a part outside 0 to 1 would not fit
    // the type.
    controller_.Move(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, static_cast<int16_t>(65535 * part - 32768));
  }

  TestDisplay display_;
  // Bound before the constructor's body runs, so PlayerCurrent has to name the same record after
  // PlayerRecordsInit.
  PlayerRecord& player_ = PlayerCurrent();
};

}  // namespace title
