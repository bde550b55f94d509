// Two players leave a scene together.
#include "title/engine/world/played_scene.h"
#include "title/game/flow/sample_title_test_util.h"
#include "title/game/menus/pause_screen.h"
#include "title/game/session/partner_session.h"

namespace title {
namespace {

// The arrival scenes share one number between the machines, so the partner's reports below name 3,
// whichever of them runs here.
constexpr int32_t kScene = kArrivalScene + 1;  ///< its number for both machines is 3

class SharedScenes : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachStep(kStepPlay));
    PadScreenClose();  // START is to skip the scenes only
    PartnerJoin();
    PartnerTell({.isReady = true, .isAlone = false, .announced = kPartnerCanPlay | kPartnerPlays}, {});
  }
  void Play(int32_t scene = kScene) {
    // EndWhenThePartnerLeavesThem plays twice, so whatever still runs is stopped and waited out
    // before the new start.
    Task39RequestStop();
    ASSERT_TRUE(RunUntil([] { return !Task39HasTarget(); }));
    Task39Start(scene);
    // After 90 frames START is no longer too early to skip, and the scene's number has been
    // shared.
    RunFrames(90);
    ASSERT_EQ(Task39GetTarget(), scene);
    ASSERT_EQ(PartnerOwnProgress().scene, 3);
    ASSERT_FALSE(PartnerOwnProgress().isSceneSkipped);
  }
  static bool IsOver() { return !Task39GetTarget(); }
};

TEST_F(SharedScenes, AreSkippedForBoth) {
  Play(kSecondArrivalScene);
  PartnerTellProgress({.scene = 3});
  Hold(kStart);
  // One frame after START the skip is only announced. The scene ends within three more, and its
  // shared number falls to 0 a frame later.
  RunFrame();
  EXPECT_TRUE(PartnerOwnProgress().isSceneSkipped);
  EXPECT_FALSE(IsOver()) << "the partner has to hear of it first";
  RunFrames(3);
  Hold(kStart, false);
  EXPECT_TRUE(IsOver());
  RunFrame();
  EXPECT_EQ(PartnerOwnProgress().scene, 0);
}

TEST_F(SharedScenes, EndWhenThePartnerLeavesThem) {
  const std::pair<const char*, SharedProgress> cases[] = {{"skips it", {.scene = 3, .isSceneSkipped = true}},
                                                          {"has left it", {.scene = 0}}};
  for (const auto& [what, partners] : cases) {
    SCOPED_TRACE(what);
    // A skip reported for scene 2 must not end scene 3, which starts next.
    PartnerTellProgress({.scene = 2, .isSceneSkipped = true});
    Play();
    PartnerTellProgress({.scene = 3});
    RunFrames(5);
    EXPECT_FALSE(IsOver());
    PartnerTellProgress(partners);
    RunFrames(2);
    EXPECT_TRUE(IsOver());
  }
}

// Near its end a scene isn't cut short when the partner leaves. With just under 30 frames left, 20
// more keep it running, and 15 after those bring it past its end.
TEST_F(SharedScenes, EndByThemselvesALittleLaterThanForThePartner) {
  const auto framesLeft = [] { return Task39GetFloat24() - Task39GetFloat16(); };
  Play();
  PartnerTellProgress({.scene = 3});
  ASSERT_TRUE(RunUntil([=] { return framesLeft() < 30; }));
  PartnerTellProgress({.scene = 0});
  RunFrames(20);
  EXPECT_FALSE(IsOver());
  RunFrames(15);
  EXPECT_TRUE(IsOver());
}

}  // namespace
}  // namespace title
