// The camera in the sample game's canyon, between walls.
#include <cmath>

#include "title/engine/world/view.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/camera_watch_test_util.h"
#include "title/game/session/stage_table.h"

namespace title {
namespace {

class CameraBetweenWalls : public SampleTitle {
 protected:
  void SetUp() override {
    constexpr int32_t kCanyon = 9;
    SampleTitle::SetUp();
    stageTable[0].stages[0] = kCanyon;
    ASSERT_TRUE(ReachFlight());
  }
};

TEST_F(CameraBetweenWalls, FollowsSoftlyAndKeepsTheLostInSight) {
  PlayerRecord& player = PlayerCurrent();
  constexpr int kFrames = 500;
  CameraWatch camera;
  int losses = 0, entries = 0;
  Hold(SDL_SCANCODE_S);
  for (const SDL_Scancode side : {SDL_SCANCODE_LEFT, SDL_SCANCODE_RIGHT, SDL_SCANCODE_LEFT, SDL_SCANCODE_RIGHT}) {
    Hold(side);
    player.stock = 3;
    for (int frame = 0; frame < kFrames; ++frame) {
      SCOPED_TRACE(frame);
      if (player.mode == PlayerMode::Flies) player.shield = frame < kFrames / 2 ? +player.shieldMax : 0;
      RunFrame();
      ASSERT_NO_FATAL_FAILURE(camera.Look());
      const bool isLost = player.mode == PlayerMode::Falls, fliesIn = player.mode == PlayerMode::FliesIn;
      losses += isLost;
      entries += fliesIn;
      if (isLost) {
        const Vec3 wreck = ViewGetMain().viewMatrix.TransformPoint(player.drawPosition);
        ASSERT_LT(std::hypot(+wreck.x, +wreck.y), -wreck.z * 0.7f) << "out of sight";
      }
      ASSERT_LE(fliesIn ? +player.move.z : 0, 0) << "backwards";
    }
    Hold(side, false);
  }
  EXPECT_GT(losses, kFrames / 2) << "frames in which he falls beside a wall";
  EXPECT_GT(entries, kFrames / 4);
}

}  // namespace
}  // namespace title
