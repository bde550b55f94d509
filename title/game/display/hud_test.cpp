/*
 * Runs the player's display frame by frame on a bare player record and checks the values that the
 * steps leave in it, along with whether a sprite exists. The expected numbers follow from the
 * speeds in hud.cpp and the states in gauges.cpp, so a change there must be carried over here.
 */
#include <gtest/gtest.h>

#include "title/engine/sprites/sprite_anim.h"
#include "title/game/player/player_test_util.h"

namespace title {
namespace {

// Starts with a full shield of 100 and as the local player; without kPlayerLocal, PlayerHudUpdate
// would run the partner's steps instead.
class Hud : public PlayerTest {
 protected:
  Hud() {
    player_.flags = kPlayerLocal;
    player_.mode = PlayerMode::Flies;
    player_.shield = player_.displayedShield = player_.shieldMax = 100;
    player_.gaugePanelScale = 1;
    PlayerInitAimSprite(player_);
  }
  ~Hud() {
    SpriteAnimDestroy(player_.aimSprite);
    for (HudElement& element : player_.hudElements) SpriteAnimDestroy(element.sprite);
  }
  void Step(int frames) {
    for (; frames > 0; --frames) PlayerHudUpdate(player_);
  }
};

TEST_F(Hud, TheShieldFollowsHitsAndWarns) {
  // The index of PlayerHudShieldWarning in kSteps.
  constexpr int kWarning = 10;
  Step(1);
  EXPECT_FALSE(player_.hudElements[kWarning].sprite);
  player_.shield = 0;
  // 33 frames of 3 points take 99 away, which leaves 1, well within the last warning.
  Step(33);
  EXPECT_EQ(player_.displayedShield, 1);
  EXPECT_TRUE(player_.hudElements[kWarning].sprite);
  Step(1);
  EXPECT_EQ(player_.displayedShield, 0);
  player_.shield = 100;
  // 20 frames of 5 points are just enough for 100.
  Step(20);
  EXPECT_EQ(player_.displayedShield, 100);
  EXPECT_FALSE(player_.hudElements[kWarning].sprite);
}

TEST_F(Hud, TheGaugeOpensWhenItIsFullAndClosesAfterTheSpecialMode) {
  player_.gauge = 0.5f;
  Step(100);
  EXPECT_EQ(player_.gaugePanelScale, 1);
  player_.gauge = 1;
  Step(60);
  const float open = player_.gaugePanelScale;
  EXPECT_GT(open, 1);
  player_.flags |= kPlayerSpecialMode;
  // A gauge below 1 would close the panel if the special mode didn't hold it open.
  player_.gauge = 0.2f;
  Step(100);
  EXPECT_EQ(player_.gaugePanelScale, open);
  player_.flags &= ~kPlayerSpecialMode;
  Step(60);
  EXPECT_EQ(player_.gaugePanelScale, 1);
}

TEST_F(Hud, TheAimMarkerOpensInTheSpecialMode) {
  const auto update = [&](int frames) {
    for (; frames > 0; --frames) PlayerAimUpdate(player_);
  };
  update(10);
  EXPECT_EQ(player_.aimBlend, 0);
  player_.flags |= kPlayerSpecialMode;
  player_.modeTime = 100;
  update(60);
  EXPECT_FLOAT_EQ(player_.aimBlend, 1);
  const int open = player_.aimState;
  EXPECT_EQ(open, 4);
  player_.flags &= ~kPlayerSpecialMode;
  update(100);
  EXPECT_LT(player_.aimBlend, 0.01f);
  EXPECT_EQ(player_.aimState, 1);
}

}  // namespace
}  // namespace title
