/*
 * Plays the real title and judges it by its picture, its sound and what it announces to the
 * partner. The frame counts lean on the show's timetable: rings from frame 256 to 316, a fade of
 * half a second and a common count of 60 frames. If those change, the numbers here have to follow.
 */
#include "title/game/menus/title_show.h"

#include <algorithm>
#include <cstdlib>

#include "title/engine/sound/sound.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/session/partner_session.h"

namespace title {
namespace {

using TitleShow = SampleTitle;

TEST_F(TitleShow, EndsInWhite) {
  ASSERT_TRUE(ReachTitleScreen());
  RunFrames(60);
  EXPECT_FALSE(Task15IsIdle());
  // Less than a fifth of the area may be bright during the show; at its end all 500 lines must be.
  EXPECT_LT(Look().Count(0, 0, kScreenWidth, 500, IsBright), kScreenWidth * 100);
  ASSERT_TRUE(RunUntil(Task15IsIdle));
  EXPECT_EQ(Look().Count(0, 0, kScreenWidth, 500, IsBright), kScreenWidth * 500);
  EXPECT_TRUE(RunUntil([] { return FlowGetMode() == kFlowDemo; }));
}

TEST_F(TitleShow, BendsItsPictureInRings) {
  ASSERT_TRUE(ReachTitleScreen());
  const auto look = [this] { return Look().Cut(560, 280, 720, 440); };
  // The first look comes before the rings. 49 frames later it is still just short of frame 256,
  // and after another 49 the rings are at work.
  RunFrames(200);
  const std::vector<uint32_t> before = look();
  const auto countChanged = [&] {
    const std::vector<uint32_t> now = look();
    int changed = 0;
    for (size_t i = 0; i < now.size(); ++i) {
      // Compares one colour channel, and only a step of more than 48 counts as a change.
      changed += std::abs(int(now[i] >> 8 & 0xFF) - int(before[i] >> 8 & 0xFF)) > 0x30;
    }
    return changed;
  };
  RunFrames(49);
  EXPECT_EQ(countChanged(), 0);
  RunFrames(49);
  EXPECT_GT(countChanged(), 5000);
}

TEST_F(TitleShow, ItsMusicRepeatsUntilItGoes) {
  const auto isHeard = [this] {
    // With both volumes at 0, only sound they don't govern is left, so a single sample other than
    // 0 is enough.
    SndSetEffectsVolume(0);
    SndSetMusicMasterVolume(0);  // of what is played behind it
    RunFrames(5);
    return std::ranges::any_of(Listen(60)[0], [](float sample) { return sample != 0; });
  };
  ASSERT_TRUE(RunUntil([] { return FlowGetMode() == kFlowPressStart; }));
  // A minute, so that music still heard after it must have repeated.
  RunFrames(60 * 60);
  EXPECT_TRUE(isHeard());
  Press(kStart);
  ASSERT_TRUE(RunUntil([] { return FlowGetMode() == kFlowDemo; }));
  EXPECT_FALSE(isHeard());
}

TEST_F(TitleShow, EndsWithThePartners) {
  ASSERT_TRUE(ReachTitleScreen());
  PartnerSession partner{.isReady = true, .mode = kFlowTitle};
  PartnerTell(partner, {});
  const auto awaitsHim = [] { return (PartnerGetAnnounced() & kPartnerAwaitsTitle) != 0; };
  ASSERT_TRUE(RunUntil(awaitsHim));
  // Far short of the 60 seconds of the longest wait, so the show must still be waiting.
  RunFrames(300);
  EXPECT_TRUE(awaitsHim());
  EXPECT_FALSE(Task15IsIdle());
  partner.announced = kPartnerAwaitsTitle;
  PartnerTell(partner, {});
  int frames = 0;
  for (; !Task15IsIdle() && frames < 1000; ++frames) RunFrame();
  // The common count of 60 frames, then 30 of fading.
  EXPECT_NEAR(frames, 60 + 30, 2);
  EXPECT_FALSE(awaitsHim());
}

}  // namespace
}  // namespace title
