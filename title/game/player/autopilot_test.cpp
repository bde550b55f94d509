/*
 * Flies an aircraft by the autopilot along straight test paths, level with the flight or slanting
 * to a side, and checks that it reaches each one and then stays close to it.
 */
#include <gtest/gtest.h>

#include "title/game/player/player_test_util.h"
#include "title/game/scenery/stage_paths_test_util.h"

namespace title {
namespace {

class Autopilot : public PlayerTest {
 protected:
  Autopilot() {
    PlayerStageSetup(player_);
    player_.mode = PlayerMode::Flies;
    player_.areaWord = -1;
    player_.position = {0, 60, 0};
    player_.travelled.y = 60;
    PlayersSetContinueHold(true);
    player_.flags |= kPlayerHandsOff;
  }
  void Fly(TestPaths& paths, int frames) {
    for (; frames > 0; --frames) {
      PlayerFlyUnderControl(player_);
      // Only the flying step runs here, so the test sums up the way itself, which the search for
      // the path depends on.
      player_.travelled.x += player_.move.x;
      player_.travelled.z += player_.move.z;
      player_.travelled.y = player_.position.y;
      paths.Scroll({player_.travelled.x, 0, player_.travelled.z});
    }
  }
};

TEST_F(Autopilot, ComesToThePathAndStaysOnIt) {
  for (const float slope : {0.f, 0.2f, -0.3f}) {
    SCOPED_TRACE(slope);
    const float start = player_.travelled.x + 100, length = 9000;
    player_.travelled.z = 0;
    TestPaths paths({TestPaths::Line{{start, 120, 0}, {start + slope * length, 120, -length}}});
    paths.Scroll({player_.travelled.x, 0, 0});
    Fly(paths, 400);
    for (int i = 0; i < 20; ++i) {
      // z falls as he flies: at -1000 a slope of 0.2 puts the path 200 beside its start.
      EXPECT_NEAR(player_.travelled.x, start - slope * player_.travelled.z, 2);
      EXPECT_NEAR(player_.position.y, 120, 1);
      Fly(paths, 20);
    }
  }
}

}  // namespace
}  // namespace title
