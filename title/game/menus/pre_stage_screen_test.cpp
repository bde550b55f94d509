/*
 * Runs the screen frame by frame with key presses and a simulated partner, and judges it by the
 * game state, by whether its task lives and by the picture it draws.
 */
#include "title/game/menus/pre_stage_screen.h"

#include "title/game/flow/sample_title_test_util.h"
#include "title/game/session/partner_session.h"

namespace title {
namespace {

class PreStageScreen : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachTitleScreen());
    TaskSleep(TaskFindById(TaskId::Mode), 0);  // no demo begins behind the screen
    GswtCreateTask();
  }
  void LeaveScreen() {
    // Leaving takes time: the task still lives right after the call and must be gone within 60
    // frames.
    GswtStartExit();
    EXPECT_TRUE(GswtIsAlive());
    RunFrames(60);
    EXPECT_FALSE(GswtIsAlive());
  }
};

TEST_F(PreStageScreen, LeavesTheChosenMusicToTheGame) {
  // A press flips the choice, so 1 and 3 presses change it and 2 bring it back.
  for (const int presses : {1, 2, 3}) {
    GswtCreateTask();
    RunFrames(60);
    const bool before = GameStateGetAltMusic();
    for (int i = 0; i < presses; ++i) {
      Press(SDL_SCANCODE_W);
      RunFrames(60);  // the sign changes
    }
    LeaveScreen();
    EXPECT_EQ(GameStateGetAltMusic(), before != (presses % 2 == 1)) << presses;
  }
}

// No frame runs between creating the task and the exit, so the countdown has to work without SetUp
// having been reached.
TEST_F(PreStageScreen, FadesOutThoughItHasNeverBeenShown) { LeaveScreen(); }

TEST_F(PreStageScreen, TellsWhatThePartnerDoes) {
  PartnerJoin();
  RunFrames(60);
  const auto look = [this](uint32_t announced) {
    PartnerTell({.isReady = true, .announced = announced}, {});
    RunFrames(60);
    // Keeps to one part of the picture, so that changes elsewhere on the screen don't count.
    return LookAtTask(TaskFindByTag(TaskTag("GSWT"))).Cut(720, 335, 1240, 385);
  };
  const auto absent = look(0), chooses = look(kPartnerCanPlay), ready = look(kPartnerCanPlay | kPartnerHasSelected);
  EXPECT_NE(absent, ready);
  EXPECT_NE(chooses, ready);
  EXPECT_NE(absent, chooses);
}

}  // namespace
}  // namespace title
