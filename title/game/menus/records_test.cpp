#include "title/game/awards/gallery.h"
#include "title/game/awards/unlocks.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/menus/info_screen.h"
#include "title/game/menus/mode_screen.h"
#include "title/game/menus/record_screen.h"
#include "title/game/player/player.h"
#include "title/game/saves/profile.h"
#include "title/game/scores/score.h"
#include "title/game/session/game_kind.h"

namespace title {
namespace {

constexpr SDL_Scancode kDown = SDL_SCANCODE_DOWN, kLeft = SDL_SCANCODE_LEFT, kRight = SDL_SCANCODE_RIGHT;

class ScoreAttacks : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachTitleScreen());
    Choose({kStart});
    Choose({kDown, kDown, kConfirm});
  }
  /// Waits for what the last key leads to.
  void Choose(std::initializer_list<SDL_Scancode> keys) {
    for (const SDL_Scancode key : keys) Press(key);
    RunFrames(10);
    ASSERT_TRUE(RunUntil(ProfileSaveIdle));
    RunFrames(90);
  }
  /// From the menu of score attacks and back.
  void Play(uint32_t score, uint32_t items) {
    Choose({kConfirm});
    ASSERT_TRUE(PressUntil({kConfirm}, [] { return GameStateGetStep() == kStepPlay; }));
    RunFrames(60);
    EXPECT_EQ(ModeScreenGetKind(), kScoreAttack);
    PlayerGetSubRecord(kCurrentPlayer).total = score;
    InfoScreenAddUnlocks(items);
    PlayerCurrent().stock = 0;
    ASSERT_TRUE(RunUntil(RecordScreenIsRunning));
    Choose({kBack});
    EXPECT_TRUE(RecordScreenIsRunning()) << "after a play it is confirmed";
    Choose({kConfirm});
    Choose({kConfirm});  // the ranking
    EXPECT_FALSE(InfoScreenIsRunning());
  }
};

TEST_F(ScoreAttacks, LeaveTheBestRecordAndAllPictures) {
  constexpr uint32_t kNoItems = 1u << 9 | 1u << 26;
  Play(500'000, 0x3 | kNoItems);
  EXPECT_EQ(OptGetBlock308().score / 10'000, 50u);
  EXPECT_EQ(OptGetBlock308().stages[0].branch, 0);
  EXPECT_EQ(OptGetBlock308().stages[1].branch, -1);
  EXPECT_EQ(OptGetBlock308().items, 0x3u);
  Play(20'000, 0x6);
  EXPECT_EQ(OptGetBlock308().score / 10'000, 50u) << "a worse play doesn't replace it";
  EXPECT_EQ(OptGetBlock308().items, 0x7u);

  Choose({kDown, kConfirm});
  EXPECT_TRUE(RecordScreenIsRunning());
  EXPECT_EQ(RecordScreenGetRoute().front(), 0);
  Choose({kRight, kDown, kLeft, kBack});
  EXPECT_FALSE(RecordScreenIsRunning());

  EXPECT_TRUE(UnlockIsNew(OptGetBlock308()));
  Choose({kDown, kConfirm});
  EXPECT_TRUE(GalleryScreenIsRunning());
  Choose({kBack});
  EXPECT_FALSE(GalleryScreenIsRunning());
  EXPECT_FALSE(UnlockIsNew(OptGetBlock308()));
}

TEST_F(ScoreAttacks, AreForgottenWhenTheyAreGivenUp) {
  Choose({kConfirm});
  ASSERT_TRUE(PressUntil({kConfirm}, [] { return GameStateGetStep() == kStepPlay; }));
  EXPECT_TRUE(InfoScreenIsRunning());
  GameStateSetFlag21();
  ASSERT_TRUE(RunUntil(ModeScreenIsOpen));
  RunFrames(10);
  EXPECT_FALSE(InfoScreenIsRunning());
  EXPECT_EQ(OptGetBlock308().stages[0].branch, -1);
}

}  // namespace
}  // namespace title
