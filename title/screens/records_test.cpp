/*
 * Drives two modes of the sample game by key presses, one up to its records and one into a chosen
 * stage, and writes pictures of the screens on the way. The expectations cover a few states; the
 * pictures are there to be looked at. Both tests begin with OpenMenu, and every later key sequence
 * counts from the row where the cursor then stands, so a changed menu order changes what they
 * choose.
 */
#include <fstream>

#include "title/online/profile.h"
#include "title/online/stage_select.h"
#include "title/screens/info_screen.h"
#include "title/screens/mode_screen.h"
#include "title/screens/record_screen.h"
#include "title/screens/gallery.h"
#include "title/screens/ranking_screen.h"
#include "title/tasks/sample_title_test_util.h"

namespace title {
namespace {

constexpr SDL_Scancode kUp = SDL_SCANCODE_UP, kDown = SDL_SCANCODE_DOWN, kLeft = SDL_SCANCODE_LEFT,
                       kRight = SDL_SCANCODE_RIGHT;

// The directory must exist beforehand: a stream that can't open its file drops the picture without
// failing the test.
void Dump(const Picture& p, const char* name) {
  std::ofstream f(std::string("/tmp/f5/") + name + ".ppm", std::ios::binary);
  f << "P6\n1280 720\n255\n";
  for (uint32_t pixel : p.pixels) f << char(pixel >> 16) << char(pixel >> 8) << char(pixel);
}

class Records : public SampleTitle {
 protected:
  // Waits after the keys until saving has ended, then 90 frames more for the screens to settle. A
  // failed ASSERT in here leaves this helper, while the test itself goes on.
  void Choose(std::initializer_list<SDL_Scancode> keys) {
    for (const SDL_Scancode key : keys) Press(key);
    RunFrames(10);
    ASSERT_TRUE(RunUntil(ProfileSaveIdle));
    RunFrames(90);
  }
  void Shot(const char* name) { Look(); Dump(Look(), name); }
  void OpenMenu() {
    ASSERT_TRUE(ReachTitleScreen());
    Choose({kStart});
    ASSERT_TRUE(ModeScreenIsOpen());
  }
};

TEST_F(Records, ScoreAttack) {
  OpenMenu();
  Shot("m0");
  Choose({kDown, kDown, kConfirm});
  Shot("m1");
  Choose({kConfirm});
  EXPECT_TRUE(InfoScreenIsRunning());
  ASSERT_TRUE(PressUntil({kConfirm}, [] { return GameStateGetStep() == kStepPlay; }));
  // The condition has a side effect: each time it is tested it asks task 39 to stop, until the
  // stage's opening is over.
  ASSERT_TRUE(RunUntil([] { Task39RequestStop(); return !StageRecInOpening(); }));
  EXPECT_TRUE(ModeScreenGetKind() == kScoreAttack);
  InfoScreenAddUnlocks(0x13579BDF);
  PlayerGetSubRecord(0).total = 123450;
  RunFrames(300);
  // Sets the loss directly, so that the records come up without the game being played to its end.
  PlayerCurrent().stock = 1;
  PlayerCurrent().mode = PlayerMode::IsLost;
  ASSERT_TRUE(PressUntil({kConfirm}, RecordScreenIsRunning));
  RunFrames(100);
  Shot("r0");
  EXPECT_GT(InfoScreenGetPlayRecord().score, 1000);
  Choose({kConfirm});
  Shot("r1");
  Choose({kConfirm});
  Choose({kConfirm});
  Shot("r2");
  Choose({kDown, kConfirm});
  Choose({kRight, kDown});
  Shot("r3");
  Choose({kBack});
  Choose({kDown, kConfirm});
  Choose({kRight});
  Shot("r4");
}

TEST_F(Records, Stage) {
  OpenMenu();
  // Comes before the mode is chosen, so that the unlocked stages are known when the selection
  // opens.
  ProfileSetStageUnlocks({{3, 2}});
  Choose({kDown, kDown, kDown, kConfirm});
  ASSERT_TRUE(PressUntil({kConfirm}, [] { return GameStateGetStep() == kStepStageLoad; }));
  RunFrames(200);
  Shot("s0");
  Choose({kRight, kDown});
  Shot("s1");
  Choose({kConfirm});
  Shot("s2");
  Choose({kRight, kConfirm});
  Shot("s3");
  EXPECT_FALSE(StageSelectBusy());
  ASSERT_TRUE(RunUntil([] { return GameStateGetStep() == kStepPlay; }));
  RunFrames(100);
  Shot("s4");
  EXPECT_EQ(GameStateGetStage(), 9);
}

}  // namespace
}  // namespace title
