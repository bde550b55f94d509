/*
 * Checks how the partner's aircraft follows the places it is told, how it and the player keep
 * apart, and how a partner joins and leaves. The flight cases work on the two global player
 * records: the player is record 0, the partner record 1, and each frame hands a told place with
 * its stamp to PlayerFollowParticipant. The session case feeds announced bits to PlayerPartnerStep
 * instead and reads the status that comes back.
 */
#include "title/game/player/partner.h"

#include <gtest/gtest.h>

#include "title/engine/lighting/lights.h"
#include "title/engine/world/view.h"
#include "title/game/player/player_test_util.h"

namespace title {
namespace {

class PartnerTest : public testing::Test {
 protected:
  PartnerTest() {
    PlayerRecordsInit(0);
    // Must follow PlayerRecordsInit, which assigns both records anew and would wipe these sizes.
    // The two radii of 4 add up to the distance of 8 that the cases below count on.
    for (PlayerRecord& player : playerRecords) player.flight.separationRadius = player.flight.separationHeight = 4;
    player_.position = {0, 100, 0};
    player_.travelled.y = 100;
    player_.move = kStep;
    ViewSetFov(1);
  }

  /// He tells a place in each frame, or holds his machine up for some.
  void Fly(int frames, int toldEach = 1) {
    // The member frame_ runs on from call to call, so the stamps keep rising however often Fly is
    // called.
    for (int frame = 0; frame < frames; ++frame, ++frame_) {
      player_.travelled.z += kStep.z;
      if (frame % toldEach == 0) {
        // Level with the player along the course: frame_ starts at 1, so the first told z is -5,
        // just where the player's own travelled.z has come to. Only the height differs, 112
        // against his 100.
        told_.travelled = {told_.travelled.x, 112, kStep.z * static_cast<float>(frame_)};
        told_.stamp = frame_;
      }
      PlayerFollowParticipant(partner_, told_);
    }
  }

