#include "title/game/stages/route_choice.h"

#include "title/game/flow/sample_title_test_util.h"

namespace title {
namespace {

class RouteChoice : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachTitleScreen());
    ChoiceDisplaySetup(record_);
  }
  void TearDown() override {
    for (ChoiceElement& element : record_.choice) SpriteAnimDestroy(element.sprite);
    SampleTitle::TearDown();
  }

  /// Half a second later. The stage's task updates the elements so.
  Picture LookAtChoice(int32_t way) {
    for (int frame = 0; frame < 30; ++frame) {
      record_.previousWay = std::exchange(record_.chosenWay, way);
      for (int i = 0; i < 4; ++i) i < 2 ? ChoiceMarkerUpdate(record_, i) : ChoiceLabelUpdate(record_, i);
      for (ChoiceElement& element : record_.choice) SpriteAnimUpdate(element.sprite);
    }
    return LookAt([this] {
      for (const ChoiceElement& element : record_.choice) SpriteAnimDraw(element.sprite);
    });
  }

  StageRecord record_{};
};

TEST_F(RouteChoice, LightsTheWayThatThePlayerLooksAt) {
  const auto left = [](const Picture& picture) { return picture.Count(200, 300, 440, 560, IsBright); };
  const auto right = [](const Picture& picture) { return picture.Count(840, 300, 1080, 560, IsBright); };
  const Picture second = LookAtChoice(1), first = LookAtChoice(0);
  EXPECT_GT(right(second), 100);
  EXPECT_EQ(left(second), 0);
  EXPECT_GT(left(first), 100);
  EXPECT_EQ(right(first), 0);

  record_.isWayFinal = true;
  const Picture last = LookAtChoice(0);
  EXPECT_GT(left(last), left(first) + 1000) << "its name lights up too";
  const auto isAnything = [](int red, int green, int blue) { return red + green + blue > 0; };
  EXPECT_EQ(last.Count(840, 300, 1080, 560, isAnything), 0) << "the other way is gone";
}

}  // namespace
}  // namespace title
