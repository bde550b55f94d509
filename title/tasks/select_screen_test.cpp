/*
 * Drives the select screen with single button presses and checks the choice that it leaves with
 * the player and the game's state. The tables get made-up numbers, aircraft from 10 and variants
 * from 20, so a result tells which entry was taken.
 */
#include "title/tasks/select_screen.h"

#include <gtest/gtest.h>

#include "title/player/controllers.h"
#include "title/player/pad.h"
#include "title/player/player.h"
#include "title/tasks/game_state_record.h"
#include "title/tasks/screen_data_test_util.h"
#include "title/tasks/select_tables.h"
#include "title/tasks/task_manager.h"

namespace title {
namespace {

constexpr int32_t kSecond = 60;

void RunFrames(int count) {
  while (count-- > 0) TaskRunFrame();
}

/// L and R look at the next aircraft, V changes its colours, A takes it, and B goes back.
void Press(char key) {
  ControllerState& pad = controllers[0];
  for (const auto& [name, button] :
       {std::pair{'L', kPadLeft}, {'R', kPadRight}, {'V', kPadY}, {'A', kPadDecide}, {'B', kPadCancel}}) {
    // A key that is not in the list presses nothing, and only time passes.
    if (key == name) pad.pressed = button;
  }
  RunFrames(1);
  pad = {};
  RunFrames(10);  // the panels move
}

TEST(SelectScreen, ChoosesAnAircraftWithThePad) {
  const ScreenData data;
  for (int i = 0; i < kSelectEntries; ++i) selectEntries[i].aircraft = 10 + i;
  for (int i = 0; i < kSelectVariants; ++i) selectVariants[i] = 20 + i;
  struct Case {
    const char* keys;
    int32_t aircraft, variant;
    bool isLeft;
  };
  // The screen starts at entry 1, so A alone takes 11. Three steps to the left stop at 10, and
  // LRRR goes to 10, 11, 12 and stays there. Five changes of colours end at 21, as one would.
  for (const auto& [keys, aircraft, variant, isLeft] : {Case{"A", 11, 20, false},
                                                        {"LLLA", 10, 20, false},
                                                        {"LRRRVA", 12, 21, false},
                                                        {"VVVVVA", 11, 21, false},
                                                        {"BR", 12, 20, true}}) {
    // Each case starts afresh, so `doneCount` and the leave flag are its own.
    GameStateReset();
    gameState.requestedStep = kStepSelect;
    TaskSystemInit(nullptr, nullptr);
    SelectScreenCreate();
    RunFrames(10);
    for (const char* key = keys; *key; ++key) Press(*key);
    if (isLeft) {
      EXPECT_EQ(gameState.doneCount, 0) << "the screen stays until the game is left, or the time is over";
      // After B the screen still reacts, as the R that follows shows by moving to 12. It reports
      // that it is done only within these 1200 passes.
      RunFrames(20 * kSecond);
    }
    EXPECT_EQ(gameState.doneCount, 1) << keys;
    EXPECT_FALSE(TaskIsAliveByTag(TaskTag("MSEL"))) << keys;
    EXPECT_EQ(PlayerGetAircraftChoice(), aircraft) << keys;
    EXPECT_EQ(PlayerGetVariantChoice(), variant) << keys;
    EXPECT_EQ(GameStateTestFlag21(), isLeft) << keys;
    TaskDestroyAll();
  }
}

}  // namespace
}  // namespace title
