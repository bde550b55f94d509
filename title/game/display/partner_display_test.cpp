/*
 * Flies the sample title, turns the second player record into a partner and checks the pictures
 * that his display draws. The tests set his status and place by hand and update the display
 * themselves. Marks are found by counting bright pixels in a part of the screen, news and the
 * badge by comparing a cut of the picture with an earlier one.
 */
#include "sample/stages/collisions.h"
#include "title/engine/sprites/sprite_anim.h"
#include "title/engine/world/collision.h"
#include "title/engine/world/view.h"
#include "title/game/display/hud_elements.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/player_steps.h"

namespace title {
namespace {

class PartnerDisplay : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachFlight());
    partner_.statusBits = kStatusPlays;
    PlayerSetUp(partner_);
    partner_.stock = 2;
    // Both are equal, so the first update finds no news.
    partner_.sessionStatus = partner_.sessionStatusPrev = kPartnerFlies;
    RunFrame();
  }

  Picture LookAtDisplay(const PlayerRecord& player) {
    return LookAt([&] { PlayerDrawRecord(player); });
  }
  /// He flies there, seen from the camera.
  Picture LookAtMark(const Vec3& place) {
    // The place is given relative to the camera, with -z ahead and x to the right, and is turned
    // into a point of the world here.
    partner_.drawPosition = ViewGetCameraMatrix().TransformPoint(place);
    PlayerHudUpdate(partner_);
    return LookAtDisplay(partner_);
  }
  // Each call moves the status on and runs one update, so telling the same status twice means that
  // it is no longer new.
  void Tell(PartnerStatus status) {
    partner_.sessionStatusPrev = partner_.sessionStatus;
    partner_.sessionStatus = status;
    PlayerHudUpdate(partner_);
  }

  // A pixel of 50, 50, 50 adds up to 150 and isn't lit yet.
  static bool IsLit(int red, int green, int blue) { return red + green + blue > 150; }
  static int CountLit(const Picture& picture, int left = 0, int top = 0, int right = kScreenWidth,
                      int bottom = kScreenHeight) {
    return picture.Count(left, top, right, bottom, IsLit);
  }

  PlayerRecord& partner_ = playerRecords[1];
};

TEST_F(PartnerDisplay, AMarkShowsWhereHeFlies) {
  const auto countAhead = [](const Picture& picture) { return CountLit(picture, 580, 270, 700, 350); };
  const auto countRight = [](const Picture& picture) { return CountLit(picture, 1180, 280, 1280, 400); };
  // 2000 to the right at a depth of only 100 is far out of view, so the mark must stand at the
  // right edge.
  const Picture ahead = LookAtMark({0, 0, -100}), right = LookAtMark({2000, 0, -100});
  EXPECT_GT(countAhead(ahead), 50);
  EXPECT_EQ(countRight(ahead), 0);
  EXPECT_EQ(countAhead(right), 0);
  EXPECT_GT(countRight(right), 50);

  LookAtMark({0, 0, -100});
  const Vec3 middle = (partner_.drawPosition + PlayerCurrent().position) * 0.5f, place = partner_.markerScreen;
  const int32_t mesh = CollideMeshAdd(sample::kHornetMesh, kCollideScenery, false);
  // Puts the mesh halfway between the two aircraft, three times its size, so that it cuts the line
  // between them.
  CollideMeshSetMatrix(mesh, {{{3, 0, 0, middle.x}, {0, 3, 0, middle.y}, {0, 0, 3, middle.z}, {0, 0, 0, 1}}});
  // The slightly different height would move the mark if its place were still worked out; the next
  // check shows that it isn't.
  EXPECT_EQ(CountLit(LookAtMark({0, 1, -100})), 0) << "something hides him";
  EXPECT_EQ(partner_.markerScreen, place);
  // Must go before the checks below, or it would still hide him.
  CollideMeshRemove(mesh);

  partner_.stock = 0;
  EXPECT_EQ(CountLit(LookAtMark({0, 0, -100})), 0);
  partner_.stock = 1;
  EXPECT_GT(countAhead(LookAtMark({0, 0, -100})), 50);
  Tell(kPartnerAway);
  for (const HudElement& element : partner_.partnerElements) EXPECT_FALSE(element.sprite);
}

TEST_F(PartnerDisplay, NewsOfHimAppearWithHisAircraft) {
  const HudElement& news = partner_.partnerElements[0];
  const auto look = [&] { return LookAtDisplay(partner_).Cut(1000, 260, 1280, 360); };
  const auto nothing = look();
  Tell(kPartnerFalls);
  const auto first = look();
  EXPECT_NE(first, nothing);
  Tell(kPartnerFalls);
  const float frame = SpriteAnimGetFrame(news.sprite);
  // This status isn't above 0, so it leaves the news of his fall playing.
  Tell(kPartnerSpecialMode);
  EXPECT_GT(SpriteAnimGetFrame(news.sprite), frame) << "it goes on";

  partner_.variantChoice = 2;
  // The first call only asks for a new start, the second one shows it. That is one update into the
  // segment, as in the first picture, so the pictures differ by the aircraft.
  for (int i = 0; i < 2; ++i) Tell(kPartnerFalls);
  EXPECT_LT(SpriteAnimGetFrame(news.sprite), frame + 1) << "it starts again";
  EXPECT_NE(look(), first) << "another aircraft";

  Tell(kPartnerOut);
  // The news was still waiting for its start, and a negative status drops it.
  Tell(kPartnerAway);
  EXPECT_FALSE(news.sprite) << "he left before it was shown";
  Tell(kPartnerOut);
  EXPECT_TRUE(news.sprite);
  // Long enough for the segment to end; the repeated status isn't new, so it doesn't start again.
  for (int i = 0; i < 100; ++i) Tell(kPartnerOut);
  EXPECT_FALSE(news.sprite);
}

TEST_F(PartnerDisplay, ABadgeTellsThePlayersApart) {
  PlayerRecord& player = PlayerCurrent();
  const auto look = [&] { return LookAtDisplay(player).Cut(20, 540, 100, 580); };
  const auto without = look();
  // Calls the step directly, past the question that NumberBadge asks first. So the sprite has to
  // be updated here, as PlayerHudUpdate would do.
  PlayerHudNumberBadge(player, player.hudElements[11]);
  SpriteAnimUpdate(player.hudElements[11].sprite);
  EXPECT_NE(look(), without);
}

}  // namespace
}  // namespace title
