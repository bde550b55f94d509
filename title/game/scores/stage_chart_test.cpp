/*
 * Checks the chart by its pixels: it lets a chart run for some frames, draws it and looks for the
 * yellow jet. The fixture first brings the sample title to its title screen and clears the stage
 * record, which is shared by all tests. Steps come from that record or from what the partner
 * tells, and each test compares the jet with known positions. The last test leaves the chart alone
 * and checks how displays of the result task start and stop.
 */
#include "title/game/scores/stage_chart.h"

#include <algorithm>
#include <vector>

#include "title/game/flow/sample_title_test_util.h"
#include "title/game/session/partner_session.h"
#include "title/game/stages/stage_progress.h"

namespace title {
namespace {

class Chart : public SampleTitle {
 protected:
  static constexpr float kStart = 308, kSecond = 480;  ///< where the start and the second stages lie

  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachTitleScreen());
    StageRecClear();
  }
  void TearDown() override {
    StageRecClear();
    SampleTitle::TearDown();
  }

  /// Where the jet is on the chart: in the middle of most yellow pixels.
  Vec2 FindJet(const StageChart& chart) {
    const Picture picture = LookAt([&] { chart.Draw(); });
    std::vector<int> columns, rows;
    for (int y = 150; y < 275; ++y) {
      for (int x = 280; x < 920; ++x) {
        const uint32_t pixel = picture.pixels[y * kScreenWidth + x];
        // Yellow means much red and green with little blue; the bounds leave room for shading.
        if ((pixel >> 16 & 0xFF) < 0xD0 || (pixel >> 8 & 0xFF) < 0xC0 || (pixel & 0xFF) > 0xA0) continue;
        columns.push_back(x);
        rows.push_back(y);
      }
    }
    // Without a jet the position is 0, 0, which is far from the expected places and fails the
    // test.
    if (rows.empty()) return {};
    std::ranges::sort(columns);
    // The median keeps a few stray yellow pixels from moving the result, as a mean would.
    return {float(columns[columns.size() / 2]), float(rows[rows.size() / 2])};
  }
};

TEST_F(Chart, TheJetFollowsTheGame) {
  const struct {
    uint8_t stage;
    float y;
  } ways[] = {{8, 180}, {9, 244}};
  for (const auto& way : ways) {
    stageRecord.steps = {.restart = 1,
                         .steps = {{6, kStageStepEntered | kStageStepEnded}, {way.stage, kStageStepEntered}}};
    StageChart chart(kChartElement);
    // Ten frames are well within the delay of two seconds.
    for (int frame = 0; frame < 10; ++frame) chart.FollowGame();
    EXPECT_NEAR(FindJet(chart).x, kStart, 12) << "it waits";
    float x = 0;
    for (int frame = 0; frame < 600; ++frame) {
      chart.FollowGame();
      // This is the 161st update: the delay is over, but the way isn't.
      if (frame == 150) x = FindJet(chart).x;
    }
    const Vec2 end = FindJet(chart);
    EXPECT_GT(x, kStart + 5);
    EXPECT_LT(x, kSecond - 10) << "on its way";
    EXPECT_NEAR(end.x, kSecond, 12);
    EXPECT_NEAR(end.y, way.y, 12);

    // The same steps are unlit for this kind, so five updates are enough to reach the end.
    StageChart question(kContinueElement);
    for (int frame = 0; frame < 5; ++frame) question.FollowGame();
    EXPECT_NEAR(FindJet(question).x, kSecond, 12) << "at once";
  }
}

TEST_F(Chart, TheJetShowsWhereThePartnerIs) {
  PartnerJoin();
  PartnerTellProgress({.steps = {.restart = 1, .steps = {{6, kStageStepEnded}, {9, kStageStepEntered}}}});
  for (const bool plays : {false, true}) {
    // If he doesn't announce that he can play, his progress is ignored and the chart has no steps.
    PartnerTell({.isReady = true, .announced = plays ? +kPartnerCanPlay : 0}, {});
    StageChart chart(kPreStageElement);
    for (int frame = 0; frame < 5; ++frame) chart.FollowGame();
    EXPECT_NEAR(FindJet(chart).x, plays ? kSecond : kStart, 12);
  }
}

TEST_F(Chart, ThreeDisplaysAreShownAtOnce) {
  Task47KindStart(kPreStageElement);
  Task47KindStart(kContinueElement);
  RunFrames(2);
  EXPECT_FALSE(Task47KindIsDone(kPreStageElement));
  Task47KindStop(kPreStageElement);
  // A stopped kind counts as done at once, but its display is removed only in the next frame;
  // until then a new start has no effect.
  EXPECT_TRUE(Task47KindIsDone(kPreStageElement));
  Task47KindStart(kPreStageElement);
  EXPECT_TRUE(Task47KindIsDone(kPreStageElement)) << "the old one still ends";
  RunFrame();
  Task47KindStart(kPreStageElement);
  EXPECT_FALSE(Task47KindIsDone(kPreStageElement));
  for (const ResultDisplayKind kind : {kPreStageElement, kContinueElement}) Task47KindStop(kind);
  RunFrame();
}

}  // namespace
}  // namespace title
