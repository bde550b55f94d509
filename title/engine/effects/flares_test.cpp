/*
 * Checks how bright a flare is for lights in several places, and that it lasts no longer than its
 * request. Each case submits a flare, runs and draws a frame, and reads the alpha that the queued
 * draws set through their callbacks.
 */
#include "title/engine/effects/flares.h"

#include <cmath>
#include <numbers>

#include "title/engine/effects/scene_objects.h"
#include "title/engine/passes/queued_draws.h"
#include "title/engine/passes/scene_test_util.h"
#include "title/engine/render/global_color.h"

namespace title {
namespace {

using FlaresTest = SceneTest;

TEST_F(FlaresTest, ShineAsLongAsTheirLightIsSeen) {
  constexpr int kBank = 21;
  constexpr size_t kSpots = 19;
  // The highest spot model is 0x150025: bank 0x15 is 21 and index 0x25 is 37, so the bank needs 38
  // squares.
  const SquareBank spots(kBank, std::vector<SquareBank::Square>(38));
  ObjectManagerCreateTask(0);
  TaskRunFrame();
  GfxSetGlobalColor({1, 1, 1, 1});
  const auto levels = [] {
    TaskRunFrame();
    RenderQueueReset();
    TaskDrawFrame();
    std::vector<float> all;
    for (const QueuedDraw* const draw : QueuedDraws(kSceneFlares, kDefaultDrawLayer)) {
      draw->before();
      all.push_back(RenderGetGlobalColor().w);
      // Puts the colour back, or the next draw would multiply its alpha onto this one.
      draw->after();
    }
    return all;
  };
  // The light stands at 45 degrees and nothing is left at 72, so kAside is 0.625 and the expected
  // level 0.375.
  const float kAside = std::atan(1.f) / (0.4f * std::numbers::pi_v<float>);
  const struct {
    const char* name;
    Vec3 position;
    std::optional<Vec3> direction;
    float level;  ///< 0: there is nothing to see
  } cases[] = {{"ahead", {0, 0, -100}, {}, 1},
               {"aside", {100, 0, -100}, {}, 1 - kAside},
               {"towards the camera", {0, 0, -100}, Vec3{0, 0, 1}, 1},
               {"away from it", {0, 0, -100}, Vec3{0, 0, -1}, 0.5f},
               {"behind it", {0, 0, 100}, {}, 0},
               {"beside the picture", {500, 0, -100}, {}, 0}};
  for (const auto& [name, position, direction, level] : cases) {
    SCOPED_TRACE(name);
    EXPECT_TRUE(FlareSubmit(3, {.position = position, .direction = direction}));
    const std::vector<float> spots = levels();
    EXPECT_EQ(spots.size(), level > 0 ? kSpots : 0);
    EXPECT_THAT(spots, testing::Each(testing::FloatNear(level, 1e-4f)));
    EXPECT_THAT(levels(), testing::IsEmpty()) << "nobody has asked for it again";
  }
  EXPECT_FALSE(FlareSubmit(-1, {}));
  EXPECT_FALSE(FlareSubmit(4, {}));
}

}  // namespace
}  // namespace title
