// The camera in the sample game's canyon, between walls.
#include "title/effects/collision.h"
#include "title/stagestate/stage_table.h"
#include "title/stagestate/view.h"
#include "title/tasks/sample_title_test_util.h"

namespace title {
namespace {

class CameraBetweenWalls : public SampleTitle {
 protected:
  void SetUp() override {
    constexpr int32_t kCanyon = 9;
    SampleTitle::SetUp();
    // Set before the flight is reached, so that the game starts in the canyon.
    stageTable[0].stages[0] = kCanyon;
    ASSERT_TRUE(ReachFlight());
  }
};

TEST_F(CameraBetweenWalls, NeverStandsInOne) {
  PlayerRecord& player = PlayerCurrent();
  constexpr int kFrames = 500;
  int losses = 0;
  for (const SDL_Scancode side : {SDL_SCANCODE_LEFT, SDL_SCANCODE_RIGHT, SDL_SCANCODE_LEFT, SDL_SCANCODE_RIGHT}) {
    Hold(side);
    for (int frame = 0; frame < kFrames; ++frame) {
      // Each side gets 250 frames with a full shield, then none, so that he flies and falls beside
      // the walls.
      if (player.mode == PlayerMode::Flies) player.shield = frame < kFrames / 2 ? +player.shieldMax : 0;
      RunFrame();
      const Vec3 eye = ViewCurrent().anchor;
      ASSERT_FALSE(CollideTestSegment(eye, player.position)) << frame;
      // A wall inside the near plane's distance would be cut open on the screen.
      ASSERT_FALSE(CollideTestSphere(eye, ViewCurrent().nearClip)) << frame;
      losses += player.mode == PlayerMode::Falls;
    }
    Hold(side, false);
  }
  // Without enough falls the checks above would pass without having covered them.
  EXPECT_GT(losses, kFrames / 2) << "frames in which he falls beside a wall";
}

}  // namespace
}  // namespace title
