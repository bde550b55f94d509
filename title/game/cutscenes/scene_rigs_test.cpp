/*
 * Drives the sample game from its title screen into a scene and out again. It tells from the
 * number of free figures, and from yellow pixels in the picture, that the figures of the scene are
 * there, and that they are given back when it is left.
 */
#include "title/engine/animation/figures.h"
#include "title/engine/world/played_scene.h"
#include "title/game/flow/sample_title_test_util.h"

namespace title {
namespace {

class SceneFiguresTest : public SampleTitle {
 protected:
  static bool IsVest(int red, int green, int blue) { return red > 120 && green > 80 && blue < 50; }

  /// Those that nobody uses.
  static int CountFreeFigures() {
    // No frame runs while they are taken, so the game does not notice.
    std::vector<Task45Element*> figures;
    while (Task45Element* const figure = Task45ElementCreate()) figures.push_back(figure);
    for (Task45Element* const figure : figures) Task45ElementDestroy(figure);
    return int(figures.size());
  }
};

/// The director stands on the left and calls the aircraft.
TEST_F(SceneFiguresTest, SendTheAircraftOff) {
  ASSERT_TRUE(ReachTitleScreen());
  EXPECT_EQ(CountFreeFigures(), 24);
  ASSERT_TRUE(PressUntil({kStart, kConfirm}, [] { return Task39GetTarget() != 0; }));
  ASSERT_TRUE(RunUntil([] { return Task39GetFloat16() > 60; }));
  // The scene has taken five of the 24.
  EXPECT_EQ(CountFreeFigures(), 19);
  EXPECT_GT(Look().Count(0, 100, 640, 620, IsVest), 1500);

  ASSERT_TRUE(PressUntil({kStart}, [] { return Task39GetTarget() == 0; }));
  EXPECT_EQ(CountFreeFigures(), 24);
}

}  // namespace
}  // namespace title
