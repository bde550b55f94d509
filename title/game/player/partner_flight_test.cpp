// A game for two: what the console's network tells, and what the player sees of it.
#include <cmath>
#include <limits>

#include "title/engine/lighting/lights.h"
#include "title/game/actors/actor.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/player/partner_test_util.h"
#include "title/game/player/player.h"
#include "title/game/player/player_record.h"
#include "title/game/saves/options_record.h"

namespace title {
namespace {

// Runs the whole sample title with a simulated partner's machine, so each test goes the full way
// from what is told to the picture.
class PartnerFlightTest : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    // A partner can only be tested in flight, so a failure here stops the test. The 60 frames
    // after he joins give him time to take his place.
    ASSERT_TRUE(ReachFlight());
    PartnerJoin();
    Fly(60);
  }
  void TearDown() override {
    PartnerLeave();
    SampleTitle::TearDown();
  }

  // Tells before every frame, so the title has fresh news of him in each one.
  void Fly(int frames) {
    for (; frames > 0; --frames) {
      machine_.Tell();
      RunFrame();
    }
  }
  // Replaces the whole announcement but keeps kPlaying, so Announce(0) ends a fall or a special
  // mode without making him leave.
  void Announce(uint32_t what) { machine_.session.announced = PartnersMachine::kPlaying | what; }

  /// Pixels that show his aircraft.
  int CountPartner() {
    // Draws the same scene with and without him and counts the pixels that differ. His flags are
    // put back, so the game goes on as before.
    for (int i = 0; i < 3; ++i) Redraw();  // until the sea and the light rest
    const Picture with = Redraw();
    const uint32_t flags = partner_.flags;
    partner_.flags &= ~kPlayerShown;
    const Picture without = Redraw();
    partner_.flags = flags;
    return CountDifferent(with, without);
  }
  static int CountDifferent(const Picture& a, const Picture& b) {
    // Compared with the differences of the three colour channels added up: 20 in each makes 60 and
    // isn't counted yet, 61 is. Small changes in the water or light therefore don't count as
    // aircraft.
    constexpr int kNoise = 60;
    int count = 0;
    for (size_t i = 0; i < a.pixels.size(); ++i) {
      int difference = 0;
      for (const int shift : {0, 8, 16}) {
        difference += std::abs(int(a.pixels[i] >> shift & 0xFF) - int(b.pixels[i] >> shift & 0xFF));
      }
      count += difference > kNoise;
    }
    return count;
  }

  PartnersMachine machine_;
  PlayerRecord& partner_ = playerRecords[1];
};

TEST_F(PartnerFlightTest, HisAircraftIsSeenUntilHeLeaves) {
  EXPECT_TRUE(PlayerIsPlaying(1));
  EXPECT_GT(CountPartner(), 200);
  // Noted while he is there, to check later that his light goes out with him.
  const int light = partner_.lightHandle;

  PartnerLeave();
  RunFrame();
  EXPECT_FALSE(PlayerIsPlaying(1));
  EXPECT_FALSE(LightIsOn(light));
  // Leaving has cleared this flag. Setting it by hand shows that nothing of him is left to draw,
  // not merely that he is hidden.
  partner_.flags |= kPlayerShown;
  EXPECT_EQ(CountPartner(), 0);

  // He comes back in another one.
  machine_.session.aircraft = 2;
  machine_.session.variant = 3;
  PartnerJoin();
  // He joins from behind and needs the time to come into view.
  Fly(120);
  EXPECT_EQ(ActorGetKind(partner_.actorHandle), PlayerAircraftParamOf(2));
  EXPECT_GT(CountPartner(), 200) << "with data that wasn't there when the stage began";
}

