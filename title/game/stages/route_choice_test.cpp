/*
 * Draws the display of the choice and counts pixels on its left and right half, once for a player
 * who chooses and once for one who looks on. The tests drive the markers and labels directly,
 * without a stage record, so they set the way and isFinal themselves.
 */
#include "title/game/stages/route_choice.h"

#include "title/game/flow/sample_title_test_util.h"

namespace title {
namespace {

class RouteChoice : public SampleTitle {
 protected:
  void SetUp() override {
    SampleTitle::SetUp();
    ASSERT_TRUE(ReachTitleScreen());
  }
  void TearDown() override {
    // The sprites are given back before the title that they came from is shut down.
    for (WayChoice::Element& element : choice_.elements) SpriteAnimDestroy(element.sprite);
    SampleTitle::TearDown();
  }

  /// Half a second later. The stage's task updates the elements so.
  Picture LookAtChoice(int32_t way) {
    for (int frame = 0; frame < 30; ++frame) {
      // lastWay takes the previous way, so the change is seen in the first of the 30 frames and
      // the animation then runs on undisturbed.
      choice_.lastWay = std::exchange(choice_.way, way);
      for (int i = 0; i < 4; ++i) i < 2 ? ChoiceMarkerUpdate(choice_, i) : ChoiceLabelUpdate(choice_, i);
      for (const WayChoice::Element& element : choice_.elements) SpriteAnimUpdate(element.sprite);
    }
    return LookAt([this] {
      for (const WayChoice::Element& element : choice_.elements) SpriteAnimDraw(element.sprite);
    });
  }

  WayChoice choice_{.isPlayers = true};
};

TEST_F(RouteChoice, LightsTheWayThatThePlayerLooksAt) {
  ChoiceDisplaySetup(choice_);
  const auto left = [](const Picture& picture) { return picture.Count(340, 280, 600, 520, IsBright); };
  const auto right = [](const Picture& picture) { return picture.Count(680, 280, 940, 520, IsBright); };
  // The right way is looked at first: the choice starts with way 0, and a marker lights up when
  // the way changes. The declarations are evaluated in this order.
  const Picture second = LookAtChoice(1), first = LookAtChoice(0);
  EXPECT_GT(right(second), 100);
  EXPECT_EQ(left(second), 0);
  EXPECT_GT(left(first), 100);
  EXPECT_EQ(right(first), 0);

  choice_.isFinal = true;
  // The way stays 0, so what changes in the picture comes from isFinal alone.
  const Picture last = LookAtChoice(0);
  EXPECT_GT(left(last), left(first) + 1000) << "its name lights up too";
  const auto isAnything = [](int red, int green, int blue) { return red + green + blue > 0; };
  EXPECT_EQ(last.Count(680, 280, 940, 520, isAnything), 0) << "the other way is gone";
}

TEST_F(RouteChoice, ShowsThePartnersChoiceWhenItIsMade) {
  choice_.isPlayers = false;
  ChoiceDisplaySetup(choice_);
  EXPECT_FALSE(choice_.elements[4].sprite) << "there is no time to keep an eye on";
  const auto sides = [](const Picture& picture) {
    const auto isAnything = [](int red, int green, int blue) { return red + green + blue > 0; };
    return std::pair{picture.Count(340, 280, 600, 420, isAnything), picture.Count(680, 280, 940, 420, isAnything)};
  };
  // Both ways are visited before the picture is taken, so a marker that wrongly lit up for the
  // onlooker would make the sides differ.
  LookAtChoice(1);
  const auto [left, right] = sides(LookAtChoice(0));
  EXPECT_GT(left, 1000);
  EXPECT_NEAR(right, left, left / 10) << "none is lit before the other";
  choice_.isFinal = true;
  // The way changes to 1 in the same frame in which the choice becomes final, as when the
  // partner's decision arrives.
  const auto [droppedLeft, chosenRight] = sides(LookAtChoice(1));
  EXPECT_EQ(droppedLeft, 0);
  EXPECT_GT(chosenRight, 1000);
}

}  // namespace
}  // namespace title
