/*
 * Tests the way from a virtual controller through snapshot and game input to the player's record.
 * The fixture's task takes the snapshot and then updates the game input in each pass, while
 * RunFrame polls the pads, runs the tasks and ticks the file loader. The tests cover button
 * timing, frames with several passes and playback of a recorded file.
 */
#include "title/engine/input/game_input.h"

#include <gmock/gmock.h>

#include <cmath>
#include <string>
#include <vector>

#include "title/engine/core/display_test_util.h"
#include "title/engine/core/task_manager.h"
#include "title/engine/files/file_loader.h"
#include "title/engine/files/game_files_test_util.h"
#include "title/engine/input/input_snapshot.h"
#include "title/engine/input/pad_test_util.h"
#include "title/engine/input/recorded_input.h"

namespace title {
namespace {

using testing::Each;
using testing::ElementsAre;

class GameInputTest : public PadTest {
 protected:
  GameInputTest() {
    *inputTiming = {.delay = 6, .interval = 1, .pulses = 2, .doubleTap = 4};
    GameInputInit();
    TaskSystemInit(
        +[](void*) {
          InputSnapshotFrame();
          GameInputUpdate();
        },
        nullptr);
  }
  ~GameInputTest() {
    InputFileRequest(-1);
    TaskDestroyAll();
  }

  void RunFrame() {
    Poll();
    TaskRunFrame();
    FileLoaderTick();
  }
  void HoldGun(bool held) { controller_.Press(SDL_CONTROLLER_BUTTON_A, held); }

  const GameInputRecord& player_ = GameInputGetRecord(0);
};

TEST_F(GameInputTest, ButtonsHaveEdgesAndRepeat) {
  struct Case {
    const char* held;                   ///< frame by frame
    uint32_t GameInputRecord::*result;  ///< on which the button shows
    const char* shown;
  };
  // A # is a frame with the button down or the result bit set. With the timing above, the first
  // repeat comes at frame 7, more than 6 after the press, and then one every 2 frames; from the
  // fourth firing at 11 the button is continuous. The double taps lie 3 and 4 frames apart, the
  // failing one 5, and the last case shows that a tap after the window has run out starts a new
  // pair.
  for (const auto& [held, result, shown] : {
           Case{" ### ## ", &GameInputRecord::held, " ### ## "},
           Case{" ### ## ", &GameInputRecord::pressed, " #   #  "},
           Case{" ### ## ", &GameInputRecord::released, "    #  #"},
           Case{" ### ## ", &GameInputRecord::toggled, " ####   "},
           Case{"####################", &GameInputRecord::repeated, "#      # # # # # # #"},
           Case{"####################", &GameInputRecord::repeatedOrContinuous, "#      # # ##########"},
           Case{" #  #   ", &GameInputRecord::doubleTapped, "    #   "},
           Case{" #   #  ", &GameInputRecord::doubleTapped, "     #  "},
           Case{" #    # #", &GameInputRecord::doubleTapped, "         "},
           Case{" #     # #", &GameInputRecord::doubleTapped, "         #"},
       }) {
    GameInputInit();
    std::string seen;
    for (const char* frame = held; *frame; ++frame) {
      HoldGun(*frame == '#');
      RunFrame();
      seen += player_.*result & kGameButtonGun ? '#' : ' ';
    }
    EXPECT_EQ(seen, std::string(shown).substr(0, seen.size())) << held;
    HoldGun(false);
    for (int i = 0; i < 9; ++i) RunFrame();
  }
}

TEST_F(GameInputTest, APressCountsOnceHoweverLateTheFrameIs) {
  // Static, because the task's callback is a plain function pointer and can't capture.
  static struct { int passes, pads, games, held; } seen;
  seen = {};
  TestDisplay display;
  FrameTimingInit();
  const auto runFrame = [&](double time) {
    display.Work(time);
    FramePresentPaced(1);
    FrameMeasure();
    RunFrame();
  };
  TaskSetCallbacks(TaskCreateById(TaskId::Mode, 0, TaskClass::Control), {.update = +[](void*) {
                     ++seen.passes;
                     seen.pads += PadFindDecide() >= 0;
                     seen.games += GameInputTestButton(0, kInputGunPressed);
                     seen.held += PadFindButtonHeld(kPadDecide) >= 0;
                   }});
  runFrame(0);
  runFrame(0);
  seen = {};
  HoldGun(true);
  // A frame this late makes the tasks run several passes. The press may show as an edge in just
  // one of them, while held shows in all.
  runFrame(60'000);
  EXPECT_GT(seen.passes, 2);
  EXPECT_EQ(seen.held, seen.passes);
  EXPECT_EQ(seen.pads, 1);
  EXPECT_EQ(seen.games, 1);
  EXPECT_EQ(PadFindDecide(), 0) << "for the screens, which follow the tasks";
  // Bit 8 is kGameButtonGun, 0x100. The count goes by passes, not frames.
  EXPECT_EQ(player_.holdCounts[8], static_cast<uint32_t>(seen.passes));
}

TEST_F(GameInputTest, ARecordingSteersTheSameEachTime) {
  constexpr int kFrames = 100;
  // Maps -1 to 1 onto 0 to 65,534 with the middle at 32,767; a step is about 0.00003, well within
  // the tolerance below.
  const auto valueAt = [](int frame) {
    return static_cast<uint16_t>(std::lround(32'767 * (1 + std::sin(frame * 0.1))));
  };
  std::string bytes;
  for (int frame = 0; frame < kFrames; ++frame) {
    const uint16_t value = valueAt(frame);
    const uint16_t record[] = {kPadButtonGun, 0, value, 0, 65'535, 0};
    bytes.append(reinterpret_cast<const char*>(record), sizeof record);
  }
  const GameFiles files;
  // Each record is 12 bytes, so the 4 bytes of the rest don't make another one and the input has
  // to end after 100 frames.
  files.Write("data/input0007.bin", bytes + "rest");
  // The second round has to start from the first record again.
  for (int time = 0; time < 2; ++time) {
    InputFileRequest(10'007);
    while (!InputFileIsReady()) RunFrame();
    RunFrame();
    EXPECT_EQ(player_.held, 0u) << "it waits";
    InputPlaybackSetHold(false);
    for (int frame = 0; frame < kFrames; ++frame) {
      RunFrame();
      EXPECT_EQ(player_.held, kGameButtonGun);
      EXPECT_NEAR(GameInputGetAnalog(0, kInputLateral), std::sin(frame * 0.1), 1e-4);
      EXPECT_EQ(GameInputGetAnalog(0, kInputVertical), -1);
      EXPECT_EQ(GameInputGetAnalog(0, kInputThrottle), 1);
      EXPECT_EQ(GameInputGetPadRecord().held, 0u);
    }
    controller_.Press(SDL_CONTROLLER_BUTTON_B, true);
    RunFrame();
    EXPECT_EQ(player_.held, 0u) << "the pad has to wait for its end";
    // Even after the last record the file keeps the pad from the player until the request is
    // withdrawn.
    InputFileRequest(-1);
    EXPECT_FALSE(InputFileIsReady());
    RunFrame();
    EXPECT_EQ(player_.held, kGameButtonMissile);
    controller_.Press(SDL_CONTROLLER_BUTTON_B, false);
  }
}

}  // namespace
}  // namespace title