TEST_F(PartnerFlightTest, HeFallsAndComesBackUntilHeIsOut) {
  Announce(kPartnerIsFalling);
  machine_.flight.shield = 0;
  Fly(1);
  EXPECT_EQ(partner_.mode, PlayerMode::Falls);
  // The fall and the time after it take about 240 frames together. His machine announces the fall
  // all the while, which must not start it anew.
  Fly(300);
  EXPECT_EQ(partner_.mode, PlayerMode::IsLost);
  EXPECT_EQ(partner_.partnerElements[1].opacity, 0) << "nothing to mark";
  EXPECT_EQ(CountPartner(), 0);

  Announce(0);
  // Far more than any shield, to see it cut to shieldMax. Any value above 0 ends the waiting in
  // NextAircraftStep.
  machine_.flight.shield = 1 << 30;
  Fly(2);
  EXPECT_EQ(partner_.mode, PlayerMode::FliesIn);
  EXPECT_EQ(partner_.shield, partner_.shieldMax);
  Vec3 last = partner_.drawPosition;
  // Covers both the flight in and the change to following, where a wrong first place would show as
  // a leap of more than 5 in a single frame.
  for (int frame = 0; frame < 240; ++frame) {
    Fly(1);
    EXPECT_LT(Length(partner_.drawPosition - last), 5) << frame;
    last = partner_.drawPosition;
  }
  EXPECT_EQ(partner_.mode, PlayerMode::Follows);
  EXPECT_GT(CountPartner(), 200);

  Announce(kPartnerGameOver);
  machine_.flight.stock = 0;
  Fly(1);
  EXPECT_EQ(CountPartner(), 0);
}

// Checks both directions: first what he announces shows on his aircraft and not on the player's,
// then the player's own mode gets into what is announced to him.
TEST_F(PartnerFlightTest, TheSpecialModeOfEachIsSeenByTheOther) {
  Announce(kPartnerUsesSpecialMode);
  Fly(2);
  EXPECT_TRUE(partner_.modeModelA);
  EXPECT_TRUE(partner_.modeModelB);
  EXPECT_FALSE(PlayerIsSpecialMode());
  Announce(0);
  Fly(2);
  EXPECT_FALSE(partner_.modeModelA);

  EXPECT_FALSE(PartnerGetAnnounced() & kPartnerUsesSpecialMode);
  // The gauge is filled first so that the key can start the mode.
  PlayerSetGauge(1);
  Hold(SDL_SCANCODE_Q);
  Fly(5);
  EXPECT_TRUE(PlayerIsSpecialMode());
  EXPECT_TRUE(PartnerGetAnnounced() & kPartnerUsesSpecialMode);
  Hold(SDL_SCANCODE_Q, false);
}

TEST_F(PartnerFlightTest, WhatThePlayerHasChosenLeavesHimAlone) {
  // The option is meant for the player alone; the partner's record goes through the same game code
  // and must keep its 0.
  OptionsRecord record{};
  record.options[11] = 1;
  OptSetRecord(record);
  Fly(1);
  EXPECT_EQ(PlayerCurrent().controlThird, 1);
  EXPECT_EQ(partner_.controlThird, 0);
  // Puts the options back, since they would outlast this test.
  OptSetRecord({});
}

TEST_F(PartnerFlightTest, NumbersThatNoAircraftHasDoNoHarm) {
  constexpr float kInfinite = std::numeric_limits<float>::infinity(), kNone = std::numeric_limits<float>::quiet_NaN();
  constexpr int32_t kMost = std::numeric_limits<int32_t>::max();
  for (const float value : {kInfinite, -kInfinite, kNone, 3e38f}) {
    // The lowest number is written as -kMost - 1 because negating it directly would overflow.
    for (const int32_t number : {kMost, -kMost - 1}) {
      const Vec3 everywhere{value, value, value};
      // Goes past machine_, whose own session and flight stay sound for the recovery below. All
      // bits are announced at once, even those that contradict each other.
      PartnerTell({.isReady = true, .isAlone = false, .announced = ~0u, .aircraft = number, .variant = number},
                  {.travelled = everywhere,
                   .step = everywhere,
                   .attitude = everywhere,
                   .anchor = everywhere,
                   .stage = number,
                   .icons = number,
                   .stamp = static_cast<uint32_t>(number),
                   .stick = everywhere,
                   .throttle = value,
                   .shield = number,
                   .stock = number});
      RunFrame();
      // One infinite or undefined coordinate is enough to spoil the length, so this checks all
      // three.
      EXPECT_TRUE(std::isfinite(Length(partner_.position)));
      EXPECT_LE(std::abs(partner_.throttle), 1);
    }
  }
  Announce(0);
  // Long enough for a fall and a return, should the numbers have caused one. A bad value left in
  // his record would keep him out of the picture.
  Fly(400);
  EXPECT_GT(CountPartner(), 200) << "he is there again";
}

}  // namespace
}  // namespace title