  static inline const Vec3 kStep{0, 0, -5};
  PlayerRecord &player_ = playerRecords[0], &partner_ = playerRecords[1];
  PartnerFlight told_{.step = kStep, .attitude = {0.4f, 0.1f, -0.5f}};
  uint32_t frame_ = 1;
};

TEST_F(PartnerTest, HisAircraftFliesBesideThePlayers) {
  partner_.partnerOffset = {20, 0, -30};
  Fly(200);
  EXPECT_NEAR(partner_.position.y, 112, 0.5) << "at the height that he tells";
  EXPECT_EQ(partner_.drawPosition, partner_.position);
  EXPECT_NEAR(partner_.drawAttitude.x, 0.2, 1e-5) << "half as steep";
  EXPECT_EQ(partner_.drawAttitude.z, -0.5f);

  // Where nothing new is told for a while he flies on, without a jump.
  Vec3 last = partner_.position;
  for (int i = 0; i < 60; ++i) {
    Fly(1, 4);
    EXPECT_LT(Length(partner_.position - last), 0.5f);
    last = partner_.position;
  }
}

TEST_F(PartnerTest, TheFirstPlaceThatHeTellsHolds) {
  PlayerStartFollowing(partner_);
  told_ = {.travelled = {0, 112, -9000}, .step = {0, 1, -5}, .stamp = 500};
  PlayerFollowParticipant(partner_, told_);
  // The first place is taken over at once, with one step added, instead of being approached: {0,
  // 112, -9000} gives {0, 113, -9005}, however far that is from the player.
  EXPECT_EQ(partner_.travelled, told_.travelled + told_.step);
}

TEST_F(PartnerTest, HeStaysInViewAndClearOfThePlayer) {
  told_.step = {30, 0, -5};  // he flies off to the right
  for (int i = 0; i < 100; ++i) {
    told_.stamp = ++frame_;
    PlayerFollowParticipant(partner_, told_);
  }
  const Vec3 offset = partner_.position - player_.position;
  EXPECT_GT(offset.x, 1);
  // Half the width of the view at his depth, with 10 units to spare.
  EXPECT_LT(offset.x, std::tan(ViewGetFovX() / 2) * std::abs(offset.z) + 10);

  partner_.partnerOffset = {};
  told_ = {.travelled = {0, 100, 0}, .stamp = told_.stamp};
  player_.move = {};
  for (int i = 0; i < 10; ++i) PlayerFollowParticipant(partner_, told_);
  // Both are told to be at one spot, and still he is pushed out to about 4 + 4 = 8.
  EXPECT_GE(Length(partner_.position - player_.position), 7.9f);
}

TEST_F(PartnerTest, ThePlayerIsToldHowToKeepClear) {
  const Vec3 ahead{0, 0, -5};
  const auto correction = [&](const Vec3& partnerPlace) {
    // Cleared first, so that what is returned comes from this one call.
    player_.separationCorrection = {};
    partner_.position = player_.position + partnerPlace;
    PlayerSeparateFromPartner(player_, ahead, {});
    return player_.separationCorrection;
  };
  EXPECT_LT(correction({5, 0, 0}).x, -2) << "to the left of one on the right";
  EXPECT_GT(correction({-5, 0, 0}).x, 2);
  EXPECT_LT(correction({5, 2, 0}).y, 0) << "and below one that is higher";
  // Nothing to correct: 9 aside is beyond the 8 of both radii, 5 above is beyond the height of 4,
  // and at the very same place no correction is given either.
  for (const Vec3& far : {Vec3{9, 0, 0}, {0, 5, 0}, {0, 0, 0}}) EXPECT_EQ(correction(far), Vec3{}) << far.x;
}

using PartnerSessionTest = PlayerTest;

TEST_F(PartnerSessionTest, HeJoinsPlaysAndLeaves) {
  ScoreTaskCreate(0);
  PlayerRecord& partner = playerRecords[1];
  // Aircraft 15 is out of range on purpose; the choice is expected to come back as 2, the last of
  // three.
  PartnerSession session{.isReady = true, .isAlone = false, .announced = kPartnerCanPlay, .aircraft = 15, .variant = 1};
  const auto step = [&](uint32_t announced) {
    session.announced = announced;
    PlayerPartnerStep(partner, session, {.throttle = 0.5f, .stock = 2});
    return +partner.sessionStatus;
  };
  // Either bit alone doesn't let him in, nor do both while kPartnerMayNotJoin is set.
  for (uint32_t announced :
       {+kPartnerCanPlay, +kPartnerMayJoin, kPartnerCanPlay | kPartnerMayJoin | kPartnerMayNotJoin}) {
    step(announced);
    EXPECT_FALSE(PlayerIsPlaying(1)) << announced;
  }

  EXPECT_EQ(step(kPartnerCanPlay | kPartnerMayJoin), kPartnerFlies);
  EXPECT_TRUE(PlayerIsPlaying(1));
  EXPECT_EQ(PlayerGetAircraftChoice(1), 2) << "the nearest that there is";
  EXPECT_EQ(PlayerGetVariantChoice(1), 1);
  EXPECT_EQ(partner.mode, PlayerMode::Follows);
  EXPECT_EQ(player_.score.joins, 1);
  // Kept aside, so that the check after he has left asks about the same light.
  const int light = partner.lightHandle;
  EXPECT_TRUE(LightIsOn(light));

  EXPECT_EQ(partner.throttle, 0.5f);
  EXPECT_EQ(partner.stock, 2);

  EXPECT_EQ(step(kPartnerCanPlay | kPartnerUsesSpecialMode), kPartnerSpecialMode);
  // Where several bits are set the graver one wins: falling before the special mode, and below,
  // game over before falling.
  EXPECT_EQ(step(kPartnerCanPlay | kPartnerUsesSpecialMode | kPartnerIsFalling), kPartnerFalls);
  EXPECT_EQ(partner.sessionStatusPrev, kPartnerSpecialMode);
  EXPECT_EQ(step(kPartnerCanPlay | kPartnerIsFalling | kPartnerGameOver), kPartnerOut);

  EXPECT_EQ(step(0), kPartnerAway);
  EXPECT_FALSE(PlayerIsPlaying(1));
  EXPECT_FALSE(LightIsOn(light));
  EXPECT_EQ(step(kPartnerCanPlay | kPartnerMayJoin), kPartnerFlies) << "he may come back";
  // Without a ready session he is away, even though he still announces that he can play.
  session.isReady = false;
  EXPECT_EQ(step(kPartnerCanPlay), kPartnerAway);
}

}  // namespace
}  // namespace title
