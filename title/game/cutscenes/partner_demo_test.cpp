// What the title shows by itself to two players, each on his machine.
#include "title/game/cutscenes/demo_run.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/scores/record_board.h"
#include "title/game/session/partner_session.h"

namespace title {
namespace {

// Plays the partner by giving made-up sessions to PartnerTell. One test times the wait before the
// records, with a partner who doesn't come and with one who does; the other compares cuttings of
// the demo's picture to tell the partner's signs apart.
class PartnerDemos : public SampleTitle {
 protected:
  void Reach(DemoKind kind) {
    std::ranges::fill(demoKinds, kind);
    ASSERT_TRUE(ReachTitleScreen());
  }
};

TEST_F(PartnerDemos, ShowTheRecordsWhenHeDoes) {
  Reach(DemoKind::Records);
  PartnerSession partner{.isReady = true, .mode = kFlowDemo};
  PartnerTell(partner, {});
  const auto isAwaited = [] { return (PartnerGetAnnounced() & kPartnerAwaitsRecords) != 0; };
  const auto framesToStart = [&] {
    EXPECT_TRUE(RunUntil(isAwaited));
    int frames = 0;
    // The limit turns a wait without end into a failed test.
    for (; isAwaited() && frames < 1000; ++frames) RunFrame();
    EXPECT_TRUE(Task50IsAlive());
    return frames;
  };
  // He announces nothing, so the 120 frames of waiting pass before the countdown of 15.
  EXPECT_NEAR(framesToStart(), 2 * 60 + 15, 2) << "he doesn't come";
  ASSERT_TRUE(RunUntil([] { return !Task50IsAlive(); }));

  ASSERT_TRUE(RunUntil(isAwaited));
  // Still within the two seconds, so his announcement cuts the wait short and leaves the countdown
  // alone.
  RunFrames(60);
  EXPECT_FALSE(Task50IsAlive());
  partner.announced = kPartnerAwaitsRecords;
  PartnerTell(partner, {});
  EXPECT_NEAR(framesToStart(), 15, 2);
}

TEST_F(PartnerDemos, TellOfHim) {
  Reach(DemoKind::Flight);
  ASSERT_TRUE(RunUntil(StageRecInPlay));
  const auto look = [&](const PartnerSession& partner) {
    PartnerTell(partner, {});
    RunFrames(45);
    return LookAtTask(TaskFindById(TaskId::DemoRun)).Cut(300, 535, 980, 595);
  };
  const auto none = look({});
  std::vector<std::vector<uint32_t>> signs;
  // In this order they give the states IsIdle, Plays and Waits.
  for (const uint32_t announced :
       {0u, kPartnerCanPlay | kPartnerBeginsGame, kPartnerCanPlay | kPartnerBeginsGame | kPartnerWaits}) {
    signs.push_back(look({.isReady = true, .announced = announced}));
    EXPECT_NE(signs.back(), none) << announced;
  }
  EXPECT_NE(signs[0], signs[1]);
  EXPECT_NE(signs[1], signs[2]);
  EXPECT_EQ(look({.isReady = true, .announced = kPartnerBeginsGame}), none) << "he can't be joined yet";
  EXPECT_EQ(look({}), none);
}

}  // namespace
}  // namespace title
