#include "title/engine/effects/flares.h"

#include "title/engine/effects/scene_objects.h"
#include "title/engine/passes/queued_draws.h"
#include "title/engine/passes/scene_test_util.h"

namespace title {
namespace {

using FlaresTest = SceneTest;

TEST_F(FlaresTest, ShineAsLongAsTheirLightIsSeen) {
  constexpr int kBank = 21;
  constexpr size_t kSpots = 19;
  const SquareBank spots(kBank, std::vector<SquareBank::Square>(38));
  ObjectManagerCreateTask(0);
  TaskRunFrame();
  const auto countDraws = [] {
    TaskRunFrame();
    RenderQueueReset();
    TaskDrawFrame();
    return QueuedDraws(kSceneFlares, kDefaultDrawLayer).size();
  };
  const struct {
    Vec3 position;
    std::optional<Vec3> direction;
    size_t draws;
  } cases[] = {{{0, 0, -100}, {}, kSpots},
               {{30, 20, -100}, Vec3{0, 0, 1}, kSpots},
               {{0, 0, 100}, {}, 0},
               {{500, 0, -100}, {}, 0}};
  for (const auto& [position, direction, draws] : cases) {
    EXPECT_TRUE(FlareSubmit(3, {.position = position, .direction = direction}));
    EXPECT_EQ(countDraws(), draws) << position.x << ' ' << position.z;
    EXPECT_EQ(countDraws(), 0u) << "nobody has asked for it again";
  }
  EXPECT_FALSE(FlareSubmit(-1, {}));
  EXPECT_FALSE(FlareSubmit(4, {}));
}

}  // namespace
}  // namespace title
