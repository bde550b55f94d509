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
    // Has to come before the flight is reached, so that the flight begins in this stage.
    stageTable[0].stages[0] = kCanyon;
    ASSERT_TRUE(ReachFlight());
  }
};

TEST_F(CameraBetweenWalls, FollowsSoftlyAndKeepsTheLostInSight) {
  PlayerRecord& player = PlayerCurrent();
  constexpr int kFrames = 500;
  CameraWatch camera;
  int losses = 0, freeFalls = 0, entries = 0;
  Hold(SDL_SCANCODE_S);
  for (const SDL_Scancode way :
       {SDL_SCANCODE_LEFT, SDL_SCANCODE_RIGHT, SDL_SCANCODE_LEFT, SDL_SCANCODE_RIGHT, SDL_SCANCODE_UP}) {
    const bool isFree = way == SDL_SCANCODE_UP;  // nothing that he could touch
    Hold(way);
    // Refilled for each way, so the repeated losses don't use up his aircraft.
    player.stock = 3;
    for (int frame = 0; frame < kFrames; ++frame) {
      SCOPED_TRACE(frame);
      // While he flies, the shield is held full for the first 250 frames and empty after that, so
      // that he is lost beside the walls.
      if (player.mode == PlayerMode::Flies) player.shield = frame < kFrames / 2 ? +player.shieldMax : 0;
      // With no wall to touch, the fall has to be set by hand.
      if (isFree && frame == kFrames / 2) player.mode = PlayerMode::Falls;
      RunFrame();
      ASSERT_NO_FATAL_FAILURE(camera.Look());
      const bool isLost = player.mode == PlayerMode::Falls, fliesIn = player.mode == PlayerMode::FliesIn;
      (isFree ? freeFalls : losses) += isLost;
      entries += fliesIn;
      if (isLost) {
        // The view looks along -z, so a wreck 40 ahead must be less than 20 from the middle, and
        // one behind the camera fails.
        const Vec3 wreck = ViewGetMain().viewMatrix.TransformPoint(player.drawPosition);
        ASSERT_LT(std::hypot(+wreck.x, +wreck.y), -wreck.z * 0.5f) << "out of sight";
      }
      ASSERT_LE(fliesIn ? +player.move.z : 0, 0) << "backwards";
    }
    Hold(way, false);
  }
  EXPECT_GT(losses, kFrames / 2) << "frames in which he falls beside a wall";
  // The counts show that the checks inside the loop were reached often enough to mean something.
  EXPECT_GT(freeFalls, 200) << "frames, as no wall ends the fall";
  EXPECT_GT(entries, kFrames / 4);
}

}  // namespace
}  // namespace title
